// The four roads: an orchard in blossom, dunes and surf, pumpkins on stubble, a village in the snow.
import { Building } from '../town/kit.mjs';
import { TINTS } from '../town/ground.mjs';
import { GOLD, STONE } from '../town/parts.mjs';
import { places } from '../town/places.mjs';
import { fence, house, jetty, sailboat } from '../town/things.mjs';
import { linear } from '../paint.mjs';
import { HIGH, Land, WIDE, mix, multiply, shine, sun } from './land.mjs';

// Where the stones lie, from the first to the last; the templates have them at the same places.
export const COURSES = {
  BlossomRoad: [[210, 560], [410, 430], [620, 330], [850, 360], [1040, 500], [1250, 580], [1470, 500], [1640, 350], [1840, 250], [2050, 320], [2210, 470], [2400, 560]],
  SeasideRoad: [[200, 400], [400, 500], [620, 560], [840, 500], [1030, 390], [1250, 360], [1460, 440], [1660, 550], [1890, 570], [2090, 470], [2260, 360], [2440, 330]],
  HarvestRoad: [[210, 300], [430, 260], [640, 340], [790, 480], [1000, 570], [1230, 530], [1400, 400], [1590, 290], [1820, 280], [2010, 400], [2190, 530], [2410, 550]],
  LanternRoad: [[200, 520], [390, 390], [580, 270], [810, 250], [990, 370], [1130, 520], [1350, 580], [1570, 530], [1720, 390], [1900, 280], [2120, 310], [2300, 440]],
};

// Snow that has just fallen: on roofs, and brighter than that of the ground
const FRESH = '#FDFEFF';

/**
 * Needs six digits after the sign: #FF8000 gives 1, 0.502 and 0.
 */
const channels = (colour) => [1, 3, 5].map((i) => parseInt(colour.slice(i, i + 2), 16) / 255);
const tint = (name) => {
  const rows = TINTS[name];
  // The computed key gives the function its name, for instance autumn. Land.tree builds on that
  // name, so a plain nameless function would not do.
  const change = { [name]: (colour) => {
    const rgb = channels(colour);
    // Each row has five numbers: shares of red, green and blue, a fourth that is passed over, and
    // an amount to add. Results are held between 0 and 1, so each gives two hex digits.
    return `#${[0, 5, 10].map((i) => Math.round(Math.max(0, Math.min(1, rows[i] * rgb[0] + rows[i + 1] * rgb[1] + rows[i + 2] * rgb[2] + rows[i + 4])) * 255).toString(16).padStart(2, '0')).join('')}`;
  } };
  return change[name];
};
const [pink, fresh, deep, autumn, gold] = ['blossom', 'fresh', 'deep', 'autumn', 'gold'].map(tint);
/**
 * The function pink bears the name blossom as well, from its tint. Only this one is handed to
 * trees, so the two do not get mixed up there.
 */
const blossom = (colour) => mix(pink(colour), '#FFC4DC', 0.3);
const white = (colour) => mix(pink(colour), '#FFF6FA', 0.66);
const plain = (colour) => colour;

// Rows in the ground, with something ripe on them
function rows(land, x, y, w, d, count, soil, crop) {
  const b = new Building(x, y);
  b.polygon([b.at(-w / 2 - 8, -d / 2 - 8), b.at(w / 2 + 8, -d / 2 - 8), b.at(w / 2 + 8, d / 2 + 8), b.at(-w / 2 - 8, d / 2 + 8)], soil, 18);
  for (let i = 0; i < count; i++) {
    // The middle of each row: for 210 wide and 7 rows they are 30 apart, and the first lies at
    // -105 + 15 = -90.
    const u = -w / 2 + ((i + 0.5) * w) / count;
    // Three lines make a row: a broad dark one on the ground, the crop raised by 4, and a narrow
    // light one at 6, a little to the side.
    b.line([b.at(u, -d / 2), b.at(u, d / 2)], multiply(crop, [0.72, 0.66, 0.8]), w / count * 0.62);
    b.line([b.at(u, -d / 2, 4), b.at(u, d / 2, 4)], crop, w / count * 0.5);
    b.line([b.at(u + 3, -d / 2, 6), b.at(u + 3, d / 2, 6)], mix(crop, '#FFF6C8', 0.45), w / count * 0.16, 0.8);
  }
  // Fields become part of the ground, below all shadows and standing things. They have to follow
  // the grass, which would cover them, and a road paved later runs over them.
  land.ground += b.parts.join('');
  // The reserved ellipse is half as high as wide: a field of 210 by 150 takes 180 by 90.
  land.clear(x, y, (w + d) / 2, (w + d) / 4);
}
const hive = (x, y, colour) => {
  const b = new Building(x, y);
  for (const [u, v] of [[-14, -14], [14, 14]]) b.line([b.at(u, v), b.at(u, v, 9)], '#8A5A48', 4);
  // Each box starts where the one below ends: 8 + 17 = 25, 25 + 15 = 40.
  b.box(0, 0, 8, 30, 30, 17, colour).box(0, 0, 25, 30, 30, 15, mix(colour, '#FFFFFF', 0.2)).box(0, 0, 40, 36, 36, 5, '#FFF4DF');
  return b;
};
const haystack = (x, y, r) => {
  const b = new Building(x, y);
  // The dome begins at the height of the drum, r * 0.55, and covers it, so the drum needs no top.
  return b.drum(0, 0, 0, r, r * 0.55, '#E8B84E', { top: false }).dome(0, 0, r * 0.55, r, r * 0.75, '#F2CB62');
};
const hut = (x, y, colour) => { // a bathing hut
  const b = new Building(x, y);
  b.box(0, 0, 0, 46, 42, 6, '#C98F5E').box(0, 0, 6, 40, 36, 42, '#FFF6E4');
  for (const [side, length] of [['L', 40], ['R', 36]]) b.wall(side, 0, 0, 6, 40, 36, (wall) => {
    // Stripes are an eighth of the wall wide and start every quarter, so stripe and gap are equal:
    // 5 each on the wall of 40.
    for (let i = 0; i < 4; i++) wall.plainRect((i * length) / 4, 0, length / 8, 42, colour);
    if (side === 'L') wall.door(11, 17, 30, mix(colour, '#3A2468', 0.25));
  });
  return b.gable(0, 0, 48, 40, 36, 25, colour, { wall: '#FFF6E4', over: 5, verge: 4 });
};
const cabin = (x, y, seed) => { // a small house under snow
  const b = new Building(x, y, seed);
  // The seed alone decides the shape, so a number in the list always gives the same cabin. Seed 6
  // makes it 84 + 42 % 22 = 104 wide and, being divisible by 3, 76 high instead of 46.
  const [w, d, h] = [84 + (seed * 7) % 22, 74, 46 + (seed % 3 === 0 ? 30 : 0)];
  const wood = ['#D98A6A', '#C98A58', '#E3A878', '#B98AA0'][seed % 4];
  b.box(0, 0, 0, w + 6, d + 6, 7, STONE).box(0, 0, 7, w, d, h - 7, wood);
  for (const side of ['L', 'R']) b.wall(side, 0, 0, 7, w, d, (wall) => {
    wall.footShade();
    // The left wall has its door in the second place; the right wall has two windows.
    for (let i = 0; i < 2; i++) side === 'L' && i ? wall.door(wall.length * 0.62, 18, 31, '#7A4F98') : wall.window(wall.length * (0.22 + i * 0.4), 12, 18, 22, { arch: i > 0 });
    // Only cabins with the additional 30 in height have room for this upper window.
    if (h > 60) wall.window(wall.length * 0.4, 44, 16, 20);
  });
  b.gable(0, 0, h, w, d, 60, ['#C8607A', '#B06AB8', '#D9805A', '#7F74C8'][seed % 4], { axis: seed % 2 ? 'x' : 'y', wall: wood, over: 9, verge: 8, trim: '#FFFFFF', snow: FRESH, gableArt: (wall) => wall.window(wall.length / 2 - 6, 8, 12, 17, { arch: true }) });
  return Object.assign(b.chimney(-w * 0.2, -d * 0.2, h + 26, 32, '#D0917A', 11), { width: w, depth: d });
};
/**
 * Reserves the same ellipse for each house, whatever its size. The given places are not tested, so
 * a new one must be chosen clear of road and water by hand.
 */
const homes = (land, draw, list) => list.forEach(([x, y, seed]) => { land.build(draw(x, y, seed)); land.clear(x, y, 96, 56); });
const place = (land, name, x, y, clear) => { land.build(places[name](x, y)); land.clear(x, y, ...clear); };
/**
 * A fence is long, so its foot alone would sort it wrongly: one of 180 along x counts as standing
 * 45 further in front, along the other axis 45 further back.
 */
const posts = (land, list) => list.forEach(([x, y, length, axis, colour]) => { const b = fence(x, y, length, axis, colour); land.build(b, { order: b.y + (axis === 'x' ? length : -length) / 4 }); });

/**
 * Each function builds a new Land when called and returns its markup as text. They paint the
 * ground first, then set what has a fixed place, and let the scattered trees, bushes and small
 * pictures take what is left.
 */
export const landscapes = {
  BlossomRoad() {
    const land = new Land(COURSES.BlossomRoad, { seed: 3, start: [-70, 40], end: [80, -30] });
    land.grass(['#6FB35A', '#9ACB62', '#CBE07A'], { patches: ['#FFD3E2', '#DDEB80', '#5FA56C'], tufts: ['#5E9E50', '#F3F9B0', '#FFC9DC'], flowers: ['#FFFFFF', '#FF9AB8', '#FFE06A', '#D9B8FF'], count: 150 });
    // The lowest points lie at 830 and 840, below the picture's 768, so the lake runs out of view.
    land.lake([[1000, 700], [1120, 660], [1290, 680], [1400, 730], [1380, 830], [980, 840]]);
    land.pave();
    place(land, 'cottage', 2545, 470, [130, 76]);
    homes(land, house, [[560, 170, 12], [1330, 250, 7], [1990, 690, 21]]);
    for (const [x, y, colour] of [[2320, 330, '#FFD34D'], [2365, 352, '#FF9AB8'], [2410, 374, '#9BD8E0'], [1130, 250, '#FFD34D'], [1176, 273, '#C79AF0']]) { land.build(hive(x, y, colour)); land.clear(x, y, 30); }
    posts(land, [[60, 250, 180, 'x'], [700, 640, 170, 'x'], [1640, 640, 190, 'x']]);
    // The orchard stands in rows, a little out of line.
    for (const [left, top, columns, lines] of [[90, 120, 4, 2], [770, 130, 3, 2], [1480, 130, 3, 1], [2160, 110, 4, 2], [300, 690, 3, 2], [1500, 720, 3, 1], [2200, 720, 4, 1]])
      for (let i = 0; i < columns; i++) for (let j = 0; j < lines; j++) {
        // The numbers are drawn before the test, so a tree that is left out does not shift the
        // random offsets of the next ones. Each further line of trees also moves 40 to the right.
        const [x, y, size] = [left + i * 96 + j * 40 + land.next() * 16, top + j * 70 + land.next() * 12, 104 + land.next() * 22];
        // Every third tree along a row or a column is white.
        if (land.free(x, y, 26) && !land.hides(x, y, 80, size)) land.tree(x, y, size, 'leaf', (i + j) % 3 ? blossom : white);
      }
    // Comes after the orchard, so the groves fill in around its trees: four parts pink, two white
    // and two green.
    land.groves([['leaf', blossom, 4], ['leaf', white, 2], ['leaf', fresh, 2]], { count: 54 });
    land.bushes(['#6DB34E', '#84C455'], ['#FF8FB0', '#FFFFFF', null, '#FFD34D'], 46);
    land.stand(['1f407', '1f414', '1f411', '1f986'], 9, 40, { from: 140 });
    return land.drawn(() => sun('#FFE9B8', 0.3));
  },
  SeasideRoad() {
    const land = new Land(COURSES.SeasideRoad, { seed: 8, start: [-70, -20], end: [90, -20] });
    land.grass(['#E9C98A', '#F6E0AC', '#FFF0CC'], { patches: ['#FFF4D6', '#E0B878', '#CFE08A'], tufts: ['#B9A25A', '#8FB35A', '#FFF8DC'], flowers: ['#FFFFFF', '#FFB38A'], count: 40 });
    // The sea is a lake whose outline reaches beyond the picture above and at the sides, so only
    // its lower shore is seen. With no bank the sand meets the water directly.
    land.lake([[-200, -200], [2900, -200], [2900, 150], [2660, 190], [2480, 176], [2260, 214], [1980, 300], [1700, 250], [1480, 190], [1240, 172], [960, 250], [700, 330], [430, 270], [210, 190], [-200, 210]], { bank: 0, sand: [['#D9AE74', 74, 0.5], ['#FFF6DC', 52, 0.9]] });
    land.pave();
    const [x, y] = [2600, 400];
    place(land, 'lighthouse', x, y, [80, 56]);
    [['#E8604C', 420, 470], ['#3FA39C', 300, 640], ['#F0A13A', 366, 673], ['#7A9FD8', 432, 706], ['#E8604C', 1310, 640], ['#3FA39C', 1376, 673], ['#F0A13A', 1442, 706]].forEach(([colour, a, b], i) => { if (i) { land.build(hut(a, b, colour)); land.clear(a, b, 44, 30); } });
    homes(land, house, [[2130, 660, 12]]);
    // Takes its random numbers from the land's generator, so it too shifts what is scattered after
    // it.
    land.build(jetty(1000, 246, 120, land.next), { order: 250 });
    // Boats go in through put, without asking free, which refuses any place on the water.
    for (const [colour, a, b, size, mirrored] of [['#E8604C', 560, 150, 0.9], ['#3FA39C', 1130, 96, 0.7, true], ['#F0A13A', 1770, 160, 1], ['#7A63B8', 2180, 92, 0.75], ['#E8604C', 130, 90, 0.6, true]]) land.put(a, b, sailboat(a, b, size, colour, mirrored));
    land.groves([['leaf', fresh, 3], ['leaf', plain, 2], ['fir', fresh, 1]], { count: 24, from: 76, to: 104 });
    // The large trees come before bushes and small finds, which would otherwise take up their
    // room.
    land.stand(['1f334'], 13, 112, { from: 300 });
    land.bushes(['#9CB85A', '#84C455', '#B9C46A'], [null, null, '#FFFFFF', '#FFB38A'], 54);
    land.stand(['26f1-fe0f', '1f41a', '1f980', '1f3d0', '1faa3', '1f6df'], 20, 40, { from: 250 });
    return land.drawn(() => sun('#FFF0C0', 0.26));
  },
  HarvestRoad() {
    const land = new Land(COURSES.HarvestRoad, { seed: 5, start: [-70, 30], end: [80, 0] });
    land.grass(['#C08A48', '#DDB05A', '#F4D486'], { patches: ['#F8E09A', '#B87A4A', '#A9B85A'], tufts: ['#A8703A', '#FFF0B0', '#8F9A4A'], flowers: ['#FFFFFF', '#E8604C', '#FFB03A'], count: 44 });
    // The fields are laid before the lake and the road, so that both are painted over them.
    rows(land, 390, 590, 210, 150, 7, '#9A6A42', '#E3A94A');
    rows(land, 1060, 270, 200, 150, 7, '#9A6A42', '#8FAF4E');
    rows(land, 1770, 610, 230, 140, 8, '#9A6A42', '#D98F3E');
    land.lake([[1330, 690], [1420, 640], [1520, 650], [1600, 720], [1580, 840], [1320, 840]]);
    land.pave();
    place(land, 'windmill', 2560, 420, [80, 52]);
    homes(land, house, [[250, 140, 7], [1420, 190, 21], [2240, 220, 12]]);
    // Pumpkins lie where they have grown, biggest in front.
    for (const [a, b, s] of [[330, 560, 40], [420, 620, 46], [470, 575, 36], [350, 640, 40], [1710, 575, 42], [1800, 640, 48], [1850, 590, 38], [1740, 650, 36], [1010, 260, 30], [1100, 300, 34]]) land.picture('1f383', a, b, s);
    // These places are tested, so a stack that would touch road, water or a field is left out. The
    // pumpkins above are not, since they lie on fields that count as taken.
    for (const [a, b, r] of [[620, 190, 34], [700, 215, 28], [850, 680, 36], [1160, 690, 30], [2060, 660, 36], [2140, 690, 28], [1740, 160, 30]]) if (land.free(a, b, r)) { land.build(haystack(a, b, r)); land.clear(a, b, r + 6, r * 0.6); }
    posts(land, [[560, 700, 170, 'x', '#D9A470'], [1880, 200, 190, 'x', '#D9A470']]);
    land.groves([['leaf', autumn, 5], ['leaf', gold, 3], ['fir', deep, 1]], { count: 66 });
    land.bushes(['#B9843A', '#A9A04A', '#C9603A'], ['#E8604C', null, '#FFD34D'], 40);
    land.stand(['1f344', '1f994', '1f43f-fe0f', '1f33d', '1f414'], 13, 34, { from: 120 });
    return land.drawn(() => sun('#FFC878', 0.32));
  },
  LanternRoad() {
    const land = new Land(COURSES.LanternRoad, { seed: 11, start: [-70, 20], end: [100, 0] });
    land.grass(['#93A2E6', '#DCE2FC', '#FFF6F4'], { patches: ['#FFFFFF', '#8C98E0', '#FFE9F2'], tufts: ['#B0C0E8', '#FFFFFF'] });
    land.lake([[640, 640], [760, 590], [900, 600], [1010, 660], [980, 850], [620, 850]], { sea: ['#E4FAFF', '#B4E4F4', '#8CC0EA'], still: true, bank: 9, soil: '#B8C4F0' });
    land.pave({ colours: { '#3E7A4A': '#8FA0D8', '#8C6A54': '#8A90C8', '#F6E2BC': '#F4F8FF', '#C79E78': '#C4CCEC', '#EAD0A4': '#DCE2F6' } });
    // The greener a colour, the whiter it gets: up to half green only 0.12 snow is mixed in, at
    // 0.627 about 0.46, at 0.92 all of it. The name has to stay snow, because Land.tree adds the
    // snow on the tiers by it.
    const snow = (colour) => mix(colour, '#F6F9FF', 0.12 + 0.88 * Math.max(0, (channels(colour)[1] - 0.5) / 0.42) ** 0.8);
    place(land, 'clock', 2510, 480, [90, 60]);
    // Drops the cabins that would cover a stone, so moving the course can also change how many
    // there are.
    homes(land, cabin, [[250, 210, 1], [720, 470, 6], [1190, 260, 3], [1470, 330, 2], [1930, 560, 5], [2150, 640, 3], [2350, 210, 4], [2620, 650, 7], [1150, 700, 8]].filter(([x, y]) => !land.hides(x, y, 150, 130)));
    const pole = (x, y) => new Building(x, y).line([[x, y], [x, y - 46], [x + 15, y - 50]], '#5A3A6E', 4).add(`<path d="M${x + 15} ${y - 50}v7" stroke="#5A3A6E" stroke-width="2"/><rect x="${x + 7}" y="${y - 43}" width="16" height="20" rx="7" fill="#E84A4E"/><path d="M${x + 8} ${y - 43}h14M${x + 8} ${y - 23}h14" stroke="${GOLD}" stroke-width="3" stroke-linecap="round"/>`);
    const lights = [];
    // The lantern hangs with its middle 15 right of and 33 above the pole's foot. From x - 66, y -
    // 16 that is x - 51, y - 49, where its light goes; change one and the other must follow.
    for (const [x, y] of land.course) { lights.push([x - 51, y - 49, 90]); land.build(pole(x - 66, y - 16)); }
    // Finds buildings by a colour in their markup and sets a light beside the first point of their
    // first polygon. It sees only what has been built so far, so cabins and the clock must come
    // before it. The polygon's first point needs coordinates without a minus, or there is no match
    // to take apart.
    for (const thing of land.things) if (thing.text.includes('#FFDC7C')) { const [, x, y] = thing.text.match(/points="([\d.]+),([\d.]+)/); lights.push([+x + 40, +y - 16, 96]); }
    land.groves([['fir', snow, 1]], { count: 92, from: 84, to: 128, apart: 0.9 });
    land.stand(['26c4', '1f6f7', '1f98c'], 10, 46, { from: 150 });
    // The last light comes over the hills at the upper right; the lower left is night already.
    const dusk = `<g style="mix-blend-mode:multiply"><rect width="${WIDE}" height="${HIGH}" fill="${linear(0, HIGH, WIDE * 0.8, -HIGH * 0.6, [[0, '#BCC2FA', 1], [0.35, '#E2E4FF', 1], [0.75, '#FFECF2', 1], [1, '#FFE4D6', 1]])}"/></g>`;
    // Colours of light, lanterns and snow keep their brightness; the rest loses some red and green
    // and turns bluish. The list is compared in capitals, so FRESH has to be written in them too.
    const night = (colour) => (['#FFF6C2', '#FFDC7C', '#FFA94A', '#E84A4E', '#FFC83D', FRESH, '#F8FAFF'].includes(colour.toUpperCase()) ? colour : multiply(colour, [0.83, 0.88, 1]));
    // The dusk darkens the picture first and the lamps brighten it afterwards; the other way round
    // their light would be dimmed as well.
    return land.drawn(() => `${dusk}<g style="mix-blend-mode:screen">${lights.map(([x, y, r]) => shine(x, y, r, '#FFB45A', 0.75)).join('')}</g>`, night);
  },
};

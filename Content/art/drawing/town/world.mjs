// The whole town, 3000 × 1800: where everything lies.
// Every thing knows its ground point; things are drawn from the back to the front.
import { linear, mix, multiply, path, points, random, round } from '../paint.mjs';
import { Building } from './kit.mjs';
import { area, BLURS, cobbles, curve, onGround, square, squareRegion, street, streetRegion, SURFACES, terrace } from './ground.mjs';
import { bush, lamp } from './parts.mjs';
import { places } from './places.mjs';
import { bridge, carriage, coupling, fence, flowerbed, house, jetty, locomotive, puff, sailboat, track, tunnelMouth } from './things.mjs';

/**
 * Two planes are in use: screen points, and a ground plane whose y is twice the screen's, which is
 * drawn under scale(1 0.5) or halved by hand. Check which of them a list or helper uses before
 * changing its numbers.
 */
const [WIDTH, HEIGHT] = [3000, 1800];

// id, name, ground point, picture of its plate, reach (width, height), plate below the ground point, level that unlocks it
export const PLACES = [
  ['castle', 'Owl Castle', 1190, 415, '1f989', 350, 420, 128],
  ['manor', 'Hollyhock Manor', 420, 470, '1f5dd-fe0f', 350, 260, 112],
  ['greenhouse', 'Glass Garden', 250, 915, '1fab4', 300, 170, 92],
  ['cottage', 'Lark Cottage', 560, 1115, '1f3e1', 270, 220, 104],
  ['theatre', 'Velvet Theatre', 1385, 815, '1f3ad', 350, 260, 102],
  ['library', 'Moonlit Library', 1125, 920, '1f4da', 350, 250, 100],
  ['clock', 'Clock Tower', 1745, 835, '1f570-fe0f', 150, 420, 80],
  ['bakery', 'Copper Bakery', 1985, 955, '1f950', 280, 240, 92],
  ['fountain', 'Lark Fountain', 1560, 1005, '26f2', 210, 150, 74],
  ['market', 'Market Row', 1825, 1182, '1f34e', 320, 170, 104],
  ['curio', 'Curiosity Shop', 1350, 1275, '1f527', 230, 260, 82],
  ['station', 'Larkmoor Station', 2440, 630, '1f682', 400, 230, 118],
  ['windmill', 'Bramble Mill', 2700, 495, '1f33e', 230, 300, 62],
  ['harbour', 'Old Harbour', 2165, 1122, '2693', 270, 170, 92],
  ['lighthouse', 'Gull Light', 2715, 1380, '1f4a1', 230, 320, 62],
  ['observatory', 'Observatory', 2120, 300, '1f52d', 200, 240, 76, 8],
  ['fair', 'Lantern Fair', 1010, 1598, '1f3a1', 300, 300, 70, 12],
  ['cove', "Smugglers' Cove", 2330, 1610, '1f9ed', 260, 190, 50, 16],
];
/**
 * Each entry is x, y and size, with x and y on the screen. The order matters: entry 1 gives
 * SQUARE_X and SQUARE_Y, and nearSquare measures its first distance from entry 1 and its second
 * from entry 0.
 */
const SQUARES = [[1825, 1178, 146], [1560, 1005, 246]];
const [SQUARE_X, SQUARE_Y] = SQUARES[1];
/**
 * Each entry is a list of screen points and a width, spread as it stands into street and
 * streetRegion. The lamps and the tree test read the same lists, so a moved street takes its lamps
 * and its clear strip along.
 */
const STREETS = [
  [[[1560, 850], [1600, 760], [1590, 670], [1500, 615], [1420, 610]], 48],
  [[[1800, 960], [1900, 1040], [2030, 1055], [2160, 990], [2260, 870], [2330, 775], [2440, 835], [2545, 792], [2640, 710], [2690, 590]], 48],
  [[[1800, 1120], [1900, 1235], [2010, 1260], [2110, 1245]], 46],
  [[[1560, 1160], [1550, 1260], [1480, 1360], [1390, 1420], [1290, 1470], [1170, 1535], [1010, 1630]], 48],
  [[[1330, 1000], [1180, 1045], [1060, 1035], [940, 975], [700, 855], [600, 840], [500, 905], [400, 1000], [330, 1030]], 50],
  [[[600, 840], [540, 770], [470, 710], [440, 635]], 42],
  [[[400, 1000], [330, 1110], [360, 1220], [440, 1280], [560, 1380], [740, 1500], [900, 1610]], 42],
  [[[360, 1220], [420, 1210], [475, 1180]], 34],
];
// small houses, each with its seed
const HOUSES = [
  [1000, 760, 3], [1905, 760, 4], [2045, 825, 5], [1890, 630, 7], [2030, 695, 8], [1625, 645, 9], [2330, 1000, 10], [2470, 950, 11], [1690, 1400, 12], [1560, 1470, 13],
  [680, 710, 14], [690, 1300, 16], [830, 1370, 17], [250, 1155, 18], [150, 1110, 19], [700, 1615, 21], [1260, 1630, 22], [1410, 1680, 23], [2880, 410, 24], [2320, 390, 25],
];
// x, y, width, depth, crop light, soil, ridges
const FIELDS = [[215, 1380, 220, 190, '#EBC552', '#B98A50', 9], [480, 1510, 190, 150, '#86C455', '#A8754A', 8], [2500, 355, 150, 110, '#EBC552', '#B98A50', 6], [2880, 670, 110, 100, '#B08BE4', '#8A7A8A', 6]];
/**
 * Each value is the argument list of terrace: outline, height, options. The outline is that of the
 * top, so the foot lies lower on the screen by the height.
 */
const HILLS = {
  tunnel: [[[1480, 220], [1500, 150], [1600, 90], [1740, 90], [1850, 140], [1880, 220], [1820, 285], [1700, 310], [1560, 285]], 104, { seed: 12 }],
  castle: [[[850, 470], [862, 388], [960, 320], [1080, 292], [1240, 266], [1400, 292], [1512, 360], [1536, 436], [1470, 500], [1350, 522], [1270, 562], [1110, 556], [1010, 532], [905, 526]], 90, { seed: 3 }],
  manor: [[[120, 500], [150, 410], [290, 338], [470, 320], [650, 362], [725, 450], [690, 540], [540, 598], [340, 606], [190, 570]], 34, { seed: 8, bank: true }],
  mill: [[[2520, 495], [2570, 432], [2710, 405], [2850, 435], [2900, 500], [2830, 562], [2690, 582], [2570, 558]], 32, { seed: 9, bank: true }],
};
const ISLANDS = [
  [[[2540, 1370], [2580, 1320], [2700, 1298], [2830, 1322], [2868, 1375], [2820, 1432], [2700, 1455], [2585, 1432]], 34, 14],
  [[[2180, 1605], [2220, 1550], [2330, 1525], [2450, 1550], [2490, 1610], [2440, 1665], [2320, 1685], [2220, 1660]], 30, 15],
];
// x, y, half width
const RIVER = [[1000, 630, 38], [965, 700, 44], [880, 780, 46], [800, 870, 50], [782, 970, 52], [850, 1090, 54], [970, 1200, 56], [1090, 1290, 58], [1220, 1390, 60], [1390, 1485, 64], [1590, 1545, 72], [1800, 1585, 92], [1990, 1610, 130]];
/**
 * The two coasts are parts of one ring and their direction counts: this one runs from beyond the
 * right edge inwards, the south coast from the quay down past the lower edge. Their outer ends lie
 * outside the picture, so the closing side of the sea stays out of sight.
 */
const NORTH_COAST = [[3120, 660], [2970, 710], [2850, 775], [2760, 870], [2660, 975], [2520, 1070], [2400, 1120]];
const SOUTH_COAST = [[1990, 1325], [1935, 1370], [1890, 1450], [1830, 1510], [1800, 1570], [1760, 1660], [1790, 1750], [1850, 1820], [1830, 1990]];
const HILL_TREES = [
  [905, 470, 100], [945, 500, 84], [900, 422, 92], [1440, 370, 96], [1480, 420, 104], [1445, 462, 84], [1010, 355, 92], [960, 390, 80], [1520, 180, 100], [1600, 140, 96], [1690, 130, 104], [1790, 160, 92],
  [1830, 210, 84], [1560, 240, 84], [1650, 260, 90], [1740, 270, 76], [190, 470, 96], [230, 420, 90], [640, 420, 96], [668, 490, 84], [2580, 480, 86], [2840, 470, 92], [2800, 530, 76],
];
// picture, x, y, size, mirrored
const WALKERS = ['1f6b6-1f3fb-200d-2640-fe0f', '1f6b6-1f3fd-200d-2642-fe0f', '1f6b6-1f3fe-200d-2640-fe0f', '1f6b6-1f3fc', '1f6b6-1f3ff-200d-2642-fe0f', '1f46b-1f3fc', '1f46d-1f3fd'];
/**
 * The first number picks the picture from WALKERS. The map turns each row into the form of
 * CREATURES, so that addFigure can take both; a missing last number leaves the figure unmirrored.
 */
const PEOPLE = [
  [0, 1440, 985, 1], [1, 1690, 1010], [5, 1650, 1080], [2, 1500, 1100, 1], [3, 1585, 870], [4, 1930, 1045, 1], [6, 1740, 1190], [0, 700, 860], [1, 500, 915, 1], [3, 1535, 1285], [2, 2240, 900, 1],
  [5, 1160, 1540], [4, 420, 1265], [1, 2060, 1260], [0, 1930, 1245, 1], [0, 2392, 659, 1], [5, 2440, 683], [3, 2476, 700, 1], [2, 2400, 815],
].map(([i, x, y, mirrored]) => [WALKERS[i], x, y, 44, mirrored]);
const CREATURES = [
  ['1f6b4-1f3fb-200d-2640-fe0f', 2080, 1042, 52], ['1f3c3-1f3fd', 1230, 1035, 44], ['1f415', 1466, 992, 30, 1], ['1f408', 1290, 1055, 26], ['1f54a-fe0f', 1480, 1055, 22], ['1f54a-fe0f', 1500, 1068, 20, 1], ['1f429', 1716, 1016, 28],
];
const ANIMALS = [['1f411', 540, 1305, 42], ['1f411', 590, 1332, 40], ['1f411', 620, 1292, 38], ['1f404', 700, 792, 52], ['1f404', 762, 758, 48], ['1f40e', 596, 1468, 54], ['1f413', 330, 1275, 28]];
const SWIMMERS = [['1f9a2', 800, 1010, 34], ['1f9a2', 838, 1035, 30, 1], ['1f986', 1128, 1310, 26], ['1f986', 1160, 1330, 24]];
const BOATS = [['#E8604C', 2385, 1345, 1], ['#3FA39C', 2520, 1205, 0.82, 1], ['#F0A13A', 2080, 1460, 1.1], ['#7A63B8', 2900, 1550, 0.95, 1], ['#E8604C', 2560, 1570, 0.7]];
/**
 * Height of the railway at x: it falls by half a unit for each unit to the right, 687.5 at 2325
 * and 737.5 at 2425. The track, viaduct, tunnel mouth, train and treeless strip all take their
 * height from here, so they stay in line.
 */
const trackY = (x) => 687.5 + 0.5 * (x - 2325);

/**
 * Counts the edges that a ray to the right of the point crosses; an odd number means inside. The
 * last point is joined to the first, so outlines need not repeat it. An edge counts just when its
 * ends lie on different sides of y, which also keeps level edges out of the division.
 */
const inside = ([x, y], outline) => {
  let odd = false;
  for (let i = 0, j = outline.length - 1; i < outline.length; j = i++) {
    const [a, b] = [outline[i], outline[j]];
    if (a[1] > y !== b[1] > y && x < ((b[0] - a[0]) * (y - a[1])) / (b[1] - a[1]) + a[0]) odd = !odd;
  }
  return odd;
};
/**
 * A ring of 14 points, with the first not repeated at the end; a polygon closes it by itself.
 */
const ellipse = (x, y, rx, ry) => Array.from({ length: 14 }, (_, i) => [x + rx * Math.cos((i / 14) * 6.283), y + ry * Math.sin((i / 14) * 6.283)]);

// Water: one outline for river and sea
function waterOutline() {
  // The middle line is worked out in the ground plane and the banks are halved in y afterwards, so
  // the river looks narrower where it runs across the picture than where it runs down it.
  const middle = curve(RIVER.map(onGround), { step: 16 });
  // Half width at a fraction t of the samples, blended between neighbouring RIVER entries. With 13
  // entries, t = 0.125 gives i = 1.5, halfway between 44 and 46, so 45. At t = 1 the clamp on b
  // makes both entries the last one, and the result is 130.
  const widthAt = (t) => {
    const i = t * (RIVER.length - 1);
    const a = Math.floor(i);
    const b = Math.min(RIVER.length - 1, a + 1);
    return RIVER[a][2] + (RIVER[b][2] - RIVER[a][2]) * (i - a);
  };
  const banks = [[], []];
  middle.forEach(([x, y], i) => {
    const [a, b] = [middle[Math.max(0, i - 1)], middle[Math.min(middle.length - 1, i + 1)]];
    const [dx, dy] = [b[0] - a[0], b[1] - a[1]];
    // Dividing by the length of the direction lets dx and dy serve as a unit normal below. The
    // sine makes the banks waver by up to 5 in the ground plane, widening and narrowing both sides
    // together.
    const out = (widthAt(i / (middle.length - 1)) + 5 * Math.sin(i * 0.33)) / Math.hypot(dx, dy);
    // Side 0 is the upper bank where the river runs to the right, side 1 the lower one. The
    // joining of the coast below relies on this.
    banks[0].push([x + dy * out, (y - dx * out) / 2]);
    banks[1].push([x - dy * out, (y + dx * out) / 2]);
  });
  const north = curve(NORTH_COAST);
  const south = curve(SOUTH_COAST);
  const sea = [...north, [2380, 1130], ...south, [3120, 1990]];
  // Index of the first point of each bank that lies in the sea. RIVER must therefore start on land
  // and end inside the sea ring; without a crossing findIndex gives -1 and there is no mouth to
  // join.
  const mouth = banks.map((bank) => bank.findIndex((p) => inside(p, sea)));
  // Index of the south coast point closest to p. The reduce carries a pair of distance and index,
  // and the final [1] takes the index; on a tie the earlier point stays.
  const nearest = (p) => south.reduce((best, q, i) => (Math.hypot(q[0] - p[0], q[1] - p[1]) < best[0] ? [Math.hypot(q[0] - p[0], q[1] - p[1]), i] : best), [1e9, 0])[1];
  // The south coast is cut open at the mouth. If the upper bank meets it at index 20, points 0 to
  // 18 remain; if the lower bank meets it at 40, the rest starts at 42. These gaps keep the joined
  // line from doubling back on itself.
  const upper = south.slice(0, nearest(banks[0][mouth[0]]) - 1);
  const lower = south.slice(nearest(banks[1][mouth[1]]) + 2);
  // The outline is one walk: along the north coast, down the south coast to the mouth, up the
  // upper bank (hence reversed) to the source, down the lower bank and along the remaining coast.
  // Each beach carries a factor for its stroke width and may take in the last five bank points
  // before the mouth, so that sand reaches a little way up the river.
  return {
    outline: [...north, [2380, 1130], ...upper, ...banks[0].slice(0, mouth[0] - 1).reverse(), ...banks[1].slice(0, mouth[1] - 1), ...lower, [3120, 1990]],
    beaches: [[[...banks[1].slice(mouth[1] - 6, mouth[1] - 1), ...lower], 1], [[...upper, ...banks[0].slice(mouth[0] - 6, mouth[0] - 1).reverse()], 0.55], [north, 0.6]],
  };
}

/**
 * Returns plain SVG text for the ground, so a field lies beneath all things and needs no drawing
 * order. The Building serves here for its at(), which turns field coordinates into screen points,
 * and for collecting the parts.
 */
function field(x, y, w, d, crop, soil, ridges) {
  const b = new Building(x, y);
  const dark = multiply(crop, [0.72, 0.68, 0.8]);
  const rim = mix(crop, '#FFF6B8', 0.25);
  b.polygon([b.at(-w / 2 - 8, -d / 2 - 8), b.at(w / 2 + 8, -d / 2 - 8), b.at(w / 2 + 8, d / 2 + 8), b.at(-w / 2 - 8, d / 2 + 8)], soil, 18);
  for (let i = 0; i < ridges; i++) {
    // Each ridge takes 56% of its share of the width and leaves soil showing in the rest. With w =
    // 220 and 9 ridges the share is about 24.4, so the first ridge runs from -110 to about -96.3.
    const from = -w / 2 + (i * w) / ridges;
    const to = from + (w / ridges) * 0.56;
    const ridge = [b.at(from, -d / 2), b.at(to, -d / 2), b.at(to, d / 2), b.at(from, d / 2)];
    // The same ridge is drawn twice, dark 4 lower and light 3 higher; the 7 units between them
    // read as its height.
    const shifted = (down) => points(ridge.map((p) => [p[0], p[1] + down]));
    b.add(`<polygon points="${shifted(4)}" fill="${dark}" stroke="${dark}" stroke-width="6" stroke-linejoin="round"/><polygon points="${shifted(-3)}" fill="${linear(ridge[3][0], 0, ridge[1][0], 0, [[0, crop], [1, mix(crop, '#FFF6B8', 0.45)]])}" stroke="${rim}" stroke-width="5" stroke-linejoin="round"/>`);
  }
  return b.parts.join('');
}

function viaduct() {
  // The right end at 3060 lies beyond the picture's 3000, so the viaduct runs out of view instead
  // of ending.
  const [from, to, deep] = [2735, 3060, 58];
  // A point on the near face of the viaduct: it follows the slope of the track, moved 25 to the
  // left and 12.5 down, with down measured from the upper edge.
  const at = (x, down) => [x - 25, trackY(x) + 12.5 + down];
  const span = (to - from) / 5;
  let outline = `M${at(from, 0).join(' ')}L${at(to, 0).join(' ')}L${at(to, deep).join(' ')}`;
  // The outline has come along the top and down the right end, so the arches are added from right
  // to left. Each span is 65 wide and gives up 11 on both sides, which leaves openings of 43 and
  // piers of 22 between them.
  for (let i = 4; i >= 0; i--) {
    const [left, right] = [from + i * span + 11, from + (i + 1) * span - 11];
    const [p, q, r, s] = [at(right, deep), at(right, 34), at(left, 34), at(left, deep)];
    // The arch springs at 34 below the upper edge. Control points 30 and 26 higher lift the middle
    // of the curve by about 21, so some 13 units of wall remain above the opening.
    outline += `L${p.map(round).join(' ')}L${q.map(round).join(' ')}C${round(q[0] - 6)} ${round(q[1] - 30)} ${round(r[0] + 2)} ${round(r[1] - 26)} ${r.map(round).join(' ')}L${s.map(round).join(' ')}`;
  }
  outline += `L${at(from, deep).join(' ')}Z`;
  return `<path d="${outline}" transform="translate(-26 20)" fill="#1F5F98" opacity="0.30" filter="url(#blur4)"/><path d="${outline}" transform="translate(14 -7)" fill="#8A6A86"/><path d="${outline}" fill="${linear(2700, 0, 3000, 0, [[0, '#CDAEB4'], [1, '#E0C0B4']])}"/><path d="${path([at(from, 0), at(to, 0)])}" stroke="#FFF0DC" stroke-width="8" stroke-linecap="round"/>`;
}
/**
 * The fall has fixed coordinates: its top sits at the edge of the castle hill and its foot at 630,
 * where RIVER begins. Move it together with both. The puffs come last and cover the straight lower
 * edge.
 */
const waterfall = () =>
  `<path d="M978 525Q1000 518 1030 532L1034 630H972Z" fill="${linear(0, 525, 0, 630, [[0, '#8FE6EE'], [0.4, '#DDFBFF'], [1, '#FFFFFF']])}"/>` +
  [984, 994, 1006, 1016, 1026].map((x) => `<path d="M${x} 532V622" stroke="#7FD2E6" stroke-width="3" opacity="0.6" stroke-linecap="round"/>`).join('') +
  [[966, 630, 15], [986, 636, 18], [1010, 638, 19], [1034, 632, 15], [1000, 626, 14]].map(([x, y, r]) => puff(x, y, r, 0.9, '#F2FFFF')).join('');
/**
 * The shore is the top outline lowered by the height. Its glow and foam are drawn first, so that
 * the terrace covers their inner half.
 */
const island = ([outline, height, seed]) => {
  const shore = area(curve(outline, { closed: true, step: 8 }).map(([x, y]) => [x, y + height]));
  return `<path d="${shore}" fill="#8FF0DC" stroke="#8FF0DC" stroke-width="60" opacity="0.45" filter="url(#blur8)"/><path d="${shore}" fill="none" stroke="#E4FFF8" stroke-width="34" stroke-linejoin="round" opacity="0.75"/>` + terrace(outline, height, { seed, shadow: '#1F5F98' });
};

// The shadows of things on the ground: one layer, so that overlaps never darken
export function shadowLayer(things) {
  // Opacity and blending sit on the group and not on each polygon, which is what keeps overlaps
  // even. The blur filters are found by id, so they must be defined in the SVG that receives this
  // layer.
  const shapes = (list) => list.map((shape) => `<polygon points="${points(shape)}"/>`).join('');
  return (
    `<g fill="#3E4A86" opacity="0.34" filter="url(#blur4)">${shapes(things.flatMap((thing) => thing.feet))}</g>` +
    `<g fill="#A8A2E6" style="mix-blend-mode:multiply" filter="url(#blur2)">${shapes(things.flatMap((thing) => thing.shadows))}</g>`
  );
}

// Draws the town. Returns its ground as SVG text, the outline of all water, and the list of its things: { name, x, y, size, order, svg, shadows, feet, locked }.
// All chance comes from one seed, in this order of drawing.
export function drawTown() {
  // Each call moves the stream on, so a call added, removed or reordered anywhere below changes
  // whatever is drawn by chance after it.
  const next = random(2024);
  const flowerColours = ['#FF8FB0', '#FFFFFF', '#FFD34D', '#C79AF0'];
  const greens = ['#6DB34E', '#84C455', '#559F5C'];
  const things = [];
  // The spread of more comes last, so a caller can replace any default, including order, shadows
  // and feet. Without an order of its own a thing is sorted by its ground y.
  const put = (name, x, y, svg, more = {}) => things.push({ name, x, y, order: y, svg, shadows: [], feet: [], ...more });
  const build = (name, b, more) => put(name, b.x, b.y, b.parts.join(''), { shadows: b.shadows, feet: b.feet, ...more });
  // where no tree may grow: x, y, half width, half height
  const taken = [];
  // Ellipses on the screen, flatter than wide because the ground is seen at a slant. Later steps
  // read the list as it stands, so whatever must stay free has to be entered before the groves are
  // planted; the lamps consult it too.
  const keepClear = (x, y, rx, ry = rx * 0.55) => taken.push([x, y, rx, ry]);

  // ---- grass, fields, beaches ----
  let ground = `<rect width="${WIDTH}" height="${HEIGHT}" fill="url(#grass)"/>`;
  for (let i = 0; i < 54; i++) {
    const [x, y, r, warm] = [next() * WIDTH, next() * HEIGHT, 90 + next() * 170, next() < 0.58];
    ground += `<ellipse cx="${round(x)}" cy="${round(y)}" rx="${round(r)}" ry="${round(r * 0.46)}" fill="${warm ? '#DDEB80' : '#559F68'}" opacity="${warm ? 0.36 : 0.28}" filter="url(#blur40)"/>`;
  }
  const tufts = ['', ''];
  for (let i = 0; i < 2600; i++) {
    const [x, y, s] = [next() * WIDTH, next() * HEIGHT, 3 + next() * 4];
    // Half of the tufts become dark, three tenths light and the rest are dropped. Blades gather in
    // two long strings, so that 2600 tries end as two path elements.
    const kind = next();
    const blades = `M${round(x - s)} ${round(y)}q1 -${round(s)} -1 -${round(s * 1.4)}M${round(x)} ${round(y)}v-${round(s * 1.8)}M${round(x + s)} ${round(y)}q-1 -${round(s)} 1 -${round(s * 1.4)}`;
    if (kind < 0.8) tufts[kind < 0.5 ? 0 : 1] += blades;
  }
  ground += `<path d="${tufts[0]}" stroke="#5E9E50" stroke-width="1.7" fill="none" stroke-linecap="round" opacity="0.5"/><path d="${tufts[1]}" stroke="#E9F59A" stroke-width="1.7" fill="none" stroke-linecap="round" opacity="0.7"/>`;
  for (let i = 0; i < 150; i++) {
    const [x, y, colour] = [next() * WIDTH, next() * HEIGHT, ['#FFFFFF', '#FFE06A', '#FF9AB8', '#D9B8FF'][Math.floor(next() * 4)]];
    // The limit is drawn anew at every test of the loop. The first five passes are certain and an
    // eleventh is impossible, so a patch has 5 to 10 flowers, weighted to the low end.
    for (let k = 0; k < 5 + next() * 5; k++) {
      const [a, b] = [round(x + (next() - 0.5) * 46), y + (next() - 0.5) * 22];
      ground += `<path d="M${a} ${round(b + 5)}v-4" stroke="#5E9E50" stroke-width="1.4"/><circle cx="${a}" cy="${round(b)}" r="2.5" fill="${colour}"/><circle cx="${a}" cy="${round(b)}" r="1" fill="#F5A93A"/>`;
    }
  }
  for (const [x, y, w, d, ...look] of FIELDS) {
    ground += field(x, y, w, d, ...look);
    keepClear(x, y, ((w + d) / 2) * 0.9, ((w + d) / 4) * 0.9);
  }
  const { outline: water, beaches } = waterOutline();
  // Every beach gets one colour before the next, narrower and lighter one follows, so the bands
  // join where beaches meet. The water is drawn later and covers the seaward side.
  for (const [colour, width, opacity] of [['#CFC878', 104, 0.8], ['#F0DCA0', 86, 1], ['#FBEBC0', 66, 1]])
    ground += `<g fill="none" stroke="${colour}" opacity="${opacity}" stroke-linejoin="round" stroke-linecap="round">${beaches.map(([beach, part]) => `<path d="${path(beach)}" stroke-width="${width * part}"/>`).join('')}</g>`;

  // ---- streets, squares, quay ----
  const streets = STREETS.map(([list, width]) => street(list, width));
  const streetLayer = (layer) => streets.map((layers) => layers[layer]).join('');
  // Layers go down for all streets at once, layer 0 of each before layer 1 of any. Drawn street by
  // street, the edge of one would cut across another at the crossings. The cobbles lie between
  // layers 4 and 5.
  let paving = [0, 1, 2, 3, 4].map(streetLayer).join('') + cobbles(STREETS.map((one) => streetRegion(...one))) + streetLayer(5);
  paving += SQUARES.map((one) => square(...one)).join('') + cobbles(SQUARES.map((one) => squareRegion(...one)));
  // SQUARE_Y is doubled because all paving is drawn in the ground plane and halved by the group
  // around it. The ring at 158 is 30 wide and so reaches from 143 to 173, exactly the length of
  // the sixteen strokes that divide it.
  for (const [r, colour, opacity] of [[206, '#D8AE86', 0.85], [190, '#FFF3D6', 0.9], [158, '#D98E78', 0.55], [134, '#FFF3D6', 0.9]])
    paving += `<circle cx="${SQUARE_X}" cy="${SQUARE_Y * 2}" r="${r}" fill="none" stroke="${colour}" stroke-width="${r === 158 ? 30 : 7}" opacity="${opacity}"/>`;
  for (let i = 0; i < 16; i++) {
    const [c, s] = [Math.cos((i / 16) * 6.283), Math.sin((i / 16) * 6.283)];
    paving += `<path d="M${round(SQUARE_X + c * 143)} ${round(SQUARE_Y * 2 + s * 143)}L${round(SQUARE_X + c * 173)} ${round(SQUARE_Y * 2 + s * 173)}" stroke="#FFF3D6" stroke-width="6"/>`;
  }
  ground += `<g transform="scale(1 0.5)">${paving}</g>`;
  // The quay in the ground plane. Its sides run diagonally, so x + y and y - x describe it fully:
  // the corner 2380,2260 gives 4640 and -120, the corner 1930,2590 gives 4520 and 660. Outline,
  // test and the screen polygon below, with y halved, must change together.
  const quayRegion = { outline: '<polygon points="2380,2260 1990,2650 1930,2590 2320,2200"/>', has: (x, y, margin) => x + y > 4520 - margin && x + y < 4640 + margin && y - x > -120 - margin && y - x < 660 + margin };
  const quay = '2380,1130 1990,1325 1930,1295 2320,1100';
  ground += `<polygon points="${quay}" fill="#8C6A54" transform="translate(0 5)"/><polygon points="${quay}" fill="#F3DDB8" stroke="#F3DDB8" stroke-width="8" stroke-linejoin="round"/><g transform="scale(1 0.5)">${cobbles([quayRegion])}</g>`;

  // ---- water: earth edge, sea, foam, ripples, glitter, quay wall ----
  const outline = area(water);
  // One outline serves as clip, fill and stroke. Inside the clip just the inner half of a stroke
  // shows, so a width of 120 makes a band of 60 along the shore.
  const inWater = (more) => `<path d="${outline}" ${more}/>`;
  // The clipped group opened here stays open until the quay wall is done; all that is added in
  // between is cut to the water.
  ground += `<clipPath id="water">${inWater('')}</clipPath><g clip-path="url(#water)"><rect width="${WIDTH}" height="${HEIGHT}" fill="url(#earth)"/>`;
  // The sea and its own clip are moved 17 down, which leaves a strip of earth visible below the
  // upper banks. The outer clip, which does not move, keeps the sea from spilling over the lower
  // ones.
  ground += `<g transform="translate(0 17)"><g clip-path="url(#water)">${inWater('fill="url(#sea)"')}${inWater('fill="none" stroke="#7FF0DC" stroke-width="120" opacity="0.5" filter="url(#blur14)"')}${inWater('fill="none" stroke="#B4F7E6" stroke-width="40" opacity="0.35"')}${inWater('fill="none" stroke="#E4FFF8" stroke-width="15" opacity="0.75"')}</g></g>`;
  const ripples = ['', ''];
  // Ripples are strewn without asking where land is; the clip removes those outside the water.
  for (let i = 0; i < 460; i++) {
    const [x, y, w] = [next() * WIDTH, 590 + next() * (HEIGHT - 520), 10 + next() * 26];
    ripples[next() < 0.6 ? 0 : 1] += `M${round(x)} ${round(y)}q${round(w * 0.25)} -4 ${round(w * 0.5)} 0t${round(w * 0.5)} 0`;
  }
  ground += `<path d="${ripples[0]}" stroke="#C4FBF4" stroke-width="2.2" fill="none" stroke-linecap="round" opacity="0.55"/><path d="${ripples[1]}" stroke="#1F6FA8" stroke-width="2.4" fill="none" stroke-linecap="round" opacity="0.25"/>`;
  ground += '<ellipse cx="2790" cy="1160" rx="360" ry="170" fill="#B9F6EE" opacity="0.42" filter="url(#blur40)"/><g fill="#FFFDEB" opacity="0.9">';
  for (let i = 0; i < 130; i++) {
    // The square root spreads the glitter evenly over the ellipse. Without it the points would
    // crowd at the centre.
    const [angle, away] = [next() * 6.283, Math.sqrt(next())];
    ground += `<ellipse cx="${round(2780 + Math.cos(angle) * away * 360)}" cy="${round(1160 + Math.sin(angle) * away * 150)}" rx="${round(2 + next() * 8)}" ry="1.6"/>`;
  }
  ground += '</g><polygon points="2392,1124 1986,1327 1986,1366 2392,1163" fill="#E4FFF8" opacity="0.8" transform="translate(0 6)"/><polygon points="2392,1124 1986,1327 1986,1358 2392,1155" fill="url(#quayWall)"/>';
  for (let row = 0; row < 3; row++)
    for (let i = -1; i < 21; i++) ground += `<path d="M${1988 + i * 20 + (row % 2) * 10} ${1327.5 - i * 10 - (row % 2) * 5 + row * 10}l18.4 -9.2v8l-18.4 9.2z" fill="${['#FBE8D2', '#E6C8B4', '#F2D8C2'][(i * 7 + row * 3 + 9) % 3]}"/>`;
  ground += `</g>${inWater('fill="none" stroke="#F2F8B4" stroke-width="3" opacity="0.45"')}`;

  // ---- hills, waterfall, islands, railway ----
  const hill = (name) => terrace(...HILLS[name]);
  // Later pieces cover earlier ones. The waterfall must follow the castle hill whose edge it drops
  // from, and the track must follow the viaduct that carries it.
  ground += hill('tunnel') + hill('castle') + waterfall() + hill('manor') + hill('mill') + ISLANDS.map(island).join('') + viaduct() + track(1760, trackY(1760), 1300);

  // ---- places ----
  for (const [id, , x, y, , width, , , level] of PLACES) {
    build(id, places[id](x, y), { locked: level });
    keepClear(x, y, width * 0.5, width * 0.3);
  }
  keepClear(1180, 420, 350, 170);
  keepClear(1680, 200, 200, 150);
  keepClear(2700, 495, 170, 90);

  // ---- gardens: bushes along the two visible walls, never before a door ----
  const nextBush = random(77);
  const addBush = (x, y, r, colour, flowers, order = y) => put('bush', x, y, bush(x, y, r, colour, flowers), { size: r, colour, flowers, order });
  const garden = (x, y, w, d, { door = 0, side = 0.62, lower = 26 } = {}) => {
    const plant = (u, v) => {
      // Garden axes on the screen: u runs right and down, v left and down. In the first garden u =
      // -73 and v = 67 land at 420, 1112.
      const [px, py] = [x + u - v, y + (u + v) / 2];
      const r = 7 + nextBush() * 5;
      // The lower part is added to the order alone, not to the place. That bush at 1112 is sorted
      // at 1138 and so is drawn after its cottage at 1115; by its own y it would vanish behind the
      // wall.
      addBush(px, py, r, greens[Math.floor(nextBush() * 3)], [...flowerColours, null, null][Math.floor(nextBush() * 6)], py + lower);
    };
    // Steps of 13 to 21 along the front wall, leaving out 18 on both sides of the door. Near the
    // door the second test is skipped, so no chance is used up there.
    for (let u = -w / 2 + 2; u < w / 2; u += 13 + nextBush() * 8) if (Math.abs(u - door) > 18 && nextBush() < 0.62) plant(u, d / 2 + 11 + nextBush() * 3);
    for (let v = d / 2 - 2; v > -d / 2; v -= 13 + nextBush() * 8) if (nextBush() < side) plant(w / 2 + 11 + nextBush() * 3, v);
  };
  garden(560, 1115, 150, 112);
  garden(1350, 1275, 112, 100, { door: 20 });
  garden(1985, 955, 150, 120, { side: 0 });
  // A door at 500 lies beyond the wall, which ends at 95, so the row of bushes has no gap.
  garden(1125, 920, 190, 140, { side: 0, door: 500 });
  garden(420, 502, 210, 150, { door: 24, side: 0.3, lower: 10 });
  // fences: the garden or field they belong to, their start in it, length and axis
  for (const [x, y, u, v, length, axis, colour] of [
    [560, 1115, -105, 96, 70, 'x'], [560, 1115, 5, 96, 110, 'x'], [560, 1115, 115, 96, 170, 'y'], [480, 1510, -112, 92, 222, 'x', '#D9A470'], [480, 1510, 110, 92, 176, 'y', '#D9A470'], [215, 1380, -126, 110, 250, 'x', '#D9A470'],
  ]) {
    const b = fence(x + u - v, y + (u + v) / 2, length, axis, colour);
    // b.y belongs to the start of the fence, but it is sorted by its middle. Half the length along
    // x lowers the point by a quarter of the length, along y it raises it: 70 gives +17.5, 170
    // gives -42.5.
    build('fence', b, { order: b.y + (axis === 'x' ? length : -length) / 4 });
  }

  // ---- tunnel, train with its smoke, bridges ----
  for (let x = 1780; x < 3000; x += 40) keepClear(x, trackY(x), 60, 34);
  // Sorted 40 further back than the track at this point, so that whatever stands on the line comes
  // out in front of it.
  build('tunnel-mouth', tunnelMouth(1757, trackY(1757) - 2), { order: trackY(1757) - 40 });
  // Carriages, couplings and locomotive all draw into this one Building, so the train is a single
  // thing with a single order. The first two couplings sit midway between carriages: -279 lies
  // between -330 and -228.
  const train = new Building(2138, trackY(2138), 43);
  for (const [u, colour] of [[-330, '#3F7FB8'], [-228, '#C9455E'], [-126, '#2FA39A']]) carriage(train, u, colour);
  for (const u of [-279, -177, -72]) coupling(train, u);
  build('train', locomotive(train), { order: train.y + 22 });
  // The empty lists replace those that build takes from the Building, so the bridges add nothing
  // to the shadow layer.
  build('bridge-x', bridge(815, 912, 172, 'x'), { order: 890, shadows: [], feet: [] });
  build('bridge-y', bridge(1335, 1455, 190, 'y'), { order: 1448, shadows: [], feet: [] });
  keepClear(815, 912, 110, 60);
  keepClear(1335, 1455, 110, 70);

  for (const [x, y, seed] of HOUSES) {
    const b = house(x, y, seed);
    build(`house-${seed}`, b);
    garden(x, y, b.width, b.depth);
    keepClear(x, y, 92, 56);
  }

  // ---- trees in groves, bushes between them ----
  const streetPoints = STREETS.flatMap(([list, width]) => curve(list, { step: 18 }).map(([x, y]) => [x, y, width / 2]));
  // Distance as |dx| + 2|dy|, a diamond on the screen like the squares themselves. With far = 410
  // it reaches 410 sideways but 205 up or down.
  const nearSquare = (x, y, far, near) => Math.abs(x - SQUARES[1][0]) + Math.abs(y - SQUARES[1][1]) * 2 < far || Math.abs(x - SQUARES[0][0]) + Math.abs(y - SQUARES[0][1]) * 2 < near;
  // Tells whether something of radius r may stand here: not in the water, on a street, near a
  // square or in a taken ellipse. The water is tested at five points around the foot, so that
  // plants keep off the bank as well.
  const free = (x, y, r) => {
    if ([[x, y + 14], [x - r, y], [x + r, y], [x, y - r * 0.5], [x, y + r * 0.5 + 6]].some((p) => inside(p, water))) return false;
    // y is doubled to measure in the ground plane. For a street 48 wide and r = 30 the gap is 64
    // sideways and 32 up or down.
    if (streetPoints.some(([a, b, half]) => (x - a) ** 2 + ((y - b) * 2) ** 2 < (half + r + 10) ** 2)) return false;
    if (nearSquare(x, y, 380 + r, 250 + r)) return false;
    // neither on something nor right in front of its facade
    return !taken.some(([a, b, rx, ry]) => ((x - a) / (rx + r * 0.7)) ** 2 + ((y - b) / (ry + r * 0.4)) ** 2 < 1 || (Math.abs(x - a) < rx * 0.8 && y > b && y < b + ry + 70));
  };
  const trees = [];
  const plantTree = (x, y, size, code, tint) => {
    trees.push([x, y]);
    // This number is not used, yet the call counts: without it every later draw would shift.
    next();
    // The svg stays empty; code, tint and size tell whoever draws the list which tree to place.
    put('tree', x, y, '', { code, tint, size, shadows: [ellipse(x - size * 0.26, y + size * 0.02, size * 0.42, size * 0.15)] });
  };
  const crowded = (x, y, distance) => trees.some(([a, b]) => Math.hypot(x - a, (y - b) * 2) < distance);
  // kind is drawn once for a grove and c for each tree, so a grove keeps its character while
  // single trees differ. Null means no tint. A kind of 0.3 gives half fresh, three tenths plain
  // and a fifth deep.
  const leafTint = (kind, c) => {
    if (kind < 0.12) return c < 0.7 ? 'autumn' : null;
    if (kind < 0.22) return c < 0.7 ? 'blossom' : 'fresh';
    if (kind < 0.6) return c < 0.5 ? 'fresh' : c < 0.8 ? null : 'deep';
    return c < 0.4 ? 'deep' : c < 0.7 ? null : 'fresh';
  };
  const groves = [];
  for (let i = 0; i < 2600 && groves.length < 112; i++) {
    const [x, y] = [next() * WIDTH, next() * (HEIGHT + 20)];
    // Rises from 0 at 330 inside the left or right edge to 1 at the edge itself; above and below,
    // the 1.3 shortens this to about 254. At x = 165 and mid-height it is 0.5, so a grove is tried
    // with a chance of 0.6 against 0.1 in the middle.
    const border = Math.max(0, 1 - Math.min(x, WIDTH - x, y * 1.3, (HEIGHT - y) * 1.3) / 330);
    if (next() > 0.1 + border || !free(x, y, 30) || groves.some(([a, b]) => Math.hypot(x - a, (y - b) * 1.9) < 118)) continue;
    groves.push([x, y]);
    const count = Math.round(3 + next() * 4 + border * 5);
    const [pines, kind, reach] = [next() < 0.42, next(), 46 + count * 7];
    // Up to seven tries per wanted tree; in a tight spot the grove simply stays smaller.
    for (let k = 0, grown = 0; k < count * 7 && grown < count; k++) {
      const [angle, away] = [next() * 6.283, Math.sqrt(next())];
      // Trees shrink towards the rim of the grove, by up to 18%.
      const [tx, ty, size] = [x + Math.cos(angle) * away * reach, y + Math.sin(angle) * away * reach * 0.5, (80 + next() * 44) * (1 - 0.18 * away)];
      if (!free(tx, ty, size * 0.24) || crowded(tx, ty, 40)) continue;
      grown++;
      const c = next();
      if (pines) plantTree(tx, ty, size * 1.14, '1f332', c < 0.45 ? 'deep' : null);
      else plantTree(tx, ty, size, '1f333', leafTint(kind, c));
    }
  }
  for (let i = 0; i < 900; i++) {
    const [x, y, r] = [next() * WIDTH, next() * HEIGHT, 11 + next() * 10];
    if (!free(x, y, r) || crowded(x, y, 34) || next() < 0.45) continue;
    // Bushes join the list of trees so that later bushes keep their distance from them too.
    trees.push([x, y]);
    addBush(x, y, r, greens[Math.floor(next() * 3)], next() < 0.5 ? flowerColours[Math.floor(next() * 4)] : null);
  }
  // These skip the test of free, which would turn most of them away, since the hilltops were kept
  // clear above. The x ranges put pines on the tunnel hill and on the western end of the castle
  // hill.
  for (const [x, y, size] of HILL_TREES) plantTree(x, y, size, (x > 1500 && x < 1900) || (x > 800 && x < 960) ? '1f332' : '1f333', next() < 0.4 ? 'fresh' : next() < 0.4 ? 'deep' : null);

  // ---- lamps: along the streets, sides in turn, and round the square ----
  const addLamp = (x, y) => {
    const b = new Building(x, y);
    lamp(b, 0, 0);
    build('lamp', b, { shadows: [[[x, y - 1], [x, y + 1.5], [x - 22, y + 5], [x - 22, y + 3]]] });
  };
  for (const [list, width] of STREETS) {
    const line = curve(list.map(onGround), { step: 16 });
    // The side changes at every step, even where no lamp is set, so a gap does not upset the
    // alternation. Starting at 9 and stopping before the last three samples keeps lamps off the
    // street ends and the neighbours i - 1 and i + 1 in range.
    for (let i = 9, side = -1; i < line.length - 3; i += 12, side = -side) {
      const [dx, dy] = [line[i + 1][0] - line[i - 1][0], line[i + 1][1] - line[i - 1][1]];
      const out = ((width / 2 + 9) * side) / Math.hypot(dx, dy);
      // The offset is made in the ground plane and y is halved afterwards. For a width of 48 the
      // lamp stands 33 from the middle, 9 beyond the edge.
      const [x, y] = [line[i][0] - dy * out, (line[i][1] + dx * out) / 2];
      const covered = taken.some(([a, b, rx, ry]) => ((x - a) / (rx * 0.8)) ** 2 + ((y - b) / (ry * 0.8)) ** 2 < 1);
      if (!covered && !inside([x, y], water) && !nearSquare(x, y, 390, 230)) addLamp(x, y);
    }
  }

  // ---- people and animals, swimmers, boats, jetties ----
  const addFigure = ([code, x, y, size, mirrored]) =>
    put(`fluent:${code}`, x, y, '', { size, mirrored });
  [...PEOPLE, ...CREATURES].forEach(addFigure);
  // The side an animal faces is drawn from the common stream and added as the fifth value that
  // addFigure expects.
  for (const animal of ANIMALS) addFigure([...animal, next() < 0.5]);
  for (const [code, x, y, size, mirrored] of SWIMMERS)
    put(`fluent:${code}`, x, y, '', { size, mirrored });
  for (const [colour, x, y, size, mirrored] of BOATS) put('boat', x, y, sailboat(x, y, size, colour, mirrored), { size, colour, mirrored });
  // Both jetties are handed next and may draw from it, so their place in the sequence matters like
  // that of any direct call.
  build('jetty-long', jetty(2095, 1280, 120, next));
  build('jetty-short', jetty(2270, 1192, 110, next));

  // ---- the square: flower beds, lamps ----
  for (const [u, v, colour] of [[-118, -118, '#FF8FB0'], [118, -118, '#FFFFFF'], [118, 118, '#FFD34D'], [-118, 118, '#C79AF0']]) {
    const b = flowerbed(SQUARE_X, SQUARE_Y, u, v, colour);
    // All four beds are built around the centre of the square. Their own points replace x, y and
    // order here; otherwise they would be sorted alike and not by where they lie around the
    // fountain.
    build('flowerbed', b, { order: b.at(u, v)[1], flowers: colour, x: b.at(u, v)[0], y: b.at(u, v)[1] });
  }
  // The same slanted axes as in the gardens: 60, 175 becomes 1445, 1122.5. These lamps are set
  // directly, because the street lamps keep away from the square.
  for (const [u, v] of [[-175, -60], [-60, -175], [60, -175], [175, -60], [175, 60], [60, 175], [-60, 175], [-175, 60]]) addLamp(SQUARE_X + u - v, SQUARE_Y + (u + v) / 2);

  // Smaller order means further back and drawn earlier. The sort is stable, so things of equal
  // order keep the sequence in which they were added.
  things.sort((a, b) => a.order - b.order);
  return { ground, things, water };
}

/**
 * The drawing names its filters and fills by id, such as url(#blur4) or url(#grass), so these
 * definitions belong in the same SVG as the ground. The water clip is the exception: drawTown
 * writes it into the ground itself.
 */
export const GROUND_DEFINITIONS = BLURS + SURFACES;

// The owls' tower out of Owl Castle at dusk: its storeys, the windows that light up, its head, its foot, and the country behind.
import { linear, mix, multiply, path, radial, random, recolour, round, takeDefinitions } from '../paint.mjs';
import { BLURS, SURFACES } from '../town/ground.mjs';
import { Building, GLASS, tone } from '../town/kit.mjs';
import { STONE, bush, finial, lamp } from '../town/parts.mjs';
import { cloud, house } from '../town/things.mjs';
import { firTree, leafTree } from '../town/trees.mjs';

// What is lit from inside keeps its colour.
const LIT = [...GLASS.map(([, colour]) => colour), '#FFD977', '#FFDF80', '#FFF1B0'];
/**
 * Returns a function from colour to colour, to be used as a tint: darken by the three factors,
 * then mix in some violet haze. The test puts the colour in upper case, so an entry of LIT in
 * lower case would never match.
 */
const evening = (factors, haze) => (colour) => (LIT.includes(colour.toUpperCase()) ? colour : mix(multiply(colour, factors), '#5A48B8', haze));
const [dusk, afterglow] = [evening([0.86, 0.76, 0.9], 0.1), evening([0.98, 0.87, 0.95], 0.04)]; // over the country, and up where the tower stands
/**
 * Makes the box, text and scale that write.mjs passes to svg. The definitions go through recolour
 * together with the text, since a gradient's stops would otherwise keep their daylight colours.
 * The text must be complete by now, as its definitions are taken here.
 */
const drawn = (box, text, { scale = 1, tint = afterglow } = {}) => ({ box, text: recolour(`<defs>${BLURS}${SURFACES}${takeDefinitions(text)}</defs>${text}`, tint), scale });

const [WALL, WOOD, HAT, FRAME] = ['#F0DED4', '#C99A68', '#9A5FA8', '#FFF4E2'];
const [R, FLAT] = [350, 0.052]; // half the tower's width; how flat its rounds are seen
const STOREY = 116;
/**
 * How far a level line on the round wall dips at x, seen from slightly above: 0.052 × 350 = 18.2
 * in the middle, 13.7 at the window at -230, and 0 at the edges. Math.max keeps an x beyond the
 * edge from giving the root of a negative number.
 */
const sag = (x, r = R) => FLAT * r * Math.sqrt(Math.max(0, 1 - (x / r) ** 2));

// The light of a round wall, as in the town
function across(r, colour) {
  const [shade, sun] = [tone.shade(colour), tone.sun(colour)];
  // The light comes from the right. The stops run from violet shade at -r to the brightest place
  // at 0.74, which is x = 168 for a radius of 350, and the last one turns the rim pinkish.
  return linear(-r, 0, r, 0, [[0, multiply(shade, [0.74, 0.7, 0.92])], [0.12, multiply(shade, [0.92, 0.9, 0.98])], [0.45, mix(shade, sun, 0.55)], [0.74, tone.sun(mix(colour, '#FFFFFF', 0.2))], [0.92, sun], [1, mix(sun, '#C98AD0', 0.45)]]);
}
/**
 * Both arcs bulge downwards, so the lower edge of one drum fits the upper edge of the next of the
 * same radius. Top and bottom are the heights at the sides; the middle lies r × FLAT lower.
 */
const drum = (r, top, bottom, fill, more = '') => `<path d="M${-r} ${top}A${r} ${round(r * FLAT)} 0 0 0 ${r} ${top}V${bottom}A${r} ${round(r * FLAT)} 0 0 1 ${-r} ${bottom}Z" fill="${fill}" ${more}/>`;
/**
 * The shadow comes first and reaches 9 units below the ring, which hides the rest of it. A pale
 * strip of 3 units lights the upper edge.
 */
const ring = (r, top, height, colour) => drum(r, top + 7, top + height + 9, linear(0, top, 0, top + height + 9, [[0, '#3A1E5C', 0.5], [1, '#3A1E5C', 0]])) + drum(r, top, top + height, across(r, colour)) + drum(r, top, top + 3, '#FFFFFF', 'opacity="0.35"');

// Courses of stones that follow the round
function stones(next, top, rows, height) {
  // The generator belongs to the caller and goes on after the stones, so one more or one fewer
  // call of next in here changes everything that the caller draws with it later.
  let text = '';
  for (let row = 0; row < rows; row++)
    for (let angle = -1.62 - next() * 0.1; angle < 1.57; ) {
      // Stones are measured by angle, which makes them narrower towards the sides: 0.13 radians
      // cover 45 units from the middle of the wall, but only about 9 from 1.3 to 1.43.
      const end = angle + 0.13 + next() * 0.09;
      // The 0.006 at either end leaves a joint between neighbours. The limit of 1.56 stays just
      // short of a quarter turn, past which a stone would fold back behind the wall.
      const [a, b] = [Math.max(angle + 0.006, -1.56), Math.min(end - 0.006, 1.56)];
      // Moves on before the test below can skip the stone; after it, a sliver that is skipped
      // would be tried again from the same place.
      angle = end;
      if (next() < 0.3 || b - a < 0.03) continue;
      const [y, edge] = [top + row * height + 2, (at, low) => [R * Math.sin(at), y + low + sag(R * Math.sin(at))]];
      // Three points to a long side let a stone bend with its course, where two would leave it
      // straight.
      const steps = [0, 0.5, 1].map((t) => a + (b - a) * t);
      const fill = next() < 0.45 ? '#FFFFFF' : '#8A5FA0';
      // The lower points run backwards so that the outline goes once around. A course of 26.5
      // gives a stone of 21.5, and the stroke adds 1.5 above and below, which leaves a joint of 2.
      // The low opacity lets the wall's own light through.
      text += `<path d="${path([...steps.map((at) => edge(at, 0)), ...steps.toReversed().map((at) => edge(at, height - 5))])}Z" fill="${fill}" stroke="${fill}" stroke-width="3" stroke-linejoin="round" opacity="${round(0.06 + next() * 0.16)}"/>`;
    }
  return text;
}

// ---- windows: of a floor that was not reached yet, and their light ----
const arch = (x, y, w, h, fill, more = '') => `<path d="M${round(x - w / 2)} ${round(y + h / 2)}V${round(y - h / 2 + w / 2)}A${round(w / 2)} ${round(w / 2)} 0 0 1 ${round(x + w / 2)} ${round(y - h / 2 + w / 2)}V${round(y + h / 2)}Z" fill="${fill}" ${more}/>`;
const WINDOWS = [[-230, 62, 78], [292, 26, 60]]; // x, width, height
/**
 * From back to front: a shade shifted to the lower left, the frame, a dark gap, and the unlit
 * glass. The glass lies 2 units below sag(x), and the light must do the same to cover it.
 */
const frame = ([x, w, h]) => arch(x - 1.5, sag(x) + 1, w + 16, h + 14, multiply(FRAME, [0.7, 0.6, 0.76])) + arch(x, sag(x), w + 14, h + 12, FRAME) + arch(x, sag(x) + 2, w + 2, h + 2, '#6A4A7C') + arch(x, sag(x) + 2, w, h, linear(0, -h / 2, 0, h / 2, [[0, '#2A2560'], [0.6, '#4A4088'], [1, '#6A58A8']]))
  + `<path d="M${x - w * 0.3} ${round(sag(x) + h * 0.3)}L${x + w * 0.34} ${round(sag(x) - h * 0.12)}" stroke="#B8B0F0" stroke-width="${round(w * 0.12)}" opacity="0.22"/><rect x="${x - w / 2 - 11}" y="${round(sag(x) + h / 2 + 3)}" width="${w + 22}" height="7" rx="3.5" fill="${mix(FRAME, '#FFFFFF', 0.4)}"/>`;
function light([, w, h]) {
  // The window's x is ignored, for the light is drawn around its own middle. With y at 2, it
  // covers the glass exactly when it is placed at x, sag(x) of a storey, which is -230, 13.7 for
  // the first window.
  const [r, y] = [h * 1.05, 2];
  return drawn([-r, -r, 2 * r, 2 * r], `<circle cy="${y}" r="${round(r)}" fill="${radial(0, y, r, [[0, '#FFC860', 0.75], [0.45, '#FFB050', 0.3], [1, '#FF9A50', 0]])}"/>${arch(0, y, w, h, linear(0, y - h / 2, 0, y + h / 2, GLASS))}${arch(0, y, w, h, radial(0, y + h * 0.3, h * 0.6, [[0, '#FFFBE4', 0.9], [1, '#FFFBE4', 0]]))}<path d="M0 ${y - h / 2}V${y + h / 2}M${-w / 2} ${y - h * 0.06}H${w / 2}" stroke="#C98A4A" stroke-width="2.6" opacity="0.7"/>`, { tint: (colour) => colour });
}

// One storey; storeys join into a wall. A ledge runs around its foot.
function storey(seed) {
  const next = random(seed);
  // Puts the middle of the visible wall at 0: the sides begin at -67.1, and the lower edge reaches
  // -67.1 + 116 + 18.2 = 67.1 in the middle.
  const top = -STOREY / 2 - sag(0) / 2;
  // Four courses of 26.5 fill 106 of the 116 units, and the ledge covers the rest. The last drum
  // is the shade under whatever stands on top; it goes over the stones so that they darken too.
  let text = drum(R, top, top + STOREY, across(R, WALL)) + stones(next, top, 4, 26.5) + drum(R, top, top + 18, linear(0, top, 0, top + 34, [[0, '#3A1E5C', 0.34], [1, '#3A1E5C', 0]]));
  text += ring(R + 8, top + STOREY - 12, 12, STONE) + WINDOWS.map(frame).join('');
  for (const side of [-1, 1])
    for (let i = 0; i < 7; i++) {
      const [x, y, r] = [side * (R - 2 - next() * 20), -STOREY / 2 + next() * STOREY, 6 + next() * 8];
      // Leaves are thick on the shaded left, about six of seven, and sparse on the right, about
      // two or three. Place and size were drawn from the generator before this test, so a bush
      // left out has used them up as well.
      if (next() < (side < 0 ? 0.9 : 0.35)) text += bush(x, y, r, next() < 0.5 ? '#5FA36A' : '#74B356', next() < 0.2 ? '#FFD0EC' : null, { shadow: false });
    }
  return drawn([-R - 24, -80, 2 * R + 48, 160], text);
}
// A flag for each floor climbed. Its cloth is grey, because the game dyes it.
const cloth = () => drawn([0, -16, 52, 36], `<path d="M2 -13Q16 -19 27 -13T50 -13L42 1L50 15Q38 20 27 14T2 15Z" fill="${linear(0, 0, 50, 0, [[0, '#6A6A6A'], [0.3, '#D8D8D8'], [0.55, '#8A8A8A'], [1, '#C4C4C4']])}"/>`, { tint: (colour) => colour });
/**
 * The pole is a picture apart from the cloth, so dyeing the cloth leaves it alone. It also takes
 * the evening tint, which the cloth does without to keep its greys neutral.
 */
const pole = () => drawn([-6, -24, 12, 56], `<path d="M0 28V-14" stroke="#8A6A5A" stroke-width="4.4" stroke-linecap="round"/><circle cy="-17" r="5" fill="${radial(1.5, -19, 7, [[0, '#FFF6C0'], [0.5, '#FFC83D'], [1, '#A8611A']])}"/>`);

// ---- the tower's head is an owl's, with the hat that it wears in the town ----
function head() {
  // The head stands on y = 0 and grows upwards; 16 units more than the wall's radius make it
  // overhang.
  const [r, low, high] = [R + 16, 0, -336];
  const next = random(3);
  let text = ring(r + 8, low - 34, 30, '#B98A5A') + drum(r, high, low - 34, across(r, WOOD));
  for (let row = 0; row < 4; row++)
    for (let i = -9; i <= 9; i++) {
      // Every other row is shifted by half a feather. The step of 0.17 radians is 62 units on this
      // radius, the full width of a feather in the middle, so neighbours just touch there.
      const angle = (i + (row % 2) / 2) * 0.17;
      // Feathers too near the edge would shrink to slivers. The limit leaves 17 in an even row, up
      // to 1.36, and 18 in an odd one, up to 1.445.
      if (Math.abs(angle) > 1.45) continue;
      const [x, w] = [r * Math.sin(angle), 31 * Math.cos(angle)];
      const y = low - 62 - row * 30 + sag(x, r);
      text += `<path d="M${round(x - w)} ${round(y - 16)}Q${round(x)} ${round(y + 34)} ${round(x + w)} ${round(y - 16)}Z" fill="${row % 2 ? '#E7C08C' : '#F3D6A6'}" opacity="${round(0.62 + next() * 0.2)}"/>`;
    }
  const eye = (x, y) => {
    const disc = (size, fill, dx = 0, dy = 0) => `<circle cx="${x + dx}" cy="${y + dy}" r="${size}" fill="${fill}"/>`;
    // Discs from large to small, each leaving a ring of the one before: glow, rim, white, iris,
    // pupil and glint. The glint sits up on the right, where the light comes from.
    return disc(170, radial(x, y, 170, [[0, '#FFC860', 0.5], [0.5, '#FFC860', 0.26], [1, '#FFC860', 0]])) + disc(103, '#8A5A3C') + disc(92, '#FFF2D6') + disc(72, radial(x, y, 74, [[0, '#FFF6C2'], [0.6, '#FFDC7C'], [1, '#FFA94A']])) + disc(35, '#3A2452', 0, 4) + disc(12, '#FFFFFF', 13, -11);
  };
  text += eye(-104, -172) + eye(112, -172) + `<path d="M-32 -136Q4 -166 40 -136Q30 -78 4 -60Q-22 -78 -32 -136Z" fill="${linear(-32, 0, 40, 0, [[0, '#E07A2E'], [1, '#FFC04A']])}"/>`;
  // Two units of the picture are one of the town's kit.
  const hat = new Building(0, 0, 9);
  // These are in the kit's units, half as many as the picture's: the base at -158 means -316
  // below, and the tip at -158 - 172 = -330 means -660.
  const [rim, height, base] = [(R + 62) / 2, 172, high / 2 + 10];
  // Maps a place on the cone to a point: a runs along the rim from left to right, s from the rim
  // at 0 to the tip at 1. The tiles are laid through this function.
  const at = (a, s) => {
    // Goes from 1.04π to -0.04π, a little more than the front half, so that the tiles reach around
    // both sides.
    const angle = Math.PI * (1.04 - 1.08 * a);
    // The radius shrinks evenly while the height lags behind: halfway, at s = 0.5, the hat has
    // risen only 0.375 × 172 = 64.5. This gives the wide brim and the steep point.
    return [rim * (1 - s) * Math.cos(angle), base + rim * (1 - s) * 0.1 * Math.sin(angle) - height * (s * 0.5 + s * s * 0.5)];
  };
  const [shade, sun] = [tone.roofShade(HAT), tone.roofSun(HAT)];
  const light = (s) => linear(-rim, 0, rim, 0, [[0, multiply(shade, [0.74, 0.7, 0.94])], [0.35, mix(shade, sun, 0.35)], [0.72, mix(sun, '#FFF0C8', 0.14 + 0.25 * s)], [1, mix(sun, '#D08AC8', 0.25)]]);
  hat.add(`<ellipse cy="${base + 9}" rx="${rim * 0.92}" ry="${rim * 0.1}" fill="#3A1E5C" opacity="0.34"/><ellipse cy="${base + 3}" rx="${rim + 1}" ry="${rim * 0.1 + 2}" fill="${multiply(shade, [0.55, 0.5, 0.75])}"/>`);
  // Rounding s to fifths limits the thirteen rows to six different gradients.
  hat.tiles(at, { taper: 0.8, rows: 13, count: 26, fill: (s) => light(Math.round(s * 5) / 5), line: multiply(shade, [0.72, 0.64, 0.84]), curved: true });
  // Ears of the same tiles; a foot from its inner to its outer corner, and the tip
  for (const k of [-1, 1]) {
    const ear = (a, s) => {
      const [x, y] = [84 + 90 * a, base - 32 + 28 * a];
      // At s = 1 every a ends in the same tip, 168 and base - 124. The term with s × (1 - s)
      // vanishes at foot and tip and swells both sides between them; k mirrors the shape, but the
      // light on the next line is not mirrored.
      return [k * (x + (168 - x) * s - 20 * s * (1 - s) * (1 - 1.5 * a)), y + (base - 124 - y) * s];
    };
    const side = (s) => linear(k < 0 ? -178 : 84, 0, k < 0 ? -84 : 178, 0, [[0, multiply(HAT, k < 0 ? [0.74, 0.68, 0.92] : [0.92, 0.86, 0.96])], [1, mix(HAT, '#FFE3B0', (k < 0 ? 0.1 : 0.3) + 0.15 * s)]]);
    hat.tiles(ear, { taper: 0.8, rows: 7, count: 6, fill: (s) => side(Math.round(s * 3) / 3), line: multiply(shade, [0.72, 0.64, 0.84]), curved: true });
  }
  finial(hat, 0, 0, height - base - 2, 30);
  // Doubling brings the hat from the kit's units to those of the face. It follows the face in the
  // text and so covers the top of the head.
  return drawn([-R - 80, -750, 2 * R + 160, 770], `${text}<g transform="scale(2)">${hat.parts.join('')}</g>`, { scale: 0.75 });
}

// ---- where it stands ----
function foot() {
  const next = random(9);
  // The trees are drawn in a square of 256 and stand at 0.95 of its height, so x, y is the place
  // of the trunk's foot. Size 190 at -520, 176 becomes a shift to -615, -4.5 and a scale of 0.742.
  const plant = (kind, id, x, y, size) => `<g transform="translate(${round(x - size / 2)} ${round(y - size * 0.95)}) scale(${(size / 256).toFixed(3)})">${kind(id, (colour) => colour)}</g>`;
  let text = `<path d="M-900 260Q-560 150 -330 128H330Q560 150 900 260Z" fill="${linear(-700, 0, 700, 0, [[0, '#5E9E58'], [0.5, '#86BE55'], [1, '#B4D468']])}"/><path d="M-780 216Q-520 146 -330 130M330 130Q520 146 780 216" fill="none" stroke="#F2F8B0" stroke-width="4" opacity="0.5" stroke-linecap="round"/>`;
  text += plant(firTree, 'a', -520, 176, 190) + plant(leafTree, 'b', -430, 166, 170) + plant(leafTree, 'c', 450, 166, 180) + plant(firTree, 'd', 552, 190, 200);
  // Comes after the trees, which stand behind the wall. Five courses end at 122.5, under the ring
  // that begins at 108.
  text += drum(R, -20, 130, across(R, WALL)) + stones(next, -10, 5, 26.5) + ring(R + 26, 108, 40, STONE);
  // steps up to a door with lanterns
  for (let i = 0; i < 3; i++) text += `<path d="M${-118 - i * 16} ${136 + i * 13}H${118 + i * 16}V${152 + i * 13}H${-118 - i * 16}Z" fill="${linear(0, 136 + i * 13, 0, 152 + i * 13, [[0, '#FFF4E6'], [0.4, STONE], [1, '#A88A9C']])}"/>`;
  text += `<circle cy="70" r="190" fill="${radial(0, 70, 190, [[0, '#FFC860', 0.45], [1, '#FFC860', 0]])}"/>` + arch(-2, 76, 174, 124, multiply(FRAME, [0.7, 0.6, 0.76])) + arch(0, 75, 170, 124, FRAME) + arch(0, 81, 144, 112, linear(-72, 0, 72, 0, [[0, '#6E3A34'], [1, '#B06A4A']])) + '<path d="M0 26V137M-36 36V137M36 36V137" stroke="#5A2E34" stroke-width="3" opacity="0.7"/>'
    + `<path d="M-46 76A46 46 0 0 1 46 76Z" fill="${linear(0, 30, 0, 76, GLASS)}"/><path d="M0 30V76M-32 44L0 76L32 44" stroke="#8A4A3A" stroke-width="3" fill="none"/><circle cx="14" cy="104" r="5.5" fill="#FFC83D"/>`;
  for (const x of [-150, 150]) {
    // The kit's units again: x is halved here and 82 stands for 164, since the group below doubles
    // everything.
    const b = new Building(x / 2, 82, 1);
    lamp(b, 0, 0);
    text += `<g transform="scale(2)">${b.parts.join('')}</g>`;
  }
  for (let i = 0; i < 44; i++) {
    const x = -R - 130 + next() * (2 * R + 260);
    // Keeps the steps free, whose lowest reaches 150 to either side. Beyond the wall the bushes
    // sink by a tenth of their distance from it, as the ground falls away.
    if (Math.abs(x) > 184) text += bush(x, 160 + next() * 20 + Math.max(0, Math.abs(x) - R) * 0.1, 15 + next() * 13, ['#5FA36A', '#6DB34E', '#84C455'][i % 3], next() < 0.4 ? ['#FFD0EC', '#FFF1B0', '#C8B0FF'][i % 3] : null, { shadow: false });
  }
  return drawn([-900, -30, 1800, 290], text, { scale: 0.75 });
}

// The country below, and the sky above it
const [VIEW_W, VIEW_H] = [1840, 1500];
function view() {
  const next = random(4);
  const layers = [];
  // All layers end up in one SVG, where equal ids would let one layer paint with another's
  // gradient. So each gets a prefix with its number: in the second layer g12 becomes v1g12, both
  // where it is defined and where it is used.
  const layer = (text, tint = (colour) => colour) => layers.push(`<defs>${recolour(takeDefinitions(text), tint)}</defs>${recolour(text, tint)}`.replaceAll(/(id="|url\(#)g(?=\d)/g, `$1v${layers.length}g`));
  let sky = `<rect width="${VIEW_W}" height="${VIEW_H}" fill="${linear(0, 0, 0, VIEW_H, [[0, '#1C1A5E'], [0.25, '#3A2F8C'], [0.48, '#7A50B4'], [0.64, '#D07AB4'], [0.74, '#FFA68C'], [0.8, '#FFD08A'], [1, '#FFD08A']])}"/>`;
  // The power of 1.6 crowds the stars towards the top: a draw of 0.5 lands at 247 instead of 375.
  for (let i = 0; i < 200; i++) sky += `<circle cx="${round(next() * VIEW_W)}" cy="${round(next() ** 1.6 * VIEW_H * 0.5)}" r="${round(0.8 + next() * 1.8)}" fill="#FFF8DC" opacity="${round(0.4 + next() * 0.6)}"/>`;
  const moon = [[1532, 250, 14], [1580, 212, 9], [1570, 268, 8]].map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="#D0BC98" opacity="0.4"/>`).join('');
  layer(`${sky}<circle cx="1560" cy="230" r="330" fill="${radial(1560, 230, 330, [[0, '#FFF0F8', 0.5], [0.3, '#D8C4FF', 0.22], [1, '#D8C4FF', 0]])}"/><circle cx="1560" cy="230" r="78" fill="${radial(1584, 202, 120, [[0, '#FFFDF0'], [0.6, '#F8ECC8'], [1, '#E0CCB0']])}"/>${moon}`);
  // The lower a cloud, the more of the sunset it has.
  for (const [x, y, size] of [[190, 400, 74], [520, 700, 60], [1380, 600, 78], [1690, 860, 66], [130, 920, 70], [1520, 450, 38], [880, 880, 52], [860, 320, 46], [1200, 1010, 44]]) layer(cloud(x, y, size, x), (colour) => mix(multiply(colour, [0.74, 0.62, 0.9]), '#FF9A9A', (0.6 * y) / 1000));
  // 38 points, 50 apart, reach 1850 and so pass the right edge at 1840.
  const hill = (y, wave, phase, colour) => `<path d="${path(Array.from({ length: 38 }, (_, i) => [i * 50, y + wave * Math.sin(i * 0.33 + phase)]))}V${VIEW_H}H0Z" fill="${linear(0, y - wave, 0, y + 220, [[0, mix(colour, '#FFD8A0', 0.4)], [1, colour]])}"/>`;
  layer(`${hill(1130, 30, 1.6, '#A880C0')}${hill(1170, 26, 0.4, '#7FA090')}${hill(1222, 24, 2.4, '#74A85E')}<path d="M760 1236Q900 1262 860 1310T980 1400T900 1500H1090Q1150 1420 1040 1340T930 1250Z" fill="${linear(0, 1236, 0, 1500, [[0, '#FFE0B8'], [0.4, '#E0A0C8'], [1, '#6A8AD0']])}"/>`);
  // Entries are y, SVG text, x, and the room that others must leave.
  const things = [];
  for (const [x, y, seed] of [[130, 1310, 12], [330, 1400, 7], [1500, 1320, 21], [1690, 1410, 3], [520, 1310, 9], [1310, 1410, 5], [690, 1400, 14]]) things.push([y, house(x, y, seed).parts.join(''), x, 70]);
  for (let i = 0; i < 110; i++) {
    const [x, y, s, leafy] = [next() * VIEW_W, 1246 + next() * 270, 70 + next() * 44, next() < 0.5];
    // These are 110 attempts, not 110 trees. One is dropped in the strip of the river, or when it
    // is close to an earlier thing in both directions: 70 across and 42 down for a house, 30 and
    // 18 for a tree.
    if ((x > 740 && x < 1120) || things.some(([b, , a, wide]) => Math.abs(a - x) < wide && Math.abs(b - y) < wide * 0.6)) continue;
    things.push([y, `<g transform="translate(${round(x - s / 2)} ${round(y - s * 0.95)}) scale(${(s / 256).toFixed(3)})">${(leafy ? leafTree : firTree)(leafy ? 'leaf' : 'fir', (colour) => colour)}</g>`, x, 30]);
  }
  // Sorted by y, so that what stands lower in the picture is nearer and covers what is behind it.
  layer(things.sort((a, b) => a[0] - b[0]).map(([, one]) => one).join(''), dusk);
  return { box: [0, 0, VIEW_W, VIEW_H], text: `<defs>${BLURS}</defs>${layers.join('')}`, scale: 0.5 };
}
/**
 * The keys become file names, and each value is called once by write.mjs. The two lights must keep
 * their order with WINDOWS, and the two storeys differ only in their seed.
 */
export const tower = { 'storey-1': () => storey(3), 'storey-2': () => storey(8), light: () => light(WINDOWS[0]), 'light-side': () => light(WINDOWS[1]), cloth, pole, foot, roof: head, view };

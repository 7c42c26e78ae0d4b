// Lark Cottage like a doll's house: the town's own cottage, cut open at its front. What nobody has opened yet keeps its piece of the wall.
import { linear, mix, motif, multiply, path, random, recolour, round, takeDefinitions } from '../paint.mjs';
import { BLURS, SURFACES, curve, terrace } from '../town/ground.mjs';
import { Building } from '../town/kit.mjs';
import { lit } from '../town/light.mjs';
import { STONE, WOOD, bush } from '../town/parts.mjs';
import { firTree, leafTree } from '../town/trees.mjs';

export const [ROOM_W, ROOM_H] = [276, 166];
const SCALE = 1.6; // the town's kit is made for smaller houses
const [PLASTER, ROOF, SHUTTER, BRICK] = ['#FFE3BE', '#E4584A', '#86E0D4', '#D98A6A'];
const [PINK, YELLOW, WHITE, DEEP] = ['#FF6F91', '#FFD34D', '#FFFFFF', '#3A1E4C'];
const LEAVES = ['#6DB34E', '#559F5C', '#84C455'];

/** Its front is flat, and the sunny side runs back to the right. */
class Front extends Building {
  /**
   * Width runs level and depth slants: one unit of y towards the viewer goes 0.5 left and 0.24
   * down, while z goes straight up. A y of 100 thus lands 50 left and 24 down.
   */
  at(x, y, z = 0) {
    return [this.x + x - 0.5 * y, this.y + 0.24 * y - z];
  }
  wall(side, ...rest) {
    super.wall(side, ...rest);
    // Relies on the parent's wall leaving its drawing as the last part, with a matrix that starts
    // 1, 0.5 or -0.5, 0, 1. That part is taken back and its skew swapped: none for the front, and
    // 0.5 right with 0.24 up for the side, the same slope as in at. If the text did not match, the
    // parent's skew would stay.
    return this.add(this.parts.pop().replace(/matrix\(1 -?0\.5 0 1/, side === 'L' ? 'matrix(1 0 0 1' : 'matrix(0.5 -0.24 0 1'));
  }
}
const scaled = (b) => `<g transform="scale(${SCALE})">${b.parts.join('')}</g>`;

// ---- the house ----
const [LEFT, RIGHT, UP, DOWN] = [-180, 114, 2, 182]; // the middles of its rooms
const [MIDDLE, GROUND, EAVE] = [(LEFT + RIGHT) / 2, 280, -102];
/**
 * HIGH is in the kit's units: (280 + 102) / 1.6 - 7 = 231.75. With the 7 of the stone base below
 * it, the wall ends exactly at EAVE once scaled.
 */
const [WIDTH, DEPTH, HIGH] = [388, 116, (GROUND - EAVE) / SCALE - 7];

function walls(b) {
  b.box(0, 0, 0, WIDTH + 10, DEPTH + 8, 7, STONE);
  b.box(0, 0, 7, WIDTH, DEPTH, HIGH, PLASTER);
  b.wall('R', 0, 0, 7, WIDTH, DEPTH, (wall) => {
    wall.footShade().stones(HIGH - 10, PLASTER, 22);
    for (const [v, first, second] of [[30, PINK, YELLOW], [142, WHITE, PINK]]) wall.window(20, v, 28, 44, { flowers: first }).window(70, v, 28, 44, { flowers: second });
    wall.beam(0, 111, DEPTH, 111, WOOD, 7);
  });
}
function chimney(b, x, y, z, h, width) {
  b.box(x, y, z, width, width, h, BRICK, { edge: 0 });
  for (const side of ['L', 'R']) b.wall(side, x, y, z, width, width, (wall) => wall.bricks(h, BRICK, 7, 11));
  b.box(x, y, z + h, width + 6, width + 6, 5, mix(BRICK, '#FFFFFF', 0.35), { edge: 0.5 });
}
function roof(b) {
  const top = 7 + HIGH;
  // The chimney goes first, so that the roof's slope covers its foot; the dormers come last
  // because they stand in front of that slope.
  chimney(b, 134, -20, top + 40, 84, 22);
  b.gable(0, 0, top, WIDTH, DEPTH, 74, ROOF, { wall: PLASTER, over: 8, verge: 8, gableArt: (wall) => wall.window(48, 12, 22, 32, { arch: true }) });
  for (const [x, flowers] of [[-98, PINK], [66, YELLOW]]) {
    b.box(x, 40, top + 8, 40, 30, 30, PLASTER, { edge: 0.3 });
    b.wall('L', x, 40, top + 8, 40, 30, (wall) => wall.window(11, 5, 18, 22, { arch: true, flowers }));
    b.gable(x, 38, top + 38, 40, 36, 24, ROOF, { axis: 'y', wall: PLASTER, over: 6, verge: 4.5 });
  }
}
// Plaster around the rooms, and the timber that carries them
function cut() {
  // Half the span of both rooms plus 14 of plaster: (294 + 276) / 2 + 14 = 299.
  const half = (RIGHT - LEFT + ROOM_W) / 2 + 14;
  const [left, top] = [MIDDLE - half, EAVE];
  const timber = (x, y, w, h) => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="4" fill="${linear(0, y, 0, y + h, [[0, '#C98A5E'], [0.3, WOOD], [1, '#6A3E34']])}"/><path d="M${x + 5} ${y + 2.4}H${x + w - 5}" stroke="#F2C08E" stroke-width="1.8" stroke-linecap="round" opacity="0.7"/>`;
  let text = `<rect x="${left}" y="${top}" width="${2 * half}" height="${GROUND - 11 - top}" fill="${linear(left + 2 * half, top, left, GROUND, [[0, '#FFF4DC'], [0.6, '#F6DDC0'], [1, '#DDBBB2']])}"/>`;
  // The dark backing reaches 3 past each room, so no plaster shows right at its edge. Between the
  // floors 8 units remain, from 88 to 96, and the timber from 85.5 to 98.5 covers them.
  for (const x of [LEFT, RIGHT]) for (const y of [UP, DOWN]) text += `<rect x="${x - ROOM_W / 2 - 3}" y="${y - ROOM_H / 2 - 3}" width="${ROOM_W + 6}" height="${ROOM_H + 6}" rx="3" fill="#6A4048"/>`;
  return text + timber(left - 8, (UP + DOWN) / 2 - 6.5, 2 * half + 16, 13) + timber(left - 4, GROUND - 13, 2 * half + 8, 9);
}

// ---- around it ----
// Leaves along a line, thicker where it begins
function ivy(list, seed, size) {
  // The draws come from one sequence, six for a leaf that is kept and one for a leaf left out, so
  // an extra call changes the leaves after it.
  const next = random(seed);
  const along = curve(list, { step: size * 0.62 });
  const stem = `<path d="${path(along)}" fill="none" stroke="#7A6A48" stroke-width="3" stroke-linecap="round"/>`;
  return stem + along.map(([x, y], i) => {
    // Falls from 1 at the root towards 0 at the tip, and takes the spread across the line from 2.8
    // down to about 0.8 times size.
    const left = 1 - i / along.length;
    return next() < 0.12 ? '' : bush(x + (next() - 0.5) * size * (0.8 + 2 * left), y + (next() - 0.5) * size, size * (0.45 + 0.5 * left) * (0.6 + next() * 0.6), LEAVES[Math.floor(next() * 3)], next() < 0.14 ? WHITE : null, { shadow: false });
  }).join('');
}
/**
 * The point x, y is the tree's foot. The drawing is scaled from 256 units, with its foot 95
 * hundredths of the way down: size 166 gives a scale of 0.648 and a shift of 83 left and 157.7 up.
 * Colours pass unchanged here, since drawn recolours the whole text at the end.
 */
const tree = (kind, id, x, y, size) => `<ellipse cx="${round(x - size * 0.12)}" cy="${round(y - size * 0.03)}" rx="${round(size * 0.36)}" ry="${round(size * 0.06)}" fill="#2F4F78" opacity="0.32"/><g transform="translate(${round(x - size / 2)} ${round(y - size * 0.95)}) scale(${(size / 256).toFixed(3)})">${kind(id, (colour) => colour)}</g>`;
const bushes = (list) => list.map(([x, y, r, flowers], i) => bush(x, y, r, LEAVES[i % 3], flowers)).join('');
function lawn() {
  const next = random(21);
  let text = terrace([[-440, 276], [-384, 248], [-120, 234], [180, 232], [392, 242], [444, 268], [412, 296], [240, 310], [-60, 316], [-320, 310], [-424, 298]], 20, { seed: 8, bank: true, shadow: '#2A1450' });
  let blades = '';
  for (let i = 0; i < 70; i++) {
    const [x, s] = [-400 + next() * 800, 3 + next() * 3];
    // Towards the sides the blades sit up to 8 higher, as 400 * 0.02 = 8, because the lawn's front
    // edge rises there.
    const y = 288 + next() * 18 - Math.abs(x) * 0.02;
    blades += next() < 0.25 ? `<circle cx="${round(x)}" cy="${round(y)}" r="2.6" fill="${[PINK, YELLOW, WHITE][i % 3]}"/><circle cx="${round(x)}" cy="${round(y)}" r="1" fill="#FFF3B0"/>` : `<path d="M${round(x - s)} ${round(y)}q1 -${round(s)} -1 -${round(s * 1.4)}M${round(x)} ${round(y)}v-${round(s * 1.8)}M${round(x + s)} ${round(y)}q-1 -${round(s)} 1 -${round(s * 1.4)}" stroke="#5E9E48" stroke-width="1.7" fill="none" stroke-linecap="round" opacity="0.7"/>`;
  }
  return text + blades + tree(leafTree, 'a', -346, 262, 166) + tree(firTree, 'b', -378, 282, 180) + tree(leafTree, 'c', 398, 272, 160);
}

function cottage() {
  // Two pieces share one origin, because the cut rooms must be painted after the walls and before
  // the roof. The offset undoes what at does to half the depth: a y of 58 goes 29 left and 13.92
  // down, which is 0.25 and 0.12 of 116, so the front's middle falls on MIDDLE and GROUND.
  const [low, high] = [0, 1].map(() => new Front(MIDDLE / SCALE + 0.25 * DEPTH, GROUND / SCALE - 0.12 * DEPTH, 3));
  walls(low);
  roof(high);
  return lawn() + scaled(low) + cut() + scaled(high) + ivy([[-338, 284], [-346, 210], [-334, 130], [-344, 50], [-334, -30], [-340, -84], [-300, -112], [-262, -104]], 5, 13)
    + bushes([[-384, 294, 20, PINK], [-352, 300, 15, null], [-416, 292, 14, YELLOW], [326, 290, 15, PINK], [354, 284, 19, WHITE], [386, 288, 21, null], [416, 284, 14, YELLOW]]);
}

// ---- what lies over a room ----
// The wall as it was, with its shutters closed
function front(things = '') {
  // Divided here because scaled multiplies again, which gives exactly one room. The things are
  // added outside scaled and so keep the room's own units.
  const [w, h] = [ROOM_W / SCALE, ROOM_H / SCALE];
  const b = new Front(0, h / 2, 4);
  b.add(`<rect x="${-w / 2}" y="${-h / 2}" width="${w}" height="${h}" fill="${linear(w / 2, -h / 2, -w / 2, h / 2, [[0, '#FBE0C4'], [0.6, '#EFC8B2'], [1, '#CFA0AC']])}"/>`);
  b.wall('L', 0, 0, 0, w, 0, (wall) => {
    wall.stones(h - 6, PLASTER, 9);
    for (const at of [0.2, 0.8]) shutters(wall, w * at - 14, 40, 28, 44);
    wall.beam(2, 2, w - 2, 2, WOOD, 5);
  });
  return scaled(b) + things;
}
function shutters(wall, u, v, w, h) {
  wall.window(u, v, w, h, { flowers: PINK, plain: true });
  const dark = multiply(SHUTTER, [0.72, 0.68, 0.8]);
  for (const x of [u, u + w / 2]) {
    wall.rect(x, v, w / 2, h, dark, 1.5).rect(x + 0.6, v + 1, w / 2 - 1.2, h - 1.6, SHUTTER, 1.5);
    // Seven slats at the eighths of the height, 5.5 apart for a shutter of 44, leave its top and
    // bottom edges free.
    for (let i = 1; i < 8; i++) wall.rect(x + 2.4, v + (i * h) / 8, w / 2 - 4.8, 1.4, dark, 0.7);
  }
}
// Somebody is still at work behind this one.
const later = () => front(motif('1fa9c', -66, -34, 116, 116) + motif('1faa3', 26, 34, 46, 46));
// The room is a hollow
function shade() {
  const [x, y] = [-ROOM_W / 2, -ROOM_H / 2];
  // Each rim paints the whole room yet shows only near one edge, since past the gradient's end its
  // last, fully clear stop goes on. The top fades over 34, the right over 20 and the left over 12.
  const rim = (x1, y1, x2, y2, strong) => `<rect x="${x}" y="${y}" width="${ROOM_W}" height="${ROOM_H}" fill="${linear(x1, y1, x2, y2, [[0, DEEP, strong], [1, DEEP, 0]])}"/>`;
  return rim(0, y, 0, y + 34, 0.62) + rim(-x, 0, -x - 20, 0, 0.5) + rim(x, 0, x + 12, 0, 0.34) + `<path d="M${x} ${-y - 1}H${-x}" stroke="#FFF2D0" stroke-width="2" opacity="0.5"/>`;
}

/**
 * The text is complete before this runs, so takeDefinitions is asked only after its gradients were
 * made. The definitions are part of the recoloured string, so gradient stops change along with
 * plain fills.
 */
const drawn = (box, text) => ({ box, text: recolour(`<defs>${BLURS}${SURFACES}${takeDefinitions(text)}</defs>${text}`, (colour) => lit(colour, 560, 1115)) }); // where it stands in the town
const room = [-ROOM_W / 2, -ROOM_H / 2, ROOM_W, ROOM_H];
export const house = { house: () => drawn([-484, -336, 968, 690], cottage()), front: () => drawn(room, front()), later: () => drawn(room, later()), shade: () => drawn(room, shade()) };

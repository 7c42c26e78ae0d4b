// The Garret: closest to the stars, and to the swallows.
import { SHADE, around, at, board, brass, clipped, cream, disc, down, dropped, each, edge, glow, honey, line, lit, lying, oak, oval, path, picture, rect, stand, star, stud, thin, times, upright, walnut } from '../games/kit.mjs';
import { block, choose, cloth, cobweb, door, grounded, legs } from './tastes.mjs';
import { boarded, light, planked, porthole, rafters } from './shell.mjs';

/**
 * Layers run back to front: head, mattress, pillow, quilt, side, foot. The quilt therefore
 * overlaps the pillow's lower corner, and the side hides the quilt's hem.
 */
function bed(t) {
  // One outline serves as clip, ground, shading and edge of the patchwork, and as the shape given
  // to cloth, so a change here moves them together.
  const quilt = 'M-150-112Q-120-126-60-122H178Q198-122 200-100L206-34Q150-22 90-32T-30-30T-146-34Z';
  // Twelve columns of 32 and four rows of 28 cover the outline, and the clip trims what sticks
  // out. A step right moves the colour index by 2 and a step down by 3, neither a multiple of 5,
  // so patches sharing a side differ. A step right and down adds 5 and repeats the colour: column
  // 1, row 1 gives 5 % 5 = 0, the same as column 0, row 0.
  const squares = clipped(path(quilt, '#000'), times(12, (i) => times(4, (row) => rect(-160 + i * 32, -130 + row * 28, 30, 26, 4, ['#d9594c', '#fff0d0', '#82ab58', '#f2b04a', '#6f9ac8'][(i * 2 + row * 3) % 5], thin(0.92)) + at(-145 + i * 32, -117 + row * 28, t.motif(7, (i + row) % 2 ? '#fff6e0' : '#b93b4b')))));
  // Patches are 30 by 26 on a grid of 32 by 28, so the pale ground laid first shows between them
  // as seams 2 wide.
  const cover = t.name === 'Cottage' ? path(quilt, '#fff0d0') + squares + path(quilt, lit([0, '#fff', 0.2], [0.5, '#fff', 0], [1, SHADE, 0.4]), edge('#8a4a44', 2)) : cloth(quilt, t, [-160, -130, 370, 110], { step: 38 });
  const pillow = path('M-196-120Q-190-156-150-152Q-108-156-104-126Q-110-104-150-108Q-192-102-196-120Z', lit('#ffffff', t.name === 'Old' ? '#cfc2b4' : '#f6e8dc', '#c8a8b0'), edge('#a08090', 1.4));
  const head = choose(t, board(-222, -190, 24, 190, t.wood) + board(-222, -180, 26, 60, t.trim), path('M-232 0V-196Q-218-226-204-196V0Z', lit(honey[0], honey[2], honey[3]), edge(honey[4], 1.5)) + at(-218, -178, t.motif(11, '#d9594c')),
    path('M-250-150Q-216-240-196-246V0H-222Q-246-60-250-150Z', lit(t.wood[0], t.wood[2], t.wood[3]), edge(t.wood[4], 1.5)) + line('M-248-146Q-216-234-198-242', cream[0], 7), path('M-234 0V-210H-200V0Z', upright(t.wood)) + at(-217, -228, glow(0, 0, 46, '#ffe6a0', 0.7) + path(star(24), brass[1], edge(brass[3], 2))));
  const foot = choose(t, board(200, -128, 20, 128, t.wood), path('M202 0V-128Q216-154 230-128V0Z', lit(honey[0], honey[2], honey[3]), edge(honey[4], 1.5)), path('M200 0V-132Q236-128 252-160Q252-60 226 0Z', lit(t.wood[0], t.wood[2], t.wood[3]), edge(t.wood[4], 1.5)), path('M204 0V-136H234V0Z', upright(t.wood)) + disc(219, -146, 14, lit(brass[0], brass[2]), edge(brass[4], 1.5)));
  const side = t.name === 'Seafarer' ? path('M-226-70H232Q222-26 190 0H-190Q-220-26-226-70Z', lit(t.wood[0], t.wood[1], t.wood[3])) + line('M-224-62H228', cream[0], 8) + each([-110, 0, 110], (x) => disc(x, -32, 14, '#234a78', edge(brass[1], 5))) : board(-212, -44, 424, 34, t.wood, 5);
  return grounded(236, head + rect(-208, -108, 416, 70, 12, lit('#fff6ea', '#e0c8c0')) + pillow + cover + side + foot + (t.name === 'Old' ? at(60, -74, rect(-20, -16, 40, 32, 3, '#a8907c', edge('#5d4c44', 1.4))) : ''));
}
const friend = (t) => choose(t, '', stand('1f9f8', 0, 2, 92), stand('1f419', 0, 4, 96), stand('1f989', 0, 2, 92));

/**
 * Height of the desk top over the floor at 0; y grows downwards, hence the minus. Legs 134 high
 * end inside a top that runs from -142 to -127 or -125, so no gap shows.
 */
const TOP = -142;
/**
 * Arguments are evaluated before choose is called, so each of the four drawings must build without
 * error for any t. In the second, drawers 38 high step by 40 from -128 and end at -10, just inside
 * the cabinet's foot at -8.
 */
const desk = (t) => choose(t, grounded(140, legs([-112, 112], 134, t.wood, 15) + board(-124, TOP + 12, 248, 24, t.trim, 3) + block(-138, TOP, 276, 15, t.wood, 22) + cobweb(-104, TOP + 38, 64)),
  grounded(158, rect(-140, TOP + 10, 96, 124, 5, t.wood[3]) + each([0, 40, 80], (y) => door(-136, TOP + 14 + y, 88, 38, t.wood, -92, t.metal)) + legs([-130, -54], 12, t.trim, 14) + legs([124], 134, t.wood, 18) + board(-44, TOP + 12, 174, 24, t.trim, 4) + block(-154, TOP, 308, 17, t.wood, 26) + stand('1f4da', -92, TOP - 8, 64) + stand('1f58b-fe0f', 20, TOP - 4, 42) + stand('1f337', 104, TOP - 8, 62)),
  grounded(158, each([-106, 106], (x) => rect(x - 40, TOP + 10, 80, 132, 5, t.wood[3]) + each([0, 64], (y) => door(x - 37, TOP + 14 + y, 74, 60, t.wood, x, brass))) + line(`M-60 ${TOP + 24}Q0 ${TOP + 50} 60 ${TOP + 24}`, '#d8b888', 7) + block(-154, TOP, 308, 17, cream, 26) + stand('1f30d', -92, TOP - 8, 72) + stand('1f4dc', 16, TOP - 4, 56) + stand('1f9ed', 104, TOP - 8, 50)),
  grounded(158, each([-116, 116], (x) => path(`M${x - 12} 0Q${x + (x > 0 ? 22 : -22)} -70 ${x - 8} -132H${x + 10}Q${x + (x > 0 ? 36 : -8)} -70 ${x + 12} 0Z`, upright(t.wood)) + disc(x, -6, 10, brass[1])) + board(-134, TOP + 12, 268, 38, t.wood, 6) + each([-66, 66], (x) => rect(x - 54, TOP + 17, 108, 27, 5, 'none', edge(brass[2], 2.4)) + stud(x, TOP + 31, 4.5)) + block(-154, TOP, 308, 17, brass, 26) + stand('1f4d8', -96, TOP - 8, 56) + stand('1f52e', 10, TOP - 8, 66) + stand('1f56f-fe0f', 104, TOP - 8, 56)));

/**
 * Brackets come before the plank, which covers their tops. The things are added outside dropped,
 * so its effect touches the plank and brackets alone.
 */
const shelf = (t) => dropped(each([-84, 84], (x) => path(`M${x - 6} 10H${x + 6}V28Q${x} 48 ${x - 6} 34Z`, upright(t.metal))) + block(-118, 0, 236, 14, t.name === 'Stargazer' ? brass : t.wood, 10, 4), 6, 4, 0.4)
  + choose(t, '', stand('1f9fa', -72, -3, 62) + stand('1faba', 0, -3, 56) + stand('1f56f-fe0f', 70, -3, 54), stand('1f6a2', -66, -3, 72) + stand('1f41a', 6, -3, 46) + stand('1f99c', 72, -3, 70), stand('1fa90', -68, -3, 68) + stand('231b', 4, -3, 56) + stand('1f52c', 72, -3, 66));

/**
 * The telescope is drawn lying level and then turned by -28 degrees as one piece, so its bands and
 * lens need no slanted coordinates. The band at 72 is the one past 60, hence 66 tall instead of
 * 52.
 */
const curiosity = (t) => choose(t, '', // an easel, a ship's wheel, a telescope
  grounded(76, line('M-6-236L-62 0M6-236L62 0M0-230L10-20', honey[3], 14) + line('M-7-237L-63-1M5-237L61-1', honey[1], 9) + dropped(rect(-70, -206, 140, 118, 3, '#fffaf0', edge('#cbb498', 2)) + clipped(rect(-64, -200, 128, 106, 0, '#000'), rect(-64, -200, 128, 106, 0, down('#9cd4ea', '#ffeab8')) + path('M-64-128Q0-150 64-122V-90H-64Z', '#86b45c') + picture('1f33b', -20, -140, 76) + picture('1f33b', 30, -132, 58))) + board(-78, -92, 156, 14, honey, 4)),
  grounded(70, path('M-50 0H50L18-26H-18Z', upright(walnut)) + rect(-10, -130, 20, 110, 3, upright(walnut)) + at(0, -142, around(8, rect(-5, -98, 10, 98, 5, upright(walnut)) + disc(0, -96, 8, walnut[1], edge(walnut[3], 1.5))) + disc(0, 0, 60, 'none', edge(walnut[4], 21)) + disc(0, 0, 60, 'none', edge(walnut[1], 15)) + disc(0, 0, 60, 'none', edge(brass[1], 4)) + disc(0, 0, 19, lit(brass[0], brass[2]), edge(brass[4], 2)) + t.motif(10, brass[4]))),
  grounded(76, line('M0-120L-60 0M0-120L60 0M0-120L8-6', brass[4], 12) + line('M-1-121L-61-1M-1-121L59-1', brass[1], 7) + at(0, -146, rect(-96, -21, 110, 42, 8, down('#a98ae8', '#6a48b0', '#3c2a74')) + rect(6, -28, 74, 56, 9, down('#c8b0ff', '#7b55b4', '#46307e')) + each([-96, -8, 72], (x) => rect(x, x > 60 ? -33 : -26, 14, x > 60 ? 66 : 52, 5, lying(brass))) + oval(88, 0, 8, 27, lit('#e4f4ff', '#7fa8e8')) + at(40, 0, path(star(14), brass[0])), 1, -28) + disc(0, -122, 13, lit(brass[0], brass[2]), edge(brass[4], 2))));

function garland(t) {
  // This parabola matches the cord drawn below as a quadratic curve: at u = 0.5 it gives 40 + 34 =
  // 74, and the curve's middle is (40 + 2 * 108 + 40) / 4 = 74 too. Change one and the other must
  // follow, or things hang beside the cord.
  const sag = (u) => [-300 + 600 * u, 40 + 4 * 34 * u * (1 - u)];
  // The half step keeps things off the cord's ends: nine of them hang 66.7 apart, the first near x
  // -267 and the last near 267.
  const hung = (count, draw) => times(count, (i) => { const [x, y] = sag((i + 0.5) / count); return at(x, y, draw(i)); });
  const bunch = (i) => line('M0 0V16', '#9a6a44', 2) + each([-11, 0, 11], (x) => line(`M0 12L${x} 46`, '#6c9a58', 3) + at(x, 50, t.motif(10, ['#ff9ad0', '#ffd24a', '#ff7a6a', '#c8b0ff'][i % 4]))) + rect(-6, 12, 12, 8, 2, '#d9594c');
  const flag = (i) => { const [a, b] = [['#e2544e', '#fff8e6'], ['#2f69ad', '#ffd24a'], ['#fff8e6', '#2f69ad'], ['#ffd24a', '#e2544e']][i % 4]; return rect(-19, 2, 38, 40, 2, a) + (i % 2 ? rect(-6, 2, 12, 40, 0, b) : path('M-19 2L19 42V2Z', b)) + rect(-19, 2, 38, 40, 2, lit([0, '#fff', 0.2], [1, SHADE, 0.3])); };
  // The remainder of i by 3 gives threads of 14, 29 and 44, and turns the middle length into a
  // moon. Star or moon sits 12 below its thread's end.
  const light = (i) => line(`M0 0V${14 + (i % 3) * 15}`, '#ffe6a0', 1.4) + at(0, 26 + (i % 3) * 15, glow(0, 0, 44, '#ffe09a', 0.8) + (i % 3 === 1 ? path('M4-15A15 15 0 1 0 15 8A13 13 0 0 1 4-15Z', '#fff0b8') : path(star(14), '#fff0b8')));
  return dropped(line('M-300 40Q0 108 300 40', t.name === 'Stargazer' ? '#ffe6a0' : '#8a5a3c', 3) + choose(t, '', hung(9, bunch), hung(12, flag), hung(13, light)), 6, 3, 0.35);
}

const attic = (x, things) => at(x, 540, things);
const boxes = block(-90, -96, 180, 96, honey, 20) + each([-60, 44], (x) => rect(x, -98, 16, 98, 2, oak[3], thin(0.6))) + stand('1f9f3', -20, -112, 104) + stand('1f4e6', 116, 6, 96);
const basket = stand('1f9fa', -30, 4, 130) + stand('1f9f6', 66, 8, 64);
/**
 * A thing's x and y are the room's, while its box counts from that point. Entries with a picture
 * are drawn as the module loads, so their parts must be declared above; entries with a slot keep a
 * function of t. Bedfellow has its own place: 534 is 106 above the bed's 640, near the mattress
 * top at -108, so move both together.
 */
export const Garret = {
  walls: ['Boards', boarded, [-196, 300]], floors: ['Planks', planked, [-60, 736]],
  things: [
    { picture: 'rafters', x: 0, y: 0, box: [-896, 0, 1792, 560], draw: rafters() + attic(-720, boxes) + attic(740, basket) },
    { picture: 'window', x: 0, y: 250, box: [-150, -140, 300, 300], draw: porthole(92) },
    { slot: 'Garland', x: 0, y: 20, box: [-330, 10, 660, 170], icon: [0, 92, 260], marker: [0, 60], draw: garland },
    { slot: 'Shelf', x: 320, y: 344, box: [-150, -100, 300, 160], icon: [0, -20, 240], marker: [0, -20], draw: shelf },
    { slot: 'Desk', x: 356, y: 616, box: [-190, -250, 380, 280], marker: [0, -100], old: true, draw: desk },
    { slot: 'Bed', x: -268, y: 640, box: [-280, -280, 560, 320], marker: [60, -70], old: true, draw: bed },
    { slot: 'Bedfellow', on: 'Bed', x: -340, y: 534, box: [-80, -120, 160, 140], icon: [0, -44, 120], marker: [0, -46], draw: friend },
    { slot: 'Curiosity', x: 114, y: 704, box: [-130, -270, 260, 300], marker: [0, -110], draw: curiosity },
  ],
  light: light(0, 230, '#b8b0ff'),
};

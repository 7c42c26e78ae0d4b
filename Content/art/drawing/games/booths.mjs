// The seven booths in small, for the fair's board: open, and shuttered.
import { LIGHTS, backdrop, fair, folds, garland, lantern } from './booth.mjs';
import { sprites as bingo } from './bingo.mjs';
import { sprites as flasks } from './flasks.mjs';
import { GILT, GILT_EDGE, KINDS, SHADE, at, ball, board, both, brass, bulb, darker, disc, down, each, edge, footShadow, haze, lie, lighter, line, lying, material, mix, moulding, named, path, picture, plate, polygon, radial, rect, sign, sprite, star, times, upright } from './kit.mjs';
import { sprites as mahjong } from './mahjong.mjs';
import { sprites as words } from './words.mjs';

/**
 * Strokes for A, B and C around 0, 0. The Words booth takes them in the order 0, 2, 1, so that the
 * middle tile is painted last and lies over its neighbours where they meet.
 */
const LETTERS = ['M-14 16L0-18L14 16M-8 6H8', 'M-10-17V17H3C16 17 16-1 2-1H-10H1C13-1 13-17 1-17Z', 'M13-11C2-26-15-14-15 0S2 26 13 11'];
const tap = (x, y, kind) => at(x, y, disc(0, 0, 18, GILT, edge(GILT_EDGE, 1)) + ball(13.5, kind.colour, sign(kind, 15)));
const pipe = (d, { colour }) => line(d, darker(colour, 0.5), 16) + line(d, colour, 12) + at(2, -2, line(d, '#fff', 2.5, 0.7));
/**
 * Balls go between back and front, so that the glass covers them. Their middles, 71 - i * 47, give
 * 71, 24, -23 and -70 and must agree with SLOTS in flasks.mjs. `.body` is needed where sprites are
 * joined with `+`, which would otherwise print the object as text; `at` takes either.
 */
const flask = (x, kinds) => at(x, -4, flasks['flask-back'].body + each(kinds, (kind, i) => at(0, 71 - i * 47, flasks[`ball-${kind}`])) + flasks['flask-front'].body, 0.42);
// awning, wall, and what stands on the counter
const BOOTHS = {
  Mahjong: ['#c42c40', '#f7c860', '#1f8270', each([[-44, 8, '00', -9], [38, 8, '04', 9], [-4, 0, '18', 0]], ([x, y, face, turn]) => at(x, y - 2, mahjong.tile.body + mahjong[face].body, 0.82, turn))],
  Bingo: ['#e43c50', '#fff0d4', '#2c7c94', each([[-44, 18, 1], [44, 18, 4], [0, -18, 2], [0, 22, 3]], ([x, y, n]) => at(x, y, bingo[`Ball${n}`].body + path(star(17), '#43264f'), 0.7))],
  Puzzle: ['#3c88dc', '#fff0d4', '#b0567c', at(0, 4, plate(96, 64, 0, down('#7fd0f0', '#ffe6b0')) + picture('1f3f0', 0, 2, 64) + rect(16, -32, 32, 32, 0, '#6a4a48') + line('M-16-32V32M16-32V32M-48 0H48', '#3a1c28', 1.2, 0.6) + moulding(96, 64, 9, brass)) + lie('1f9e9', 46, -12, 46, 14)],
  Flow: ['#f7b820', '#fff4dc', '#2a2864', pipe('M-48-18H-12Q2-18 2-4V12Q2 26 16 26H48', KINDS[1]) + pipe('M-48 26H-24', KINDS[0]) + tap(-48, -18, KINDS[1]) + tap(48, 26, KINDS[1]) + tap(-48, 26, KINDS[0]) + tap(48, -18, KINDS[0])],
  Flasks: ['#7444bc', '#9fe4dc', '#2c2270', flask(-44, [0, 0, 0, 0]) + flask(0, [1, 2, 3]) + flask(44, [2, 3, 1, 7])],
  Pairs: ['#ee7a2c', '#fff0d4', '#3490b0', lie('1f941', 0, -14, 56, 10) + lie('1f9f8', -38, 10, 76, -12) + lie('1f9f8', 38, 10, 76, 12)],
  Words: ['#2c9c64', '#fff0d4', '#27605e', each([0, 2, 1], (i) => at((i - 1) * 47, i === 1 ? -4 : 14, words[i === 1 ? 'letter_complete_0' : `letter_${i}`].body + line(LETTERS[i], '#4a2440', 8), 0.68, (i - 1) * 7))],
};

function booth(stripe, pale, wall, wares, isOpen) {
  // A shut booth has its colours pulled 60% towards a greyish purple: '#e43c50' becomes '#a4587b'.
  // `mix` reads six hex digits, so these colours can't be shortened to three.
  const tone = (colour) => (isOpen ? colour : mix(colour, '#7a6a98', 0.6));
  // Drawn for an open booth too, and its grain uses up random draws either way; skipping it there
  // would change the wood of what follows. Eight boards of 13.5 reach from -62 to 46, and the
  // counter's board, which starts at 42, covers their end.
  const shutter = times(8, (i) => board(-78, -62 + i * 13.5, 156, 13.5, material('#9a80a0'), 2)) + picture('1f512', 0, 6, 60);
  const inside = rect(-78, -62, 156, 110, 0, radial([lighter(wall, 0.35), wall, darker(wall, 0.4)], 0.5, 0.6, 0.75));
  const roof = times(7, (i) => {
    // Seven stripes of 28 run from -98 to 98, and the odd number puts `stripe` at both ends. A
    // stripe is 0.4 wider than its step, which hides the hairline between neighbours; the upper
    // edge is drawn in to 0.72.
    const [x, colour] = [-98 + i * 28, tone(i % 2 ? pale : stripe)];
    return path(polygon([[x * 0.72, -98], [(x + 28) * 0.72 + 0.4, -98], [x + 28.4, -68], [x, -68]]), down(darker(colour, 0.15), lighter(colour, 0.2))) + path(`M${x} -68h28v8a14 12 0 0 1-28 0Z`, down(darker(colour, 0.25), colour)) + line(`M${x} -60a14 12 0 0 0 28 0`, tone('#ffdf80'), 1.8);
  }) + rect(-101, -71, 202, 5, 2.5, lying(brass)) + rect(-74, -101, 148, 5, 2.5, lying(brass)) + (isOpen ? times(8, (i) => bulb(-98 + i * 28, -68.5, 3)) : '');
  return footShadow(0, 88, 116, 14) + (isOpen ? inside : shutter) + rect(-78, -62, 156, 36, 0, down([0, SHADE, 0.7], [1, SHADE, 0])) + both((s) => rect(s * 82 - 5, -66, 10, 112, 2, upright(material(tone('#e8a765')))))
    + folds(-88, 52, 176, 36, tone(stripe), 10) + rect(-88, 52, 176, 14, 0, down([0, SHADE, 0.6], [1, SHADE, 0])) + board(-96, 42, 192, 14, material(tone('#e0985c')), 5) + roof + (isOpen ? wares : '');
}

/**
 * The spread must yield exactly four values, or the flag no longer lands in `isOpen`. The room of
 * 30 holds the foot shadow, which reaches 116 + 14.5 = 130.5 to the left, against 102 + 30 = 132.
 */
export const sprites = {
  backdrop: backdrop(fair(262, 0) + haze(683, 560, 900, 420, '#2a1450', 0.55), garland(200, 96, 683, 20, 20, 12) + garland(683, 20, 1166, 110, 20, 12) + lantern(262, 160, 30, LIGHTS[0]) + lantern(1104, 166, 30, LIGHTS[1])),
  ...named(Object.entries(BOOTHS), ([name, look]) => ({ [name]: sprite(204, 204, 30, booth(...look, true)), [`${name}_locked`]: sprite(204, 204, 30, booth(...look, false)) })),
};

// The bookstall: a slate between two bookcases, wooden letters on ledges.
import { MIDDLE, awning, backdrop, books, counter, fair, garland, lantern, poles, wall } from './booth.mjs';
import { GILT_EDGE, KINDS, at, aura, between, board, both, clipped, cornerPlates, corners, disc, down, each, edge, faded, glow, haze, honey, lighter, line, lit, material, mix, moulding, named, oak, oval, path, planks, plate, radial, rect, shadow, sprite, stand, star, stud, sunk, thin, times, walnut } from './kit.mjs';

const [W, H] = [70, 72];
const Y = 352; // the middle row
const WOODS = ['#f8dca4', '#f4cf94', '#fae4b8', '#f2c896', '#f6d6a8'];
/**
 * Painted from back to front: the shadow, a darker plate 7 lower, then the face. The strip of the
 * lower plate that stays uncovered is the thickness of the letter.
 */
const block = (face, side, outline) => shadow(W, H + 4, 11, 7, 3.5, 0.65) + at(0, 7, plate(W, H, 11, side, edge(outline, 1.4))) + plate(W, H, 11, face, edge(outline, 1.2, 0.7));
/**
 * Shared by the wooden and the golden letters. Its stroke reaches (65 + 2.6) / 2 = 33.8 from the
 * middle, so it stays inside the face, which ends at 35.
 */
const bevel = plate(W - 5, H - 5, 9, 'none', edge(lit([0, '#fff', 0.95], [0.55, '#fff', 0.25], [1, '#a8611a', 0.4]), 2.6));
function wooden(colour) {
  // The middle of the rings lies below the face, which ends at 36. Only their upper arcs cross the
  // letter, and so they look like grain.
  const [x, y] = [between(-70, 70), between(50, 80)];
  const rings = times(16, (i) => oval(x, y, 8 + i * 7 + between(0, 3), 30 + i * 17, 'none', edge('#b8743c', between(0.7, 1.8).toFixed(1), between(0.1, 0.26).toFixed(2))));
  // The rings are much larger than the block, so they are clipped to the face. The bevel comes
  // last and covers the ends of the grain.
  return block(lit(lighter(colour, 0.5), colour, mix(colour, '#d89050', 0.4)), down('#c98049', '#a05c34'), '#5b3036') + clipped(plate(W - 2, H - 2, 10, '#000'), rings) + bevel;
}
/**
 * i moves the two streaks of light 8 to the right for each variant: the first starts at -14, -6,
 * 2, 10 and 18 for the five woods.
 */
const golden = (i) => block(lit('#fff3a0', '#ffd23c', '#f5a01e'), down('#d88418', '#a8561a'), GILT_EDGE) + plate(W - 13, H - 13, 6, 'none', edge('#b86a14', 1.4, 0.6))
  + clipped(plate(W - 2, H - 2, 10, '#000'), path(`M${-14 + i * 8}-40h20l-44 80h-20ZM${12 + i * 8}-40h6l-44 80h-6Z`, '#fff', thin(0.3))) + bevel + at(25, -26, path(star(8), '#fffbe0', edge('#b86a14', 1.2)));

function bookstall() {
  const SPINES = ['#c83c54', '#3c78c0', '#e8a030', '#3c9878', '#8450b8', '#e8d0a0', '#d86838'];
  const bookcase = (x, things) => at(x, 350, shadow(196, 540, 4, 8, 9, 0.7) + plate(168, 520, 0, down(walnut[4], walnut[3])) + each(things, ([code, size, count, side], i) => {
    // Shelves lie at -140, -10, 120 and 250. The case ends 260 below its middle, so there is room
    // for four things and no more.
    const y = -140 + i * 130;
    // The books take the side that the thing leaves free: with side 1 they start at the left, with
    // side -1 they end at the right. Steps of two through seven colours reach each colour before
    // one returns; x has to be a whole number, as it is part of the index.
    return rect(-84, y - 118, 168, 60, 0, down([0, '#140a30', 0.6], [1, '#140a30', 0])) + at(side > 0 ? -83 : 83 - count * 16.6, y, books(0, 0, count, SPINES.map((_, k) => SPINES[(k * 2 + i * 3 + x) % 7])), '1 1.35') + stand(code, side * (84 - size * 0.44), y + 1, size) + board(-86, y, 172, 13, oak, 2);
  }) + moulding(168, 520, 13, oak));
  const chalk = (what) => faded(0.3, what);
  const doodles = chalk(corners((x, y) => at(x * 236, y * 206 - 6, y < 0 ? at(0, 0, path(KINDS[x < 0 ? 5 : 2].shape, 'none', edge('#fff', 1)), 2.4, x * 12) + at(-x * 40, -20, path(star(8), 'none', edge('#fff', 1.8))) + at(x * 16, 46, path(star(6), 'none', edge('#fff', 1.8))) : '')));
  const slate = plate(596, 528, 0, radial([[0, '#3c8878'], [0.65, '#27605e'], [1, '#1c4050']], 0.56, 0.4, 0.72)) + times(16, () => haze(between(-200, 200), between(-210, 210), between(50, 96), between(16, 40), '#e0fff0', 0.1)) + doodles + sunk(596, 528, 0, 12);
  // The moulding is 22 wide, so 596 by 528 grows to the 640 by 572 that the shadow and the corner
  // plates use. Change these sizes together.
  return backdrop(fair() + wall(553, 640, planks(130, 0, 1106, 640, 20, material('#8a4858'))) + counter(553, 612, honey, '#2c8860') + bookcase(256, [['1f989', 88, 5, 1], ['1f30d', 66, 6, -1], ['1f56f-fe0f', 76, 7, 1], ['1f4dc', 66, 6, -1]]) + bookcase(1110, [['1fab4', 80, 6, -1], ['231b', 66, 7, 1], ['1f408', 92, 5, -1], ['1f4ee', 72, 6, 1]])
    + at(MIDDLE, Y + 6, shadow(640, 572, 8, 12, 12, 0.75) + slate + moulding(596, 528, 22, honey) + cornerPlates(640, 572, 0.8)) + poles(553, 640, '#2c9c64') + awning(553, ['#2c9c64', '#fff0d4'], 'point'),
  glow(308, 410, 90, '#ffb040', 0.7) + lantern(62, 146, 30, '#ffb040') + lantern(1304, 166, 30, '#ffb040') + both((s) => garland(MIDDLE + s * 330, 76, MIDDLE + s * 540, 60, 24, 6)));
}
// The ledge under a row of `count` letters
const ledge = (count) => sprite(count * 76 + 28, 16, 14, shadow(count * 76 + 28, 16, 5, 6, 3, 0.6) + board(-count * 38 - 14, -8, count * 76 + 28, 16, oak, 5) + both((s) => stud(s * (count * 38 + 4), 0, 3.6)));

/**
 * write.mjs makes a file from each key, so the keys are file names. Each wood i yields a pair,
 * letter_i and letter_complete_i.
 */
export const sprites = {
  backdrop: bookstall(),
  ...named(WOODS, (colour, i) => ({ [`letter_${i}`]: sprite(W, H, 22, wooden(colour)), [`letter_complete_${i}`]: sprite(W, H, 22, golden(i)) })),
  ...named([3, 4, 5, 6, 7], (count) => ({ [`ledge-${count}`]: ledge(count) })),
  selection: sprite(W, H, 30, at(0, 3, aura(W + 8, H + 14, 14, '#ff70a8', 9) + plate(W + 7, H + 13, 14, '#ff5c98', edge('#fff', 3)))),
  hint: sprite(W, H, 30, at(0, 3, aura(W + 8, H + 14, 14, '#60d8ff', 4.5) + plate(W + 4, H + 10, 13, 'none', edge('#c8f4ff', 3))) + at(0, -40, disc(0, 0, 12, lit('#8be6ff', '#2184d0'), edge('#fff', 2)) + line('M-6 0H6M-3.5-3.5L-7 0L-3.5 3.5M3.5-3.5L7 0L3.5 3.5', '#fff', 2))),
};

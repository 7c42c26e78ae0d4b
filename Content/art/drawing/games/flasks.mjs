// The apothecary: an oak cabinet lined with night-blue velvet, glass flasks, balls like boiled sweets.
import { MIDDLE, awning, backdrop, counter, fair, lantern, poles, shelf, wall } from './booth.mjs';
import { GILT, GILT_EDGE, KINDS, across, around, at, ball, blend, blur, board, both, brass, down, each, edge, flourish, footShadow, haze, honey, line, lying, material, moulding, named, oak, oval, path, planks, plate, radial, rect, shadow, sign, spark, sprite, stand, star, sunk, thin, times, upright } from './kit.mjs';

const [HEIGHT, R] = [220, 24];
const SLOTS = [71, 24, -23, -70]; // middles of the balls, from the bottom
const HOVER = -138;
/**
 * The bottom is a half circle of 31 about 0, 68, so the glass ends at 99 and a ball of radius 24
 * has 7 free on either side. `front` repeats these coordinates in a line without the closing Z, so
 * that no bright stroke crosses the mouth; change both together.
 */
const GLASS = 'M-31-104V68A31 31 0 0 0 31 68V-104Z';
/**
 * Goes behind the balls, with `front` over them; both are drawn about the same origin, so they
 * line up when placed at the same point.
 */
const back = footShadow(0, 110, 46, 9) + path(GLASS, across([0, '#bfe6ff', 0.34], [0.25, '#a8c8ff', 0.1], [0.75, '#a8c8ff', 0.12], [1, '#e6f6ff', 0.42])) + oval(0, -105, 33, 6, '#1c1446', `${thin(0.45)} ${edge('#cfeaff', 2.5, 0.7)}`);
const front = path(GLASS, 'none', edge('#1c1040', 5, 0.35)) + line('M-31-102V68A31 31 0 0 0 31 68V-102', '#d8efff', 2.4, 0.9)
  + rect(17, -92, 6, 150, 3, down([0, '#fff', 0.8], [0.6, '#fff', 0.28], [1, '#fff', 0.05])) + rect(-26, -86, 3, 150, 1.5, '#bfe0ff', thin(0.35))
  + path('M-36-106Q0-95 36-106V-100Q0-88-36-100Z', across([0, '#8fb4ea', 0.9], [0.7, '#ffffff', 0.95], [1, '#b8d8ff', 0.9]), edge('#e8f6ff', 1.5, 0.9))
  + path('M-28 84Q0 104 28 84Q24 99 9 102L12 105H-12L-9 102Q-24 99-28 84Z', upright(brass), edge(GILT_EDGE, 1)) + rect(-25, 103, 50, 8, 4, lying(brass), edge(GILT_EDGE, 1)) + spark(24, -99, 7);
/**
 * The stroke of 0.1 at the end becomes the dot, because `line` has round caps.
 */
const QUERY = 'M-6.5-5.5C-6.5-14 7-14 7-6C7-1 0-1 0 4M0 11v.1';
/**
 * The dark shaft goes first, then the outlined head, then the coloured shaft, which covers the
 * head's outline where the two meet.
 */
const undo = (colour) => line('M-10-7H5A11 11 0 0 1 5 15H-6', '#2a1536', 11) + path('M-21-7L-7-19V5Z', colour, edge('#2a1536', 3)) + line('M-10-7H5A11 11 0 0 1 5 15H-6', colour, 7.5);
const spare = (colour, plus) => at(-5, 0, path('M-9-19V11A9 9 0 0 0 9 11V-19Z', '#e6f4ff', edge('#2a1536', 2)) + path('M-6-2V11A6 6 0 0 0 6 11V-2Z', colour) + rect(-12, -22, 24, 6, 3, '#fff', edge('#2a1536', 2))) + line('M6-2H20M13-9V5', '#2a1536', 8) + line('M6-2H20M13-9V5', plus, 4.5);

function apothecary() {
  const niche = (y) => at(MIDDLE, y, haze(0, 70, 520, 190, '#40c8f0', 0.62, blend('screen')));
  // Odd columns hang half a row lower. Their last star lies at -250 + 520 + 26 = 296, past the
  // velvet's edge at 280; the moulding covers 280 to 304 and hides it, so it has to be painted
  // later.
  const velvet = plate(912, 560, 0, radial([[0, '#43369a'], [0.6, '#2c2270'], [1, '#1c1448']])) + times(19, (i) => times(11, (j) => at(-432 + i * 48, -250 + j * 52 + (i % 2) * 26, path(star(5, 4, 0.35), '#c0b0ff', thin(0.2)))));
  const chart = each([250, 236, 150], (r) => oval(0, 0, r * 1.7, r, 'none', edge('#f6d27a', 1.5, 0.16)))
    + each([[-404, -90, 5], [404, -90, 2], [-404, 150, 2], [404, 150, 5]], ([x, y, kind]) => at(x, y, around(16, line('M0 27v7', '#f6d27a', 1.6, 0.4)) + at(0, 0, path(KINDS[kind].shape, '#f6d27a', thin(0.4)), 1.7)));
  // Drawn for the right corner; the scale '-1 1' mirrors it for the left.
  const arches = both((s) => at(s * 456, -280, path('M0 0H-130Q-120 26-84 26Q-70 62-30 64Q-26 104 0 118Z', down(oak[2], oak[3]), edge('#f6c65a', 2)) + at(-38, 30, flourish('#f6c65a', 3), 0.5, 40), `${s} 1`));
  const ledge = (y) => rect(227, y + 10, 912, 50, 0, down([0, '#140a30', 0.7], [1, '#140a30', 0])) + rect(227, y - 14, 912, 16, 0, down(honey[3], honey[1])) + board(213, y, 940, 19, oak) + rect(213, y + 7, 940, 3, 0, lying(brass));
  // `sunk` shades the upper and right rim by shifting a blurred outline, here 934 by 582, 44 thick
  // and moved 11 down. Before the blur its upper stroke is centred on the rim at -280 and reaches
  // 22 inwards, while the lower one is centred at 302 and just touches the rim at 280.
  const cabinet = at(MIDDLE, 352, shadow(960, 600, 8, 10, 14, 0.7) + velvet + chart + sunk(912, 560, 0, 22) + arches + moulding(912, 560, 24, oak)) + niche(220) + niche(500) + ledge(340);
  const sides = shelf(104, 300, 100, oak, [['2697-fe0f', 90]]) + shelf(104, 460, 100, oak, [['1f344', 48], ['1f56f-fe0f', 70]]) + shelf(1162, 300, 100, oak, [['1f52e', 86]]) + shelf(1162, 460, 100, oak, [['1fab4', 84]]);
  return backdrop(fair() + wall(590, 640, planks(93, 0, 1180, 640, 22, material('#6a4488'))) + cabinet + counter(590, 606, honey, '#5a3aa0') + sides + poles(590, 638, '#7a44c0') + stand('1f408', 150, 654, 96) + stand('1f36f', 1212, 654, 84) + awning(590, ['#7444bc', '#9fe4dc'], 'point'),
    lantern(156, 126, 30, '#5fe0c8', { tall: 1.2, from: 56 }) + lantern(1208, 130, 30, '#ffb040', { tall: 1.2, from: 56 }));
}

/**
 * The glow needs its reach of 90: the glass is 62 wide, so the filter extends 56 to each side,
 * while half the stroke and three times the blur take 7 + 33 = 40. The default of 60 would give 37
 * and cut the light off.
 */
export const sprites = {
  backdrop: apothecary(),
  'flask-back': sprite(72, HEIGHT, 18, back),
  'flask-front': sprite(72, HEIGHT, 6, front),
  'flask-glow': sprite(72, HEIGHT, 44, path(GLASS, '#ffd860', `${thin(0.55)} ${edge('#ffd040', 14)} ${blur(11, 90)}`)),
  cork: sprite(56, 30, 6, path('M-28-10Q0-16 28-10L25 14Q0 20-25 14Z', upright(honey), edge(honey[4], 1.2)) + oval(0, -10, 28, 5, honey[0], edge(honey[3], 1)) + at(0, 4, path(star(9), GILT, edge(GILT_EDGE, 1)))),
  ...named(KINDS, (kind, i) => ({ [`ball-${i}`]: sprite(2 * R, 2 * R, 2, ball(R, kind.colour, at(-0.5, 1, sign(kind, 24)))) })),
  'ball-dark': sprite(2 * R, 2 * R, 2, ball(R, '#4c4066', line(QUERY, '#c6b6e6', 4.2))),
  undo: sprite(46, 46, 2, undo('#ffe27a')), undoDisable: sprite(46, 46, 2, undo('#cdbfbe')),
  spare: sprite(46, 46, 2, spare('#3fc8e8', '#b9ee62')), spareDisable: sprite(46, 46, 2, spare('#b5a5a8', '#cdbfbe')),
};

// The prize booth: red and cream, marquee bulbs, a brass cage and its rail, cards of thick pasteboard.
import { awning, backdrop, counter, fair, lantern, poles, shelf, wall } from './booth.mjs';
import { GILT, GILT_EDGE, at, ball, between, blur, board, both, brass, bulb, copper, darker, disc, down, dropped, each, edge, haze, honey, lighter, line, lit, lying, material, named, oak, oval, path, planks, plate, polar, polygon, radial, rect, shadow, sprite, stand, star, stud, thin, times, upright } from './kit.mjs';

/**
 * The index ties a colour to its ball's name, `Ball` plus (i + 1) % 5, so the first four columns
 * give Ball1 to Ball4 and the fifth gives Ball0. Reordering the list recolours the card, the cage
 * and those sprites together.
 */
const COLUMNS = ['#ee4452', '#f7a81e', '#3cb450', '#2f8cf0', '#9058e0']; // B, I, N, G, O
/**
 * Step of the grid and size of the stamp sprite. Column strips are 63 wide, which leaves gaps of
 * 2, and five columns span 325 of the cream plate's 346.
 */
const CELL = 65;
/**
 * Rows lie at 26 + (j - 2) * 65, from -104 to 156, so the cells, 56 high, run from -132 to 184:
 * clear of the coloured head that ends at -138 and inside the strip that ends at 190.
 */
const GRID_Y = 26; // from the card's middle to that of its cells
const RAIL_Y = 186;
const card = shadow(356, 408, 20, 10, 8, 0.75) + at(0, 5, plate(356, 408, 20, '#a8683c', edge(GILT_EDGE, 1.5))) + plate(356, 408, 20, GILT, edge(GILT_EDGE, 1.5)) + plate(346, 398, 16, lit('#fffcf1', '#f6dfb4'), edge('#b9772c', 1))
  + each(COLUMNS, (colour, i) => at((i - 2) * CELL, 0, rect(-31.5, -170, 63, 360, 10, lighter(colour, 0.45))
    + rect(-31.5, -190, 63, 52, 13, darker(colour, 0.35)) + rect(-31.5, -191, 63, 49, 13, lit(lighter(colour, 0.35), colour, darker(colour, 0.1))) + rect(-25, -187, 50, 17, 8, down([0, '#fff', 0.5], [1, '#fff', 0.05]))
    + times(5, (j) => at(0, GRID_Y + (j - 2) * CELL, at(0, 1.5, plate(56, 56, 10, darker(colour, 0.1), thin(0.45))) + plate(56, 56, 10, lit('#ffffff', lighter(colour, 0.88)))))));
// A ring of ink with a star in it; the number stays readable, in white
const stamp = path(polygon(Array.from({ length: 26 }, (_, i) => polar(i % 2 ? 26 : between(27.5, 30), (i * 360) / 26)), 4), lit('#e8489c', '#b01c74'), thin(0.96))
  + disc(0, 0, 23, 'none', edge('#ffd0ec', 1.6, 0.8)) + path(star(22), '#7a1058', thin(0.4)) + each([[29, -22, 2.6], [-27, 25, 2], [33, -14, 1.3], [-31, -16, 1.5]], ([x, y, r]) => disc(x, y, r, '#c82884'));
/**
 * The fill has an opacity of 0.06, so what lies beneath stays readable; the light outline of 4.5
 * over the dark one of 7 leaves 1.25 dark on either side. The longer length follows from the grid:
 * the outer cells of a diagonal lie 260 * √2, about 368, apart, and the round ends add 62, which
 * makes 430 against the 432 used.
 */
const strike = (length) => plate(length, 60, 30, 'none', `${edge('#ffc020', 9)} ${blur(4)}`) + plate(length, 62, 31, '#ffe060', `${thin(0.06)} ${edge(GILT_EDGE, 7)}`) + plate(length, 62, 31, 'none', edge(down('#fff3bc', '#ffb830'), 4.5));
const numberBall = (colour) => ball(35, colour, disc(0, 0, 27.5, 'none', edge('#fff', 1.6, 0.85)) + disc(0, 0, 24, radial([[0, '#ffffff'], [0.7, '#fff8ec'], [1, '#e6d4dc']], 0.6, 0.35, 0.7)));
/**
 * `shape` is a function from stroke attributes to SVG, called twice so that the dark wire of 4
 * lies exactly under the bright one of 2.4.
 */
const wire = (shape) => shape(edge(brass[4], 4)) + shape(edge(lit(brass[0], brass[1], brass[2]), 2.4));
const cage = disc(0, 0, 62, '#2b1740', thin(0.45)) + each([[-38, 22], [38, 24], [-14, 18], [14, 14], [-26, 40], [0, 46], [25, 42], [0, -8], [-30, -14], [24, -26]], ([x, y], i) => at(x, y, ball(13.5, COLUMNS[i % 5], disc(0, 0, 6, '#fff'))))
  + each([14, 34, 51], (r) => wire((stroke) => oval(0, 0, 62, r, 'none', stroke))) + wire((stroke) => oval(0, 0, 26, 62, 'none', stroke)) + disc(0, 0, 62, 'none', edge(GILT_EDGE, 8)) + disc(0, 0, 62, 'none', edge(GILT, 5.5));

function prizeBooth() {
  // Grain comes from the shared random sequence, so the order of these calls fixes how the wood
  // looks: a plank takes 56 draws, and all 22 come before the cradle's board.
  const boards = planks(110, 0, 1146, 640, 22, material('#2c7c94'));
  const marquee = at(783, 146, shadow(812, 132, 30, 8, 8, 0.7) + plate(812, 132, 30, GILT, edge(GILT_EDGE, 1.5)) + plate(804, 124, 27, lit('#f0506a', '#b02048')) + plate(770, 92, 16, down('#2a1040', '#5a2470', '#8a3880'), edge('#ffcf5c', 2.5)));
  const rail = rect(400, RAIL_Y - 8, 766, 4, 2, brass[3]) + times(8, (i) => rect(450 + i * 98, RAIL_Y - 6, 7, 12, 2, upright(brass))) + rect(400, RAIL_Y - 2, 766, 8, 4, lying(brass), edge(GILT_EDGE, 1))
    + dropped(path('M326 120H372Q394 120 412 106V186Q394 172 372 172H326Z', lying(copper), edge(copper[4], 1.5)) + rect(366, 116, 10, 60, 4, lying(brass), edge(GILT_EDGE, 1)) + oval(413, 146, 11, 40, '#2a1040', edge(GILT, 6)));
  // The cage is a sprite of its own and isn't drawn here. Its rim reaches 62 + 4 = 66 from its
  // middle, and the inner faces of the uprights stand at 72 - 5 = 67, so there is just 1 to spare.
  const cradle = at(278, 138, haze(0, 0, 130, 130, '#ffc860', 0.8) + dropped(line('M-72 0V70M72 0V70M-72 0H72', GILT_EDGE, 10) + line('M-72 0V70M72 0V70M-72 0H72', brass[1], 7) + line('M-72 0H-88V-30H-100', brass[1], 6) + rect(-120, -37, 24, 14, 7, lying(material('#e04060'))) + both((s) => stud(s * 72, 0, 9)) + board(-88, 66, 176, 16, oak, 6)));
  const prizes = shelf(126, 372, 158, honey, [['1f9f8', 104], ['1fa86', 70]]) + shelf(126, 500, 158, honey, [['1f941', 70], ['1f3c6', 84]]) + shelf(1082, 372, 158, honey, [['1f3a0', 104], ['1f36d', 62]]) + shelf(1082, 500, 158, honey, [['1f986', 66], ['1f381', 74]]);
  const bulbs = times(20, (i) => both((s) => bulb(412 + i * 39, 146 + s * 55, 4.6))) + both((s) => bulb(1178, 146 + s * 19, 4.6));
  return backdrop(fair() + wall(573, 640, boards) + marquee + rail + cradle + prizes + counter(573, 612, honey, '#d83850') + poles(573, 640, '#e03c50') + stand('1f37f', 176, 650, 104) + stand('1f514', 1180, 646, 76) + awning(573, ['#e43c50', '#fff0d4']),
    bulbs + lantern(62, 150, 30, '#ffb040') + lantern(1306, 166, 30, '#ff7a86'));
}

/**
 * Room has to cover what spills over the nominal size: the banner's haze of 195 by 105 is exactly
 * 330 / 2 + 30 by 150 / 2 + 30.
 */
export const sprites = {
  backdrop: prizeBooth(),
  cage: sprite(132, 132, 2, cage),
  card: sprite(356, 408, 36, card),
  stamp: sprite(CELL, CELL, 6, stamp),
  line: sprite(328, 62, 22, strike(328)),
  'line-diagonal': sprite(432, 62, 22, strike(432)),
  banner: sprite(330, 150, 30, haze(0, 0, 195, 105, '#ffd060', 1) + dropped(at(0, 0, path(star(74, 16, 0.8, 3), GILT, edge(GILT_EDGE, 1)), '2.1 1') + oval(0, 0, 118, 51, lit('#ff7c93', '#e83d66', '#b31b4b'), edge('#7e1240', 2))) + times(20, (i) => bulb(Math.cos(i * Math.PI / 10) * 118, Math.sin(i * Math.PI / 10) * 51, 3.6))),
  ...named(COLUMNS, (colour, i) => ({ [`Ball${(i + 1) % 5}`]: sprite(70, 70, 2, numberBall(colour)) })),
};

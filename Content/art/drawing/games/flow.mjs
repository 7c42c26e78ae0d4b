// The lemonade works: a tiled wall, copper boilers, brass taps, pipes full of syrup.
import { MIDDLE, awning, backdrop, counter, fair, lantern, poles, wall } from './booth.mjs';
import { GILT, GILT_EDGE, KINDS, SHADE, across, around, at, between, blur, both, brass, clipped, copper, corners, darker, disc, down, dropped, each, edge, faded, footShadow, gloss, haze, honey, lighter, line, lit, lying, mix, moulding, named, oval, path, picture, plate, polar, radial, random, rect, shadow, sign, sprite, stand, stud, thin, times, upright } from './kit.mjs';

const [SIDE, Y] = [530, 356]; // the board as shown, and the height of its middle; a cell is drawn 200 wide
// The middle line of each shape; it runs on beyond the cell and is cut there, so that neighbours join.
const bend = (x, y) => `M0 ${y * 150}V${y * 62}Q0 0 ${x * 62} 0H${x * 150}`;
const FAR = 'M-400-400h0M400 400h0'; // gives straight ones an area, without which they are not drawn in a group
/**
 * The order counts: `sprites` gives the first six a Lock and the last four a Spiral by index, and
 * WIRES must have the same names. `bend(-1, -1)` comes in from the top at 0, -150, turns between
 * -62 and -62, and leaves to the left. Outer ends at 150 lie beyond the cell's edge at 100, so
 * their round caps are cut away.
 */
const SHAPES = {
  Vertical: `M0-150V150${FAR}`, Horisontal: `M-150 0H150${FAR}`, UpLeft: bend(-1, -1), UpRight: bend(1, -1), DownLeft: bend(-1, 1), DownRight: bend(1, 1),
  CenterUp: `M0 0V-150${FAR}`, CenterDown: `M0 0V150${FAR}`, CenterLeft: `M0 0H-150${FAR}`, CenterRight: `M0 0H150${FAR}`,
};
// The strokes are merged before the cut, or the dark lowest one would show at the seam.
const inCell = (what, side = 202) => sprite(200, 200, 2, clipped(plate(side, side, 0, '#000'), faded(0.999, what)));
// Grey, to be tinted
const pipe = (d) => line(d, '#3c3450', 92) + times(14, (_, t) => at(t * 7, -t * 7, line(d, mix('#857c9c', '#ffffff', Math.sin((t * Math.PI) / 2)), 84 - t * 54)));
const shine = (d) => at(14, -14, line(d, '#fff', 22, 0.2) + line(d, '#fff', 9, 0.75));
/**
 * Twelve strokes from 190 down to 91 wide add up to a soft edge: in the middle, where they all
 * overlap, the opacity is 1 - 0.95^12, about 0.46.
 */
const pipeGlow = (d) => times(12, (i) => line(d, '#fff', 190 - i * 9, 0.05));
const coil = (x, y, turn) => at(x, y, each([-16, 0, 16], (u) => line(`M${u - 5}-47Q${u + 9} 0 ${u + 5} 47`, GILT_EDGE, 13) + line(`M${u - 5}-47Q${u + 9} 0 ${u + 5} 47`, down('#fff3bc', '#ffcf5c', '#c87820'), 8)), 1, turn);
/**
 * Place and turn of the coil, whose windings are drawn for a level pipe. On a bend it sits at the
 * middle of the curve: for UpLeft that is about -15.5, -15.5, where the pipe runs at -45 degrees.
 */
const WIRES = { Vertical: [0, 0, 90], Horisontal: [0, 0, 0], UpLeft: [-15, -15, -45], UpRight: [15, -15, 45], DownLeft: [-15, 15, 45], DownRight: [15, 15, -45], CenterUp: [0, -78, 90], CenterDown: [0, 78, 90], CenterLeft: [-78, 0, 0], CenterRight: [78, 0, 0] };

/**
 * Narrower and lighter strokes move towards the upper right, where the light is. The shifts are
 * fixed and don't follow `w`: they suit the 24 used here, but would leave a much thinner pipe.
 */
const copperPipe = (d, w) => dropped(line(d, copper[4], w) + line(d, copper[3], w - 3) + at(1.5, -1.5, line(d, copper[2], w * 0.66)) + at(3, -3, line(d, copper[1], w * 0.36)) + at(4, -4, line(d, copper[0], w * 0.12)), 8, 5);
const collar = (x, y, turn = 0) => at(x, y, rect(-6, -17, 12, 34, 3, lying(brass), edge(GILT_EDGE, 1)), 1, turn);
/**
 * Drawn with a radius of 40 and scaled to `r`. The marks run from -120 to 120 degrees, the last
 * two red; `hand` is in the same degrees, with 0 straight up.
 */
const gauge = (x, y, r, hand) => at(x, y, dropped(disc(0, 0, 40, GILT, edge(GILT_EDGE, 1.5))) + disc(0, 0, 32, radial(['#fffcf1', '#f6dfb4']), edge(GILT_EDGE, 1.5)) + times(9, (i) => at(0, 0, line('M0-28v6', i > 6 ? '#e03c50' : '#6b4660', 2.4), 1, -120 + i * 30)) + at(0, 0, path('M-3 4L0-25L3 4Z', '#c02848'), 1, hand) + stud(0, 0, 5), r / 40);
function vat(x, colour, fruit) {
  // Takes 48 random draws, three a bubble, so another count also changes the bubbles of the vat
  // drawn after it.
  const bubbles = times(16, () => disc(between(-48, 48), between(-50, 80), between(2, 6), '#fff', `${thin(0.25)} ${edge('#fff', 1, 0.6)}`));
  return at(x, 470, footShadow(0, 164, 104, 16) + haze(0, 10, 170, 190, colour, 0.5) + rect(-66, -100, 132, 200, 10, '#d0f0ff', thin(0.3)) + rect(-63, -62, 126, 162, 6, down(lighter(colour, 0.4), colour, mix(colour, '#e04030', 0.35))) + oval(0, -62, 63, 8, lighter(colour, 0.65))
    + faded(0.9, picture(fruit, -20, 54, 62) + at(22, -10, picture(fruit, 0, 0, 54), 1, 40)) + bubbles + rect(-66, -100, 132, 200, 10, across([0, SHADE, 0.4], [0.3, SHADE, 0], [0.7, '#fff', 0], [0.78, '#fff', 0.65], [0.86, '#fff', 0], [1, SHADE, 0.2]), edge('#e8f8ff', 2, 0.7))
    + path('M-68-104C-68-170 68-170 68-104Z', upright(copper)) + path('M-68 104H68L58 140L74 164H-74L-58 140Z', upright(copper)) + each([-110, 92], (y) => rect(-74, y, 148, 18, 6, upright(brass), edge(GILT_EDGE, 1)) + times(7, (i) => stud(-60 + i * 20, y + 9, 3))) + gauge(0, 134, 20, 40));
}
function works() {
  const tiles = rect(130, 0, 1106, 640, 0, '#2c6c74') + times(21, (j) => times(19, (i) => {
    // The draw comes before the test below, so tiles left out still use one up, and changing that
    // test doesn't recolour the rest. Row 9, the yellow band, takes none.
    const [x, tone] = [130 + i * 62 - (j % 2) * 31, j === 9 ? '#f6d060' : mix('#58b8a8', '#98dcc0', random())];
    // Tiles behind the panel are left out. Its moulding reaches 291 from the middle, and a tile
    // that passes this test ends by 271; row 3 starts at 94, below the panel's top at 356 - 291 =
    // 65.
    return Math.abs(x + 30 - MIDDLE) < 240 && j > 2 ? '' : rect(x + 1, j * 31 + 1, 60, 29, 4, lit(lighter(tone, 0.2), darker(tone, 0.12))) + line(`M${x + 8} ${j * 31 + 4}h46`, '#fff', 1.6, 0.35);
  }));
  // Both sides are computed with `s` and not mirrored by a scale, which keeps the light on the
  // right for either. The pipes end at 280, behind the panel's edge, and at a height of 330,
  // behind the vat's lid, so panel and vats must be painted after them.
  const plumbing = both((s) => at(MIDDLE, 0, copperPipe(`M${s * 428} 330V230Q${s * 428} 196 ${s * 394} 196H${s * 280}M${s * 370} 520H${s * 280}`, 24) + collar(s * 428, 304, 90) + collar(s * 312, 196) + collar(s * 312, 520) + gauge(s * 372, 196, 34, s * 50)));
  const panel = at(MIDDLE, Y, shadow(SIDE + 52, SIDE + 52, 8, 12, 12, 0.75) + plate(SIDE + 8, SIDE + 8, 0, '#140e34') + moulding(SIDE + 8, SIDE + 8, 22, copper) + around(4, times(11, (i) => stud(-240 + i * 48, -SIDE / 2 - 16, 3.6))) + corners((x, y) => dropped(at(x * 280, y * 280, plate(34, 34, 8, GILT, edge(GILT_EDGE, 1.5)) + stud(0, 0, 8)), 3, 2)));
  return backdrop(fair() + wall(553, 640, tiles) + counter(553, 606, honey, '#e8a828') + plumbing + vat(255, '#ffd22e', '1f34b') + vat(1111, '#ff6a9a', '1f353') + poles(553, 636, '#f0a818') + stand('1f379', 150, 662, 84) + stand('1f34b', 352, 648, 46) + stand('1f964', 1216, 662, 84) + stand('1f34a', 1016, 648, 44) + awning(553, ['#f7b820', '#fff4dc']) + panel,
    lantern(190, 122, 28, '#ff7a86', { from: 62 }) + lantern(1176, 126, 28, '#ffb040', { from: 62 }) + lantern(56, 150, 24, '#ffb040'));
}

/**
 * The opaque pipe is clipped at 202, one unit over each edge, which closes the seam to the next
 * cell. Shine and glow are translucent and would show brighter where they overlap, so they get 201
 * and 200.
 */
export const sprites = {
  backdrop: works(),
  cell: sprite(200, 200, 0, plate(200, 200, 0, '#140e34') + plate(190, 190, 22, lit('#3c3c86', '#2a2864', '#221e54')) + line('M-72-89H70Q89-89 89-70V60', '#8c94e0', 4, 0.45) + path('M0-22Q4-4 22 0Q4 4 0 22Q-4 4-22 0Q-4-4 0-22Z', '#8c94e0', thin(0.2))),
  ...named(Object.entries(SHAPES), ([name, d], i) => ({ [name]: inCell(pipe(d)), [`${name}Shine`]: inCell(shine(d), 201), [`${name}Glow`]: inCell(pipeGlow(d), 200), [name + (i < 6 ? 'Lock' : 'Spiral')]: sprite(200, 200, 4, coil(...WIRES[name])) })),
  'tap-back': sprite(200, 200, 8, disc(-3, 7, 88, '#0e0828', `${thin(0.6)} ${blur(4)}`) + disc(0, 0, 86, GILT, edge(GILT_EDGE, 3)) + disc(0, 0, 68, GILT_EDGE) + times(8, (i) => stud(...polar(77, 22.5 + i * 45), 5.5))),
  tap: sprite(200, 200, 0, disc(0, 0, 65, radial([[0, '#ffffff'], [0.55, '#f4f2f8'], [1, '#7c7498']], 0.62, 0.32, 0.8))),
  ...named(KINDS.slice(0, 9), (kind, i) => ({ [`tap-sign-${i}`]: sprite(200, 200, 0, sign(kind, 72) + gloss(65)) })),
  ConectorGlow: sprite(200, 200, 60, disc(0, 0, 160, radial([[0.45, '#fff', 1], [0.65, '#fff', 0.4], [1, '#fff', 0]]))),
};

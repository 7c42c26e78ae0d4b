// The jumble stall: a rug on a trestle table, and whatever the town could spare.
import { MIDDLE, awning, backdrop, bunting, fair, lantern, poles, table, tableTop, wall } from './booth.mjs';
import { GILT, GILT_EDGE, around, at, between, blend, blur, both, clipped, corners, darker, dashes, disc, down, dropped, edge, footShadow, glow, grain, haze, line, material, oval, path, planks, plate, polygon, radial, rect, shadow, sprite, star, thin, times, walnut, weave } from './kit.mjs';

/**
 * The rug is drawn about its own middle and put at Y by stall. Its sides lean: seen scales x by
 * 0.915 at the top edge and 1.085 at the bottom, so 930 becomes about 851 and 1009.
 */
const [W, H, Y] = [930, 520, 386]; // the rug; the middles of things stay within 700 x 340
const SIZE = 112;

// The rug narrows with the table.
const seen = (x, y) => [x * (1 + (y / H) * 0.17), y];
/**
 * The inset is taken before the corners are slanted, so nested outlines keep the rug's taper. For
 * an inset of 55 the half width of 410 becomes about 382 at the top and 438 at the bottom.
 */
const within = (inset, radius = 3) => polygon([[-1, -1], [1, -1], [1, 1], [-1, 1]].map(([x, y]) => seen(x * (W / 2 - inset), y * (H / 2 - inset))), radius);
function rug() {
  const motif = (i) => (i % 2 ? path('M0-12L12 0L0 12L-12 0Z', '#f6c65a') + disc(0, 0, 4, '#2c6c84') : around(4, oval(0, -7, 4, 6.5, '#ffe8c8')) + disc(0, 0, 3, '#f6a03a'));
  // The long rows own the four corners, so the side columns skip i = 0 and i = 14. Both counts are
  // odd, which puts a flower in each corner and keeps flower and diamond alternating around the
  // bend.
  const border = both((s) => times(27, (i, t) => at(...seen((t - 0.5) * (W - 54), s * (H / 2 - 27)), motif(i))) + times(15, (i, t) => (i % 14 ? at(...seen(s * (W / 2 - 27), (t - 0.5) * (H - 54)), motif(i)) : '')));
  // A quadratic curve goes only halfway to its control point, so a petal with a wide of 28 swells
  // to 14 on each side.
  const petals = (count, from, to, wide, colour) => around(count, path(`M${from} 0Q${(from + to) / 2} ${-wide} ${to} 0Q${(from + to) / 2} ${wide} ${from} 0Z`, colour, `${thin(0.4)} ${edge('#e0fff4', 1.6, 0.4)}`));
  const rosette = disc(0, 0, 186, '#1c5890', `${thin(0.22)} ${edge('#e0fff4', 3, 0.35)} ${dashes(3, 8)}`) + petals(20, 104, 178, 28, '#2c68a8') + petals(12, 40, 122, 34, '#90e0d8') + petals(8, 0, 60, 24, '#2c68a8');
  // Odd columns of stars are lowered by half a step. The corner rosettes are centred almost on the
  // field's own corners, so the clip leaves about a quarter of each.
  const field = path(within(55), radial([[0, '#58b8c4'], [0.6, '#3490b0'], [1, '#2a6498']], 0.55, 0.42, 0.72)) + clipped(path(within(55), '#000'),
    times(19, (i) => times(9, (j) => at(...seen(-432 + i * 48, -204 + j * 48 + (i % 2) * 24), path(star(6, 4, 0.4), '#e0fff4', thin(0.22))))) + at(0, 0, rosette, '1.35 1') + corners((x, y) => at(...seen(x * (W / 2 - 54), y * (H / 2 - 54)), rosette, 0.62)));
  // Multiplying by s makes the threads at both ends point away from the rug.
  const fringe = both((s) => times(74, (_, t) => at(...seen((s * W) / 2, (t - 0.5) * (H - 8)), line(`M0 0q${s * 12} ${between(-3, 3).toFixed(1)} ${(s * between(20, 27)).toFixed(1)} ${between(-4, 5).toFixed(1)}`, '#ffeccc', 3.4))));
  // The fringe comes before the red ground, which hides its roots. The dark band lies between
  // insets 46 and 55 with the dashed line in its middle at 50.5, and the weave goes over
  // everything last.
  return at(-3, 6, path(within(0), '#1e0f2a', `${thin(0.7)} ${blur(5, 10)}`)) + dropped(fringe, 2, 1.2) + path(within(0, 7), '#b82850', edge('#6a1838', 3)) + path(within(7), 'none', edge('#f6c65a', 3)) + border
    + path(within(46), '#4a1848') + path(within(50.5), 'none', `${edge('#f6c65a', 3)} ${dashes(5, 5)}`) + field + clipped(path(within(0), '#000'), weave(-520, -H / 2, 1040, H, 0.05, 4));
}
// Nothing beside the rug may look like a thing to pick: candles in drawn jars, no pictures.
const candle = (x, y, size, colour) => at(x, y, footShadow(0, 0, 34) + glow(0, -26, 130, '#ffa040', 0.7) + path('M-20-54Q-30-26-21-4Q0 5 21-4Q30-26 20-54Z', radial(['#fff6c8', colour, darker(colour, 0.3)], 0.5, 0.45, 0.6))
  + rect(-8, -24, 16, 20, 3, '#fff6e0', thin(0.85)) + path('M0-46Q10-30 0-26Q-10-30 0-46Z', '#fff') + oval(0, -54, 21, 6, '#ffe8a0', `${thin(0.6)} ${edge(GILT, 4)}`) + line('M16-44Q22-28 17-14', '#fff', 2.5, 0.6), size);
function stall() {
  // Each board's grain is 66 high and ends at the groove: the first runs from 84 to 150. The
  // grooves cross the whole picture and are cut to the table by the clip.
  const top = clipped(path(tableTop(96), '#000'), times(9, (i) => line(`M0 ${150 + i * 68}H1366`, walnut[4], 2.5, 0.6) + line(`M0 ${152.5 + i * 68}H1366`, walnut[0], 1.5, 0.4) + grain(40, 84 + i * 68, 1290, 66, walnut, 26)));
  return backdrop(fair(330) + wall(512, 130, planks(171, 0, 1024, 130, 20, material('#3c8868'))) + poles(512, 200, '#e8702c') + table(96, walnut) + top + at(MIDDLE, Y, rug()) + haze(860, 240, 640, 420, '#ffc060', 0.5, blend('soft-light'))
    + both((s) => bunting(MIDDLE, 56, MIDDLE + s * 500, 56, 22, 12, ['#e84860', '#ffd24a', '#48b8c0', '#fff0d4', '#9a60e0'])) + awning(512, ['#ee7a2c', '#fff0d4'], 'tab'),
  lantern(100, 150, 36, '#ffb040') + lantern(1266, 160, 36, '#5fe0c8') + candle(112, 690, 1.1, '#ff8a48') + candle(1256, 690, 1.1, '#ff6a88'));
}

/**
 * Both corner radii of the count plate are half its heights, 23 of 46 and 19 of 38, so the ends
 * are round and a gold rim of 4 shows all the way along.
 */
export const sprites = {
  backdrop: stall(),
  chosen: sprite(190, 190, 0, haze(0, 0, 95, 95, '#ffe070', 1) + around(14, path('M0 0L92-9V9Z', radial([[0.3, '#fffbd0', 1], [1, '#ffe070', 0]], 0, 0.5, 1)))),
  'count-plate': sprite(190, 46, 16, shadow(190, 46, 23, 4, 3) + plate(190, 46, 23, GILT, edge(GILT_EDGE, 1.5)) + plate(182, 38, 19, down('#fffcf1', '#f6dfb4'))),
};

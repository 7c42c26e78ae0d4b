// A fairground ticket with nine fields of foil. It is a window: it lies over whatever is showing.
import { GILT, GILT_EDGE, around, at, aura, between, blur, both, bulb, clipped, darker, dashes, define, disc, dropped, each, edge, flourish, haze, lighter, line, linear, lit, mix, named, path, picture, plate, radial, spark, sprite, star, thin, times } from './kit.mjs';

const [W, H] = [980, 520];
/**
 * Twice as wide as high, which the masks below rely on: scaled by 128 / 180, a cell fills their
 * 128 by 64 exactly.
 */
const [CELL_W, CELL_H] = [180, 90];
const cellAt = (i) => [138 + ((i % 3) - 1) * 192, -10 + (Math.floor(i / 3) - 1) * 104];
/**
 * The stub's middle is halfway between the perforation and the left edge of the coloured panel, 37
 * - 490 = -453.
 */
const [STUB, TEAR] = [-322, -190]; // middle of the stub, and its perforation
/**
 * A key here names two sprites, 'ltr_b_' for the ticket and 'ltr_scratch_' for its foil, so
 * renaming one changes both. The value is the main colour and the code of the emblem.
 */
const SKINS = {
  cristal: ['#2f8cf0', '1f48e'], coin: ['#e0344c', '1fa99'], energy: ['#8a48d8', '26a1'], random: ['#f07828', '1f3b2'], emerald: ['#1ca060', '1f340'], ruby: ['#b81850', '2764-fe0f'], silver: ['#7884b0', '1f514'],
  chest1: ['#a8683c', '1f4e6'], chest2: ['#249ca0', '1f9f3'], chest3: ['#4458c8', '1f4b0'], chest4: ['#c03ca0', '1f3c6'], crown: ['#5a30a0', '1f451'], present: ['#f0609c', '1f381'], snowflake: ['#3c68b0', '2744-fe0f'], star: ['#30348c', '2b50'],
};
// The outline of a ticket, `inset` within its edge: bitten corners, and a notch at each end of the perforation
function outline(inset) {
  // The bites curve into the ticket, so they widen as the outline shrinks: an inset of 37 gives a
  // corner radius of 45.1 and a notch of 38.2.
  const [x, y, r, n] = [W / 2 - inset, H / 2 - inset, 34 + inset * 0.3, 16 + inset * 0.6];
  const bite = (dx, dy) => `a${r} ${r} 0 0 0 ${dx * r} ${dy * r}`;
  // Runs clockwise from the top left. The arcs keep sweep flag 0, which bends them inwards; with 1
  // the corners and notches would bulge out. Each notch starts n before the tear and ends n after
  // it.
  return `M${r - x} ${-y}H${TEAR - n}a${n} ${n} 0 0 0 ${2 * n} 0H${x - r}${bite(1, 1)}V${y - r}${bite(-1, 1)}H${TEAR + n}a${n} ${n} 0 0 0 ${-2 * n} 0H${r - x}${bite(-1, -1)}V${r - y}${bite(1, -1)}Z`;
}
function ticket(colour, emblem) {
  // Top and bottom rows come in two runs, ending at -240 and starting again at -140, so no bulb
  // sits in the notch at -190.
  const bulbs = both((s) => times(5, (i) => bulb(-420 + i * 45, s * 238, 6)) + times(13, (i) => bulb(-140 + i * 46.7, s * 238, 6)) + times(9, (i) => bulb(s * 468, -188 + i * 47, 6)));
  const medallion = dropped(path(star(104, 20, 0.9, 5), GILT, edge(GILT_EDGE, 1.5)), 7, 5) + disc(0, 0, 84, radial(['#a868c8', '#5a2c84', '#32164e']), edge(GILT_EDGE, 2)) + disc(0, 0, 77, 'none', `${edge('#ffd878', 2, 0.9)} ${dashes(2, 5)}`) + dropped(picture(emblem, 0, 0, 128), 6, 4, 0.45);
  // The full outline is laid down three times: as blurred shadow, as brown thickness 6 lower, and
  // as gold face. Insets of 7 and 37 then leave the band that carries the bulbs. The rays are 900
  // long and rely on the clip to stay in the panel. The dark plate at the end stays empty, since
  // foil and fields are sprites of their own.
  return at(-7, 16, path(outline(0), '#1e0f2a', `${thin(0.7)} ${blur(14, 15)}`)) + at(0, 6, path(outline(0), '#8a4c1c', edge(GILT_EDGE, 1.5))) + path(outline(0), GILT, edge(GILT_EDGE, 1.5)) + path(outline(7), lit(darker(colour, 0.15), darker(colour, 0.5)), edge(GILT_EDGE, 1))
    + path(outline(37), radial([lighter(colour, 0.3), colour, darker(colour, 0.3)], 0.2, 0.42, 0.9)) + clipped(path(outline(37), '#000'), at(STUB, -40, around(22, path('M0 0L900-64V64Z', '#fff', thin(0.11))) + haze(0, 0, 190, 190, '#fff0b0', 0.8))) + path(outline(37), 'none', edge('#ffd878', 2.5))
    + line(`M${TEAR}-174V178`, darker(colour, 0.6), 5, 0.8, dashes(0.1, 12)) + bulbs + at(STUB, -50, medallion) + at(STUB, 186, flourish('#ffe6a0', 2.6), 1.1) + each([[-412, -150, 11], [-236, -150, 8], [-226, 34, 11], [-416, 44, 7]], ([x, y, r]) => spark(x, y, r))
    + at(138, -10, plate(586, 322, 18, darker(colour, 0.62), `${thin(0.85)} ${edge('#ffd878', 2)}`));
}
function foil(colour, emblem) {
  const [pale, deep] = ['#f2f6ff', '#98a4d0'];
  // One arc and seven repeats of 24 make 192, enough to cross the 180 of the cell; the clip trims
  // the rest. Each 't' mirrors the arc before it, which gives the wave.
  const waves = times(13, (i) => line(`M-96 ${-54 + i * 9}q12-9 24 0${'t24 0'.repeat(7)}`, '#fff', 1, 0.35));
  // The stars are painted in white first, slightly lower, so a light edge shows under the dark
  // shape.
  return plate(CELL_W, CELL_H, 12, linear([[0, pale], [0.22, mix(pale, deep, 0.55)], [0.42, '#ffffff'], [0.55, mix(pale, deep, 0.4)], [0.8, deep], [1, mix(pale, deep, 0.5)]], 1, 0, 0, 1)) + clipped(plate(CELL_W, CELL_H, 12, '#000'), waves)
    + plate(CELL_W - 12, CELL_H - 12, 8, 'none', edge(darker(deep, 0.2), 1.4, 0.6)) + both((s) => at(s * 58, 1.4, path(star(12), '#fff')) + at(s * 58, 0, path(star(12), deep))) + at(0, 1.5, path(star(33, 14, 0.88, 2), '#fff')) + path(star(33, 14, 0.88, 2), lit('#8a50b0', '#40225a')) + picture(emblem, 0, 0, 42);
}
// Strokes of a coin, to and fro: where the foil is gone
const rubbed = (from, to, count, reach, width) => line(`M${times(count, (i, t) => `${(from + (to - from) * t + (i % 2 ? 11 : -11)).toFixed(1)} ${((i % 2 ? -1 : 1) * reach * between(0.75, 1)).toFixed(1)} `)}`, '#000', width);
/**
 * In a mask white keeps and black removes, so the holes must be painted over the white plate. The
 * result serves as the value of a mask attribute.
 */
const maskOf = (holes) => define('mask', '', plate(CELL_W, CELL_H, 0, '#fff') + holes);
const field = (colours) => plate(CELL_W, CELL_H, 12, radial(colours, 0.5, 0.5, 0.7), edge('#d9962f', 2));
/**
 * Four masks from the same recipe, differing by their random strokes. The wide rubbing keeps
 * inside the cell: 29 of reach and half the width of 22 make 40, less than 45. The thin scratches
 * run nearly from edge to edge.
 */
const HOLES = [0, 1, 2, 3].map(() => plate(124, 69, 26, '#000') + rubbed(-66, 66, 16, 29, 22) + times(7, (_, t) => line(`M${(-96 + t * 156 + between(-6, 6)).toFixed(1)} 44l${between(30, 44).toFixed(1)} -88`, '#000', between(1.5, 5))));

// Tickets are large: each is a collection of its own.
export const apart = named(Object.entries(SKINS), ([name, [colour, emblem]]) => ({ [`ltr_b_${name}`]: sprite(W, H, 60, ticket(colour, emblem)) }));
/**
 * The second field reuses the first's shape in stronger colours and adds rays, a pale rim and a
 * glow, hence its wider margin.
 */
export const sprites = {
  ...named(Object.entries(SKINS), ([name, [colour, emblem]]) => ({ [`ltr_scratch_${name}`]: sprite(CELL_W, CELL_H, 0, foil(colour, emblem)) })),
  ltr_scratch_bg: sprite(CELL_W, CELL_H, 2, field(['#fffdf4', '#f6dfb4'])),
  ltr_scratch_bg2: sprite(CELL_W, CELL_H, 26, aura(CELL_W, CELL_H, 12, '#ffd040') + field(['#fffbe0', '#ffd24a']) + clipped(plate(CELL_W, CELL_H, 12, '#000'), around(14, path('M0 0L110-12V12Z', '#fff', thin(0.4)))) + plate(CELL_W + 4, CELL_H + 4, 14, 'none', edge('#fff3bc', 4))),
  flake: sprite(10, 10, 0, path('M-4-2L1-5L5 0L0 4L-3 3Z', lit('#ffffff', '#a8a4c8'))),
};
// What the game computes with: how the foil comes off, and what stays of it.
export const textures = {
  ...named(HOLES, (holes, i) => ({ [`open-mask-${i}`]: sprite(128, 64, 0, at(0, 0, plate(CELL_W, CELL_H, 0, '#fff', `mask="${maskOf(holes)}"`), 128 / CELL_W)) })),
  brush: sprite(20, 20, 0, disc(0, 0, 10, radial([[0.7, '#fff', 1], [1, '#fff', 0]]))),
};

// The three tastes that run through the house, what it was like before, and the brushes that all rooms share. A piece stands on 0, 0; y points down.
import { KINDS, SHADE, at, board, brass, clipped, copper, cream, darker, disc, down, each, edge, footShadow, glow, honey, lighter, line, lit, material, oak, path, polygon, rect, star, stud, thin, times } from '../games/kit.mjs';

/**
 * Motifs all take a radius and a colour and draw around 0, 0, so any taste's motif fits wherever
 * another does. Here and in anchor the drawing is made for a radius of 10 and scaled by r / 10.
 */
const shape = (kind) => (r, colour) => at(0, 0, path(KINDS[kind].shape, colour), r / 10);
const anchor = (r, colour) => at(0, 0, line('M0-6V9M-6-2H6M-8 2Q-7 9 0 9T8 2', colour, 2.6) + disc(0, -8, 2.2, 'none', edge(colour, 2)), r / 10);
const twinkle = (r, colour) => path(star(r, 5, 0.46, r / 9), colour);

/**
 * wood, trim, metal and low are materials, lists of tones picked by index; cloth, pale, wall and
 * accent are single colours. Old has a motif that draws nothing, so motifs may be placed without
 * asking, but it has no flame, so fire cannot be called with it.
 */
export const TASTES = {
  Old: { wood: material('#94806f'), trim: material('#77665c'), metal: material('#77758a'), cloth: '#93867e', pale: '#c0b2a2', wall: '#b3a28f', low: material('#8d7b6d'), accent: '#7d7068', motif: () => '' },
  Cottage: { wood: honey, trim: oak, metal: copper, cloth: '#d9594c', pale: '#fff0d0', wall: '#f6dfae', low: cream, accent: '#82ab58', motif: shape(7), flame: ['#ff6a2a', '#ffae30', '#fff2a8'] },
  Seafarer: { wood: material('#4f8db8'), trim: cream, metal: brass, cloth: '#2f69ad', pale: '#fff8e6', wall: '#a8d6d8', low: material('#f2ead6'), accent: '#e2544e', motif: anchor, flame: ['#ff6a2a', '#ffae30', '#fff2a8'] },
  Stargazer: { wood: material('#7b55b4'), trim: brass, metal: brass, cloth: '#5142a8', pale: '#ffd878', wall: '#55479e', low: material('#5d3f94'), accent: '#f6c65a', motif: twinkle, flame: ['#6a4cf0', '#a48cff', '#f4eeff'] },
};
// The key becomes the name that choose, print and the painters in shell.mjs compare, so renaming a
// taste means changing those too.
for (const [name, taste] of Object.entries(TASTES)) taste.name = name;
/**
 * All four values are worked out before one is picked, so an argument that drew random numbers
 * would use them up in every taste.
 */
export const choose = (t, old, cottage, seafarer, stargazer) => ({ Old: old, Cottage: cottage, Seafarer: seafarer, Stargazer: stargazer })[t.name];

// A chunky box: its top is seen a little from above.
export const block = (x, y, w, h, m, top = 14, r = 5) => path(polygon([[x + top * 0.8, y - top], [x + w - top * 0.8, y - top], [x + w, y + 3], [x, y + 3]], 4), down(m[2], m[0])) + board(x, y, w, h, m, r);
/**
 * places holds the middle x of each leg; they stand on 0 and reach up to -h.
 */
export const legs = (places, h, m, w = 16) => each(places, (x) => rect(x - w / 2, -h, w, h, 4, lit(m[1], m[2], m[4])));
/**
 * The knob sits 11 from the right edge unless another x is given. It counts in the same
 * coordinates as x, not from the door's own edge.
 */
export const door = (x, y, w, h, m, knob = x + w - 11, metal = brass) => rect(x, y, w, h, 5, m[4]) + rect(x + 2, y + 2, w - 4, h - 4, 4, lit(m[0], m[1], m[2])) + rect(x + 10, y + 10, w - 20, h - 20, 5, lit(m[2], m[1]), edge(m[3], 2)) + stud(knob, y + h / 2, 4.5, metal);

// Woven with flowers, stripes or stars, whatever the taste is
export function print(t, x, y, w, h, step, ink = t.pale) {
  // Old cloth stays plain. The tests on the name come before the general case, which scatters
  // motifs for the other two.
  if (t.name === 'Old') return '';
  if (t.name === 'Seafarer') return times(Math.ceil(w / step), (i) => rect(x + i * step, y, step * 0.42, h, 0, ink, thin(0.9)));
  // Odd rows are moved by half a step, and one more row and column fill the gap this leaves, so
  // motifs can reach beyond w and h. Their turn comes from i and row, not from chance: i 1 in row
  // 1 gives 65 degrees, i 2 in row 0 gives 80 % 70 = 10.
  return times(Math.ceil(h / step) + 1, (row) => times(Math.ceil(w / step) + 1, (i) => at(x + (i + (row % 2) / 2) * step, y + row * step * 0.8, t.motif(step / 5, ink), 1, (i * 40 + row * 25) % 70)));
}
/**
 * d is the outline and the list is the area the print fills, which must cover the outline or part
 * of it stays plain. Light and shadow go on last, so that they fall over the print too.
 */
export const cloth = (d, t, [x, y, w, h], { step = 32, colour = t.cloth, ink = t.pale } = {}) => path(d, lit(lighter(colour, 0.35), colour, darker(colour, 0.3))) + clipped(path(d, '#000'), print(t, x, y, w, h, step, ink))
  + path(d, lit([0, '#fff6dc', 0.22], [0.45, '#fff6dc', 0], [1, SHADE, 0.42]), edge(darker(colour, 0.55), 1.6, 0.8));
/**
 * One flame shape three times, the largest first: at size 1 they measure 1, 0.73 and 0.46, all
 * standing on the same point.
 */
export const fire = (t, size = 1) => glow(0, -46 * size, 150 * size, t.flame[0], 0.9) + each(t.flame, (colour, i) => at(0, 0, path('M-44 0C-62-40-28-50-32-94C-8-78-8-56 3-50C10-66 4-86 20-108C22-74 56-52 42 0Z', colour), size * (1 - i * 0.27)));
export const logs = (m = oak) => each([[-34, -6, -4], [34, -5, 6], [0, -14, -2]], ([x, y, turn]) => at(x, y, rect(-42, -8, 84, 16, 8, down(m[1], m[3])) + disc(42, 0, 7.5, m[0], edge(m[3], 1.5)), 1, turn));
/**
 * A quarter of a web, with its corner at x, y, opening down and to the right; a flip of -1 mirrors
 * it for a right-hand corner. The 0.71 is the cosine of 45 degrees, so the cross threads meet the
 * middle spoke.
 */
export const cobweb = (x, y, r, flip = 1) => at(x, y, each([0, 22, 45, 68, 90], (a) => line(`M0 0L${(r * Math.cos((a * Math.PI) / 180)).toFixed(1)} ${(r * Math.sin((a * Math.PI) / 180)).toFixed(1)}`, '#f4eef4', 1.1, 0.6))
  + each([0.35, 0.6, 0.85], (k) => line(`M${r * k} 0Q${r * k * 0.75} ${r * k * 0.3} ${r * k * 0.71} ${r * k * 0.71}Q${r * k * 0.3} ${r * k * 0.75} 0 ${r * k}`, '#f4eef4', 1, 0.55)), `${flip} 1`);
export const lampGlow = (x, y, r, colour = '#ffc468') => glow(x, y, r, colour, 0.75) + glow(x, y, r * 0.4, '#fff2c4', 0.7);
// To cut with: an ellipse cuts nothing when the pictures are baked.
export const circle = (r) => path(`M${-r} 0A${r} ${r} 0 1 0 ${r} 0A${r} ${r} 0 1 0 ${-r} 0Z`, '#000');
/**
 * The shadow comes first so that the piece covers it. half is half the width of the foot.
 */
export const grounded = (half, what, depth = half / 7) => footShadow(0, 1, half, depth) + what;

// What a room is made of: its walls and floors in each taste, its beams and windows, and the light that falls through them.
// Coordinates are those of a view 768 high; x is counted from the room's middle, and it goes on for 896 to both sides.
import { SHADE, at, between, blur, board, brass, clipped, darker, disc, down, each, edge, glow, grain, haze, honey, lighter, line, linear, lit, material, mix, oak, oval, path, polar, polygon, radial, random, rect, seed, spark, thin, times, walnut } from '../games/kit.mjs';
import { choose, circle, cobweb, door, print } from './tastes.mjs';

/**
 * FLOOR is the y where the wall ends and the floor begins, so a wall picture is 540 high and a
 * floor picture 768 - 540 = 228. write.mjs cuts both with these same numbers.
 */
export const [HALF, FLOOR, HEIGHT] = [896, 540, 768];
const EYE = 236; // where all floor boards meet
const wide = (y, h, fill, more) => rect(-HALF, y, 2 * HALF, h, 0, fill, more);
/**
 * Built once as the module loads, so wide has to stand above it. The wall painters add it last,
 * because it darkens whatever lies beneath: strongly at the ceiling, hardly at all at three
 * quarters of the height, and again towards the floor.
 */
const shaded = wide(0, FLOOR, down([0, SHADE, 0.5], [0.2, SHADE, 0.08], [0.75, SHADE, 0], [1, SHADE, 0.32]));
/**
 * Cobwebs in both upper corners (the right one mirrored by -1), then cracks, then bare patches.
 * The patches take random numbers through times9, so a call to this shifts every random number
 * drawn after it.
 */
const worn = () => cobweb(-500, 44, 120) + cobweb(500, 44, 110, -1) + each([[-60, 120], [240, 330], [-240, 300], [590, 200], [-640, 240]], ([x, y]) => line(`M${x} ${y}l14 26l-10 22l18 30l-6 26M${x + 8} ${y + 48}l-26 18`, '#4b3a44', 2.2, 0.5))
  + each([[-130, 190, 74], [330, 130, 60], [120, 420, 66], [-560, 130, 80], [700, 330, 90]], ([x, y, r]) => path(polygon(times9(r).map(([a, b]) => [x + a, y + b]), 10), '#8a6f5e', thin(0.4)));
/**
 * Nine corners, 40 degrees apart, each at 60 to 105 percent of r from the middle: a ragged round
 * patch about 0, 0.
 */
const times9 = (r) => Array.from({ length: 9 }, (_, i) => polar(r * between(0.6, 1.05), i * 40));

// Papered above, panelled below
export function paper(t) {
  // Each painter of walls and floors seeds itself with its own number, so its picture does not
  // depend on what was drawn before. One more random call in the middle changes all that follow
  // it.
  seed(3);
  // 32 stripes, 56 apart, make 1792, which is exactly twice HALF. Each fills half of its step.
  const stripes = times(32, (i) => rect(-HALF + i * 56, 0, 28, 400, 0, t.name === 'Stargazer' ? '#6a5ab8' : lighter(t.wall, 0.45), thin(0.55)));
  const border = t.name === 'Old' ? '' : wide(44, 26, t.cloth) + times(36, (i) => at(-HALF + 25 + i * 50, 57, t.motif(8, t.pale))) + wide(70, 3, t.accent);
  // 16 panels of 112 also make 1792. They are doors whose knob is sent to -9999, far outside the
  // picture, so that they show none.
  const panels = wide(400, 140, t.low[2]) + times(16, (i) => door(-HALF + i * 112 + 5, 414, 102, 112, t.low, -9999));
  // Painted from back to front. The rail from 392 to 408 hides the edge at 400 where the stripes
  // stop and the panels begin.
  return wide(0, 410, down(t.wall, lighter(t.wall, 0.12), darker(t.wall, 0.1))) + (t.name === 'Old' ? worn() : stripes + print(t, -HALF, 96, 2 * HALF, 300, 56, t.name === 'Stargazer' ? t.pale : mix(t.wall, t.cloth, 0.5))) + border + panels
    + board(-HALF, 392, 2 * HALF, 16, t.trim, 3) + board(-HALF, 524, 2 * HALF, 18, t.trim, 2) + shaded;
}
// Limewash above, glazed tiles below
export function tiled(t) {
  seed(4);
  const [size, top] = [60, 264];
  // i counts columns from the left edge and row counts down from top. The fifth row runs from 504
  // to 564, past FLOOR; the box that write.mjs gives a wall ends at 540.
  const tile = (i, row) => {
    const [x, y, colour] = [-HALF + i * size, top + row * size, mix(t.low[0], t.low[1], random() * 0.8)];
    // Each tile is 2 smaller than its step, so the darker ground shows as joints. Only tiles where
    // i + row is even carry a motif, which makes a chequered pattern.
    return rect(x + 1, y + 1, size - 2, size - 2, 4, lit(lighter(colour, 0.3), colour, darker(colour, 0.14))) + ((i + row) % 2 || t.name === 'Old' ? '' : at(x + size / 2, y + size / 2, t.motif(15, t.name === 'Stargazer' ? t.pale : t.cloth)));
  };
  // Chips cover whole tiles, so they use the same grid: [4, 1] lies at x -656, y 324. They are
  // worked out here, before the tiles are, so in the Old taste the patches take their random
  // numbers first although they are painted later.
  const chips = t.name === 'Old' ? each([[4, 1], [12, 3], [19, 0], [20, 1], [25, 2]], ([i, row]) => rect(-HALF + i * size, top + row * size, size, size, 0, '#6d5a52')) + worn() : '';
  return wide(0, 270, down(t.wall, lighter(t.wall, 0.2))) + grain(-HALF, 50, 2 * HALF, 200, t.low, 60, false) + wide(top - 8, 290, t.low[3]) + times(30, (i) => times(5, (row) => tile(i, row))) + chips
    + board(-HALF, top - 14, 2 * HALF, 14, t.trim, 3) + shaded;
}
// Boards all over
export function boarded(t) {
  seed(5);
  const m = t.name === 'Stargazer' ? material('#62509e') : t.name === 'Seafarer' ? material('#bcdcdc') : t.name === 'Old' ? t.low : material('#e9bd82');
  // Nine rows of 60 reach FLOOR exactly. Planks are 2 smaller than their place each way, and the
  // m[4] laid behind them shows as the gaps.
  const planks = times(9, (row) => {
    // Each row begins up to 200 beyond the left edge, so that the joints of neighbouring rows
    // seldom meet.
    let x = -HALF - between(0, 200);
    let all = '';
    // A plank is at least 260 wide, so x always grows and the loop ends once the row has passed
    // the right edge.
    while (x < HALF) {
      const [w, tone] = [between(260, 460), mix(m[2], m[random() < 0.5 ? 1 : 3], between(0, 0.4))];
      all += rect(x + 1, row * 60 + 1, w - 2, 58, 3, down(mix(tone, m[0], 0.35), tone, mix(tone, m[3], 0.35))) + grain(x, row * 60, w, 60, m, 5, false);
      x += w;
    }
    return all;
  });
  const stencils = t.name === 'Old' ? worn() : times(26, (i) => at(-HALF + 34 + i * 70, 448, t.motif(13, t.name === 'Stargazer' ? t.pale : t.cloth))) + wide(424, 3, t.accent) + wide(470, 3, t.accent);
  return wide(0, FLOOR, m[4]) + planks + stencils + board(-HALF, 522, 2 * HALF, 20, t.trim, 2) + shaded;
}

/**
 * Perspective for the floor: x is measured at FLOOR and spreads from the point at EYE as y goes
 * down. At FLOOR it stays as it is; at HEIGHT it grows by 532 / 304 = 1.75, so 100 becomes 175.
 */
const ray = (x, y) => (x * (y - EYE)) / (FLOOR - EYE);
/**
 * A piece of floor between two rays. a and b are measured at FLOOR, whatever top is, so pieces
 * with the same a and b line up along one board.
 */
const strip = (a, b, top, bottom) => polygon([[ray(a, top), top], [ray(b, top), top], [ray(b, bottom), bottom], [ray(a, bottom), bottom]]);
const floorShade = rect(-HALF, FLOOR, 2 * HALF, HEIGHT - FLOOR, 0, down([0, SHADE, 0.55], [0.16, SHADE, 0.12], [0.6, SHADE, 0], [1, SHADE, 0.28]));
/**
 * step is the width of a board at FLOOR. Rounding up makes the boards cover the whole width: 62
 * gives a count of 15, so 30 boards from -930 to 930, and 84 gives 22.
 */
function boards(m, step = 62) {
  const count = Math.ceil(HALF / step);
  return rect(-HALF, FLOOR, 2 * HALF, HEIGHT - FLOOR, 0, m[4]) + times(2 * count, (i) => {
    const [a, b] = [(i - count) * step + 0.8, (i - count + 1) * step - 0.8];
    // Each board is cut once, somewhere between 560 and 748. Its two parts get their own tones,
    // and the gap of 2 between them shows the dark ground.
    const joint = between(FLOOR + 20, HEIGHT - 20);
    return each([[FLOOR, joint - 1], [joint + 1, HEIGHT]], ([top, bottom]) => path(strip(a, b, top, bottom), linear([mix(m[2], m[random() < 0.5 ? 1 : 3], between(0, 0.5)), mix(m[1], m[2], between(0, 0.7))], 0, 0, 0.2, 1)))
      + times(3, () => { const x = between(a + 6, b - 6); return line(`M${ray(x, FLOOR + 4).toFixed(1)} ${FLOOR + 4}L${ray(x, HEIGHT).toFixed(1)} ${HEIGHT}`, m[3], 1.2, 0.3); });
  });
}
/**
 * Ovals laid on one another, each smaller than the last, so that of the larger ones only a rim
 * stays visible. The order is therefore the pattern: a smaller ring drawn earlier would vanish.
 */
function rug(t, x, y, rx, ry) {
  const ring = (k, fill, more = '') => oval(x, y, rx * k, ry * k, fill, more);
  // Motifs stand evenly on the oval and are flattened to lie on the floor. For a rug of 360 by 72
  // their height is 0.2 + 0.22 = 0.42 of the full one.
  const around = (k, count, r, colour) => times(count, (i) => { const [u, v] = polar(1, (i * 360) / count); return at(x + u * rx * k, y + v * ry * k, t.motif(r, colour), `1 ${ry / rx + 0.22}`); });
  return oval(x - 6, y + 7, rx * 1.03, ry * 1.06, SHADE, `${thin(0.5)} ${blur(6)}`) + ring(1, lit(lighter(t.cloth, 0.2), darker(t.cloth, 0.2)), edge(t.accent, 5)) + ring(0.86, t.pale) + ring(0.82, mix(t.cloth, t.accent, 0.35)) + around(0.69, 18, 15, t.pale) + ring(0.53, t.pale) + ring(0.49, darker(t.cloth, 0.12)) + at(x, y, t.motif(ry * 0.62, t.accent), '1.5 .5');
}
/**
 * Two dark gaps between boards and some pale spots, for the Old taste alone. The others get an
 * empty string, so flagged can add it without asking.
 */
const bare = (t) => (t.name === 'Old' ? path(strip(188, 216, 676, HEIGHT), '#2f2030') + path(strip(-250, -216, FLOOR, 596), '#3a2838') + each([[-90, 690], [260, 612], [-420, 720]], ([x, y]) => oval(x, y, 60, 9, '#d8cabc', thin(0.22))) : '');
/**
 * The shade goes over the rug as well, so that floor and rug darken together towards the wall.
 */
export const parquet = (t) => { seed(6); return boards(choose(t, t.low, honey, oak, walnut)) + (t.name === 'Old' ? bare(t) : rug(t, 30, 668, 360, 72)) + floorShade; };
export const planked = (t) => { seed(7); return boards(choose(t, t.low, oak, material('#c9b594'), material('#6b4a86')), 84) + (t.name === 'Old' ? bare(t) : rug(t, 120, 690, 250, 54)) + floorShade; };
export function flagged(t) {
  seed(8);
  const [a, b] = choose(t, ['#8b7c74', '#76685f'], ['#f2d2a0', '#cc7a56'], ['#f4efe0', '#5b93bc'], ['#a48ad8', '#5a4294']);
  // Rows deepen by 1.115 each: row 0 starts at 540, row 1 at about 575, row 5 at about 760. The
  // rays widen by the same factor from row to row, so all flags keep the same proportions.
  const y = (row) => EYE + (FLOOR - EYE) * 1.115 ** row;
  return rect(-HALF, FLOOR, 2 * HALF, HEIGHT - FLOOR, 0, darker(b, 0.5)) + times(7, (row) => times(26, (i) => {
    // 26 columns of 72 run from -936 to 936 at FLOOR. The parity of i + row picks one of the two
    // colours, as on a chessboard.
    const [x, colour] = [(i - 13) * 72, (i + row) % 2 ? a : b];
    return path(strip(x + 1, x + 71, y(row) + 1, Math.min(HEIGHT, y(row + 1) - 1)), lit(lighter(colour, 0.25), mix(colour, darker(colour, 0.3), random() * 0.5)));
  })) + bare(t) + floorShade;
}

/**
 * The number of stars also chooses the sky: 0 gives the light one, any other the violet one. Stars
 * keep to the upper 70 percent, from -h / 2 to h * 0.2.
 */
const dusk = (w, h, stars = 0) => rect(-w / 2, -h / 2, w, h, 0, stars ? down('#231a5c', '#4c348e', '#a0589a', '#f09080') : down('#8ec4e8', '#c8dcd8', '#ffe9b0', '#ffd088')) + times(stars, () => disc(between(-w / 2, w / 2), between(-h / 2, h * 0.2), between(0.8, 2.2), '#fff6dc'));
/**
 * Three hills from the farthest to the nearest, each starting lower and covering the one behind. T
 * mirrors the first curve, so a rise on one side becomes a dip on the other, and s swaps the
 * sides.
 */
const garden = (w, h, night) => each([[0.12, night ? '#553088' : '#a8c890', 1], [0.24, night ? '#40246c' : '#7fae6a', -1], [0.36, night ? '#2f1a54' : '#5c9058', 1]], ([k, colour, s]) => path(`M${-w / 2} ${h * k}Q${(-s * w) / 4} ${h * (k - 0.16)} 0 ${h * k}T${w / 2} ${h * (k - 0.04)}V${h / 2}H${-w / 2}Z`, colour));
// A window with a sill; it stands on its middle.
export const casement = (w, h) => rect(-w / 2 - 26, -h / 2 - 10, w + 52, h + 46, 8, SHADE, `${thin(0.4)} ${blur(8)}`) + clipped(rect(-w / 2, -h / 2, w, h, 4, '#000'), dusk(w, h) + garden(w, h) + haze(w * 0.2, -h * 0.2, w * 0.6, h * 0.6, '#fff6cc', 0.9))
  + line(`M0 ${-h / 2}V${h / 2}M${-w / 2} ${-h * 0.08}H${w / 2}`, oak[3], 11) + line(`M-1 ${-h / 2}V${h / 2}M${-w / 2} ${-h * 0.08 - 1}H${w / 2}`, honey[1], 6.5)
  + each([-1, 1], (s) => board(s * (w / 2 + 7) - 9, -h / 2 - 8, 18, h + 16, honey, 4)) + board(-w / 2 - 18, -h / 2 - 20, w + 36, 18, honey, 5) + board(-w / 2 - 34, h / 2 + 4, w + 68, 20, honey, 6);
/**
 * The frame is made of rings around r + 8. The widest is 20, so it reaches from r - 2 to r + 18
 * and hides the cut edge of the view.
 */
export const porthole = (r) => disc(-5, 8, r + 22, SHADE, `${thin(0.5)} ${blur(8)}`) + clipped(circle(r), dusk(2 * r, 2 * r, 60) + disc(r * 0.34, -r * 0.36, r * 0.2, '#fff2c0') + glow(r * 0.34, -r * 0.36, r * 0.7, '#ffe6a0', 0.7) + garden(2 * r, 2 * r, true))
  + line(`M0 ${-r}V${r}M${-r} 0H${r}`, oak[3], 8) + disc(0, 0, r + 8, 'none', edge(oak[3], 20)) + disc(0, 0, r + 8, 'none', edge(honey[1], 13)) + disc(0, 0, r + 12, 'none', edge(honey[0], 2.5, 0.7));
/**
 * posts holds the middle x of each post. They begin at y 30, and the ceiling beam, drawn
 * afterwards down to 44, covers their tops.
 */
export const beams = (posts) => each(posts, (x) => board(x - 20, 30, 40, FLOOR - 24, walnut, 3)) + board(-HALF, 0, 2 * HALF, 44, walnut, 0) + rect(-HALF, 44, 2 * HALF, 26, 0, down([0, SHADE, 0.5], [1, SHADE, 0]));
// The roof comes down on both sides.
export const rafters = () => each([-1, 1], (s) => {
  const slope = [[s * 330, -4], [s * (HALF + 4), -4], [s * (HALF + 4), 520]];
  // A board parallel to the slope, from and to being distances along the ceiling. The slope falls
  // 524 over 570, about 0.92, which is why the outer end rises by 0.925 for each step inwards.
  const along = (from, to) => polygon([[s * (330 + from), -4], [s * (330 + to), -4], [s * (HALF + 4), 520 - from * 0.925], [s * (HALF + 4), 520 - to * 0.925]]);
  // Ten boards of 58 make 580 and so cover the 570 of the slope. The oak beam hangs from its upper
  // end and is turned by 47.2 degrees to follow it.
  return path(polygon(slope), SHADE, `${thin(0.5)} ${blur(12)}`) + path(polygon(slope), walnut[3]) + times(10, (i) => path(along(i * 58 + 1, i * 58 + 56), lit(mix(walnut[2], walnut[1], between(0, 0.5)), walnut[3])))
    + at(s * 330, 0, board(-18, -40, 36, 830, oak, 4), 1, s * -47.2);
}) + board(-HALF, 0, 2 * HALF, 26, oak, 0);
/**
 * Four small doors serve as the panels of one large door. Three have their knob sent out of the
 * picture with -9999.
 */
export const entrance = (x) => at(x, FLOOR, rect(-96, -336, 192, 340, 6, SHADE, thin(0.4)) + board(-92, -330, 184, 332, oak, 6) + door(-76, -316, 72, 150, honey, -9999) + door(4, -316, 72, 150, honey, -9999) + door(-76, -158, 72, 154, honey, -9999) + door(4, -158, 72, 154, honey, 14) + disc(14, -160, 7, brass[1], edge(brass[4], 1.5)));

// Beams of light from a window at x, and evening in the corners
export const light = (x, y, warm = '#ffe09a') => shafts(x, y, warm) + rect(-HALF, 0, 2 * HALF, HEIGHT, 0, radial([[0, SHADE, 0], [0.52, SHADE, 0], [0.78, SHADE, 0.26], [1, SHADE, 0.66]], 0.5, 0.46, 0.66))
  + times(26, () => spark(between(-620, 620), between(90, 640), between(1.6, 3.4), '#fff2c4'));
/**
 * Each shaft is 60 wide at the window and 130 at the bottom, since its left edge moves 400 to the
 * left and its right edge only 330. It has faded to nothing at its lower end.
 */
const shafts = (x, y, warm) => each([[-70, -10], [10, 70]], ([a, b]) => path(polygon([[x + a, y - 90], [x + b, y - 90], [x + b - 330, HEIGHT - 30], [x + a - 400, HEIGHT - 30]]), linear([[0, warm, 0.4], [0.6, warm, 0.13], [1, warm, 0]], 0.9, 0, 0.2, 1), blur(12))) + haze(x, y, 330, 280, warm, 0.42);

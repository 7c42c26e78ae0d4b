// Ground of the town: smooth curves, raised hills with rock faces, streets, and the definitions they share.
import { linear, mix, multiply, path, points, random, round } from '../paint.mjs';
import { bush } from './parts.mjs';

// Catmull-Rom curve through points
export function curve(list, { closed = false, step = 10 } = {}) {
  const n = list.length;
  // A closed list wraps round. An open one repeats its end points, so the first and last segments
  // also have four points to work with.
  const at = (i) => (closed ? list[(i + n) % n] : list[Math.max(0, Math.min(n - 1, i))]);
  const out = [];
  for (let i = 0; i < (closed ? n : n - 1); i++) {
    const [a, b, c, d] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
    // The number of points follows the straight distance from b to c, with at least two: 60 apart
    // at step 10 gives 6. A segment yields its start but not its end, which the next one supplies;
    // an open curve therefore needs its last point added after the loop.
    const count = Math.max(2, Math.ceil(Math.hypot(c[0] - b[0], c[1] - b[1]) / step));
    for (let j = 0; j < count; j++) {
      const t = j / count;
      const along = (k) => 0.5 * (2 * b[k] + (c[k] - a[k]) * t + (2 * a[k] - 5 * b[k] + 4 * c[k] - d[k]) * t * t + (3 * b[k] - a[k] - 3 * c[k] + d[k]) * t * t * t);
      out.push([along(0), along(1)]);
    }
  }
  if (!closed) out.push(list[n - 1]);
  return out;
}
export const area = (list) => path(list) + 'Z';

// Raised ground: grass on top, faceted rock (or a grassy bank) of the given height towards the viewer.
// Light falls on a facet by its direction: bright to the right, dark to the left.
export function terrace(outline, height, { seed, bank = false, shadow = '#3F6A8A' }) {
  // Every random choice below draws from this one sequence, so an added, removed or reordered call
  // of next changes what is drawn after it.
  const next = random(seed);
  const edge = curve(outline, { closed: true, step: 6 });
  const n = edge.length;
  // The sign of the outline's area, which depends on the direction it runs in. With it, normal
  // points outwards whichever way the outline was listed.
  const turn = Math.sign(edge.reduce((sum, a, i) => sum + a[0] * edge[(i + 1) % n][1] - edge[(i + 1) % n][0] * a[1], 0));
  const normal = (i) => {
    const [a, b] = [edge[(i - 3 + n) % n], edge[(i + 3) % n]];
    const [x, y] = [(b[1] - a[1]) * turn, -(b[0] - a[0]) * turn];
    const length = Math.hypot(x, y) || 1;
    return [x / length, y / length];
  };
  let text = `<path d="${area(edge.map(([x, y]) => [x - height * 0.55, y + height * 0.95]))}" fill="${shadow}" opacity="0.30" filter="url(#blur8)"/>`;
  const knots = [];
  // Knots split the edge into facets: even steps of 3 on a bank, uneven steps of 4 to 10 on rock.
  for (let i = 0; i < n; i += bank ? 3 : Math.round(4 + next() * 6)) knots.push(i);
  const seen = knots.map((i, k) => {
    const j = knots[(k + 1) % knots.length];
    // The last facet runs back to the first knot, so j is raised by n before halving: with n =
    // 100, the facet from 96 to 0 has its middle at 98, not at 48.
    const middle = normal(Math.round((i + (j > i ? j : j + n)) / 2) % n);
    // A facet that faces away becomes false instead of being dropped, so that k still matches
    // knots and jitter.
    return middle[1] >= -0.12 && { from: edge[i], to: edge[j], fromNormal: normal(i), toNormal: normal(j), middle };
  });

  // One band of facets between two offsets [outwards, down]
  const tier = (upper, lower, ragged) => {
    // One offset for each knot, not for each facet: two neighbours use the same entry for the
    // lower corner they share, so no gap opens between them. The vertical part runs from -0.3 to
    // 0.7 of ragged, mostly downwards.
    const jitter = knots.map(() => [(next() - 0.5) * ragged, (next() - 0.3) * ragged]);
    seen.forEach((facet, k) => {
      if (!facet) return;
      const { from, to, fromNormal, toNormal, middle } = facet;
      // A middle[0] of 0.5 gives 0.76; one of -1 gives -0.14, which is cut to 0. Rock adds up to
      // 0.13 either way, so that neighbours differ.
      const light = Math.max(0, Math.min(1, 0.46 + 0.6 * middle[0] + (bank ? 0 : (next() - 0.5) * 0.26)));
      const colour = bank ? mix('#5B9C58', '#C9E07A', light) : mix(multiply('#E6BE98', [0.64, 0.5, 0.68]), mix('#E6BE98', '#FFEFC8', 0.55), light);
      // The outward offset counts half in y because the ground is seen foreshortened; down is a
      // height and counts in full.
      const corner = (p, direction, [out, down], [dx, dy] = [0, 0]) => [p[0] + direction[0] * out + dx, p[1] + direction[1] * out * 0.5 + down + dy];
      const a = corner(from, fromNormal, upper);
      const b = corner(to, toNormal, upper);
      const c = corner(to, toNormal, lower, jitter[(k + 1) % knots.length]);
      const d = corner(from, fromNormal, lower, jitter[k]);
      const fill = linear(0, a[1], 0, d[1], [[0, mix(colour, '#FFFFFF', 0.16)], [0.45, colour], [1, multiply(colour, bank ? [0.86, 0.92, 0.98] : [0.8, 0.74, 0.92])]]);
      text += `<polygon points="${points([a, b, c, d])}" fill="${fill}" stroke="${fill}" stroke-width="1.6" stroke-linejoin="round"/>`;
      // Leaves this facet only, not the tier: a bank stays smooth.
      if (bank) return;
      // split the facet: a bright piece at the upper right, a dark one at the lower left
      const between = (p, q, t) => [p[0] + (q[0] - p[0]) * t, p[1] + (q[1] - p[1]) * t];
      const t = 0.25 + next() * 0.5;
      const v = 0.35 + next() * 0.3;
      // top and bottom lie towards opposite ends of their edges: t = 0.25 puts top a quarter of
      // the way from a to b, and bottom three quarters of the way from d to c.
      const [top, bottom, right, left] = [between(a, b, t), between(d, c, 1 - t), between(b, c, v), between(a, d, v)];
      const piece = (list, tint, opacity) => `<polygon points="${points(list)}" fill="${tint}" opacity="${opacity}" stroke="${tint}" stroke-width="1" stroke-linejoin="round"/>`;
      text += piece([top, b, right], mix(colour, '#FFF6DC', 0.42), 0.55) + piece([left, bottom, d], multiply(colour, [0.74, 0.64, 0.82]), 0.5);
      if (next() < 0.5) text += `<polygon points="${points([bottom, c, right])}" fill="${mix(colour, '#FFF6DC', 0.25)}" opacity="0.35"/>`;
    });
  };
  if (bank) tier([0, 0], [height, height], 0);
  else {
    // Order matters: lower rock, then the grass ledge, then the upper rock. The upper tier ends 4
    // outwards and covers the back of the ledge, which reaches 12 outwards and in turn covers the
    // top of the lower tier at 11.
    tier([11, height * 0.56], [17, height], 7);
    for (const facet of seen) {
      if (!facet) continue;
      const { from, to, fromNormal, toNormal } = facet;
      const ledge = [[from[0], from[1] + height * 0.5], [to[0], to[1] + height * 0.5], [to[0] + toNormal[0] * 12, to[1] + toNormal[1] * 6 + height * 0.575], [from[0] + fromNormal[0] * 12, from[1] + fromNormal[1] * 6 + height * 0.575]];
      text += `<polygon points="${points(ledge)}" fill="#A9C765" stroke="#A9C765" stroke-width="3" stroke-linejoin="round"/>`;
    }
    tier([0, 0], [4, height * 0.56], 4);
    // bushes and vines break the rock
    for (const i of knots) {
      const [nx, ny] = normal(i);
      // Plants grow only where the edge faces the viewer; elsewhere the grass top would cover them
      // or they would stand behind it.
      if (ny < 0.1) continue;
      const [x, y] = edge[i];
      const green = ['#6DB34E', '#84C455', '#559F5C'][Math.floor(next() * 3)];
      if (next() < 0.34 && height > 50) text += bush(x + nx * 8, y + ny * 5 + height * 0.56, 7 + next() * 5, green, next() < 0.3 ? '#FFD34D' : null);
      if (next() < 0.42) text += bush(x + nx * 20, y + ny * 12 + height + 3, 8 + next() * 7, green, next() < 0.35 ? ['#FF8FB0', '#FFFFFF'][Math.floor(next() * 2)] : null);
      if (next() < 0.3) {
        const length = height * (0.16 + next() * 0.26);
        text += `<path d="M${round(x)} ${round(y + 2)}q${round(4 - next() * 8)} ${round(length * 0.5)} 0 ${round(length)}" stroke="#5FA24E" stroke-width="5" fill="none" stroke-linecap="round"/><path d="M${round(x + 6)} ${round(y + 2)}q${round(4 - next() * 8)} ${round(length * 0.3)} 0 ${round(length * 0.6)}" stroke="#86C258" stroke-width="4" fill="none" stroke-linecap="round"/>`;
      }
    }
    // grass hangs over the edge
    for (let i = 0; i < n; i += 2) {
      const [nx, ny] = normal(i);
      if (ny < 0.02) continue;
      const r = 5 + next() * 5;
      text += `<ellipse cx="${round(edge[i][0])}" cy="${round(edge[i][1] + 1)}" rx="${round(r)}" ry="${round(r * 0.95)}" fill="${mix('#6FAE4E', '#B9D665', Math.max(0, Math.min(1, 0.5 + 0.5 * nx)))}"/>`;
    }
  }
  // The top follows the rock and the tufts, so that it hides their upper seams. Its fill needs the
  // gradient grassHill from SURFACES in the same drawing.
  text += `<path d="${area(edge)}" fill="url(#grassHill)"/>`;
  // pale line along the front edge
  const start = edge.findIndex((_, i) => normal(i)[1] < 0 && normal((i + 1) % n)[1] >= 0) + 1;
  // Runs are collected from start, where the edge turns towards the viewer, so that the front is
  // not cut in two where the list happens to begin. If there is no such point, findIndex gives -1
  // and start is 0.
  let run = [];
  // One pass more than there are points: i = n adds nothing and only draws the run that is still
  // open.
  for (let i = 0; i <= n; i++) {
    const j = (start + i) % n;
    if (i < n && normal(j)[1] > 0.05) run.push([edge[j][0], edge[j][1] - 1]);
    else {
      if (run.length > 2) text += `<path d="${path(run)}" fill="none" stroke="#F2F8B0" stroke-width="3.4" opacity="0.6" stroke-linecap="round"/>`;
      run = [];
    }
  }
  return text;
}

// Streets lie in ground space: y is doubled, and all is drawn under scale(1 .5), so that widths foreshorten.
export const onGround = ([x, y]) => [x, y * 2];
// The layers of one street, lowest first; streets are drawn layer by layer, so that they join.
export function street(list, width) {
  // y is doubled before the curve is made, so step and all widths count in ground units.
  const d = path(curve(list.map(onGround), { step: 16 }));
  const layer = (colour, w, opacity = 1, more = '') => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round" opacity="${opacity}" ${more}/>`;
  return [
    layer('#3E7A4A', width + 20, 0.28),
    layer('#8C6A54', width + 11, 1, 'transform="translate(0 7)"'),
    layer('#F6E2BC', width + 11),
    layer('#C79E78', width + 3),
    layer('#EAD0A4', width),
    layer('#FFF6DA', width * 0.5, 0.12),
  ];
}
// A paved square turned by 45°, seen as a diamond
export function square(x, y, half) {
  // half is measured to the sides, before the turn; half 100 with grow 10 gives a rect 220 wide
  // around x, y * 2. Its corners would reach about 1.41 times as far without the rounding.
  const diamond = (grow, fill, more = '') => `<rect x="${x - half - grow}" y="${y * 2 - half - grow}" width="${2 * (half + grow)}" height="${2 * (half + grow)}" rx="46" transform="rotate(45 ${x} ${y * 2})" fill="${fill}" ${more}/>`;
  return diamond(20, '#3E7A4A', 'opacity="0.28"') + `<g transform="translate(0 8)">${diamond(10, '#8C6A54')}</g>` + diamond(10, '#F6E2BC') + diamond(2, '#C79E78') + diamond(0, '#EDD4A8');
}

// ---- cobbles: rounded stones in rows that run at 45° ----
// A region in ground space: its outline for the clip, and whether a point lies in it, give or take a margin
export function streetRegion(list, width) {
  const middle = curve(list.map(onGround), { step: 16 });
  // One unit less on each side than the street's own surface, so that the cobbles keep off its
  // border.
  const half = width / 2 - 1;
  const side = (sign) =>
    middle.map(([x, y], i) => {
      const [a, b] = [middle[Math.max(0, i - 1)], middle[Math.min(middle.length - 1, i + 1)]];
      // The direction at a point comes from its two neighbours, or at an end from the only one
      // there is. Division by their distance makes the sideways offset exactly half.
      const out = (sign * half) / Math.hypot(b[0] - a[0], b[1] - a[1]);
      return [x - (b[1] - a[1]) * out, y + (b[0] - a[0]) * out];
    });
  const ends = [middle[0], middle.at(-1)].map(([x, y]) => `<circle cx="${round(x)}" cy="${round(y)}" r="${half}"/>`);
  // One side forwards and the other backwards make a single closed band; the circles add round
  // ends like those of the strokes in street.
  return {
    outline: `<path d="${area([...side(1), ...side(-1).reverse()])}"/>${ends.join('')}`,
    // Measures to the sample points of the curve, not to the lines between them; they lie about 16
    // or less apart.
    has: (x, y, margin) => middle.some(([a, b]) => (x - a) ** 2 + (y - b) ** 2 < (half + margin) ** 2),
  };
}
export const squareRegion = (x, y, half) => ({
  outline: `<rect x="${x - half}" y="${y * 2 - half}" width="${2 * half}" height="${2 * half}" rx="46" transform="rotate(45 ${x} ${y * 2})"/>`,
  // 1.42 is about the root of 2: a square of half side 100, turned by 45°, has its corners 141
  // from the middle. The rounded corners are left to the clip.
  has: (a, b, margin) => Math.abs(a - x) + Math.abs(b - y * 2) < (half + margin) * 1.42,
});
const CREAMS = ['#FFF6DC', '#E9C99A', '#F7DFB4', '#D9B48C', '#FFF0CE', '#E3C3A6'];
/**
 * Counts the calls of cobbles, so that each paving gets a clip id of its own: paved1, paved2 and
 * so on.
 */
let regions = 0;
export function cobbles(list) {
  // The seed is fixed, so the tile has the same colours in each call.
  const next = random(11);
  // The widths add up to 72, and each row uses all five of them, starting one later than the row
  // before. Six rows of 12 also make 72, so the tile repeats without gaps; a change here must keep
  // to the step of 72 below.
  const widths = [14, 12, 16, 13, 17];
  const tile = [];
  for (let row = 0; row < 6; row++) {
    let u = row % 2 ? -7 : 0;
    for (let k = 0; k < 5; k++) {
      const width = widths[(row + k) % 5];
      tile.push({ u, v: row * 12, width, colour: Math.floor(next() * 6) });
      u += width;
    }
  }
  const stones = CREAMS.map(() => '');
  // Turns u, v by 45° into ground space, where the regions are defined. It must agree with the
  // rotate(45) of the drawn group.
  const inside = (u, v, margin) => list.some((region) => region.has((u - v) * Math.SQRT1_2, (u + v) * Math.SQRT1_2, margin));
  for (let i = 0; i < 66; i++)
    for (let j = -30; j < 37; j++) {
      // A quick test for the whole tile. The middles of its stones lie less than 48 from the
      // tile's middle, and their own test allows 9 more, so a margin of 60 loses none.
      if (!inside(i * 72 + 36, j * 72 + 36, 60)) continue;
      for (const { u, v, width, colour } of tile) {
        // A stone 14 wide gets a core of 5.4, which the stroke widens to 12.2, so joints of 1.8
        // remain. The rows come out alike: 3.4 + 6.8 = 10.2 of 12.
        const [x, y] = [i * 72 + u, j * 72 + v];
        // drawn as their core, with a stroke of 6.8 that rounds the corners
        if (inside(x + width / 2, y + 6, 9)) stones[colour] += `M${round(x + 4.3)} ${round(y + 4.3)}h${round(width - 8.6)}v3.4h${round(8.6 - width)}z`;
      }
    }
  const id = `paved${++regions}`;
  const paths = stones.map((d, i) => `<path d="${d}" fill="${CREAMS[i]}" stroke="${CREAMS[i]}"/>`).join('');
  // The clip belongs to the outer group, since its outlines are in ground space; on the inner
  // group it would be turned along with the stones.
  return `<clipPath id="${id}">${list.map((region) => region.outline).join('')}</clipPath><g clip-path="url(#${id})"><g transform="rotate(45)" opacity="0.62" stroke-width="6.8" stroke-linejoin="round">${paths}</g></g>`;
}

// Colour matrices: rows red, green, blue of [red, green, blue, alpha, constant]
export const TINTS = {
  autumn: [1.15, 0.55, 0, 0, 0.02, 0.12, 0.72, 0, 0, 0, 0, 0.1, 0.55, 0, 0],
  blossom: [0.55, 0.75, 0, 0, 0.12, 0.35, 0.38, 0.1, 0, 0.08, 0.5, 0.35, 0.3, 0, 0.16],
  fresh: [1.1, 0.22, 0, 0, 0, 0.05, 1.04, 0, 0, 0.02, 0, 0, 0.72, 0, 0],
  deep: [0.72, 0, 0, 0, 0, 0.02, 0.8, 0.08, 0, 0, 0.05, 0.12, 0.95, 0, 0.04],
  gold: [0.36, 0.66, 0.18, 0, 0.35, 0.375, 0.69, 0.19, 0, 0.1, 0.15, 0.275, 0.075, 0, -0.02],
  mist: [0.44, 0.16, 0.06, 0, 0.3, 0.18, 0.38, 0.08, 0, 0.28, 0.14, 0.18, 0.36, 0, 0.38],
};
/**
 * The margin enlarges the filter's area, which would otherwise cut the blur off: margin 30 gives x
 * -30% and width 160%.
 */
const blur = (deviation, margin) => `<filter id="blur${deviation}" x="-${margin}%" y="-${margin}%" width="${100 + 2 * margin}%" height="${100 + 2 * margin}%"><feGaussianBlur stdDeviation="${deviation}"/></filter>`;
/**
 * Without more, the four numbers are fractions of the painted shape's box. The sea passes
 * userSpaceOnUse, so its numbers are coordinates of the drawing.
 */
const fade = (id, [x1, y1, x2, y2], stops, more = '') =>
  `<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}" ${more}>${stops.map(([offset, colour]) => `<stop offset="${offset}" stop-color="${colour}"/>`).join('')}</linearGradient>`;

/**
 * The ids follow from the first number. terrace refers to blur8 by name, so this text must be part
 * of the drawing that holds the hill.
 */
export const BLURS = blur(2, 10) + blur(4, 20) + blur(8, 30) + blur(14, 40) + blur(40, 60);
export const SURFACES =
  fade('grass', [0, 1, 1, 0], [[0, '#74B356'], [0.5, '#9CCB5E'], [1, '#C3DC6C']]) +
  fade('grassHill', [0, 1, 1, 0], [[0, '#86BE55'], [1, '#C4DC6E']]) +
  fade('earth', [0, 0, 1, 0], [[0, '#9A6A4E'], [1, '#C8935E']]) +
  fade('quayWall', [0, 0, 1, 0], [[0, '#C9A690'], [1, '#E3C2A4']]) +
  fade('sea', [900, 570, 2600, 1870], [[0, '#5CCBD4'], [0.5, '#3FB0CC'], [1, '#2C7FBC']], 'gradientUnits="userSpaceOnUse"');

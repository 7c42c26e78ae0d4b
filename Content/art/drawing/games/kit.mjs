// The brushes of the fair. Each returns SVG text; y points down, the light comes from the upper right.

// ---- repeatable chance ----
let state = 7;
/**
 * Restarts the one sequence that the importing modules share. An extra or missing draw shifts
 * those after it, so grain, bubbles and tiles drawn later change too.
 */
export const seed = (value) => void (state = value);
/**
 * A linear congruential generator, from 0 up to but not including 1. The product stays below 2^53
 * (4294967295 * 1664525 is about 7.1e15), so it is exact before `>>> 0` wraps it to 32 bits. The
 * first state, 7, leads to 1025555898, or about 0.239.
 */
export const random = () => (state = (state * 1664525 + 1013904223) >>> 0) / 4294967296;
export const between = (a, b) => a + (b - a) * random();

// ---- colours; a material is [highlight, light, mid, dark, deep] ----
export const SHADE = '#2b1740'; // every shadow leans to plum, never black
const MATERIALS = {
  honey: ['#ffd79a', '#e8a765', '#c98049', '#95553a', '#5b3036'],
  oak: ['#f2bd80', '#cf8a55', '#a9663f', '#774336', '#472735'],
  walnut: ['#c98d68', '#9b6048', '#77463c', '#522f37', '#321d31'],
  teal: ['#a9d3c4', '#6fa79d', '#4c8583', '#33616b', '#223f53'],
  plum: ['#b58cb4', '#85608f', '#644775', '#48315e', '#2e1f45'],
  brass: ['#fff0b0', '#f6c65a', '#d9962f', '#9c5d2c', '#5e3431'],
  red: ['#ff9b84', '#e25a54', '#b93b4b', '#862a45', '#541d3a'],
  cream: ['#fff6df', '#f6e1ba', '#dfbd93', '#b18a78', '#7a5a66'],
  iron: ['#b9bfd6', '#7f86a6', '#585c80', '#3c3b5e', '#262442'],
  blue: ['#a8c9f0', '#6d98d6', '#4a6fb3', '#344d8b', '#242f61'],
  copper: ['#ffd9b0', '#e09a6a', '#b3674b', '#7a3f40', '#4a2638'],
};
/**
 * Needs '#' and six digits: '#fff' would give NaN for the last channel, and a gradient reference
 * such as GILT can't be mixed either.
 */
const channels = (colour) => [1, 3, 5].map((i) => parseInt(colour.slice(i, i + 2), 16));
/**
 * `t` runs from 0, which gives `a`, to 1, which gives `b`; beyond that a channel may leave 0 to
 * 255 and spoil the hex text. Half way from '#000000' to '#ffffff' is 127.5, rounded to 128:
 * '#808080'.
 */
export const mix = (a, b, t) => {
  const to = channels(b);
  return '#' + channels(a).map((v, i) => Math.round(v + (to[i] - v) * t).toString(16).padStart(2, '0')).join('');
};
export const { honey, oak, walnut, teal, plum, brass, red, cream, iron, blue, copper } = MATERIALS;
export const lighter = (colour, t) => mix(colour, '#fff6dc', t);
export const darker = (colour, t) => mix(colour, '#2b1048', t);
/**
 * Puts `colour` in the middle of the five shades that `upright`, `lying`, `globe` and `board` pick
 * by index.
 */
export const material = (colour) => [lighter(colour, 0.6), lighter(colour, 0.22), colour, darker(colour, 0.35), darker(colour, 0.68)];
/**
 * `draw` also gets the share of the way, 0 for the first and 1 for the last; the test avoids 0 / 0
 * when there is just one. A count of 0 gives an empty string.
 */
export const times = (count, draw) => Array.from({ length: count }, (_, i) => draw(i, count > 1 ? i / (count - 1) : 0)).join('');
export const each = (list, draw) => list.map(draw).join('');
export const both = (draw) => draw(-1) + draw(1);
export const corners = (draw) => both((x) => both((y) => draw(x, y)));
export const round = (n) => Math.round(n * 10) / 10;
const pair = ([x, y]) => `${round(x)} ${round(y)}`;
/**
 * With a radius, a corner becomes a curve that starts and ends on the two edges beside it, with
 * the corner itself as control point. The indices wrap round, so the first and last points are
 * neighbours.
 */
export function polygon(points, radius = 0) {
  if (!radius) return `M${points.map(pair).join('L')}Z`;
  const n = points.length;
  const corner = points.map((p, i) => {
    const [a, b] = [points[(i + n - 1) % n], points[(i + 1) % n]];
    const [toA, toB] = [Math.hypot(a[0] - p[0], a[1] - p[1]), Math.hypot(b[0] - p[0], b[1] - p[1])];
    // Less than half of the shorter edge, so that the curves at its two ends can't meet: a radius
    // of 8 on a square with sides of 10 becomes 4.9. A doubled point gives a length and an r of 0,
    // and `length || 1` below then keeps NaN out of the path.
    const r = Math.min(radius, toA / 2.05, toB / 2.05);
    const towards = (q, length) => [p[0] + ((q[0] - p[0]) * r) / (length || 1), p[1] + ((q[1] - p[1]) * r) / (length || 1)];
    return `${i ? 'L' : 'M'}${pair(towards(a, toA))}Q${pair(p)} ${pair(towards(b, toB))}`;
  });
  return corner.join('') + 'Z';
}
/**
 * Degrees run clockwise, since y points down: 0 is right, 90 down, -90 up. In a template the pair
 * prints as `x,y`, which path data accepts as a point.
 */
export const polar = (r, degrees) => [round(r * Math.cos((degrees * Math.PI) / 180)), round(r * Math.sin((degrees * Math.PI) / 180))];

// ---- definitions are kept once; a file takes those that it names ----
const ids = new Map();
/**
 * Remembers the definition and returns a reference to it; the same tag, attributes and content
 * give the same id. The key is the text that `svg` prints right after the id, so its form must fit
 * there.
 */
export function define(tag, attributes, content) {
  const key = `${attributes}>${content}</${tag}>`;
  if (!ids.has(key)) ids.set(key, [`g${ids.size}`, tag]);
  return `url(#${ids.get(key)[0]})`;
}
export function svg([x, y, w, h], body) {
  // Ids are gathered from the body and not from inside definitions, so a clip's shape mustn't
  // itself refer to a gradient. `match` gives null when it finds none, and a Set made from null is
  // empty.
  const used = new Set(body.match(/(?<=url\(#)g\d+/g));
  const definitions = each([...ids], ([key, [id, tag]]) => (used.has(id) ? `<${tag} id="${id}" ${key}` : ''));
  // Counted anew in each file: a change in one drawing leaves the others as they are.
  const numbers = new Map();
  // References and ids are renamed together, by first appearance. `numbers.size` is read before
  // `set` adds the entry, so the count starts at d0.
  const numbered = `<defs>${definitions}</defs>${body}`.replace(/(?<=url\(#|id=")g\d+/g, (id) => numbers.get(id) ?? numbers.set(id, `d${numbers.size}`).get(id));
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="${x} ${y} ${w} ${h}">${numbered}</svg>`;
}
// A sprite is drawn around 0, 0; `room` is what shadows and glows need on every side.
export const sprite = (width, height, room, body) => ({ width, height, room, body });
/**
 * The drawing is scaled first, then turned, then moved. `scale` goes in as text, unrounded, so '-1
 * 1' mirrors and '2.1 1' stretches. A sprite is taken by its body, a string as it is.
 */
export const at = (x, y, what, scale = 1, turn = 0) => `<g transform="translate(${round(x)} ${round(y)}) rotate(${round(turn)}) scale(${scale})">${what.body ?? what}</g>`;
export const group = (attributes, what) => `<g ${attributes}>${what.body ?? what}</g>`;
export const faded = (opacity, what) => group(`opacity="${opacity}"`, what);

// ---- gradients; a stop is a colour (evenly spread) or [offset, colour, opacity] ----
const stops = (list) => each(list, (stop, i) => {
  // Bare colours are placed by index: three give 0, 0.5 and 1. A lone one would divide 0 by 0, so
  // a list needs two or more, or offsets.
  const [offset, colour, opacity = 1] = Array.isArray(stop) ? stop : [i / (list.length - 1), stop];
  return `<stop offset="${+offset.toFixed(3)}" stop-color="${colour}" stop-opacity="${opacity}"/>`;
});
/**
 * Without `inUnits` the ends are shares of the shape's own box, so a perfectly straight line,
 * whose box has no area, gets no paint from it.
 */
export const linear = (list, x1, y1, x2, y2, inUnits) => define('linearGradient', `${inUnits ? 'gradientUnits="userSpaceOnUse" ' : ''}x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"`, stops(list));
export const radial = (list, x = 0.5, y = 0.5, r = 0.5) => define('radialGradient', `cx="${x}" cy="${y}" r="${r}"`, stops(list));
export const down = (...list) => linear(list, 0, 0, 0, 1);
export const across = (...list) => linear(list, 0, 0, 1, 0);
export const lit = (...list) => linear(list, 0.75, 0, 0.25, 1);
export const GILT = lit([0, '#fff3bc'], [0.28, '#ffcf5c'], [0.62, '#e59a2b'], [1, '#a8611a']);
export const GILT_EDGE = '#7a3f14';
/**
 * Reads as a standing cylinder: the brightest shade is at 0.74, right of the middle and towards
 * the light. `lying` has it at 0.2, near the top.
 */
export const upright = (m) => across([0, m[4]], [0.22, m[3]], [0.52, m[2]], [0.74, m[0]], [0.86, m[1]], [1, m[3]]);
export const lying = (m) => down([0, m[2]], [0.2, m[0]], [0.42, m[1]], [0.75, m[3]], [1, m[4]]);
export const globe = (m) => radial([[0, m[0]], [0.3, m[1]], [0.6, m[2]], [0.88, m[3]], [1, m[4]]], 0.64, 0.3, 0.82);

// ---- shapes ----
export const edge = (colour, width, opacity = 1) => `stroke="${colour}" stroke-width="${width}" stroke-opacity="${opacity}" stroke-linejoin="round"`;
export const thin = (opacity) => `fill-opacity="${opacity}"`;
export const path = (d, fill, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`;
export const rect = (x, y, w, h, r, fill, more = '') => `<rect x="${round(x)}" y="${round(y)}" width="${round(w)}" height="${round(h)}" rx="${r}" fill="${fill}" ${more}/>`;
export const plate = (w, h, r, fill, more = '') => rect(-w / 2, -h / 2, w, h, r, fill, more);
export const oval = (x, y, rx, ry, fill, more = '') => `<ellipse cx="${round(x)}" cy="${round(y)}" rx="${round(rx)}" ry="${round(ry)}" fill="${fill}" ${more}/>`;
export const disc = (x, y, r, fill, more = '') => oval(x, y, r, r, fill, more);
export const line = (d, colour, width, opacity = 1, more = '') => path(d, 'none', `${edge(colour, width, opacity)} stroke-linecap="round" ${more}`);
export const dashes = (on, off) => `stroke-dasharray="${on} ${off}"`;
export const star = (r, tips = 5, inner = 0.48, soft = r / 8) => polygon(Array.from({ length: tips * 2 }, (_, i) => polar(i % 2 ? r * inner : r, -90 + (i * 180) / tips)), soft);
const clips = new Map();
/**
 * The shape is also kept under the exact attribute text, by which `silhouette` finds it again.
 */
export const clipped = (shape, what) => {
  const clip = `clip-path="${define('clipPath', '', shape)}"`;
  clips.set(clip, shape);
  return group(clip, what);
};
// The same with the clips' shapes in place of what they cut.
const silhouette = (text) => {
  // From the first clipped group on, opening and closing group tags are counted until that group
  // ends. The whole stretch, nested clips included, gives way to its clip shape, and the search
  // goes on behind it. This relies on `group` writing the clip attribute right after the tag's
  // name.
  const from = text.indexOf('<g clip-path=');
  if (from < 0) return text;
  let [end, depth] = [from, 0];
  do {
    const tag = /<(\/?)g[ >]/g;
    tag.lastIndex = end;
    depth += tag.exec(text)[1] ? -1 : 1;
    end = tag.lastIndex;
  } while (depth > 0);
  return text.slice(0, from) + clips.get(/clip-path="[^"]*"/.exec(text.slice(from))[0]) + silhouette(text.slice(end));
};
export const around = (count, what) => times(count, (i) => at(0, 0, what, 1, (i * 360) / count));

// ---- light and shade ----
const filter = (content, reach = 60) => `filter="${define('filter', `x="-${reach}%" y="-${reach}%" width="${100 + 2 * reach}%" height="${100 + 2 * reach}%" color-interpolation-filters="sRGB"`, content)}"`;
/**
 * `reach` is how far the filter's area extends, in percent of the shape's box; what blurs past it
 * is cut off. The box leaves out the stroke, so a small shape with a broad stroke needs more.
 */
export const blur = (sigma, reach) => filter(`<feGaussianBlur stdDeviation="${sigma}"/>`, reach);
/**
 * The shadow goes half as far left as down, away from the light: a `dy` of 4 gives -2 across.
 */
export const dropped = (what, dy = 4, sigma = 3, opacity = 0.55) => {
  const text = what.body ?? what;
  const drop = (content) => group(filter(`<feDropShadow dx="${-dy / 2}" dy="${dy}" stdDeviation="${sigma}" flood-color="#1e0f2a" flood-opacity="${opacity}"/>`, 40), content);
  // Inside a filter nothing is clipped: there lies only what casts the shadow, and the thing itself over it.
  return text.includes('<g clip-path=') ? drop(silhouette(text)) + text : drop(text);
};
export const shadow = (w, h, r, dy, sigma, opacity = 0.55) => at(-dy / 2, dy, plate(w, h, r, '#1e0f2a', `${thin(opacity)} ${blur(sigma)}`));
export const blend = (mode) => `style="mix-blend-mode:${mode}"`;
export const haze = (x, y, rx, ry, colour, opacity, more = '') => oval(x, y, rx, ry, radial([[0, colour, opacity], [0.25, colour, opacity * 0.62], [0.55, colour, opacity * 0.22], [1, colour, 0]]), more);
export const glow = (x, y, r, colour, opacity) => haze(x, y, r, r, colour, opacity, blend('screen'));
export const footShadow = (x, y, rx, ry = rx / 4.5) => oval(x - rx / 8, y, rx, ry, radial([[0, SHADE, 0.75], [0.55, SHADE, 0.45], [1, SHADE, 0]]));
// What lies sunk into a surface has shade under its upper and right rim.
export const sunk = (w, h, r, depth, opacity = 0.6) => clipped(plate(w, h, r, '#000'), at(-depth / 3, depth / 2, plate(w + depth, h + depth, r, 'none', `${edge('#1e0f2a', depth * 2, opacity)} ${blur(depth / 2, 20)}`)));
export const aura = (w, h, r, colour, width = 8) => plate(w, h, r, 'none', `${edge(colour, width * 1.4)} ${blur(width * 0.7)}`);
export const spark = (x, y, r, colour = '#fff6d0') => haze(x, y, r * 1.3, r * 1.3, '#ffd66a', 0.8) + at(x, y, path('M0-10Q1.2-1.2 10 0Q1.2 1.2 0 10Q-1.2 1.2-10 0Q-1.2-1.2 0-10Z', colour), r / 10);
// Sparks stand around a thing, never on it.
export const sparks = (x, y, rx, ry, count, size = 10) => times(count, (i) => {
  const [u, v] = polar(between(1, 1.25), ((i + between(0, 0.7)) * 360) / count);
  return spark(x + u * rx, y + v * ry, size * between(0.4, 1));
});

// ---- pictures of the package ----
export const picture = (code, x, y, size) => `<image href="fluent:${code}" x="${round(x - size / 2)}" y="${round(y - size / 2)}" width="${size}" height="${size}"/>`;
/**
 * `y` is where the thing stands, not its middle. At 650 with a size of 104 the picture is centred
 * at 604.2, and its box ends 6.2 below the foot line.
 */
export const stand = (code, x, y, size) => footShadow(x, y - 2, size * 0.48) + dropped(picture(code, x, y - size * 0.44, size), 3, 4, 0.4);
/**
 * Turned before the shadow is added, so the shadow's direction doesn't follow `turn`.
 */
export const lie = (code, x, y, size, turn = 0) => dropped(at(x, y, picture(code, 0, 0, size), 1, turn), 5, 3, 0.6);

// ---- wood, brass, cloth ----
export const grain = (x, y, w, h, m, count, vertical = h > w) => times(count, (i) => {
  const [long, wide] = vertical ? [h, w] : [w, h];
  // A streak starts at 0.55 of the length at most and runs at most 0.42 further, so it stays on
  // the wood. It takes six random draws in all.
  const [from, side, bend] = [between(0.03, 0.55) * long, between(0.14, 0.86) * wide, between(-1, 1) * Math.min(4, wide / 10)];
  const length = between(0.2, 0.42) * long;
  const p = (a, b) => (vertical ? `${round(x + b)} ${round(y + a)}` : `${round(x + a)} ${round(y + b)}`);
  return line(`M${p(from, side)}Q${p(from + length / 4, side + bend)} ${p(from + length / 2, side)}T${p(from + length, side)}`, i % 3 ? m[4] : m[0], round(between(0.8, 1.7)), round(between(0.1, 0.28)));
});
export const board = (x, y, w, h, m, r = 4) => rect(x, y, w, h, r, h > w ? across(m[3], m[2], m[1]) : down(m[1], m[2], m[3])) + grain(x, y, w, h, m, 4 + Math.round((w * h) / 2500))
  + line(`M${x + r} ${y + 1.2}H${x + w - r}`, m[0], 2, 0.65) + line(`M${x + r} ${y + h - 1}H${x + w - r}`, m[4], 2, 0.5);
export const planks = (x, y, w, h, count, m) => rect(x, y, w, h, 0, m[4]) + times(count, (i) => {
  // The dark ground shows in gaps of 2 between planks: 1146 / 22 is a step of 52.1, and 50.1 of it
  // is wood.
  const [left, tone] = [x + (w / count) * i + 1, mix(m[2], m[random() < 0.5 ? 1 : 3], between(0, 0.45))];
  return rect(left, y, w / count - 2, h, 3, across(mix(tone, m[3], 0.4), tone, mix(tone, m[1], 0.25))) + grain(left, y, w / count, h, m, 9, true);
});
export const stud = (x, y, r, m = brass) => disc(x - r / 5, y + r / 3, r * 1.1, SHADE, thin(0.4)) + disc(x, y, r, globe(m));
export const bulb = (x, y, r = 6, colour = '#ffc860') => haze(x, y, r * 4, r * 4, colour, 0.7) + disc(x, y, r * 1.25, brass[3]) + disc(x, y, r, radial(['#ffffff', '#fff6cc', colour]));
// A mitred frame around an opening of w x h
export function moulding(w, h, width, m) {
  const [x, y, X, Y] = [w / 2, h / 2, w / 2 + width, h / 2 + width];
  const profile = [[0, m[3]], [0.1, m[0]], [0.24, m[1]], [0.36, m[3]], [0.5, m[2]], [0.72, m[1]], [0.84, m[0]], [0.92, m[2]], [1, m[4]]];
  // On all four sides the vector runs from the outer edge to the opening, so that the profiles
  // meet at the mitres. `shade` follows the light from the upper right: top 0, right 0.04, left
  // 0.16, bottom 0.22.
  const side = (points, vector, shade) => path(polygon(points), linear(profile, ...vector)) + path(polygon(points), SHADE, thin(shade));
  return clipped(plate(2 * X, 2 * Y, width / 3, '#000'), side([[-X, -Y], [X, -Y], [x, -y], [-x, -y]], [0, 0, 0, 1], 0) + side([[X, -Y], [X, Y], [x, y], [x, -y]], [1, 0, 0, 0], 0.04)
    + side([[-X, Y], [X, Y], [x, y], [-x, y]], [0, 1, 0, 0], 0.22) + side([[-X, -Y], [-X, Y], [-x, y], [-x, -y]], [0, 0, 1, 0], 0.16)) + plate(2 * X, 2 * Y, width / 3, 'none', edge(m[4], 1.5));
}
export const cornerPlates = (w, h, size = 1) => corners((x, y) => at((x * w) / 2, (y * h) / 2, path('M-3 62V24Q-3-3 24-3H62Q60 11 47 13Q33 14 24 24Q14 33 13 47Q11 60-3 62Z', GILT, edge(GILT_EDGE, 1.5)) + stud(13, 13, 5), `${-x * size} ${-y * size}`));
export const weave = (x, y, w, h, opacity = 0.06, step = 5) => line(times(Math.floor(h / step), (i) => `M${x} ${y + i * step}h${w}`), SHADE, 1.4, opacity * 1.5) + line(times(Math.floor(w / step), (i) => `M${x + i * step} ${y}v${h}`), '#fff', 1.2, opacity * 0.6);
// A pair of curls, 120 wide, around 0, 0
export const flourish = (colour, width = 2.5, opacity = 1) => both((s) => at(0, 0, line('M7 0C18-14 34-12 34-3C34 4 24 5 24-1M10 2C24 14 40 8 48 1C54-4 61-1 59 4', colour, width, opacity), `${s} 1`)) + path('M0-8L6 0L0 8L-6 0Z', colour, thin(opacity));

// ---- wherever a colour means something, it comes with its sign; signs are 20 wide ----
export const KINDS = [
  ['#f03a52', 'M0 9C-15-1-9-13 0-5C9-13 15-1 0 9Z'], // heart
  ['#2f86f5', 'M0-11C4-5 8-1 8 3A8 7.5 0 0 1-8 3C-8-1-4-5 0-11Z'], // drop
  ['#ffd22e', star(11.5)],
  ['#2fb84e', 'M0-11L6-3H3.5L9 5H2V10H-2V5H-9L-3.5-3H-6Z'], // fir
  ['#ff8420', 'M0-10L10 7.5H-10Z'],
  ['#9d55f2', 'M3-10A10 10 0 1 0 10 4A8.5 8.5 0 0 1 3-10Z'], // moon
  ['#3fe0dc', 'M0-11L8.5 0L0 11L-8.5 0Z'],
  ['#ff8fd0', `M${polar(5.5, -126)}${times(5, (i) => `A4.3 4.3 0 1 1 ${polar(5.5, -54 + i * 72)}`)}Z`], // blossom
  ['#f2eefa', 'M0-9.5A9.5 9.5 0 1 0 .01-9.5ZM0-4.5A4.5 4.5 0 1 1-.01-4.5Z'], // ring
  ['#a05c34', 'M-7.5-7.5H7.5V7.5H-7.5Z'],
  ['#b4e632', 'M4-11L-8 2H-1L-4 11L8-3H1Z'], // bolt
  ['#3c3fa8', 'M-3-10H3V-3H10V3H3V10H-3V3H-10V-3H-3Z'], // cross
].map(([colour, shape], i) => ({ colour, shape, isPale: [2, 6, 8, 10].includes(i) }));
/**
 * Shapes are drawn 20 wide, hence `size / 20`. `isPale` goes by position in KINDS, so inserting a
 * kind means new indices there. Pale kinds get a dark sign over a white copy, the others a cream
 * sign over a dark one, which keeps the sign distinct from its ground.
 */
export function sign({ colour, shape, isPale }, size) {
  const [face, below] = isPale ? [darker(colour, 0.7), '#ffffff'] : ['#fffaf0', darker(colour, 0.6)];
  return at(0, 0, at(-0.4, 1.1, path(shape, below, `${edge(below, 1.4)} opacity=".7"`)) + path(shape, face, edge(face, 1)), size / 20);
}
export const gloss = (r) => at(r * 0.36, -r * 0.6, oval(0, 0, r * 0.36, r * 0.18, down([0, '#fff', 0.95], [1, '#fff', 0.25])), 1, 30)
  + line(`M${polar(r * 0.86, 80)}A${r * 0.86} ${r * 0.86} 0 0 1 ${polar(r * 0.86, 165)}`, '#ffe9d0', r * 0.09, 0.4);
/**
 * The gloss comes after the print, so that the sign seems to lie under the glaze. `colour` passes
 * through `mix` and has to be six hex digits.
 */
export const ball = (r, colour, print = '') => disc(0, 0, r, globe(material(colour)), edge(darker(colour, 0.7), 1.2)) + print + gloss(r);

/**
 * `make` may return several entries for one item; a name that occurs twice keeps the later value.
 */
export const named = (list, make) => Object.fromEntries(list.flatMap((item, i) => Object.entries(make(item, i))));

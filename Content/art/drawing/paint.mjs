// What all drawings share: colours, repeatable chance, gradients.
const hex = (colour) => [1, 3, 5].map((i) => parseInt(colour.slice(i, i + 2), 16));
const toHex = (rgb) => '#' + rgb.map((v) => Math.max(0, Math.min(255, Math.round(v))).toString(16).padStart(2, '0')).join('');
export const mix = (a, b, t) => {
  const to = hex(b);
  return toHex(hex(a).map((v, i) => v + (to[i] - v) * t));
};
export const multiply = (colour, factors) => toHex(hex(colour).map((v, i) => v * factors[i]));

// Changes every colour of a drawing
const long = (colour) => (colour.length === 4 ? colour.replace(/[0-9a-f]/gi, '$&$&') : colour);
export const recolour = (text, change) => text.replace(/(fill|stroke|stop-color|flood-color)="(#[0-9a-fA-F]{3,6})"/g, (_, name, colour) => `${name}="${change(long(colour))}"`);

// Repeatable random numbers from 0 to 1
export function random(seed) {
  let state = seed >>> 0;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

export const round = (n) => (Math.round(n * 10) / 10).toString();
export const pair = ([x, y]) => `${round(x)} ${round(y)}`;
export const points = (list) => list.map(([x, y]) => `${round(x)},${round(y)}`).join(' ');
export const path = (list) => 'M' + list.map(pair).join('L');

// ---- gradients, blurs and clips: equal ones are written once; stops are [offset, colour, opacity] ----
const definitions = new Map();
function define(tag, rest) {
  if (!definitions.has(rest)) definitions.set(rest, { id: `g${definitions.size}`, tag });
  return `url(#${definitions.get(rest).id})`;
}
const stop = ([offset, colour, opacity]) => `<stop offset="${offset}" stop-color="${colour}"${opacity == null ? '' : ` stop-opacity="${opacity}"`}/>`;
const gradient = (tag, attributes, stops) => define(tag, ` gradientUnits="userSpaceOnUse" ${attributes}>${stops.map(stop).join('')}</${tag}>`);
export const linear = (x1, y1, x2, y2, stops) => gradient('linearGradient', `x1="${round(x1)}" y1="${round(y1)}" x2="${round(x2)}" y2="${round(y2)}"`, stops);
export const radial = (cx, cy, r, stops, transform = '') =>
  gradient('radialGradient', `cx="${round(cx)}" cy="${round(cy)}" r="${round(r)}"${transform && ` gradientTransform="${transform}"`}`, stops);
// margin: how far a blur reaches beyond a shape, as a share of its size; flat lines cannot be blurred
export const blur = (deviation, margin = 0.3) => `filter="${define('filter', ` x="${-margin}" y="${-margin}" width="${1 + 2 * margin}" height="${1 + 2 * margin}"><feGaussianBlur stdDeviation="${deviation}"/></filter>`)}"`;
export const clip = (d) => `clip-path="${define('clipPath', `><path d="${d}"/></clipPath>`)}"`;
// The definitions that a drawing uses; they start afresh for the next one, unless it is drawn already (`keep`)
export function takeDefinitions(drawing, keep = false) {
  const text = [...definitions].filter(([, { id }]) => drawing.includes(`#${id})`)).map(([rest, { id, tag }]) => `<${tag} id="${id}"${rest}`).join('');
  if (!keep) definitions.clear();
  return text;
}

// A small picture of the picture package, put in when the sprites are baked; tint: a colour matrix, rows of red, green, blue, alpha, constant
export const motif = (code, x, y, width, height, { tint } = {}) =>
  `<image href="fluent:${code}"${tint ? ` data-tint="${tint.join(' ')}"` : ''} x="${round(x)}" y="${round(y)}" width="${round(width)}" height="${round(height)}"/>`;

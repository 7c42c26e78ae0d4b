// Small things of the seasons: the roads' stones in two sizes, markers, what drifts in the air, and what dresses the chests' window.
import { GILT, GILT_EDGE, at, darker, disc, dropped, each, edge, footShadow, globe, glow, lighter, line, lit, material, oval, path, polar, radial, rect, sprite, star, thin, times } from '../games/kit.mjs';

// For stones whose number goes
const done = (y) => line(`M-13 ${y}L-4 ${y + 9}L14 ${y - 11}`, '#ffffff', 7) ;
/**
 * The side is a dark oval 9 units lower, so a rim of it shows beneath the top face. The paler oval
 * lies 3 units above the middle, and what comes as more covers them all.
 */
const slab = (colour, more = '') => oval(0, 9, 42, 27, darker(colour, 0.5)) + oval(0, 0, 42, 28, globe(material(colour)), edge(darker(colour, 0.55), 2)) + oval(2, -3, 33, 20, lighter(colour, 0.5), thin(0.55)) + more;
/**
 * Each look takes one colour and returns SVG text around 0, 0. The blossom draws its seven dark
 * undersides in a first pass and the petals in a second, or one petal's underside would lie on its
 * neighbour. The step of 51.4 degrees closes the ring (7 × 51.4 = 359.8), and the factor 0.66 on y
 * lays it flat.
 */
const LOOKS = {
  // A blossom laid in enamel
  Blossom: (colour) => times(7, (i) => { const [x, y] = polar(29, i * 51.4 - 90); return oval(x, y * 0.66 + 7, 17, 13, darker(colour, 0.45)); }) + times(7, (i) => { const [x, y] = polar(29, i * 51.4 - 90); return oval(x, y * 0.66, 17, 13, globe(material(colour)), edge(darker(colour, 0.4), 1.4)); }) + oval(0, 0, 31, 20, lighter(colour, 0.55)),
  // A pebble in a ring of rope
  Seaside: (colour) => slab(colour) + oval(0, 1, 42, 28, 'none', `${edge('#8a6238', 8)}`) + oval(0, 1, 42, 28, 'none', `${edge('#f3d79c', 5.5)} stroke-dasharray="9 4"`),
  // The disc of a felled trunk
  Harvest: (colour) => oval(0, 12, 42, 26, '#5b3036') + oval(0, 0, 42, 27, '#8a5138', edge('#4a2638', 2)) + oval(0, -1, 36, 22, radial([[0, lighter(colour, 0.5)], [0.7, colour], [1, darker(colour, 0.2)]])) + each([27, 18, 9], (r) => oval(1, -1, r, r * 0.6, 'none', edge(darker(colour, 0.45), 1.2, 0.5))),
  // Ice under a rim of snow
  Lantern: (colour) => slab(colour) + path('M-42 -2Q-38-26-12-26Q4-36 20-26Q40-22 42-4Q32-13 22-9Q12-19-2-13Q-16-19-26-8Q-36-10-42-2Z', '#ffffff', edge('#b8c8f0', 1.2)),
};
/**
 * The three colours stand in the order Rest, Now, Done, because the state's number is the index. A
 * look without a row here would throw as soon as the module loads.
 */
const COLOURS = { Blossom: ['#e7a9c0', '#ff7fa8', '#8fc48a'], Seaside: ['#7fb6c8', '#ffb24a', '#6fc0a8'], Harvest: ['#d9a468', '#ffb03a', '#a9b858'], Lantern: ['#7f98d8', '#ffae4a', '#7fc0c8'] };

const stone = (look, state, scale) => {
  const colour = COLOURS[look][state];
  // Later parts cover earlier ones: shadow, glow, stone, tick. Only state 1 glows, and only the
  // done stones of Seaside and Lantern get the tick.
  const body = footShadow(0, 24, 50, 16) + (state === 1 ? glow(0, 0, 62, '#ffd860', 0.9) : '') + LOOKS[look](colour) + (state === 2 && ['Seaside', 'Lantern'].includes(look) ? done(-1) : '');
  // Width and height are rounded to whole units but the body is not: 0.86 gives 83 by 65 from
  // 82.56 by 65.36, and 1.14 gives 109 by 87.
  return sprite(Math.round(96 * scale), Math.round(76 * scale), 10, at(0, 0, body, scale));
};

/**
 * The keys become file names and rows of the table in write.mjs. Four looks, three states and two
 * sizes make 24 stones, such as BlossomRestSmall; the index i is the state handed to stone, so the
 * three words must keep the order of COLOURS. The bunting's flags follow its cord because -18 +
 * 40t(1 - t) is the height of that same curve: -8 in the middle, where t is 0.5. Whoever bends the
 * cord must change both.
 */
export const sprites = {
  ...Object.fromEntries(Object.keys(LOOKS).flatMap((look) => ['Rest', 'Now', 'Done'].flatMap((state, i) => [['Small', 0.86], ['Big', 1.14]].map(([size, scale]) => [`${look}${state}${size}`, stone(look, i, scale)])))),
  here: sprite(70, 90, 10, dropped(path('M0 44Q-30 4-30-14A30 30 0 0 1 30-14Q30 4 0 44Z', lit('#ff9db0', '#f0486f', '#b31b4b'), edge('#741036', 2.5)) + disc(0, -14, 16, '#fff6dc', edge('#741036', 1.5)) + at(0, -14, path(star(12), '#f6a93a')), 4, 3)),
  won: sprite(54, 74, 8, dropped(line('M-14 34V-32', '#7a3f14', 5) + path('M-14-33Q2-40 16-32Q22-29 24-30L18-16L24-2Q8-2-2-7Q-8-9-14-7Z', lit('#9fe08a', '#4fa858', '#2c7a4a'), edge('#1f5a3a', 1.8)) + at(4, -19, path(star(7), '#fff6dc')), 3, 2)),
  tray: sprite(66, 66, 8, dropped(disc(0, 0, 32, GILT, edge(GILT_EDGE, 2)) + disc(0, 0, 26, radial([[0, '#ffffff'], [0.7, '#fff2d2'], [1, '#efd3a0']])), 3, 3)),
  // in the air
  petal: sprite(20, 16, 2, path('M-9 2Q-7-8 3-7Q11-5 8 2Q4 8-3 6Q-8 6-9 2Z', lit('#fff2f7', '#ffb8d2', '#e884ae'))),
  flake: sprite(16, 16, 4, disc(0, 0, 7, radial([[0, '#ffffff'], [0.55, '#ffffff', 0.9], [1, '#e8f0ff', 0]]))),
  gull: sprite(74, 34, 4, path('M-36-6Q-20-18-3 0Q0 3 3 0Q20-18 36-6Q20-9 8 6Q0 12-8 6Q-20-9-36-6Z', lit('#ffffff', '#eef2ff', '#b8c0e0'), edge('#7a84b8', 1.2)) + path('M-36-6Q-30-11-24-10L-30-5ZM36-6Q30-11 24-10L30-5Z', '#4a4a78')),
  // over the window's upper edge
  snow: sprite(310, 84, 6, dropped(path(`M-150 10Q-152-18-118-22${times(3, (i) => `q${32 + i * 6}-${12 - i * 4} ${74} ${i % 2 ? 2 : -2}`)}Q140-22 150 8${times(6, (i) => `q-${13 + (i % 3) * 3} ${18 + ((i * 7) % 5) * 7}-25 0t-25 0`)}Z`, lit('#ffffff', '#eef4ff', '#b8caf4')), 3, 3, 0.35)),
  leaves: sprite(310, 84, 6, times(17, (i) => { const [x, y] = [-142 + i * 18 + (i % 3) * 5, ((i * 13) % 29) - 18]; return at(x, y, path('M0-17L5-7L15-10L11 0L17 6L6 7L0 17L-6 7L-17 6L-11 0L-15-10L-5-7Z', lit(...[['#ffd98a', '#f0a13a', '#a85a1c'], ['#ff9b84', '#e25a34', '#8a2a2a'], ['#fff0a0', '#e8c040', '#9a7a1c']][i % 3]), edge('#5b2a1c', 1)), 0.8 + (i % 4) * 0.12, (i * 67) % 360); })),
  // what goods lie on: checked linen with a fringe
  cloth: sprite(720, 330, 8, dropped(path('M-352-150Q0-162 352-150Q360 0 352 150Q0 160-352 150Q-360 0-352-150Z', lit('#fff8ea', '#f6dcc0', '#e8b9a8'), edge('#b3674b', 2)), 4, 4, 0.4) + times(12, (i) => rect(-336 + i * 58, -150, 29, 300, 0, '#e2606a', thin(0.24))) + times(5, (i) => rect(-350, -142 + i * 60, 700, 30, 0, '#e2606a', thin(0.24))) + times(47, (i) => line(`M${-345 + i * 15} 151v9`, '#e8b9a8', 3))),
  bunting: sprite(820, 44, 4, line('M-408-18Q0 2 408-18', '#8a5138', 2.6) + times(27, (i) => { const t = (i + 0.5) / 27; return at(-408 + 816 * t, -18 + 40 * t * (1 - t), path('M-12 0H12L0 24Z', lit(...[['#ff9b84', '#e25a54', '#a8323e'], ['#fff0b0', '#f6c65a', '#c98224'], ['#9fe0d0', '#4fa89c', '#2c6f72'], ['#c8a8f0', '#8a62c4', '#5a3a8a']][i % 4]), edge('#5b3036', 1.2)), 1, (t - 0.5) * -8); })),
  lock: sprite(44, 50, 6, dropped(line('M-11-4V-14a11 11 0 0 1 22 0V-4', '#b8c0d8', 6) + path('M-19 0a6 6 0 0 1 6-6H13a6 6 0 0 1 6 6V18a6 6 0 0 1-6 6H-13a6 6 0 0 1-6-6Z', GILT, edge(GILT_EDGE, 2)) + disc(0, 8, 4, GILT_EDGE), 2, 2)),
  BlossomRoad: sprite(96, 96, 0, badge('1f338')), SeasideRoad: sprite(96, 96, 0, badge('1f41a')), HarvestRoad: sprite(96, 96, 0, badge('1f383')), LanternRoad: sprite(96, 96, 0, badge('1f3ee')),
};
/**
 * A declared function is hoisted, so the table above can call it while the module loads; a const
 * down here would throw. The href is a fluent: name with a code point in hex, which has to be
 * resolved before a picture appears.
 */
function badge(code) { return `<image href="fluent:${code}" x="-46" y="-46" width="92" height="92"/>`; }

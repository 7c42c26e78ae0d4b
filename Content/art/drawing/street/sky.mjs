// What lies behind the street: sky, moon, clouds, hills, the owl castle.
import { blur, linear, mix, path, radial, random, round } from '../paint.mjs';
import { arch, ellipse, rect, shape, stroke } from './kit.mjs';

export const SUN = [52, 440]; // from the middle and the top of the view

/**
 * x runs from -width / 2 to width / 2, so 0 is the middle of the view, as it is for SUN. Later
 * pieces are painted over earlier ones: gradient, wide glow, sun disc, then the cloud bands.
 */
export function sky(width) {
  const left = -width / 2;
  const next = random(5);
  let text = shape(rect(left, 0, width, 768), linear(0, 0, 0, 560, [[0, '#2A1D63'], [0.2, '#4A2F82'], [0.42, '#8A4590'], [0.62, '#D9657F'], [0.8, '#FF9A62'], [1, '#FFD98A']]));
  // The gradient is squashed to the shape of the ellipse, since 430 / 760 is about 0.566. Scaling
  // also moves its centre, from 440 to 249, so the translate adds 440 * 0.434 = 191 to bring it
  // back to 440. Change one of the three numbers and the glow slips off the sun.
  text += ellipse(SUN[0], SUN[1], 760, 430, radial(...SUN, 760, [[0, '#FFF2B8', 0.95], [0.14, '#FFD27A', 0.75], [0.42, '#FF9A62', 0.32], [1, '#FF8A62', 0]], `translate(0 ${round(SUN[1] * 0.434)}) scale(1 0.566)`));
  text += ellipse(...SUN, 46, 46, radial(...SUN, 46, [[0, '#FFFEF0'], [0.75, '#FFF3BC'], [1, '#FFDC80']]));
  let bands = '';
  for (let i = 0; i < 30; i++) {
    // For draws from 0 to 1, y lies between 200 and 460. The mix weight below therefore runs from
    // 1 at the top to 0 at the bottom and stays in range only while 460 and 260 match this line.
    const [y, w] = [200 + next() * 260, 90 + next() * 260];
    bands += ellipse(left + next() * width, y, w, 3 + next() * 7, mix('#FFC98A', '#B9589A', (460 - y) / 260), `fill-opacity="${round(0.2 + next() * 0.3)}"`);
  }
  // The bands share one group, so the blur is set once and not on thirty ellipses.
  return `${text}<g ${blur(4, 0.1)}>${bands}</g>`;
}
export const star = () => ellipse(0, 0, 7, 7, radial(0, 0, 7, [[0, '#FFF3D8', 0.55], [0.4, '#FFE3C8', 0.14], [1, '#FFE3C8', 0]])) + shape('M0 -6Q0.7 -0.7 6 0Q0.7 0.7 0 6Q-0.7 0.7 -6 0Q-0.7 -0.7 0 -6Z', '#FFF8E4');
/**
 * Drawn around (0, 0), for the caller to place. The crescent is a long arc of radius 35 round the
 * left, closed by an arc of radius 29 that bites in from the right. The three spots keep to the
 * left, where there is still moon under them.
 */
export const moon = () => {
  const crescent = 'M10 -34A35 35 0 1 0 33 12A29 29 0 0 1 10 -34Z';
  return ellipse(0, 0, 92, 92, radial(0, 0, 92, [[0, '#FFE9B0', 0.5], [0.4, '#FFC9A0', 0.16], [1, '#FFB0A0', 0]])) + shape(crescent, radial(-6, 18, 52, [[0, '#FFFDF0'], [0.6, '#FFF0C0'], [1, '#F6C98A']])) + ellipse(-17, 4, 4, 4.6, '#E8B97A', 'fill-opacity="0.45"') + ellipse(-8, 20, 5.5, 4.6, '#E8B97A', 'fill-opacity="0.4"') + ellipse(-20, -12, 2.6, 3, '#E8B97A', 'fill-opacity="0.4"');
};

// Soft toy clouds, lit from below by the sun that has gone down
const PUFFS = [
  [[-104, 6, 42, 24], [-60, -14, 48, 40], [-4, -32, 58, 54], [56, -14, 48, 40], [104, 6, 44, 24]],
  [[-82, 6, 40, 22], [-36, -16, 46, 38], [22, -20, 50, 42], [78, 4, 42, 24]],
  [[-58, 4, 34, 18], [-14, -12, 40, 30], [38, 0, 42, 22]],
];
/**
 * kind is an index into PUFFS, 0 to 2; anything else throws on the first lookup.
 */
export function cloud(kind) {
  const balls = PUFFS[kind];
  // This relies on each list running from left to right, as only the first and last puff are read.
  // For kind 0 the base reaches from -104 - 42 + 8 = -138 to 104 + 44 - 8 = 140, a little inside
  // the outer puffs.
  const [from, to] = [balls[0][0] - balls[0][2] + 8, balls.at(-1)[0] + balls.at(-1)[2] - 8];
  // Each puff is two half ellipses, there and back. Joined with the flat base into one path, they
  // take a single gradient, so no seams show where they overlap.
  const outline = balls.map(([x, y, rx, ry]) => `M${x - rx} ${y}a${rx} ${ry} 0 1 1 ${2 * rx} 0a${rx} ${ry} 0 1 1 ${-2 * rx} 0`).join('') + rect(from, -4, to - from, 28, 13);
  let text = shape(outline, linear(0, -86, 0, 26, [[0, '#6E4698'], [0.45, '#B65F98'], [0.8, '#F58A80'], [1, '#FFC08A']]));
  for (const [x, y, rx, ry] of balls) text += ellipse(x + rx * 0.2, y - ry * 0.12, rx * 0.82, ry * 0.82, radial(x + rx * 0.36, y - ry * 0.4, rx * 0.9, [[0, '#FFD9D0', 0.42], [0.6, '#FFB0B0', 0.1], [1, '#FFB0B0', 0]]));
  // The bright lower rim stops 12 short of the base at either end: for kind 0 it is centred on 1
  // with a half width of 127.
  return text + ellipse((from + to) / 2, 20, (to - from) / 2 - 12, 2.4, '#FFE0A8', `fill-opacity="0.6" ${blur(1.5, 1.5)}`);
}

// A line of hills over the whole width; crest: heights every 120 units
export function hills(width, crest, [light, dark], seed) {
  const [left, next] = [-width / 2, random(seed)];
  let d = `M${left} 200`;
  let last = [left, crest(left)];
  d += `L${last.map(round).join(' ')}`;
  // crest is a function of x, sampled here every 40 units. A width that is a multiple of 40 puts
  // the last point exactly on the right edge.
  for (let x = left + 40; x <= width / 2; x += 40) {
    const point = [x, crest(x)];
    // The control point sits halfway along and 3 above the mean height, which lifts the middle of
    // each piece 1.5 above the straight line.
    d += `Q${round(last[0] + 20)} ${round((last[1] + point[1]) / 2 - 3)} ${point.map(round).join(' ')}`;
    last = point;
  }
  let text = shape(`${d}V200Z`, linear(0, -60, 0, 150, [[0, light], [1, dark]]));
  // round woods along the crest, their right sides warm
  for (let x = left; x < width / 2; x += 16 + next() * 30) {
    // Leaves gaps in the woods. A skipped place uses up fewer draws than a planted one, so
    // changing this limit rearranges everything to its right.
    if (next() < 0.35) continue;
    const [r, y] = [7 + next() * 11, crest(x) + 4 + next() * 30];
    text += ellipse(x, y, r, r * 0.9, radial(x + r * 0.5, y - r * 0.6, r * 1.7, [[0, mix(light, '#FFB08A', 0.5)], [0.5, mix(light, dark, 0.45)], [1, dark]]));
  }
  return text;
}
/**
 * Heights for hills(); negative is up. The two waves have unrelated lengths, so the line doesn't
 * visibly repeat. Values stay within -46 and 54, well above the 200 where hills() closes its
 * shape.
 */
export const farCrest = (x) => -34 * Math.cos((x + 110) / 250) - 16 * Math.sin(x / 97) + 4;
export const nearCrest = (x) => -26 * Math.cos((x + 90) / 240) - 7 * Math.sin(x / 71);

// The owl castle on its hill: the tallest tower has ears, and two round windows for eyes
export function castle() {
  const [stone, deep, roof] = ['#A8648E', '#62397E', '#5A3A8E'];
  // pane() appends to both strings: the lit panes go on top of the walls at the end, the halos are
  // handed back separately so that the caller can treat them on their own.
  const light = ['', ''];
  // x is the middle and top the upper edge of the wall. For (-84, 26, -62, 40) the wall is 26
  // wide, the cone spreads to 44, its tip is at -102 and the flagpole ends at -114.
  const tower = (x, w, top, roofHeight, foot = 20) => {
    const half = w / 2 + 5;
    const cone = `M${x - half - 4} ${top + 3}Q${x - half * 0.34} ${round(top - roofHeight * 0.34)} ${x} ${top - roofHeight}Q${x + half * 0.34} ${round(top - roofHeight * 0.34)} ${x + half + 4} ${top + 3}Q${x} ${top + 9} ${x - half - 4} ${top + 3}Z`;
    return shape(rect(x - w / 2, top, w, foot - top), linear(x + w / 2, 0, x - w / 2, 0, [[0, '#F0A08E'], [0.3, stone], [1, deep]])) + shape(cone, linear(x + half, 0, x - half, 0, [[0, '#C97AA8'], [0.35, '#8450A0'], [1, roof]])) + stroke(`M${x} ${top - roofHeight}v-12`, '#5A3A7E', 2) + shape(`M${x + 1} ${top - roofHeight - 12}l12 4l-12 4z`, '#FF9A7A');
  };
  const pane = (x, y, w, h) => {
    const d = arch(x - w / 2, y - h, w, h);
    light[0] += shape(d, linear(0, y - h, 0, y, [[0, '#FFF3B0'], [1, '#FFB45A']]));
    light[1] += ellipse(x, y - h / 2, w * 2.2, w * 2.2, radial(x, y - h / 2, w * 2.2, [[0, '#FFB050', 0.4], [1, '#FF8A40', 0]]));
  };
  // The side towers come first because the walls painted next must hide their feet.
  let text = tower(-84, 26, -62, 40) + tower(78, 28, -72, 46) + tower(-46, 24, -96, 42);
  // Teeth are 7 wide, one every 11 units, and reach 2 into the wall so that no gap opens. From -96
  // to 96 that gives 17, the last ending at 87.
  const crenels = (x0, x1, y) => Array.from({ length: Math.floor((x1 - x0) / 11) }, (_, i) => rect(x0 + i * 11, y - 7, 7, 9, 1)).join('');
  text += shape(rect(-96, -34, 190, 56) + crenels(-96, 96, -34), linear(94, 0, -96, 0, [[0, '#EE9A8C'], [0.35, stone], [1, deep]]));
  text += shape(rect(-40, -84, 84, 100) + crenels(-40, 46, -84), linear(44, 0, -40, 0, [[0, '#F4AA92'], [0.35, '#B26E94'], [1, '#6C4088']]));
  // owl tower
  text += shape('M-2 20V-128Q-6 -150 2 -166L14 -148Q24 -153 34 -148L46 -166Q54 -150 50 -128V20Z', linear(50, 0, -2, 0, [[0, '#FFB69A'], [0.3, '#BC7498'], [1, '#6C4088']]));
  // eyelids() repeats 13, 35 and -126; move the eyes in both places.
  for (const x of [13, 35]) text += ellipse(x, -126, 10.5, 10.5, '#5A3474') + ellipse(x, -126, 8.4, 8.4, '#FFF0A8') + ellipse(x, -126, 3.4, 4.4, '#5A3474');
  for (const x of [13, 35]) light[1] += ellipse(x, -126, 26, 26, radial(x, -126, 26, [[0, '#FFB050', 0.35], [1, '#FF8A40', 0]]));
  text += shape('M24 -119l5 6l-5 8l-5 -8z', '#FF9A4A');
  for (const [x, y] of [[24, -84], [24, -52], [-46, -66], [-20, -48], [-84, -36], [78, -44], [62, -8], [-64, -8]]) pane(x, y, 7, 12);
  text += shape(arch(-16, -26, 28, 46), '#4A2A66') + shape(arch(-12, -20, 20, 40), linear(0, -20, 0, 20, [[0, '#FFD27A'], [1, '#F08A5A']]));
  // Not a plain string like the other drawings here: the halos in light are missing from text.
  return { text: text + light[0], light: light[1] };
}

// Drawn over the owl's eyes for a moment
export const eyelids = () => [13, 35].map((x) => ellipse(x, -126, 8.8, 8.8, linear(x + 8, 0, x - 8, 0, [[0, '#D08A9A'], [1, '#8A5490']])) + stroke(`M${x - 8} -125Q${x} -118 ${x + 8} -125`, '#5A3474', 2)).join('');

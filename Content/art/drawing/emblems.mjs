// Guilds' emblems in their layers, and cups and wreaths for the places of a rating. The shader `Emblem` puts shield, mask and pattern together.
import { linear, motif, path, radial, round, takeDefinitions } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

/**
 * Shield, mask and pattern share this box, so they fit when laid over each other. Its middle is
 * 48, 56, and the outlines below are written in these units.
 */
const [W, H] = [96, 112];
const GILT = [[0, '#FFF3BC'], [0.28, '#FFCF5C'], [0.62, '#E59A2B'], [1, '#A8611A']];
/**
 * Content arrives as a finished string, so the gradients it uses have been asked for before
 * takeDefinitions is called. Drawings in flat black and white need none and go straight to svg.
 */
const drawn = (box, content) => svg(box, `<defs>${takeDefinitions(content)}</defs>${content}`);

/**
 * Closed outline of count points, clockwise from the top: point 0 lies at 48, 56 - r, and of 72
 * points number 18 lies a quarter turn on, at 48 + r, 56. The radius is asked for by index, which
 * lets the scalloped shield swing eight times between 46 and about 38.
 */
const around = (count, radius) => `${path(Array.from({ length: count }, (_, i) => {
  const [a, r] = [(i / count) * 2 * Math.PI, radius(i)];
  return [48 + Math.sin(a) * r, 56 - Math.cos(a) * r];
}))}Z`;

/**
 * The place in this list gives the number of both shield and mask, so an entry put in the middle
 * renumbers all that follow.
 */
const SHIELDS = [
  'M48 8C62 14 76 16 88 14V56C88 82 70 97 48 105C26 97 8 82 8 56V14C20 16 34 14 48 8Z',
  'M8 12Q28 22 48 8Q68 22 88 12Q84 36 88 58Q88 84 48 105Q8 84 8 58Q12 36 8 12Z',
  'M48 15A41 41 0 0 1 48 97A41 41 0 0 1 48 15Z',
  'M10 10H86V78Q86 94 68 95Q53 96 48 105Q43 96 28 95Q10 94 10 78Z',
  'M48 7C74 7 86 30 86 56S74 105 48 105S10 82 10 56S22 7 48 7Z',
  'M48 7L89 56L48 105L7 56Z',
  'M48 7L88 30V82L48 105L8 82V30Z',
  'M11 9H85V103L48 86L11 103Z',
  around(72, (i) => 42 + 4 * Math.cos((i / 72) * 2 * Math.PI * 8)),
  'M48 7Q58 22 88 18Q92 56 74 82Q62 97 48 105Q34 97 22 82Q4 56 8 18Q38 22 48 7Z',
];

// Light from the upper right, as a shade of grey that the enamel takes over; above it the gloss
function shield(d) {
  const rim = linear(70, 0, 28, H, GILT);
  // The gloss comes before the strokes, so the frame covers its edge. Gilt of 6.5 over brown of
  // 9.5 leaves a dark line of 1.5 on either side.
  return `<path d="${d}" fill="${linear(72, 0, 24, H, [[0, '#D0D0D0'], [0.5, '#A8A8A8'], [1, '#7C7C7C']])}"/>`
    + `<ellipse cx="54" cy="32" rx="30" ry="17" fill="${radial(58, 26, 30, [[0, '#FFFFFF', 0.75], [1, '#FFFFFF', 0]])}"/>`
    + `<path d="${d}" fill="none" stroke="#7A3F14" stroke-width="9.5" stroke-linejoin="round"/><path d="${d}" fill="none" stroke="${rim}" stroke-width="6.5" stroke-linejoin="round"/>`;
}
/**
 * The black stroke is as wide as the shield's brown one and takes 4.75 off the white, so the mask
 * opens only inside the frame.
 */
const mask = (d) => `<path d="M0 0H${W}V${H}H0Z"/><path d="${d}" fill="#fff" stroke="#000" stroke-width="9.5" stroke-linejoin="round"/>`;

const bars = (count, make) => Array.from({ length: count }, (_, i) => make(i)).join('');
const PATTERNS = [
  'M48 0H96V112H48Z',
  'M0 56H96V112H0Z',
  'M48 0H96V56H48ZM0 56H48V112H0Z',
  'M96 0V112H0Z',
  bars(3, (i) => `M${14 + i * 28} 0h14V112h-14Z`),
  bars(4, (i) => `M0 ${14 + i * 28}H96v14H0Z`),
  'M0 84L48 40L96 84V62L48 18L0 62Z',
  bars(28, (i) => ((i % 4) + Math.floor(i / 4)) % 2 ? `M${(i % 4) * 24} ${Math.floor(i / 4) * 16}h24v16h-24Z` : ''),
  'M0 0H17L48 39L79 0H96V12L60 56L96 100V112H79L48 73L17 112H0V100L36 56L0 12Z',
  'M37 0H59V42H96V64H59V112H37V64H0V42H37Z',
  bars(8, (i) => {
    // A ray of 90 is longer than the box's half diagonal of about 74, so the wedges run out past
    // the corners.
    const at = (turn) => `${round(48 + Math.sin(turn) * 90)} ${round(56 - Math.cos(turn) * 90)}`;
    // Each wedge fills half of its eighth: i = 0 covers 0 to 22.5 degrees, i = 1 covers 45 to
    // 67.5, and the gaps stay black.
    return `M48 56L${at((i * Math.PI) / 4)}L${at(((i + 0.5) * Math.PI) / 4)}Z`;
  }),
  'M48 24A32 32 0 0 1 48 88A32 32 0 0 1 48 24Z',
];

// Lark, key, lantern, owl, hourglass, teapot, magnifying glass, butterfly, anchor, crown, squirrel, clover, bell
const CHARGES = ['1f426', '1f511', '1f3ee', '1f989', '231b', '1fad6', '1f50d', '1f98b', '2693', '1f451', '1f43f-fe0f', '1f340', '1f514'];

// Bronze, silver, gold, and the others
const METALS = [
  { tint: [0.78, 0.1, 0, 0, 0, 0.42, 0.14, 0, 0, 0, 0.16, 0.12, 0.1, 0, 0.02], leaf: [[0, '#F3B98A'], [1, '#8A4A1E']] },
  { tint: [0.36, 0.44, 0.1, 0, 0.08, 0.36, 0.46, 0.1, 0, 0.1, 0.36, 0.48, 0.1, 0, 0.16], leaf: [[0, '#F4F8FF'], [1, '#7E8CA8']] },
  { tint: undefined, leaf: [[0, '#FFF3BC'], [1, '#C77B1E']] },
  { tint: [0.1, 0.3, 0, 0, 0, 0.3, 0.5, 0, 0, 0.06, 0.3, 0.46, 0, 0, 0.1], leaf: [[0, '#B8F2E6'], [1, '#2B8C88']] },
];
function wreath(leaf) {
  const fill = linear(52, 0, 12, 64, leaf);
  return [-1, 1].map((side) => bars(6, (i) => {
    // Angles count from the top: the leaves climb from 2.75 (158 degrees, near the bottom) to 0.65
    // (37 degrees), which leaves the wreath open above. The side's sign mirrors them.
    const a = side * (2.75 - i * 0.42);
    const [x, y] = [32 + Math.sin(a) * 26, 32 - Math.cos(a) * 26];
    // Turning by the angle itself would point the leaf straight outwards; 24 degrees less makes it
    // lean along the ring.
    return `<ellipse cx="${round(x)}" cy="${round(y)}" rx="4" ry="8" transform="rotate(${round((a * 180) / Math.PI - side * 24)} ${round(x)} ${round(y)})" fill="${fill}" stroke="#5A2E18" stroke-opacity=".55"/>`;
  })).join('');
}

export function writeEmblems() {
  // Numbers start at one and have two digits: index 0 gives 01, index 9 gives 10. Cups and wreaths
  // don't use this and go without the zero.
  const [sprites, number, box] = [{}, (i) => String(i + 1).padStart(2, '0'), [0, 0, W, H]];
  SHIELDS.forEach((d, i) => {
    sprites[`GuildEmblemShield${number(i)}`] = drawn(box, shield(d));
    sprites[`GuildEmblemMask${number(i)}`] = svg(box, mask(d));
  });
  PATTERNS.forEach((d, i) => { sprites[`GuildEmblemTexture${number(i)}`] = svg(box, `<path d="M0 0H${W}V${H}H0Z"/><path d="${d}" fill="#fff"/>`); });
  CHARGES.forEach((code, i) => { sprites[`GuildEmblemShape${number(i)}`] = svg([0, 0, 56, 56], motif(code, 0, 0, 56, 56)); });
  METALS.forEach(({ tint, leaf }, i) => {
    sprites[`Cup${i + 1}`] = svg([0, 0, 56, 56], motif('1f3c6', 0, 0, 56, 56, { tint }));
    sprites[`GuildWreath${i + 1}`] = drawn([0, 0, 64, 64], wreath(leaf));
  });
  writeCollection('emblems', sprites, {});
}

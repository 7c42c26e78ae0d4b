// node write.mjs FOLDER    draws what the build keeps no files of: the wonders' sites, the airships, the square's tree, a banner and a lock.
import path from 'node:path';
import { linear, motif, radial, recolour, takeDefinitions } from '../paint.mjs';
import { svg, writeCollection } from '../sprites.mjs';
import { airships, propeller } from './airships.mjs';
import { lit } from './light.mjs';
import { asleep, sites } from './sites.mjs';
import { firTree } from './trees.mjs';

/**
 * Filled by sprite() with one SVG per name. A name used twice would replace the earlier drawing
 * here but leave two rows in the table below.
 */
const sprites = {};
/**
 * The heading row. Each row that sprite() appends must keep this order of columns.
 */
const rows = [['name', 'width', 'height', 'anchor x', 'anchor y']];
// area: left, top, width, height around the anchor
function sprite(name, area, content, change = (colour) => colour) {
  // The definitions go through recolour together with the content, so that a gradient's colours
  // change along with the plain fills.
  const drawing = recolour(`<defs>${takeDefinitions(content)}</defs>${content}`, change);
  sprites[name] = svg(area, drawing);
  // Drawings have their anchor at 0, 0, so the negated left and top give its place from the upper
  // left corner. The banner's area of -34, -150, 68, 156 becomes the row 68, 156, 34, 150.
  rows.push([name, area[2], area[3], -area[0], -area[1]]);
}

// Each site is lit for its own x and y, and its colours pass through asleep before lit.
for (const [name, [x, y, area, draw]] of Object.entries(sites)) sprite(name, area, draw().parts.join(''), (colour) => lit(asleep(colour), x, y));
const aloft = (colour) => lit(colour, 1600, 920, false);
// The airships share one area, so each has its anchor at 180, 76 in a picture of 330 by 204 and
// one can take another's place without a shift.
for (const [name, drawing] of Object.entries(airships)) sprite(name, [-180, -76, 330, 204], drawing(), aloft);
// A sprite of its own, with the anchor in the exact middle: 8 of 16 across and 20 of 40 down.
sprite('propeller', [-8, -20, 16, 40], propeller(), aloft);

// The tree stands for good, so it wears lanterns and no snow.
const fir = (id) => `<ellipse cx="-12" cy="-2" rx="46" ry="13" fill="#3B2372" opacity="0.3"/><g transform="translate(-96 -176) scale(0.75)">${firTree(id, (colour) => colour)}</g>`;
/**
 * Places are in the sprite's own units, outside the group that scales the fir to 0.75, so they
 * must be moved by hand if that scale changes.
 */
const LANTERNS = [[-20, -108, '#FFD34D'], [14, -100, '#FF8FB0'], [-34, -66, '#9BE8E0'], [0, -72, '#FFF6C2'], [32, -64, '#FFD34D'], [-44, -28, '#FF8FB0'], [-16, -32, '#FFD34D'], [16, -28, '#9BE8E0'], [44, -34, '#FF8FB0']];
/**
 * A glow of radius 12 that fades to nothing lies under a bulb of radius 5. The bulb's white spot
 * sits 1.5 to the right and 2 up, and the full colour is reached 3 units from it.
 */
const lantern = ([x, y, colour]) => `<circle cx="${x}" cy="${y}" r="12" fill="${radial(x, y, 12, [[0, colour, 0.7], [1, colour, 0]])}"/><circle cx="${x}" cy="${y}" r="5" fill="${radial(x + 1.5, y - 2, 6, [[0, '#FFFFFF'], [0.5, colour], [1, colour]])}"/>`;
/**
 * Each string sags halfway to its control point: the top one hangs from about -111 and passes
 * -103.5 in the middle. Lanterns are placed near these curves, so both have to change together.
 */
const strings = '<path d="M-26 -112Q4 -96 24 -110M-42 -74Q0 -56 42 -76M-52 -38Q0 -14 54 -42" fill="none" stroke="#4A6A58" stroke-width="1.6"/>';
const square = (colour) => lit(colour, 1600, 920);
// Later parts cover earlier ones: strings over the fir, lanterns over strings, the star on top.
// The area starts at -182 to hold the star, whose upper edge is at -178.
sprite('star-tree', [-64, -182, 128, 200], fir('star') + strings + LANTERNS.map(lantern).join('') + motif('2b50', -21, -178, 42, 42), square);
// Starts 32 units lower than the star tree, but both areas end at 18 below the anchor, so the
// trunk stays put when one tree replaces the other.
sprite('bare-tree', [-64, -150, 128, 168], fir('bare'), square);
const STAR = 'M0 -18L5.3 -6.6L17.1 -5.6L8.2 2.6L10.6 14.6L0 8.4L-10.6 14.6L-8.2 2.6L-17.1 -5.6L-5.3 -6.6Z';
// The dashes lie on a wider brown line, which shows in the gaps and along both edges. Without a
// change function the colours stay as written.
sprite('star-outline', [-24, -24, 48, 48], `<path d="${STAR}" fill="#FFF3BC" fill-opacity="0.35" stroke="#A8611A" stroke-width="5" stroke-linejoin="round"/><path d="${STAR}" fill="none" stroke="#FFE27A" stroke-width="2.6" stroke-linejoin="round" stroke-dasharray="5 3"/>`);

// A pole with a silk banner; the lark is the town's own
sprite('banner', [-34, -150, 68, 156], `<ellipse cx="-5" cy="0" rx="16" ry="5" fill="#3B2372" opacity="0.34"/><path d="M0 0V-142" stroke="#8A5A48" stroke-width="5" stroke-linecap="round"/><path d="M-26 -132H26" stroke="#B98060" stroke-width="4.4" stroke-linecap="round"/><circle cy="-145" r="5" fill="#FFC83D"/>
  <path d="M-23 -130H23V-62L0 -46L-23 -62Z" fill="#7E1240"/><path d="M-23 -131H23V-65L0 -49L-23 -65Z" fill="${linear(23, -131, -23, -49, [[0, '#FF7C93'], [0.5, '#E83D66'], [1, '#A81B4B']])}"/><path d="M-18 -128V-68L0 -56L18 -68V-128" fill="none" stroke="#FFCF5C" stroke-width="2"/><circle cy="-96" r="16" fill="${linear(12, -112, -12, -80, [[0, '#FFF3BC'], [0.4, '#FFCF5C'], [1, '#C97A2A']])}"/><circle cy="-96" r="13" fill="#FDF1D6"/>${motif('1f426', -11, -107, 22, 22)}`, (colour) => lit(colour, 1190, 415));

// A board that points to the cottage, on a post among flowers
const wood = linear(-34, -66, 30, -78, [[0, '#E0A062'], [1, '#FFD9A0']]);
// The light stroke of the post is narrower and moved 1 to the right, which leaves 2.5 units of
// dark on the left and 0.5 on the right. The flowers come last to cover the foot.
sprite('signpost', [-40, -92, 76, 100], `<ellipse cx="-5" cy="1" rx="17" ry="5.5" fill="#3B2372" opacity="0.34"/><path d="M0 0V-84" stroke="#6E4236" stroke-width="8" stroke-linecap="round"/><path d="M1 0V-84" stroke="#A8724E" stroke-width="5" stroke-linecap="round"/><path d="M-37 -60L-22 -77H29V-43H-22Z" fill="#6E4236" stroke="#6E4236" stroke-width="4" stroke-linejoin="round"/><path d="M-36 -61L-22 -77H29V-46H-22Z" fill="${wood}"/><path d="M-20 -73H26M-20 -50H26" stroke="#B9743E" stroke-width="1.6" stroke-linecap="round"/>${motif('1f3e1', -17, -77, 32, 32)}${motif('1f33c', -17, -14, 17, 17)}${motif('1f337', 2, -16, 18, 18)}`, square);

// A school slate on a stand, turned as the walls behind it are, with what somebody has drawn on it
const chalk = '<g transform="scale(0.39)" fill="none" stroke="#FFF8E8" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"><path d="M48 46c11-2 16 7 14 15-3 10-17 12-23 4-5-8 0-17 9-19M48 37l1-8M64 44l7-6M70 60l9 1M62 75l6 7M46 81l-1 8M31 73l-7 6M28 57l-8-2M34 43l-5-7M86 88c4-9 8-13 16-17M102 71l-9 1M102 71l-2 9M84 40q5-6 9 0t9 0M84 51q5-6 9 0t9 0"/></g>';
// The legs come first, so the board hides their upper ends. The matrix slants the board: its point
// 0, 0 lands at -26, -53 and 50, 0 at 24, -73, which is 20 higher.
sprite('slate', [-40, -76, 80, 88], `<ellipse cx="-8" cy="1" rx="27" ry="8" fill="#3B2372" opacity="0.36"/><path d="M4 -60L16 -2" stroke="#5E3A34" stroke-width="5" stroke-linecap="round"/><path d="M-20 8L-15 -52M20 -8L15 -64" stroke="#7A4A34" stroke-width="5.5" stroke-linecap="round"/>
  <g transform="matrix(1 -0.4 0.06 1 -26 -53)"><rect x="-1" y="3" width="52" height="47" rx="4" fill="#5E3A34"/><rect x="1" width="50" height="46" rx="4" fill="${linear(50, 0, 0, 46, [[0, '#E0A062'], [1, '#A8683A']])}"/><rect x="5" y="4" width="42" height="38" rx="2" fill="${linear(40, 4, 5, 42, [[0, '#56677C'], [1, '#2A3444']])}"/><g transform="translate(2 -2)">${chalk}</g></g>`, square);

// A padlock whose shackle can spring open
const GILT = [[0, '#FFF3BC'], [0.28, '#FFCF5C'], [0.62, '#E59A2B'], [1, '#A8611A']];
// The shackle and the body are separate sprites around their own anchors, so that one can move
// without the other. The wider dark stroke leaves an outline of 2 on each side.
sprite('lock-shackle', [-36, -44, 72, 88], `<path d="M-22 38V-10A22 22 0 0 1 22 -10V38" fill="none" stroke="#4A3A66" stroke-width="15" stroke-linecap="round"/><path d="M-22 38V-10A22 22 0 0 1 22 -10V38" fill="none" stroke="${linear(26, -34, -26, 30, [[0, '#F4F2FF'], [0.5, '#A9A6CC'], [1, '#6E6A9A']])}" stroke-width="11" stroke-linecap="round"/>`);
sprite('lock-body', [-46, -38, 92, 78], `<rect x="-43" y="-35" width="86" height="72" rx="18" fill="#7A3F14"/><rect x="-41" y="-34" width="82" height="67" rx="16" fill="${linear(30, -34, -30, 34, GILT)}"/><rect x="-33" y="-28" width="66" height="20" rx="10" fill="#FFFFFF" opacity="0.34"/><circle cy="-4" r="9.5" fill="#5A2C3A"/><path d="M-5 0H5L8 20H-8Z" fill="#5A2C3A"/>`);

// Has to come after the last sprite() call, as it hands over what they gathered. Without a folder
// argument path.join throws before anything is written.
writeCollection('wonders', sprites, { sprites: rows }, {}, path.join(process.argv[2], 'art'));

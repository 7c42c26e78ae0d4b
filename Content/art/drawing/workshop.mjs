// The workshop behind its keeper, and the bench before her.
import { motif } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

/**
 * The wall and the bench share WIDTH, so that they line up; BENCH is the height of the bench's own
 * picture.
 */
const [WIDTH, HEIGHT, BENCH] = [352, 444, 118];

/**
 * The ellipse grows with the thing above it and sits 3 left of its middle: x 8 and width 46 give a
 * centre of 28.
 */
const shade = (x, y, width) => `<ellipse cx="${x + width / 2 - 3}" cy="${y}" rx="${width * 0.46}" ry="${width * 0.07}" fill="#2A1020" opacity=".45"/>`;
// Stands on a line: code, left edge, width.
const standing = (line, things) => things.map(([code, x, width]) => shade(x, line - 2, width) + motif(code, x, line - width * 0.97, width, width)).join('');
/**
 * y is the upper edge of a board 12 thick, with its shadow below. The fill needs the wood gradient
 * in the same SVG.
 */
const shelf = (x, y, width) => `<path d="M${x} ${y + 12}h${width}v14h-${width}Z" fill="#2A1020" opacity=".3"/><path d="M${x} ${y}h${width}v12h-${width}Z" fill="url(#wood)"/><path d="M${x} ${y + 1}h${width}" stroke="#F2BE7C" stroke-width="2" opacity=".7"/>`;

const wood = '<linearGradient id="wood" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#C98449"/><stop offset="1" stop-color="#7E4426"/></linearGradient>';
/**
 * Eight boards of 44 fill the width of 352 exactly; a wider wall needs more of them.
 */
const boards = Array.from({ length: 8 }, (_, i) => `<path d="M${i * 44} 0h44v${HEIGHT}h-44Z" fill="${['#8A5A72', '#7F5069', '#865670'][i % 3]}"/><path d="M${i * 44 + 43} 0v${HEIGHT}" stroke="#4A2440" stroke-width="2" opacity=".7"/>`).join('');

/**
 * The light is painted last, over everything. Things stand at 97 on a shelf whose edge is at 96,
 * so they overlap it slightly.
 */
const wall = `<defs>${wood}<radialGradient id="light" cx=".74" cy=".2" r=".8"><stop offset="0" stop-color="#FFDE9A" stop-opacity=".75"/><stop offset=".45" stop-color="#FFB463" stop-opacity=".22"/><stop offset="1" stop-color="#2A1038" stop-opacity=".6"/></radialGradient></defs>`
  + boards + shelf(0, 96, 112) + shelf(0, 214, 92) + shelf(248, 130, 104) + shelf(264, 246, 88)
  + standing(97, [['1fad9', 8, 46], ['23f3', 60, 42]]) + standing(215, [['1f3fa', 4, 48], ['1f9ea', 52, 34]])
  + standing(131, [['1f56f-fe0f', 262, 44], ['1fad9', 306, 42]]) + standing(247, [['1f9f0', 274, 56]])
  + motif('2699-fe0f', 150, 14, 52, 52) + `<path d="M0 0h${WIDTH}v${HEIGHT}H0Z" fill="url(#light)"/>`;

/**
 * Each of the four drawers takes 88 units: 6 of margin, 76 of front, 6 of margin. The slab starts
 * at 48 to leave room for the tools, the tallest of which reaches up to about 4.
 */
const bench = `<defs>${wood}</defs><path d="M0 62h${WIDTH}v${BENCH - 62}H0Z" fill="#5E3020"/><path d="M0 78h${WIDTH}" stroke="#3A1A18" stroke-width="14" opacity=".35"/>`
  + Array.from({ length: 4 }, (_, i) => `<path d="M${i * 88 + 6} 84h76v${BENCH - 90}h-76Z" fill="#7A4429" stroke="#41201A" stroke-width="2"/><circle cx="${i * 88 + 44}" cy="99" r="4" fill="#FFCF5C" stroke="#7A3F14"/>`).join('')
  + `<path d="M0 48h${WIDTH}v22H0Z" fill="url(#wood)"/><path d="M0 49.5h${WIDTH}" stroke="#F2BE7C" stroke-width="3" opacity=".8"/>`
  + standing(56, [['1f5dc-fe0f', 14, 54], ['1fa9b', 78, 34], ['1f529', 246, 32], ['1f9ed', 284, 46]]);

export function writeWorkshop() {
  // These are two separate pictures, which is why both carry their own copy of the wood gradient.
  writeCollection('workshop', { wall: svg([0, 0, WIDTH, HEIGHT], wall), bench: svg([0, 0, WIDTH, BENCH], bench) }, {});
}

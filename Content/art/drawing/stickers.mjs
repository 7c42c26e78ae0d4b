// Chat stickers that move: small pictures, and what rises from them.
import { motif, radial, takeDefinitions } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

/**
 * GROUND is the line that the stickers stand on, and RIM the height at which the teapot is cut
 * into body and lid.
 */
const SIZE = 96, GROUND = 90, RIM = 33;
// What rises is drawn around its middle.
const NOTE = 30, PUFF = 26;

const drawn = (size, content) => svg([0, 0, size, size], (definitions => (definitions && `<defs>${definitions}</defs>`) + content)(takeDefinitions(content)));
/**
 * The fixed id does no harm while each piece is an SVG of its own.
 */
const cut = (d, content) => svg([0, 0, SIZE, SIZE], `<defs><clipPath id="cut"><path d="${d}"/></clipPath></defs><g clip-path="url(#cut)">${content}</g>`);

export function writeStickers() {
  const note = (code) => drawn(NOTE, motif(code, 0, 0, NOTE, NOTE));
  writeCollection('stickers/lark', { body: drawn(SIZE, motif('1f426', 0, 0, SIZE, SIZE)), note: note('1f3b5'), tune: note('1f3b6') }, {
    sprites: [['name', 'anchor x', 'anchor y'], ['body', SIZE / 2, GROUND]],
    joints: [['part', 'parent', 'x', 'y'], ['body', '', 6, 0], ['note', '', -34, 64], ['tune', '', -34, 64]],
  });

  const teapot = motif('1fad6', 0, 0, SIZE, SIZE);
  const puff = drawn(PUFF, `<circle cx="${PUFF / 2}" cy="${PUFF / 2}" r="${PUFF / 2 - 1}" fill="${radial(10, 9, 16, [[0, '#FFFFFF'], [0.6, '#E4E0F6'], [1, '#B3A9DC']])}"/>`);
  // Joints count from the middle of the ground line, with y upwards: the lid's anchor at 46.5, 33
  // becomes 46.5 - 48 = -1.5 and 90 - 33 = 57. So the pieces meet again as they were cut, and the
  // lid reaches 0.6 below the rim to hide the seam. Both puffs share one picture under two names.
  writeCollection('stickers/teapot', {
    inside: drawn(SIZE, `<ellipse cx="46.5" cy="${RIM}" rx="23.5" ry="4" fill="#7A1240"/>`),
    body: cut(`M0 ${SIZE}V${RIM}H${SIZE}V${SIZE}Z`, teapot),
    lid: cut(`M19 0V${RIM + 0.6}H74V0Z`, teapot),
    puff, cloud: puff,
  }, {
    sprites: [['name', 'anchor x', 'anchor y'], ['inside', 46.5, RIM], ['body', SIZE / 2, GROUND], ['lid', 46.5, RIM]],
    joints: [['part', 'parent', 'x', 'y'], ['puff', '', -37, 58], ['cloud', '', -37, 58], ['inside', 'body', -1.5, GROUND - RIM], ['body', '', 0, 0], ['lid', 'body', -1.5, GROUND - RIM]],
  });
}

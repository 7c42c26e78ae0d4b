// The game's name: gilt letters of Alegreya Black on a shallow arc, and a lark that sings on them.
import fs from 'node:fs';
import { createRequire } from 'node:module';
import opentype from 'opentype.js';
import { blur, clip, linear, radial, round } from '../paint.mjs';
import { ellipse, shape, stroke } from './kit.mjs';

/**
 * Builds two pieces of SVG markup, a word and a bird, out of flat shapes laid over each other.
 * letters() bends the word over an arc as one path, and title() paints that path many times, from
 * the widest stroke to the bare faces, with light and sparkles last. lark() works by itself but in
 * the same way, dark outlines first and colours over them. Both exported functions end in the same
 * scale, so they keep their proportions to each other.
 */
const PLUM = '#2A1536';
/**
 * Lengths here and below are in units before scaling: SHOWN shrinks the finished group, so letters
 * of 168 appear at about 131 and the rise of 26 at about 20.
 */
const [SIZE, ARC, SHOWN] = [168, 26, 0.78];

function letters(word) {
  const file = createRequire(import.meta.url).resolve('@expo-google-fonts/alegreya/900Black/Alegreya_900Black.ttf');
  const data = fs.readFileSync(file);
  // A Buffer may be a view into a larger ArrayBuffer, so only the font's own bytes are cut out for
  // parse.
  const font = opentype.parse(data.buffer.slice(data.byteOffset, data.byteOffset + data.byteLength));
  const spacing = 10;
  const width = font.getAdvanceWidth(word, SIZE) + spacing * (word.length - 1);
  const list = [];
  let i = 0;
  font.forEachGlyph(word, 0, 0, SIZE, {}, (glyph, x) => {
    const advance = (glyph.advanceWidth * SIZE) / font.unitsPerEm;
    // The letter's centre, measured from the centre of the word; width counts the same gaps, so
    // the word lies evenly around 0.
    const middle = x + spacing * i++ + advance / 2 - width / 2;
    const u = middle / (width / 2);
    // The slope of the parabola in lift: at u = 0 a letter stands upright and 26 up, and towards u
    // = 1 it leans clockwise and sinks to 0.
    const turn = Math.atan((2 * ARC * u) / (width / 2));
    const [c, s, lift] = [Math.cos(turn), Math.sin(turn), -ARC * (1 - u * u)];
    // Starting half an advance to the left makes the letter turn about the middle of its baseline.
    const outline = glyph.getPath(-advance / 2, 0, SIZE);
    for (const command of outline.commands)
      for (const [a, b] of [['x', 'y'], ['x1', 'y1'], ['x2', 'y2']])
        if (a in command) [command[a], command[b]] = [middle + command[a] * c - command[b] * s, lift + command[a] * s + command[b] * c];
    // Closes every contour, so that wide strokes get a round join where it starts instead of two
    // loose ends.
    list.push(`${outline.toPathData(1).replace(/(?!^)M/g, 'ZM')}Z`);
  });
  return { d: list.join(''), width };
}

// Stands with its feet on (0, 0), looks to the left and sings
export function lark() {
  const body = 'M-34 -58Q-26 -74 -8 -70Q8 -66 16 -48Q26 -34 52 -22L58 -10L38 -12Q20 -2 0 -4Q-24 -8 -28 -30Q-28 -40 -34 -58Z';
  // The outlines lie under all the colours, so no dark line crosses where parts meet. Half of each
  // stroke shows: 4.5 of the body's 9.
  let text = stroke('M-6 -6L-9 2M8 -6L7 2', '#B5602A', 3.6) + shape(body, PLUM, `stroke="${PLUM}" stroke-width="9" stroke-linejoin="round"`) + shape('M-16 -68Q-18 -84 -4 -88Q-4 -78 2 -70Z', PLUM, `stroke="${PLUM}" stroke-width="8" stroke-linejoin="round"`) + shape('M-31 -62L-50 -66L-33 -54L-46 -50L-29 -49Z', PLUM, `stroke="${PLUM}" stroke-width="7" stroke-linejoin="round"`);
  text += shape('M-31 -62L-50 -66L-33 -57Z', '#FFB43C') + shape('M-32 -55L-46 -50L-29 -50Z', '#E8872E') + shape('M-16 -68Q-18 -84 -4 -88Q-4 -78 2 -70Z', linear(0, -88, -10, -68, [[0, '#FFD37A'], [1, '#C9703A']]));
  text += shape(body, linear(24, -66, -14, 0, [[0, '#FFD98A'], [0.4, '#E8994A'], [1, '#A8543A']])) + shape('M-31 -52Q-22 -44 -14 -30Q-6 -12 6 -4Q-24 -6 -28 -30Q-28 -42 -31 -52Z', linear(-20, -50, -10, -4, [[0, '#FFFBE8'], [1, '#F2CFA4']]));
  for (const [x, y] of [[-21, -34], [-16, -26], [-22, -24], [-13, -18]]) text += ellipse(x, y, 1.6, 2.4, '#A8543A', 'fill-opacity="0.8"');
  text += shape('M-6 -44Q10 -46 22 -30Q34 -20 46 -17Q24 -8 8 -14Q-6 -22 -6 -44Z', linear(20, -44, 0, -12, [[0, '#C9783F'], [1, '#7A3A44']])) + stroke('M2 -32Q14 -22 32 -18M0 -26Q10 -16 22 -15', '#FFD08A', 2, 'stroke-opacity="0.75"');
  text += ellipse(-17, -58, 5, 5.6, PLUM) + ellipse(-15.6, -60, 1.9, 1.9, '#FFFFFF') + ellipse(-12, -50, 4.4, 3, '#FF7A5A', 'fill-opacity="0.55"');
  return `<g transform="scale(${SHOWN})">${text}</g>`;
}

export function title() {
  const { d, width } = letters('Larkmoor');
  const half = width / 2;
  const layer = (colour, w, dy = 0) => shape(d, colour, `stroke="${colour}" stroke-width="${w}" stroke-linejoin="round"${dy ? ` transform="translate(0 ${dy})"` : ''}`);
  const gilt = linear(20, -130, -20, 24, [[0, '#FFF8CC'], [0.3, '#FFD35C'], [0.62, '#E8962B'], [1, '#A8571A']]);
  let text = `<g ${blur(9, 0.2)}>${shape(d, '#1A0C2E', 'stroke="#1A0C2E" stroke-width="34" stroke-linejoin="round" fill-opacity="0.7" stroke-opacity="0.7" transform="translate(-5 14)"')}</g>`;
  // Each stroke must be narrower than the one before, or it would bury it. A stroke reaches half
  // its width outwards, so 30 under 23 leaves a plum rim of 3.5. The first two are shifted down
  // and show as thickness below.
  text += layer('#1E0F2E', 33, 9) + layer('#43235A', 30, 5) + layer(PLUM, 30) + layer('#7A3F14', 23) + shape(d, gilt, `stroke="${gilt}" stroke-width="20" stroke-linejoin="round"`) + layer('#7A3F14', 13) + layer('#5A1A46', 11);
  text += shape(d, '#B5460F', 'transform="translate(-0.5 3)"') + shape(d, linear(0, -140, 0, 6, [[0, '#FFFFF4'], [0.4, '#FFF1B8'], [0.62, '#FFD04E'], [1, '#F58A2A']]));
  // light on the upper halves
  text += `<g ${clip(d)}><path d="M${round(-half - 20)} -200H${round(half + 20)}V-38Q0 -96 ${round(-half - 20)} -38Z" fill="${linear(0, -150, 0, -50, [[0, '#FFFFFF', 0.75], [1, '#FFFFFF', 0.12]])}"/></g>`;
  // The x positions follow the width of the word, while the heights are fixed for this arc and
  // size.
  for (const [x, y, s] of [[-half + 26, -112, 1], [half * 0.42, -92, 0.7], [half - 12, -70, 0.85], [-half * 0.28, -92, 0.6]]) text += `<g transform="translate(${round(x)} ${y}) scale(${s})">${ellipse(0, 0, 17, 17, radial(0, 0, 17, [[0, '#FFFFFF', 0.9], [0.4, '#FFF0B0', 0.3], [1, '#FFF0B0', 0]]))}${shape('M0 -19Q1.6 -1.6 19 0Q1.6 1.6 0 19Q-1.6 1.6 -19 0Q-1.6 -1.6 0 -19Z', '#FFFFFF')}</g>`;
  return `<g transform="scale(${SHOWN})">${text}</g>`;
}

// The program's own sign, which the system shows beside its window's title: the lark before the evening sky. It has to speak at 16 pixels.
import { linear, radial, takeDefinitions } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';
import { ellipse, rect, shape } from './street/kit.mjs';
import { lark } from './street/title.mjs';

const SIDE = 128;

export function writeWindow() {
  const sky = linear(0, 0, 0, SIDE, [[0, '#4A2A78'], [0.55, '#C2507C'], [1, '#FFB45C']]);
  const content = shape(rect(3, 3, 122, 122, 28), sky, 'stroke="#F7C860" stroke-width="5"')
    + ellipse(62, 70, 50, 50, radial(62, 70, 50, [[0, '#FFF3C4', 0.9], [1, '#FFD98A', 0]]))
    + `<g transform="translate(58 113) scale(1.4)">${lark()}</g>`;
  writeCollection('window', { icon: svg([0, 0, SIDE, SIDE], `<defs>${takeDefinitions(content)}</defs>${content}`) }, {});
}

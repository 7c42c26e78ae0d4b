// The bag of the town's dock: a small picture, cut along its zip, so that it can open.
import { linear, motif, takeDefinitions } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

const SIZE = 64, GROUND = 60;
// Both pieces reach under each other by a hair.
const zip = (y) => `L13.4 ${25.4 + y}C18 ${16.6 + y} 25 ${12.3 + y} 32 ${12.3 + y}S46 ${16.6 + y} 50.6 ${25.4 + y}L56 ${26 + y}H64`;

const drawn = (content, clip) =>
  svg([0, 0, SIZE, SIZE], `<defs>${clip ? `<clipPath id="cut"><path d="${clip}"/></clipPath>` : ''}${takeDefinitions(content)}</defs>${clip ? `<g clip-path="url(#cut)">${content}</g>` : content}`);

export function writeBag() {
  const picture = motif('1f392', 0, 0, SIZE, SIZE);
  const sprites = {
    inside: drawn(`<path d="M11.6 26C13 -5 51 -5 52.4 26C46 17 39 13 32 13S18 17 11.6 26Z" fill="${linear(32, 3, 32, 18, [[0, '#8A1450'], [1, '#3A0B33']])}"/>`),
    lid: drawn(picture, `M0 0V27H8${zip(1)}V0Z`),
    body: drawn(picture, `M0 64V26H8${zip(0)}V64Z`),
  };
  writeCollection('bag', sprites, {
    sprites: [['name', 'anchor x', 'anchor y'], ['inside', 32, 26], ['lid', 32, 20], ['body', 32, GROUND]],
    joints: [['part', 'parent', 'x', 'y'], ['inside', 'body', 0, GROUND - 26], ['lid', 'body', 0, GROUND - 20], ['body', '', 0, 0]],
  });
}

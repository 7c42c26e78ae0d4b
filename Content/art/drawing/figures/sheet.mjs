// A sheet of the player's wardrobe, to see whether all goes together: every piece on its figure, and every hat on every hairdo.
// node sheet.mjs FILE.png
import fs from 'node:fs';
import { Resvg } from '@resvg/resvg-js';
import { svg } from '../sprites.mjs';
import { animals } from './animals.mjs';
import { drawn } from './figure.mjs';
import { at, each, finished } from './paint.mjs';
import { dressed, icon, player } from './wardrobe.mjs';

const TONES = ['Light', 'Medium', 'Dark'];
const BASE = ['Top_Zero', 'Bottom_Zero', 'Boots_Zero'];
let [content, y] = ['', 0];
for (const gender of ['Female', 'Male']) {
  const figure = player(gender);
  // Skins that begin with the gender are the bodies in their tones, which wearing puts on by
  // itself; what remains are the pieces to show.
  const all = Object.keys(figure.skins).filter((name) => !name.startsWith(gender));
  const of = (kind) => all.filter((name) => name.startsWith(kind));
  const wearing = (tone, ...pieces) => drawn(dressed(figure, `${gender}_${TONES[tone % 3]}`, ...pieces));
  const others = all.filter((name) => !/^(Hair|Hat)/.test(name));
  // The basic piece of the same kind is left out, so a new top is not worn over Top_Zero. The
  // tones take turns by index.
  content += each(others, (name, i) => at(110 + i * 190, y + 420, wearing(i, 'Hair_001', ...BASE.filter((piece) => piece.split('_')[0] !== name.split('_')[0]), name), 0, 0.62));
  content += each(all, (name, i) => at(80 + i * 125, y + 500, icon(figure, name)));
  // One row for each hairdo, one column for each hat, with a bare head first. The replace touches
  // only the first group, the figure's outermost, and cuts it down to the bust.
  content += each(of('Hair'), (hair, row) => each(['', ...of('Hat')], (hat, i) => at(150 + i * 250, y + 1130 + row * 270, wearing(row + i, hair, ...BASE, ...(hat ? [hat] : [])), 0, 0.8).replace('<g', '<g clip-path="url(#bust)"')));
  // Each gender takes a band of 2300, so after both y is 4600, which then serves as the height of
  // the sheet.
  y += 2300;
}
content += each(Object.values(animals), (face, i) => at(1900 + i * 200, 900, face, 0, 1.4));
/**
 * The background goes in right behind the definitions and so lies under everything else.
 */
const text = svg([0, 0, 3900, y], finished(content).replace('<defs>', '<defs><clipPath id="bust"><rect x="-155" y="-680" width="310" height="335"/></clipPath>').replace('</defs>', `</defs><rect width="3900" height="${y}" fill="#6A4690"/>`));
fs.writeFileSync(process.argv[2], new Resvg(text, { fitTo: { mode: 'width', value: 1950 } }).render().asPng());

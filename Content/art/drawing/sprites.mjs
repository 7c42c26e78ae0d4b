// Writes collections: an SVG for each sprite, and their table.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

export const ART = path.join(path.dirname(fileURLToPath(import.meta.url)), '..');

// One SVG unit is one reference unit; a soft drawing may be kept smaller by `scale`.
export const svg = ([x, y, width, height], content, scale = 1) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${+(width * scale).toFixed(2)}" height="${+(height * scale).toFixed(2)}" viewBox="${x} ${y} ${width} ${height}">${content}</svg>`;

// sprites: { name: SVG text }; tables: { name: rows, the first one the head }; texts: other files
export function writeCollection(name, sprites, tables, texts = {}, art = ART) {
  const folder = path.join(art, name);
  fs.rmSync(folder, { recursive: true, force: true });
  fs.mkdirSync(folder, { recursive: true });
  const write = (file, text) => fs.writeFileSync(path.join(folder, file), `${text}\n`);
  for (const [sprite, text] of Object.entries(sprites)) write(`${sprite}.svg`, text);
  for (const [table, rows] of Object.entries(tables)) write(`${table}.tsv`, rows.map((row) => row.join('\t')).join('\n'));
  for (const [file, text] of Object.entries(texts)) write(file, text);
}

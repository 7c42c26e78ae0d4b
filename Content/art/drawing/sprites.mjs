// Writes collections: an SVG for each sprite, and their table.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { Resvg } from '@resvg/resvg-js';

const ART = path.join(path.dirname(fileURLToPath(import.meta.url)), '..');

// Visible bounds of an SVG text: x, y, width, height in its own units
export function visibleBounds(text) {
  const [left, top] = text.match(/viewBox="([^"]+)"/)[1].split(' ').map(Number);
  // a small picture reaches a sixteenth less far than its frame
  const framed = text.replace(/<image [^>]*?x="(\S+)" y="(\S+)" width="(\S+)" height="(\S+)"\/>/g, (_, x, y, w, h) => `<rect x="${+x + w / 16}" y="${+y + h / 16}" width="${w * 0.875}" height="${h * 0.875}"/>`);
  const { width, height, pixels } = new Resvg(framed).render();
  let [x0, y0, x1, y1] = [width, height, 0, 0];
  for (let y = 0, i = 3; y < height; y++)
    for (let x = 0; x < width; x++, i += 4)
      if (pixels[i] > 1) [x0, y0, x1, y1] = [Math.min(x0, x), Math.min(y0, y), Math.max(x1, x), Math.max(y1, y)];
  return [left + x0, top + y0, x1 - x0 + 1, y1 - y0 + 1];
}

// One SVG unit is one reference unit; a soft drawing may be kept smaller by `scale`.
export const svg = ([x, y, width, height], content, scale = 1) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${+(width * scale).toFixed(2)}" height="${+(height * scale).toFixed(2)}" viewBox="${x} ${y} ${width} ${height}">${content}</svg>`;

// sprites: { name: SVG text }; tables: { name: rows, the first one the head }; texts: other files
export function writeCollection(name, sprites, tables, texts = {}) {
  const folder = path.join(ART, name);
  fs.rmSync(folder, { recursive: true, force: true });
  fs.mkdirSync(folder, { recursive: true });
  const write = (file, text) => fs.writeFileSync(path.join(folder, file), `${text}\n`);
  for (const [sprite, text] of Object.entries(sprites)) write(`${sprite}.svg`, text);
  for (const [table, rows] of Object.entries(tables)) write(`${table}.tsv`, rows.map((row) => row.join('\t')).join('\n'));
  for (const [file, text] of Object.entries(texts)) write(file, text);
}

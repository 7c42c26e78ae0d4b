// node write.mjs FOLDER    writes an SVG for each sprite, and their table, in a folder for each game. The build does so by itself.
import fs from 'node:fs';
import path from 'node:path';
import { seed, svg } from './kit.mjs';

const GAMES = ['mahjong', 'battle', 'bingo', 'puzzle', 'flow', 'flasks', 'pairs', 'words', 'scratch', 'booths', 'portal', 'places'];

function write(folder, sprites) {
  fs.mkdirSync(folder, { recursive: true });
  const rows = [['name', 'width', 'height', 'left', 'top', 'right', 'bottom', 'slice']];
  for (const [name, { width, height, room, body, slice }] of Object.entries(sprites)) {
    fs.writeFileSync(path.join(folder, `${name}.svg`), svg([-width / 2 - room, -height / 2 - room, width + 2 * room, height + 2 * room], body));
    rows.push([name, width, height, room, room, room, room, slice ? Array(4).fill(slice).join(' ') : '']);
  }
  fs.writeFileSync(path.join(folder, 'sprites.tsv'), rows.map((row) => `${row.join('\t')}\n`).join(''));
}

const folder = process.argv[2];
for (const name of GAMES) {
  seed(1);
  const { sprites, apart = {}, textures } = await import(`./${name}.mjs`);
  if (textures) write(path.join(folder, 'textures/GUI/MiniGames', name), textures);
  if (sprites) write(path.join(folder, 'art/games', name), sprites);
  for (const [own, large] of Object.entries(apart)) write(path.join(folder, 'art/games', name, own), { [own]: large }); // too large to share an atlas
}

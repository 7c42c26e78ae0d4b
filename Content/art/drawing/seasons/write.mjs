// node write.mjs FOLDER    draws what the seasons bring: roads, chests and the owls' tower. What is large is a collection of its own.
import fs from 'node:fs';
import path from 'node:path';
import { svg as brushed } from '../games/kit.mjs';
import { svg } from '../sprites.mjs';
import { chests, joints } from './chests.mjs';
import { HIGH, WIDE } from './land.mjs';
import { landscapes } from './roads.mjs';
import { sprites as things } from './things.mjs';
import { tower } from './tower.mjs';

/**
 * Without the argument path.join throws here, before anything is written.
 */
const folder = path.join(process.argv[2], 'art/seasons');
/**
 * Names may contain folders, which are made on the way.
 */
const save = (name, text) => {
  fs.mkdirSync(path.dirname(path.join(folder, name)), { recursive: true });
  fs.writeFileSync(path.join(folder, name), text);
};
const table = (name, rows) => save(`${name}.tsv`, rows.map((row) => `${row.join('\t')}\n`).join(''));

// As many pixels as one texture holds
for (const [name, draw] of Object.entries(landscapes)) save(`${name}/land.svg`, svg([0, 0, WIDE, HIGH], draw(), 0.75));

const sizes = [['name', 'width', 'height', 'left', 'top', 'right', 'bottom']];
for (const [name, { width, height, room, body }] of Object.entries(things)) {
  // The room is added on all four sides, so shadows and glows are not cut off. The lock, 44 by 50
  // with a room of 6, gets a box of 56 by 62 from -28, -31. The table keeps the size without the
  // room.
  save(`things/${name}.svg`, brushed([-width / 2 - room, -height / 2 - room, width + 2 * room, height + 2 * room], body));
  sizes.push([name, width, height, room, room, room, room]);
}
table('things/sprites', sizes);

const anchors = [['name', 'anchor x', 'anchor y']];
for (const [name, { box, body }] of Object.entries(chests)) {
  save(`chests/${name}.svg`, brushed(box, body));
  // The negated corner is the distance from the picture's left and upper edge to the drawing's 0,
  // 0.
  anchors.push([name, -box[0], -box[1]]);
}
table('chests/sprites', anchors);
table('chests/joints', joints);

for (const [name, draw] of Object.entries(tower)) {
  const { box, text, scale } = draw();
  save(`tower/${name}.svg`, svg(box, text, scale));
}

// node write.mjs FOLDER    writes the rooms of Lark Cottage: a collection for each, where everything stands in it, and an icon for each piece.
import fs from 'node:fs';
import path from 'node:path';
import { at, clipped, rect, round, seed, svg } from '../games/kit.mjs';
import { svg as built } from '../sprites.mjs';
import { cart } from './cart.mjs';
import { Garret } from './garret.mjs';
import { ROOM_H, ROOM_W, house } from './house.mjs';
import { Kitchen } from './kitchen.mjs';
import { Parlour } from './parlour.mjs';
import { FLOOR, HALF, HEIGHT } from './shell.mjs';
import { TASTES } from './tastes.mjs';

/**
 * The keys name the folders and files that are written, and their order is that of the rows in
 * rooms.tsv.
 */
const ROOMS = { Parlour, Kitchen, Garret };
const folder = process.argv[2];
/**
 * Makes missing folders and replaces a file that is there. Files of pieces that no longer exist
 * are left behind.
 */
const save = (name, text) => { fs.mkdirSync(path.dirname(path.join(folder, name)), { recursive: true }); fs.writeFileSync(path.join(folder, name), text); };
/**
 * Cells are joined as they are, so none may hold a tab or a line break.
 */
const table = (name, rows) => save(name, rows.map((row) => `${row.join('\t')}\n`).join(''));
// A soft drawing needs fewer pixels.
const drawing = (box, body, share = 1) => svg(box, body).replace(/width="[^"]*" height="[^"]*"/, `width="${box[2] * share}" height="${box[3] * share}"`);

/** All that is in a room, from the back: pictures that stay, and the pieces of each slot. */
function contents(room) {
  const [[wall, paint, wallMarker], [floor, lay, floorMarker]] = [room.walls, room.floors];
  // Walls and floors are painted in the room's coordinates, then moved up by y to begin at 0 in
  // their own box. The marker is moved likewise, and writeRoom adds y again, so it ends where the
  // room put it.
  const large = (slot, draw, y, height, [mx, my], icon) => ({ slot, x: 0, y, box: [-HALF, 0, 2 * HALF, height], old: true, share: 0.5, marker: [mx, my - y], icon, large: true, draw: (t) => at(0, -y, draw(t)) });
  // The order is that of the layers: wall, floor, things, and the light over them all. The light
  // has no slot, and its draw is a finished drawing, not a function.
  return [large(wall, paint, 0, FLOOR, wallMarker, [-120, 240, 260]), large(floor, lay, FLOOR, HEIGHT - FLOOR, floorMarker, [30, 118, 220]), ...room.things, { picture: 'light', x: 0, y: 0, box: [-HALF, 0, 2 * HALF, HEIGHT], share: 0.25, draw: room.light }];
}
const pieces = (thing) => Object.values(TASTES).filter((t) => t.name !== 'Old' || thing.old);

function writeRoom(name, room) {
  const [sprites, places, slots] = [[['name', 'anchor x', 'anchor y']], [['name', 'slot', 'x', 'y']], [['name', 'on', 'x', 'y']]];
  const write = (sprite, thing, body) => {
    save(`art/cottage/${name}/${sprite}.svg`, drawing(thing.box, body, thing.share));
    // The anchor is where the piece's 0, 0 lies, counted from the picture's upper left corner: a
    // box starting at -896, 0 gives 896, 0.
    sprites.push([sprite, -thing.box[0], -thing.box[1]]);
    places.push([sprite, thing.slot ?? '', thing.x, thing.y]);
  };
  for (const thing of contents(room)) {
    // Seeding for each thing keeps its picture the same when others are added or moved. Its tastes
    // share one run of numbers, however, so their order counts.
    seed(1);
    if (!thing.slot) {
      write(thing.picture, thing, thing.draw);
      continue;
    }
    const [mx, my] = thing.marker ?? [0, 0];
    // One row for each slot, while places gets one for each taste of it.
    slots.push([thing.slot, thing.on ?? '', thing.x + mx, thing.y + my]);
    const [left, top, width, height] = thing.box;
    // Without an icon of its own, a piece is shown around the middle of its box, in a square of 94
    // percent of the longer side. A box of 100 by 200 gives a side of 188.
    const [x, y, side] = thing.icon ?? [left + width / 2, top + height / 2, Math.max(width, height) * 0.94];
    const square = [x - side / 2, y - side / 2, side, side];
    for (const t of pieces(thing)) {
      const body = thing.draw(t);
      write(`${thing.slot}${t.name}`, thing, body);
      // The share of 128 / side makes each icon 128 wide, whatever the piece measures. Walls and
      // floors would fill the square, so they are cut to a rounded one, 5 percent in from each
      // edge.
      save(`furniture/${thing.slot}${t.name}.svg`, drawing(square, thing.large ? clipped(rect(...square.map((n, i) => n + (i < 2 ? side * 0.05 : -side * 0.1)), side * 0.12, '#000'), body) : body, 128 / side));
    }
  }
  for (const [file, rows] of Object.entries({ sprites, places, slots })) table(`art/cottage/${name}/${file}.tsv`, rows);
}
// The same pieces as the doll's house shows them, cut where its room ends; x and y lead from the room's middle to theirs, y up.
const small = [['room', 'slot', 'picture', 'x', 'y']];
function writeSmall(name, room) {
  // One scale serves both directions, taken from the height. side is half the small room's width,
  // in the units of the large view.
  const scale = ROOM_H / HEIGHT;
  const side = ROOM_W / 2 / scale;
  for (const thing of contents(room)) {
    const [left, top] = [Math.max(thing.x + thing.box[0], -side), Math.max(thing.y + thing.box[1], 0)];
    const [right, bottom] = [Math.min(thing.x + thing.box[0] + thing.box[2], side), Math.min(thing.y + thing.box[1] + thing.box[3], HEIGHT)];
    // A piece wholly outside the small room gets neither picture nor row.
    if (left >= right || top >= bottom) continue;
    const box = [left, top, right - left, bottom - top].map((n) => n * scale);
    const write = (picture, body) => save(`art/cottage/house/${name}-${picture}.svg`, drawing(box, `<g transform="scale(${scale}) translate(${thing.x} ${thing.y})">${body}</g>`, thing.picture === 'light' ? 0.5 : 1));
    // The same seed and the same order of tastes as in writeRoom, so that both sizes show the same
    // drawing.
    seed(1);
    if (thing.slot) for (const t of pieces(thing)) write(thing.slot + t.name, thing.draw(t));
    else write(thing.picture, thing.draw);
    // A slot is listed once, with its Cottage picture. The last cell is ROOM_H / 2 less the middle
    // of the box, which turns y upwards: a box as high as the room gives 0.
    small.push([name, thing.slot ?? '', thing.picture ?? `${thing.slot}Cottage`, round(box[0] + box[2] / 2), round((ROOM_H - box[3]) / 2 - box[1])]);
  }
}

for (const [name, room] of Object.entries(ROOMS)) {
  writeRoom(name, room);
  writeSmall(name, room);
}
// Must wait until the loop is done, as writeSmall adds the rows of every room to the one list.
table('art/cottage/house/rooms.tsv', small);
for (const [name, draw] of Object.entries(house)) {
  const { box, text } = draw();
  save(`art/cottage/house/${name}.svg`, built(box, text, name === 'shade' ? 0.5 : 1));
}
for (const [name, [x, y, w, h, body]] of Object.entries(cart.sprites)) save(`art/cottage/cart/${name}.svg`, svg([x, y, w, h], body));
// Each sprite begins with the x and y of its box, so the anchor is their negative, as in
// writeRoom.
table('art/cottage/cart/sprites.tsv', [['name', 'anchor x', 'anchor y'], ...Object.entries(cart.sprites).map(([name, [x, y]]) => [name, -x, -y])]);
table('art/cottage/cart/joints.tsv', [['part', 'parent', 'x', 'y'], ...cart.parts]);

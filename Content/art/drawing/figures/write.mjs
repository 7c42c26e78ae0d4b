// Writes every figure as a collection of parts and a skeleton file, and the portraits as one more; beside them icons of clothes, faces for strangers, monsters in one piece:
// node write.mjs FOLDER. The build does so by itself: a thousand parts are kept as this code only.
import fs from 'node:fs';
import path from 'node:path';
import { svg, writeCollection } from '../sprites.mjs';
import { animals } from './animals.mjs';
import { CAST } from './cast.mjs';
import { drawn, jointOf, partOf, person, portrait } from './figure.mjs';
import { MONSTERS } from './monsters.mjs';
import { CAMERA, PERSON, PLAYER, WORKSHOP, monsterMovements, skeletonFile } from './movements.mjs';
import { at, finished, round } from './paint.mjs';
import { photoCamera } from './props.mjs';
import { icon, player } from './wardrobe.mjs';

const HOVERING = ['Fairy', 'Spooks', 'StarVisitors'];
const FRAME = [-320, -460, 640, 920]; // no part reaches further from its joint
/**
 * Without an argument path.join throws here, before anything is deleted.
 */
const [ART, SKELETONS] = ['art', 'skeletons'].map((folder) => path.join(process.argv[2], folder));
// The whole target folder goes, whatever else it holds, so that no part of an earlier run is left
// over. This has to come before the first file is written.
fs.rmSync(process.argv[2], { recursive: true, force: true });
fs.mkdirSync(SKELETONS, { recursive: true });

function write(name, figure, animations) {
  const [sprites, rows] = [{}, [['name', 'anchor x', 'anchor y']]];
  for (const [skin, pictures] of [['', figure.pictures], ...Object.entries(figure.skins ?? {})])
    for (const [picture, content] of Object.entries(pictures).filter(([, content]) => content)) {
      // Moving the content by the joint's negative place puts every joint at 0,0 of the same
      // frame. That is why all rows can have the same anchor, 320, 460.
      const [x, y] = jointOf(figure.parts, partOf(figure.parts, picture));
      const sprite = skin ? `${skin}-${picture}` : picture;
      sprites[sprite] = svg(FRAME, finished(at(-x, -y, content)));
      rows.push([sprite, -FRAME[0], -FRAME[1]]);
    }
  // Places become steps from the parent, with y turned to point up: a joint at 10, -200 under a
  // parent at 4, -150 gives 6, 50. A part without a parent is measured from the floor. Both ends
  // are rounded before the subtraction, so the steps add up along a chain.
  const joints = figure.parts.map(([part, parent]) => {
    const [[x, y], [a, b]] = [jointOf(figure.parts, part), parent ? jointOf(figure.parts, parent) : [0, figure.floor]];
    return [part, parent, round(round(x) - round(a)), round(round(b) - round(y))];
  });
  writeCollection(`figures/${name}`, sprites, { sprites: rows, joints: [['part', 'parent', 'x', 'y'], ...joints] }, {}, ART);
  // Names the collection just written, so the two must keep the same name.
  fs.writeFileSync(path.join(SKELETONS, `${name}.xml`), skeletonFile(`figures/${name}`, animations, Object.keys(figure.skins ?? {})));
}

write('PhotoCamera', photoCamera(), CAMERA);
const [faces, icons, walkers] = [{}, {}, {}];
const square = (content) => svg([-64, -64, 128, 128], finished(content));
for (const [name, look] of Object.entries(CAST)) {
  const figure = person(look);
  write(name, figure, name === 'NellSprocket' ? WORKSHOP : PERSON);
  faces[name] = square(portrait(figure, look.ground));
}
for (const gender of ['Female', 'Male']) {
  const figure = player(gender);
  write(gender, figure, PLAYER);
  // Body tones are skins as well, but begin with the gender and get no icon.
  for (const piece of Object.keys(figure.skins).filter((skin) => !skin.startsWith(gender))) icons[`${gender}_${piece}`] = square(icon(figure, piece));
}
for (const [family, { ground, members }] of Object.entries(MONSTERS))
  for (const [name, { size, draw }] of Object.entries(members)) {
    const figure = draw();
    // Whether a monster hovers is decided by its family, not by its own name.
    write(name, figure, monsterMovements(HOVERING.includes(family)));
    faces[name] = square(portrait(figure, ground, undefined, 0.48));
    // The shadow is emptied in a copy, so the figure itself keeps it.
    walkers[name] = svg([-240, -460, 480, 480], finished(at(0, 0, drawn({ ...figure, pictures: { ...figure.pictures, shadow: '' } }), 0, size)), 0.16);
  }
// Holds people and monsters together, hence written after both loops; a name used in both would
// lose the earlier face.
writeCollection('faces', faces, {}, {}, ART);
// Goes beside the art folder, not into it, as do the two collections below.
writeCollection('clothes', icons, {}, {}, process.argv[2]);
writeCollection('walkers', walkers, {}, {}, process.argv[2]); // monsters in the streets
writeCollection('textures/GUI/Avatar', Object.fromEntries(Object.entries(animals).map(([name, content]) => [name, square(content)])), {}, {}, process.argv[2]);

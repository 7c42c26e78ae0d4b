// The hidden-object rooms: each layer trimmed to what shows of it, and the room as data.
import { attic } from './rooms/attic.mjs';
import { harbour } from './rooms/harbour.mjs';
import { visibleBounds, writeCollection } from './sprites.mjs';

export function writeRooms() {
  for (const { id, camera, mood, lamps, layers, lanterns, windowLight } of [attic(), harbour()]) {
    const sprites = {};
    const rows = [['name', 'x', 'y', 'width', 'height']];
    // filter makes a new array, so the window light added below becomes a sprite without entering
    // the room's list of layers.
    const drawn = layers.filter(({ layer }) => layer);
    if (windowLight) drawn.push({ draw: 'window-light', layer: windowLight });
    for (const { draw, layer } of drawn) {
      // The layer is written out twice: whole, to find what shows of it, and then cropped to those
      // bounds, which also go into the table so that the sprite can be put back in its place.
      const bounds = visibleBounds(layer.svg());
      sprites[`${id}-${draw}`] = layer.svg(bounds);
      rows.push([`${id}-${draw}`, ...bounds]);
    }
    const lines = layers.map(({ draw, blend, pictures }) => (draw ? JSON.stringify({ draw: `${id}-${draw}`, blend }) : `{"pictures":[\n  ${pictures.map((one) => JSON.stringify(one)).join(',\n  ')}]}`));
    // This cuts digits off and does not round: 12.3789 becomes 12.3.
    const glows = JSON.stringify(lanterns).replace(/(\.\d)\d+/g, '$1');
    const room = `{"id":"${id}","camera":${JSON.stringify(camera)},"mood":"${mood}","lamps":${JSON.stringify(lamps)},\n"lanterns":${glows},\n"layers":[\n ${lines.join(',\n ')}]}`;
    writeCollection(`rooms/${id}`, sprites, { sprites: rows }, { [`${id}.json`]: room });
  }
}

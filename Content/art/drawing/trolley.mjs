// The shopping cart of the town's dock.
import { motif } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

/**
 * The anchor is halfway across and at GROUND, so 4 of the 64 units lie below the line it stands
 * on.
 */
const SIZE = 64, GROUND = 60;

export function writeTrolley() {
  writeCollection('trolley', { body: svg([0, 0, SIZE, SIZE], motif('1f6d2', 0, 0, SIZE, SIZE)) }, {
    sprites: [['name', 'anchor x', 'anchor y'], ['body', SIZE / 2, GROUND]],
    joints: [['part', 'parent', 'x', 'y'], ['body', '', 0, 0]],
  });
}

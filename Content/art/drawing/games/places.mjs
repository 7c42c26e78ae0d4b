// What a game's window shows: its booth at the fair, or the tent of the duels.
import { sprites as battle } from './battle.mjs';
import { sprites as fair } from './booths.mjs';
import { at, named, sprite } from './kit.mjs';

const place = (backdrop, x, y, scale, thing) => sprite(352, 204, 0, at(x, y, backdrop, scale) + thing);
const booths = Object.keys(fair).filter((name) => fair[`${name}_locked`]);

export const textures = {
  ...named(booths, (name, i) => ({ [name]: place(fair.backdrop, 105 - i * 35, -8, 0.42, at(0, 10, fair[name], 0.92)) })),
  MemoryCards: place(battle.backdrop, 0, 0, 0.27, at(0, 0, battle.versus, 1.1)),
};

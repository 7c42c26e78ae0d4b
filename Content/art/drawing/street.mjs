// The sprites of the street at dusk. The templates in templates/Street say where each lies.
import { visibleBounds } from './bounds.mjs';
import { mix, radial, recolour, takeDefinitions } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';
import { ellipse } from './street/kit.mjs';
import { HOUSES } from './street/houses.mjs';
import { castle, cloud, eyelids, farCrest, hills, moon, nearCrest, sky, star } from './street/sky.mjs';
import { lark, title } from './street/title.mjs';
import * as things from './street/things.mjs';

const WIDTH = 2000; // widest view, and how far the nearest layers move
const HEIGHT = 768;
/**
 * mix() moves a colour this way by the given share: 0.14 for the clock tower, 0.3 for the houses
 * across the square.
 */
const HAZE = '#A85C8C';

/**
 * Builds the sprites one after the other in memory and hands them over in a single call at the
 * end. A name is the key of its sprite, so a second sprite of the same name would replace the
 * first drawing and still add a second row to the table.
 */
export function writeStreet() {
  const sprites = {};
  const rows = [['name', 'anchor x', 'anchor y', 'notes']];
  // content is drawn around (0, 0), its anchor; detail: soft things need fewer pixels
  const sprite = (name, content, { detail = 1, view, notes = '', tone = (colour) => colour, keep } = {}) => {
    const text = recolour(`<defs>${takeDefinitions(content, keep)}</defs>${content}`, tone);
    // Content without a view has to fit x -1100 to 1100 and y -600 to 800, the canvas it is
    // measured on. A view fixes the frame instead, whatever is drawn inside.
    const bounds = view ?? visibleBounds(svg([-1100, -600, 2200, 1400], text));
    sprites[name] = svg(bounds, text, detail);
    // The anchor counts from the upper left corner of the picture, so it is the negated start of
    // the frame: a view from (-1000, -70) gives the anchor 1000, 70.
    rows.push([name, -bounds[0], -bounds[1], notes]);
  };
  // what glows is a sprite of its own
  const litSprite = (name, text, glow, options) => {
    // Body and glow are both drawn before either is written. The body goes first with keep set,
    // which sprite passes on to takeDefinitions; the call for the glow leaves it out.
    sprite(name, text, { ...options, keep: true });
    // The options stay with the body, so neither its haze nor its note reaches the halo.
    sprite(`${name}-light`, glow, { detail: 0.5 });
  };

  // ---- sky ----
  sprite('sky', sky(WIDTH), { detail: 0.25, view: [-WIDTH / 2, 0, WIDTH, HEIGHT] });
  sprite('star', star());
  sprite('moon', moon(), { notes: 'with its halo' });
  for (let i = 0; i < 3; i++) sprite(`cloud-${i + 1}`, cloud(i));

  // ---- hills, castle ----
  const stronghold = castle();
  litSprite('castle', stronghold.text, stronghold.light);
  sprite('castle-eyelids', eyelids());
  sprite('hills-far', hills(WIDTH, farCrest, ['#C9688A', '#8A4A8E'], 3), { detail: 0.5, view: [-WIDTH / 2, -70, WIDTH, 230] });
  sprite('hills-near', hills(WIDTH, nearCrest, ['#9A4F84', '#5A3478'], 9), { detail: 0.5, view: [-WIDTH / 2, -50, WIDTH, 210] });

  // ---- houses across the square: the same ones, small and hazy ----
  const hazy = (amount) => (colour) => mix(colour, HAZE, amount);
  const tower = things.clockTower();
  litSprite('clock-tower', tower.parts.join(''), tower.lights.join(''), { tone: hazy(0.14) });
  // Each far house is built anew with the same seed as the near one, so the two match. Scaling
  // about (0, 0) keeps the foot on the anchor, and a storey of 112 shrinks to about 54. The lights
  // are not used here, so a far house has no halo sprite.
  for (const name of ['inn', 'flower-shop', 'clockmaker', 'bakery']) sprite(`far-${name}`, `<g transform="scale(0.48)">${HOUSES[name]().parts.join('')}</g>`, { tone: hazy(0.3) });

  // ---- the square ----
  sprite('square', things.square(WIDTH), { detail: 0.5, view: [-WIDTH / 2, 0, WIDTH, 84] });
  sprite('tree-autumn', things.tree('autumn', 3));
  sprite('tree-copper', things.tree('copper', 8));
  sprite('tree-green', things.tree('green', 12));
  sprite('fountain', things.fountain());

  // ---- the near row ----
  for (const [name, draw] of Object.entries(HOUSES)) {
    const house = draw();
    litSprite(name, house.parts.join(''), house.lights.join(''));
  }

  // ---- street ----
  sprite('paving', things.paving(500, 4), { view: [0, -2, 504, 190], notes: 'repeats every 500' });
  sprite('light-pool', things.pool(150, 30), { detail: 0.25, notes: 'light on the ground' });
  sprite('glow', things.glow(128), { detail: 0.5, notes: 'soft round light' });
  sprite('flower-tub', things.flowerTub(['#FF7FA8', '#FFFFFF', '#FFD34D'], 3));
  sprite('flower-tub-blue', things.flowerTub(['#9AB8FF', '#FFFFFF', '#C79AF0'], 4));
  sprite('topiary', things.topiary());
  sprite('bench', things.bench());
  sprite('crates-bread', things.crates([['1f956', -38, -16, 40], ['1f35e', -18, -18, 34], ['1f34e', 18, -22, 26], ['1f34e', 42, -22, 26], ['1f34f', 30, -26, 26], ['1f34e', 12, -28, 22]]));
  sprite('crates-finds', things.crates([['1f3ba', -40, -14, 42], ['1f4da', -18, -20, 36], ['1f9f8', 22, -18, 42], ['1f3a9', 46, -22, 34]]));

  // ---- lamps and lanterns ----
  sprite('lamp-post', things.lampPost());
  sprite('lantern-rope', things.lanternRope(470, 52), { notes: 'hangs from both ends' });
  for (const colour of Object.keys(things.PAPERS)) litSprite(`lantern-${colour}`, things.lantern(colour), things.lanternLight(colour), { notes: 'hangs from its anchor' });

  // ---- before the view ----
  sprite('branch', things.branch(21, 460), { detail: 0.5, notes: 'grows from the upper left corner' });
  sprite('railing', things.railing(330), { detail: 0.5, notes: 'lower left corner' });
  // The corners lie 640 from the middle (512² + 384² = 640²) and get the full 0.62. Everything
  // within 0.62 of 640, about 397, stays clear, which includes the middle of the upper and lower
  // edge at 384; the middle of the left and right edge, at 512, is slightly darkened.
  sprite('vignette', ellipse(0, 0, 1, 1, 'none') + `<rect x="-512" y="-384" width="1024" height="768" fill="${radial(0, 0, 640, [[0, '#1E0F3A', 0], [0.62, '#1E0F3A', 0], [0.85, '#1E0F3A', 0.28], [1, '#1E0F3A', 0.62]])}"/>`, { detail: 0.125, view: [-512, -384, 1024, 768], notes: 'stretched over the whole view' });

  // ---- what flies ----
  for (const [name, look] of Object.entries(things.LEAVES)) sprite(name, things.leaf(look), { notes: 'falls and turns; .6 to 1.2' });
  sprite('firefly', things.firefly(), { notes: 'additive; also dust in the light' });
  sprite('smoke', things.smoke(), { notes: 'rises from chimneys, growing from .4 to 1.6' });

  // ---- the game's name ----
  sprite('title', title(), { notes: 'between the roofs; at least 620 wide' });
  sprite('lark', lark(), { notes: 'stands on the title, 51 to the left and 119 up' });

  writeCollection('street', sprites, { sprites: rows });
}

// The street at dusk: its sprites, and a scene that says where each lies.
import { mix, radial, random, recolour, round, takeDefinitions } from './paint.mjs';
import { svg, visibleBounds, writeCollection } from './sprites.mjs';
import { ellipse } from './street/kit.mjs';
import { HOUSES } from './street/houses.mjs';
import { SUN, castle, cloud, farCrest, hills, moon, nearCrest, sky, star } from './street/sky.mjs';
import { title } from './street/title.mjs';
import * as things from './street/things.mjs';

const WIDTH = 2000; // widest view, and how far the nearest layers move
const HEIGHT = 768;
const FOOT = 618; // where the houses stand, from the top of the view
const HAZE = '#A85C8C';

export function writeStreet() {
  const sprites = {};
  const rows = [['name', 'anchor x', 'anchor y', 'notes']];
  const scene = [['name', 'x', 'y', 'z', 'parallax', 'scale', 'alpha', 'mirrored', 'blend', 'edge', 'motion']];
  // content is drawn around (0, 0), its anchor; detail: soft things need fewer pixels
  const sprite = (name, content, { detail = 1, view, notes = '', tone = (colour) => colour, keep } = {}) => {
    const text = recolour(`<defs>${takeDefinitions(content, keep)}</defs>${content}`, tone);
    const bounds = view ?? visibleBounds(svg([-1100, -600, 2200, 1400], text));
    sprites[name] = svg(bounds, text, detail);
    rows.push([name, -bounds[0], -bounds[1], notes]);
  };
  // what glows is a sprite of its own
  const litSprite = (name, text, glow, options) => {
    sprite(name, text, { ...options, keep: true });
    sprite(`${name}-light`, glow, { detail: 0.5 });
  };
  // x from the middle of the view, y from its top
  const put = (name, x, y, z, parallax, { scale = 1, alpha = 1, mirrored, blend, edge, motion } = {}) =>
    scene.push([name, round(x), round(HEIGHT / 2 - y), z, parallax, +scale.toFixed(2), alpha === 1 ? '' : round(alpha), mirrored ? 'yes' : '', blend ?? '', edge ?? '', motion ?? '']);
  const light = (name, x, y, z, parallax, options) => put(name, x, y, z, parallax, { blend: 'additive', motion: 'window', ...options });
  const next = random(2);

  // ---- sky ----
  sprite('sky', sky(WIDTH), { detail: 0.25, view: [-WIDTH / 2, 0, WIDTH, HEIGHT] });
  sprite('star', star());
  sprite('moon', moon(), { notes: 'with its halo' });
  for (let i = 0; i < 3; i++) sprite(`cloud-${i + 1}`, cloud(i), { notes: 'may drift' });
  put('sky', 0, 0, 100, 0);
  for (let i = 0; i < 60; i++) {
    const y = 8 + next() ** 1.4 * 250;
    put('star', (next() - 0.5) * 1900, y, 98, 0.01, { scale: 0.35 + next() * 0.75, alpha: (1 - y / 330) * (0.5 + next() * 0.5), motion: 'star' });
  }
  put('moon', -442, 166, 96, 0.02);
  for (const [kind, x, y, scale, alpha] of [[1, 330, 96, 0.9, 0.95], [3, -180, 262, 0.7, 0.8], [2, 690, 168, 1.05, 0.95], [2, -720, 130, 1, 0.9], [3, 250, 292, 0.8, 0.85], [1, -560, 236, 0.7, 0.85], [3, 880, 66, 0.8, 0.8], [3, -900, 250, 0.9, 0.8]]) put(`cloud-${kind}`, x, y, 94, 0.05, { scale, alpha });

  // ---- hills, castle ----
  const stronghold = castle();
  litSprite('castle', stronghold.text, stronghold.light);
  sprite('hills-far', hills(WIDTH, farCrest, ['#C9688A', '#8A4A8E'], 3), { detail: 0.5, view: [-WIDTH / 2, -70, WIDTH, 230] });
  sprite('hills-near', hills(WIDTH, nearCrest, ['#9A4F84', '#5A3478'], 9), { detail: 0.5, view: [-WIDTH / 2, -50, WIDTH, 210] });
  put('hills-far', 0, 470, 88, 0.1);
  put('castle', -112, 438, 86, 0.12);
  light('castle-light', -112, 438, 85.9, 0.12);
  put('hills-near', 0, 478, 84, 0.16);

  // ---- houses across the square: the same ones, small and hazy ----
  const hazy = (amount) => (colour) => mix(colour, HAZE, amount);
  const tower = things.clockTower();
  litSprite('clock-tower', tower.parts.join(''), tower.lights.join(''), { tone: hazy(0.14) });
  const FAR = ['inn', 'flower-shop', 'clockmaker', 'bakery'];
  for (const name of FAR) sprite(`far-${name}`, `<g transform="scale(0.48)">${HOUSES[name]().parts.join('')}</g>`, { tone: hazy(0.3) });
  sprite('square', things.square(WIDTH), { detail: 0.5, view: [-WIDTH / 2, 0, WIDTH, 84] });
  put('square', 0, 544, 74, 0.42);
  [-930, -770, -620, -470, -330, -214, -96, 12, 226, 372, 520, 668, 812, 950].forEach((x, i) => put(`far-${FAR[i % 4]}`, x, 560, 72, 0.34, { mirrored: x > 60, scale: Math.abs(x) < 120 ? 0.78 : 0.9 }));
  put('clock-tower', 118, 568, 70, 0.36, { scale: 0.74 });
  light('clock-tower-light', 118, 568, 69.9, 0.36, { scale: 0.74 });

  // ---- the square ----
  sprite('tree-autumn', things.tree('autumn', 3));
  sprite('tree-copper', things.tree('copper', 8));
  sprite('tree-green', things.tree('green', 12));
  sprite('fountain', things.fountain());
  put('tree-copper', -150, 584, 62, 0.46, { scale: 0.62 });
  put('tree-autumn', 196, 586, 62, 0.46, { scale: 0.6 });
  put('fountain', 0, 606, 60, 0.5, { scale: 0.84 });

  // ---- the near row ----
  for (const [name, draw] of Object.entries(HOUSES)) {
    const house = draw();
    litSprite(name, house.parts.join(''), house.lights.join(''));
  }
  const ROW = [['inn', -884], ['flower-shop', -622], ['bakery', -368], ['curiosity-shop', 366], ['theatre', 694], ['clockmaker', 1000]];
  for (const [name, x] of ROW) {
    put(name, x, FOOT, 50, 0.66);
    light(`${name}-light`, x, FOOT, 49, 0.66);
  }

  // ---- street ----
  sprite('paving', things.paving(500, 4), { view: [0, -2, 504, 190], notes: 'repeats every 500' });
  for (let x = -1250; x < 1250; x += 500) put('paving', x, FOOT, 44, 0.66);
  sprite('light-pool', things.pool(150, 30), { detail: 0.25, notes: 'light on the ground' });
  sprite('glow', things.glow(128), { detail: 0.5, notes: 'soft round light' });
  for (const [x, scale] of [[-422, 1], [-300, 0.6], [418, 1], [300, 0.6], [694, 1.3], [-592, 1], [-690, 0.5], [-884, 1.2], [968, 1], [1068, 0.5]]) light('light-pool', x, FOOT + 12, 43, 0.66, { scale, alpha: 0.8 });

  sprite('flower-tub', things.flowerTub(['#FF7FA8', '#FFFFFF', '#FFD34D'], 3));
  sprite('flower-tub-blue', things.flowerTub(['#9AB8FF', '#FFFFFF', '#C79AF0'], 4));
  sprite('topiary', things.topiary());
  sprite('bench', things.bench());
  sprite('crates-bread', things.crates([['1f956', -38, -16, 40], ['1f35e', -18, -18, 34], ['1f34e', 18, -22, 26], ['1f34e', 42, -22, 26], ['1f34f', 30, -26, 26], ['1f34e', 12, -28, 22]]));
  sprite('crates-finds', things.crates([['1f3ba', -40, -14, 42], ['1f4da', -18, -20, 36], ['1f9f8', 22, -18, 42], ['1f3a9', 46, -22, 34]]));
  for (const [name, x, y, scale = 1] of [
    ['topiary', -232, 634], ['crates-bread', -470, 640], ['flower-tub', -346, 640, 0.8], ['topiary', 236, 634], ['crates-finds', 500, 640], ['flower-tub-blue', 364, 638, 0.8],
    ['flower-tub', -540, 640, 0.85], ['topiary', 560, 636], ['topiary', 828, 636], ['bench', -770, 640], ['flower-tub', -976, 640, 0.9], ['flower-tub-blue', 912, 640, 0.85],
  ]) put(name, x, y, 40, 0.68, { scale });

  // ---- lamps and lanterns ----
  sprite('lamp-post', things.lampPost());
  for (const x of [-178, 178, -560, 590, -1000, 1000]) {
    put('lamp-post', x, 662, 36, 0.74);
    put('glow', x, 662 - 212, 35.9, 0.74, { scale: 1.1, blend: 'additive', motion: 'lamp' });
    put('light-pool', x, 672, 42, 0.74, { scale: 1.25, blend: 'additive', motion: 'lamp' });
  }
  const string = things.lanternString(470, 0, 52, 9);
  litSprite('lanterns', string.text, string.light, { notes: 'hangs from both ends; may swing' });
  put('lanterns', -236, 338, 48, 0.66);
  light('lanterns-light', -236, 338, 47.9, 0.66, { motion: 'lamp' });

  // ---- before the view: counted from its edges ----
  sprite('branch', things.branch(21, 460), { detail: 0.5, notes: 'grows from the upper left corner' });
  sprite('railing', things.railing(330), { detail: 0.5, notes: 'lower left corner' });
  for (const side of [-1, 1]) {
    const [edge, mirrored] = [side < 0 ? 'left' : 'right', side > 0];
    put('branch', side * 190, -16, 12, 1, { edge, mirrored });
    put('railing', side * 150, 786, 10, 1, { edge, mirrored });
  }
  sprite('vignette', ellipse(0, 0, 1, 1, 'none') + `<rect x="-512" y="-384" width="1024" height="768" fill="${radial(0, 0, 640, [[0, '#1E0F3A', 0], [0.62, '#1E0F3A', 0], [0.85, '#1E0F3A', 0.28], [1, '#1E0F3A', 0.62]])}"/>`, { detail: 0.125, view: [-512, -384, 1024, 768], notes: 'stretched over the whole view' });
  put('vignette', 0, HEIGHT / 2, 8, 0, { edge: 'fill' });

  // ---- what flies ----
  for (const [name, look] of Object.entries(things.LEAVES)) sprite(name, things.leaf(look), { notes: 'falls and turns; .6 to 1.2' });
  sprite('firefly', things.firefly(), { notes: 'additive; also dust in the light' });
  sprite('smoke', things.smoke(), { notes: 'rises from chimneys, growing from .4 to 1.6' });

  // ---- the game's name ----
  sprite('title', title(), { notes: 'between the roofs; at least 620 wide' });
  put('title', 0, 204, 4, 0, { scale: 0.94 });

  const [head, ...placed] = scene;
  writeCollection('street', sprites, { sprites: rows, scene: [head, ...placed.sort((a, b) => b[3] - a[3])] });
}

// The town as sprites: its places, one sprite for each kind of thing on the map, the ground, and a map of what stands where.
import { visibleBounds } from './bounds.mjs';
import { motif, points, random, recolour, round, takeDefinitions } from './paint.mjs';
import { Building } from './town/kit.mjs';
import { BLURS, TINTS } from './town/ground.mjs';
import { GRADE, LIGHT, LIGHT_GRADIENTS, RAYS, lit } from './town/light.mjs';
import { bush, lamp } from './town/parts.mjs';
import { millSails, places } from './town/places.mjs';
import { firTree, leafTree } from './town/trees.mjs';
import { bridge, carriage, cloud, coupling, drop, flowerbed, house, jetty, locomotive, medallion, mist, pin, plate, puff, sailboat, shine, streak, tunnelMouth } from './town/things.mjs';
import { GROUND_DEFINITIONS, PLACES, drawTown, shadowLayer } from './town/world.mjs';
import { svg, writeCollection } from './sprites.mjs';

/**
 * Turns the drawn town into separate sprites and the tables that put them together again. Each
 * thing from drawTown() gets a row in the map, and classify() registers a sprite for its kind, so
 * that many things can share one drawing. Sprites are drawn around their anchor and coloured for
 * the light at one place; shared ones are lit for the brightest place and get a tint in their map
 * row instead. Ground and rays skip this path and cover the whole map. All of it is gathered in
 * writeTown() and written in one call at the end.
 */
const corners = (outline) => outline.flat().map((v) => Math.round(v)).join(' ');
/**
 * Each run of anything but a to z becomes one hyphen, digits included, so names that differ only
 * in digits would share a slug. Sprites, map and solids use the same slug to refer to a place.
 */
const slug = (name) => name.toLowerCase().replace(/[^a-z]+/g, '-');
/**
 * Takes only the form #RRGGBB: '#FF8000' gives 255, 128, 0.
 */
const channels = (colour) => [1, 3, 5].map((i) => parseInt(colour.slice(i, i + 2), 16));
/**
 * Rounds and clamps before padding, so callers may pass fractions and values out of range: 300,
 * 7.6, -2 gives '#ff0800'.
 */
const hex = (rgb) => '#' + rgb.map((v) => Math.max(0, Math.min(255, Math.round(v))).toString(16).padStart(2, '0')).join('');
/**
 * Each row of the matrix has five numbers: three factors, one that is skipped here, and an offset
 * in parts of 255, with which the sum starts. A red of 200 under the row .5 0 0 0 .1 becomes 100 +
 * 25.5, rounded to 126.
 */
function tinted(colour, tint) {
  const rgb = channels(colour);
  return hex([0, 5, 10].map((i) => TINTS[tint].slice(i, i + 3).reduce((sum, part, c) => sum + part * rgb[c], TINTS[tint][i + 4] * 255)));
}

const SHADOW = '#260A7E'; // at .375 it darkens like a multiplied shadow, and stays violet on warm paving
/**
 * The opacity belongs to the group and not to its shapes, so shadows that overlap do not darken
 * twice.
 */
const shadowOf = (b) => {
  const shapes = (list) => list.map((shape) => `<polygon points="${points(shape)}"/>`).join('');
  return `<g fill="#3E4A86" opacity="0.34" filter="url(#blur4)">${shapes(b.feet)}</g><g fill="${SHADOW}" opacity="0.375" filter="url(#blur2)">${b.shadows.map((one) => `<path d="M${points(one)}Z"/>`).join('')}</g>`;
};

// What may stand anywhere is lit for the brightest place; the map's tint darkens it elsewhere.
const BRIGHTEST = [1600, 920];
/**
 * Compares one sample colour here and at the brightest place, channel by channel, as a factor to
 * multiply by. A channel of 120 against 160 gives 191, and the brightest place itself gives white.
 */
function tintAt(x, y) {
  const [here, best] = [lit('#8FA070', x, y), lit('#8FA070', ...BRIGHTEST)].map(channels);
  return hex(here.map((v, i) => (v / best[i]) * 255));
}

/**
 * These words end up in sprite names. Flower colours bring their own hyphen because they are
 * appended: 'bush-green-pink'. A new colour needs an entry, or its name would contain 'undefined'
 * and be shared with other missing colours.
 */
const COLOURS = { '#6DB34E': 'green', '#84C455': 'light', '#559F5C': 'deep', '#FF8FB0': '-pink', '#FFFFFF': '-white', '#FFD34D': '-yellow', '#C79AF0': '-lilac', '#E8604C': 'coral', '#3FA39C': 'teal', '#F0A13A': 'honey', '#7A63B8': 'plum' };

// People, swimmers and boats move by themselves; these people wait for the train or buy apples.
const MOVES = /^boat|^fluent:1f(46|3c3|6b|9a2|986)/;
/**
 * Compared exactly with the things' x and y; if one of these people is moved in the town, the pair
 * must change too, or they drop out of the map.
 */
const STAYING = [[2392, 659], [2440, 683], [2476, 700], [1740, 1190]];

// The build draws onto the ground what nobody can walk behind. It cannot know that water falls behind a house, and that people walk on bridges.
const standing = (id, x, y) => (x === 1000 && y === 760 ? ['yes'] : /^(bridge|jetty)/.test(id) ? ['no'] : []);

export function writeTown() {
  const sprites = {};
  const rows = [['name', 'width', 'height', 'anchor x', 'anchor y', 'map x', 'map y', 'notes', 'left', 'top', 'right', 'bottom', 'slice']];
  // content is drawn around (0, 0), its anchor; place: where it lies on the map, and so what light it gets
  const sprite = (name, content, { place, notes = '', plain = false, aloft = false, soft = false, anchor = 0 } = {}) => {
    // Without a place, the sprite is lit as at the brightest point and its map columns stay empty.
    const [x, y] = place ?? BRIGHTEST;
    // Only the filters in use are copied in. The closing bracket belongs to the search, so that
    // blur1 would not be found in blur14.
    const blurs = BLURS.match(/<filter.*?<\/filter>/g).filter((filter) => content.includes(`${filter.match(/blur\d+/)[0]})`));
    const drawing = `<defs>${blurs.join('')}${takeDefinitions(content)}</defs>${content}`;
    // Definitions are recoloured together with the shapes, since gradients hold colours too.
    const text = plain ? drawing : recolour(drawing, (colour) => lit(colour, x, y, !aloft));
    // The drawing is measured on this canvas, so it must fit between -600 and 600 across and
    // between -700 and 500 down.
    const bounds = visibleBounds(svg([-600, -700, 1200, 1200], text));
    sprites[name] = svg(bounds, text, soft ? 0.5 : 1);
    // The anchor is the drawing's origin seen from the top left corner of the bounds: bounds
    // starting at -40, -90 give the anchor 40, 90. The anchor option moves it further down.
    rows.push([name, bounds[2], bounds[3], -bounds[0], anchor - bounds[1], ...(place ?? ['', '']).map((v) => v && round(v)), notes]);
  };
  const building = (name, b, options) => sprite(name, b.parts.join(''), options);
  const at = (x, y) => ({ place: [x, y] });

  for (const [id, name, x, y, , width, , below, level] of PLACES) {
    const b = places[id](0, 0, { sails: false }); // the mill's turn by themselves
    // The mist sprite is made for a width of 300, so a place 360 wide notes a scale of 1.20.
    building(slug(name), b, { place: [x, y], notes: `name plate ${below} below the anchor${level ? `; opens at level ${level}, mist scale ${(width / 300).toFixed(2)}` : ''}` });
    sprite(`${slug(name)}-shadow`, shadowOf(b), at(x, y));
  }
  const mill = PLACES.find(([id]) => id === 'windmill');
  // The hub lies at the origin, so the sails turn about their anchor. The offsets 24 and -152 are
  // tied to the drawing of the mill.
  sprite('mill-sails', `${millSails()}<circle r="9" fill="#FFC83D"/><circle r="5" fill="#E4584A"/>`, { place: [mill[2] + 24, mill[3] - 152], notes: 'turn, then skew by the matrix .84 -.42 0 1' });

  const town = drawTown();
  // Places bring their shadows as sprites of their own and the train carries its own, so neither
  // may leave one on the ground.
  const fixed = town.things.filter(({ name }) => name !== 'train' && !PLACES.some(([id]) => id === name));
  const ground = `<g style="${GRADE}">${town.ground}${shadowLayer(fixed)}${LIGHT}</g>`;
  sprites.ground = svg([0, 0, 3000, 1800], `<defs>${GROUND_DEFINITIONS}${LIGHT_GRADIENTS}${takeDefinitions(ground)}</defs>${ground}`);
  // The blur leaves no fine detail to lose, hence the small scale; the row in the table still
  // gives the full 3000 by 1800.
  sprites.rays = svg([0, 0, 3000, 1800], `<defs>${LIGHT_GRADIENTS}${BLURS}</defs><g opacity="0.3" filter="url(#blur14)">${RAYS}</g>`, 0.125);

  // one sprite for each kind of thing; returns its name and its scale on the map
  const kinds = new Map();
  // Only the first thing of a kind registers its draw function, and nothing is drawn yet. The size
  // returned is the scale for this one thing.
  const kind = (name, draw, size = 1) => {
    if (!kinds.has(name)) kinds.set(name, draw);
    return [name, size];
  };
  const nextPlank = random(5);
  let fences = 0;
  // Gives the sprite name and scale for a thing, or an empty list if it has no sprite of its own
  // to place here.
  const classify = ({ name, x, y, size, code, tint, colour, flowers, mirrored, svg: drawing }) => {
    if (name === 'tree') {
      const [species, draw] = code === '1f333' ? ['leaf', leafTree] : ['fir', firTree];
      const change = (shade) => (tint ? tinted(shade, tint) : shade);
      // The point 128, 243.2 of the tree's drawing lands on the anchor, because scaling comes
      // before the shift: 128 * .390625 = 50. The tint is part of the name, so each tint gets its
      // own sprite.
      return kind(`${species}-tree${tint ? `-${tint}` : ''}`, (id) => sprite(id, `<g transform="translate(-50 -95) scale(0.390625)">${draw(id, change)}</g>`, { notes: 'scale 1 = size 100' }), size / 100);
    }
    if (name === 'bush') return kind(`bush-${COLOURS[colour]}${flowers ? COLOURS[flowers] : ''}`, (id) => sprite(id, bush(0, 0, 16, colour, flowers), { notes: 'scale 1 = radius 16' }), size / 16);
    if (name === 'boat') return kind(`boat-${COLOURS[colour]}`, (id) => sprite(id, sailboat(0, 0, 1, colour, mirrored)), size);
    if (name === 'lamp')
      return kind('lamp', (id) => {
        const b = new Building(0, 0);
        lamp(b, 0, 0);
        building(id, b);
      });
    if (name === 'flowerbed') return kind(`flowerbed${COLOURS[flowers]}`, (id) => building(id, flowerbed(0, 0, 0, 0, flowers)));
    if (name.startsWith('house')) {
      // Numbered by the houses registered so far, so every house gets a new name and its own
      // sprite. The number in the thing's name only chooses the drawing.
      const id = `house-${String([...kinds.keys()].filter((one) => one.startsWith('house')).length + 1).padStart(2, '0')}`;
      return kind(id, () => building(id, house(0, 0, Number(name.slice(6))), at(x, y)));
    }
    // The drawing comes in map coordinates and is moved back to the origin.
    if (name === 'fence') return kind(`fence-${++fences}`, (id) => sprite(id, `<g transform="translate(${round(-x)} ${round(-y)})">${drawing}</g>`, at(x, y)));
    if (name === 'tunnel-mouth') return kind(name, () => building(name, tunnelMouth(0, 0), at(x, y)));
    if (name.startsWith('bridge')) return kind(name, () => building(name, bridge(0, 0, name === 'bridge-x' ? 172 : 190, name.at(-1)), at(x, y)));
    if (name.startsWith('jetty')) return kind(name, () => building(name, jetty(0, 0, name === 'jetty-long' ? 120 : 110, nextPlank), at(x, y)));
    return [];
  };
  const map = [['name', 'x', 'y', 'scale', 'tint', 'mirrored', 'standing']];
  for (const thing of town.things) {
    const { name, x, y, size, mirrored } = thing;
    if (MOVES.test(name) && !STAYING.some(([a, b]) => a === x && b === y)) {
      // Still classified, so that boats get their sprites, but without a row in the map.
      classify(thing);
      continue;
    }
    const place = PLACES.find(([id]) => id === name);
    if (place) map.push([slug(place[1]), x, y, 1, '#ffffff', '']);
    else if (name.startsWith('fluent:')) map.push([name, x, y, size, tintAt(x, y), mirrored ? 'yes' : '']);
    else {
      const [id, scale] = classify(thing);
      // Those lit at their own place stay white, as a tint would darken them a second time.
      if (id) map.push([id, round(x), round(y), +scale.toFixed(2), /house|fence|bridge|jetty|tunnel/.test(id) ? '#ffffff' : tintAt(x, y), '', ...standing(id, x, y)]);
    }
  }
  // Drawn in order of first appearance, which is also the order of their rows.
  for (const [id, draw] of kinds) draw(id);

  // Where nobody can walk: the corners of all water, save for bridges, and of what buildings stand on
  const solids = [['name', 'corners'], ['water', corners(town.water)]];
  // One row for each foot, so a name can occur several times. Houses lose their number: 'house-3'
  // becomes 'house'.
  for (const { name, feet } of town.things)
    if (/house|flowerbed/.test(name) || PLACES.some(([id]) => id === name))
      for (const foot of feet) solids.push([slug(PLACES.find(([id]) => id === name)?.[1] ?? name.replace(/-.*/, '')), corners(foot)]);

  // What stands before those who cross a bridge: its parapet, on the place of its near end
  for (const [axis, x, y, length, down] of [['x', 815, 912, 172, 56], ['y', 1335, 1455, 190, 60]]) {
    const id = `bridge-${axis}-parapet`;
    // The drawing goes up by as much as its place goes down, so the parapet stays where the bridge
    // has it and only its anchor moves, from y 912 to 968 for the first.
    sprite(id, `<g transform="translate(0 ${-down})">${bridge(0, 0, length, axis, { parapetOnly: true }).parts.join('')}</g>`, at(x, y + down));
    map.push([id, x, y + down, 1, '#ffffff', '']);
    const [a, rise] = [length / 2, 22];
    // Corners along (u) and across (v) the bridge, turned into map coordinates, with the far edge
    // raised by 22. The first corner of bridge x, u -86 and v -25, comes to 754, 834.5.
    const deck = [[-a, -25, rise], [a, -25, rise], [a, 25, 0], [-a, 25, 0]].map(([u, v, up]) => (axis === 'x' ? [x + u - v, y + (u + v) / 2 - up] : [x + v + u, y + (v - u) / 2 - up]));
    solids.push(['bridge', corners(deck)]);
  }

  // building blocks, moving things, air
  for (const [name, colour] of [['blue', '#3F7FB8'], ['red', '#C9455E'], ['teal', '#2FA39A']]) {
    const b = carriage(new Building(0, 0), 0, colour);
    coupling(b, 51);
    sprite(`carriage-${name}`, shadowOf(b) + b.parts.join(''), {});
  }
  // The train's parts from back to front, y up; the tunnel cuts off what is still inside.
  const joints = [['part', 'parent', 'x', 'y'], ['tunnel', '', 0, 0], ['train', '', 0, 0]];
  // The last carriage comes first so that the others lie over it: teal at -330, 165, then red at
  // -228, 114 and blue at -126, 63.
  [['teal', 2], ['red', 1], ['blue', 0]].forEach(([name, i]) => joints.push([`carriage-${name}`, 'train', -126 - 102 * i, 63 + 51 * i]));
  joints.push(['locomotive', 'train', 0, 0], ['chimney', 'train', 22, 62]);
  const engine = locomotive(new Building(0, 0));
  sprite('locomotive', shadowOf(engine) + engine.parts.join(''), {});
  sprite('smoke', puff(0, 0, 27), { aloft: true, notes: 'scale .33 to 1' });
  sprite('airship-shadow', `<ellipse rx="108" ry="38" fill="${SHADOW}" opacity="0.3" filter="url(#blur8)"/>`);
  for (let i = 0; i < 4; i++) sprite(`cloud-${i + 1}`, cloud(0, 0, 80, i), { plain: true, notes: 'for the border of the map; scale .6 to 1.1' });
  sprite('mist', mist(0, 0, 300, 300), { plain: true, soft: true, notes: 'over the foot of a locked place' });
  // Bars stretch between their ends. They reach beyond their size: to the right of the text, and by their shadow.
  for (const [name, look] of [['', {}], ['-locked', { locked: true }]]) {
    sprite(`plate${name}`, plate(60, look), { plain: true });
    const row = rows.at(-1);
    const [left, top] = [row[3], row[4]];
    // Replaces the row that sprite() has just added, so it must follow directly. The bar counts as
    // 54 by 30, and the last four sizes tell how far the picture sticks out. If it measured 80 by
    // 44 with its anchor at 6, 20, they would be 6, 5, 20 and 9.
    rows[rows.length - 1] = [row[0], 54, 30, '', '', '', '', 'plum and gilt bar behind a name', left, top - 15, row[1] - left - 54, row[2] - top - 15, '4 14 24 14'];
    sprite(`medallion${name}`, medallion(look), { plain: true, notes: 'holds a picture, 28 wide' });
  }
  sprite('shine', shine(40, '#FFD98A'), { plain: true, notes: 'added to what is lit' });
  sprite('drop', drop(), { plain: true });
  sprite('streak', streak(), { plain: true });
  sprite('pin', pin(), { plain: true, anchor: 33, notes: 'anchor = tip; picture 30 around its disc, 39 above the tip' });
  // The picture spans y from -21 to 9, so its centre at -6 is 39 above the tip at 33.
  sprite('pin-search', pin() + motif('1f50d', -15, -21, 30, 30), { plain: true, anchor: 33, notes: 'points at what is worth a visit' });
  sprite('foot-shadow', '<ellipse rx="13" ry="4.6" fill="#3B2372" opacity="0.36" filter="url(#blur2)"/>', { plain: true, notes: 'under people' });
  // These two were stored without sprite(), so their rows are added by hand.
  rows.push(['ground', 3000, 1800, 0, 0, 0, 0, 'draw first'], ['rays', 3000, 1800, 0, 0, 0, 0, 'draw over everything but clouds and plates']);
  writeCollection('town', sprites, { sprites: rows, map, solids, joints });
}

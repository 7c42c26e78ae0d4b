// The attic: a gabled room under a tower clock, late sun. Its shell, and the scene as data.
import {
  Layer, MATERIALS, SHADE, WIDTH, at, between, box, dress, find, inRoom, planks, polygon, polyline, rect, round, seed,
} from './kit.mjs';
import {
  bookPile, bookcaseBack, bookcaseFront, books, chestBack, chestFront, clockFace, crateBack, crateFront, cuckooClock, drawerBench, gear, gearFrame, hangingShelf, longcaseClock, tableLamp, toolWall,
} from './furniture.mjs';

const { brass, copper, honey, iron, oak, red, teal, walnut } = MATERIALS;
// half width, knee wall, ridge, back wall and nearest point, in cm
const [HALF, KNEE, RIDGE, BACK, NEAR] = [350, 250, 575, 820, 270];

function room() {
  const layer = new Layer();
  seed(11);
  // Goes from the back wall at v = 0 to the nearest point at v = 1. The power makes steps smaller
  // towards the back: v = 0.5 gives 589 cm, not the halfway 545.
  const depth = (v) => BACK + (NEAR - BACK) * Math.pow(v, 1.25);
  // Lays a dark sheet over the whole surface first, so that the gaps between the planks show that
  // colour and not a hole. `points` maps u and v from 0 to 1 onto the picture. The options come
  // last in the spread, so a surface can override the defaults for light, joints and the rest.
  const surface = (points, count, wood, options) => {
    layer.path(polygon([points(0, 0), points(1, 0), points(1, 1), points(0, 1)]), options.under);
    planks(layer, points, count, wood, { light: 2, dark: 3, joints: 1, radius: 2, ...options });
  };
  // Stands in for a wood's palette on one of the two slopes, five steps from light to dark, so
  // that the slopes differ as if one were turned from the light.
  const shaded = ['#a8736a', '#7c4c50', '#5d3a48', '#40293f', '#2a1a34'];
  // The slopes of the roof: u = 0 is the top of the knee wall, 350 cm from the middle and 250
  // high, and u = 1 is the ridge, above the middle at 575.
  for (const side of [-1, 1]) surface((u, v) => at(side * HALF * (1 - u), KNEE + (RIDGE - KNEE) * u, depth(v)), 11, side < 0 ? walnut : shaded, { grain: 4, spread: 0.14, under: walnut[4] });
  // The knee walls below them: u runs down from 250 cm to the floor.
  for (const side of [-1, 1]) surface((u, v) => at(side * HALF, KNEE * (1 - u), depth(v)), 7, teal, { spread: 0.1, under: teal[4] });
  // gable wall, bright round the window, dark in its corners
  const gable = polygon([at(-HALF, 0, BACK), at(-HALF, KNEE, BACK), at(0, RIDGE, BACK), at(HALF, KNEE, BACK), at(HALF, 0, BACK)]);
  layer.path(gable, teal[4]);
  // The boards and the glow are laid over plain rectangles, so this group cuts them to the outline
  // of the gable. It stays open until the closing tag is added below; what comes between is
  // clipped.
  layer.add(`<g ${layer.clip(gable)}>`);
  const [a, b] = [at(-HALF, RIDGE, BACK), at(HALF, 0, BACK)];
  // The gable lies at one distance, so its boards need no perspective. Two opposite corners are
  // projected once, and u and v are spread evenly between them, u downwards and v across.
  planks(layer, (u, v) => [a[0] + (b[0] - a[0]) * v, a[1] + (b[1] - a[1]) * u], 17, teal, { joints: 1, grain: 4, spread: 0.12, radius: 2 });
  // The glow is centred on the point where clockWindow puts the middle of its dial, 312 cm up, and
  // has to move with it. Beyond the radius of 430 the last stop goes on, which darkens the
  // corners.
  layer.path(rect(0, 0, WIDTH, 700), layer.radial(...at(0, 312, BACK), 430, [[0, '#ffdc8e', 0.9], [0.5, '#ffc270', 0.5], [0.72, '#c88a78', 0.16], [1, SHADE, 0.5]]));
  layer.add('</g>');
  // Posts from 328 to 352 cm on both sides, just in front of the back wall. They cover the corners
  // at 350, where gable and knee walls meet.
  for (const x of [-HALF + 10, HALF - 10]) box(layer, x - 12, x + 12, 0, KNEE + 8, BACK - 14, BACK - 2, oak, { radius: 3, sides: false });
  return layer;
}

// Roman numerals made of strokes, seen from behind
function numerals(layer, cx, cy, radius, colour) {
  // The width that each sign takes up. The sums are used to centre a numeral on its hour.
  const widths = { I: 4.2, V: 9, X: 9 };
  ['XII', 'I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X', 'XI'].forEach((numeral, hour) => {
    // Starts half the numeral's width before its middle: VIII is 9 + 3 * 4.2 = 21.6 wide, so it
    // begins at -10.8.
    let x = -[...numeral].reduce((sum, sign) => sum + widths[sign], 0) / 2;
    let strokes = '';
    for (const sign of numeral) {
      const w = widths[sign];
      const [left, middle, right] = [x + 1.2, x + w / 2, x + w - 1.2].map(round);
      // Each stroke runs from 0, the outer end, to 24, the end nearer the middle of the dial. The
      // paths for all three signs are built each time, and the sign picks one.
      strokes += { I: `M${middle} 0V24`, V: `M${left} 0L${middle} 24L${right} 0`, X: `M${left} 0L${right} 24M${right} 0L${left} 24` }[sign];
      x += w;
    }
    // The transforms work from the last to the first: the numeral is mirrored, moved out to the
    // radius, turned, and then carried to the middle of the dial. The hours turn backwards, so III
    // stands at -90 degrees. Mirroring and turning belong together; with only one of them the dial
    // would be neither a front nor a back.
    layer.add(`<path d="${strokes}" fill="none" stroke="${colour}" stroke-width="3.6" stroke-linejoin="round" stroke-linecap="square" transform="translate(${round(cx)} ${round(cy)}) rotate(${-hour * 30}) translate(0 ${-radius}) scale(-1 1)"/>`);
  });
}
function clockWindow() {
  const layer = new Layer();
  const R = 166;
  const [cx, cy] = at(0, 312, 815).map(round);
  const disc = (r, fill) => layer.ellipse(cx, cy, r, r, fill);
  const slanted = (stops) => layer.linear(cx - R, cy - R, cx + R, cy + R, stops);
  // Degrees start at the right and grow clockwise, as y grows downwards. The numerals and hands
  // start at the top instead, since they are turned from an upright position.
  const onCircle = (degrees, r) => [cx + Math.cos((degrees * Math.PI) / 180) * r, cy + Math.sin((degrees * Math.PI) / 180) * r];
  layer.ellipse(cx + 3, cy + 6, R + 27, R + 27, SHADE, `opacity="0.6" ${layer.blur(7)}`);
  // wooden ring with bolts
  disc(R + 24, slanted([[0, '#e9a566'], [0.5, '#93543d'], [1, '#4a2838']]));
  // The discs go from the largest to the smallest, each leaving only a band of the one before:
  // 190, 183, 177, 171, and then the glass at 166. This one runs from dark to light where the
  // first runs from light to dark, so the wood looks hollowed.
  disc(R + 17, slanted([[0, '#6e3c38'], [0.6, '#8e553d'], [1, '#d08a52']]));
  disc(R + 11, slanted([[0, brass[1]], [0.5, brass[2]], [1, brass[3]]]));
  disc(R + 5, brass[4]);
  for (let i = 0; i < 24; i++) {
    // The bolts sit at 186.5, the middle of the outer band from 183 to 190. Twenty-four steps of
    // 15 degrees close the circle.
    const [x, y] = onCircle(i * 15 + 7.4, R + 20.5);
    layer.ellipse(x, y, 2.6, 2.6, layer.radial(x - 1, y - 1, 3.4, [[0, '#fff0b0'], [1, '#8a4e30']]));
  }
  // milk glass, and the town beyond it
  disc(R, layer.radial(cx - 24, cy - 30, R * 1.18, [[0, '#fffdf0'], [0.28, '#fff1bf'], [0.6, '#ffd27a'], [0.85, '#f8a556'], [1, '#d97a4c']]));
  // The circle is made of two half arcs, since an SVG arc that ends where it starts draws nothing.
  // The group keeps the town inside the glass and is closed after the second row of roofs.
  layer.add(`<g ${layer.clip(`M${cx - R} ${cy}A${R} ${R} 0 1 0 ${cx + R} ${cy}A${R} ${R} 0 1 0 ${cx - R} ${cy}Z`)}>`);
  // Starts the random numbers afresh for the roofs. They are drawn in a fixed order, width,
  // height, then ridge, so another draw in between would change the town.
  seed(5);
  let roofs = `M${cx - R} ${cy + R}L${cx - R} ${cy + 66}`;
  // The loop has no step of its own: x moves on by the width of each house. The last house may
  // reach past the glass, where the clip cuts it off.
  for (let x = cx - R; x < cx + R; ) {
    const [w, h] = [between(20, 38), between(8, 40)];
    // Eaves, ridge and eaves of one house. With a height of 20 the eaves are 68 below the middle
    // of the dial, and the ridge is 42 to 52 below it.
    roofs += `L${round(x)} ${round(cy + 88 - h)}L${round(x + w / 2)} ${round(cy + 74 - h - between(2, 12))}L${round(x + w)} ${round(cy + 88 - h)}`;
    x += w;
  }
  roofs += `L${cx + R} ${cy + R}Z`;
  // The same outline serves twice: pale first, and then darker and shifted by 14 and 30 as a
  // nearer row of houses. The closing tag ends the clipped group.
  layer.shadow(roofs, 0.55, 2.2, '', '#d98a5a').shadow(roofs, 0.35, 2.2, 'transform="translate(14 30)"', '#b8684f').add('</g>');
  // dial and hands
  const ink = '#5b2f2c';
  layer.ring(cx, cy, R - 6, ink, 2.4).ring(cx, cy, R - 17, ink, 1.6);
  // A mark for each minute, between the two rings drawn just before; each fifth one is thick and
  // falls on an hour.
  for (let i = 0; i < 60; i++) layer.line(polyline([onCircle(i * 6, R - 6), onCircle(i * 6, R - 17)]), ink, i % 5 ? 1.5 : 4);
  numerals(layer, cx, cy, R - 23, ink);
  layer.ring(cx, cy, R - 54, ink, 2);
  // Bars of the glazing stand at odd multiples of 15 degrees, halfway between two hours, so they
  // do not run into the numerals. They end at the ring at R - 54.
  for (let i = 0; i < 12; i++) layer.line(polyline([onCircle(i * 30 + 15, 26), onCircle(i * 30 + 15, R - 54)]), ink, 1.6, 0.5);
  // Turn, length and half width of the hands. The dial runs backwards, so -118 lies beside the IV
  // at -120, and 52, which is the same as -308, lies a little past the X at -300: shortly before
  // four. The hands are drawn after the numerals so as to lie over them.
  for (const [turn, length, w] of [[-118, 88, 5], [52, 132, 4]])
    layer.path(`M${-w} 22L${round(-w * 0.7)} ${round(-length * 0.55)}Q${round(-w * 2.4)} ${round(-length * 0.68)} 0 ${-length}Q${round(w * 2.4)} ${round(-length * 0.68)} ${round(w * 0.7)} ${round(-length * 0.55)}L${w} 22Z`, '#45232f', `transform="translate(${cx} ${cy}) rotate(${turn})"`);
  layer.ellipse(cx, cy, 12, 12, layer.radial(cx - 3, cy - 4, 14, [[0, '#fff0b0'], [0.5, '#d9962f'], [1, '#5e3431']]));
  // A gleam along the lower rim. Its ends lie 0.8 R across and 0.62 R down, which is 168 from the
  // middle and matches the arc's radius of R + 2; change one and the arc no longer follows the
  // glass.
  return layer.add(`<path d="M${round(cx - R * 0.8)} ${round(cy + R * 0.62)}A${R + 2} ${R + 2} 0 0 0 ${round(cx + R * 0.8)} ${round(cy + R * 0.62)}" fill="none" stroke="#fff4c8" stroke-width="2.5" stroke-opacity="0.8"/>`);
}

function floor() {
  const layer = new Layer();
  seed(23);
  // As for the walls, but with a stronger power, so that the steps at the back are shorter still:
  // v = 0.5 gives 612 cm.
  const surface = (u, v) => at(-HALF + 2 * HALF * u, 0, BACK + (NEAR - BACK) * Math.pow(v, 1.4));
  layer.path(polygon([surface(0, 0), surface(1, 0), surface(1, 1), surface(0, 1)]), walnut[4]);
  planks(layer, surface, 15, honey, { grain: 5, joints: 1.3, spread: 0.2, gap: 1.5 });
  const [a, b] = [at(-HALF, 0, BACK), at(HALF, 0, BACK)];
  // A soft shadow where the floor meets the gable. It starts 4 units above the line and reaches 10
  // past both ends, so no bright seam is left, and fades out 22 below it.
  layer.path(rect(a[0] - 10, a[1] - 4, b[0] - a[0] + 20, 26), layer.down(a[1] - 4, a[1] + 22, [[0, SHADE, 0.75], [1, SHADE, 0]]));
  // rug: rings of cloth, and dots on them
  const onRug = (turn, size) => at(10 + Math.cos(turn * 2 * Math.PI) * 165 * size, 0, 480 + Math.sin(turn * 2 * Math.PI) * 128 * size);
  // Sixty points of an ellipse in cm on the floor, each projected on its own, so the rug gets its
  // perspective from the room and not from a flattened circle. At size 1 it reaches 165 cm across
  // and 128 in depth.
  const ring = (size) => polygon(Array.from({ length: 60 }, (_, i) => onRug(i / 60, size)));
  layer.shadow(ring(1.05), 0.5, 5, 'transform="translate(3 6)"');
  const [sand, wine, sea] = [['#f3cf92', '#bb8658'], ['#b8434f', '#7d2747'], ['#3f6f7c', '#274a63']];
  // From the largest to the smallest, since each ring covers the middle of the one before. What
  // stays of it is a band: sand at 0.83 under sea at 0.8 leaves a trim about 5 cm wide. Another
  // order would hide the smaller rings.
  for (const [size, [light, dark]] of [[1.02, ['#f0c98a', '#b98257']], [0.97, wine], [0.83, sand], [0.8, sea], [0.56, sand], [0.53, wine], [0.22, sand], [0.19, sea]])
    layer.path(ring(size), layer.linear(420, 560, 900, 820, [[0, light], [1, dark]]));
  for (let i = 0; i < 28; i++) {
    const [x, y] = onRug(i / 28, 0.9);
    // Dots grow as they come nearer, that is lower in the picture: 6.5 wide at y = 480 and 9.5 at
    // 820. They sit at 0.9, the middle of the wine band from 0.83 to 0.97.
    layer.ellipse(x, y, 6.5 + ((y - 480) / 340) * 3, 3.4 + ((y - 480) / 340) * 2, '#f6d59a', 'opacity="0.85"');
  }
  // Each dot is a pale ellipse with a red one on it, at 0.68, halfway between the sand ring at
  // 0.56 and the edge of the sea-coloured band at 0.8.
  for (let i = 0; i < 16; i++) layer.ellipse(...onRug(i / 16, 0.68), 13, 6.5, '#e8b56e', 'opacity="0.9"').ellipse(...onRug(i / 16, 0.68), 7, 3.4, '#b8434f');
  for (let i = 0; i < 10; i++) layer.ellipse(...onRug(i / 10, 0.37), 11, 5.5, '#efc17b', 'opacity="0.8"');
  return layer;
}
// The window's panes as light on the floor
function sunPatch() {
  const layer = new Layer();
  // Places a point of the round window on the floor, from its distance to the middle as a share of
  // 150 cm and its angle. The perspective comes from `at`, so the patch lies flat like the rug.
  const point = (r, angle) => at(46 + Math.cos(angle) * 150 * r, 0, 478 + Math.sin(angle) * 150 * r);
  const pane = (inner, outer, from, to) => {
    // Eleven points for each arc. The outer arc is taken forwards and the inner one backwards, so
    // that the outline goes around the pane without crossing itself.
    const arc = (r) => Array.from({ length: 11 }, (_, i) => point(r, from + ((to - from) * i) / 10));
    return polygon([...arc(outer), ...arc(inner).reverse()]);
  };
  layer.add(`<g ${layer.blur(2.6)}>`);
  // Twelve sectors of three panes each. The shares of the radius leave gaps from 0.6 to 0.65 and
  // from 0.88 to 0.92, and the angles are trimmed on both sides; these gaps are the shadows of the
  // bars. The blur is set on the whole group, so it softens them all alike.
  for (let i = 0; i < 12; i++) {
    const [from, to] = [(i * Math.PI) / 6, ((i + 1) * Math.PI) / 6];
    layer.path(pane(0.1, 0.6, from + 0.035, to - 0.035), '#ffdf98');
    layer.path(pane(0.65, 0.88, from + 0.07, to - 0.07), '#ffdf98', 'fill-opacity="0.8"');
    layer.path(pane(0.92, 1, from + 0.02, to - 0.02), '#ffdf98', 'fill-opacity="0.7"');
  }
  return layer.add('</g>');
}

// Two rafters and, if a height is given, the beam that ties them
function beams(z, beamHeight, thick) {
  // Sets no seed, so the grain depends on the random numbers drawn before. Moving a call of this
  // in the list of layers can change its streaks.
  const layer = new Layer();
  for (const side of [-1, 1]) {
    // Corners in the order upper edge at the wall, upper edge at the ridge, lower edge at the
    // ridge, lower edge at the wall. The lines below pick edges by these positions. The rafter is
    // 1.5 times `thick` from top to bottom, so 18 cm for 12.
    const rafter = [at(side * HALF, KNEE - 4, z), at(0, RIDGE, z), at(0, RIDGE - thick * 1.5, z), at(side * HALF, KNEE - 4 - thick * 1.5, z)];
    layer.shadow(polygon(rafter), 0.5, 5, 'transform="translate(3 9)"');
    layer.path(polygon(rafter, 3), layer.linear(...rafter[0], ...rafter[1], [[0, oak[3]], [0.5, oak[2]], [1, oak[3]]]));
    // The light edge is the lower one, towards the window and the lamps; the dark line follows on
    // the upper edge.
    layer.line(polyline([rafter[3], rafter[2]]), '#ffcf8a', 2.2, 0.75);
    layer.line(polyline([rafter[0], rafter[1]]), oak[4], 2, 0.6);
    for (let i = 0; i < 5; i++) {
      // A streak starts at 0.8 of the length at most and is 0.16 long, so it ends by 0.96 and
      // stays on the rafter.
      const [across, along] = [between(0.15, 0.85), between(0.1, 0.8)];
      // Goes along the upper edge and then straight down by a share of the rafter's depth. That
      // works with the depth at the wall alone, because both ends lie at the same distance and the
      // depth is the same along the rafter.
      const point = (t) => [rafter[0][0] + (rafter[1][0] - rafter[0][0]) * t, rafter[0][1] + (rafter[1][1] - rafter[0][1]) * t + (rafter[3][1] - rafter[0][1]) * across];
      layer.line(polyline([point(along), point(along + 0.16)]), oak[4], 1.4, 0.35);
    }
  }
  // A height of 0 means no beam, as for the far pair.
  if (!beamHeight) return layer;
  // Half the room's width at the beam's height, found by going up the slope from knee wall to
  // ridge, plus 6 cm so that the ends reach into the rafters. For 384 cm it is 350 * (1 - 134 /
  // 325) + 6, about 212.
  const half = HALF * (1 - (beamHeight - KNEE) / (RIDGE - KNEE)) + 6;
  // The upper corner at one end and the lower corner at the other. All that follows is measured in
  // the picture from these two, where y grows downwards.
  const [a, b] = [at(-half, beamHeight + thick, z), at(half, beamHeight, z)];
  layer.shadow(rect(a[0], a[1] + 8, b[0] - a[0], b[1] - a[1]), 0.55, 6);
  layer.path(rect(a[0], a[1], b[0] - a[0], b[1] - a[1], 4), layer.down(a[1], b[1], [[0, oak[2]], [0.6, oak[3]], [1, oak[2]]]));
  layer.line(polyline([[a[0] + 4, b[1] - 1.2], [b[0] - 4, b[1] - 1.2]]), '#ffcf8a', 2.2, 0.7);
  // Streaks of grain. They start at least 120 before the far end and are at most 110 long, so none
  // sticks out. Each third one is light, the others are dark.
  for (let i = 0; i < 14; i++)
    layer.line(`M${round(between(a[0] + 20, b[0] - 120))} ${round(between(a[1] + 6, b[1] - 6))}q30 ${round(between(-2, 2))} ${round(between(50, 110))} 0`, i % 3 ? oak[4] : oak[1], 1.3, 0.3);
  for (const x of [a[0] + 26, b[0] - 26]) for (const y of [a[1] + 10, b[1] - 10]) layer.ellipse(x, y, 4, 4, layer.radial(x - 1, y - 1, 5, [[0, iron[0]], [1, iron[4]]]));
  return layer;
}

function clocksAndGears() {
  // The frame comes before the gears, which lie over it, and each gear covers those drawn earlier
  // where they overlap.
  const layer = new Layer();
  clockFace(layer, 392, 376, 37, red, 40, 200);
  cuckooClock(layer, 396, 474);
  gearFrame(layer);
  gear(layer, 752, 436, 64, 22, brass, 0.1, 5);
  gear(layer, 664, 486, 42, 15, brass, 0.2, 4);
  gear(layer, 716, 532, 32, 12, copper, 0.3, 4);
  gear(layer, 806, 516, 38, 13, copper, 0, 5);
  return layer;
}
const windowBench = inRoom((x0, x1) => {
  const layer = new Layer();
  // The bench's top is 44 cm up and runs from 740 to 790 cm away, in front of the gable at 820.
  // The ends come from the call in attic().
  box(layer, x0, x1, 0, 44, 740, 790, oak, { boards: 2, topBoards: 2, shadow: 10 });
  return layer;
});
function bookRows() {
  // The rows stand at 415, 517, 619 and 720, which are also, within two units, the heights at
  // which attic() stands its pictures in the bookcase. If the boards move, both have to follow.
  const layer = new Layer();
  books(layer, 1307, 415, 76, 5, -9);
  books(layer, 1169, 517, 80, 7);
  books(layer, 1257, 619, 78, 3, 10);
  books(layer, 1151, 720, 78, 6);
  bookPile(layer, 1103, 415, 3, 76);
  bookPile(layer, 1247, 518, 3, 66);
  return layer;
}
function floorBooks() {
  const layer = new Layer();
  // The shadow goes in first, so that the pile covers its upper part. The coffee cup in attic()
  // comes right after this layer and stands on the pile, so it has to move with it.
  layer.ellipse(560, 1004, 70, 10, SHADE, `opacity="0.6" ${layer.blur(6)}`);
  bookPile(layer, 809, 1008, 4, 120);
  return layer;
}
// Strings of small lamps: x0, y0, x1, y1 from the right edge, sag. Their places go to `lamps`.
function fairyLights(lamps) {
  const layer = new Layer();
  const colours = ['#ffd56a', '#ff9d5c', '#ffe9a8', '#ff8f7a', '#bfe8a8'];
  // The second string starts where the first ends, at 150 and 178, and the fourth where the third
  // ends, so each pair hangs as one line from a shared nail.
  for (const [x0, y0, x1, y1, sag] of [[318, 30, 150, 178, 26], [150, 178, -10, 322, 22], [964, 30, 1122, 178, 26], [1122, 178, 1300, 352, 20]]) {
    // A straight line with a parabola added: 4t(1 - t) is 0 at both ends and 1 in the middle, so
    // the string meets its nails and hangs lowest against the line by just `sag`. The first string
    // passes 234, 130 at t = 0.5, 26 below the straight line.
    const point = (t) => [x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + sag * 4 * t * (1 - t)];
    layer.line(polyline(Array.from({ length: 25 }, (_, i) => point(i / 24))), '#2a1a34', 2.4, 0.9);
    for (let i = 0; i < 6; i++) {
      // Six lamps at 1/12, 3/12 and so on up to 11/12, so none hangs on a nail where two strings
      // meet.
      const [x, y] = point((i + 0.5) / 6);
      // The count of lamps so far picks the colour, so the colours go on in turn from one string
      // to the next. With an empty list at the start, the first lamp gets the first colour.
      const colour = colours[lamps.length % 5];
      layer.path(rect(x - 2.4, y, 4.8, 5, 1), '#3d2a4a');
      layer.path(`M${round(x)} ${round(y + 17)}q-6.5 -5 -4 -13h8q2.5 8 -4 13z`, colour).ellipse(x - 1.2, y + 8, 1.4, 2.4, '#fffbe6');
      // The layer counts x from the right edge, so it is turned around here for the room's data.
      // The 10 added to y puts the light inside the bulb, which reaches from 4 to 17 below the
      // string.
      lamps.push([WIDTH - x, y + 10, colour]);
    }
  }
  return layer;
}

// The scene from the back to the front: drawn layers and pictures in turn. `blend` layers are light.
export function attic() {
  // Heights of the shelves in cm. The back and the front of the bookcase both get this list, so
  // that their boards meet.
  const boards = [14, 70, 126, 182];
  // Starts empty and is filled by fairyLights while the list below is being built. The same array
  // is returned as `lanterns`, so it must not be copied before that.
  const fairy = [];
  // The order is the order of painting. Bookcase, chest and crate come as a back and a front with
  // pictures between them, which puts those things inside; a picture moved past the front would
  // stand before the furniture. Layers with `draw` become sprites named after it, so each name may
  // occur only once in a room.
  const layers = [
    { draw: 'room', layer: room() },
    { draw: 'clock-window', layer: clockWindow() },
    { draw: 'floor', layer: floor() },
    { draw: 'sun-patch', layer: sunPatch(), blend: [['screen', 0.2], ['soft-light', 0.95]] },
    { pictures: [
      find('Crescent moon', '1f319', 805, 168, 46, { on: 'wall', turn: 8, tint: ['#f5c878', 0.55], shadow: 0.4, rim: 0 }),
    ] },
    { draw: 'far-beams', layer: beams(690, 0, 12) },
    { draw: 'clocks-and-gears', layer: clocksAndGears() },
    { pictures: [
      find('Antique key', '1f5dd-fe0f', 587, 470, 52, { on: 'wall', turn: 14, tint: ['#f0b850', 0.35] }),
    ] },
    { draw: 'longcase-clock', layer: longcaseClock(90, 152, 212, 770, walnut) },
    { pictures: [
      find('Compass', '1f9ed', 869, 496, 36, { on: 'wall', tint: ['#ffd890', 0.3] }),
      find('Nest with eggs', '1faba', 868, 340, 56, { tint: ['#c07a50', 0.75], rim: 0 }),
    ] },
    { draw: 'window-bench', layer: windowBench(-120, 78) },
    { pictures: [
      find('Hourglass', '231b', 773, 553, 60),
      dress('Mantel clock', '1f570-fe0f', 741, 554, 56),
      find('Teapot', '1fad6', 643, 555, 48, { tint: ['#e0a070', 0.5] }),
      dress('Alarm clock', '23f0', 593, 554, 46),
      dress('Bell', '1f514', 689, 555, 38),
      dress('Cardboard box', '1f4e6', 999, 604, 64),
      find('Ball of yarn', '1f9f6', 969, 588, 56, { hue: ['#c08a5a', 0.5] }),
      dress('Basket', '1f9fa', 981, 640, 70, { on: 'floor' }),
      find('Broom', '1f9f9', 891, 612, 112, { turn: 6, tint: ['#d8a878', 0.5] }),
      find('Grey rat', '1f400', 813, 612, 42, { on: 'floor', mirror: true }),
      dress('Tall drum', '1fa98', 559, 610, 66, { on: 'floor' }),
      dress('Banjo', '1fa95', 595, 618, 92, { on: 'floor', turn: -30 }),
    ] },
    { draw: 'tool-wall', layer: toolWall(-340, -112, 96, 212, 548, oak, [152]) },
    { pictures: [
      dress('Trophy', '1f3c6', 513, 353, 60),
      dress('Post horn', '1f4ef', 459, 352, 58, { turn: -6 }),
      dress('Suitcase', '1f9f3', 403, 353, 68, { tint: ['#d0a080', 0.6] }),
      dress('Top hat', '1f3a9', 353, 353, 50),
      dress('Cardboard box', '1f4e6', 297, 354, 62),
      find('Sun hat', '1f452', 295, 298, 44),
      dress('Radio', '1f4fb', 229, 354, 60),
      dress('Briefcase', '1f4bc', 179, 354, 50),
      dress('Glass jar', '1fad9', 509, 458, 58),
      dress('Crystal ball', '1f52e', 463, 458, 56),
      dress('Potion flask', '2697-fe0f', 403, 458, 58),
      find('Nesting doll', '1fa86', 343, 458, 58, { hue: ['#7a4a90', 0.35] }),
      dress('Candle', '1f56f-fe0f', 291, 459, 58),
      find('Crown', '1f451', 243, 458, 54, { turn: -4 }),
      dress('Abacus', '1f9ee', 201, 458, 60, { mirror: true }),
      find('Closed umbrella', '1f302', 503, 516, 84, { on: 'wall', turn: 96, hue: ['#6a4a88', 0.3] }),
      dress('Saw', '1fa9a', 435, 512, 64, { on: 'wall', turn: 20 }),
      dress('Hammer', '1f528', 381, 510, 60, { on: 'wall', turn: -40 }),
      dress('Clamp', '1f5dc-fe0f', 329, 508, 50, { on: 'wall' }),
      find('Glasses', '1f453', 275, 500, 60, { on: 'wall', tint: ['#9a80c0', 0.7], hue: ['#7a5aa8', 0.4] }),
      dress('Scissors', '2702-fe0f', 219, 510, 56, { on: 'wall' }),
    ] },
    { draw: 'drawer-bench', layer: drawerBench(-345, -112, 88, 430, 548, oak) },
    { pictures: [
      dress('Microscope', '1f52c', 463, 600, 86),
      find('Violin', '1f3bb', 365, 594, 92, { turn: 44 }),
      find('Screwdriver', '1fa9b', 331, 604, 70, { turn: -80 }),
      dress('Toolbox', '1f9f0', 281, 608, 84),
      dress('Balance scale', '2696-fe0f', 193, 604, 94),
      dress('Nut and bolt', '1f529', 481, 626, 38, { on: 'lie', turn: 10 }),
      dress('Desk bell', '1f6ce-fe0f', 413, 622, 52),
      dress('Gear wheel', '2699-fe0f', 243, 624, 46, { on: 'lie' }),
      find('Magnet', '1f9f2', 101, 616, 58, { on: 'lie', turn: 100, tint: ['#e8a060', 0.35] }),
      find('Cheese', '1f9c0', 39, 616, 54, { tint: ['#e8b860', 0.35] }),
      find('Cookie', '1f36a', 408, 686, 30, { on: 'wall', shadow: 1.2 }),
    ] },
    { draw: 'table-lamp', layer: tableLamp(69, 612, 1.02) },
    { pictures: [
      find('Snail', '1f40c', 519, 712, 44, { on: 'wall', turn: -78, tint: ['#c89878', 0.5] }),
    ] },
    { draw: 'bookcase-back', layer: bookcaseBack(165, 345, 0, 236, 480, 530, boards, oak) },
    { pictures: [
      find('Chess pawn', '265f-fe0f', 1161, 416, 56),
      find('Ruler', '1f4cf', 1189, 517, 80, { turn: 45 }),
      find('Spool of thread', '1f9f5', 1269, 619, 48),
    ] },
    { draw: 'book-rows', layer: bookRows() },
    { pictures: [
      dress('Teddy bear', '1f9f8', 1199, 417, 70),
      find('Yo-yo', '1fa80', 1089, 372, 42),
      dress('Television', '1f4fa', 1293, 518, 72),
      find('Steam engine', '1f682', 1241, 474, 50),
      find('Camera', '1f4f7', 1185, 519, 46),
      dress('Drum', '1f941', 1189, 620, 66),
      dress('Greek vase', '1f3fa', 1133, 620, 76, { tint: ['#e0a880', 0.3] }),
      dress('Accordion', '1fa97', 1081, 620, 72),
      dress('Green helmet', '1fa96', 1301, 620, 56),
      dress('Cardboard box', '1f4e6', 1303, 722, 72),
      dress('Film projector', '1f4fd-fe0f', 1231, 721, 74),
    ] },
    { draw: 'bookcase-front', layer: bookcaseFront(165, 345, 0, 236, 480, boards, oak) },
    { pictures: [
      find('Owl', '1f989', 1245, 309, 74, { tint: ['#d0a080', 0.35] }),
      dress('Basket', '1f9fa', 1175, 309, 74),
      dress('Globe', '1f30d', 1111, 309, 66),
      dress('Trumpet', '1f3ba', 1065, 308, 70, { mirror: true }),
    ] },
    { pictures: [
      dress('Chair', '1fa91', 857, 712, 112, { on: 'floor' }),
      find('Brown shoe', '1f45e', 853, 666, 52, { tint: ['#c89070', 0.3] }),
      dress('Carousel horse', '1f3a0', 753, 724, 122, { on: 'floor' }),
      dress('Telescope', '1f52d', 559, 752, 138, { on: 'floor' }),
      dress('Ginger cat', '1f408', 649, 800, 92, { on: 'floor' }),
      find('Folded map', '1f5fa-fe0f', 809, 800, 84, { on: 'lie', turn: -14, tint: ['#c0c8b8', 0.4], hue: ['#4a8088', 0.4] }),
      find('Ladybug', '1f41e', 589, 788, 44, { on: 'lie', turn: 50, squash: 0.8 }),
      find('Puzzle piece', '1f9e9', 661, 878, 50, { on: 'lie', turn: 20, tint: ['#d890a0', 0.4], hue: ['#a03a58', 0.8] }),
      find('Feather', '1fab6', 435, 880, 74, { on: 'lie', turn: 34 }),
    ] },
    { draw: 'chest-back', layer: chestBack(72, 200, 48, 312, 362, honey) },
    { pictures: [
      find('Ribbon bow', '1f380', 1035, 700, 52, { on: 'wall', turn: -6, tint: ['#d88a98', 0.45], hue: ['#a9485c', 0.35] }),
      dress('Folding fan', '1faad', 1201, 862, 104, { turn: -8 }),
      dress('Kite', '1fa81', 983, 848, 124, { turn: -10 }),
      dress('Stage masks', '1f3ad', 1113, 842, 92),
      dress('Red scarf', '1f9e3', 1055, 876, 92),
      dress('Boxing glove', '1f94a', 959, 884, 70),
      dress('Mirror', '1fa9e', 1151, 886, 84),
      find('Scroll', '1f4dc', 1091, 892, 76, { turn: 12 }),
      find('Magic wand', '1fa84', 1013, 876, 84),
      find('Ice skate', '26f8-fe0f', 1223, 884, 66, { turn: -16 }),
    ] },
    { draw: 'chest-front', layer: chestFront(72, 200, 48, 312, 362, honey) },
    { draw: 'crate-back', layer: crateBack(-238, -150, 42, 312, 366, honey) },
    { pictures: [
      dress('Electric guitar', '1f3b8', 207, 874, 158, { turn: -14 }),
      dress('Rocket', '1f680', 133, 864, 112, { turn: 10 }),
      dress('Soccer ball', '26bd', 169, 900, 82),
      dress('Tennis racket', '1f3be', 119, 872, 92, { turn: 10 }),
      find('Duck', '1f986', 253, 858, 66),
      dress('Teddy bear', '1f9f8', 103, 920, 74),
      find('Carrot', '1f955', 235, 892, 70, { turn: -120 }),
    ] },
    { draw: 'crate-front', layer: crateFront(-238, -150, 42, 312, honey) },
    { pictures: [
      find('Dice', '1f3b2', 737, 1004, 48, { on: 'floor', mirror: true }),
    ] },
    { draw: 'floor-books', layer: floorBooks() },
    { pictures: [
      dress('Coffee cup', '2615', 805, 959.54, 54),
    ] },
    { pictures: [
      find('Paintbrush', '1f58c-fe0f', 355, 960, 84, { on: 'lie', turn: -10, tint: ['#d09060', 0.4] }),
      find('Pen nib', '2712-fe0f', 595, 956, 60, { on: 'lie', hue: ['#b07850', 0.45] }),
      dress('Magnifying glass', '1f50d', 453, 990, 84, { on: 'lie' }),
    ] },
    { draw: 'near-beams', layer: beams(470, 384, 20) },
    { pictures: [
      find('Boomerang', '1fa83', 1151, 146, 56, { on: 'wall', turn: 2, tint: ['#c08058', 0.6] }),
      find('Bat', '1f987', 355, 132, 62, { on: 'hang', turn: 180, tint: ['#a87068', 0.5], light: 0.8, drop: 12 }),
    ] },
    { draw: 'fairy-lights', layer: fairyLights(fairy) },
    { draw: 'hanging-shelf', layer: hangingShelf(15, 225, 238, -10, -10, honey) },
    { pictures: [
      dress('Tractor', '1f69c', 181, 240, 68),
      find('Elephant', '1f418', 139, 240, 48, { tint: ['#c0a0b8', 0.3] }),
      dress('Three books', '1f4da', 103, 240, 60),
      dress('Potted plant', '1fab4', 47, 240, 78),
      dress('Paper lantern', '1f3ee', 1035, 146, 80, { on: 'hang', rope: 36 }),
      find('Spider', '1f577-fe0f', 435, 166, 46, { on: 'hang', rope: 36 }),
      dress('Parachute', '1fa82', 1245, 116, 92, { on: 'hang', rope: -5 }),
      dress('Life ring', '1f6df', 275, 116, 62, { on: 'hang', rope: -5 }),
      find('Cobweb', '1f578-fe0f', 1101, 72, 66, { on: 'wall', light: 1.1, shade: 0.3 }),
    ] },
  ];
  // `fairy` is complete here, since all layers have been drawn. The second lamp shares its x of 69
  // with the table lamp and lies 92 above that lamp's own y of 612, so the two move together. The
  // attic gives no `windowLight`, so writeRooms adds no sprite for one.
  return { id: 'attic', camera: [725, 330, 230, 900], mood: 'gold', lamps: [[725, 242, 640, '#ffe9b8', 0.55], [69, 520, 330, '#ffe6a0', 0.7]], layers, lanterns: fairy };
}

// The harbour: a market quay at sunset. Its shell, and the scene as data.
import {
  DUSK, HEIGHT, Layer, MATERIALS, WIDTH, at, between, camera, dress, find, inRoom, mix, planks, polygon, polyline, random, rect, round, scaleAt, seed,
} from './kit.mjs';
import { barrel, crateBack, crateFront } from './furniture.mjs';

/**
 * Each material is a ramp of shades read by index. The stalls read wood from 0 to 4, with 0 and 1
 * along upper edges and 3 and 4 on faces and ends, while cloth is read from 0 to 2 only. A wood
 * passed to a stall therefore needs five entries.
 */
const { cream, honey, oak, plum, red, teal, walnut } = MATERIALS;
/**
 * The waterline, shared by sea() and by the camera that harbour() sets. The sky gradient and the
 * foot of the headland are typed as 352, two pixels lower, so moving the horizon means moving
 * those numbers too.
 */
const HORIZON = 350;
/**
 * The disc, the glitter on the water and the warm paving follow this point. The wide glow in sky()
 * is typed as 735, 338 and the first lamp in harbour() as 630, 336, so both must be moved by hand
 * along with it.
 */
const SUN = [735, 336]; // x from the right edge, y

// ---- sky, sea, headland, ship ----
function sky() {
  const layer = new Layer();
  // Each random value depends on how many were drawn before it. One more call to between() in the
  // star loop would also shift all later stars and all the streaks, though not the clouds, since
  // cloud() draws no random numbers.
  seed(41);
  layer.path(rect(0, 0, WIDTH, 400), layer.down(0, 352, [[0, '#33246b'], [0.24, '#5d3a8e'], [0.48, '#a8548f'], [0.68, '#ea7482'], [0.86, '#ffab66'], [1, '#ffe08f']]));
  layer.path(rect(0, 0, WIDTH, 400), layer.radial(735, 338, 620, [[0, '#fff2b8', 0.95], [0.16, '#ffd27a', 0.8], [0.45, '#ff9d6a', 0.35], [1, '#ff9d6a', 0]]));
  for (let i = 0; i < 70; i++) {
    const y = between(4, 150);
    // Stars fade towards the horizon: the factor 1 - y / 190 is 0.98 at y 4 and 0.21 at y 150, so
    // the lowest ones still show and the opacity cannot fall below zero.
    layer.ellipse(between(0, WIDTH), y, between(0.7, 1.8), between(0.7, 1.8), '#fff3d8', `opacity="${round(between(0.3, 0.95) * (1 - y / 190))}"`);
  }
  for (let i = 0; i < 16; i++) {
    const [y, w] = [between(150, 318), between(90, 260)];
    // The colour weight is tied to the range of y above: 150 gives 0.94 and 318 gives 0.01, so it
    // stays between 0 and 1. Every fourth streak, beginning with the first, is blurred so that the
    // bank looks less even.
    layer.ellipse(between(60, WIDTH), y, w, between(3, 8), mix('#ffc07a', '#c0608e', (320 - y) / 180), `opacity="${round(between(0.25, 0.6))}" ${i % 4 ? '' : layer.blur(2)}`);
  }
  // The disc reaches from y 274 to 398. Its lower part is hidden only because the sea is a later
  // layer that starts at the horizon, which makes the sun look half sunk.
  layer.ellipse(...SUN, 62, 62, layer.radial(...SUN, 62, [[0, '#fffdf0'], [0.7, '#fff0b0'], [1, '#ffd678']]));
  for (const place of [[1130, 168, 1.05, '#7d4c9c', '#c9649a', '#ffb07c'], [930, 238, 0.55, '#b45c98', '#f0848a', '#ffcf8c'], [470, 150, 0.8, '#7d4c9c', '#d06c96', '#ffb583'], [560, 262, 0.46, '#c96a94', '#f79a84', '#ffd898'], [1330, 262, 0.7, '#9a5298', '#e0768e', '#ffc084']]) cloud(layer, ...place);
  return layer;
}
/**
 * Builds a cloud from five ellipses and a flat base, given in units around (cx, cy) and multiplied
 * by size. They are joined into one path so that a single gradient runs over the whole cloud and
 * no seams show between the balls.
 */
function cloud(layer, cx, cy, size, top, middle, bottom) {
  const balls = [[-92, 8, 44, 20], [-52, -10, 44, 34], [0, -28, 56, 48], [56, -12, 46, 36], [100, 8, 42, 20]];
  const s = (n) => round(n * size);
  // Each ball is two half ellipses, out to the right by 2 * rx and back again. All balls and the
  // base below turn the same way round, so their overlaps stay filled under the nonzero rule, the
  // default in SVG.
  const outline = balls.map(([x, y, rx, ry]) => `M${round(cx + (x - rx) * size)} ${round(cy + y * size)}a${s(rx)} ${s(ry)} 0 1 1 ${s(2 * rx)} 0a${s(rx)} ${s(ry)} 0 1 1 ${s(-2 * rx)} 0`).join('');
  // The base closes on itself: the top edge of 262 equals the lower edge of 234 plus two rounded
  // corners of 14. Change one of these numbers and the left corner no longer meets its start.
  layer.path(`${outline}M${round(cx - 128 * size)} ${round(cy + 10 * size)}h${s(262)}v${s(10)}q0 ${s(9)} ${s(-14)} ${s(9)}h${s(-234)}q${s(-14)} 0 ${s(-14)} ${s(-9)}z`, layer.linear(cx, cy - 74 * size, cx, cy + 30 * size, [[0, top], [0.55, middle], [1, bottom]]));
  // Only the three middle balls get a soft highlight. It is drawn smaller than the ball and
  // shifted to the upper left, so it stays inside the outline and makes the balls look round.
  for (const [x, y, rx, ry] of balls.slice(1, 4))
    layer.ellipse(cx + (x - 6) * size, cy + (y - 2) * size, rx * 0.72 * size, ry * 0.72 * size, layer.radial(cx + (x - 10) * size, cy + (y - ry * 0.2) * size, rx * 0.8 * size, [[0, '#ffd9c0', 0.38], [1, '#ffd9c0', 0]]));
}
function sea() {
  const layer = new Layer();
  seed(17);
  layer.path(rect(0, HORIZON, WIDTH, 260), layer.down(HORIZON, 600, [[0, '#ffcf86'], [0.07, '#f08c7c'], [0.28, '#a75b92'], [0.62, '#4f4a94'], [1, '#2c3a7c']]));
  for (let i = 0; i < 260; i++) {
    // The power pushes t towards 0, the horizon, so most ripples are far away. The same t sets
    // place, width and thickness: at 0 a ripple has a half-width of 4 to 16, at 1 it has 24 to 96,
    // which gives the water its depth.
    const t = Math.pow(random(), 1.5);
    const w = between(10, 40) * (0.4 + t * 2);
    // Every third ripple is dark instead of tinted, so the water keeps some contrast among the
    // warm colours.
    layer.ellipse(between(0, WIDTH), HORIZON + 3 + t * 240, w, 0.8 + t * 2.4, i % 3 ? mix('#ffc08a', '#7c78c8', t) : '#2a2a68', `opacity="${round(between(0.2, 0.55))}"`);
  }
  // glitter below the sun
  for (let i = 0; i < 120; i++) {
    const t = Math.pow(random(), 1.2);
    // The strip of light widens towards the viewer: its reach to each side of the sun is 26 pixels
    // at the horizon and 96 at t = 1. It is drawn after the ripples so that it lies on top of
    // them.
    layer.ellipse(SUN[0] + between(-1, 1) * (26 + t * 70), HORIZON + 2 + t * 235, between(8, 30) * (0.5 + t * 1.3), 0.9 + t * 2.6, i % 2 ? '#fff0b4' : '#ffc873', `opacity="${round(between(0.45, 0.95))}"`);
  }
  // This bright line straddles the horizon, from 348.5 to 351.5, and so covers the hard seam
  // between sky and water.
  layer.path(rect(0, HORIZON - 1.5, WIDTH, 3), '#fff0c0', 'opacity="0.7"');
  // headland with houses and a lighthouse
  layer.path('M300 352Q352 330 400 326Q440 300 488 304Q520 288 552 312Q590 318 622 338Q650 346 668 352Z', layer.down(296, 352, [[0, '#7c4a86'], [1, '#4b3576']]));
  layer.path('M400 352Q440 330 486 330Q536 318 580 338Q610 344 630 352Z', layer.down(320, 352, [[0, '#5c3b7c'], [1, '#3c2c68']]));
  for (const [x, y, s] of [[432, 322, 1], [452, 318, 1.2], [560, 326, 0.9], [418, 330, 0.9]]) {
    layer.path(`M${x} ${y}l${round(8 * s)} ${round(-9 * s)}l${round(8 * s)} ${round(9 * s)}v${round(12 * s)}h${round(-16 * s)}z`, '#9a5a80');
    layer.path(`M${round(x + 5 * s)} ${y + 2}h${round(5 * s)}v${round(6 * s)}h${round(-5 * s)}z`, '#ffe08a');
  }
  // Until the group is closed, coordinates are relative to the foot of the lighthouse at (512,
  // 306), with negative y going up. The opening and closing tags are added by hand, so they must
  // stay paired.
  layer.add('<g transform="translate(512 306)">');
  layer.path('M-11 0L-7 -82H7L11 0Z', layer.across(-10, 10, [[0, '#b9699a'], [0.45, '#f6d6d0'], [1, '#ffcf9a']]));
  // Half the width of the tower at height y, matching the outline above: 11 at y 0 and 7 at y -82.
  // The red bands take both their edges from it, so they follow the taper; a new tower shape needs
  // a new formula.
  const half = (y) => round(11 + (4 * y) / 82);
  for (const y of [-14, -42, -68]) layer.path(`M${-half(y)} ${y}L${-half(y - 14)} ${y - 14}H${half(y - 14)}L${half(y)} ${y}Z`, layer.across(-10, 10, [[0, '#7d2f5e'], [1, '#e8605e']]));
  layer.path(rect(-11, -87, 22, 5, 2), '#4b2f63').path(rect(-6, -101, 12, 14, 2), '#fff6c0').path('M-10 -101L0 -114L10 -101Z', '#a23a5e').add('</g>');
  layer.add(`<g ${layer.blur(5)}>`);
  // The beams are outside the group, so they use scene coordinates. Their tip at y 212 is the
  // middle of the lamp room, which spans -101 to -87 in the group: 306 - 94 = 212. Moving the
  // tower means moving these paths as well.
  layer.path('M512 212L150 168V236Z', layer.across(512, 150, [[0, '#fff3b8', 0.75], [1, '#fff3b8', 0]]));
  layer.path('M512 212L860 176V226Z', layer.across(512, 860, [[0, '#fff3b8', 0.6], [1, '#fff3b8', 0]]));
  return layer.add('</g>');
}
function ship() {
  const layer = new Layer();
  // The rigging comes first so that masts and sails cover the ropes where they cross.
  for (const [a, b, c, d] of [[1080, -30, 800, 470], [1080, -30, 1250, 470], [1240, 20, 1370, 470], [890, 110, 800, 470], [890, 110, 1080, 60]]) layer.line(`M${a} ${b}L${c} ${d}`, '#3d2450', 1.6, 0.7);
  // The masts run down to y 500, well below the deck line, because the hull is painted over their
  // feet later in this function.
  for (const [x, top, w] of [[890, 70, 6], [1080, -20, 8], [1248, 20, 7]])
    layer.path(polygon([[x - w * 0.6, top], [x + w * 0.6, top], [x + w, 500], [x - w, 500]], 2), layer.across(x - w, x + w, [[0, '#f0a060'], [0.4, '#8c4c4c'], [1, '#4a2a52']]));
  // Each sail is the middle x, the top y, half the width, the height and how far the foot curves
  // up. Sails on the same mast share its x, so moving a mast means changing its sails here too.
  for (const [x, y, w, h, bulge] of [[890, 120, 52, 74, 16], [890, 212, 66, 94, 20], [1080, 14, 64, 84, 18], [1080, 118, 84, 112, 24], [1248, 76, 56, 76, 16], [1248, 170, 72, 98, 22]]) {
    const [left, right, low] = [round(x - w * 1.04), round(x + w * 1.04), y + h];
    // The side curves are uneven on purpose of shape: the right one bends out to 1.16 of the
    // half-width and the left one in to 0.88, so the cloth seems to fill towards larger x. The
    // foot rises by half of bulge in the middle, as a quadratic curve reaches only half way to its
    // control point.
    layer.path(`M${x - w} ${y}Q${x} ${y + 6} ${x + w} ${y}Q${round(x + w * 1.16)} ${round(y + h * 0.5)} ${right} ${low}Q${x} ${low - bulge} ${left} ${low}Q${round(x - w * 0.88)} ${round(y + h * 0.5)} ${x - w} ${y}Z`, layer.linear(x - w, y, x + w, low, [[0, '#fff0c8'], [0.45, '#f7bf9a'], [1, '#a8648e']]));
    // The seams use the same factors 1.16 and 1.04 as the right edge, so they bend with the cloth.
    // They end 0.7 of bulge above the corners, just short of the curved foot: for a bulge of 24
    // that is 16.8 against 12 in the middle.
    for (const q of [-0.5, 0, 0.5]) layer.line(`M${round(x + w * q)} ${y + 5}Q${round(x + w * q * 1.16)} ${round(y + h * 0.5)} ${round(x + w * q * 1.04)} ${round(low - bulge * 0.7)}`, '#c07a8c', 1.3, 0.4);
    layer.line(`M${x - w - 7} ${y - 1}H${x + w + 7}`, '#5e3450', 6).line(`M${x - w - 5} ${y - 2.5}H${x + w + 5}`, '#f0a468', 1.8, 0.8);
  }
  layer.path('M890 70L890 92L850 84Z', '#e8605e').path('M1248 20v24l-46 -10z', '#ffc861');
  // hull
  layer.path('M742 392Q800 432 872 430H1400V600H850Q780 560 742 392Z', layer.linear(760, 400, 1000, 600, [[0, '#d98256'], [0.3, '#8a4a4c'], [1, '#3d2450']]));
  // Each plank line starts further right than the one above, from x 770 at y 452 to 808.4 at y
  // 548, following the bow as it slopes inward.
  for (const y of [452, 476, 500, 524, 548]) layer.line(`M${round(770 + (y - 452) * 0.4)} ${y - 8}Q830 ${y + 4} 880 ${y}H1400`, '#3d2450', 2, 0.6);
  layer.line('M744 394Q802 434 872 432H1400', '#ffcb7a', 7).line('M750 410Q804 450 874 448H1400', '#5e3450', 4, 0.8);
  layer.line('M742 392L664 350', '#8a4a4c', 8).line('M742 389L664 347', '#ffb878', 2.4, 0.9);
  for (const x of [905, 965]) layer.ellipse(x, 486, 11, 11, '#e0a050').ellipse(x, 486, 8, 8, '#ffe9a0');
  return layer;
}

// ---- houses in a row that leads away; their lit panes go to `panes` ----
function houses(panes) {
  const layer = new Layer();
  seed(29);
  const x = -430;
  // Despite the names, near holds the larger z, which is the more distant end, as in quay(), where
  // 1110 is the far edge. The list therefore runs from back to front, and each house starts at the
  // z where the previous one ended, leaving no gap.
  for (const [near, far, height, light, dark] of [[1120, 950, 430, '#c87a86', '#7a3f6c'], [950, 760, 500, '#d9a06a', '#8a5068'], [760, 560, 440, '#6f8fae', '#3f4a86']]) {
    // All fronts lie in the one plane at x, so a point on a wall needs only its depth and height.
    const wall = (z, y) => at(x, y, z);
    const face = [wall(near, 0), wall(near, height), wall(far, height), wall(far, 0)];
    layer.path(polygon(face), layer.across(face[3][0], face[0][0], [[0, dark], [1, light]]));
    // The order matters below: entries 0 and 1 are the eave, 2 and 3 the ridge. The eave sits 18
    // in front of the wall and 8 below its top, and the roof sticks out by 6 at both ends, which
    // hides the upper edge of the wall.
    const roof = [at(x + 18, height - 8, near + 6), at(x + 18, height - 8, far - 6), at(x - 120, height + 150, far - 6), at(x - 120, height + 150, near + 6)];
    layer.path(polygon(roof, 3), layer.down(roof[2][1], roof[1][1], [[0, '#4a2f6c'], [1, '#8a4668']]));
    for (let i = 1; i < 7; i++) {
      // Finds the point i sevenths of the way from eave to ridge, on the screen. That is enough
      // here because the two ends joined have the same z, so perspective does not squeeze the
      // steps between them.
      const up = (p, q) => [p[0] + ((q[0] - p[0]) * i) / 7, p[1] + ((q[1] - p[1]) * i) / 7];
      layer.line(polyline([up(roof[0], roof[3]), up(roof[1], roof[2])]), '#2c1c50', 2, 0.45);
    }
    layer.line(polyline([roof[0], roof[1]]), '#ffb27c', 3, 0.8);
    for (const y of [height * 0.36, height * 0.7, height - 12]) layer.path(polygon([wall(near, y + 7), wall(far, y + 7), wall(far, y - 7), wall(near, y - 7)]), layer.across(face[3][0], face[0][0], [[0, '#3d2450'], [1, '#6e3f58']]));
    for (const t of [0.02, 0.5, 0.96]) {
      const z = near + (far - near) * t;
      layer.path(polygon([wall(z, height), wall(z - 9, height), wall(z - 9, 0), wall(z, 0)]), '#4f2e54');
    }
    for (const [low, high] of [[height * 0.44, height * 0.64], [height * 0.76, height * 0.93]])
      for (const t of [0.14, 0.62]) {
        // z falls from z0 to z1. For the house from 950 to 760, t = 0.14 gives 923.4 and 877.8.
        // That is why the frame below grows with z0 + 5 and z1 - 5: swapping the signs would make
        // it narrower than the pane.
        const [z0, z1] = [near + (far - near) * t, near + (far - near) * (t + 0.24)];
        layer.path(polygon([wall(z0 + 5, high + 7), wall(z1 - 5, high + 7), wall(z1 - 5, low - 7), wall(z0 + 5, low - 7)], 3), '#5e3450');
        const pane = [wall(z0, high), wall(z1, high), wall(z1, low), wall(z0, low)];
        // The same corners are kept for windowLight(), which relies on their order: 0 is at the
        // top and 3 at the bottom. The caller's array is filled as a side effect, four panes for
        // each house.
        panes.push(pane);
        layer.path(polygon(pane, 2), layer.down(pane[0][1], pane[3][1], [[0, '#fff3b4'], [0.6, '#ffcf6a'], [1, '#f59a4c']]));
        layer.line(polyline([wall((z0 + z1) / 2, high), wall((z0 + z1) / 2, low)]), '#5e3450', 2.6);
        layer.line(polyline([wall(z0, (low + high) / 2), wall(z1, (low + high) / 2)]), '#5e3450', 2.2);
        layer.path(polygon([wall(z0 + 6, low - 6), wall(z1 - 6, low - 6), wall(z1 - 6, low - 22), wall(z0 + 6, low - 22)], 2), '#7a4450');
        for (let k = 0; k < 7; k++) layer.ellipse(...wall(z0 + ((z1 - z0) * (k + 0.5)) / 7, low - 1), 5, 5, ['#ff8f8a', '#ffd06a', '#7fb06a'][k % 3]);
      }
  }
  return layer;
}
// The lit panes once more, to be screened over the darkened scene
function windowLight(panes) {
  const layer = new Layer();
  // Uses the same corners and the same rounding of 2 as houses(), so the glow covers each pane
  // exactly. It must run after houses(), because before that the array is empty.
  for (const pane of panes) layer.path(polygon(pane, 2), layer.down(pane[0][1], pane[3][1], [[0, '#ffe9a0'], [0.6, '#ffc45c'], [1, '#f08c3c']]));
  return layer;
}

// ---- quay: paving that the sun warms, kerb, bollards, lamp post ----
function quay() {
  const layer = new Layer();
  seed(57);
  const [far, near] = [1110, 318];
  // The height on screen of the far edge of the quay. Both the shading of the stones and the kerb
  // are measured from it.
  const edge = at(0, 0, far)[1];
  layer.path(rect(0, edge - 2, WIDTH, WIDTH), layer.down(edge, HEIGHT, [[0, '#b5788c'], [0.3, '#8a5c8e'], [1, '#4a3a74']]));
  for (let z = far - 34; z > near; ) {
    // Rows are deeper in the distance: at z 1076 a row takes about 33, near the viewer close to
    // 24. Each step is at least 24 as long as z is above near, so the loop comes to an end.
    const next = z - 24 - (z - near) * 0.012;
    // The row widens with its distance, since far rows need more stones to fill the picture: 760
    // to each side at z 900, half that at z 450. The random start keeps the joints of neighbouring
    // rows from lining up.
    for (let x = (-760 * z) / 900 - 40 + between(0, 40); x < (760 * z) / 900 + 60; ) {
      const w = between(30, 54);
      const stone = [at(x + 1.6, 0, z), at(x + w - 1.6, 0, z), at(x + w - 1.6, 0, next + 2.4), at(x + 1.6, 0, next + 2.4)];
      const [cx, cy] = [(stone[0][0] + stone[2][0]) / 2, stone[0][1]];
      // The product of two falloffs, sideways from the sun and down from the far edge. A stone 280
      // to the side and 210 below the edge gets 0.5 * 0.5 = 0.25. The floor of 0.12 leaves some
      // warmth close to the viewer, but only within 560 of the sun's x.
      const warmth = Math.max(0, 1 - Math.abs(cx - SUN[0]) / 560) * Math.max(0.12, 1 - (cy - edge) / 420);
      const base = mix(mix('#7a5f98', '#8f6c94', random()), '#ffb884', warmth * 0.8);
      // Stones outside the picture are skipped only here, after their width and tone have been
      // drawn at random. Testing earlier would change the random sequence and with it all the
      // stones that follow.
      if (cx > -60 && cx < WIDTH + 60) layer.path(polygon(stone, 4 + (cy - edge) * 0.012), layer.down(stone[0][1], stone[2][1], [[0, mix(base, '#ffd9b0', 0.3)], [0.5, base], [1, mix(base, '#35266a', 0.42)]]));
      x += w;
    }
    z = next;
  }
  // The kerb ends at the same depth, far - 34, at which the first row of paving begins, so the two
  // numbers must change together.
  const [top, bottom] = [edge - 8, at(0, 0, far - 34)[1]];
  layer.path(rect(0, top, WIDTH, bottom - top), layer.down(top, bottom, [[0, '#ffcf9a'], [0.35, '#c98a90'], [1, '#6a4a80']]));
  for (let x = -20; x < WIDTH; x += between(70, 110)) layer.line(`M${round(x)} ${round(edge - 6)}V${round(bottom)}`, '#4a3470', 2.2, 0.6);
  return layer.path(rect(0, bottom, WIDTH, 12), layer.down(bottom, bottom + 12, [[0, DUSK, 0.5], [1, DUSK, 0]]));
}
function bollards() {
  const layer = new Layer();
  for (const place of [-60, 40, 140]) {
    const [k, [x, y]] = [scaleAt(1060), at(place, 0, 1060)];
    // Sizes are given in room units and turned into pixels with the scale at this depth, so the
    // bollards shrink or grow properly if 1060 is changed in both places above.
    const [w, h] = [13 * k, 46 * k];
    layer.ellipse(x + w * 0.5, y + 2, w * 1.6, w * 0.42, DUSK, `opacity="0.55" ${layer.blur(3)}`);
    const iron = layer.across(x - w, x + w, [[0, '#a8688c'], [0.3, '#ffc08a'], [0.55, '#6a4478'], [1, '#2f2058']]);
    layer.path(`M${round(x - w * 0.8)} ${round(y)}L${round(x - w * 0.62)} ${round(y - h * 0.8)}H${round(x + w * 0.62)}L${round(x + w * 0.8)} ${round(y)}Q${round(x)} ${round(y + w * 0.4)} ${round(x - w * 0.8)} ${round(y)}Z`, iron);
    layer.path(rect(x - w, y - h, w * 2, h * 0.26, w * 0.34), iron);
  }
  return layer;
}
/**
 * Draws a post with its foot on the ground at depth z and the bottom of its cap near the given
 * height. The cap and the knob rise above that height, to about 20 units. The place is negated
 * because x in these drawings runs from the right edge, as it does for SUN.
 */
function lampPost(place, z, height) {
  const layer = new Layer();
  const [[x, foot], [, y], k] = [at(-place, 0, z), at(-place, height, z), scaleAt(z)];
  const w = 4.5 * k;
  const iron = layer.across(x - w, x + w, [[0, '#ffb878'], [0.35, '#6a4478'], [1, '#241a4c']]);
  layer.ellipse(x + w * 2, foot, w * 6, w * 1.6, DUSK, `opacity="0.6" ${layer.blur(3)}`);
  // The post starts 30 units below the top, just under the glass, which ends at 28; the collar
  // drawn next covers the joint.
  layer.path(rect(x - w / 2, y + 30 * k, w, foot - y - 30 * k, 2), iron).path(rect(x - w * 1.5, foot - 16 * k, w * 3, 16 * k, 4), iron);
  layer.path(rect(x - w * 1.1, foot - 24 * k, w * 2.2, 9 * k, 3), iron).path(rect(x - w * 1.2, y + 28 * k, w * 2.4, 6 * k, 3), iron);
  // Turns an offset in room units from the top of the post into a pair of path coordinates, so the
  // whole lantern scales with its distance.
  const p = (dx, dy) => `${round(x + dx * k)} ${round(y + dy * k)}`;
  layer.path(`M${p(-12, 0)}L${p(-8, 28)}L${p(8, 28)}L${p(12, 0)}Z`, layer.radial(x, y + 14 * k, 18 * k, [[0, '#fffbe0'], [0.5, '#ffe28a'], [1, '#ff9f4c']]));
  layer.line(`M${p(-12, 0)}L${p(-8, 28)}M${p(12, 0)}L${p(8, 28)}M${p(0, 0)}L${p(0, 28)}`, '#3a2858', 2.2 * k);
  layer.path(`M${p(-15, 1)}Q${p(-4, -6)} ${p(0, -16)}Q${p(4, -6)} ${p(15, 1)}Z`, '#3a2858');
  return layer.ellipse(x, y - 18 * k, 2.6 * k, 2.6 * k, '#e0a050');
}

// ---- market stall: back with shelf and counter, front with cloth, striped awning ----
const COUNTER = 88;
/**
 * Draws what lies behind and under the goods: shadow, rear wall, shelf and counter top. Here z0 is
 * the front and z1 the back. It has to be followed by the goods, then by stallFront() and awning()
 * with the same four numbers, or the parts will not join.
 */
const stallBack = inRoom((x0, x1, z0, z1, wood, boards) => {
  const layer = new Layer();
  layer.shadow(polygon([at(x0 - 14, 0, z1), at(x1 + 14, 0, z1), at(x1 + 24, 0, z0 - 40), at(x0 - 24, 0, z0 - 40)], 12), 0.7, 10, '', DUSK);
  // Opposite corners of the rear wall. It reaches 10 below the counter, so the counter top drawn
  // later covers its lower edge.
  const [a, c] = [at(x0 + 6, 250, z1), at(x1 - 6, COUNTER - 10, z1)];
  const [w, h] = [c[0] - a[0], c[1] - a[1]];
  layer.path(rect(a[0], a[1], w, h), wood[4]);
  // The callback maps a unit square to the screen: u goes across the boards and v along them. With
  // u running sideways the nine boards stand upright; for the counter below, u runs from back to
  // front, so its three boards lie lengthways.
  planks(layer, (u, v) => [a[0] + w * u, a[1] + h * v], 9, boards, { light: 2, dark: 3, grain: 2, radius: 1, spread: 0.08 });
  layer.path(rect(a[0], a[1], w, h), layer.radial(a[0] + w / 2, a[1] + h * 0.4, w * 0.62, [[0, '#ffcf7a', 0.6], [0.5, '#ff9d5a', 0.22], [1, DUSK, 0.5]]));
  const shelf = at(0, 165, z1)[1];
  layer.path(rect(a[0], shelf + 8, w, 18), layer.down(shelf + 8, shelf + 26, [[0, DUSK, 0.65], [1, DUSK, 0]]));
  layer.path(rect(a[0] - 2, shelf, w + 4, 11, 3), layer.down(shelf, shelf + 11, [[0, wood[0]], [0.3, wood[1]], [1, wood[3]]]));
  layer.path(polygon([at(x0, COUNTER, z1), at(x1, COUNTER, z1), at(x1 + 4, COUNTER, z0), at(x0 - 4, COUNTER, z0)], 4), wood[3]);
  planks(layer, (u, v) => at(x0 + (x1 - x0) * v, COUNTER, z1 + (z0 - z1) * u), 3, wood, { radius: 2, grain: 4, spread: 0.1 });
  return layer.path(rect(a[0], c[1] - 16, w, 18), layer.down(c[1] - 16, c[1] + 2, [[0, DUSK, 0], [1, DUSK, 0.55]]));
});
const stallFront = inRoom((x0, x1, z0, z1, wood, cloths) => {
  const layer = new Layer();
  const [a, c] = [at(x0 - 4, COUNTER, z0), at(x1 + 4, 0, z0)];
  const [w, h] = [c[0] - a[0], c[1] - a[1]];
  const side = (x, edge, from, to, stops) => layer.path(polygon([at(x, COUNTER, z1), at(edge, COUNTER, z0), at(edge, 0, z0), at(x, 0, z1)]), layer.across(from, to, stops));
  // A side is seen only when the stall lies wholly to one side of x 0, and then it is the side
  // facing the middle. A stall that spans 0 shows neither. Both gradients put wood[4] at the back
  // corner and wood[3] at the front one.
  if (x0 > 0) side(x0, x0 - 4, at(x0, 0, z1)[0], a[0], [[0, wood[4]], [1, wood[3]]]);
  if (x1 < 0) side(x1, x1 + 4, c[0], at(x1, 0, z1)[0], [[0, wood[3]], [1, wood[4]]]);
  layer.path(rect(a[0], a[1], w, h, 4), wood[4]);
  planks(layer, (u, v) => [a[0] + w * u, a[1] + h * v], Math.round(w / 44), wood, { light: 2, dark: 3, radius: 3, spread: 0.1 });
  layer.path(rect(a[0], a[1], w, h), layer.down(a[1], c[1], [[0, DUSK, 0.35], [0.3, DUSK, 0.05], [1, DUSK, 0.62]]));
  const count = Math.round(w / 46);
  // Dividing by the rounded count makes the stripes fill the width exactly: a front 460 wide gets
  // ten of 46, and one of 470 also gets ten, each 47 wide.
  const [stripe, hang] = [w / count, h * 0.36];
  layer.shadow(rect(a[0], a[1] + hang * 0.8, w, 20), 0.45, 4, '', DUSK);
  for (let i = 0; i < count; i++) {
    const [x, cloth] = [a[0] + i * stripe, cloths[i % 2]];
    // Each stripe is 0.6 wider than its share, so no thin gap shows between neighbours. The
    // scalloped end drops to 0.7 + 0.62 / 2 = 1.01 of hang, because the curve reaches half the
    // depth of its control point.
    layer.path(`M${round(x)} ${round(a[1])}h${round(stripe + 0.6)}v${round(hang * 0.7)}q${round(-stripe / 2)} ${round(hang * 0.62)} ${round(-stripe - 0.6)} 0z`, layer.linear(x, a[1], x + stripe * 0.4, a[1] + hang, [[0, mix(cloth[1], cloth[0], 0.25)], [0.6, cloth[1]], [1, cloth[2]]]));
  }
  return layer.path(rect(a[0] - 6, a[1] - 4, w + 12, 12, 5), layer.down(a[1] - 4, a[1] + 8, [[0, wood[0]], [0.35, wood[1]], [1, wood[3]]]));
});
const awning = inRoom((x0, x1, z0, z1, wood, cloths) => {
  const layer = new Layer();
  const count = Math.round(((x1 - x0) * scaleAt(z0)) / 48);
  // Heights of the cloth at the rear wall, at the front edge and at the bottom of the hanging
  // strip, then the depth of that edge. It stands 44 in front of the counter, while the posts stay
  // at z0.
  const [back, front, valance, z] = [312, 246, 222, z0 - 44];
  for (const x of [x0 + 4, x1 - 4]) {
    const [top, foot, w] = [at(x, front, z0), at(x, COUNTER, z0), 6 * scaleAt(z0)];
    layer.path(rect(top[0] - w / 2, top[1], w, foot[1] - top[1], 3), layer.across(top[0] - w / 2, top[0] + w / 2, [[0, wood[1]], [0.4, wood[2]], [1, wood[4]]]));
  }
  const [u, v] = [at(x0 - 12, valance, z), at(x1 + 12, valance, z)];
  layer.path(rect(u[0] + 8, u[1] + 4, v[0] - u[0] - 16, 46), layer.down(u[1] + 4, u[1] + 50, [[0, DUSK, 0.62], [1, DUSK, 0]]));
  for (let i = 0; i < count; i++) {
    // Gives the room x of stripe border k, from x0 - 12 to x1 + 12, so the cloth overhangs equally
    // at both ends. Adjoining stripes share a border, and the extra 0.3 below closes the hairline
    // between them.
    const edge = (k) => x0 - 12 + ((x1 - x0 + 24) * k) / count;
    const cloth = cloths[i % 2];
    const [A, B, C, D] = [at(edge(i), back, z1), at(edge(i + 1) + 0.3, back, z1), at(edge(i + 1) + 0.3, front, z), at(edge(i), front, z)];
    layer.path(polygon([A, B, C, D]), layer.down(A[1], D[1], [[0, cloth[2]], [0.45, cloth[1]], [1, mix(cloth[1], cloth[0], 0.45)]]));
    const [low, w] = [at(edge(i), valance, z)[1], C[0] - D[0]];
    const h = low - D[1];
    layer.path(`M${round(D[0])} ${round(D[1])}h${round(w + 0.5)}v${round(h * 0.75)}q${round(-w / 2)} ${round(h * 0.7)} ${round(-w - 0.5)} 0z`, layer.down(D[1], low + 6, [[0, mix(cloth[1], cloth[0], 0.3)], [0.4, cloth[1]], [1, cloth[2]]]));
  }
  const [D, C] = [at(x0 - 12, front, z), at(x1 + 12, front, z)];
  return layer.line(`M${round(D[0] + 3)} ${round(D[1])}H${round(C[0] - 3)}`, '#fff0cc', 2.4, 0.6);
});

// ---- lanterns on a string: x0, y0, x1, y1 from the right edge, sag, count, size. Their places go to `lamps`. ----
const PAPERS = [['#fff0b0', '#ffc24f', '#f07a3c'], ['#ffd9c0', '#ff8a6a', '#c8405c'], ['#fff6d0', '#ffdf80', '#f0a040'], ['#d8f0d8', '#7fc8a8', '#3a7f8a']];
/**
 * Draws each string with its lanterns and also records where the lanterns hang, so it must be
 * called before anyone reads lamps. Calls may share one array, since entries are only added.
 */
function lanterns(lamps, ...strings) {
  const layer = new Layer();
  for (const [x0, y0, x1, y1, sag, count, r] of strings) {
    // A straight line plus a parabola that is zero at both ends and equal to sag in the middle.
    // For the string from (205, 150) to (735, 120) with sag 60, t = 0.5 gives (470, 195).
    const point = (t) => [x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + sag * 4 * t * (1 - t)];
    layer.line(polyline(Array.from({ length: 33 }, (_, i) => point(i / 32))), '#2a1a4c', 2.6, 0.95);
    for (let i = 0; i < count; i++) {
      // The half step keeps lanterns off the ends of the string and centres a single one: from 332
      // to 400 it hangs at x 366.
      const [x, top] = point((i + 0.5) / count);
      const [y, paper] = [top + r + 6, PAPERS[i % 4]];
      layer.line(`M${round(x)} ${round(top)}v8`, '#2a1a4c', 2);
      layer.ellipse(x, y, r * 1.05, r, layer.radial(x, y + r * 0.2, r * 1.15, [[0, paper[0]], [0.45, paper[1]], [1, paper[2]]]));
      for (const part of [0.35, 0.75]) layer.ellipse(x, y, r * part, r * 0.98, 'none', `stroke="${paper[2]}" stroke-opacity="0.45" stroke-width="1.2"`);
      layer.path(rect(x - r * 0.42, y - r * 1.12, r * 0.84, r * 0.26, 2), '#4a2c5c').path(rect(x - r * 0.42, y + r * 0.88, r * 0.84, r * 0.24, 2), '#4a2c5c');
      layer.line(`M${round(x)} ${round(y + r * 1.1)}v${round(r * 0.7)}`, '#e8605e', 2.4);
      // The drawing counts x from the right edge, the recorded place from the left, hence WIDTH -
      // x. For the fish stall the entry has y 443, which is 420 plus the radius 17 and 6 of cord.
      lamps.push([WIDTH - x, y, paper[1], r]);
    }
  }
  return layer;
}

// ---- on the ground: blanket, ice, fishing net ----
const blanket = inRoom((x0, x1, z0, z1, cloths) => {
  const layer = new Layer();
  layer.shadow(polygon([at(x0, 0, z1), at(x1, 0, z1), at(x1 + 2, 0, z0), at(x0, 0, z0)], 4), 0.6, 5, 'transform="translate(3 6)"', DUSK);
  // Twelve stripes take four cloths in turn, three rounds in all, so the caller must pass four.
  // They run from front to back, and all share one gradient between the two edges, so the shading
  // passes evenly across them.
  for (let i = 0; i < 12; i++) {
    const [a, b, cloth] = [x0 + ((x1 - x0) * i) / 12, x0 + ((x1 - x0) * (i + 1)) / 12, cloths[i % 4]];
    layer.path(polygon([at(a, 0, z1), at(b + 0.4, 0, z1), at(b + 0.4, 0, z0), at(a, 0, z0)]), layer.down(at(0, 0, z1)[1], at(0, 0, z0)[1], [[0, cloth[1]], [0.6, mix(cloth[1], cloth[2], 0.5)], [1, cloth[2]]]));
    layer.line(polyline([at(a, 0, z1), at(a, 0, z0)]), cloth[0], 1.6, 0.4);
  }
  for (const z of [z1 - 12, z1 - 20, z0 + 14, z0 + 22]) layer.line(polyline([at(x0, 0, z), at(x1, 0, z)]), '#ffe6b0', 2.4, 0.7, 'stroke-dasharray="7 6"');
  for (let i = 0; i <= 36; i++) {
    const [x, y] = at(x0 + ((x1 - x0) * i) / 36, 0, z0);
    layer.line(`M${round(x)} ${round(y - 1)}l${round(between(-2, 2))} ${round(between(8, 12))}`, '#ffe0b0', 2, 0.9);
  }
  return layer;
});
/**
 * Unlike the stalls, this takes pixels: y is the line on which the fish rest and h the scale for
 * everything around it. The bed and cubes are drawn before the fish, which are pictures placed on
 * top later.
 */
function iceBed(x0, x1, y, h) {
  const layer = new Layer();
  seed(4);
  layer.path(rect(x0, y - h * 0.4, x1 - x0, h * 0.7, 10), layer.down(y - h * 0.4, y + h * 0.3, [[0, '#dfe8ff'], [1, '#9aa6dc']]));
  // One cube for about every 7 pixels of width, so the density stays the same when the bed is
  // resized: 302 pixels give 44 cubes.
  for (let i = 0; i < (x1 - x0) / 7; i++) {
    const [x, cy, r, turn] = [between(x0 + 6, x1 - 6), y - between(0, h * 0.7), between(7, 13), between(0, 90)];
    layer.add(`<rect x="${round(x - r / 2)}" y="${round(cy - r / 2)}" width="${round(r)}" height="${round(r)}" rx="3" transform="rotate(${round(turn)} ${round(x)} ${round(cy)})" fill="${i % 3 ? '#f4f8ff' : '#c3d2f8'}" opacity="${round(between(0.6, 0.95))}"/>`);
  }
  // The wooden edge comes last and hides the lower rim of the ice: with y 624 and h 34 the ice
  // ends at 634.2, while the board covers 628.08 to 639.64.
  return layer.path(rect(x0 - 6, y + h * 0.12, x1 - x0 + 12, h * 0.34, 5), layer.down(y + h * 0.1, y + h * 0.46, [[0, oak[0]], [0.4, oak[1]], [1, oak[3]]]));
}
function fishingNet(cx, cy, w, h) {
  const layer = new Layer();
  // Converts heap units to pixels: u runs from -1 to 1 across the heap and v from 0 at the ground
  // to about -1 at the top.
  const p = (u, v) => `${round(cx + u * w)} ${round(cy + v * h)}`;
  const heap = `M${p(-1, 0)}Q${p(-0.9, -0.6)} ${p(-0.4, -0.8)}Q${p(0, -1.15)} ${p(0.45, -0.72)}Q${p(0.95, -0.5)} ${p(1, 0)}Q${p(0, 0.24)} ${p(-1, 0)}Z`;
  layer.ellipse(cx + 8, cy + 2, w * 1.08, h * 0.2, DUSK, `opacity="0.65" ${layer.blur(5)}`);
  layer.path(heap, layer.linear(cx - w, cy - h, cx + w, cy, [[0, '#a9846a'], [0.5, '#6b4a62'], [1, '#33235a']]));
  layer.add(`<g ${layer.clip(heap)}>`);
  // Two sets of curves leaning opposite ways make the mesh. u runs from -1.75 to 1.75, beyond the
  // heap, so the slanting cords also fill its edges; the clip cuts off the rest.
  for (let i = -14; i < 15; i++) {
    const u = i / 8;
    layer.line(`M${p(u - 0.5, -1.1)}Q${p(u, -0.5)} ${p(u - 0.1, 0.3)}`, '#e8c496', 2, 0.75);
    layer.line(`M${p(u + 0.5, -1.1)}Q${p(u, -0.5)} ${p(u + 0.1, 0.3)}`, '#c99a78', 2, 0.65);
  }
  // The clip must end before the floats are drawn, because some of them sit on the outline and
  // would be cut.
  layer.add('</g>');
  for (const [u, v] of [[-0.8, -0.1], [-0.45, -0.02], [-0.05, 0.04], [0.4, 0.02], [0.78, -0.1], [-0.55, -0.72], [0.3, -0.84]]) {
    const [x, y] = [cx + u * w, cy + v * h];
    layer.ellipse(x + 1, y + 3, 10, 7, DUSK, 'opacity="0.5"');
    layer.ellipse(x, y, 9.5, 7.5, layer.radial(x - 3, y - 3, 12, [[0, '#ffd9a0'], [0.5, '#f08a4c'], [1, '#9c3f4c']]));
  }
  return layer;
}

// The scene from the back to the front: drawn layers and pictures in turn.
export function harbour() {
  // This changes the kit's shared camera, so it must come before the first layer is built, and the
  // values stay in force after the return. The list below is evaluated from top to bottom, which
  // fills panes and paper on the way. Its order is also the painting order: goods stand between
  // the back and front of a stall, crate or open barrel so that they seem to be inside.
  Object.assign(camera, { x: 690, horizon: HORIZON, eye: 260 });
  const panes = [];
  const paper = [];
  const layers = [
    { draw: 'sky', layer: sky() },
    { pictures: [
      find('Crescent moon', '1f319', 361, 52, 58, { on: 'wall', tint: ['#ffd8b8', 0.4], haze: 0.15, shadow: 0 }),
      find('Kite', '1fa81', 941, 92, 74, { on: 'wall', hue: ['#c86a9a', 0.45], haze: 0.25, shadow: 0 }),
    ] },
    { draw: 'sea', layer: sea() },
    { pictures: [
      find('Sailboat', '26f5', 665, 374, 50, { haze: 0.3, shadow: 0.3 }),
      find('Whale', '1f40b', 747, 430, 46, { hue: ['#5a50a0', 0.4], shadow: 0.3 }),
      find('Swan', '1f9a2', 661, 522, 50, { shadow: 0.5 }),
    ] },
    { draw: 'ship', layer: ship() },
    { pictures: [
      find('Anchor', '2693', 509, 506, 62, { on: 'wall', turn: -8, tint: ['#b06a60', 0.7], hue: ['#a06050', 0.5] }),
      find('Parrot', '1f99c', 617, 394, 56),
      find('Monkey', '1f412', 415, 119, 52, { tint: ['#c09090', 0.3] }),
      find('Feather', '1fab6', 280, 176, 62, { on: 'wall', turn: 10, tint: ['#f0b8a0', 0.4], haze: 0.15, shadow: 0.5 }),
    ] },
    { draw: 'houses', layer: houses(panes) },
    { pictures: [
      find('Butterfly', '1f98b', 1243, 216, 40, { on: 'wall', shadow: 0.8 }),
    ] },
    { draw: 'quay', layer: quay() },
    { draw: 'bollards', layer: bollards() },
    { pictures: [
      dress('White dove', '1f54a-fe0f', 638, 536, 44),
      find('Knotted rope', '1faa2', 559, 564, 58, { tint: ['#d0a090', 0.4], hue: ['#c09070', 0.6] }),
    ] },
    { draw: 'lamp-post', layer: lampPost(30, 760, 300) },
    { pictures: [
      dress('Dog', '1f415', 589, 664, 84, { on: 'floor' }),
    ] },
    { pictures: [
      dress('Wooden wheel', '1f6de', 1299, 668, 128, { on: 'floor', tint: ['#d0a0a8', 0.3] }),
      find('Closed umbrella', '1f302', 1237, 640, 100, { on: 'floor', turn: 160, hue: ['#5a4a98', 0.3] }),
      find('Hedgehog', '1f994', 1321, 692, 60, { on: 'floor', tint: ['#a878a0', 0.6], hue: ['#806090', 0.3] }),
    ] },
    // the fishmonger
    { draw: 'fish-stall-back', layer: stallBack(75, 335, 560, 640, oak, plum) },
    { pictures: [
      dress('Glass jar', '1fad9', 1115, 485, 54),
      find('Hourglass', '231b', 1063, 485, 52),
      dress('Tin can', '1f96b', 1039, 485, 50),
      find('Seashell', '1f41a', 963, 486, 46, { tint: ['#e0c0d0', 0.4] }),
      find('Salt shaker', '1f9c2', 927, 485, 54),
      dress('Onion', '1f9c5', 883, 485, 50),
      dress('Lobster', '1f99e', 1111, 596, 80),
      dress('Balance scale', '2696-fe0f', 1027, 604, 92),
      find('Money bag', '1f4b0', 981, 594, 60),
      dress('Squid', '1f991', 933, 602, 82),
      dress('Puffer fish', '1f421', 873, 604, 62),
      dress('Shrimp', '1f990', 817, 602, 72),
    ] },
    { draw: 'ice-bed', layer: iceBed(176, 478, 624, 34) },
    { pictures: [
      dress('Blue fish', '1f41f', 1159, 626, 66, { turn: -14 }),
      dress('Blue fish', '1f41f', 1113, 628, 64, { turn: 10, mirror: true }),
      find('Dolphin', '1f42c', 1065, 624, 64, { turn: -20, hue: ['#5aa0e0', 0.35] }),
      dress('Blue fish', '1f41f', 1019, 628, 66, { turn: -8 }),
      dress('Blue fish', '1f41f', 969, 627, 62, { turn: 14, mirror: true }),
      dress('Blue fish', '1f41f', 923, 628, 64, { turn: -10 }),
      find('Pearl oyster', '1f9aa', 860, 627, 46),
    ] },
    { draw: 'fish-stall-front', layer: stallFront(75, 335, 560, 640, oak, [red, cream]) },
    { pictures: [
      find('Crab', '1f980', 1004, 656, 50, { on: 'wall', hue: ['#c83a48', 0.35] }),
      find('Black cat', '1f408-200d-2b1b', 845, 772, 70, { on: 'floor', mirror: true, tint: ['#b08078', 0.4], light: 0.72 }),
    ] },
    { draw: 'fish-stall-awning', layer: awning(75, 335, 560, 640, oak, [red, cream]) },
    { draw: 'fish-stall-lantern', layer: lanterns(paper, [332, 420, 400, 420, 0, 1, 17]) },
    { pictures: [
      find('Octopus', '1f419', 914, 340, 50, { on: 'wall', turn: 10, tint: ['#ff9a90', 0.45], hue: ['#e8504c', 0.7] }),
      dress('Ginger cat', '1f408', 1103, 288, 74),
      find('Hook', '1fa9d', 1183, 468, 64, { on: 'hang', rope: 424 }),
      dress('Bell', '1f514', 799, 452, 44, { on: 'hang', rope: 418 }),
    ] },
    // fruit, bread and curios
    { draw: 'fruit-stall-back', layer: stallBack(-430, -110, 450, 530, oak, walnut) },
    { pictures: [
      dress('Honey pot', '1f36f', 445, 512, 60),
      find('Teapot', '1fad6', 393, 512, 56),
      dress('Potted plant', '1fab4', 341, 512, 68),
      dress('Greek vase', '1f3fa', 233, 512, 68),
      dress('Candle', '1f56f-fe0f', 197, 512, 58),
      dress('Globe', '1f30d', 159, 512, 58),
      find('Crystal ball', '1f52e', 115, 512, 50),
      dress('Glass jar', '1fad9', 69, 512, 58),
      dress('Pineapple', '1f34d', 449, 660, 92),
      dress('Watermelon', '1f349', 383, 664, 84),
      dress('Grapes', '1f347', 319, 660, 82),
      dress('Melon', '1f348', 255, 664, 78),
      dress('Loaf of bread', '1f35e', 187, 662, 82),
      dress('Cheese', '1f9c0', 119, 664, 82),
      find('White mouse', '1f401', 65, 668, 50, { mirror: true }),
      dress('Pear', '1f350', 421, 694, 50),
      find('Kiwi', '1f95d', 335, 694, 42),
      dress('Mango', '1f96d', 293, 695, 52),
      dress('Avocado', '1f951', 247, 696, 48),
      dress('Croissant', '1f950', 199, 696, 56),
      find('Baguette', '1f956', 137, 688, 74, { on: 'lie', turn: 30, squash: 0.8 }),
      dress('Pie', '1f967', 43, 696, 62),
    ] },
    { draw: 'fruit-stall-front', layer: stallFront(-430, -110, 450, 530, oak, [teal, cream]) },
    { pictures: [
      find('Antique key', '1f5dd-fe0f', 365, 790, 56, { on: 'wall', turn: 30, tint: ['#c88858', 0.6] }),
    ] },
    { draw: 'fruit-stall-awning', layer: awning(-430, -110, 450, 530, oak, [teal, cream]) },
    { draw: 'fruit-stall-lantern', layer: lanterns(paper, [1040, 438, 1116, 438, 0, 1, 19]) },
    { pictures: [
      find('Turtle', '1f422', 247, 322, 58, { hue: ['#6fa79d', 0.4] }),
      find('Socks', '1f9e6', 407, 476, 48, { on: 'hang', rope: 440 }),
      find('Pretzel', '1f968', 47, 478, 52, { on: 'hang', tint: ['#e0a080', 0.3], rope: 440 }),
    ] },
    { draw: 'lantern-strings', layer: lanterns(paper, [205, 150, 735, 120, 60, 7, 16], [735, 120, 1375, 190, 60, 7, 16]) },
    { pictures: [
      find('Balloon', '1f388', 781, 196, 56, { on: 'hang', rope: [785, 176], shadow: 0.2, drop: 0 }),
    ] },
    // the ground
    { pictures: [
      dress('Basket', '1f9fa', 725, 782, 92, { on: 'floor' }),
      dress('Bouquet', '1f490', 715, 742, 80, { turn: 10 }),
      find('Snail', '1f40c', 665, 784, 52, { on: 'floor', tint: ['#d8b0c8', 0.3], hue: ['#9a7298', 0.7] }),
    ] },
    { pictures: [
      find('Penguin', '1f427', 1129, 868, 78, { on: 'floor' }),
    ] },
    { draw: 'closed-barrel', layer: barrel(165, 402, 28, 72, walnut, DUSK) },
    { pictures: [
      dress('Goose', '1fabf', 1069, 781, 88),
      find('Sun hat', '1f452', 1015, 784, 56),
    ] },
    { draw: 'blanket', layer: blanket(-12, 140, 372, 500, [red, cream, teal, honey]) },
    { pictures: [
      find('Violin', '1f3bb', 843, 858, 96, { on: 'floor', turn: 6 }),
      dress('Accordion', '1fa97', 909, 870, 104, { on: 'floor' }),
      find('Top hat', '1f3a9', 741, 864, 66, { on: 'floor' }),
      dress('Radio', '1f4fb', 689, 874, 76, { on: 'floor' }),
      find('Peanut', '1f95c', 782, 900, 52, { on: 'lie', squash: 0.75, tint: ['#f0b070', 0.4] }),
      find('Folded map', '1f5fa-fe0f', 945, 930, 96, { on: 'lie', turn: -8, hue: ['#d0a080', 0.25] }),
      dress('Mantel clock', '1f570-fe0f', 717, 946, 72, { on: 'floor' }),
      find('Compass', '1f9ed', 825, 932, 56, { on: 'lie', squash: 0.75, tint: ['#ffb890', 0.3] }),
      find('Four-leaf clover', '1f340', 878, 905, 46, { on: 'lie', squash: 0.75, hue: ['#58a898', 0.6] }),
      dress('Glasses', '1f453', 881, 958, 56, { on: 'lie', squash: 0.8 }),
    ] },
    { draw: 'open-barrel-back', layer: barrel(232, 372, 30, 76, oak, DUSK, { open: true }) },
    { pictures: [
      dress('Golden trident', '1f531', 1241, 826, 92),
      dress('Fishing rod', '1f3a3', 1199, 826, 120, { turn: 8, mirror: true }),
      dress('Blue fish', '1f41f', 1237, 842, 74, { turn: -80 }),
    ] },
    { draw: 'open-barrel-front', layer: barrel(232, 372, 30, 76, oak, DUSK, { open: true, cut: true }) },
    { pictures: [
      dress('Life ring', '1f6df', 1097, 962, 104, { on: 'floor' }),
    ] },
    { draw: 'fishing-net', layer: fishingNet(262, 996, 104, 62) },
    { pictures: [
      find('Hiking boot', '1f97e', 1189, 1006, 70, { on: 'floor' }),
      dress('Bucket', '1faa3', 1303, 1012, 94, { on: 'floor' }),
      find('Coral', '1fab8', 1069, 962, 50, { on: 'wall' }),
    ] },
    { draw: 'lemon-crate-back', layer: crateBack(-108, -20, 42, 350, 408, honey) },
    { pictures: [
      dress('Lemon', '1f34b', 585.4, 869.0, 66.3, { turn: 28 }),
      dress('Lemon', '1f34b', 523.1, 873.7, 71.8, { turn: 5, mirror: true }),
      dress('Lemon', '1f34b', 465.25, 870.3, 67.42),
      dress('Lemon', '1f34b', 585.39, 904.6, 67.46, { turn: 16 }),
      dress('Lemon', '1f34b', 519.5, 899.2, 70.1, { turn: 19 }),
      find('Chick', '1f424', 465, 898, 66, { tint: ['#ffe070', 0.4] }),
      dress('Lemon', '1f34b', 580.3, 930.5, 64.5, { turn: -16, mirror: true }),
      dress('Lemon', '1f34b', 511.9, 931.7, 70.0, { turn: -20 }),
      dress('Lemon', '1f34b', 442.6, 930.2, 64.5, { turn: -14 }),
    ] },
    { draw: 'lemon-crate-front', layer: crateFront(-108, -20, 42, 350, honey) },
    { draw: 'orange-crate-back', layer: crateBack(-232, -128, 42, 346, 404, honey) },
    { pictures: [
      dress('Orange', '1f34a', 337, 876.75, 71.89, { turn: -16, mirror: true }),
      dress('Orange', '1f34a', 261.0, 875.0, 72.9),
      dress('Orange', '1f34a', 188.47, 876.3, 72.3, { turn: -20, mirror: true }),
      dress('Orange', '1f34a', 313.3, 909.2, 71.5, { turn: 16 }),
      find('Basketball', '1f3c0', 283, 908, 62),
      dress('Orange', '1f34a', 231.65, 910.6, 75.91, { turn: -4, mirror: true }),
      dress('Orange', '1f34a', 155.7, 907.3, 71.6, { turn: -13, mirror: true }),
      dress('Orange', '1f34a', 299.2, 939.9, 73.9, { turn: -3 }),
      dress('Orange', '1f34a', 211.8, 938.9, 71.9, { turn: -2, mirror: true }),
      dress('Orange', '1f34a', 121.6, 940.1, 68.3, { turn: 24, mirror: true }),
    ] },
    { draw: 'orange-crate-front', layer: crateFront(-232, -128, 42, 346, honey) },
  ];
  // The numbers here count x from the left: 675 pairs with the camera's 690, 630 with the sun's
  // 735 and 287 with 1078, the middle of the fruit stall's lantern, each pair adding up to 1365.
  // They are typed by hand and must be changed with their partners. windowLight() can be called
  // here because houses() has already filled panes.
  return {
    id: 'harbour',
    camera: [675, 350, 260, 900],
    mood: 'dusk',
    lamps: [[630, 336, 470, '#ffd0a0', 0.5], [1003, 480, 330, '#ffdc98', 0.8], [287, 510, 380, '#ffdc98', 0.85], [711, 316, 240, '#ffe0a0', 0.5]],
    layers,
    lanterns: paper,
    windowLight: windowLight(panes),
  };
}

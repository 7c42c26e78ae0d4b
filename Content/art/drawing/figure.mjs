// A cut-out townsperson who walks to the right, in two outfits, and a chest to open. Every part is drawn around its joint.
import { visibleBounds } from './bounds.mjs';
import { linear, mix, radial, round, takeDefinitions } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';
import { GOLD, SHADE, ball, dusk, ellipse, rect, shape, stroke } from './street/kit.mjs';

// Rounded form, lit from the upper right; x, y: its middle, r: how far it reaches
const form = (d, colour, [x, y, r], { shade = 0 } = {}) =>
  shape(d, linear(x + r * 0.7, y - r, x - r * 0.6, y + r, [[0, dusk(mix(colour, '#FFF2D8', 0.3), 1 - shade)], [0.42, dusk(colour, 0.94 - shade)], [1, dusk(colour, 0.46 - shade * 0.7)]]), `stroke="${dusk(colour, 0.02)}" stroke-width="1.5" stroke-linejoin="round"`);
// Limb that hangs from its joint; far ones lie in the shade
const limb = (length, top, low, colour, far) =>
  form(`M${-top} 0A${top} ${top} 0 0 1 ${top} 0L${low} ${length}A${low} ${low} 0 0 1 ${-low} ${length}Z`, colour, [0, length / 2, length * 0.75], { shade: far ? 0.3 : 0 });
/**
 * y is the middle of the hand, measured down from the elbow. A far hand takes darker values at
 * both ends of the gradient, in step with the shade that limb gives far sleeves.
 */
const hand = (y, skin, far) => ellipse(0.5, y, 5.4, 5.6, radial(2, y - 2, 8, [[0, dusk(mix(skin, '#FFFFFF', 0.2), far ? 0.7 : 1)], [1, dusk(skin, far ? 0.2 : 0.45)]]), `stroke="${dusk(skin, 0)}" stroke-width="1.2"`);

/**
 * The face looks right, with the base of the skull near 0,0 so that it nods around the neck. Text
 * added later lies on top, so the order of the parts matters. The hair colour reaches only brow
 * and moustache; the hair itself is laid over the result by each outfit.
 */
function head(skin, hair, { moustache, lashes, blink }) {
  let text = form('M-20 -22C-20 -37 -9 -45 3 -45C16 -45 25 -36 25 -23C26 -9 17 1 3 1C-11 1 -20 -9 -20 -22Z', skin, [2, -22, 25]);
  text += ellipse(15, -11.5, 5.4, 4, '#F4606A', 'fill-opacity="0.45"') + stroke('M8 -31.5Q12.5 -34 17 -31.5', dusk(hair, 0.3), 2.3);
  // A closed lid takes the place of the pupil and its two lights. Callers that leave blink out
  // pass undefined, which gives the open eye.
  if (blink) text += stroke('M8.4 -21.4Q12.5 -18.2 16.6 -21.8', '#35204A', 2);
  else text += ellipse(12.5, -22, 3.4, 4.8, '#35204A') + ellipse(13.7, -24, 1.4, 1.7, '#FFFFFF') + ellipse(11.6, -19.6, 0.8, 0.9, '#FFFFFF', 'fill-opacity="0.7"');
  // The lashes follow the upper edge of the open eye, whose top is at -26.8, so they would float
  // above a closed lid.
  if (lashes && !blink) text += stroke('M7 -23.5Q8.5 -23.6 9.4 -25Q12.5 -28.6 16 -25.6', '#35204A', 1.7);
  text += stroke('M12 -6Q16 -2.5 20.5 -6.5', '#8A3048', 1.9);
  // Comes after the mouth and before the nose: it hangs over the one and is tucked under the
  // other.
  if (moustache) text += shape('M23 -12.5Q17 -15 12 -11.5Q7 -8.5 4.5 -12.5Q4 -5.5 11 -6Q17 -6.5 21 -8.5Q26 -6.5 29 -12Q26 -11 23 -12.5Z', dusk(hair, 0.85), `stroke="${dusk(hair, 0.08)}" stroke-width="1.1" stroke-linejoin="round"`);
  text += ellipse(25, -16.5, 4.2, 3.9, radial(26.5, -18, 6, [[0, dusk(mix(skin, '#FFFFFF', 0.3), 1)], [1, dusk(mix(skin, '#FF7A5A', 0.35), 0.7)]]), `stroke="${dusk(skin, 0.08)}" stroke-width="1.2"`);
  return text + ellipse(-4, -19, 4.4, 5.4, dusk(skin, 0.82), `stroke="${dusk(skin, 0.1)}" stroke-width="1.2"`) + stroke('M-4.5 -21.5Q-1.8 -19.5 -4.5 -17', dusk(skin, 0.2), 1.2);
}

/**
 * Each outfit takes the same entry for its limbs and for its head, which keeps hands and face
 * alike.
 */
const SKIN = ['#FFE2C8', '#DDA679'];
const button = (x, y) => ellipse(x, y, 1.9, 1.9, dusk(GOLD, 0.9), `stroke="${dusk(GOLD, 0.05)}" stroke-width="0.7"`);

/**
 * The plain colours are read by LIMBS; the rest are functions that writeFigure calls one at a
 * time, so a part's gradients are made just before its sprite is. An outfit needs all six of
 * torso, neck, tail, head, hat and held, since writeFigure calls each without a check.
 */
const OUTFITS = {
  lamplighter: {
    coat: '#3F8F9A', trousers: '#7A4A78', boots: '#8A4A36', skin: SKIN[0],
    // The torso has its colour written out and doesn't read coat: a new coat colour alone would
    // change the sleeves and leave the body as it was.
    torso: () =>
      form('M-12 -39Q-18 -20 -20 9Q-10 14 0 13Q12 14 20 8Q18 -20 12 -39Q0 -45 -12 -39Z', '#3F8F9A', [0, -14, 30]) + stroke('M9 -37Q13 -16 13.5 12', dusk('#3F8F9A', 0.05), 1.4) + stroke('M-18 -5Q0 2 18.5 -6', dusk('#7A4A36', 0.05), 6) + stroke('M-18 -5.5Q0 1.5 18.5 -6.5', dusk('#C9783F', 0.7), 4) +
      shape(rect(8.5, -8.5, 7, 6, 1.5), dusk(GOLD, 0.95), `stroke="${dusk(GOLD, 0.05)}" stroke-width="0.8"`) + button(11, -28) + button(12.5, -18) + button(14, 4) + stroke('M-14 4Q-8 6 -3 5.5', dusk('#3F8F9A', 0.05), 1.6),
    // thick scarf round the neck, its end flies behind
    neck: () => form('M-13 -6Q-15 4 -8 6Q4 9 13 4Q17 -1 13 -6Q0 0 -13 -6Z', '#F2B03C', [0, 0, 13]) + stroke('M-8 -3Q-8 2 -6 5M-1 -2Q0 3 0 6.5M7 -3Q8 2 7 5', dusk('#C9783F', 0.4), 1.2),
    // Runs from x = 2 back to -40, away from the walking direction. The florist's plait uses the
    // same part name and therefore the same joint, at the back of the shoulders.
    tail: () => form('M2 -5Q-14 -8 -24 0Q-32 5 -40 2L-38 13Q-28 16 -20 10Q-10 4 2 5Z', '#F2B03C', [-18, 3, 20]) + stroke('M-33 4L-32 13M-27 4L-25 13', dusk('#D9484A', 0.6), 2.4),
    // The hair follows the face in the string and so covers the back of the skull. Since it is
    // part of the same sprite, the blinking head carries it too.
    head: blink => head(SKIN[0], '#D9743C', { moustache: true, blink }) + form('M-20 -8Q-26 -24 -17 -37L-2 -42Q-9 -34 -8 -25Q-11 -20 -9 -13Q-12 -4 -20 -8Z', '#D9743C', [-14, -24, 16]),
    // Drawn around a joint 36 above the head's, while the skull reaches 45, so the crown swallows
    // the top of the head. Band, ball and feather come after the brim and lie over it.
    hat: () =>
      form('M-15 2Q-19 -18 -14 -33Q0 -39 15 -32Q14 -16 17 2Z', '#7A4A9A', [0, -16, 24]) + form('M-27 3Q-25 -4 -14 -2Q2 3 16 -2Q26 -5 29 1Q28 7 14 8Q-4 11 -20 8Q-27 7 -27 3Z', '#7A4A9A', [0, 2, 26]) +
      shape('M-17 -9Q0 -4 16.5 -9L17 -2Q0 3.5 -16 -2Z', dusk('#E8504E', 0.72)) + ball(9, -5, 4.4) + form('M-9 -8Q-22 -22 -16 -40Q-7 -32 -5 -9Z', '#F6D9A0', [-12, -24, 15]) + stroke('M-8 -10Q-14 -22 -15 -34', dusk('#C98A5E', 0.4), 1.2),
    held: () => lantern(),
  },
  florist: {
    coat: '#FFD9D0', trousers: '#FFE0C4', boots: '#B5405A', skin: SKIN[1],
    torso: () =>
      form('M-10 -39Q-13 -24 -12 -14Q-22 2 -25 19Q-12 25 1 24Q16 25 26 18Q21 0 12 -14Q13 -26 10 -39Q0 -44 -10 -39Z', '#E8506A', [0, -8, 34]) + stroke('M-15 20Q-12 4 -6 -9M-2 22Q-1 6 0 -6', dusk('#E8506A', 0.1), 1.4, 'stroke-opacity="0.7"') +
      form('M4 -12Q15 -10 13.5 -13Q22 0 24 14Q14 19 4 17Q2 0 4 -12Z', '#FFF6E0', [13, 2, 18]) + stroke('M-12 -13Q0 -8 13 -13', dusk('#FFF6E0', 0.1), 5.4) + stroke('M-12 -13.5Q0 -8.5 13 -13.5', dusk('#FFF6E0', 0.85), 3.8) + form('M-11 -13Q-24 -18 -22 -9Q-20 -3 -11 -10Q-19 2 -14 5Q-9 2 -10 -10Z', '#FFF6E0', [-15, -7, 9]) + stroke('M9 3H18V9Q13 12 9 9Z', dusk('#C9A0B0', 0.5), 1.2),
    neck: () => form('M-12 -4Q-8 5 0 5Q9 6 13 -3Q8 -7 0 -5Q-8 -8 -12 -4Z', '#FFF6E0', [0, 0, 12]) + ball(6, 2.5, 2.8, '#7AC0E8'),
    // plaited hair
    tail: () => [[-5, 1, 7], [-11, 6, 6.6], [-15, 13, 6], [-17, 20, 5.2]].map(([x, y, r]) => form(`M${x - r} ${y}A${r} ${round(r * 0.9)} 0 1 1 ${x + r} ${y}A${r} ${round(r * 0.9)} 0 1 1 ${x - r} ${y}Z`, '#6A3448', [x, y, r])).join('') + form('M-21 24Q-17 21 -13 24L-12 33Q-17 37 -22 32Z', '#6A3448', [-17, 29, 7]) + stroke('M-21 23.5H-13', dusk('#FFD34D', 0.9), 3),
    // Here the colour given to head tints the brow alone, as there is no moustache; the hair has
    // its own, lighter colour.
    head: blink => head(SKIN[1], '#5A2A40', { lashes: true, blink }) + form('M-20 -6Q-27 -26 -15 -39Q2 -50 21 -36Q9 -37 3 -31Q-6 -27 -9 -22Q-10 -16 -9 -12Q-12 -3 -20 -6Z', '#7A3A50', [-8, -26, 20]),
    // Each of the three flowers has five petals 72 degrees apart, 3.2 from its middle, then a
    // yellow heart on top. For the flower at 8, -5 the first petal sits at 11.2, -5.
    hat: () =>
      form('M-14 2Q-16 -15 -3 -17Q13 -18 15 1Z', '#F6C860', [0, -8, 15]) + form('M-28 6Q-26 -3 -14 -2Q2 3 15 -3Q27 -7 30 -1Q29 6 14 7Q-4 10 -20 9Q-28 9 -28 6Z', '#F6C860', [0, 3, 26]) + stroke('M-20 4Q0 7 22 1', dusk('#B5783A', 0.4), 1, 'stroke-opacity="0.7"') +
      shape('M-14.5 -6Q0 -1 14.5 -6L15 0Q0 5 -14 0Z', dusk('#5F9AD0', 0.75)) + [[8, -5, '#FF7FA8'], [0, -4, '#FFFFFF'], [13, -1, '#FFD34D']].map(([x, y, c]) => [0, 72, 144, 216, 288].map((a) => ellipse(x + 3.2 * Math.cos((a * Math.PI) / 180), y + 3.2 * Math.sin((a * Math.PI) / 180), 2.6, 2.6, dusk(c, 0.92))).join('') + ellipse(x, y, 1.8, 1.8, '#FFB43C')).join(''),
    held: () => basket(),
  },
};

// Hang from the hand
function lantern() {
  const iron = '#4A3468';
  // The handle starts at 0,0, where the hand holds it, and everything else lies below: roof from 5
  // to 13, glass from 13 to 33. The flame follows the glass, or the glass would hide it.
  return stroke('M0 0Q-9 2 -8 11M0 0Q9 2 8 11', iron, 2) + shape('M-11 13Q-6 8 -4 5H4Q6 8 11 13Z', linear(8, 0, -8, 0, [[0, '#C08AB0'], [0.5, iron], [1, '#2A1848']])) + shape('M-9 13H9L7.5 33H-7.5Z', linear(0, 13, 0, 33, [[0, '#FFF6C4'], [0.5, '#FFD970'], [1, '#FF9A48']]), `stroke="${iron}" stroke-width="1.8" stroke-linejoin="round"`) + ellipse(0, 24, 3, 5.5, '#FFFFF2') + stroke('M0 13V17M-9 34.5H9', iron, 3);
}
function basket() {
  // The handle is stroked twice along the same path: 2.6 of light cane over 4.4 of dark leaves an
  // outline of 0.9 on either side.
  let text = stroke('M0 0Q-17 3 -15 18M0 0Q17 3 15 18', dusk('#8A4A30', 0.05), 4.4) + stroke('M0 0Q-17 3 -15 18M0 0Q17 3 15 18', dusk('#D99A54', 0.75), 2.6);
  // Leaves are told from blossoms by their exact colour: the two greens get no yellow heart. A
  // leaf in a third green would need adding to that test.
  for (const [x, y, r, c] of [[-10, 14, 5, '#5FAE4A'], [10, 14, 5, '#5FAE4A'], [0, 12, 5, '#6FB84A'], [-7, 10, 4.6, '#FF7FA8'], [3, 8, 4.8, '#FFFFFF'], [11, 11, 4.4, '#FFD34D'], [-13, 14, 3.8, '#C79AF0'], [-2, 14, 4, '#FF6A5A'], [7, 15, 3.6, '#FF9AC0']]) text += ellipse(x, y, r, r, radial(x + r * 0.4, y - r * 0.4, r * 1.5, [[0, mix(c, '#FFFFFF', 0.4)], [0.5, dusk(c, 0.95)], [1, dusk(c, 0.35)]])) + (c === '#5FAE4A' || c === '#6FB84A' ? '' : ellipse(x, y, r * 0.3, r * 0.3, '#FFC03C'));
  // The basket follows its flowers, so that its rim cuts off their lower edges: the leaves at 14
  // with radius 5 reach down to 19.
  text += form('M-18 17Q0 21 18 17L13 34Q0 38 -13 34Z', '#D99A54', [0, 26, 16]);
  return text + stroke('M-15.5 23Q0 27 15.5 23M-14 29Q0 33 14 29', dusk('#8A4A30', 0.2), 1.3) + stroke('M-18 17.5Q0 21.5 18 17.5', dusk('#F2C07A', 0.9), 3);
}
/**
 * Lengths are tied to JOINTS: a thigh of 19 has its shin at 0, -19, an arm of 17 its forearm at 0,
 * -17. Change both together, or the limb comes apart at knee or elbow. Drawing counts y downwards,
 * the joints count it upwards.
 */
const LIMBS = {
  thigh: ({ trousers }, far) => limb(19, 7.6, 6.6, trousers, far),
  // The boot covers the end of the trouser leg. With the hip at 42 the knee is at 42 - 2 - 19 =
  // 21, so the sole at 22.5 stands 1.5 below the ground line; a longer leg needs a higher hip.
  shin: ({ trousers, boots }, far) => limb(13, 6.4, 5.6, trousers, far) + form('M-6.5 6Q0 9 6.5 6L7 13Q16 14 17 20Q17 22.5 14 22.5H-6Q-8 22 -7.5 17Z', boots, [3, 14, 12], { shade: far ? 0.3 : 0 }),
  arm: ({ coat }, far) => limb(17, 7, 6, coat, far),
  // The hand comes first because the sleeve has to overlap it: the sleeve's round end reaches 13 +
  // 5.4 = 18.4, the hand begins at 13.4. The cuff line closes the sleeve on top.
  forearm: ({ coat, skin }, far) => hand(19, skin, far) + limb(13, 5.8, 5.4, coat, far) + stroke('M-5.5 12.5Q0 15 5.5 12.5', dusk(coat, far ? 0.05 : 0.12), 2.6),
};

// part: parent, where its joint lies from the parent's joint (x, y up); from back to front
const JOINTS = [
  ['far-arm', 'torso', -1, 34], ['far-forearm', 'far-arm', 0, -17], ['far-thigh', 'hip', -1, -2], ['far-shin', 'far-thigh', 0, -19],
  ['near-thigh', 'hip', 2, -2], ['near-shin', 'near-thigh', 0, -19], ['tail', 'torso', -9, 40], ['torso', 'hip', 0, 0], ['head', 'torso', 1, 42], ['neck', 'torso', 1, 41],
  ['hat', 'head', 1, 36], ['near-arm', 'torso', 1, 34], ['held', 'near-forearm', 1, -20], ['near-forearm', 'near-arm', 0, -17],
];

const WOOD = '#C9783F';
const band = (x, top, low) => form(`M${x - 4} ${top}H${x + 4}V${low}H${x - 4}Z`, GOLD, [x, (top + low) / 2, (low - top) * 0.8]);
/**
 * Box and lid both take their bands from here, at 29 to either side, so the gold runs on unbroken
 * when the lid is down.
 */
const bands = (top, low) => band(-29, top, low) + band(29, top, low);

/**
 * The box stands on y = 0, while each lid has y = 0 at its lower edge, so closed and open lid can
 * change places on one spot. These parts have no rows in JOINTS.
 */
const CHEST = {
  // seen from the front; the lid's two sides stand on the rim of the box
  inside: () => form('M-43 -56H43V-38H-43Z', '#5A2048', [0, -46, 40], { shade: 0.35 }),
  // From back to front: boards, grain, bands, gold rim, lock plate, keyhole. The plate reaches up
  // to -54, past the rim at -49, and therefore has to follow it.
  box: () =>
    form('M-46 -46H46V-4Q46 0 42 0H-42Q-46 0 -46 -4Z', WOOD, [0, -22, 42]) + stroke('M-45 -30.5H45M-45 -15.5H45', dusk(WOOD, 0.08), 1.4) + stroke('M-14 -23H6M8 -8H20M-18 -38H-12', dusk(WOOD, 0.2), 1, 'stroke-opacity="0.6"') + bands(-46, 0) + form('M-48 -49H48V-43H-48Z', GOLD, [0, -46, 44]) +
    form('M-9 -52Q-9 -54 -7 -54H7Q9 -54 9 -52V-38Q9 -32 0 -31Q-9 -32 -9 -38Z', GOLD, [0, -42, 13]) + ellipse(0, -45, 2.6, 2.6, '#35204A') + shape('M-1.4 -45H1.4L2.4 -37.5H-2.4Z', '#35204A'),
  lid: () => form('M-47 0V-9Q-45 -27 -28 -27H28Q45 -27 47 -9V0Z', WOOD, [0, -14, 42]) + stroke('M-45.5 -13H45.5', dusk(WOOD, 0.08), 1.4) + bands(-27, 0) + form('M-48 -4H48V1H-48Z', GOLD, [0, -2, 44]),
  'lid-open': () => form('M-45 0V-18Q-43 -33 -28 -33H28Q43 -33 45 -18V0Z', WOOD, [0, -16, 42], { shade: 0.15 }) + form('M-38 0V-16Q-36 -27 -26 -27H26Q36 -27 38 -16V0Z', '#B5405A', [0, -14, 36], { shade: 0.2 }),
};

/**
 * Makes 35 sprites: fifteen for each of the two outfits, four for the chest and the shadow. They
 * are gathered first and written in one call together with their anchors and the joints.
 */
export function writeFigure() {
  const sprites = {};
  const rows = [['name', 'anchor x', 'anchor y', 'notes']];
  // Draws the part once to find its extent and then again cut to that extent. Both use the same
  // text, so takeDefinitions is called just once for each part.
  const sprite = (name, content, notes = '') => {
    const text = `<defs>${takeDefinitions(content)}</defs>${content}`;
    // a clear rim keeps the edges of turned parts soft
    const [x, y, width, height] = visibleBounds(svg([-100, -100, 200, 200], text));
    const bounds = [x - 1, y - 1, width + 2, height + 2];
    sprites[name] = svg(bounds, text);
    // The anchor is the joint as seen from the sprite's upper left corner: bounds that start at
    // -21, -46 give the anchor 21, 46.
    rows.push([name, -bounds[0], -bounds[1], notes]);
  };
  for (const [outfit, look] of Object.entries(OUTFITS)) {
    for (const part of ['torso', 'neck', 'tail', 'head', 'hat', 'held']) sprite(`${outfit}-${part}`, look[part]());
    sprite(`${outfit}-head-blink`, look.head(true));
    // Each limb is drawn twice, since the far one is darker and not just a copy. The names end
    // like the parts in JOINTS, such as near-thigh.
    for (const side of ['near', 'far']) for (const [part, draw] of Object.entries(LIMBS)) sprite(`${outfit}-${side}-${part}`, draw(look, side === 'far'));
  }
  for (const [part, draw] of Object.entries(CHEST)) sprite(`chest-${part}`, draw());
  // The round gradient is squashed to match the ellipse: 34 * 0.19 is about 6.5, its half height.
  // Without that the shade would not fade out above and below.
  sprite('shadow', ellipse(-4, 0, 34, 6.5, radial(-4, 0, 34, [[0, SHADE, 0.6], [0.6, SHADE, 0.4], [1, SHADE, 0]], 'scale(1 0.19)')), 'below the feet');
  // Shadow and hip have no parent and stand on the ground line, the hip 42 above it; all other
  // parts hang from the hip, directly or through others.
  const joints = [['part', 'parent', 'x', 'y'], ['shadow', '', 0, 0], ['hip', '', 0, 42], ...JOINTS];
  writeCollection('figure', sprites, { sprites: rows, joints });
}

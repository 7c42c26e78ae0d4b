// Everything in the street that is no house: paving, lamps, trees, the fountain, lantern strings, what hangs before the view.
import { blur, clip, linear, mix, motif, path, radial, random, round } from '../paint.mjs';
import { GOLD, House, OUTDOORS, SHADE, arch, ball, dusk, ellipse, rect, shape, stroke } from './kit.mjs';

const IRON = '#3A2858';
const LIT = [[0, '#FFFBDC'], [0.5, '#FFE08A'], [1, '#FFA24E']];
export const glow = (r, colour = '#FFB45A') => ellipse(0, 0, r, r, radial(0, 0, r, [[0, colour, 0.5], [0.2, colour, 0.36], [0.45, colour, 0.15], [0.72, colour, 0.04], [1, colour, 0]]));
// Light on the ground
export const pool = (w, h) => ellipse(0, 0, w, h, radial(0, 0, w, [[0, '#FFC070', 0.62], [0.4, '#FF9E54', 0.3], [1, '#FF8A4A', 0]], `scale(1 ${h / w})`));

// Pavement, kerb and cobbles; repeats after `width`. y 0 is the foot of the houses.
export function paving(width, seam) {
  const next = random(91);
  // Makes the strip join up with itself. With width 1000 and seam 20, a stone at 5 is drawn again
  // at 1005, and one at 990 that is 30 wide again at -10. What lies beyond 1000 thus matches what
  // lies at 0, and tiles may overlap by the seam.
  const repeated = (x, w, draw) => draw(x) + (x < seam ? draw(x + width) : '') + (x + w > width ? draw(x - width) : '');
  let text = shape(rect(0, -2, width + seam, 192), linear(0, 0, 0, 190, [[0, '#6A4478'], [0.3, '#4A3270'], [1, '#2A1B52']]));
  // Lays one course of count stones, the top at y. gap is the joint, split between both sides of a
  // stone, r the corner radius, and colours a pair to mix between.
  const row = (y, h, count, gap, r, colours) => {
    const cuts = Array.from({ length: count }, () => 0.75 + next() * 0.5);
    // Dividing by the sum makes the uneven widths add up to exactly width, without which the
    // course would not close on itself.
    const total = cuts.reduce((sum, one) => sum + one, 0);
    // Each course starts up to 30 units in, so that joints don't line up from row to row. The last
    // stones can then begin beyond width, which is why the position is wrapped with % below.
    let x = next() * 30;
    for (const cut of cuts) {
      const w = (cut / total) * width;
      // Drawn once per stone, outside the callback. A draw inside it would give the copies at the
      // seam another colour than their original.
      const base = mix(...colours, next());
      const at = x;
      text += repeated(at % width, w, (u) => shape(rect(u + gap / 2, y + gap / 2, w - gap, h - gap, r), linear(0, y, 0, y + h, [[0, mix(base, '#FFC9A0', 0.34)], [0.3, base], [1, mix(base, '#2A1B52', 0.42)]])) + stroke(`M${round(u + gap / 2 + r)} ${round(y + gap / 2 + 0.9)}H${round(u + w - gap / 2 - r)}`, '#FFD9B0', 1.1, 'stroke-opacity="0.3"'));
      x += w;
    }
  };
  row(0, 13, 13, 1.6, 2.5, ['#B07A94', '#9A6C92']);
  row(13, 17, 11, 1.8, 3, ['#AA7592', '#8F658E']);
  text += shape(rect(0, 30, width + seam, 15), '#3A2560');
  row(30, 8, 6, 1.2, 2.5, ['#D9A6A4', '#C48F9C']);
  row(37, 10, 6, 1.2, 1.5, ['#7A5286', '#6A4880']);
  text += shape(rect(0, 47, width + seam, 12), linear(0, 47, 0, 59, [[0, SHADE, 0.55], [1, SHADE, 0]]));
  let y = 48;
  // Rows grow taller and their stones wider towards the viewer: heights 12, 13.9, 15.8 and so on.
  // Eight rows fit, the last from about 172 to 197, so it runs past the lower edge and is cut by
  // the clip. deep reaches 7 / 9 at most.
  for (let i = 0; y < 188; i++) {
    const h = 12 + i * 1.9;
    const deep = i / 9;
    row(y, h, Math.round(width / (26 + i * 4.2)), 2.6 + i * 0.2, 5 + i * 0.6, [mix('#8A6498', '#4E3C86', deep), mix('#9C6C90', '#5A3F84', deep)]);
    y += h;
  }
  // Trims the copies that stick out to the left and right as well as the last row.
  return `<g ${clip(rect(0, -2, width + seam, 192))}>${text}</g>`;
}
// The square that opens between the houses, further away
export function square(width) {
  const next = random(17);
  let text = shape(rect(-width / 2, 0, width, 84), linear(0, 0, 0, 84, [[0, '#E58F80'], [0.35, '#B5708E'], [1, '#7A4C84']]));
  // The step uses the old i before i++ raises it, so rows start at 2, 7, 13.6, 21.8. A slab is 3.4
  // + 1.4 * i high, always less than the step, which leaves a strip of ground between rows. The
  // random start, up to 40 outside the left edge, shifts the joints.
  for (let i = 0, y = 2; y < 84; y += 5 + i * 1.6, i++)
    for (let x = -width / 2 - next() * 40; x < width / 2; x += 34 + i * 6) text += shape(rect(x, y, 28 + i * 6, 3.4 + i * 1.4, 1.6), next() < 0.5 ? '#FFC9A0' : '#5A3A7A', `fill-opacity="${round(0.12 + next() * 0.14)}"`);
  // Flattening by 0.13 moves the gradient's centre from 6 to 0.78, and the 5.2 brings it back to
  // about 6.
  return text + ellipse(60, 6, 300, 40, radial(60, 6, 300, [[0, '#FFE0A0', 0.65], [1, '#FFB070', 0]], 'translate(0 5.2) scale(1 0.13)'));
}

export function lampPost() {
  // Runs from right to left, so the first, bright stop is on the right. The lamp, fountain, tub
  // and bench are all shaded this way and must agree on where the light comes from.
  const iron = linear(8, 0, -8, 0, [[0, '#C08AB0'], [0.25, '#6A4A8A'], [0.6, IRON], [1, '#241545']]);
  // A ring around the post, centred on x 0; y is its upper edge and the radius of h / 2 rounds the
  // ends.
  const turned = (y, w, h) => shape(rect(-w / 2, y, w, h, h / 2), iron);
  let text = ellipse(-6, 0, 30, 6, SHADE, 'fill-opacity="0.45"') + shape('M-15 0Q-14 -12 -8 -17Q-5 -22 -5 -34H5Q5 -22 8 -17Q14 -12 15 0Z', iron) + shape('M-4.5 -30L-2.8 -190H2.8L4.5 -30Z', iron) + turned(-4, 34, 6) + turned(-38, 15, 5) + turned(-58, 12, 4) + turned(-150, 11, 5) + turned(-192, 14, 5);
  text += stroke('M-20 -168H20', IRON, 4) + stroke('M-20 -169H20', '#C59AD0', 1, 'stroke-opacity="0.6"') + ball(-22, -168, 3.4) + ball(22, -168, 3.4) + stroke('M0 -150Q14 -154 16 -166M0 -150Q-14 -154 -16 -166', IRON, 2.6);
  // The glass and flame come before the bars, and the cap of the next statement comes last to
  // cover the upper ends of both.
  text += shape('M-11 -194H11L18 -232H-18Z', linear(0, -232, 0, -194, LIT)) + ellipse(0, -210, 7, 12, '#FFFFF4', 'fill-opacity="0.85"') + stroke('M-11 -194L-18 -232M11 -194L18 -232M-4 -194L-6 -232M4 -194L6 -232', IRON, 2.4) + shape(rect(-14, -197, 28, 6, 3), iron);
  text += shape('M-23 -231Q-12 -240 -8 -254H8Q12 -240 23 -231Z', iron) + stroke('M-22 -231H22', '#C59AD0', 1.6, 'stroke-opacity="0.6"') + turned(-258, 13, 5) + ball(0, -264, 5);
  return text;
}

const FOLIAGE = { autumn: ['#FFB84A', '#F0803C', '#B5435A'], copper: ['#FF9A5A', '#D95A54', '#8A3468'], green: ['#B8D060', '#6FA050', '#3F6A70'] };
// Round crown of soft lobes with single leaves on it; stands on (0, 0)
export function tree(kind, seed, size = 1) {
  // kind must be a key of FOLIAGE, or the destructuring throws. The colours are ordered light,
  // middle, dark.
  const [light, mid, dark] = FOLIAGE[kind];
  const next = random(seed);
  const s = (v) => round(v * size);
  let text = ellipse(-8 * size, 0, 52 * size, 8 * size, SHADE, 'fill-opacity="0.4"');
  text += shape(`M${s(-13)} 0Q${s(-6)} ${s(-20)} ${s(-7)} ${s(-80)}L${s(-38)} ${s(-120)}L${s(-30)} ${s(-124)}L${s(-2)} ${s(-96)}L${s(26)} ${s(-128)}L${s(34)} ${s(-122)}L${s(8)} ${s(-78)}Q${s(7)} ${s(-20)} ${s(15)} 0Z`, linear(12 * size, 0, -12 * size, 0, [[0, '#C98A78'], [0.4, '#7A4A5E'], [1, '#42285A']]));
  // Middle and radius of each lobe at size 1, from back to front. Every lobe is painted together
  // with its leaves before the next, so the later, mostly higher ones overlap the lower ones.
  const lobes = [[-58, -126, 40], [56, -122, 40], [-30, -108, 36], [28, -104, 36], [-44, -172, 44], [44, -168, 44], [0, -146, 50], [0, -204, 46], [-18, -186, 40], [24, -192, 38]];
  for (const [x, y, r] of lobes) {
    const [cx, cy, q] = [x * size, y * size, r * size];
    text += ellipse(cx, cy, q, q * 0.94, radial(cx + q * 0.45, cy - q * 0.5, q * 1.7, [[0, dusk(light, 0.9)], [0.35, dusk(mid, 0.75)], [0.75, dusk(dark, 0.42)], [1, dusk(dark, 0.2)]]));
    // leaves, some beyond the edge, so that no lobe looks like a ball
    for (let i = 0; i < 95; i++) {
      // The root spreads leaves evenly over the area instead of crowding them in the middle.
      // Distances run from about 0.35 to 1.05 of the radius: the centre stays bare and a few
      // leaves poke out beyond the edge.
      const [a, away] = [next() * 6.283, Math.sqrt(0.12 + next() * 0.98) * q];
      // How far the leaf lies towards the light, from about -1 to 1. y points down, so the peak at
      // a = -0.9 is up and to the right.
      const facing = (Math.cos(a + 0.9) * away) / q;
      // Turns facing into brightness: 1 gives 0.97, while -1 would give 0.07 and is held at 0.1.
      // The second next() is only drawn when facing is above 0.4, so changing that limit shifts
      // the draws for all later leaves.
      const tone = dusk(mix(facing > 0.1 ? light : mid, facing > 0.4 && next() < 0.4 ? '#FFF0A0' : dark, next() * 0.4), Math.max(0.1, Math.min(1, 0.52 + facing * 0.45)));
      text += `<path d="M-5 0Q0 -4.6 6 0Q0 4.6 -5 0Z" transform="translate(${round(cx + Math.cos(a) * away)} ${round(cy + Math.sin(a) * away * 0.94)}) rotate(${round(next() * 180)}) scale(${round(size * (0.8 + next() * 0.7))})" fill="${tone}"/>`;
    }
  }
  return text;
}

export function fountain() {
  // x and w have to be the left edge and width of the part being filled, as in stone(-104, 208)
  // for the basin, so that the light runs across the whole part.
  const stone = (x, w) => linear(x + w, 0, x, 0, [[0, '#FFD9B8'], [0.35, '#D9A6A8'], [1, '#7A5290']]);
  const water = linear(0, -60, 0, -30, [[0, '#BFEAFF'], [1, '#5A8AD0']]);
  let text = ellipse(-8, 0, 112, 12, SHADE, 'fill-opacity="0.4"') + shape('M-104 -30Q-102 0 -84 2H84Q102 0 104 -30Z', stone(-104, 208)) + ellipse(0, -31, 106, 13, '#FFE6C8') + ellipse(0, -30, 96, 10, water) + ellipse(20, -31, 50, 4, '#FFE0B0', 'fill-opacity="0.7"');
  for (const x of [-66, -22, 22, 66]) text += ellipse(x, -12, 8, 8, '#FFE0B8', 'fill-opacity="0.5"') + ellipse(x, -12, 5, 5, '#A8709A');
  text += shape('M-12 -32Q-9 -50 -8 -78H8Q9 -50 12 -32Z', stone(-12, 24)) + shape('M-46 -92Q-40 -76 -10 -74H10Q40 -76 46 -92Z', stone(-46, 92)) + ellipse(0, -92, 47, 7, '#FFE6C8') + ellipse(0, -91.4, 41, 5, water) + shape('M-7 -92L-5 -116H5L7 -92Z', stone(-7, 14));
  // x only mirrors the jets. The outer right one leaves the bowl at (34, -92), bends at (66, -112)
  // and lands at (72, -32), where the white ellipse marks the splash.
  for (const x of [-1, 1]) for (const [reach, top] of [[72, -116], [52, -108]]) text += stroke(`M${x * 34} -92Q${x * (reach - 6)} ${top + 4} ${x * reach} -32`, '#D9F4FF', 3, 'stroke-opacity="0.75"') + ellipse(x * reach, -31, 9, 2.6, '#FFFFFF', 'fill-opacity="0.7"');
  return text + motif('1f426', -25, -157, 50, 50, { tint: [0.36, 0.66, 0.18, 0, 0.33, 0.33, 0.6, 0.16, 0, 0.06, 0.15, 0.26, 0.08, 0, 0.02] });
}

/**
 * Returns the House itself, not its markup as the tub and crates do, so the caller still has to
 * turn it into a drawing.
 */
export function clockTower() {
  const h = new House(83);
  const stone = '#F2D8C8';
  h.wall(-46, 46, 0, 236, stone, { bricks: 0 });
  // Corner stones, alternately 15 and 20 wide because y % 36 is 0 for every other row. The extra 5
  // goes inwards: on the right, 46 - 12 + 15 and 46 - 17 + 20 both end at 49, so the outer edge
  // stays straight, 3 beyond the wall.
  for (let y = 0; y < 190; y += 18) for (const x of [-46, 46]) h.add(shape(rect(x < 0 ? x - 3 : x - 12 - (y % 36 ? 5 : 0), -y - 16, 15 + (y % 36 ? 5 : 0), 15, 3), linear(x, 0, x + 14, 0, [[0, dusk('#E8B89A', x > 0 ? 0.82 : 0.4)], [1, dusk('#E8B89A', x > 0 ? 0.9 : 0.5)]])));
  h.door(0, 0, 34, 62, '#3E8C94').window(0, -96, 22, 34, { round: true });
  // The same slab 3 lower, in shade, goes first and shows as a shadow under the ledge.
  for (const [y, w, t] of [[-150, 104, 9], [-244, 112, 12]]) h.add(shape(rect(-w / 2, y + 3, w, t, 3), SHADE, 'fill-opacity="0.4"'), shape(rect(-w / 2, y, w, t, 3), linear(w / 2, 0, -w / 2, 0, [[0, dusk('#FFF4DF', 1)], [0.5, dusk('#FFE9C8', 0.7)], [1, dusk('#E8C9B4', 0.35)]])));
  const [cy, r] = [-194, 31];
  h.add(ellipse(0, cy, r + 6, r + 6, linear(20, cy - 20, -20, cy + 20, [[0, '#FFE9A0'], [0.5, dusk(GOLD, 0.8)], [1, dusk('#A8611A', 0.3)]])), ellipse(0, cy, r, r, radial(6, cy - 8, r * 1.5, [[0, '#FFFDE8'], [0.55, '#FFEDB0'], [1, '#F9B866']])));
  // Every mark is drawn at twelve o'clock and turned about the middle of the dial by 30 degrees a
  // step. i % 3 is 0 at twelve, three, six and nine, which get the longer, thicker marks.
  for (let i = 0; i < 12; i++) h.add(stroke(`M0 ${cy - r + 3.5}v${i % 3 ? 3 : 6}`, '#6A3F5A', i % 3 ? 1.8 : 3, `transform="rotate(${i * 30} 0 ${cy})"`));
  h.add(stroke(`M0 ${cy}L-13 ${cy - 9}M0 ${cy}L5 ${cy - 23}`, '#4A2850', 3.4), ellipse(0, cy, 3.4, 3.4, '#C9405E')).glow(arch(-r, cy - r, 2 * r, 2 * r), 12, 0.4);
  h.roof(0, -240, 66, 3, 122, '#2FA39A', { flare: 6, bend: 1.5, tile: 14 });
  for (const x of [-58, 58]) h.add(shape(`M${x - 9} -243Q${x - 3} -256 ${x} -276Q${x + 3} -256 ${x + 9} -243Z`, linear(x + 9, 0, x - 9, 0, [[0, dusk('#6AD0C0', 0.9)], [1, dusk('#2FA39A', 0.2)]])), ball(x, -277, 3));
  h.add(stroke('M0 -360V-392', dusk(GOLD, 0.5), 4), ball(0, -372, 6.5), ball(0, -394, 3.4));
  return h;
}

// A rope from (0, 0) to (width, 0) that hangs through by `sag`
export const lanternRope = (width, sag) => stroke(path(Array.from({ length: 41 }, (_, i) => [(width * i) / 40, sag * 4 * (i / 40) * (1 - i / 40)])), IRON, 2.4);

// Paper lanterns, hung up at (0, 0)
export const PAPERS = { gold: ['#FFF0B0', '#FFC64A', '#E8872E'], rose: ['#FFD0C4', '#FF7A6A', '#C23A5A'], sea: ['#D0FFF0', '#4FC9B4', '#2A7A94'], amber: ['#FFE6C0', '#FF9E4A', '#C9503A'], violet: ['#F0D8FF', '#B07AE0', '#6A3F9A'] };
/**
 * name must be a key of PAPERS. (0, 0) is the point on the rope; the paper spans 10 to 36 below it
 * and the tassel ends at 46.
 */
export function lantern(name) {
  const [pale, colour, deep] = PAPERS[name];
  const [r, y] = [13, 23];
  let text = stroke('M0 0v8', IRON, 1.8) + ellipse(0, y, r * 1.06, r, radial(1, y + 2, r * 1.15, [[0, pale], [0.5, colour], [1, deep]]));
  // Narrower outlines of nearly full height look like ribs running round a ball.
  for (const part of [0.38, 0.76]) text += ellipse(0, y, r * part, r * 0.98, 'none', `stroke="${deep}" stroke-opacity="0.45" stroke-width="1"`);
  return text + shape(rect(-6, y - r - 2.4, 12, 4, 1.6), dusk(GOLD, 0.6)) + shape(rect(-6, y + r - 1.6, 12, 4, 1.6), dusk(GOLD, 0.5)) + stroke(`M0 ${y + r + 2}v8`, deep, 2);
}
/**
 * Kept apart from lantern() so that the light can be handled on its own. Its centre, 23, has to
 * equal the y in there.
 */
export const lanternLight = (name) => ellipse(0, 23, 44, 44, radial(0, 23, 44, [[0, PAPERS[name][1], 0.6], [0.35, PAPERS[name][1], 0.24], [1, PAPERS[name][1], 0]]));

// ---- things along the pavement ----
export function flowerTub(colours, seed) {
  // The House serves only as a collector here: add() and flowers() gather parts, and the joined
  // markup is returned.
  const h = new House(seed);
  h.add(ellipse(-4, 0, 32, 6, SHADE, 'fill-opacity="0.45"'), shape('M-27 -34L-22 0H22L27 -34Z', linear(26, 0, -26, 0, [[0, dusk('#F0A868', 0.95)], [0.4, dusk('#B5703F', 0.6)], [1, dusk('#8A4A3A', 0.2)]])));
  // Lines between the staves. They lean with the tub, wider at the top than at the foot: 14
  // becomes 15.7 above and 12.6 below.
  for (const x of [-14, -5, 5, 14]) h.add(stroke(`M${x * 1.12} -33L${x * 0.9} -1`, dusk('#8A4A3A', 0.05), 1.4, 'stroke-opacity="0.7"'));
  h.add(stroke('M-25.500 -26H25.500M-23.500 -8H23.500', IRON, 4), stroke('M-25 -27H25M-23 -9H23', '#B58AC0', 1, 'stroke-opacity="0.6"'));
  return h.flowers(0, -42, 54, colours, 1.5).flowers(0, -52, 40, colours, 1.4).parts.join('');
}
export function topiary() {
  const h = new House(5);
  h.add(ellipse(-4, 0, 24, 5, SHADE, 'fill-opacity="0.45"'), shape('M-20 -32L-15 0H15L20 -32Z', linear(20, 0, -20, 0, [[0, dusk('#F09A7A', 0.95)], [0.4, dusk('#C96A58', 0.6)], [1, dusk('#8A3F58', 0.25)]])), shape(rect(-23, -37, 46, 9, 3), linear(22, 0, -22, 0, [[0, dusk('#FFB49A', 1)], [1, dusk('#B5606A', 0.4)]])), stroke('M0 -36V-84', dusk('#8A5A48', 0.4), 5));
  for (const [y, r] of [[-64, 23], [-104, 17]]) {
    h.add(ellipse(0, y, r, r, radial(r * 0.4, y - r * 0.45, r * 1.6, [[0, dusk('#D0E888', 1)], [0.4, dusk('#6FAE54', 0.7)], [1, dusk('#3F7A58', 0.15)]])));
    for (let i = 0; i < 30; i++) {
      // As with the tree, the root spreads the leaves evenly; 0.94 keeps their middles inside the
      // ball. Leaves up and to the right come out brightest, from 0.1 to 0.9 in all.
      const [a, d] = [h.between(0, 6.283), Math.sqrt(h.random()) * r * 0.94];
      h.add(ellipse(Math.cos(a) * d, y + Math.sin(a) * d, 2.6, 1.8, dusk('#B8DC78', 0.5 + Math.cos(a + 0.8) * 0.4), 'fill-opacity="0.6"'));
    }
  }
  return h.parts.join('');
}
export function bench() {
  // A dark copy, shifted down by 1.6, gives the plank its thickness. light is lowered by 0.25 for
  // the far end, so pass at least that much; the front edge with 0.3 leaves 0.05.
  const wood = (y, h, light) => shape(rect(-58, y, 116, h, 3), dusk('#8A4A3A', 0.05), 'transform="translate(-0.5 1.6)"') + shape(rect(-58, y, 116, h, 3), linear(58, 0, -58, 0, [[0, dusk('#F2B070', 0.95)], [0.4, dusk('#C9804A', light)], [1, dusk('#A8623F', light - 0.25)]]));
  let text = ellipse(-6, 0, 68, 7, SHADE, 'fill-opacity="0.42"');
  for (const x of [-46, 46]) text += stroke(`M${x} -62V-28M${x - 7} 0Q${x - 2} -14 ${x} -28Q${x + 2} -14 ${x + 7} 0M${x} -28Q${x + 12} -34 ${x + 9} -44`, IRON, 5) + stroke(`M${x + 1.4} -62V-30`, '#B58AC0', 1.2, 'stroke-opacity="0.7"');
  return text + wood(-64, 9, 0.62) + wood(-51, 9, 0.56) + wood(-32, 10, 0.7) + wood(-23, 5, 0.3);
}
// Two crates of goods; goods: pictures, from the back
export function crates(goods) {
  const h = new House(29);
  // x is the middle of the crate, which stands on y 0. The dark back goes first and shows through
  // the 2 unit slits between the three boards.
  const crate = (x, w, height) => {
    h.add(shape(rect(x - w / 2, -height, w, height, 3), dusk('#6A3A3A', 0)));
    for (let i = 0; i < 3; i++) h.add(shape(rect(x - w / 2, -height + (i * height) / 3 + 0.6, w, height / 3 - 2, 2), linear(x + w / 2, 0, x - w / 2, 0, [[0, dusk('#F2B878', 0.95)], [0.4, dusk('#C98850', 0.6)], [1, dusk('#A8683F', 0.3)]])));
    for (const side of [-1, 1]) h.add(shape(rect(x + side * (w / 2 - 4) - 3.5, -height, 7, height, 2), dusk('#E0A060', side > 0 ? 0.85 : 0.4)));
  };
  h.add(ellipse(-6, 0, 66, 7, SHADE, 'fill-opacity="0.42"'));
  // x is the middle of a picture and y its lower edge. The goods come before the crates, whose
  // fronts then hide whatever reaches down into them.
  goods.forEach(([code, x, y, size]) => h.add(motif(code, x - size / 2, y - size, size, size, { tint: OUTDOORS })));
  crate(-30, 58, 30);
  crate(32, 54, 34);
  return h.parts.join('');
}

// ---- before the view: dark and out of focus ----
const LEAF = 'M0 0Q9 -13 26 -8Q40 -4 46 4Q34 14 20 12Q8 11 0 0Z';
export function branch(seed, length) {
  const next = random(seed);
  // The one curve that both the wood and the leaves follow, so leaves stay on the branch. It
  // starts at (0, 0) and hangs about 83 lower at t = 1.
  const at = (t) => [length * t, 26 * Math.sin(t * 2.6) + 70 * t * t];
  let [text, rim] = [stroke(path(Array.from({ length: 21 }, (_, i) => at(i / 20))), '#1E0F3A', 9), ''];
  // The number of leaves follows the length, so density stays the same: 550 units carry 100.
  for (let i = 0; i < length / 5.5; i++) {
    const t = 0.02 + 0.98 * next();
    const [x, y] = at(t);
    // Leaves shrink towards the tip, as the last factor falls from about 1.15 to 0.8. The turn
    // ranges from -100 to 200 degrees.
    const [turn, size] = [next() * 300 - 100, (0.85 + next() * 0.7) * (1.15 - 0.35 * t)];
    const move = `transform="translate(${round(x)} ${round(y)}) rotate(${round(turn)}) scale(${round(size)})"`;
    text += shape(LEAF, mix('#2A1446', next() < 0.35 ? '#8A3458' : '#4A2260', next()), move);
    // The light edge reuses the transform of its leaf. It is collected separately and laid over
    // all the leaves, so later ones don't cover it.
    if (next() < 0.5) rim += `<g ${move}>${stroke('M4 -4Q16 -11 30 -5', '#E8705E', 2, 'stroke-opacity="0.5"')}</g>`;
  }
  return `<g ${blur(2.2, 0.1)}>${text}${rim}</g>`;
}
// Runs from (0, 0) to the right, overgrown at its beginning
export function railing(width) {
  const next = random(7);
  let text = '';
  for (let x = 14; x < width; x += 30) text += stroke(`M${x} 0V-96`, '#1E0F3A', 7) + shape(`M${x - 8} -94Q${x} -104 ${x} -122Q${x} -104 ${x + 8} -94Z`, '#1E0F3A');
  text += stroke(`M0 -84H${width}M0 -18H${width}`, '#1E0F3A', 8) + stroke(`M0 -88H${width}`, '#B5587A', 1.8, 'stroke-opacity="0.55"');
  for (let i = 0; i < width / 4; i++) {
    // The power crowds leaves near the beginning: a draw of 0.5 lands at 0.33 of the width, not in
    // the middle.
    const [x, size] = [Math.pow(next(), 1.6) * width, 0.5 + next() * 0.6];
    // The growth also gets lower along the way, reaching up to 96 units at the start but only 24
    // at the far end. The 6 lets some leaves hang below the foot.
    const y = -next() * 96 * (1 - (0.75 * x) / width) + 6;
    text += shape(LEAF, mix('#24103E', next() < 0.25 ? '#7A3058' : '#40205A', next()), `transform="translate(${round(x)} ${round(y)}) rotate(${round(next() * 360)}) scale(${round(size)})"`);
  }
  return `<g ${blur(1.8, 0.1)}>${text}</g>`;
}

// ---- small things that fly ----
export const LEAVES = {
  'leaf-maple': ['M0 15V6M0 6L-6 8L-5 4L-14 3L-10 -1L-13 -7L-7 -5L-5 -8L-3 -5L-4 -13L-1 -11L0 -16L1 -11L4 -13L3 -5L5 -8L7 -5L13 -7L10 -1L14 3L5 4L6 8Z', 'M0 8V-10M0 3L-8 -3M0 3L8 -3', '#FF9A3C', '#D9484A'],
  'leaf-beech': ['M0 14Q-10 6 -8 -5Q-5 -13 0 -16Q5 -13 8 -5Q10 6 0 14Z', 'M0 17V-11M0 6L-5 2M0 6L5 2M0 0L-5 -4M0 0L5 -4', '#FFD04A', '#E8792E'],
  'leaf-oak': ['M0 14Q-4 12 -4 9Q-9 9 -8 4Q-12 1 -8 -3Q-10 -8 -5 -9Q-4 -15 0 -16Q4 -15 5 -9Q10 -8 8 -3Q12 1 8 4Q9 9 4 9Q4 12 0 14Z', 'M0 17V-11M0 7L-5 4M0 7L5 4M0 -1L-5 -4M0 -1L5 -4', '#F2784A', '#A83A5A'],
  'leaf-lime': ['M0 12Q-4 15 -9 10Q-14 3 -9 -5Q-5 -11 0 -16Q5 -11 9 -5Q14 3 9 10Q4 15 0 12Z', 'M0 18V-9M0 8L-7 4M0 8L7 4M0 1L-6 -3M0 1L6 -3', '#E8D05A', '#8AA04A'],
};
/**
 * Takes one entry of LEAVES, whose order must be outline, veins, light colour, dark colour. The
 * leaf is centred near (0, 0), so it can be turned about its middle.
 */
export const leaf = ([outline, veins, light, dark]) =>
  shape(outline, linear(8, -14, -8, 14, [[0, mix(light, '#FFFFFF', 0.25)], [0.4, light], [1, dark]]), `stroke="${mix(dark, SHADE, 0.3)}" stroke-width="1" stroke-linejoin="round"`) + stroke(veins, mix(light, '#FFFFFF', 0.5), 1.1, 'stroke-opacity="0.75"');
export const firefly = () => ellipse(0, 0, 12, 12, radial(0, 0, 12, [[0, '#FFFFE8'], [0.16, '#FFF0A0', 0.95], [0.4, '#FFC850', 0.4], [1, '#FF9A3C', 0]]));
/**
 * Four overlapping puffs that fade to nothing at their rims, so the cloud has no hard outline.
 * Each gradient is moved up and to the right by 0.3 of the radius, towards the light.
 */
export const smoke = () => [[-14, 6, 17], [10, 8, 19], [-4, -8, 18], [14, -8, 13]].map(([x, y, r]) => ellipse(x, y, r, r, radial(x + r * 0.3, y - r * 0.3, r, [[0, '#F2C0C4', 0.5], [0.6, '#B07AA8', 0.26], [1, '#8A5A9A', 0]]))).join('');

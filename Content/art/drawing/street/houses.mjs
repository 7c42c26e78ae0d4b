// The houses of the near row. Each returns a House that stands on (0, 0). turned: the side wall that shows, 1 right, -1 left.
import { linear, mix, radial } from '../paint.mjs';
import { GOLD, House, SHADE, arch, ball, dusk, ellipse, rect, shape, stroke } from './kit.mjs';

/**
 * One entry is drawn at random for each blossom, so a colour listed twice would turn up about
 * twice as often.
 */
const PINKS = ['#FF7FA8', '#FFFFFF', '#FF5F7A'];
const WARM = ['#FFD34D', '#FF8A4A', '#FFFFFF'];
const BLUES = ['#9AB8FF', '#FFFFFF', '#C79AF0'];
const INTERIOR = '#F08A7A';

/**
 * The order of the calls is the order of painting: a later piece covers what lies below it. The
 * pieces also share one row of random numbers, so a wall, chimney, roof or flower box put in
 * between changes the look of those that follow.
 */
export function bakery() {
  const h = new House(11);
  // The side window takes 0.3 to 0.7 of the depth of 30, so x 137 to 149, with its sill at -138
  // and its head at -184 before both shift towards the eye level.
  h.side(128, 0, 224, '#FFDDB4', 1, 30, { windows: [[0.3, -138, -184]] });
  h.wall(-128, 128, 0, 132, '#FFD8AE', { bricks: 3 });
  // The glass runs from -112 to 4. The pictures on the sill add up to 108 of its 116; a row wider
  // than the glass would be cut at both ends.
  h.shopWindow(-54, -34, 116, 68, '#B5563C', [[0, [['1f956', 38], ['1f950', 34], ['1f968', 36]]], [37, [['1f9c1', 27], ['1f967', 29], ['1f370', 27]]]]);
  // The door stands at -7 because one step is 7 high.
  h.door(68, -7, 50, 88, '#3E8C94').steps(68, 0, 62, 1);
  h.lantern(104, -66);
  h.awning(-122, 110, -134, 26, '#F2703C');
  // The upper storey juts out 6 on either side. Its foot at -126 covers the top 6 of the wall
  // below and the top 8 of the awning, which hangs from -134, so it has to come after both.
  h.wall(-134, 134, -126, 104, '#FFF0D6');
  for (const x of [-130, -44, 44, 130]) h.beam([[x, -130], [x, -226]], 10);
  h.beam([[-126, -136], [-52, -218]], 7).beam([[126, -136], [52, -218]], 7);
  // Follows the posts so that it hides their feet at -130.
  h.beam([[-136, -130], [136, -130]], 13);
  h.window(0, -156, 50, 50, { flowers: PINKS, curtains: INTERIOR });
  h.window(-88, -156, 40, 46, { flowers: WARM });
  h.window(88, -156, 40, 46, { flowers: WARM, things: [['1f408-200d-2b1b', 0, 34]] });
  // Has to come before the roof, which hides its foot: the ridge lies at -362, so of a shaft from
  // -392 to -318 the top 30 stay in view.
  h.chimney(84, -330, 62, 32);
  h.roof(0, -222, 160, 92, 140, '#F0913A', { side: 1, depth: 30 });
  h.dormer(-54, -250, 54, 40, '#FFF0D6', '#E07A34').dormer(44, -250, 54, 40, '#FFF0D6', '#E07A34');
  return h.sign(130, -112, 1, '1f950', '#7A3F8A', 42);
}

/**
 * Side wall, roof and sign get the same side, -1 here, so that the side slope of the roof lies
 * above the side wall and the sign hangs out on that edge too.
 */
export function curiosityShop() {
  const h = new House(23);
  h.side(-122, 0, 262, '#FFE2AE', -1, 30, { windows: [[0.3, -160, -210]] });
  h.wall(-122, 122, 0, 134, '#E8C08E', { bricks: 4 });
  h.shopWindow(52, -34, 108, 70, '#3F7F74', [[0, [['1f9ed', 32], ['1f3fa', 36], ['1f52e', 36]]], [38, [['1f570-fe0f', 28], ['1fa86', 28], ['265f-fe0f', 26]]]]);
  h.door(-66, -7, 50, 90, '#8A3F6A').steps(-66, 0, 62, 1);
  h.lantern(-104, -66, -1);
  h.awning(-14, 118, -138, 25, '#4FA08A');
  h.wall(-130, 130, -128, 132, '#FFE2AE');
  h.beam([[-126, -132], [-126, -262]], 10, '#8A5A48').beam([[126, -132], [126, -262]], 10, '#8A5A48').beam([[-42, -132], [-42, -262]], 8, '#8A5A48').beam([[42, -132], [42, -262]], 8, '#8A5A48');
  h.beam([[-120, -250], [-48, -140]], 7, '#8A5A48').beam([[120, -250], [48, -140]], 7, '#8A5A48');
  h.beam([[-134, -133], [134, -133]], 13, '#8A5A48');
  h.window(0, -164, 54, 66, { round: true, curtains: '#9A6AC0', flowers: BLUES });
  h.window(-86, -166, 38, 54, { shutters: null });
  h.window(86, -166, 38, 54, { things: [['1fab4', 0, 34]] });
  h.chimney(-60, -360, 74, 30);
  h.roof(0, -258, 154, 74, 118, '#5FA84E', { side: -1, depth: 30 });
  // art runs while the clip group of the gable is open, so the timbers land on the wall and below
  // the verge. The lower one is drawn 120 wide and cut to about 87 by the curved edge.
  h.gable(0, -262, 66, 112, '#FFE2AE', '#4F9A48', { art: () => h.beam([[-60, -280], [60, -280]], 8, '#8A5A48').beam([[0, -280], [0, -370]], 7, '#8A5A48') });
  // Follows the gable because it has to cover part of the upright timber.
  h.window(0, -290, 34, 38, { round: true });
  return h.sign(-126, -112, -1, '1f52e', '#2F5F8A', 42);
}

/**
 * Has neither a pitched roof nor a sign. The dome and its drum are painted first, then the front
 * with the parapet before them, and the entrance last.
 */
export function theatre() {
  const h = new House(31);
  const [stone, red] = ['#FFE9C8', '#C9405E'];
  h.side(-168, 0, 236, stone, -1, 26);
  h.wall(-168, 168, 0, 236, stone);
  // dome behind the parapet
  h.add(shape(arch(-66, -372, 132, 130, 118), radial(26, -340, 130, [[0, '#FFD0B0'], [0.25, dusk('#F2616E', 0.95)], [0.7, dusk(red, 0.45)], [1, dusk(red, 0.1)]])));
  for (const x of [-44, -16, 16, 44]) h.add(stroke(`M${x} -246Q${x * 0.9} -330 0 -372`, dusk(red, 0.2), 2.4, 'stroke-opacity="0.5"'));
  h.add(stroke('M0 -372V-398', dusk(GOLD, 0.5), 5), ball(0, -384, 8), ball(0, -402, 5));
  h.add(shape(rect(-74, -262, 148, 26, 5), linear(74, 0, -74, 0, [[0, dusk('#FFF4DF', 0.95)], [1, dusk('#E8C9B4', 0.35)]])));
  for (let i = 0; i < 7; i++) h.window(-57 + i * 19, -243, 9, 12, { round: true, plain: true, frame: '#FFD98A' });
  // Painted again after the dome, 2 higher than before, so that the drum, which ends at -236,
  // stands behind the front.
  h.wall(-168, 168, 0, 238, stone);
  // cornice and parapet
  for (const [y, w, t] of [[-246, 360, 16], [-232, 346, 8], [-126, 346, 10]])
    h.add(shape(rect(-w / 2, y + 4, w, t, 4), SHADE, 'fill-opacity="0.4"'), shape(rect(-w / 2, y, w, t, 4), linear(w / 2, 0, -w / 2, 0, [[0, dusk('#FFF4DF', 1)], [0.5, dusk('#FFE9C8', 0.7)], [1, dusk('#E8C9B4', 0.35)]])), stroke(`M${-w / 2 + 4} ${y + 1.4}H${w / 2 - 4}`, '#FFE9C0', 1.6, 'stroke-opacity="0.7"'));
  for (const x of [-172, 172]) h.add(shape(rect(x - 9, -262, 18, 18, 3), dusk('#FFE9C8', x > 0 ? 0.85 : 0.4)), ball(x, -270, 9));
  // curved pediment with the stage masks
  h.add(shape('M-84 -246Q-74 -306 0 -312Q74 -306 84 -246Z', dusk('#FFF4DF', 0.25), 'transform="translate(0 3)"'), shape('M-84 -246Q-74 -306 0 -312Q74 -306 84 -246Z', linear(60, -310, -60, -246, [[0, dusk('#FFF4DF', 1)], [1, dusk('#F2D8C0', 0.5)]])), shape('M-66 -250Q-58 -292 0 -297Q58 -292 66 -250Z', linear(40, -296, -40, -250, [[0, dusk('#F2616E', 0.85)], [1, dusk(red, 0.35)]])));
  // The masks get a tint of their own in place of OUTDOORS. At size 46 the picture reaches from
  // about -293 to -247, so its top stays inside the red field, which ends at -297.
  h.stand('1f3ad', 3, -249, 46, [0.42, 0.5, 0.14, 0, 0.14, 0.36, 0.46, 0.12, 0, -0.04, 0.2, 0.2, 0.1, 0, 0.02]);
  // pilasters
  for (const x of [-156, -66, 66, 156])
    h.add(shape(rect(x - 11, -226, 20, 100, 3), SHADE, 'fill-opacity="0.25"'), shape(rect(x - 9, -226, 18, 100, 3), linear(x + 9, 0, x - 9, 0, [[0, dusk('#FFF4DF', 0.95)], [0.5, dusk('#FFE9C8', 0.66)], [1, dusk('#E8C9B4', 0.3)]])), shape(rect(x - 13, -232, 26, 9, 3), dusk(GOLD, 0.75)), shape(rect(x - 13, -134, 26, 8, 3), dusk(GOLD, 0.6)));
  // 0 counts as false, so the middle window is 62 wide and the outer two are 46.
  for (const x of [-111, 0, 111]) h.window(x, -140, x ? 46 : 62, 70, { round: true, curtains: '#E0486A' });
  // entrance: canopy with bulbs over three doors
  for (const x of [-52, 0, 52]) h.door(x, -14, 42, 82, red);
  // Two steps of 7 put the upper tread at -14, where the three doors stand.
  h.steps(0, 0, 168, 2);
  for (const x of [-122, 122]) {
    h.add(shape(rect(x - 28, -98, 56, 76, 4), dusk(GOLD, 0.2)), shape(rect(x - 27, -98, 54, 74, 4), linear(x + 27, -98, x - 27, -24, [[0, dusk('#FFE9A0', 1)], [1, dusk('#C97F25', 0.45)]])), shape(rect(x - 21, -92, 42, 62, 2), linear(0, -92, 0, -30, [[0, '#FFE9A8'], [1, '#FFB45E']])));
    h.add(x < 0 ? ellipse(x, -62, 15, 15, '#C9405E') + shape(`M${x - 12} -40Q${x} -56 ${x + 12} -40Z`, '#7A3F8A') : shape(`M${x} -86l5 13 14 1 -11 9 4 14 -12 -8 -12 8 4 -14 -11 -9 14 -1Z`, '#7A3F8A') + shape(rect(x - 12, -44, 24, 5, 2), '#C9405E'));
    h.glow(rect(x - 27, -98, 54, 74, 4), 7, 0.35);
  }
  h.awning(-92, 92, -126, 20, red, '#FFE9C8', 12);
  // Thirteen bulbs, 16 apart from -96 to 96, sit along the hem of the canopy at -106. Their halos
  // go straight into lights as fading gradients, where glow() would blur a shape.
  for (let i = 0; i < 13; i++) {
    const x = -96 + i * 16;
    h.add(ellipse(x, -105, 3.6, 3.6, radial(x + 1, -106, 4, [[0, '#FFFFF0'], [0.5, '#FFE58A'], [1, '#F59A3C']])));
    h.lights.push(ellipse(x, -105, 13, 13, radial(x, -105, 13, [[0, '#FFB850', 0.6], [1, '#FF9A3C', 0]])));
  }
  return h;
}

export function flowerShop() {
  const h = new House(47);
  h.side(104, 0, 316, '#BCE0D4', 1, 26, { windows: [[0.3, -140, -186], [0.3, -246, -292]] });
  h.wall(-104, 104, 0, 130, '#A8D4C8', { bricks: 3 });
  h.shopWindow(30, -32, 112, 66, '#8A5FB4', [[0, [['1f490', 38], ['1f337', 34], ['1f33b', 38]]], [36, [['1fab4', 28], ['1f335', 26], ['1f33a', 26]]]]);
  h.door(-68, -7, 44, 86, '#C9556A').steps(-68, 0, 54, 1);
  h.awning(-34, 100, -132, 25, '#A06BC8');
  // The three walls end at -130, -222 and -318. Each upper foot starts 8 or 2 below the top of the
  // wall under it, so no gap opens, and the pale bands that follow cover the seams.
  h.wall(-110, 110, -122, 100, '#CDEBDD').wall(-110, 110, -220, 98, '#CDEBDD');
  h.add(shape(rect(-116, -226, 232, 9, 3), dusk('#FFEFD2', 0.2)), shape(rect(-116, -227, 232, 8, 3), linear(116, 0, -116, 0, [[0, dusk('#FFF4DF', 1)], [1, dusk('#E8C9B4', 0.4)]])));
  h.add(shape(rect(-116, -130, 232, 10, 3), dusk('#FFEFD2', 0.2)), shape(rect(-116, -131, 232, 9, 3), linear(116, 0, -116, 0, [[0, dusk('#FFF4DF', 1)], [1, dusk('#E8C9B4', 0.4)]])));
  // With its shutters a window 42 wide takes up about 46.5 on either side of its middle, so at 58
  // it ends at 104.5, inside the wall's 110.
  for (const x of [-58, 58]) h.window(x, -152, 42, 52, { shutters: '#5F9A94', flowers: PINKS });
  h.window(-58, -250, 42, 50, { shutters: '#5F9A94', curtains: '#F0B04A' });
  h.window(58, -250, 42, 50, { shutters: '#5F9A94', flowers: WARM });
  h.chimney(-44, -414, 70, 28);
  h.roof(0, -314, 136, 62, 116, '#5F86C8', { side: 1, depth: 26 });
  h.dormer(0, -342, 56, 40, '#CDEBDD', '#4A70B4');
  return h.sign(106, -108, 1, '1f33b', '#3F8A6A', 40);
}

export function inn() {
  const h = new House(59);
  h.side(136, 0, 220, '#F2CFA4', 1, 24, { windows: [[0.3, -134, -180]] });
  h.wall(-136, 136, 0, 130, '#EBC09A', { bricks: 5 });
  h.door(0, -7, 56, 90, '#7A4A8A').steps(0, 0, 70, 1);
  for (const x of [-84, 84]) h.window(x, -34, 62, 56, { curtains: '#E8704A', flowers: x < 0 ? PINKS : WARM });
  h.lantern(-42, -66, -1).lantern(42, -66);
  h.wall(-142, 142, -122, 102, '#FFE6C4');
  for (const x of [-138, -70, 0, 70, 138]) h.beam([[x, -126], [x, -222]], 9, '#7A4A48');
  h.beam([[-144, -127], [144, -127]], 13, '#7A4A48').beam([[-136, -176], [136, -176]], 7, '#7A4A48');
  // x % 2 picks the inner pair for curtains: 35 and -35 leave 1 and -1, which count as true, while
  // the outer two leave 0. The panes also cover the rail at -176, so they come after it.
  for (const x of [-104, -35, 35, 104]) h.window(x, -150, 36, 44, { curtains: x % 2 ? INTERIOR : null });
  h.chimney(-96, -334, 58, 30).chimney(100, -330, 50, 28);
  h.roof(0, -218, 168, 112, 138, '#D8485A', { side: 1, depth: 24 });
  for (const x of [-70, 0, 70]) h.dormer(x, -246, 46, 36, '#FFE6C4', '#C23A50');
  return h.sign(138, -108, 1, '1fad6', '#5F4A9A', 42);
}

export function clockmaker() {
  const h = new House(67);
  h.side(-108, 0, 222, '#D0BCE8', -1, 24, { windows: [[0.3, -134, -180]] });
  h.wall(-108, 108, 0, 130, '#C8B0E0', { bricks: 4 });
  h.shopWindow(-32, -34, 108, 66, '#B07A34', [[0, [['1f570-fe0f', 38], ['23f0', 34], ['231b', 34]]], [37, [['231a', 28], ['2699-fe0f', 26], ['1f4fb', 28]]]]);
  h.door(68, -7, 46, 88, '#3F6FA8').steps(68, 0, 56, 1);
  h.awning(-100, 34, -134, 24, '#E8A83C');
  h.wall(-114, 114, -124, 100, '#E2D2F6');
  h.beam([[-110, -128], [-110, -220]], 9, '#7A5070').beam([[110, -128], [110, -220]], 9, '#7A5070').beam([[-118, -129], [118, -129]], 12, '#7A5070');
  for (const x of [-62, 62]) h.window(x, -152, 44, 50, { flowers: BLUES, curtains: x < 0 ? '#6A9AD0' : null });
  h.chimney(48, -340, 72, 28);
  h.roof(0, -218, 140, 64, 140, '#3FA39C', { side: -1, depth: 24 });
  h.gable(0, -222, 62, 108, '#E2D2F6', '#2F8F8A');
  // the clock in the gable
  const [cy, r] = [-262, 27];
  h.add(ellipse(0, cy + 2, r + 7, r + 7, SHADE, 'fill-opacity="0.4"'), ellipse(0, cy, r + 6, r + 6, linear(20, cy - 20, -20, cy + 20, [[0, dusk('#FFE9A0', 1)], [0.5, dusk(GOLD, 0.75)], [1, dusk('#A8611A', 0.3)]])), ellipse(0, cy, r, r, radial(6, cy - 8, r * 1.5, [[0, '#FFFDE8'], [0.6, '#FFE9A8'], [1, '#F7B45E']])));
  // A mark is drawn at the top of the dial and turned by 30 degrees a step around its middle.
  // Those at 0, 3, 6 and 9 are longer and thicker, because i % 3 is 0 there.
  for (let i = 0; i < 12; i++) h.add(stroke(`M0 ${cy - r + 3}v${i % 3 ? 3 : 5}`, '#6A3F5A', i % 3 ? 1.6 : 2.6, `transform="rotate(${i * 30} 0 ${cy})"`));
  h.add(stroke(`M0 ${cy}L-11 ${cy - 10}M0 ${cy}L4 ${cy - 19}`, '#4A2850', 3), ellipse(0, cy, 3, 3, '#C9405E'));
  h.glow(arch(-r, cy - r, 2 * r, 2 * r), 8, 0.45);
  return h.sign(-110, -108, -1, '231a', '#8A3F5A', 40);
}

/**
 * The keys become the sprite names, and the far row looks up four of them, so a renamed house has
 * to be changed there too. The values are functions: each call builds a fresh House with its own
 * parts and lights.
 */
export const HOUSES = { bakery, 'curiosity-shop': curiosityShop, theatre, 'flower-shop': flowerShop, inn, clockmaker };

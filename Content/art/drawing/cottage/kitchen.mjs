// The Kitchen: something is always on the stove.
import { SHADE, around, at, board, both, brass, clipped, cream, darker, disc, down, dropped, each, edge, glow, honey, iron, lighter, line, lit, lying, material, oak, oval, path, picture, rect, stand, star, stud, thin, times, upright } from '../games/kit.mjs';
import { block, choose, cloth, cobweb, door, fire, grounded, lampGlow, legs } from './tastes.mjs';
import { beams, casement, entrance, flagged, light, tiled } from './shell.mjs';

function stove(t) {
  // The enamel of body and hood; the fittings take t.metal, so the two can change apart.
  const m = choose(t, material('#7d6a62'), cream, material('#3f78a8'), material('#6a48a4'));
  const pipe = (x) => rect(x - 15, -570, 30, 350, 0, upright(t.name === 'Old' ? iron : t.metal)) + each([-470, -330], (y) => rect(x - 20, y, 40, 14, 5, lying(t.metal)));
  // The fire is clipped to the same rectangle as the window, so flames stay inside its frame.
  // Without a flame there is a cobweb instead, and the return below leaves out the glow, which
  // reads flame[0].
  const window = rect(-58, -126, 116, 66, 14, '#2c1526', edge(t.metal[2], 7)) + (t.flame ? clipped(rect(-58, -126, 116, 66, 14, '#000'), at(0, -56, fire(t, 0.72))) : cobweb(-56, -124, 50));
  const hood = t.name === 'Old' ? '' : path('M-96-330H96L134-262H-134Z', lit(m[0], m[1], m[3]), edge(m[4], 1.5)) + rect(-138, -266, 276, 15, 5, lying(t.metal)) + at(0, -298, t.motif(17, t.name === 'Cottage' ? t.cloth : t.accent));
  const pots = choose(t, '', stand('1f372', -62, -202, 88) + stand('1fad6', 62, -202, 78), stand('1f372', -62, -202, 84) + stand('1fad6', 62, -202, 78), stand('1f372', 62, -202, 84) + stand('2697-fe0f', -62, -202, 80));
  // The pipe goes before the hood, which lies over it where there is one; the first choice has
  // none, and its pipe stands 70 to the right. The glow comes last, to tint the finished stove.
  return grounded(160, pipe(choose(t, 70, 0, 0, 0)) + hood + legs([-118, 118], 24, t.metal, 20) + rect(-136, -196, 272, 180, 12, lit(m[0], m[1], m[2], m[3]), edge(m[4], 2)) + window + rect(-62, -46, 124, 20, 7, m[3]) + rect(-34, -40, 68, 7, 3.5, lying(t.metal))
    + both((s) => at(s * 98, -160, disc(0, 0, 11, lit(t.metal[0], t.metal[2]), edge(t.metal[4], 1.5)) + line('M0 0V-8', t.metal[4], 2.4)) + at(s * 98, -92, t.motif(13, t.accent))) + block(-148, -204, 296, 20, t.name === 'Old' ? iron : t.metal, 18, 6) + pots + (t.flame ? glow(0, -80, 150, t.flame[0], 0.4) : ''));
}

function dresser(t) {
  // With half of its 4 wide rim a plate reaches 28 from its centre, so the rows at -374 and -284
  // end 2 above the shelves at -344 and -254. Its shadow is painted first, a little left and down.
  const plate = (x, y, colour) => disc(x - 2, y + 3, 26, SHADE, thin(0.4)) + disc(x, y, 26, lit('#fffaf0', '#e6d4c4'), edge(colour, 4)) + at(x, y, t.motif(11, colour));
  const cup = (x, y, colour) => at(x, y, path('M-13-22H13Q12 0 0 0T-13-22Z', lit(lighter(colour, 0.4), colour, darker(colour, 0.3))) + line('M12-18q12 2 2 13', colour, 3.6));
  const crest = choose(t, '', path('M-142-436Q-70-438-56-458Q0-486 56-458Q70-438 142-436Z', lit(t.wood[0], t.wood[2]), edge(t.wood[4], 1.5)) + at(0, -454, t.motif(14, t.cloth)), path('M-142-436L-120-458H120L142-436Z', cream[1], edge(cream[3], 1.5)) + at(0, -447, t.motif(10, t.cloth)), path('M-142-436Q-60-444 0-490Q60-444 142-436Z', lit(brass[0], brass[2]), edge(brass[4], 1.5)) + at(0, -454, path(star(14), '#fff6dc')));
  // Shade begins 10 below the top of a shelf and the shelf is 12 thick, so the board painted after
  // it covers the first 2 and no light line shows between them. The two rows of plates swap cloth
  // and accent, column by column.
  return grounded(158, crest + rect(-134, -430, 268, 270, 4, t.wood[4]) + rect(-124, -424, 248, 260, 0, down(darker(t.wood[3], 0.4), t.wood[3])) + each([-344, -254], (y) => rect(-124, y + 10, 248, 26, 0, down([0, SHADE, 0.55], [1, SHADE, 0])) + board(-128, y, 256, 12, t.wood, 3))
    + each([-84, -28, 28, 84], (x, i) => plate(x, -374, i % 2 ? t.accent : t.cloth) + plate(x, -284, i % 2 ? t.cloth : t.accent)) + each([-92, -46, 0, 46, 92], (x, i) => cup(x, -166, [t.cloth, t.accent, '#fff0d8'][i % 3])) + both((s) => board(s * 130 - 9, -438, 18, 276, t.wood, 4)) + board(-146, -442, 292, 16, t.trim, 5)
    + rect(-140, -156, 280, 152, 6, t.wood[3]) + door(-134, -106, 130, 98, t.wood, -16, t.metal) + door(4, -106, 130, 98, t.wood, 16, t.metal) + each([-134, 4], (x) => door(x, -150, 130, 42, t.wood, x + 65, t.metal)) + block(-152, -164, 304, 16, t.trim, 14, 5));
}

const TOP = -130;
/**
 * The trapezoid is the top seen from above: its back edge lies 24 higher and ends 26 sooner on
 * either side. The board is the front edge, and starts 2 higher to cover the seam.
 */
const top = (m, inset = 26) => path(`M${-206 + inset} ${TOP - 24}H${206 - inset}L206 ${TOP}H-206Z`, down(m[2], m[1], m[0]), edge(m[3], 1)) + board(-208, TOP - 2, 416, 20, m, 5);
/**
 * Follows the table top: from the back edge at TOP - 24 it widens from 66 to 80 on either side,
 * then falls over the front. The box handed to cloth reaches TOP + 70, past the lowest tips at TOP
 * + 66, so a longer hang needs a taller box.
 */
const runner = (t) => cloth(`M-66 ${TOP - 24}H66L80 ${TOP}V${TOP + 52}L40 ${TOP + 66}L0 ${TOP + 52}L-40 ${TOP + 66}L-80 ${TOP + 52}V${TOP}Z`, t, [-84, TOP - 26, 168, 96], { step: 28 });
/**
 * Legs are painted before the top, which hides where they join. The first table goes without a
 * runner and has a small piece under its right foot.
 */
const table = (t) => choose(t, grounded(216, legs([-170, 174], 118, t.wood, 18) + top(t.wood) + at(174, 0, rect(-18, -6, 36, 8, 2, '#8a5a4c')) + line(`M-120 ${TOP - 8}l70-8l30 6`, '#4b3a34', 2, 0.6)),
  grounded(220, legs([-172, 172], 118, t.wood, 26) + each([-172, 172], (x) => oval(x, -62, 17, 12, t.wood[1], edge(t.wood[3], 1.5))) + board(-180, TOP + 14, 360, 26, t.trim, 5) + top(t.wood) + runner(t)),
  grounded(220, each([-150, 150], (x) => line(`M${x - 34} 0L${x + 30} -112M${x + 34} 0L${x - 30} -112`, cream[3], 17) + line(`M${x - 35} -1L${x + 29} -113M${x + 33} -1L${x - 31} -113`, cream[1], 11) + disc(x, -56, 9, brass[1], edge(brass[3], 2))) + board(-150, -64, 300, 14, cream, 5) + top(t.wood) + runner(t)),
  grounded(210, each([-120, 120], (x) => path(`M${x - 46} 0Q${x - 12} -16 ${x - 14} -60T${x - 22} -112H${x + 22}Q${x + 14} -104 ${x + 14} -60T${x + 46} 0Z`, upright(t.wood)) + oval(x, -58, 20, 9, brass[1])) + top(t.wood) + board(-208, TOP + 12, 416, 8, brass, 3) + runner(t)));
/**
 * Here 0 is the height at which things stand. A flat shadow comes first, and the fruit before the
 * bowl, whose front hides its lower part. The bowl's three lines each sit 11 lower and end 5
 * sooner on both sides, following its taper.
 */
const centre = (t) => choose(t, '', oval(0, -2, 72, 10, SHADE, thin(0.4)) + picture('1f34e', -34, -50, 46) + picture('1f350', 4, -58, 54) + picture('1f34a', 38, -48, 44) + path('M-70-40H70Q60 0 30 0H-30Q-60 0-70-40Z', upright(honey)) + times(3, (i) => line(`M${-66 + i * 5} ${-30 + i * 11}H${66 - i * 5}`, honey[3], 2, 0.7)) + rect(-74, -46, 148, 11, 5, lying(honey)),
  oval(0, -2, 88, 12, SHADE, thin(0.4)) + oval(0, -8, 86, 15, lit('#fff', '#d8e6ee'), edge('#2f69ad', 4)) + picture('1f99e', -6, -42, 98) + picture('1f34b', 54, -26, 36) + lampGlow(-70, -40, 10),
  oval(0, -1, 44, 8, SHADE, thin(0.5)) + path('M-34 0H34Q8-8 7-34H-7Q-8-8-34 0Z', upright(brass)) + oval(0, -38, 78, 13, lit('#fff0c0', '#e8b04a'), edge(brass[3], 2)) + picture('1f9c1', -42, -66, 52) + picture('1f9c1', 42, -66, 52) + picture('1f9c1', 0, -74, 58) + at(0, -122, glow(0, 0, 40, '#ffe6a0', 0.8) + path(star(16), '#fff2b8', edge(brass[2], 1.5))));

function curtains(t) {
  // Drawn once for the right side. For s = -1 it moves to -132 and the scale flips it, folds and
  // tie included, so the two drapes mirror each other.
  const drape = (s) => at(s * 132, 0, cloth('M-56-124H40Q46-20 30 40Q26 90 44 158Q-8 168-52 156Q-30 96-52 46Q-60-30-56-124Z', t, [-62, -126, 112, 296], { step: 30 }) + times(4, (i) => line(`M${-38 + i * 22} -120Q${-30 + i * 20} 0 ${-34 + i * 21} 154`, darker(t.cloth, 0.5), 3, 0.22)) + path('M-52 34Q0 52 36 30V46Q0 68-52 50Z', t.accent, edge(darker(t.accent, 0.4), 1.5)), `${s} 1`);
  // The hem runs back from 184 to -184, which is 368: eight scallops of 46, or eight points of 23
  // + 23. Another width needs another count, or the closing line would slant.
  const valance = choose(t, '', `M-184-134H184V-92${'q-23 26-46 0'.repeat(8)}Z`, 'M-184-134H184V-84L138-98L92-84L46-98L0-84L-46-98L-92-84L-138-98L-184-84Z', `M-184-134H184V-96${'l-23 26l-23-26'.repeat(8)}Z`);
  // The copy changes only the name that cloth sees and leaves t itself alone. The pole comes after
  // the valance and covers its upper edge, as it spans -142 to -130 and the valance starts at
  // -134.
  return dropped(both(drape), 5, 4, 0.4) + cloth(valance, { ...t, name: t.name === 'Seafarer' ? 'Old' : t.name }, [-184, -134, 368, 64], { colour: t.accent, ink: t.pale, step: 30 }) + rect(-204, -142, 408, 12, 6, lying(t.metal)) + both((s) => disc(s * 206, -136, 12, lit(t.metal[0], t.metal[2]), edge(t.metal[4], 1.5)));
}

function clock(t) {
  // Marks and hands are measured from r, so one dial fits each case. A single mark from r - 3 to r
  // - 9 is repeated twelve times; the shorter hand points up left, the longer up right.
  const dial = (r, face, ink) => disc(0, 0, r, face, edge(ink, 2)) + around(12, line(`M0 ${-r + 3}V${-r + 9}`, ink, 2.6)) + line(`M0 0L${-r * 0.34} ${-r * 0.36}M0 0L${r * 0.5} ${-r * 0.34}`, ink, 4) + disc(0, 0, 3.6, brass[2]);
  // In the first clock x sets both the place and the length of a chain: at -18 it ends at 78 and
  // at 18 it ends at 114, so one weight hangs lower.
  return dropped(choose(t, '', path('M-44 46V-22L0-64L44-22V46Z', lit(honey[1], honey[2], honey[3])) + path('M-58-14L0-70L58-14L46-4L0-48L-46-4Z', lit('#e8766a', '#b93b4b'), edge('#6a2038', 1.5)) + dial(25, '#fff6dc', '#6a3a30') + path('M-11 44V34Q0 22 11 34V44Z', '#4a2638') + each([-18, 18], (x) => line(`M${x} 46V${96 + x}`, brass[3], 2) + path(`M${x - 6} ${96 + x}h12l-2 20h-8Z`, upright(oak))),
    disc(0, 0, 46, lit(brass[0], brass[1], brass[3]), edge(brass[4], 2)) + dial(33, '#fffdf0', '#234a78') + around(6, at(0, -40, disc(0, 0, 3, brass[4]))) + line('M0 46V62', brass[3], 4) + path('M-22 90Q-18 62 0 62T22 90Z', upright(brass)) + disc(0, 93, 5, brass[3]),
    around(12, path('M-8-38L0-66L8-38Z', lit(brass[0], brass[2]))) + disc(0, 0, 42, lit(brass[0], brass[1], brass[3]), edge(brass[4], 1.5)) + dial(32, lit('#5a48b4', '#221a5c'), '#ffe09a') + line('M0 64V100', brass[2], 3) + at(0, 110, path('M4-15A15 15 0 1 0 15 8A13 13 0 0 1 4-15Z', brass[1]))), 6, 4, 0.45);
}

const pantry = each([-250, -350], (y) => board(-84, y, 168, 14, oak, 4)) + stand('1fad9', -46, -252, 62) + stand('1f36f', 34, -252, 62) + stand('1f9c4', -42, -352, 50) + stand('1f95a', 40, -352, 46) + at(0, 0, path('M-60 0Q-74-46-52-84H52Q74-46 60 0Z', upright(material('#e0bb8a'))) + path('M-40-84Q-20-112 0-104T42-84Z', '#d2a674') + line('M-50-78H50', '#9a6a44', 5));
/**
 * The Centrepiece stands at 730 - 130 - 8 = 592, between the back edge of the table top at 576 and
 * its front edge at 600. It takes TOP but not the table's 730, which is written twice and must be
 * changed in both.
 */
export const Kitchen = {
  walls: ['Tiles', tiled, [-178, 96]], floors: ['Flagstones', flagged, [-270, 726]],
  things: [
    { picture: 'beams', x: 0, y: 0, box: [-896, 0, 1792, 548], draw: beams([-610, 610]) + at(-752, 540, pantry) + entrance(754) },
    { picture: 'window', x: -20, y: 196, box: [-180, -150, 360, 320], draw: casement(210, 180) },
    { slot: 'Stove', x: -372, y: 600, box: [-190, -576, 380, 620], icon: [0, -160, 330], marker: [0, -110], old: true, draw: stove },
    { slot: 'Curtains', x: -20, y: 206, box: [-230, -160, 460, 340], icon: [0, 10, 390], marker: [0, -20], draw: curtains },
    { slot: 'Clock', x: 224, y: 200, box: [-80, -90, 160, 240], marker: [0, 0], draw: clock },
    { slot: 'Dresser', x: 396, y: 604, box: [-180, -500, 360, 530], marker: [0, -210], draw: dresser },
    { slot: 'KitchenTable', x: -20, y: 730, box: [-240, -180, 480, 214], marker: [0, -60], old: true, draw: table },
    { slot: 'Centrepiece', on: 'KitchenTable', x: -20, y: 730 + TOP - 8, box: [-120, -170, 240, 190], icon: [0, -58, 160], marker: [0, -36], draw: centre },
  ],
  light: light(-20, 200),
};

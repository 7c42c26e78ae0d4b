// The Parlour: a fire, a seat and a view.
import { SHADE, around, at, ball, board, both, brass, clipped, cream, darker, disc, down, dropped, each, edge, globe, glow, honey, lighter, line, lit, lying, material, mix, moulding, oak, oval, path, picture, plate, polar, rect, stand, star, stud, thin, times, upright, walnut } from '../games/kit.mjs';
import { block, choose, circle, cloth, cobweb, door, fire, grounded, lampGlow, legs, logs } from './tastes.mjs';
import { beams, casement, entrance, light, paper, parquet } from './shell.mjs';

function fireplace(t) {
  const stone = choose(t, material('#8f847c'), material('#c8694e'), material('#f4efe2'), material('#7350ac'));
  // The same outline gives the dark inside, the border and the clip for the hearth, so they cannot
  // drift apart. Each one starts and ends on the floor at 0.
  const mouth = choose(t, 'M-84 0V-150H84V0Z', 'M-92 0V-120Q-92-196 0-196T92-120V0Z', 'M-92 0V-156Q-92-176-72-176H72Q92-176 92-156V0Z', 'M-90 0V-112Q-74-176 0-214Q74-176 90-112V0Z');
  // Bricks 43 by 21 sit on a grid of 46 by 24, so 3 units of the ground show as mortar. Odd rows
  // shift 23 left, which is why there is a column more than the width needs: for a width of 320,
  // seven shifted columns would end at 299, while eight end at 345 and the clip trims them. The
  // tint comes from i and row, not from chance, so it is the same on each drawing.
  const bricks = (x, y, w, h) => clipped(rect(x, y, w, h, 4, '#000'), rect(x, y, w, h, 0, stone[3]) + times(Math.ceil(h / 24), (row) => times(Math.ceil(w / 46) + 1, (i) => rect(x + (i - (row % 2) / 2) * 46 + 1.5, y + row * 24 + 1.5, 43, 21, 4, lit(mix(stone[1], stone[2], ((i * 7 + row * 5) % 6) / 6), stone[2])))));
  const panelled = (x, y, w, h) => rect(x, y, w, h, 4, lit(stone[0], stone[1], stone[2])) + rect(x + 14, y + 14, w - 28, h - 28, 4, 'none', edge(t.name === 'Stargazer' ? t.accent : stone[3], 3));
  // Picks a function and not a drawing, so that chimney breast and surround, of different sizes,
  // share one style.
  const wall = choose(t, bricks, bricks, panelled, panelled);
  // In the third emblem four arcs of 36 degrees lie on a pale ring, 18 to either side of their
  // middles. Butt ends keep them that long; round ones would add half the stroke of 19 at each
  // end.
  const emblem = choose(t, line('M-40 20L30-36', '#5a4c4c', 3), at(0, 0, around(12, at(0, -40, t.motif(14, '#fff0d0') + disc(0, 0, 4, '#f2b04a'))) + disc(0, 0, 40, 'none', edge(t.accent, 7))),
    disc(0, 0, 42, 'none', edge('#fff8e6', 19)) + times(4, (i) => line(`M${polar(42, i * 90 - 18)}A42 42 0 0 1 ${polar(42, i * 90 + 18)}`, '#e2544e', 19, 1, 'style="stroke-linecap:butt"')) + disc(0, 0, 51.5, 'none', edge('#b98a60', 2)),
    around(16, path('M0-66L6-38H-6Z', t.accent)) + disc(0, 0, 37, globe(brass)) + disc(0, 0, 29, lit('#e6f2ff', '#8a8ce0', '#4c4198')));
  const inside = path(mouth, down('#1c1026', '#3a1c2c'));
  // With a flame the logs are painted after the fire and cover its foot; without one there are
  // grey logs, a cobweb and a low heap.
  const hearth = t.flame ? at(0, -8, fire(t, 1.12) + logs(choose(t, oak, oak, walnut, material('#4d3a74')))) : logs(material('#5d5058')) + cobweb(-84, -150, 70) + path('M-70 0Q-30-22 10-12T76 0Z', '#6a5f68');
  const things = choose(t, stand('1f9f9', -150, -288, 10), stand('1fad6', -126, -306, 62) + stand('1f56f-fe0f', 128, -306, 56), stand('1f41a', -126, -306, 54) + stand('1f9ed', 128, -306, 54), stand('1f52e', -126, -306, 64) + stand('1f56f-fe0f', 128, -306, 56));
  // The breast ends at -270 and the surround starts at -280, so they overlap by 10, and the mantel
  // covers the seam. The clipped inside is painted after the mouth's border and hides the inner
  // half of that stroke, so 7 of its 14 stay visible.
  return grounded(206, wall(-122, -570, 244, 300) + at(0, -430, dropped(emblem)) + wall(-160, -280, 320, 280) + path(mouth, t.name === 'Old' ? '#453840' : t.metal[2], edge(t.name === 'Old' ? '#5b4c50' : t.metal[1], 14)) + clipped(path(mouth, '#000'), inside + hearth)
    + block(-190, -302, 380, 28, t.name === 'Stargazer' ? brass : t.wood, 12, 6) + (t.name === 'Old' ? '' : things) + block(-196, -12, 392, 24, choose(t, stone, oak, stone, stone), 12, 6) + (t.flame ? glow(0, 6, 210, t.flame[0], 0.4) : ''), 26);
}

function seat(t) {
  // Old gets a chair and leaves here, so the empty first values in the choose calls below only
  // keep the order of the others.
  if (t.name === 'Old') return grounded(78, legs([-46, 46], 104, t.wood, 13) + legs([-58, 58], 96, t.trim, 13) + each([-50, 50], (x) => board(x - 7, -236, 14, 142, t.wood)) + each([-226, -186, -148], (y) => board(-54, y, 108, 17, t.trim, 6)) + block(-70, -108, 140, 18, t.wood, 22) + at(-58, 0, rect(-16, -8, 32, 9, 2, '#9a5a4c')));
  const back = choose(t, '', 'M-146-56V-150Q-150-206-92-202Q-48-232 0-214Q48-232 92-202Q150-206 146-150V-56Z', 'M-148-56V-192Q-148-208-132-208H132Q148-208 148-192V-56Z', 'M-146-56V-140Q-146-184-104-186Q-60-254 0-256Q60-254 104-186Q146-184 146-140V-56Z');
  const rail = choose(t, '', '', board(-154, -220, 308, 18, t.trim, 8) + both((s) => stud(s * 140, -211, 6)), line('M-142-146Q-140-188-102-190Q-58-258 0-260Q58-258 102-190Q140-188 142-146', brass[2], 8) + line('M-142-148Q-140-190-102-192Q-58-260 0-262Q58-260 102-192Q140-190 142-148', brass[0], 3) + at(0, -258, path(star(22, 5, 0.5, 3), brass[1], edge(brass[3], 2))));
  // Drawn for the right side and mirrored by its scale. cloth gets a copy of t under the name Old,
  // with an empty box and the colour given outright; t stays as it is for the other parts.
  const arm = (s) => at(s * 152, 0, cloth('M-28-22V-108Q-30-140 0-140T28-108V-22Z', { ...t, name: 'Old' }, [0, 0, 0, 0], { colour: t.cloth }) + disc(0, -110, 19, lit(lighter(t.cloth, 0.3), darker(t.cloth, 0.2)), edge(darker(t.cloth, 0.4), 2)) + at(0, -110, t.motif(9, t.pale)), `${s} 1`);
  const pillow = (x, turn, colour, ink) => at(x, -122, cloth('M-34-32Q0-25 34-32Q27 0 34 32Q0 25-34 32Q-27 0-34-32Z', t, [-36, -34, 72, 70], { step: 19, colour, ink }), 1, turn);
  // Goes from back to front, with the arms last: the cushions reach out to 130 and the arms begin
  // at 124, so the arms hide the cushions' outer ends. Between the two cushions a gap of 8 stays
  // open.
  return grounded(196, legs([-150, 150], 36, t.trim, 20) + cloth(back, t, [-150, -260, 300, 210], { step: 36 }) + rail + board(-158, -62, 316, 36, t.name === 'Seafarer' ? cream : t.wood, 8)
    + cloth('M-130-92Q-130-112-112-112H-4V-56H-130Z', t, [-130, -112, 130, 60], { step: 30 }) + cloth('M130-92Q130-112 112-112H4V-56H130Z', t, [0, -112, 130, 60], { step: 30 }) + pillow(-84, -9, t.accent, t.pale) + pillow(80, 11, t.pale, t.cloth) + both(arm));
}

/**
 * The third scene is 180 high, not 132, because it shows through a circle of radius 80 and would
 * otherwise stop at 66. The small stars are spread by remainders instead of chance: i = 2 gives x
 * 106 - 88 = 18 and y 74 - 64 = 10, and none falls outside -88 to 87 or -64 to 63.
 */
const scene = (t) => choose(t, '', // what hangs in the frame
  rect(-90, -66, 180, 132, 0, down('#8fd0f0', '#fff0c0')) + disc(46, -30, 17, '#fff6d0') + path('M-90 10Q-40-22 10 4T90-4V66H-90Z', '#93c06a') + path('M-90 34Q-20 6 90 40V66H-90Z', '#5f9a58') + at(-26, 12, rect(-20, -18, 40, 26, 1, '#fff0d0') + path('M-26-16L0-42L26-16Z', '#d9594c') + rect(-5, -8, 10, 16, 1, '#95553a')) + times(9, (i) => disc(-74 + i * 19, 50 + (i % 3) * 5, 4, ['#ff7a8a', '#ffd24a', '#fff6e0'][i % 3])),
  rect(-90, -90, 180, 180, 0, down('#ff9a6a', '#ffd890', '#2f7aa8', '#1d4a80')) + disc(0, 4, 26, '#fff2b8') + rect(-90, 6, 180, 90, 0, down('#3f9ab8', '#1d4a80')) + at(-6, 6, path('M-44 0H44L30 22H-30Z', '#7a3f40') + path('M-3-64V-6H-40Q-10-30-3-64Z', '#fff8e6') + path('M4-74V-6H44Q10-34 4-74Z', '#f2dcc0') + line('M0-78V2', '#5b3036', 4)) + each([30, 46, 62], (y) => line(`M-80 ${y}q12-8 24 0t24 0t24 0t24 0t24 0t24 0`, '#bfe6f0', 2.4, 0.7)),
  rect(-90, -66, 180, 132, 0, lit('#3b2f86', '#17124a')) + line('M-60 30L-28-8L8-26L40-6L62-38M8-26L18 22L40-6', '#f6d27a', 1.6, 0.7) + each([[-60, 30, 7], [-28, -8, 9], [8, -26, 12], [40, -6, 8], [62, -38, 10], [18, 22, 8]], ([x, y, r]) => glow(x, y, r * 2.4, '#ffe6a0', 0.7) + at(x, y, path(star(r), '#fff2c0'))) + times(40, (i) => disc(((i * 53) % 176) - 88, ((i * 37) % 128) - 64, 0.9, '#fff')) + at(-52, -34, path('M4-15A15 15 0 1 0 15 8A13 13 0 0 1 4-15Z', '#ffd878')));
function painting(t) {
  const round = t.name === 'Seafarer';
  // The widest ring is 25 on radius 88 and so covers from 75.5 outwards; the picture, clipped at
  // 80, ends hidden beneath it.
  const frame = round ? disc(0, 0, 88, 'none', edge(brass[4], 25)) + disc(0, 0, 88, 'none', edge(brass[2], 20)) + disc(-1, -2, 93, 'none', edge(brass[0], 4)) + around(8, stud(0, -88, 5)) : moulding(180, 132, 20, t.name === 'Stargazer' ? brass : oak);
  return dropped(clipped(round ? circle(80) : plate(180, 132, 0, '#000'), scene(t)) + frame, 8, 6, 0.5);
}

function sill(t) {
  // The stem starts at x and its head ends at x + lean, h above the sill, with the leaf at half
  // that height. For -66, 78 and -6 the head sits at -72, -78.
  const flower = (x, h, colour, lean) => line(`M${x} -20Q${x + lean} ${-h * 0.6} ${x + lean} ${-h}`, '#4c8a50', 4) + at(x + lean * 0.4, -h * 0.5, path('M0 0Q14-16 26-10Q18 4 0 0Z', '#6fae5c')) + glow(x + lean, -h, 26, colour, 0.4) + at(x + lean, -h, t.motif(15, colour) + disc(0, 0, 3.5, '#fff2b0'));
  // Here w is half the width: 27 narrows to about 20 at the foot, and the rim stands out 4 on
  // either side.
  const pot = (x, w, h) => at(x, 0, path(`M${-w}${-h}H${w}L${w * 0.74} 0H${-w * 0.74}Z`, upright(t.metal)) + rect(-w - 4, -h - 7, 2 * w + 8, 11, 4, lying(t.metal)));
  return choose(t, '', block(-92, -32, 184, 33, material('#d9594c'), 8) + times(5, (i) => at(-70 + i * 35, -15, t.motif(8, '#fff0d0'))) + each([[-66, 78, '#ff7a8a', -6], [-30, 94, '#ffd24a', 4], [8, 80, '#ff9ad0', -4], [40, 98, '#ff7a8a', 5], [70, 76, '#fff0d0', 8]], (f) => flower(...f)),
    picture('1f335', -52, -66, 86) + pot(-52, 27, 30) + picture('1f335', 22, -54, 60) + pot(22, 21, 26) + stand('1f41a', 76, 0, 42), pot(-46, 30, 32) + pot(38, 30, 32) + each([[-60, 92, '#ffe08a', -8], [-40, 118, '#fff6dc', 4], [-30, 78, '#c8b0ff', 12], [30, 104, '#ffe08a', -6], [46, 126, '#c8b0ff', 6], [52, 84, '#fff6dc', 14]], (f) => flower(...f)));
}

const TOP = -112; // of the little table
/**
 * A motif on a round top is squashed by a scale such as 1.3 by 0.5, so that it seems to lie flat.
 * The barrel's lines bend by 1.3 times their offset: the one at -52 is pulled towards -67.6, while
 * the middle one at 0 stays straight.
 */
const table = (t) => choose(t, grounded(92, rect(-78, -104, 156, 104, 4, t.wood[4]) + each([-104, -70, -36], (y) => board(-82, y, 164, 30, t.wood, 3)) + each([-74, 56], (x) => board(x, -106, 18, 106, t.trim, 3)) + block(-86, TOP + 6, 172, 14, t.wood, 24)),
  grounded(112, legs([-70, 70], 70, t.wood, 16) + cloth(`M-112 ${TOP}Q-122-70-116-34Q-98-24-80-36Q-60-22-40-34Q-20-22 0-34Q20-22 40-34Q60-22 80-36Q98-24 116-34Q122-70 112 ${TOP}Z`, t, [-124, TOP, 248, 96], { step: 30 }) + oval(0, TOP, 113, 25, lit('#fff6e4', t.pale, '#e6c79c'), edge('#cfa878', 2)) + oval(0, TOP, 92, 19, 'none', edge(t.cloth, 3, 0.8))),
  grounded(96, path('M-74 0Q-100-56-74-112H74Q100-56 74 0Z', upright(walnut)) + times(5, (i) => line(`M${-52 + i * 26} -110Q${(-52 + i * 26) * 1.3} -56 ${-52 + i * 26} -2`, walnut[4], 2, 0.6)) + each([-92, -24], (y) => path(`M-85 ${y}Q0 ${y + 12} 85 ${y}V${y + 13}Q0 ${y + 25}-85 ${y + 13}Z`, upright(brass))) + oval(0, TOP, 104, 24, lit('#d9eef2', '#86bcd4', '#4f8db8'), edge(cream[1], 6)) + at(0, TOP, t.motif(17, '#fff8e6'), '1.3 .5')),
  grounded(88, path('M-64 0Q-14-12-12-50V-104H12V-50Q14-12 64 0Z', upright(t.wood)) + oval(0, -46, 21, 9, brass[1]) + oval(0, TOP + 8, 108, 25, brass[3]) + oval(0, TOP, 108, 25, lit('#9c7ad8', '#62449c', '#402c74'), edge(brass[1], 5)) + at(0, TOP, path(star(34, 8, 0.4), brass[1]), '1.6 .5')));
/**
 * Its 0 is the table top. The glow is painted before the shade, to lie behind it. As arguments are
 * built before choose picks, fire runs here for any t, even one without a flame.
 */
const lamp = (t) => choose(t, '', path('M-24 0Q-34-34-8-50H8Q34-34 24 0Z', upright(material('#6fa79d'))) + rect(-3, -64, 6, 16, 1, brass[1]) + lampGlow(0, -92, 150) + path('M-30-130H30L52-60H-52Z', lit('#fff4c8', '#ffd07a', '#e8905a'), edge('#b4664a', 2)) + times(7, (i) => line(`M${-24 + i * 8} -128L${-42 + i * 14} -62`, '#c87a50', 1.4, 0.5)) + rect(-54, -64, 108, 7, 3, '#d9594c'),
  lampGlow(0, -52, 150) + rect(-32, -10, 64, 11, 4, lying(brass)) + rect(-26, -88, 52, 80, 8, lit('#fff8d8', '#ffcf70', '#e8944a'), edge(brass[3], 3)) + at(0, -16, fire(t, 0.4)) + each([-26, 0, 26], (x) => rect(x - 2.5, -90, 5, 82, 2, brass[2])) + path('M-34-86H34L14-112H-14Z', upright(brass)) + disc(0, -122, 12, 'none', edge(brass[2], 5)),
  lampGlow(0, -70, 170, '#c8b4ff') + path('M-30 0H30L10-18H-10Z', upright(brass)) + line('M0-16V-28M-38-62A42 42 0 0 0 38-62', brass[2], 7) + disc(0, -72, 38, globe(['#ffffff', '#fff4d0', '#ffe09a', '#e0a870', '#a87888'])) + each([[-12, -84, 8], [12, -62, 11], [-8, -54, 5]], ([x, y, r]) => disc(x, y, r, '#e8b878', thin(0.5))));

/**
 * The remainder keeps the sign of its left side and y is negative, so heights vary both ways
 * around 56: at y -14 book 0 gets -4 and is 36 high, book 6 gets 4 and is 76, still well below the
 * next shelf 106 higher. The colour subtracts y, which keeps its index from 0 to 4: at y -226 book
 * 0 takes 226 % 5 = 1.
 */
const books = at(0, 0, board(-84, -330, 168, 330, oak, 5) + rect(-72, -318, 144, 306, 0, '#3a2234') + each([-226, -120, -14], (y) => board(-76, y, 152, 12, honey, 2) + times(8, (i) => { const [h, m] = [56 + ((i * 13 + y) % 5) * 5, material(['#b93b4b', '#4c8583', '#d9962f', '#644775', '#6d98d6'][(i * 3 - y) % 5 | 0] ?? '#c98049')]; return rect(-70 + i * 17.5, y - h, 16, h, 2, upright(m)); })));

/**
 * The Lamp stands at the Table's y plus TOP, 722 - 112 = 610, and repeats its x of 400, so moving
 * the table means changing both entries. The beams entry is drawn on import and uses books, which
 * must therefore be declared before it.
 */
export const Parlour = {
  walls: ['Wallpaper', paper, [150, 96]], floors: ['Floor', parquet, [-150, 730]],
  things: [
    { picture: 'beams', x: 0, y: 0, box: [-896, 0, 1792, 548], draw: beams([-620, 620]) + entrance(-760) + at(764, 540, books) },
    { picture: 'window', x: 330, y: 214, box: [-190, -160, 380, 340], draw: casement(230, 200) },
    { slot: 'Fireplace', x: -330, y: 600, box: [-230, -576, 460, 620], icon: [0, -170, 360], marker: [0, -130], old: true, draw: fireplace },
    { slot: 'Wall', x: -20, y: 196, box: [-130, -124, 260, 250], draw: painting },
    { slot: 'Windowsill', x: 330, y: 322, box: [-120, -150, 240, 170], marker: [0, -30], draw: sill },
    { slot: 'Seat', x: 50, y: 650, box: [-220, -280, 440, 320], marker: [0, -90], old: true, draw: seat },
    { slot: 'Table', x: 400, y: 722, box: [-140, -150, 280, 184], marker: [0, -60], old: true, draw: table },
    { slot: 'Lamp', on: 'Table', x: 400, y: 722 + TOP, box: [-175, -250, 350, 290], icon: [0, -64, 150], marker: [0, -40], draw: lamp },
  ],
  light: light(330, 210),
};

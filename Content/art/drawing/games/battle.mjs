// The duelling tent: red velvet, a card table between two drums, a spotlight on each.
import { MIDDLE, awning, backdrop, fair, folds, lantern, tassel, wall } from './booth.mjs';
import { GILT, GILT_EDGE, KINDS, SHADE, across, around, at, aura, between, blend, blur, board, both, brass, clipped, cornerPlates, corners, darker, disc, down, dropped, each, edge, footShadow, globe, glow, grain, haze, lighter, line, lit, lying, material, moulding, named, oak, oval, path, picture, plate, polygon, radial, rect, shadow, spark, sprite, star, sunk, thin, times, upright, weave } from './kit.mjs';

const [W, H] = [88, 112];
/**
 * The first entry is the player's, the second the monster's. Beams and drums in tent tell the two
 * apart by this index, so the order must stay.
 */
export const FEET = [[272, 560], [1094, 560]]; // where the player and the monster stand
/**
 * A brown plate 2.5 lower peeps out under the card and gives it thickness. The parameter hides the
 * function fill that is defined further down.
 */
const stock = (fill) => shadow(W, H, 9, 5, 3.5, 0.7) + at(0, 2.5, plate(W, H, 9, '#b98a5c')) + plate(W, H, 9, fill, edge('#6b3a2c', 1));
/**
 * Made once as a string and used again at half size, twice, for the versus sign. Plates get
 * smaller by 8 a step, from 88 by 112 to 72 by 96, and the lattice is clipped to the innermost.
 * The lantern's ribs are ellipses of equal height and growing width, which makes it look round.
 */
const back = stock(lit('#fffaea', '#f0d8a8')) + plate(W - 8, H - 8, 6, lit('#f0587a', '#c02858', '#80184c'))
  + clipped(plate(W - 16, H - 16, 4, '#000'), line(times(14, (i) => `M${-110 + i * 14}-56l70 112M${-40 + i * 14}-56l-70 112`), '#ffc0a0', 1, 0.3))
  + plate(W - 16, H - 16, 4, 'none', edge('#ffd878', 1.6)) + corners((x, y) => at(x * 36, y * 48, path('M0 0H15Q13 7 7 7Q7 13 0 15Z', '#ffd878'), `${-x} ${-y}`))
  + haze(0, 0, 44, 44, '#ffb040', 0.9) + line('M0-47V-20M0 20v9', '#ffd878', 1.6) + at(0, 29, tassel('#ffc23c', 16), 0.75) + oval(0, -2, 23, 20, radial(['#fffbe0', '#ffdc70', '#f09028']), edge(GILT_EDGE, 1.2))
  + each([6, 14, 20], (r) => oval(0, -2, r, 20, 'none', edge('#c86820', 1, 0.7))) + both((s) => rect(-10, s * 20 - 5, 20, 6, 2, upright(brass), edge(GILT_EDGE, 0.8)))
  + path('M-10-52H34Q40-52 40-46V6Z', '#fff', thin(0.09));
// Each face has a window in a colour that sets its picture off.
const FACES = [['1f989', '#7fd0f0'], ['1f344', '#a8e070'], ['1f451', '#b080f0'], ['1f41f', '#ffd060'], ['1f319', '#5058c0'], ['1f340', '#ffc0d0'], ['1f525', '#6a4a9c'], ['1f98b', '#ffe890'],
  ['1f511', '#40b0a8'], ['1f52e', '#ffb070'], ['1f438', '#ff98b0'], ['1f48e', '#f06078'], ['1f34e', '#c0ecd0'], ['1f98a', '#58b868'], ['2693', '#ffe0b8'], ['1f3a9', '#f8d040'], ['1f33b', '#58a0f0'], ['1f347', '#d8f080'],
  ['1f514', '#d04868'], ['1f427', '#90e8e0'], ['1f308', '#4070c8'], ['1f980', '#b8e0ff'], ['2744-fe0f', '#383880'], ['1fad6', '#e0c8ff']];
/**
 * Serves as window, as clip for the rays and as frame, so the three coincide. The control points
 * lie at -58, but the arch itself rises only to -47, as far above the middle as the foot is below
 * it.
 */
const ARCH = 'M-35 41V-14C-35-58 35-58 35-14V41Q35 47 29 47H-29Q-35 47-35 41Z';
/**
 * The twelve rays are 70 long and would cross the card's edge, so they are clipped to the window.
 * The frame then covers the cut, and the picture comes last, in front of all.
 */
const face = ([code, colour]) => stock(lit('#fffef6', '#f8e6c0')) + path(ARCH, radial([lighter(colour, 0.6), colour, darker(colour, 0.15)], 0.5, 0.5, 0.7)) + clipped(path(ARCH, '#000'), around(12, path('M0 0L70-9V9Z', '#fff', thin(0.16))))
  + path(ARCH, 'none', edge('#d9962f', 2.2)) + both((s) => at(s * 34, -46, path(star(5, 4, 0.4), '#d9962f'))) + dropped(picture(code, 0, 3, 66), 3, 1.6);
/**
 * Fills 252 by 22, which leaves 3 on every side within the track's inner plate of 258 by 28. The
 * three health bars share this size, so one can lie over another.
 */
const fill = (colour) => plate(252, 22, 11, down(lighter(colour, 0.5), colour, darker(colour, 0.25))) + rect(-118, -8.5, 236, 6, 3, '#fff', thin(0.45));
const medal = (emblem) => dropped(path(star(33, 16, 0.88, 3), GILT, edge(GILT_EDGE, 1.5)) + disc(0, 0, 24, radial(['#fffaf0', '#f6dfb4']), edge(GILT_EDGE, 1.5))) + emblem;

/**
 * Drawn around the middle of its top, so that 0,0 is the point where the feet stand.
 */
function drum(colour) {
  const side = 'M-92 0V58A92 22 0 0 0 92 58V0Z';
  // With y, a point on the front half of the rim: t = 0 is the left end at -92, 0, t = 0.5 the
  // front at 0, 22, and t = 1 the right end at 92, 0.
  const x = (t) => -Math.cos(t * Math.PI) * 92;
  const y = (t) => Math.sin(t * Math.PI) * 22;
  const hoop = (v) => line(`M-92 ${v}A92 22 0 0 0 92 ${v}`, GILT_EDGE, 10) + line(`M-92 ${v}A92 22 0 0 0 92 ${v}`, across('#a8611a', '#ffcf5c', '#fff3bc', '#e59a2b'), 7);
  // Six pennants hang from the rim with their tips on the lower edge. Equal steps of t make them
  // narrower towards the sides, 46 wide beside the middle and about 12 at the ends, so the drum
  // looks round. Shading lies over them, then come the skin and the hoops.
  return footShadow(0, 68, 130, 30) + path(side, '#ffeccc') + times(6, (i) => path(polygon([[x(i / 6), y(i / 6)], [x((i + 1) / 6), y((i + 1) / 6)], [x((i + 0.5) / 6), 58 + y((i + 0.5) / 6)]]), colour))
    + path(side, across([0, SHADE, 0.45], [0.4, SHADE, 0], [0.75, '#fff', 0.15], [1, SHADE, 0.35])) + oval(0, 0, 92, 22, radial(['#fff6dc', '#f0c890']), edge('#e59a2b', 5)) + hoop(2) + hoop(58);
}
function tent() {
  const sky = folds(60, 0, 1246, 560, '#402c9c', 26) + times(70, () => at(between(70, 1300), between(80, 520), path(star(between(3, 8)), '#ffd878', thin(0.6))));
  // Wider in front than behind, 1434 against 1246, so that the floor seems to come towards the
  // viewer.
  const stage = polygon([[60, 530], [1306, 530], [1400, 730], [-34, 730]], 6);
  // The joints between the boards fan out from the middle, 54 apart at the back and 62 in front;
  // the one for i = 11 is upright. They are clipped to the stage, as the grain is.
  const floor = board(-34, 722, 1434, 46, oak) + path(stage, down(oak[3], oak[2], oak[1])) + clipped(path(stage, '#000'), times(23, (i) => line(`M${MIDDLE + (i - 11) * 54} 530L${MIDDLE + (i - 11) * 62} 730`, oak[4], 2, 0.6)) + grain(0, 530, 1366, 200, oak, 90, true)) + rect(60, 526, 1246, 8, 0, lying(brass));
  // Drawn once from its outer edge towards positive x; the scale of -s turns the right one round,
  // so both open towards the middle. Seven folds take 27 each at the top, 7 at the tie and 14 at
  // the hem, which gives the 189, 49 and 98 of the golden trim. Whoever changes a fold must change
  // the trim.
  const curtain = both((s) => at(MIDDLE + s * 640, 0, dropped(times(7, (k) => {
    // Counts down from the innermost fold, so that each one nearer the edge is laid over its
    // neighbour.
    const [a, b] = [6 - k, 7 - k];
    return path(`M${a * 27} 0C${a * 27} 200 ${a * 14} 330 ${a * 7} 400Q${a * 13} 480 ${a * 14} 600Q${a * 14 + 7} 612 ${b * 14} 600Q${b * 13} 480 ${b * 7} 400C${b * 14} 330 ${b * 27} 200 ${b * 27} 0Z`, across('#5a1038', '#a81e48', '#e8506a', '#8a1840'));
  }), 6, 10, 0.7) + line('M189 0C189 200 98 330 49 400Q91 480 98 600', '#ffcf5c', 4) + line('M-2 388Q24 410 54 398', GILT_EDGE, 11) + line('M-2 388Q24 410 54 398', '#ffcf5c', 8) + at(52, 408, tassel('#ffc23c', 26), 1.7), `${-s} 1`));
  const felt = plate(588, 492, 0, radial([[0, '#2c90a8'], [0.6, '#1c6088'], [1, '#183868']], 0.55, 0.4, 0.7)) + weave(-294, -246, 588, 492, 0.05, 4) + each([200, 190, 110], (r) => disc(0, 0, r, 'none', edge('#c0f0f0', 2, 0.2))) + path(star(190, 8, 0.45), 'none', edge('#c0f0f0', 2, 0.2)) + sunk(588, 492, 0, 12);
  // Legs first, then shadow, felt and frame, so the table top hides the upper ends of the legs.
  // Felt and moulding have to keep the same 588 by 492.
  const cardTable = both((s) => rect(MIDDLE + s * 250 - 17, 620, 34, 120, 6, upright(oak))) + at(MIDDLE, 384, shadow(628, 532, 8, 14, 14, 0.8) + felt + moulding(588, 492, 18, oak) + cornerPlates(624, 528, 0.75));
  // Each beam starts 50 nearer the middle than it lands: the player's runs from 322 at the top to
  // 272 at the feet, and widens from 48 to 236.
  const beams = each(FEET, ([x, y], i) => path(polygon([[x - 24 + (i ? -50 : 50), 40], [x + 24 + (i ? -50 : 50), 40], [x + 118, y], [x - 118, y]]), down([0, '#ffd070', 0.75], [0.5, '#ff9860', 0.36], [1, '#ff9050', 0.26]), `${blur(8, 30)} ${blend('screen')}`) + glow(x, y - 120, 230, i ? '#30c0e0' : '#ff6a70', 0.35));
  // From back to front. The beams come before table and drums, so their light falls behind these,
  // and the awning covers the upper ends of curtain and beams.
  return backdrop(fair() + wall(623, 560, sky) + floor + curtain + beams + cardTable + each(FEET, ([x, y], i) => at(x, y, drum(i ? '#2fb088' : '#f04060'), 0.96)) + awning(623, ['#b82048', '#8a1848'], 'round'), lantern(112, 170, 30, '#ffb040', { from: 62 }) + lantern(1254, 176, 30, '#ffb040', { from: 62 }));
}

/**
 * Built as soon as the module is loaded, tent included. The faces are numbered from 1 in the order
 * of FACES, so moving an entry there gives its picture another number.
 */
export const sprites = {
  backdrop: tent(),
  'card-back': sprite(W, H, 18, back),
  ...named(FACES, (entry, i) => ({ [i + 1]: sprite(W, H, 18, face(entry)) })),
  'card-active': sprite(W, H, 32, aura(W + 8, H + 10, 12, '#ffd040', 9) + plate(W + 8, H + 10, 12, lit('#fff080', '#ffb020'), edge('#fffbd8', 1.5))),
  'card-shine': sprite(W, H, 24, plate(W + 8, H + 8, 12, '#fff6c8', blur(6))),
  'health-track': sprite(268, 38, 16, shadow(268, 38, 19, 4, 3) + plate(268, 38, 19, GILT, edge(GILT_EDGE, 1.5)) + plate(258, 28, 14, down('#24112f', '#5a3476'), edge(GILT_EDGE, 1))),
  'health-player': sprite(252, 22, 0, fill('#f5406a')),
  'health-monster': sprite(252, 22, 0, fill('#58c83a')),
  'health-lost': sprite(252, 22, 0, plate(252, 22, 11, '#fff0c0')),
  'medal-player': sprite(66, 66, 12, medal(at(0, 1, path(KINDS[0].shape, globe(material('#f5406a')), edge('#8e1542', 0.8)), 1.8))),
  'medal-monster': sprite(66, 66, 12, medal(path('M-15-17Q-11-9-6-10Q0-12 6-10Q11-9 15-17Q19-8 14-2C18 20-18 20-14-2Q-19-8-15-17Z', globe(material('#48b040')), edge('#1b5a31', 1.4)) + both((s) => path(`M${s * 2} 3L${s * 10}-2Q${s * 10} 6 ${s * 2} 3Z`, '#fffbd0', edge('#1b5a31', 0.8))) + line('M-4 9H4', '#1b5a31', 1.8))),
  versus: sprite(84, 84, 16, both((s) => at(s * 15, 0, back, 0.5, s * 20)) + spark(0, -22, 13)),
  'round-plate': sprite(168, 38, 16, shadow(168, 38, 19, 4, 3) + plate(168, 38, 19, GILT, edge(GILT_EDGE, 1.5)) + plate(160, 30, 15, down('#fffcf1', '#f6dfb4'))),
};

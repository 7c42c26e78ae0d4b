// The tea pavilion: jade felt in red lacquer, ivory tiles with amber backs.
import { MIDDLE, awning, backdrop, fair, lantern, poles, table, tableTop } from './booth.mjs';
import { GILT, around, at, aura, blend, blur, both, clipped, dashes, disc, down, dropped, each, edge, flourish, globe, haze, lie, line, linear, lit, material, named, oval, path, picture, plate, radial, rect, spark, sprite, stand, thin, times, upright, weave } from './kit.mjs';

/**
 * The face is drawn about its own middle, so it spans 30.5 to each side and 37.5 up and down;
 * THICK is how far the body shows to the right and below.
 */
const [W, H, THICK] = [61, 75, 11];
const DEPTHS = ['#ffffff', '#fffcf6', '#fdf4e6', '#f6e4ca', '#ecd2b2']; // tints of the body, from the top layer down
/**
 * One less than W and H, so a 1-wide outline, which straddles the edge, ends exactly at the tile's
 * box.
 */
const slab = (fill, more) => plate(W - 1, H - 1, 8, fill, more);
const side = (right, below) => linear([right, below], 33, 31, 24, 40, true);
/**
 * Stacks 22 copies of the slab from the far corner up to the face, half a unit apart. For i from 0
 * to 8 the offset falls from 11 to 7 in amber, i = 9 at 6.5 is the darker seam, and i from 10 to
 * 21 runs from 6 to 0.5 in ivory. The order matters: painted the other way round, the deeper
 * copies would cover the nearer ones.
 */
const tile = (top) => at(THICK, THICK, slab('#6a2a1e', edge('#4a1c26', 2)))
  + times(THICK * 2, (i) => at(THICK - i / 2, THICK - i / 2, slab(i < 9 ? side('#f5a03a', '#c4622a') : i < 10 ? '#8a4a2e' : side('#f0dcb4', '#c6a288'))))
  + slab(lit(...top), edge('#94684e', 1)) + plate(W - 5, H - 5, 6.5, 'none', edge(lit([0, '#ffffff'], [0.5, '#ffffff', 0.5], [1, '#c9a070', 0.55]), 2.4));

/**
 * The square is turned by 45 degrees, so its corners reach 0.44 r (10 for r = 23) and stay clear
 * of the ring at 0.74 r.
 */
const coin = (r, colour) => disc(0, 0, r, globe(material(colour))) + disc(0, 0, r * 0.74, 'none', edge('#fff6dc', r * 0.07, 0.8)) + at(0, 0, plate(r * 0.62, r * 0.62, 1, '#fff6dc', edge('#ffd24a', r * 0.14)), 1, 45);
const cane = (h, colour) => plate(9, h, 3, upright(material(colour))) + each([-0.47, 0, 0.47], (t) => rect(-6, h * t - 2.2, 12, 4.4, 2.2, upright(material(colour))));
const laid = (places, what) => each(places, ([x, y]) => at(x, y, what));
/**
 * Size and place go together: two coins of radius 14 at 15 above and below the middle leave a gap
 * of 2 between them.
 */
const SUITS = [
  coin(23, '#d8304c'), laid([[0, -15], [0, 15]], coin(14, '#1f9a58')), laid([[-14, -20], [0, 0], [14, 20]], coin(11, '#2870dc')), laid([[-12.5, -14], [12.5, -14], [-12.5, 14], [12.5, 14]], coin(11.5, '#8440d0')),
  laid([[-10, 0], [10, 0]], cane(52, '#2fa040')), laid([[0, -15], [-14, 14], [14, 14]], cane(27, '#e8641e')),
];
/**
 * The first list is six codes shorter because SUITS goes in front of it, which gives 42 faces in
 * both sets. A face's index becomes its sprite name below, so inserting or moving a code renames
 * the faces after it.
 */
const SETS = [
  '1f34e 1f350 1f347 1f34b 1f349 1f955 1f344 1f340 1f33b 1f337 1f335 1f338 1f989 1f98b 1f41d 1f422 1f98a 1f438 1f427 1f41f 1f980 2693 1f319 2b50 2744-fe0f 1f308 1f525 1f451 1f48e 1f511 1f3ee 1f3a9 1fad6 1f52e 1fa81 1f352',
  '1f353 1f34d 1fad0 1f33d 1f951 1f968 1f9c1 1f36d 1f9c0 1f341 1f332 1f339 1f41e 1f40c 1f99c 1f9a9 1f994 1f43c 1f437 1f433 1f419 1f41a 26f5 1f388 1f941 1f3bb 1f3ba 1f514 1f3b2 1f9f8 1f381 1f9e9 2602-fe0f 1f9e4 231b 1f9ed 1fa90 2600-fe0f 1f4a7 1f3f0 1f682 1f462',
].map((codes, set) => [...(set ? [] : SUITS), ...codes.split(' ').map((code) => picture(code, 0, 0, 55))]);
/**
 * The dark stroke of 6.5 lies under the coloured one of 4.5, which leaves a dark rim 1 wide on
 * either side of it.
 */
const frame = (colour, pale) => aura(W, H, 9, colour, 9) + slab(colour, thin(0.1)) + plate(W, H, 9, 'none', edge('#7a2a14', 6.5)) + plate(W, H, 9, 'none', edge(lit(pale, colour), 4.5));

// A book of tiles: each page shows two.
const page = (x, codes) => plate(112, 150, 6, lit('#fffdf2', '#ecdcb8'), edge('#b48a58', 1.2)) + at(x, 0, line('M0-70V70', '#8a5a3a', 5, 0.18)) + each([-34, 34], (y, i) => at(0, y, plate(52, 60, 6, '#fffaea', edge('#c9a070', 1.5)) + picture(codes[i], 0, 0, 42)));

function pavilion() {
  const lacquer = material('#b82838');
  // Eighteen panels of 57 fill the 1026 exactly, the first one centred at 170 + 28.5; change
  // width, count and step together.
  const screen = rect(170, 0, 1026, 130, 0, down('#b0503c', '#ffc878', '#ffe2a0')) + times(18, (i) => at(198.5 + i * 57, 78, plate(57, 90, 0, 'none', edge('#6a1c30', 5)) + plate(30, 36, 0, 'none', edge('#6a1c30', 3)) + line('M-28 0h13M15 0h13M0-45v27M0 18v27', '#6a1c30', 3)));
  // The petals run from 150 to 238 and so just fit between the rings at 150 and 240. Felt
  // stretches the whole to 1.3 times its width.
  const medallion = each([250, 240, 150], (r) => disc(0, 0, r, 'none', edge('#bff0c0', 2, 0.16))) + around(16, path('M150 0Q190-40 238 0Q190 40 150 0Z', '#bff0c0', `${thin(0.06)} ${edge('#bff0c0', 2, 0.14)}`));
  // The felt's outline is used again as a clip, so that the weave and medallion end at its rim and
  // only the inner half of the dark blurred stroke is left, which makes the cloth look sunken.
  // Dashes of 0.1 with round caps come out as a row of beads.
  const felt = path(tableTop(104, 30, 16), radial([[0, '#3cb088'], [0.5, '#1f8270'], [1, '#134a58']], 0.55, 0.4, 0.65))
    + clipped(path(tableTop(104, 30, 16), '#000'), weave(60, 110, 1250, 620, 0.05, 4) + at(MIDDLE, 390, medallion, '1.3 1') + at(-3, 6, path(tableTop(104, 26, 16), 'none', `${edge('#0e1c38', 18, 0.7)} ${blur(6, 10)}`)))
    + path(tableTop(104, 29, 16), 'none', edge(GILT, 4)) + path(tableTop(104, 14), 'none', `${edge('#ffd070', 4, 0.85)} ${dashes(0.1, 13)} stroke-linecap="round"`)
    + path(tableTop(104, 52, 12), 'none', edge('#f6d27a', 2, 0.55)) + both((s) => at(MIDDLE + s * 380, 166, flourish('#f6d27a', 2.5, 0.55), 0.8));
  const mat = (x, y, r) => dropped(oval(x, y, r, r * 0.6, lit('#e8a765', '#95553a')) + each([0.9, 0.72], (t) => oval(x, y, r * t, r * t * 0.6, 'none', edge('#5b3036', 1.5, 0.4))));
  // The mats stand before their things in the sum, since what is added later is painted on top.
  const things = mat(170, 600, 70) + stand('1fad6', 168, 616, 132) + stand('1f96e', 214, 462, 62) + stand('1f38d', 238, 268, 100) + mat(1200, 610, 62) + stand('1f375', 1200, 622, 92) + stand('1fab7', 1130, 270, 80) + lie('1faad', 1170, 440, 100, 24)
    + each([[212, 330, 26], [246, 520, 20], [1128, 320, 24], [1150, 530, 20], [1106, 604, 26]], ([x, y, size], i) => lie('1f338', x, y, size, i * 40));
  // Soft light works on what is already painted, so the haze has to follow the table and things,
  // and precedes the awning to leave it untinted.
  return backdrop(fair(330) + screen + poles(512, 210, '#c02c40') + table(104, lacquer) + felt + things + haze(900, 200, 620, 420, '#ffc060', 0.6, blend('soft-light')) + awning(512, ['#c42c40', '#f7c860'], 'onion'),
    lantern(112, 150, 44, '#ff5a48') + lantern(52, 96, 24, '#ffb040') + lantern(1250, 164, 44, '#ff5a48'));
}

/**
 * Faces of the first set are named '00' to '41', those of the second '00 1' to '41 1'; without the
 * suffix the second set would overwrite the first when spread. 'book-leaf' repeats the right-hand
 * page of 'book' with the same codes, so change both together.
 */
export const sprites = {
  backdrop: pavilion(),
  tile: sprite(W, H, 13, tile(['#fffffa', '#fdf3dc', '#f1ddb6'])),
  'tile-shadow': sprite(W, H, 38, at(1, 8, plate(W + 22, H + 20, 12, '#3a1040', `${thin(0.58)} ${blur(5.5)}`))),
  'frame-selected': sprite(W, H, 26, frame('#ffc22e', '#fffbd8') + spark(26, -33, 12)),
  'frame-blocked': sprite(W, H, 26, frame('#f0304c', '#ffb0b0') + at(25, -31, disc(0, 0, 11, lit('#ff7c8c', '#cb2448'), edge('#fff', 2)) + line('M-4-4L4 4M4-4L-4 4', '#fff', 3))),
  grid: sprite(W, H, 0, line(`M${-W / 2} ${-H / 2}V${H / 2}M0 ${-H / 2}V${H / 2}M${-W / 2} ${-H / 2}H${W / 2}M${-W / 2} 0H${W / 2}`, '#ffffff', 1, 0.4)), // for the editor
  flash: sprite(200, 200, 0, haze(0, 0, 100, 100, '#ffd060', 1) + around(12, path('M0-4L92 0L0 4Z', '#fff3bc', thin(0.7))) + haze(0, 0, 54, 54, '#ffffff', 1)),
  book: sprite(252, 176, 16, dropped(plate(252, 176, 12, lit('#d8465c', '#7e1c3c'), edge('#f2c860', 3))) + at(-60, 0, page(54, ['1f989', '1f352'])) + at(60, 0, page(-54, ['1f511', '1f308']))),
  'book-leaf': sprite(112, 150, 4, page(-54, ['1f511', '1f308'])),
  ...named(['#ff8fd0', '#ffd22e', '#6fd0ff'], (colour, i) => ({ [`butterfly0${i}`]: sprite(48, 40, 14, haze(0, 0, 34, 34, colour, 0.6) + both((s) => at(0, 0, path('M0 0C4-20 26-24 22-6C21 0 14 2 10 2C22 6 16 24 5 14Q1 9 0 0Z', lit('#fff', colour, colour), edge('#43264f', 1.4)) + disc(14, -9, 3, '#fff'), `${s} 1`)) + oval(0, 1, 2.4, 10, '#43264f')) })),
  ...named(SETS, (faces, set) => named(faces, (face, i) => ({ [String(i).padStart(2, '0') + (set ? ` ${set}` : '')]: sprite(W, H, 0, dropped(face, 1.4, 0.7, 0.5)) }))),
};

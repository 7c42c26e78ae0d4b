// Things around 0, 0, from -56 to 56, with the light of the package's pictures.
import { GILT, GILT_EDGE, around, at, blue, both, brass, copper, cream, darker, disc, each, edge, globe, honey, iron, lighter, line, lit, lying, material, oak, oval, path, plate, plum, polar, polygon, radial, rect, red, star, teal, thin, times, upright } from '../games/kit.mjs';
import { chest } from '../seasons/chests.mjs';

/**
 * A material is read by index here, like the ones from the kit: the low numbers are the light
 * shades for fills and highlights, 3 is a darker one, and 4 is used for outlines. A thick line is
 * often drawn twice, in 4 and then narrower in 1, which gives it an outline, as with the stems of
 * both flowers.
 */
const green = material('#3fae5a');
/**
 * Goes whole into key, which hands it on to the bow, so shaft, bit and bow get their shades from
 * this one list.
 */
const purple = material('#9a4fe0');
/**
 * A plain colour and not a material: an index into it would give a single character instead of a
 * shade. It serves for the writing on the archive key's label and for the feather on the bottle.
 */
const ink = '#4a3a8c';

// A key that stands upright: its bow above, its bit below.
const key = (m, bow, bit) => path('M-6-14H6V50H-6Z', upright(m), edge(m[4], 2)) + path(bit, lit(m[0], m[1], m[3]), edge(m[4], 2)) + bow(m)
  + rect(-11, -18, 22, 8, 3, lying(m), edge(m[4], 1.5)) + rect(-9, 2, 18, 6, 3, lying(m), edge(m[4], 1.5));
/**
 * A bow for key, which puts it on before the upper collar, so the collar hides where ring and
 * shaft meet. The dark circle is 4 wider than the one over it, leaving an outline of 2 inside and
 * outside: with radius 17 and width 8 the dark one spans 11 to 23 and the other 13 to 21. The
 * shine runs 130 degrees from -150 to -20; beyond 180 the arc would need its large flag. Since
 * polar counts from 0, 0, the shine alone has to be moved up by 34.
 */
const ring = (m, r, width) => disc(0, -34, r, 'none', edge(m[4], width + 4)) + disc(0, -34, r, 'none', edge(m[2], width)) + line(`M${polar(r, -150).join(' ')}A${r} ${r} 0 0 1 ${polar(r, -20).join(' ')}`, m[0], width / 3, 0.9, 'transform="translate(0 -34)"');

/**
 * Drawn around 0, 0 from back to front: paper, the two folds from the lower corners, the flap, the
 * seal. The folds end at 6 to either side of the middle, where the flap is about 11 wide to either
 * side, so it hides their ends. For 94 by 62 the flap starts at -45, -29, while its tip stays near
 * y = 7 whatever the height. Pass null for a letter without a seal; undefined would bring in the
 * default and seal it in red.
 */
const envelope = (w, h, m = cream, sealed = red) => plate(w, h, 4, lit(m[0], m[1], m[2]), edge(m[4], 2)) + line(`M${-w / 2 + 3} ${h / 2 - 3}L-6 0M${w / 2 - 3} ${h / 2 - 3}L6 0`, m[3], 1.6, 0.8)
  + path(`M${-w / 2 + 2} ${-h / 2 + 2}H${w / 2 - 2}L4 6Q0 9-4 6Z`, lit(m[0], m[0], m[1]), edge(m[3], 1.8)) + (sealed ? disc(0, 4, 8, globe(sealed), edge(sealed[4], 1.4)) : '');

/**
 * The sign is finished SVG text around 0, 0 and goes on last, over the coloured field. It has to
 * fit into 28 by 32, or it runs into the white border.
 */
const stamp = (m, sign) => {
  // One list serves all four edges, as x along the top and bottom and as y along the sides. It
  // stops at 14, so the corners stay whole: the last hole ends at 15.9, and the paper at 19.
  const holes = [-14, -7, 0, 7, 14];
  // The holes are painted and not cut: discs centred on the paper's edges at 19 and 21, half on
  // the paper and half outside. Their colour therefore stays the same on every background. They
  // reach inwards to 17.1 and 19.1, which leaves about 3 units between them and the field.
  return plate(38, 42, 1, '#fffaf0', edge('#b9a890', 1.2)) + each(holes, (x) => disc(x, -21, 1.9, '#cfc0a8') + disc(x, 21, 1.9, '#cfc0a8')) + each(holes, (y) => disc(-19, y, 1.9, '#cfc0a8') + disc(19, y, 1.9, '#cfc0a8'))
    + plate(28, 32, 1, lit(m[0], m[1], m[3])) + sign;
};

/**
 * Each value is finished SVG text, built once when the module loads; in a sum, the later part
 * covers the earlier. The closing at often scales and turns the whole about 0, 0, so coordinates
 * inside are those before the turn. The chronometer's hour marks circle 0, 0, but its dial is
 * centred at 0, 20: replace changes only the first group tag, wrapping all twelve marks in a
 * shifted group that the added end tag closes. The last entries come from chest, shrunk to 0.86,
 * under names such as ChestPouch.
 */
export const lost = {
  // Three of eleven, still joined by their edges.
  Stamps: at(-24, 14, stamp(red, path(star(10), '#fff3c4')), 1.4, -14) + at(25, 18, stamp(blue, path('M-10 6Q-4-10 6-6L11-8L8-2Q6 8-4 8L-8 12Z', '#fff')), 1.4, 10) + at(0, -22, stamp(teal, path('M-10 8L-9-6L-4 0L0-9L4 0L9-6L10 8Z', '#ffe08a')), 1.5, -2),

  // A stub, bitten at its end, with the line in which it ran out.
  RedCrayon: line('M-52 44Q-40 28-30 42T-8 44T14 44', '#d8323e', 7) + at(12, -8, path('M-16-46Q-10-40-5-46Q0-39 5-45Q10-38 16-43V26H-16Z', upright(red), edge(red[4], 2.4)) + path('M-16 26H16L5 50H-5Z', upright(material('#e8404c')), edge(red[4], 2.4))
    + rect(-16, -26, 32, 42, 0, upright(cream), edge(cream[4], 1.6)) + line('M-16-18H16M-16 8H16', red[3], 3) + path('M0-10C8-16 12-4 0 3C-12-4-8-16 0-10Z', '#e04050'), 1, 38),

  // A brass wheel with teeth, as clocks have them.
  MinuteWheel: around(24, path('M-4-55L-2.6-62H2.6L4-55V-46H-4Z', lit(brass[0], brass[1], brass[3]), edge(brass[4], 1.2))) + disc(0, 0, 50, lit(brass[0], brass[1], brass[3]), edge(brass[4], 2))
    + around(5, path('M-11-18L-20-37A42 42 0 0 1 20-37L11-18A21 21 0 0 0-11-18Z', darker(brass[4], 0.55), edge(brass[4], 1.6))) + disc(0, 0, 38, 'none', `${edge(brass[0], 1.6, 0.5)}`) + disc(0, 0, 12, globe(brass), edge(brass[4], 1.6)) + disc(0, 0, 4, brass[4]),

  // Nell's: small, green, with a bird's head that sings while it cuts.
  Opener: at(0, 0, path('M-9-6Q-13 30-8 50Q0 58 8 50Q13 30 9-6Z', upright(green), edge(green[4], 2.4)) + path('M-12-8Q-22-30-8-46Q8-58 22-44L44-38L24-30Q22-14 12-8Z', lit(green[0], green[1], green[3]), edge(green[4], 2.4))
    + path('M20-44L48-40L24-31Z', lit(iron[0], iron[1], iron[3]), edge(iron[4], 1.8)) + disc(6, -37, 4, '#1e1430') + disc(7.4, -38.4, 1.3, '#fff') + line('M-3 8V40', green[0], 3, 0.7), 1, 24)
    + at(40, -4, path('M0 12V-8L12-12V6', 'none', edge('#8a5cd8', 3)) + oval(-3, 12, 4.5, 3.5, '#8a5cd8') + oval(9, 6, 4.5, 3.5, '#8a5cd8')),

  // What the cauldron has done to it.
  PurpleKey: at(0, 0, key(purple, (m) => each([[-15, -34], [15, -34], [0, -52]], ([x, y]) => disc(x, y, 13, globe(m), edge(m[4], 2)) + disc(x, y, 4.5, m[4])), 'M6 26H26V34H18V40H26V50H6Z'), 1.08, 28),

  // Large and clean, with a label on a ribbon.
  ArchiveKey: line('M0-30Q34-44 37-14', '#c7405c', 3.4) + at(0, 0, key(iron, (m) => ring(m, 17, 8), 'M6 22H30V30H22V36H30V50H6Z')) + at(38, 2, path('M-13-14L0-24L13-14V20H-13Z', lit(cream[0], cream[1], cream[2]), edge(cream[4], 2)) + disc(0, -14, 3, cream[4]) + line('M-7-2H7M-7 5H7M-7 12H3', ink, 2, 0.7), 1, 8),

  // A ship's clock hangs in a box.
  Chronometer: path('M-44-12L-36-56H36L44-12Z', lit(oak[1], oak[2], oak[3]), edge(oak[4], 2.4)) + path('M-35-18L-30-49H30L35-18Z', lit(plum[1], plum[2], plum[3])) + plate(96, 62, 6, lying(oak), `${edge(oak[4], 2.4)} transform="translate(0 22)"`)
    + rect(-42, -4, 84, 50, 4, darker(oak[4], 0.2)) + both((x) => rect(x * 37 - 6, 17, 12, 6, 3, GILT, edge(GILT_EDGE, 1.2))) + disc(0, 20, 27, GILT, edge(GILT_EDGE, 2)) + disc(0, 20, 21, lit('#fffdf2', '#f6ecd0'), edge(brass[4], 1.2))
    + around(12, rect(-1, -18, 2, 5, 0, '#40304c')).replace('<g', '<g transform="translate(0 20)"><g') + '</g>' + at(0, 20, line('M0 0V-13M0 0L9 5', '#30203c', 2.6) + disc(0, 0, 2.6, '#c7405c')),

  // Tied up, since nobody read them.
  Letters: at(-4, 26, envelope(92, 30, material('#e8c48a'), null), 1, -4) + at(2, 14, envelope(92, 36, material('#f0d8b0'), null), 1, 5) + at(0, -8, envelope(94, 62, cream, null), 1, -3)
    + at(0, 2, path('M-6-44H6V46H-6Z', lit(red[0], red[1], red[3]), edge(red[4], 1.4)) + path('M0-10Q-26-30-30-12T0-6Q26-30 30-12T0-6Z', lit(red[0], red[1], red[3]), edge(red[4], 2)) + disc(0, -8, 6, globe(red), edge(red[4], 1.6)), 1, -3),

  // The fortieth: opened, and written in crayon.
  LastLetter: at(0, 20, path('M-50-10L0-42L50-10V34H-50Z', lit(blue[1], blue[2], blue[3]), edge(blue[4], 2.4))) + at(0, -16, path('M-36-38H26L36-28V40H-36Z', lit('#fffef6', '#f6ead0'), edge(cream[4], 2)) + path('M26-38V-28H36Z', cream[2], edge(cream[4], 1.4))
    + line('M-26-24Q-16-30-8-24T12-24M-26-10Q-14-16-4-10T24-10M-26 4Q-18-2-8 4T10 4', '#e0483c', 4)) + at(0, 20, path('M-50-10L0 18L50-10V34H-50Z', lit(blue[0], blue[1], blue[2]), edge(blue[4], 2.4))),

  // Folded by somebody of seven, and coloured in.
  PaperCrown: at(0, 2, path('M-52 30L-56-22L-30 2L-16-36L0-2L18-38L30 0L56-24L52 30Q0 46-52 30Z', lit('#fff3c0', '#ffdc70', '#f0b540'), edge('#a8701c', 2.6)) + path('M-52 30L-53 14Q0 30 53 14L52 30Q0 46-52 30Z', lit('#ffd0c0', '#f07a6a', '#d8483e'), edge('#8a2a2a', 2))
    + line('M-44-2L-36 12M-28 10L-20-14M-8 6L0 18M12 6L20-14M32 8L40-8', '#f0a020', 2.4, 0.7) + at(-16, -34, disc(0, 0, 7, '#5fb8f0', edge('#2a6a9c', 1.8))) + at(18, -36, disc(0, 0, 7, '#e86aa8', edge('#8a2c60', 1.8))) + both((x) => disc(x * 56, -23, 6, '#7ac860', edge('#2f7a34', 1.8))) + at(0, 27, path(star(8), '#fff3c0')), 1, -6),

  // Its bow is the house that it opens.
  CottageKey: at(0, 0, key(brass, (m) => path('M-24-52H24V-18H-24Z', lit(cream[0], cream[1], cream[2]), edge(cream[4], 2.2)) + path('M-32-40L0-64L32-40L28-34L0-54L-28-34Z', lit(red[0], red[1], red[3]), edge(red[4], 2)) + rect(-5, -34, 10, 16, 3, lit(teal[0], teal[1], teal[3]), edge(teal[4], 1.4)) + both((x) => rect(x * 15 - 4, -38, 8, 9, 1.5, '#ffd86a', edge(cream[4], 1.2))), 'M6 26H28V34H20V40H28V50H6Z'), 0.94, 18),

  // Painted for the stage, with a rope to pull it on.
  StageSledge: at(0, 4, line('M-46 34H34Q56 34 52 10', iron[4], 9) + line('M-46 34H34Q56 34 52 10', iron[1], 5) + each([-34, 0, 28], (x) => rect(x - 4, 6, 8, 28, 2, lying(oak), edge(oak[4], 1.6)))
    + times(3, (i) => path(`M${-50 + i * 4} ${-2 - i * 9}H${40 + i * 4}V${6 - i * 9}H${-50 + i * 4}Z`, lit(red[0], red[1], red[3]), edge(red[4], 2))) + line('M52 10Q60-30 20-50', '#f0d8a0', 3.4) + at(-4, -10, path(star(20), GILT, edge(GILT_EDGE, 2))) + disc(18, -51, 5, 'none', edge('#f0d8a0', 3.4))),

  // A street, a cross, and a painter in his beret as the landmark.
  OldMap: at(0, 0, path('M-46-36Q-20-44 0-36T46-36V36Q20 28 0 36T-46 36Z', lit('#fff4d4', '#f0d8a4', '#d8b070'), edge('#8a5c2c', 2.4)) + both((x) => path(`M${x * 46}-44Q${x * 58}-44 ${x * 58}-34V34Q${x * 58} 44 ${x * 46} 44Q${x * 38} 40 ${x * 42} 30V-32Q${x * 38}-42 ${x * 46}-44Z`, upright(material('#d8a860')), edge('#8a5c2c', 2.2)))
    + line('M-32 20Q-22 4-8 10T14-6', '#b8743c', 3, 1, 'stroke-dasharray="5 6"') + line('M-36 14L-26 24M-26 14L-36 24', '#d8323e', 4) + disc(20, -10, 11, '#a8683c', edge('#5c3420', 1.8)) + path('M6-16Q8-32 24-30Q38-28 34-16Q20-20 6-16Z', lit(red[0], red[1], red[3]), edge(red[4], 1.8)) + line('M15-6Q20-1 25-6', '#3a2018', 2.4) + disc(16, -12, 1.5, '#2a1410') + disc(24, -12, 1.5, '#2a1410'), 1, -5),

  // Empty, and the spoons are still in it.
  JamJar: both((x) => at(x * 14, -26, path('M-3 30V-18Q-11-24-8-33Q0-42 8-33Q11-24 3-18V30Z', lit(iron[0], iron[1], iron[2]), edge(iron[4], 1.8)), 1, x * 24)) + path('M-32-14H32Q40-6 40 6V44Q40 56 28 56H-28Q-40 56-40 44V6Q-40-6-32-14Z', lit([0, '#f4fbff', 0.92], [0.6, '#bcd8ee', 0.85], [1, '#86a8cc', 0.92]), edge('#4a6488', 2.6))
    + line('M-30 46Q-24 50-14 49', '#a8283c', 5) + rect(-26, 6, 52, 28, 3, lit(cream[0], cream[1], cream[2]), edge(cream[4], 1.8)) + path('M0 28C-14 18-8 8 0 15C8 8 14 18 0 28Z', '#c83250') + rect(-36, -20, 72, 9, 4, lying(iron), edge(iron[4], 1.8)) + line('M-32 2V38', '#ffffff', 4, 0.8),

  // With the pin that held it in a buttonhole.
  PickedFlower: at(0, 0, line('M0 0Q6 26-6 52', green[4], 8) + line('M0 0Q6 26-6 52', green[1], 4.5) + path('M2 30Q26 6 34 18Q28 38 0 40Z', lit(green[0], green[1], green[3]), edge(green[4], 2)) + path('M-26-44L-12-28L0-54L12-28L26-44Q34 4 0 6Q-34 4-26-44Z', lit('#ffd0dc', '#f06a94', '#b83264'), edge('#6c1c40', 2.6)) + path('M0-54Q16-20 0 6Q-16-20 0-54Z', lit('#ffe0e8', '#f888a8', '#d04a78'), edge('#8a2850', 1.6))
    + line('M-30 36L26 8', iron[1], 3.4) + disc(28, 7, 5, '#fff6e0', edge(iron[4], 1.8)), 1, 12),

  // It does not know when to stop, and bends where the picture ends.
  TallSunflower: path('M-30 40H6L1 58H-25Z', lit(copper[0], copper[1], copper[3]), edge(copper[4], 2)) + line('M-12 40V-40Q-12-56 6-54Q22-52 24-36', green[4], 7) + line('M-12 40V-40Q-12-56 6-54Q22-52 24-36', green[1], 3.8) + each([[24, 1], [8, -1], [-8, 1], [-24, -1]], ([y, x]) => path(`M-12 ${y}Q${-12 + x * 14} ${y - 14} ${-12 + x * 24} ${y - 6}Q${-12 + x * 16} ${y + 6}-12 ${y}Z`, lit(green[0], green[1], green[3]), edge(green[4], 1.6)))
    + at(26, -14, around(14, path('M-5-14Q0-32 5-14Z', lit('#fff0a0', '#ffc830', '#e08a18'), edge('#8a4c10', 1.4))) + disc(0, 0, 15, radial(['#a8683c', '#6c3a20', '#452010'], 0.6, 0.35, 0.8), edge('#3a1c10', 1.8))),

  // A brown bottle with a dropper, and a feather on its label.
  Tincture: at(0, 0, path('M-13-20V-12Q-32-4-32 14V44Q-32 54-22 54H22Q32 54 32 44V14Q32-4 13-12V-20Z', upright(material('#a85a2c')), edge('#4a2018', 2.6)) + rect(-17, -30, 34, 13, 4, lying(iron), edge(iron[4], 2)) + path('M-9-30V-44Q-9-58 0-58T9-44V-30Z', upright(red), edge(red[4], 2))
    + rect(-25, 8, 50, 32, 3, lit(cream[0], cream[1], cream[2]), edge(cream[4], 1.6)) + path('M-14 34Q-8 16 14 12Q12 28-8 31Z', ink) + line('M-17 37L10 15', '#fff', 1.4, 0.8) + line('M-26 8V40', '#ffd9a0', 3, 0.5)),

  // Two handles, for two large hands.
  DragonCup: both((x) => line(`M${x * 36}-18Q${x * 62}-22 ${x * 58} 4T${x * 30} 24`, teal[4], 13) + line(`M${x * 36}-18Q${x * 62}-22 ${x * 58} 4T${x * 30} 24`, teal[1], 8)) + path('M-42-34H42Q42 26 18 42V50H-18V42Q-42 26-42-34Z', upright(teal), edge(teal[4], 2.6)) + oval(0, -34, 42, 11, lit(teal[0], teal[1], teal[2]), edge(teal[4], 2.6)) + oval(0, -32, 35, 7, '#7a3a1c')
    + path('M0-12Q16 0 12 14Q10 26 0 26T-12 14Q-14 4-6-2Q-6 6 0 6Q4-2 0-12Z', radial(['#fff2a0', '#ffb13c', '#f0552c'], 0.5, 0.75, 0.7), edge('#8a2c1c', 1.8)) + path('M-22 50H22L26 57H-26Z', lying(teal), edge(teal[4], 2)) + line('M-14-46Q-20-52-13-58M4-46Q-2-54 5-61', '#ffffff', 3, 0.7),

  // Six fields, of which one has been scratched.
  PennyCard: at(0, 0, plate(82, 110, 8, lit('#fff0b8', '#f6c65a', '#e0912f'), edge(GILT_EDGE, 2.6)) + plate(72, 100, 5, 'none', edge('#fff6d0', 2, 0.8)) + disc(0, -34, 13, GILT, edge(GILT_EDGE, 1.8)) + disc(0, -34, 7.5, 'none', edge(GILT_EDGE, 1.6))
    + times(6, (i) => at((i % 3) * 23 - 23, i < 3 ? 3 : 30, plate(20, 22, 4, lit(iron[0], iron[1], iron[2]), edge(iron[4], 1.4)))) + at(0, 3, path('M-10-3L-6-11L10-9L8 4L10 10L-7 10L-5 4Z', '#fff6d8') + disc(1, 0, 7, GILT, edge(GILT_EDGE, 1.4))), 1, -12),

  ...Object.fromEntries(['Pouch', 'Parcel', 'Gift', 'Pinata', 'Trophy'].map((name) => [`Chest${name}`, at(0, 0, chest(name), 0.86)])),
};

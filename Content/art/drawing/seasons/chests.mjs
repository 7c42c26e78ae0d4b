// The five chests of a season, each more splendid than the last: parts for one skeleton, called chest, hyphen, part.
import { GILT, GILT_EDGE, at, blue, brass, both, darker, disc, down, each, edge, glow, honey, iron, lighter, line, lying, oak, path, plum, polygon, radial, rect, red, star, stud, teal, thin, times } from '../games/kit.mjs';

const gem = (x, y, colour, r = 7) => at(x, y, path(`M0 ${-r}L${r} 0L0 ${r}L${-r} 0Z`, radial([[0, '#ffffff'], [0.4, colour], [1, darker(colour, 0.4)]], 0.65, 0.3, 0.8), edge(GILT_EDGE, 1.5)));
// name: wood, bands, width, how high the lid arches, and what adorns it
const CHESTS = {
  Pouch: { wood: honey, band: iron, w: 96, lid: 22, lock: () => disc(0, 0, 5, iron[1], edge(iron[4], 1.5)) },
  Parcel: { wood: oak, band: brass, w: 104, lid: 30, lock: () => rect(-9, -10, 18, 22, 4, GILT, edge(GILT_EDGE, 1.6)) + disc(0, -2, 3, oak[4]) },
  Gift: { wood: teal, band: brass, w: 112, lid: 36, lock: () => rect(-11, -12, 22, 26, 5, GILT, edge(GILT_EDGE, 1.6)) + disc(0, -3, 3.4, oak[4]), more: (w) => both((x) => stud(x * (w / 2 - 9), 34, 3.4)) },
  Pinata: { wood: plum, band: brass, w: 120, lid: 42, lock: () => rect(-12, -13, 24, 28, 6, GILT, edge(GILT_EDGE, 1.6)) + gem(0, 0, '#5fd0e8', 6), more: (w) => both((x) => gem(x * (w / 2 - 28), 28, '#ff7fa8', 6)) },
  Trophy: { wood: red, band: brass, w: 130, lid: 48, lock: () => at(0, 0, path(star(17, 8, 0.72), GILT, edge(GILT_EDGE, 1.6))) + gem(0, 0, '#ffffff', 7), more: (w) => both((x) => gem(x * (w / 2 - 30), 28, '#5fe0c0', 7)) + rect(-w / 2, 44, w, 9, 4, GILT, edge(GILT_EDGE, 1.4)) },
};
/**
 * Calls draw with the middle of each band, 19 in from the side: for a width of 96 at -29 and 29.
 * Body and lid both use it, so their bands meet.
 */
const bands = (w, draw) => both((x) => draw(x * (w / 2 - 19)));
/**
 * All parts share one origin, the middle of the seam between body and lid: the body reaches down
 * to 52, the lid up to -lid. Each part comes back as width, height, markup and the box that frames
 * it.
 */
function parts({ wood, band, w, lid, lock, more = () => '' }) {
  const h = 52;
  const front = rect(-w / 2, 0, w, h, 7, lying(wood), edge(wood[4], 2.5)) + times(2, (i) => line(`M${-w / 2 + 4} ${(i + 1) * 17}H${w / 2 - 4}`, wood[4], 1.8, 0.55)) + rect(-w / 2 + 3, 2, w - 6, 4, 2, wood[0], thin(0.55)) + bands(w, (x) => rect(x - 7, 0, 14, h, 2, lying(band), edge(darker(band[3], 0.2), 1.2)) + stud(x, 12, 2.4) + stud(x, 40, 2.4)) + more(w);
  // The lid's outline, pushed outwards by grow: flat on top, with a curve over the last 20 or so
  // at each side.
  const arch = (grow) => `M${-w / 2 - grow} 0Q${-w / 2 - grow} ${-lid - grow} ${-w / 2 + 20} ${-lid - grow}H${w / 2 - 20}Q${w / 2 + grow} ${-lid - grow} ${w / 2 + grow} 0Z`;
  // The lock is drawn last and belongs to the lid, so it moves with it and hangs down over the
  // body's front.
  const top = path(arch(2), lying(wood), edge(wood[4], 2.5)) + line(`M${-w / 2 + 14} ${-lid * 0.62}H${w / 2 - 14}`, wood[0], 4, 0.5) + bands(w, (x) => rect(x - 7, -lid - 1, 14, lid + 1, 3, lying(band), edge(darker(band[3], 0.2), 1.2))) + rect(-w / 2 - 4, -7, w + 8, 10, 4, lying(band), edge(darker(band[3], 0.3), 1.5)) + at(0, 2, lock());
  // Nine coins spread evenly between 16 in from either side, at three heights in turn. For a width
  // of 96 they lie 8 apart, from -32 to 32, and overlap, being 16 across.
  const inside = path(`M${-w / 2 + 3} 4Q${-w / 2 + 3} -20 ${-w / 2 + 16} -20H${w / 2 - 16}Q${w / 2 - 3} -20 ${w / 2 - 3} 4Z`, down(wood[4], '#2b1048'), edge(wood[4], 2)) + times(9, (i) => disc(-w / 2 + 16 + (i * (w - 32)) / 8, -4 - (i % 3) * 5, 8, radial([[0, '#fff6c0'], [0.6, '#f6c65a'], [1, '#a8611a']], 0.65, 0.3), edge('#8a5210', 1.2))) + glow(0, -6, w * 0.5, '#fff0a0', 0.8);
  // The lid's box ends 24 below the seam, since the lock hangs there: that of Pinata ends at 2 -
  // 13 + 28 = 17.
  return { body: [w, h, front, [-w / 2 - 6, -6, w + 12, h + 14]], lid: [w, lid, top, [-w / 2 - 10, -lid - 10, w + 20, lid + 34]], inside: [w, 30, inside, [-w / 2 - 4, -44, w + 8, 56]] };
}
// Closed, around 0, 0
export const chest = (name) => {
  // The closed chest spans -lid to 52, so half the difference moves its middle to 0: for Trophy
  // (48 - 52) / 2 = -2. The lid sits 2 lower, as in joints.
  const { body, lid } = parts(CHESTS[name]);
  return at(0, (lid[1] - body[1]) / 2, body[2] + at(0, 2, lid[2]));
};
export const chests = Object.fromEntries(Object.entries(CHESTS).flatMap(([name, look]) => Object.entries(parts(look)).map(([part, [, , body, box]]) => [`${name}-${part}`, { box, body }])));
// Shared: the shadow below, and the light that breaks out.
Object.assign(chests, {
  shadow: { box: [-80, -16, 160, 32], body: `<ellipse rx="72" ry="13" fill="#2b1740" opacity="0.45"/>` },
  light: { box: [-90, -150, 180, 170], body: times(7, (i) => at(0, 0, path('M-7 0L-20-130H20L7 0Z', down([0, '#fff6c0', 0], [0.6, '#ffe890', 0.35], [1, '#fff6c0', 0.9])), 1, -54 + i * 18)) },
});
/**
 * The first row names the columns. A parent may stand below its child, as body does here, so
 * whoever reads the rows must not expect parents first.
 */
export const joints = [['part', 'parent', 'x', 'y'], ['shadow', '', 0, 0], ['inside', 'body', 0, 2], ['light', 'body', 0, 2], ['body', '', 0, 54], ['lid', 'body', 0, 2]];

// The painter's booth: rose wallpaper, a gilt frame on an easel.
import { MIDDLE, awning, backdrop, counter, fair, lantern, poles, wall } from './booth.mjs';
import { GILT, GILT_EDGE, around, at, aura, board, both, corners, down, dropped, each, edge, flourish, honey, lie, lighter, line, material, moulding, oval, picture, plate, radial, rect, shadow, sprite, stand, stud, sunk, thin, times, weave } from './kit.mjs';

const [W, H, Y] = [648, 486, 352]; // the opening, and the height of its middle
const GOLD = ['#fff3bc', '#ffcf5c', '#e59a2b', '#a8611a', '#6a3418'];
/**
 * Each petal's foot lies on the point it is turned about, and the stud hides where they meet. The
 * angles go from the outermost pairs to the upright one, so the middle petal overlaps its
 * neighbours.
 */
const shell = (r) => times(7, (i) => at(0, r * 0.45, oval(0, -r * 0.62, r * 0.19, r * 0.62, GILT, edge(GILT_EDGE, 1.2)), 1, [-72, 72, -48, 48, -24, 24, 0][i])) + stud(0, r * 0.42, r * 0.3, material('#e83d66'));
/**
 * The same curl is drawn twice, and the wider dark one shows as an outline of 1.35 on each side.
 */
const curls = (scale) => at(0, 0, flourish(GILT_EDGE, 7.5) + flourish('#ffdc78', 4.8), scale);
/**
 * The rows are 674 and 512 long, so 53 and 40 studs give nearly the same spacing both ways, about
 * 13. Adjust the counts if the opening changes.
 */
const beads = both((s) => times(53, (_, t) => stud((t - 0.5) * (W + 26), s * (H / 2 + 14), 3.4)) + times(40, (_, t) => stud(s * (W / 2 + 14), (t - 0.5) * (H + 26), 3.4)));
/**
 * Everything is placed from the edges of the opening, which is left for the picture. The corner
 * shells turn by 45 degrees at the top and 135 at the bottom, so each points out along its
 * diagonal.
 */
const frame = sunk(W, H, 0, 5, 0.5) + moulding(W, H, 32, GOLD) + beads + dropped(corners((x, y) => at(x * (W / 2 + 20), y * (H / 2 + 20), shell(27), 1, y < 0 ? x * 45 : x * 135)) + at(0, -H / 2 - 20, curls(1.35) + shell(26))
  + both((s) => at(s * (W / 2 + 18), 0, curls(0.9), 1, s * 90)), 3, 2);

function studio() {
  // The wallpaper motifs run on below 500 and are covered by the blue panelling, which must
  // therefore come after them; the board hides the seam.
  const paper = rect(130, 0, 1106, 640, 0, '#b0567c') + times(14, (i) => rect(137 + i * 84, 0, 42, 640, 0, '#ffb0b0', thin(0.16)) + times(9, (j) => at(200 + i * 84, 40 + j * 72 + (i % 2) * 36, around(4, oval(0, -7, 3.6, 7, '#ffd0b0', thin(0.32))))))
    + rect(130, 500, 1106, 140, 0, '#4a6a9c') + times(10, (i) => rect(142 + i * 110, 526, 94, 80, 4, down('#34487c', '#5478ac'), edge('#8cb0dc', 2, 0.6))) + board(130, 494, 1106, 16, material('#6890c4'));
  // Cord, nail and picture are all drawn about the canvas's middle, so a turn tilts them as one.
  // The picture takes 0.9 of the shorter side: 75.6 for a canvas of 84 by 104.
  const painting = (x, y, w, h, code, colour, turn) => at(x, y, line(`M${-w / 3} ${-h / 2}L0 ${-h / 2 - 30}L${w / 3} ${-h / 2}`, '#5b3036', 1.6) + stud(0, -h / 2 - 30, 3.5) + shadow(w + 20, h + 20, 3, 7, 5) + plate(w, h, 0, radial([lighter(colour, 0.6), colour])) + picture(code, 0, 0, Math.min(w, h) * 0.9) + sunk(w, h, 0, 4) + moulding(w, h, 11, GOLD), 1, turn);
  // The shadow is 64 larger than the opening, twice the 32 of the frame's moulding, so it fits the
  // frame, which is a sprite of its own. The legs turn against their side and so lean together at
  // the top.
  const easel = dropped(rect(MIDDLE - 20, 40, 40, 100, 6, honey[2]) + both((s) => at(MIDDLE + s * 250, 380, board(-17, -320, 34, 620, honey, 8), 1, -s * 5)), 8, 6) + at(MIDDLE, Y, shadow(W + 64, H + 64, 6, 14, 13, 0.75) + plate(W, H, 0, '#6a4a48') + weave(-W / 2, -H / 2, W, H, 0.1, 4)) + dropped(board(MIDDLE - 384, 624, 768, 20, honey, 6));
  const daubs = each([[130, 664, '#3fa0f0'], [236, 634, '#ffd22e'], [1128, 636, '#f0508a'], [1244, 664, '#58c84a']], ([x, y, colour]) => oval(x, y, 17, 5, colour) + oval(x + 24, y + 3, 4, 1.8, colour) + oval(x + 4, y - 1.5, 6, 1.2, '#fff', thin(0.6)));
  return backdrop(fair() + wall(553, 640, paper) + painting(232, 262, 84, 104, '1f33b', '#58a0e0', -3) + painting(228, 420, 92, 72, '26f5', '#ffb070', 2) + painting(1136, 268, 92, 76, '1f3f0', '#70c8d0', 3) + painting(1138, 420, 76, 96, '1f99c', '#ffd870', -2)
    + counter(553, 612, honey, '#3c78c8') + daubs + easel + poles(553, 640, '#3c88dc') + stand('1f3a8', 214, 650, 112) + stand('1f3fa', 1166, 648, 112) + lie('1f58c-fe0f', 1096, 634, 66, 40) + awning(553, ['#3c88dc', '#fff0d4'], 'tab'),
  lantern(196, 116, 28, '#ffb040', { from: 61 }) + lantern(1168, 120, 28, '#ffb040', { from: 61 }) + lantern(56, 150, 24, '#ff7a86'));
}

/**
 * The 104-wide pieces hold a 64 square with 20 around it for glow or shadow. Their slice reaches
 * past that margin and the rounded corners, so it has to grow with either.
 */
export const sprites = {
  backdrop: studio(),
  frame: sprite(W, H, 66, frame),
  'piece-frame': { ...sprite(64, 64, 0, plate(62.5, 62.5, 3, 'none', edge('#3a1c28', 2.5)) + line('M-28-28H28V28', '#fff3d8', 2, 0.7) + line('M-28-28V28H28', '#3a1c28', 2.4, 0.45)), slice: 12 },
  'piece-selection': { ...sprite(104, 104, 0, aura(64, 64, 5, '#ffd040', 8) + plate(66, 66, 5, 'none', edge('#fff0a0', 4))), slice: 36 },
  'piece-shadow': { ...sprite(104, 104, 0, shadow(64, 64, 4, 0, 7, 0.75)), slice: 40 },
};

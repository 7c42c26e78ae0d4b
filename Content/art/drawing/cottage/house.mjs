// Lark Cottage like a doll's house, and the cart that brings what was ordered.
import { SHADE, at, board, brass, cream, disc, down, dropped, each, edge, footShadow, glow, honey, line, lit, material, oak, path, picture, polygon, rect, sprite, stand, stud, thin, times, walnut } from '../games/kit.mjs';
import { door } from './tastes.mjs';

export const [ROOM_W, ROOM_H] = [276, 166];
const ROOF = material('#c8604e');
const row = (y, half, i) => times(Math.ceil((2 * half) / 36), (k) => rect(-half + k * 36 + (i % 2 ? -18 : 0), y, 35, 30, 9, lit(ROOF[0], ROOF[1], ROOF[2], ROOF[3]), edge(ROOF[4], 1)));
function cottage() {
  const roof = dropped(at(0, 0, times(6, (i) => { const y = -192 - i * 24; return row(y, 340 - i * 46, i); })), 8, 6, 0.5);
  const chimney = rect(150, -390, 56, 130, 3, lit('#e8a07a', '#b3674b')) + times(4, (i) => line(`M150 ${-368 + i * 24}H206`, '#7a3f40', 2, 0.5)) + board(142, -398, 72, 16, oak) + each([[186, -424, 18], [204, -452, 24], [232, -482, 30]], ([x, y, r]) => disc(x, y, r, '#fff6ea', thin(0.5)));
  const frame = rect(-312, -176, 624, 386, 6, lit(cream[0], cream[1], cream[2]), edge(cream[4], 2)) + each([[-1, 0], [1, 0], [-1, 1], [1, 1]], ([s, r]) => rect(s * 148 - ROOM_W / 2 - 4, -164 + r * 190, ROOM_W + 8, ROOM_H + 8, 4, '#2a1836'));
  const beams = board(-322, 10, 644, 14, oak, 4) + board(-10, -176, 20, 386, oak, 4) + each([-320, 302], (x) => board(x, -180, 18, 392, oak, 4)) + board(-330, -186, 660, 16, oak, 5);
  const garden = path('M-404 222Q-300 192 0 200T404 222Q440 262 340 260Q0 272-340 260Q-440 262-404 222Z', down('#8cc05c', '#4c8a4c')) + each([[-372, 214, '1f33b', 74], [-338, 226, '1f337', 44], [352, 222, '1f33b', 66], [386, 230, '1f337', 48], [326, 232, '1f344', 34]], ([x, y, code, size]) => stand(code, x, y, size)) + times(18, (i) => disc(-300 + i * 36, 226 + (i % 4) * 6, 3.4, ['#ff9ad0', '#ffd24a', '#fff6e0'][i % 3]));
  return footShadow(0, 222, 390, 30) + chimney + garden + frame + beams + roof + at(0, -262, disc(0, 0, 27, '#ffe9a8', edge(oak[3], 9)) + line('M0-26V26M-26 0H26', oak[3], 4) + glow(0, 0, 70, '#ffc860', 0.6));
}
const sheet = rect(-ROOM_W / 2, -ROOM_H / 2, ROOM_W, ROOM_H, 3, lit([0, '#eee4f2', 0.97], [0.5, '#b8a6cc', 0.96], [1, '#6c5488', 0.98])) + times(9, (i) => { const x = -ROOM_W / 2 + 12 + i * 31; return path(`M${x} ${-ROOM_H / 2}Q${x + 13} 0 ${x - 4} ${ROOM_H / 2}H${x + 12}Q${x + 20} 0 ${x + 10} ${-ROOM_H / 2}Z`, '#4a3468', thin(0.22)); })
  + times(9, (i) => disc(-ROOM_W / 2 + 16 + i * 31, -ROOM_H / 2 + 6, 4, brass[1], edge(brass[4], 1)));
const closed = rect(-ROOM_W / 2, -ROOM_H / 2, ROOM_W, ROOM_H, 3, down('#5c3f66', '#32203f')) + at(0, ROOM_H / 2, rect(-52, -142, 104, 142, 5, oak[4]) + door(-46, -136, 92, 134, honey, 34) + each([-104, -60], (y) => at(0, y, board(-64, -9, 128, 18, walnut, 3) + stud(-54, 0, 3.5) + stud(54, 0, 3.5), 1, y === -60 ? 7 : -6)));
export const house = { house: sprite(840, 760, 0, at(0, 96, cottage())), sheet: sprite(ROOM_W, ROOM_H, 2, sheet), closed: sprite(ROOM_W, ROOM_H, 2, closed) };

const wheel = disc(0, 0, 46, 'none', edge(walnut[4], 17)) + disc(0, 0, 46, 'none', edge(honey[2], 12)) + times(8, (i) => at(0, 0, rect(-4, -42, 8, 42, 2, honey[1], edge(honey[3], 1)), 1, i * 45)) + disc(0, 0, 12, lit(brass[0], brass[2]), edge(brass[4], 2));
const parcel = (x, y, w, h, colour, ribbon) => at(x, y, board(-w / 2, -h, w, h, material(colour), 5) + rect(-6, -h, 12, h, 0, ribbon) + each([-1, 1], (s) => path(`M0 ${-h}Q${s * 26} ${-h - 26} ${s * 28} ${-h - 4}Z`, ribbon, edge(SHADE, 1, 0.4))));
const load = parcel(-84, -70, 92, 92, '#6fa79d', '#ffe6a0') + parcel(58, -70, 116, 74, '#d9594c', '#fff0d0') + parcel(-10, -70, 74, 118, '#8a68c0', '#ffd878') + picture('1fa91', 70, -182, 92) + picture('1fab4', -88, -196, 78);
const body = load + path(polygon([[-150, -86], [140, -86], [122, 2], [-132, 2]], 8), lit(honey[0], honey[1], honey[3]), edge(honey[4], 2)) + each([-62, -34], (y) => line(`M${-146 - y / 10} ${y}H${136 + y / 10}`, honey[3], 2.5)) + board(-156, -94, 304, 16, oak, 6) + line('M130-18H250', oak[3], 13) + line('M130-20H250', oak[1], 7);
// Each part is drawn around its joint, which is its anchor.
export const cart = {
  parts: [['shadow', '', 0, 0], ['ox', '', 258, 0], ['body', '', -50, 72], ['left', '', -130, 46], ['right', '', 30, 46]],
  sprites: { shadow: [-280, -40, 640, 80, footShadow(-50, 0, 200, 22) + footShadow(262, 0, 90, 16)], ox: [-120, -200, 240, 210, at(0, -92, picture('1f402', 0, 0, 200), '-1 1')], body: [-180, -260, 450, 280, body], left: [-60, -60, 120, 120, wheel], right: [-60, -60, 120, 120, wheel] },
};

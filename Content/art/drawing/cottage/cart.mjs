// The cart that brings what was ordered for the cottage.
import { SHADE, at, board, brass, disc, each, edge, footShadow, honey, line, lit, material, oak, path, picture, polygon, rect, times, walnut } from '../games/kit.mjs';

/**
 * The walnut ring is 17 wide on radius 46, so it ends at 54.5, inside the 60 that the wheel boxes
 * allow. Eight spokes at 45 degrees close the circle; they reach out to 42, just over the honey
 * ring's inner edge at 40, and the hub comes last to cover where they meet.
 */
const wheel = disc(0, 0, 46, 'none', edge(walnut[4], 17)) + disc(0, 0, 46, 'none', edge(honey[2], 12)) + times(8, (i) => at(0, 0, rect(-4, -42, 8, 42, 2, honey[1], edge(honey[3], 1)), 1, i * 45)) + disc(0, 0, 12, lit(brass[0], brass[2]), edge(brass[4], 2));
const parcel = (x, y, w, h, colour, ribbon) => at(x, y, board(-w / 2, -h, w, h, material(colour), 5) + rect(-6, -h, 12, h, 0, ribbon) + each([-1, 1], (s) => path(`M0 ${-h}Q${s * 26} ${-h - 26} ${s * 28} ${-h - 4}Z`, ribbon, edge(SHADE, 1, 0.4))));
const load = parcel(-84, -70, 92, 92, '#6fa79d', '#ffe6a0') + parcel(58, -70, 116, 74, '#d9594c', '#fff0d0') + parcel(-10, -70, 74, 118, '#8a68c0', '#ffd878') + picture('1fa91', 70, -182, 92) + picture('1fab4', -88, -196, 78);
/**
 * The load is painted first, so that the cart's side and top board hide the parcels' feet: these
 * stand at -70, while the side begins at -86 and the board at -94.
 */
const body = load + path(polygon([[-150, -86], [140, -86], [122, 2], [-132, 2]], 8), lit(honey[0], honey[1], honey[3]), edge(honey[4], 2)) + each([-62, -34], (y) => line(`M${-146 - y / 10} ${y}H${136 + y / 10}`, honey[3], 2.5)) + board(-156, -94, 304, 16, oak, 6) + line('M130-18H250', oak[3], 13) + line('M130-20H250', oak[1], 7);
// Each part is drawn around its joint, which is its anchor.
export const cart = {
  parts: [['shadow', '', 0, 0], ['ox', '', 258, 0], ['body', '', -50, 72], ['left', '', -130, 46], ['right', '', 30, 46]],
  sprites: { shadow: [-280, -40, 640, 80, footShadow(-50, 0, 200, 22) + footShadow(262, 0, 90, 16)], ox: [-120, -200, 240, 210, at(0, -92, picture('1f402', 0, 0, 200), '-1 1')], body: [-180, -260, 450, 280, body], left: [-60, -60, 120, 120, wheel], right: [-60, -60, 120, 120, wheel] },
};

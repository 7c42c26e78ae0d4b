// Building kit of the town: boxes, roofs, towers, windows and doors as SVG text, lit by the sun at the upper right.
// Inside a building x runs right-down, y left-down and z up: screen = (X + x - y, Y + (x + y) / 2 - z).
import { linear, mix, motif, multiply, pair, path, points, radial, random, round } from '../paint.mjs';

// Every colour passes the tone of the face it lies on.
export const tone = {
  // multiply scales red, green and blue separately, and mix then pulls the result towards one
  // colour. In the shade green drops most, to 0.735, so that shaded walls turn purple rather than
  // grey.
  sun: (c) => mix(multiply(c, [1.04, 1.0, 0.93]), '#FFE6A6', 0.14),
  shade: (c) => multiply(c, [0.86, 0.735, 0.83]),
  roofSun: (c) => mix(c, '#FFE0A0', 0.16),
  roofShade: (c) => mix(multiply(c, [0.94, 0.86, 0.96]), '#C9A0E0', 0.1),
  top: (c) => mix(c, '#FFF4D2', 0.34),
};

// A picture that stands on (x, y); foot: where its lowest line lies in its height
export const picture = (code, x, y, size, { mirrored, foot = 0.97, tint } = {}) =>
  `<g transform="translate(${round(x)} ${round(y)})${mirrored ? ' scale(-1 1)' : ''}">${motif(code, -size / 2, -size * foot, size, size, { tint })}</g>`;

// A point z high throws its shadow on the ground this far away, for each unit of height.
const SHADOW = [-0.62, 0.1];
/**
 * Convex hull by the monotone chain method: the points are sorted by x, then y, and one pass
 * builds one side, a pass in reverse the other. The sort works on a copy, so the caller's list
 * keeps its order.
 */
function hull(list) {
  const sorted = [...list].sort((a, b) => a[0] - b[0] || a[1] - b[1]);
  const turn = (o, a, b) => (a[0] - o[0]) * (b[1] - o[1]) - (a[1] - o[1]) * (b[0] - o[0]);
  const half = (side) => {
    const out = [];
    for (const p of side) {
      // Removes each point that would make a straight or inward corner, which also removes
      // duplicates and points along a side.
      while (out.length > 1 && turn(out.at(-2), out.at(-1), p) <= 0) out.pop();
      out.push(p);
    }
    // The last point of this side is the first of the other, so without this both ends would
    // appear twice.
    out.pop();
    return out;
  };
  return [...half(sorted), ...half(sorted.reverse())];
}
/**
 * Sixteen points of a circle on the ground, each with height z. at() stretches such a circle by
 * the root of 2 across the screen, so r is divided by 1.414; it then comes out r to each side and
 * r / 2 up and down, matching the arcs in drum and dome.
 */
const circle = (x, y, r, z) =>
  Array.from({ length: 16 }, (_, i) => [x + (r / 1.414) * Math.cos((i / 16) * 6.283), y + (r / 1.414) * Math.sin((i / 16) * 6.283), z]);
// From 0 at the eave to 1 at the ridge: how high a roof has risen; the larger the bend, the more bell-shaped
const rise = (s, bend) => s * (1 - bend) + s * s * bend;
const INK = '#4B2C7A';

/**
 * Collects a building as SVG text. parts is in drawing order and later parts cover earlier ones,
 * so callers have to add from back to front and from the bottom up. Shadows and footprints are
 * kept in lists of their own, because they belong on the ground beneath all parts. The drawing
 * methods return the building, so that calls can be chained.
 */
export class Building {
  constructor(x, y, seed = 1) {
    this.x = x;
    this.y = y;
    this.parts = [];
    this.shadows = []; // outlines of the cast shadow, on the ground
    this.feet = []; // footprints, for the contact shadow
    // One sequence for the whole building, shared with its walls: an extra random detail early on
    // changes the tiles, bricks and snow that follow. Buildings made without a seed share the same
    // sequence.
    this.random = random(seed * 7919 + 13);
  }
  at(x, y, z = 0) {
    // For example, x 30, y 10, z 5 lands 20 to the right and 15 below the building's own point.
    return [this.x + x - y, this.y + (x + y) / 2 - z];
  }
  add(text) {
    this.parts.push(text);
    return this;
  }
  /**
   * Heights count from the ground, not from the foot of the part. Only the convex outline is kept,
   * so hollows are filled. It returns nothing and cannot be chained.
   */
  castShadow(corners) {
    this.shadows.push(
      hull(
        corners.map(([x, y, z]) => {
          // Without z, at gives the spot on the ground below the corner, which is then shifted by
          // its height: z = 100 moves it 62 to the left and 10 down.
          const [gx, gy] = this.at(x, y);
          return [gx + SHADOW[0] * z, gy + SHADOW[1] * z];
        }),
      ),
    );
  }
  // Stroked in its own fill with round joins: that makes the toy edge.
  polygon(list, fill, width = 2) {
    return this.add(`<polygon points="${points(list)}" fill="${fill}" stroke="${fill}" stroke-width="${width}" stroke-linejoin="round"/>`);
  }
  line(list, colour, width, opacity = 1, cap = 'round') {
    return this.add(
      `<path d="${path(list)}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="${cap}" stroke-linejoin="round"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`,
    );
  }

  // A body with two visible walls; x, y is the middle of its base
  box(x, y, z, w, d, h, colour, { left = colour, right = colour, topColour = colour, shadow = true, edge = 0.55 } = {}) {
    const a = w / 2;
    const b = d / 2;
    // Both walls list their corners as lower left, lower right, upper right, upper left on the
    // screen. The gradients below pick corners by index and depend on that order.
    const wallL = [this.at(x - a, y + b, z), this.at(x + a, y + b, z), this.at(x + a, y + b, z + h), this.at(x - a, y + b, z + h)];
    const wallR = [this.at(x + a, y + b, z), this.at(x + a, y - b, z), this.at(x + a, y - b, z + h), this.at(x + a, y + b, z + h)];
    const top = [this.at(x - a, y + b, z + h), this.at(x + a, y + b, z + h), this.at(x + a, y - b, z + h), this.at(x - a, y - b, z + h)];
    const shade = tone.shade(left);
    const sun = tone.sun(right);
    const lid = tone.top(topColour);
    this.polygon(wallL, linear(wallL[0][0], wallL[3][1], wallL[1][0] - h * 0.25, wallL[1][1], [[0, tone.shade(mix(colour, '#FFFFFF', 0.1))], [0.55, shade], [1, multiply(shade, [0.88, 0.82, 0.95])]]));
    this.polygon(wallR, linear(wallR[1][0], wallR[2][1], wallR[0][0] + h * 0.2, wallR[0][1], [[0, tone.sun(mix(colour, '#FFFFFF', 0.18))], [0.6, sun], [1, mix(sun, '#E9906A', 0.16)]]));
    this.polygon(top, linear(top[0][0], top[0][1], top[2][0], top[2][1], [[0, lid], [1, mix(lid, '#FFFFFF', 0.25)]]));
    // The lower ring is at height 0, not at z, so the shadow of a raised box still starts beneath
    // it.
    if (shadow) this.castShadow([0, z + h].flatMap((high) => [[x - a, y - b, high], [x + a, y - b, high], [x + a, y + b, high], [x - a, y + b, high]]));
    // Only a box that stands on the ground leaves a footprint, 5 wider on each side.
    if (z === 0) this.feet.push([this.at(x - a - 5, y - b - 5), this.at(x + a + 5, y - b - 5), this.at(x + a + 5, y + b + 5), this.at(x - a - 5, y + b + 5)]);
    // A pale line on the edge where the two walls meet. It stops 2 short at both ends so that its
    // round caps stay on the edge.
    return this.line([this.at(x + a, y + b, z + 2), this.at(x + a, y + b, z + h - 2)], '#FFF6DC', 2.2, edge);
  }
  // Draws flat on the wall of a box: side L or R, u to the right, v upwards from its lower left corner
  wall(side, x, y, z, w, d, drawOn) {
    // The origin is the lower left corner of the wall as seen on the screen, which is a different
    // corner of the box for each side.
    const [ox, oy] = side === 'L' ? this.at(x - w / 2, y + d / 2, z) : this.at(x + w / 2, y + d / 2, z);
    const wall = new Wall(side, side === 'L' ? w : d, this.random);
    drawOn(wall);
    // The matrix slants the flat drawing without narrowing it: 40 to the right goes 20 down on
    // side L and 20 up on side R, while uprights stay upright. What drawOn returns is ignored;
    // only what it added to the wall counts.
    return this.add(`<g transform="matrix(1 ${side === 'L' ? 0.5 : -0.5} 0 1 ${round(ox)} ${round(oy)})">${wall.parts.join('')}</g>`);
  }

  // Rows of rounded tiles over a surface: at(a, s), a across from 0 to 1, s from 0 at the eave to 1 at the ridge
  tiles(at, { rows, count, taper = 0, fill, line, curved = false }) {
    // How far the rounded ends hang below their row, as a share of the slope. Rows are drawn from
    // the eave upwards, so the ends of each row lie over the top of the row beneath.
    const depth = 0.42 / rows;
    for (let row = 0; row < rows; row++) {
      const low = row / rows;
      // Each row reaches a quarter of a row too far up, and the next one covers that: with 10
      // rows, row 3 runs from 0.3 to 0.425 and row 4 starts at 0.4. Without it gaps would show
      // between the scallops.
      const high = Math.min(1, (row + 1.25) / rows);
      // Fewer tiles as the roof narrows, so that they keep about the same width: count 20 and
      // taper 0.8 give 12 halfway up. There are never fewer than 2.
      const n = Math.max(2, Math.round(count * (1 - taper * low)));
      const edges = [0];
      for (let j = 0; j <= n; j++) {
        // Odd rows shift by half a tile. Only values strictly between 0 and 1 are kept, since both
        // ends are added separately and must not appear twice.
        const a = (j + (row % 2 ? 0.5 : 0)) / n;
        if (a > 0 && a < 1) edges.push(a);
      }
      edges.push(1);
      const scallop = (j) => `Q${pair(at((edges[j - 1] + edges[j]) / 2, low - depth * 1.4))} ${pair(at(edges[j], low))}`;
      let outline = 'M' + pair(at(0, low));
      for (let j = 1; j < edges.length; j++) outline += scallop(j);
      // The upper edge of a flat slope is straight and needs two points; on a cone it has to
      // follow the curve in ten steps.
      const steps = curved ? 10 : 1;
      for (let j = steps; j >= 0; j--) outline += 'L' + pair(at(j / steps, high));
      this.add(`<path d="${outline}Z" fill="${fill(low)}" stroke="${line}" stroke-width="1" stroke-linejoin="round"/>`);
      // a few tiles are a little lighter or darker
      const upper = Math.min(1, (row + 0.8) / rows);
      for (let j = 1; j < edges.length; j++)
        if (this.random() < 0.06) {
          const colour = this.random() < 0.6 ? '#FFFFFF' : '#3A1E5C';
          this.add(`<path d="M${pair(at(edges[j - 1], low))}${scallop(j)}L${pair(at(edges[j], upper))}L${pair(at(edges[j - 1], upper))}Z" fill="${colour}" opacity="0.08"/>`);
        }
    }
    return this;
  }
  // Thick snow that has slid down a roof by some rows and left the lowest tiles bare; at as for tiles
  snow(at, colour) {
    // Seven heights for the lower edge of the snow, from 0.14 to 0.27 for the even ones and 0.07
    // more for the odd ones, which makes the edge wavy.
    const low = Array.from({ length: 7 }, (_, i) => 0.14 + 0.13 * this.random() + (i % 2 ? 0.07 : 0));
    const ends = low.map((s, i) => at(i / (low.length - 1), s));
    let edge = `M${pair(at(0, 1))}L${pair(ends[0])}`;
    // The control point lies 0.12 below the lower of its two neighbours, so the snow sags between
    // them: 0.2 and 0.3 give 0.08.
    for (let i = 1; i < ends.length; i++) edge += `Q${pair(at((i - 0.5) / (low.length - 1), Math.min(low[i - 1], low[i]) - 0.12))} ${pair(ends[i])}`;
    edge += `L${pair(at(1, 1))}Z`;
    const [ridge, foot] = [at(0.5, 1), at(0.5, 0.1)];
    // Three copies of one outline give the thickness: a shadow 7 lower, a bluish underside 3
    // lower, and the snow itself on top.
    this.add(`<path d="${edge}" fill="${INK}" opacity="0.3" transform="translate(-1 7)"/><path d="${edge}" fill="${multiply(colour, [0.74, 0.79, 0.96])}" stroke="${multiply(colour, [0.74, 0.79, 0.96])}" stroke-width="3" stroke-linejoin="round" transform="translate(0 3)"/>`);
    return this.add(`<path d="${edge}" fill="${linear(...ridge, ...foot, [[0, colour], [0.6, multiply(colour, [0.95, 0.96, 1])], [1, colour]])}" stroke="${colour}" stroke-width="2" stroke-linejoin="round"/>`);
  }
  // Gable roof. axis x: the ridge runs right-down, its gable shows on the sunny side; axis y: left-down, on the shade side.
  gable(x, y, z, w, d, height, colour, { axis = 'x', over = 9, bend = 0.4, trim = '#FFF1D6', wall, verge = 6, gableArt, snow } = {}) {
    const alongX = axis === 'x';
    // Both are half measures: length along the ridge, half from the ridge out to the wall.
    const length = (alongX ? w : d) / 2;
    const half = (alongX ? d : w) / 2;
    const out = (s) => (1 - s) * (half + over);
    // The eave hangs 0.55 * over below z, and the rise is longer by as much, so the ridge is
    // exactly at z + height whatever the overhang.
    const up = (s) => z - over * 0.55 + (height + over * 0.55) * rise(s, bend);
    // Maps along, across and height to the screen for either axis, so that all below is written
    // once.
    const at = (along, across, high) => (alongX ? this.at(x + along, y + across, high) : this.at(x + across, y + along, high));
    const from = -length - over * 0.7;
    const to = length + over * 0.7;
    // The visible gable and the visible slope face different ways: with axis x the gable is in the
    // sun and the slope in the shade, with axis y the reverse.
    const wallTone = alongX ? tone.sun : tone.shade;
    const roofTone = alongX ? tone.roofShade : tone.roofSun;
    // Eleven values of s between start and the ridge, upwards if low is set and downwards
    // otherwise, so that an outline can climb one side and descend the other.
    const steps = (start, low) => Array.from({ length: 11 }, (_, i) => start + ((1 - start) * (low ? i : 10 - i)) / 10);
    // Without wall the gable end stays open and gableArt is not drawn either.
    if (wall) {
      // The s at which the roof passes over the wall: half 36 and over 9 give 0.2, and out(0.2) is
      // 36 again.
      const start = over / (half + over);
      // Starts 2 below z to overlap the body beneath, and stays 1 under the roof line, so that
      // neither seam shows.
      const outline = [[half, z - 2], ...steps(start, true).map((s) => [out(s), up(s) - 1]), ...steps(start, false).map((s) => [-out(s), up(s) - 1]), [-half, z - 2]];
      const top = at(length, 0, z + height);
      const foot = at(length, 0, z);
      this.polygon(
        outline.map(([across, high]) => at(length, across, high)),
        linear(...top, ...foot, [[0, wallTone(multiply(wall, [0.8, 0.74, 0.86]))], [0.45, wallTone(multiply(wall, [0.95, 0.92, 0.97]))], [1, wallTone(mix(wall, '#FFFFFF', 0.08))]]),
        1,
      );
      // Drawn on the plane of the gable with v counted from z, the foot of the gable, not from the
      // ground.
      if (gableArt) this.wall(alongX ? 'R' : 'L', x, y, z, w, d, gableArt);
      // shadow under the verge
      const under = (side, low) => steps(start * 0.6, low).map((s) => at(length, side * out(s) * 0.97, up(s) - verge - 3));
      this.line([...under(1, true), ...under(-1, false)], INK, 8, 0.2, 'butt');
    }
    // Only the slope towards the viewer is drawn. With axis y a larger y lies further left, so the
    // ends are swapped and a runs from left to right in both cases.
    const surface = (a, s) => (alongX ? at(from + (to - from) * a, out(s), up(s)) : at(to + (from - to) * a, out(s), up(s)));
    const [e0, e1] = [surface(0, 0), surface(1, 0)];
    // First the shadow of the eave on the wall, then the dark edge of the roof; the tiles come
    // afterwards and overlap both.
    this.line([[e0[0] + 4, e0[1] + verge], [e1[0] - 4, e1[1] + verge]], INK, 9, 0.22, 'butt');
    this.line([[e0[0], e0[1] + 2], [e1[0], e1[1] + 2]], roofTone(multiply(colour, [0.62, 0.55, 0.74])), verge);
    const base = roofTone(colour);
    // A row for about every 11 units of slope, at least 4, and a tile for every 13 along the eave.
    // half + over 45 and height 30 make a slope of 54, so 5 rows.
    this.tiles(surface, {
      rows: Math.max(4, Math.round(Math.hypot(half + over, height) / 11)),
      count: Math.round((to - from) / 13),
      fill: (s) => mix(multiply(base, [0.94, 0.88, 0.97]), mix(base, '#FFE3B0', 0.3), Math.pow(s, 1.2)),
      line: multiply(base, [0.74, 0.66, 0.82]),
    });
    // Snow goes over the tiles but under verge and ridge, whose strokes cover its edges.
    if (snow) this.snow(surface, snow);
    // verge and ridge in thick round strokes; the far half of the verge ends at the wall
    const edge = [];
    for (let i = 0; i <= 12; i++) edge.push(at(to, out(i / 12), up(i / 12)));
    // Where the far half of the verge stops, a little below the wall line: with half 36 and over 9
    // that is 0.16. Further down it would stick out behind the wall.
    const end = (over * 0.8) / (half + over);
    for (let i = 12; i >= 0; i--) {
      const s = end + ((1 - end) * i) / 12;
      edge.push(at(to, -out(s), up(s)));
    }
    // Wide and dark first, then narrower, lighter and slightly up and to the left, which makes the
    // board look rounded.
    this.line(edge, multiply(wallTone(trim), [0.84, 0.74, 0.8]), verge + 2);
    this.line(edge.map((p) => [p[0] - 0.6, p[1] - 1.2]), wallTone(trim), verge - 0.5);
    const ridge = [at(from, 0, up(1)), at(to, 0, up(1))];
    // Under snow the ridge is 5 thicker and takes the colour of the snow, so that it joins the
    // sheet on the slope.
    this.line(ridge, snow ? multiply(snow, [0.9, 0.92, 1]) : roofTone(multiply(colour, [0.84, 0.76, 0.88])), verge + (snow ? 6 : 1));
    this.line(ridge.map((p) => [p[0], p[1] - (snow ? 2.4 : 1.6)]), snow ?? mix(tone.roofSun(colour), '#FFFFFF', 0.34), snow ? verge + 1 : 2.4, 0.9);
    // The ends of the ridge and the four corners of the eave, 5 outside the walls. The shadow of
    // the body comes from the box below.
    this.castShadow([
      ...[-length, length].map((l) => (alongX ? [x + l, y, z + height] : [x, y + l, z + height])),
      ...[[-1, -1], [1, -1], [1, 1], [-1, 1]].map(([i, j]) => [x + i * (w / 2 + 5), y + j * (d / 2 + 5), z]),
    ]);
    return this;
  }
  // Hip roof or spire: four slopes to a ridge [along x, along y], or to a point
  hip(x, y, z, w, d, height, colour, { over = 8, bend = 0.45, ridge = [0, 0], rows } = {}) {
    // Half lengths of the ridge. [0, 0] lets all slopes end in one point, the tip of a spire.
    const [rw, rd] = [ridge[0] / 2, ridge[1] / 2];
    const up = (s) => z - over * 0.45 + (height + over * 0.45) * rise(s, bend);
    // Half the width at s, from wall plus overhang at the eave down to half the ridge at the top;
    // halfY does the same for the depth.
    const halfX = (s) => (w / 2 + over) * (1 - s) + rw * s;
    const halfY = (s) => (d / 2 + over) * (1 - s) + rd * s;
    // Only the two slopes towards the viewer are made. left(1, s) and right(0, s) are the same
    // point, the front corner, so the slopes meet without a gap.
    const left = (a, s) => this.at(x - halfX(s) + 2 * halfX(s) * a, y + halfY(s), up(s));
    const right = (a, s) => this.at(x + halfX(s), y + halfY(s) - 2 * halfY(s) * a, up(s));
    const count = rows ?? Math.max(4, Math.round(Math.hypot(d / 2, height) / 11));
    this.line([[left(0, 0)[0] + 4, left(0, 0)[1] + 6], [left(1, 0)[0], left(1, 0)[1] + 6], [right(1, 0)[0] - 4, right(1, 0)[1] + 6]], INK, 9, 0.22, 'butt');
    const eave = (side) => [side(0, 0), side(1, 0)].map((p) => [p[0], p[1] + 2]);
    this.line(eave(left), tone.roofShade(multiply(colour, [0.62, 0.55, 0.74])), 6);
    this.line(eave(right), tone.roofSun(multiply(colour, [0.7, 0.58, 0.7])), 6);
    const shade = tone.roofShade(colour);
    const sun = tone.roofSun(colour);
    // taper is the share of the eave's width that is lost on the way up: 1 for a point, 0 if the
    // ridge were as long as the eave.
    this.tiles(left, { taper: 1 - (rw * 2) / (w + 2 * over), rows: count, count: Math.round(w / 13) + 1, fill: (s) => mix(multiply(shade, [0.92, 0.86, 0.97]), mix(shade, '#FFE3B0', 0.2), s), line: multiply(shade, [0.74, 0.66, 0.82]) });
    this.tiles(right, { taper: 1 - (rd * 2) / (d + 2 * over), rows: count, count: Math.round(d / 13) + 1, fill: (s) => mix(multiply(sun, [0.97, 0.93, 0.94]), mix(sun, '#FFF0C8', 0.34), s), line: multiply(sun, [0.8, 0.68, 0.74]) });
    // The front corner from eave to top, drawn after both slopes to cover the ragged ends of their
    // tiles.
    const corner = Array.from({ length: 13 }, (_, i) => left(1, i / 12));
    this.line(corner, multiply(sun, [0.9, 0.82, 0.9]), 5);
    this.line(corner.map((p) => [p[0] + 0.6, p[1] - 0.6]), mix(sun, '#FFFFFF', 0.28), 2, 0.7);
    // The comparisons bind before !==, so a ridge is drawn if exactly one of its lengths is above
    // 0, or if rw is above 20. A spire with [0, 0] gets none.
    if (rw > 0 !== rd > 0 || rw > 20) {
      this.line([this.at(x - rw, y - rd, up(1)), this.at(x + rw, y + rd, up(1))], multiply(sun, [0.9, 0.8, 0.88]), 6);
      this.line([this.at(x - rw, y - rd, up(1) + 1.5), this.at(x + rw, y + rd, up(1) + 1.5)], mix(sun, '#FFFFFF', 0.38), 2.4, 0.9);
    }
    this.castShadow([[x - rw, y - rd, z + height], [x + rw, y + rd, z + height], ...[[-1, -1], [1, -1], [1, 1], [-1, 1]].map(([i, j]) => [x + (i * w) / 2, y + (j * d) / 2, z])]);
    return this;
  }

  // ---- round bodies: r is the radius on the screen, as an ellipse r × r / 2 ----
  drum(x, y, z, r, h, colour, { topRadius = r, top = true, shadow = true } = {}) {
    // The middle of the base on the screen. From here on the drum is drawn in screen units, and
    // its height is simply subtracted from y.
    const [cx, cy] = this.at(x, y, z);
    const high = cy - h;
    const shade = tone.shade(colour);
    const sun = tone.sun(colour);
    // The gradient runs straight across, dark at the left and brightest at 0.74, which makes the
    // flat shape look round with light from the right.
    const across = linear(cx - r, 0, cx + r, 0, [[0, multiply(shade, [0.82, 0.78, 0.95])], [0.1, shade], [0.45, mix(shade, sun, 0.55)], [0.74, tone.sun(mix(colour, '#FFFFFF', 0.16))], [0.92, sun], [1, mix(sun, '#C98AD0', 0.35)]]);
    // The path follows the front of the lower ellipse, goes up to topRadius and returns along the
    // front of the upper one. The lid is a separate ellipse, so with top false the area behind
    // that front edge stays empty.
    this.add(`<path d="M${pair([cx - r, cy])}A${round(r)} ${round(r / 2)} 0 0 0 ${pair([cx + r, cy])}L${pair([cx + topRadius, high])}A${round(topRadius)} ${round(topRadius / 2)} 0 0 1 ${pair([cx - topRadius, high])}Z" fill="${across}"/>`);
    if (top) this.add(`<ellipse cx="${round(cx)}" cy="${round(high)}" rx="${round(topRadius)}" ry="${round(topRadius / 2)}" fill="${linear(cx - topRadius, high, cx + topRadius, high, [[0, tone.top(multiply(colour, [0.9, 0.86, 0.96]))], [1, tone.top(colour)]])}"/>`);
    // Only a drum on the ground leaves a footprint, 7 wider than its body.
    if (z === 0) this.feet.push(circle(x, y, r + 7, 0).map((p) => this.at(...p)));
    if (shadow) this.castShadow([...circle(x, y, r, 0), ...circle(x, y, topRadius, z + h)]);
    return this;
  }
  cone(x, y, z, r, height, colour, { bend = 0.5, rows, count } = {}) {
    const [cx, cy] = this.at(x, y, z);
    const at = (a, s) => {
      // a = 0 is the left edge, 0.5 the front and 1 the right edge. The range goes 0.06 of a half
      // turn beyond both, so that the tiles wrap round the outline instead of ending on it.
      const angle = Math.PI * (1.06 - 1.12 * a);
      return [cx + r * (1 - s) * Math.cos(angle), cy + r * (1 - s) * 0.5 * Math.sin(angle) - height * rise(s, bend)];
    };
    const shade = tone.roofShade(colour);
    const sun = tone.roofSun(colour);
    // A soft shadow 6 lower on the wall and the dark underside 3 lower; the tiles then leave only
    // their lower rims visible.
    this.add(`<ellipse cx="${round(cx)}" cy="${round(cy + 6)}" rx="${round(r * 0.9)}" ry="${round(r * 0.47)}" fill="${INK}" opacity="0.22"/>`);
    this.add(`<ellipse cx="${round(cx)}" cy="${round(cy + 3)}" rx="${round(r + 1)}" ry="${round(r / 2 + 1)}" fill="${linear(cx - r, 0, cx + r, 0, [[0, multiply(shade, [0.55, 0.5, 0.75])], [1, multiply(colour, [0.78, 0.62, 0.72])]])}"/>`);
    const across = (s) => linear(cx - r, 0, cx + r, 0, [[0, multiply(shade, [0.8, 0.76, 0.96])], [0.35, mix(shade, sun, 0.35)], [0.72, mix(sun, '#FFF0C8', 0.18 + 0.25 * s)], [1, mix(sun, '#D08AC8', 0.18)]]);
    this.tiles(at, {
      taper: 0.8,
      rows: rows ?? Math.max(4, Math.round(Math.hypot(r, height) / 11)),
      count: count ?? Math.round((r * 3.1) / 13),
      // s is rounded to fifths, so however many rows there are, they use at most six different
      // gradients: 0.34 is coloured as 0.4.
      fill: (s) => across(Math.round(s * 5) / 5),
      line: multiply(shade, [0.76, 0.68, 0.86]),
      curved: true,
    });
    // A pale streak up the sunny side, at a = 0.72, where the gradient is also bright.
    this.add(`<path d="${path([at(0.72, 0.02), at(0.72, 0.3), at(0.72, 0.6), at(0.72, 0.96)])}" stroke="#FFF6DC" stroke-width="3" opacity="0.28" fill="none" stroke-linecap="round"/>`);
    this.castShadow([...circle(x, y, r, z), [x, y, z + height]]);
    return this;
  }
  dome(x, y, z, r, h, colour) {
    const [cx, cy] = this.at(x, y, z);
    // The middle of the light sits to the upper right of the dome and the darkest stop lies beyond
    // the far side, so the shade gathers at the lower left.
    const light = radial(cx + r * 0.35, cy - h * 0.62, r * 1.55, [[0, mix(tone.top(colour), '#FFFFFF', 0.5)], [0.28, tone.sun(colour)], [0.62, colour], [1, multiply(tone.shade(colour), [0.78, 0.72, 0.95])]]);
    // The front of the base, then half an ellipse over the top. The outline therefore peaks at
    // 1.12 * h, a little above the h that the shadow uses.
    this.add(`<path d="M${pair([cx - r, cy])}A${round(r)} ${round(r / 2)} 0 0 0 ${pair([cx + r, cy])}A${round(r)} ${round(h * 1.12)} 0 0 0 ${pair([cx - r, cy])}Z" fill="${light}"/>`);
    // Three levels, the base, a narrower ring at 0.8 * h and the tip, are enough for a rounded
    // shadow, as castShadow joins them into one outline.
    this.castShadow([...circle(x, y, r, z), ...circle(x, y, r * 0.6, z + h * 0.8), [x, y, z + h]]);
    return this;
  }

  chimney(x, y, z, h, colour = '#D98A6A', width = 13) {
    this.box(x, y, z, width, width, h, colour, { edge: 0.4 });
    // The cap is 5 wider than the shaft and drawn after it, so it covers the shaft's top.
    return this.box(x, y, z + h, width + 5, width + 5, 4, mix(colour, '#FFFFFF', 0.35), { edge: 0.5 });
  }
  flag(x, y, z, h, colour) {
    const [bx, by] = this.at(x, y, z + h);
    const w = 24;
    this.line([this.at(x, y, z), [bx, by]], '#8A6A5A', 2.6);
    this.add(`<circle cx="${round(bx)}" cy="${round(by - 2)}" r="3" fill="#FFD34D"/>`);
    // The cloth waves out to w = 24, is notched at its end and waves back along the lower edge.
    // The two parts of each wave, 0.55 and 0.45, have to add up to 1 or the cloth would not close
    // at the pole.
    return this.add(`<path d="M${pair([bx, by + 2])}q${w * 0.3} -5 ${w * 0.55} 0t${w * 0.45} 0l-5 7 5 6q${-w * 0.25} 5 ${-w * 0.45} 0t${-w * 0.55} 0z" fill="${linear(bx, 0, bx + w, 0, [[0, multiply(colour, [0.8, 0.7, 0.85])], [0.4, mix(colour, '#FFFFFF', 0.25)], [1, colour]])}"/>`);
  }
  picture(code, x, y, z, size) {
    // Calls the function picture outside the class, not this method; at supplies its x and y.
    return this.add(picture(code, ...this.at(x, y, z), size));
  }
}

// Window panes, lit from inside
export const GLASS = [[0, '#FFF6C2'], [0.5, '#FFDC7C'], [1, '#FFA94A']];

/**
 * The flat drawing surface that Building.wall hands to drawOn. u runs to the right and v upwards,
 * while y in SVG runs down, so the methods negate v. Colours pass the tone of this side unless a
 * method says otherwise, and the text in parts is placed and slanted by Building.wall afterwards.
 */
class Wall {
  constructor(side, length, random) {
    this.side = side;
    this.length = length;
    this.random = random;
    this.tone = side === 'L' ? tone.shade : tone.sun;
    this.parts = [];
  }
  add(text) {
    this.parts.push(text);
    return this;
  }
  rect(u, v, w, h, colour, radius = 2, more = '') {
    return this.plainRect(u, v, w, h, this.tone(colour), radius, more);
  }
  /**
   * Takes the fill as it is, for gradients and colours that already have their tone. v is the
   * lower edge: v 10 and h 26 give y -36.
   */
  plainRect(u, v, w, h, fill, radius = 2, more = '') {
    return this.add(`<rect x="${round(u)}" y="${round(-v - h)}" width="${round(w)}" height="${round(h)}" rx="${radius}" fill="${fill}" ${more}/>`);
  }
  band(v, h, colour) {
    return this.rect(0, v, this.length, h, colour, 0);
  }
  // shade at the foot of the wall
  footShade() {
    // It is half transparent and darkens what is already there, so it has to come after the
    // bricks, stones or bands it should shade.
    return this.add(`<rect x="0" y="-26" width="${round(this.length)}" height="26" fill="${linear(0, -26, 0, 0, [[0, INK, 0], [1, INK, 0.26]])}"/>`);
  }
  beam(u, v, u2, v2, colour = '#9A6242', w = 5) {
    // The same line twice: wide and dark at first, then narrower and 0.8 lower, so that a dark rim
    // stays visible, most of it along the top.
    const line = (down) => `M${round(u)} ${round(-v - down)}L${round(u2)} ${round(-v2 - down)}`;
    return this.add(
      `<path d="${line(0)}" stroke="${this.tone(multiply(colour, [0.72, 0.66, 0.76]))}" stroke-width="${w + 1.6}" stroke-linecap="round"/><path d="${line(0.8)}" stroke="${this.tone(colour)}" stroke-width="${w - 0.6}" stroke-linecap="round"/>`,
    );
  }
  // a few stones that show through the plaster
  stones(height, colour, count) {
    for (let i = 0; i < count; i++) {
      const w = 8 + this.random() * 9;
      const h = 5 + this.random() * 3;
      // The stone keeps 3 from both ends of the wall: at length 60 and w 12, u runs from 3 to 45.
      // The wall has to be longer than w + 6, which can be up to 23, and height more than h + 4.
      this.rect(3 + this.random() * (this.length - w - 6), 4 + this.random() * (height - 4 - h), w, h, mix(colour, this.random() < 0.5 ? '#FFFFFF' : '#8A5FA0', 0.2 + 0.1 * this.random()), 2.6);
    }
    return this;
  }
  // rows of bricks up to a height
  bricks(height, colour, brickHeight = 9, brickWidth = 17) {
    // The loop stops when less than 3 of the height is left, so no sliver of a row is drawn.
    for (let v = 0, row = 0; v < height - 3; v += brickHeight, row++)
      for (let u = row % 2 ? -brickWidth / 2 : 0; u < this.length; u += brickWidth) {
        // Bricks are cut at both ends of the wall and lose 0.7 on each side for the joint: the
        // first one in an odd row starts at -8.5 and is drawn from 0.7 to 7.8.
        const a = Math.max(0, u) + 0.7;
        const b = Math.min(this.length, u + brickWidth) - 0.7;
        // Skipped before any random call, so leftover slivers do not use up the sequence.
        if (b - a < 3) continue;
        const light = this.random() < 0.5 ? '#FFFFFF' : '#8A5FA0';
        // The topmost row is made lower if a full brick would pass height.
        this.rect(a, v + 0.7, b - a, Math.min(brickHeight - 1.4, height - v - 1), mix(colour, light, 0.04 + 0.14 * this.random()), 2);
      }
    return this;
  }
  window(u, v, w = 18, h = 26, { arch, shutters, flowers, plain, frame = '#FFF6E4' } = {}) {
    const toned = this.tone;
    const y = -v - h;
    // With arch the top is a half circle, so height should be at least half the width, and radius
    // is ignored.
    const shape = (x, top, width, height, radius, fill, more = '') =>
      arch
        ? `<path d="M${round(x)} ${round(top + height)}V${round(top + width / 2)}A${round(width / 2)} ${round(width / 2)} 0 0 1 ${round(x + width)} ${round(top + width / 2)}V${round(top + height)}Z" fill="${fill}" ${more}/>`
        : `<rect x="${round(x)}" y="${round(top)}" width="${round(width)}" height="${round(height)}" rx="${radius}" fill="${fill}" ${more}/>`;
    if (shutters) {
      const dark = toned(multiply(shutters, [0.78, 0.7, 0.82]));
      // Shutters stand outside w: at w 18 each is 7.56 wide with a gap of 2, so the wall needs
      // about 10 free on both sides of the window.
      const width = w * 0.42;
      for (const x of [u - width - 2, u + w + 2]) {
        this.add(`<rect x="${round(x)}" y="${round(y)}" width="${round(width)}" height="${round(h)}" rx="2" fill="${dark}"/><rect x="${round(x + 0.8)}" y="${round(y + 0.4)}" width="${round(width - 1.6)}" height="${round(h - 2)}" rx="1.6" fill="${toned(shutters)}"/>`);
        for (let i = 1; i < 5; i++) this.add(`<rect x="${round(x + 2)}" y="${round(y + (i * h) / 5)}" width="${round(width - 4)}" height="1.3" fill="${dark}"/>`);
      }
    }
    // The dark copy of the frame lies slightly lower than the light one, and the part that shows
    // below and beside it gives the frame its depth.
    this.add(shape(u - 2.6, y - 2.2, w + 5.2, h + 4.6, 4, toned(multiply(frame, [0.78, 0.7, 0.82]))) + shape(u - 2.4, y - 3, w + 4.8, h + 4.4, 4, toned(frame)));
    // The panes glow and so do not pass the tone of the wall. The dark strip on top is the shadow
    // of the frame.
    this.add(shape(u, y, w, h, 2, linear(0, y, 0, y + h, GLASS)) + shape(u, y, w, h * 0.16 + 1.6, 1.5, '#6A3A20', 'opacity="0.32"'));
    if (!plain) this.add(`<path d="M${round(u + w / 2)} ${round(y)}V${round(y + h)}M${round(u)} ${round(y + h * (arch ? 0.5 : 0.46))}H${round(u + w)}" stroke="${toned(frame)}" stroke-width="1.8"/>`);
    this.add(`<rect x="${round(u - 4)}" y="${round(y + h + 1)}" width="${round(w + 8)}" height="3.6" rx="1.8" fill="${toned(mix(frame, '#FFFFFF', 0.4))}"/>`);
    if (flowers) {
      this.add(`<rect x="${round(u - 4)}" y="${round(y + h + 2)}" width="${round(w + 8)}" height="7" rx="2" fill="${toned('#A8683F')}"/>`);
      for (let i = 0; i < 7; i++) this.add(`<circle cx="${round(u - 3 + (i * (w + 6)) / 6)}" cy="${round(y + h + 1.5 - (i % 2) * 2)}" r="3.4" fill="${toned('#5FAE4A')}"/>`);
      // The blossoms get only half of the wall's tone, so that they stay bright on the shaded side
      // as well.
      for (let i = 0; i < 6; i++) this.add(`<circle cx="${round(u - 2 + (i * (w + 4)) / 5)}" cy="${round(y + h - 0.5 - ((i + 1) % 2) * 3)}" r="2.5" fill="${mix(toned(flowers), flowers, 0.5)}"/>`);
    }
    return this;
  }
  /**
   * A door has no v: it stands on the foot of the wall, at 0, and h includes the round top.
   */
  door(u, w = 22, h = 38, colour = '#3E8C94') {
    const toned = this.tone;
    const frame = '#FFF1D6';
    const arch = (x, top, width, height, fill) =>
      `<path d="M${round(x)} ${round(top + height)}V${round(top + width * 0.5)}A${round(width / 2)} ${round(width / 2)} 0 0 1 ${round(x + width)} ${round(top + width * 0.5)}V${round(top + height)}Z" fill="${fill}"/>`;
    this.add(arch(u - 4, -h - 4, w + 8, h + 4, toned(multiply(frame, [0.8, 0.72, 0.82]))) + arch(u - 3.6, -h - 4.4, w + 7.2, h + 4.4, toned(frame)));
    this.add(arch(u, -h, w, h, linear(u, -h, u, 0, [[0, toned(multiply(colour, [0.7, 0.62, 0.8]))], [0.3, toned(colour)], [1, toned(mix(colour, '#FFFFFF', 0.1))]])));
    this.add(`<path d="M${round(u + w / 2)} ${round(-h + 1)}V0" stroke="${toned(multiply(colour, [0.7, 0.62, 0.75]))}" stroke-width="1.4"/><circle cx="${round(u + w * 0.64)}" cy="${round(-h * 0.4)}" r="1.9" fill="#FFD34D"/>`);
    // The lit pane follows the door's arch at a smaller radius, 0.26 * w, and is drawn over the
    // middle joint, so that the line does not cross it.
    return this.add(`<path d="M${round(u + w * 0.24)} ${round(-h * 0.58)}V${round(w * 0.45 - h)}A${round(w * 0.26)} ${round(w * 0.26)} 0 0 1 ${round(u + w * 0.76)} ${round(w * 0.45 - h)}V${round(-h * 0.58)}Z" fill="#FFD977" opacity="0.9"/>`);
  }
  awning(u, v, w, h, colour, second, stripes) {
    const s = w / stripes;
    // The lower edge is shifted by 7 away from the wall: to the left on side L and to the right on
    // side R, the way each wall faces.
    const forward = this.side === 'L' ? -7 : 7;
    // The shadow on the wall comes first, so that the stripes cover its upper part.
    this.add(`<rect x="${round(u + 2)}" y="${round(-v + 1)}" width="${round(w - 4)}" height="9" fill="${INK}" opacity="0.28"/>`);
    for (let i = 0; i < stripes; i++) {
      const a = u + i * s;
      const c = i % 2 ? second : colour;
      const fill = linear(0, -v - h, 0, -v + 4, [[0, this.tone(mix(c, '#FFFFFF', 0.25))], [0.7, this.tone(c)], [1, this.tone(multiply(c, [0.86, 0.78, 0.86]))]]);
      // Each stripe ends in a half circle as wide as itself: w 60 with 6 stripes gives stripes of
      // 10 and a radius of 5. The scallops hang below v.
      this.add(`<path d="M${round(a)} ${round(-v - h)}L${round(a + s)} ${round(-v - h)}L${round(a + s + forward)} ${round(-v + 2)}A${round(s / 2)} ${round(s / 2)} 0 0 1 ${round(a + forward)} ${round(-v + 2)}Z" fill="${fill}"/>`);
    }
    return this;
  }
  sign(code, u, v, size) {
    // u and v are the middle of the sign. It is a little narrower than high, as the slanted wall
    // is seen from the side.
    return this.add(motif(code, u - size * 0.45, -v - size / 2, size * 0.9, size));
  }
  // circles on walls are .84 as wide as high
  disc(u, v, r, colour) {
    return this.add(`<ellipse cx="${round(u)}" cy="${round(-v)}" rx="${round(r * 0.84)}" ry="${round(r)}" fill="${this.tone(colour)}"/>`);
  }
  clock(u, v, r) {
    const q = 0.84;
    // Rings from the largest to the smallest, so that each leaves only a rim of the one before.
    // The first is 0.8 lower and gives the rim a shadow.
    this.disc(u, v - 0.8, r + 4, '#B9803A').disc(u, v, r + 3.4, '#F2C35B').disc(u, v, r, '#FFF9EA').disc(u, v - r * 0.05, r * 0.92, '#FFFFFF');
    for (let i = 0; i < 12; i++) {
      // i = 0 is at the top, and the marks go clockwise. Every third one is larger.
      const a = (i / 12) * 6.283;
      this.add(`<circle cx="${round(u + Math.sin(a) * r * 0.78 * q)}" cy="${round(-v - Math.cos(a) * r * 0.78)}" r="${i % 3 ? 1 : 1.7}" fill="#6A4A8A"/>`);
    }
    // The hands are fixed: the long one points almost straight up, the short one to the right and
    // slightly down. Their sideways parts are narrowed by q like the dial, and the red cap comes
    // last to hide where they meet.
    return this.add(
      `<path d="M${round(u)} ${round(-v)}L${round(u + r * 0.12 * q)} ${round(-v - r * 0.64)}M${round(u)} ${round(-v)}L${round(u + r * 0.44 * q)} ${round(-v + r * 0.16)}" stroke="#4A2F6B" stroke-width="${round(r * 0.13)}" stroke-linecap="round"/><circle cx="${round(u)}" cy="${round(-v)}" r="${round(r * 0.12)}" fill="#E8604C"/>`,
    );
  }
}

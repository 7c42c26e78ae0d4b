// Building kit of the street: houses from the front, at dusk. A house stands on (0, 0), y runs down, one storey is about 112 high.
// The last sun comes from the upper right; windows and lamps are warm. What glows is drawn twice: in the house, and as a
// halo in `lights`, a sprite of its own that may flicker.
import { blur, clip, linear, mix, motif, multiply, pair, path, radial, random, round } from '../paint.mjs';

/**
 * Laid over other colours at low opacity for shadows. In a gradient the third number of a stop is
 * that opacity, so a shadow can fade out to 0.
 */
export const SHADE = '#241040';
export const GOLD = '#FFC83D';
const TRIM = '#FFEFD2';
const TIMBER = '#A8693F';
// light: 0 deep in the shade, 1 where the last sun reaches
export const dusk = (colour, light = 0.5) => mix(mix(multiply(colour, [0.46, 0.31, 0.56]), '#35206A', 0.16), mix(multiply(colour, [1.0, 0.84, 0.78]), '#FF9A6C', 0.08), light);
// Colour matrices for small pictures: behind a lit pane, and outside
export const INDOORS = [1, 0.08, 0, 0, 0.03, 0.02, 0.84, 0.02, 0, 0.02, 0, 0.02, 0.58, 0, 0.04];
/**
 * Read as rows of an SVG colour matrix for red, green and blue, this turns white into about 0.88,
 * 0.67, 0.90, a cool violet. INDOORS gives full red, 0.90 and 0.64, a warm yellow.
 */
export const OUTDOORS = [0.8, 0.05, 0, 0, 0.03, 0, 0.62, 0.04, 0, 0.01, 0.03, 0.04, 0.76, 0, 0.07];

/**
 * more is raw attribute text. It gets its blank in front here, and an empty one adds nothing.
 */
export const shape = (d, fill, more = '') => `<path d="${d}" fill="${fill}"${more && ` ${more}`}/>`;
/**
 * The round ends reach half the width beyond the first and last point, and the same holds for each
 * dash of a dashed line.
 */
export const stroke = (d, colour, width, more = '') => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${round(width)}" stroke-linecap="round" stroke-linejoin="round"${more && ` ${more}`}/>`;
/**
 * Path of a rectangle with rounded corners, as text, so that the same outline can serve as a fill,
 * a clip or a halo. With r = 0 the curves shrink to the corner points.
 */
export const rect = (x, y, w, h, r = 0) => {
  // Keeps the corners from crossing on thin shapes: 20 by 6 with r = 5 gets 3.
  const q = Math.min(r, w / 2, h / 2);
  return `M${round(x + q)} ${round(y)}H${round(x + w - q)}Q${round(x + w)} ${round(y)} ${round(x + w)} ${round(y + q)}V${round(y + h - q)}Q${round(x + w)} ${round(y + h)} ${round(x + w - q)} ${round(y + h)}H${round(x + q)}Q${round(x)} ${round(y + h)} ${round(x)} ${round(y + h - q)}V${round(y + q)}Q${round(x)} ${round(y)} ${round(x + q)} ${round(y)}Z`;
};
// Rounded at the top only: full arch when r is half the width
export const arch = (x, y, w, h, r = w / 2) => `M${round(x)} ${round(y + h)}V${round(y + r)}A${round(w / 2)} ${round(r)} 0 0 1 ${round(x + w)} ${round(y + r)}V${round(y + h)}Z`;
export const ellipse = (cx, cy, rx, ry, fill, more = '') => `<ellipse cx="${round(cx)}" cy="${round(cy)}" rx="${round(rx)}" ry="${round(ry)}" fill="${fill}"${more && ` ${more}`}/>`;
/**
 * The highlight sits up and to the right, towards the sun. For r = 8 the gradient starts 2.8 right
 * of and 3.2 above the middle and runs 12 far, so the lower left ends in the shade.
 */
export const ball = (cx, cy, r, colour = GOLD) => ellipse(cx, cy, r, r, radial(cx + r * 0.35, cy - r * 0.4, r * 1.5, [[0, '#FFFBE0'], [0.3, dusk(colour, 0.95)], [1, dusk(colour, 0.15)]]));
/**
 * Stops for a lit pane. They are meant for a gradient from top to bottom: pale at the top, orange
 * at the sill.
 */
const GLASS = [[0, '#FFF6C6'], [0.45, '#FFD26E'], [1, '#F9924A']];

/**
 * parts is a list of SVG text in painting order, lights a separate list of halos that is not part
 * of the house picture. The methods append and return the house, so calls can be chained. Some
 * push an opening group and close it a few pushes later; whatever is added in between is clipped
 * with it.
 */
export class House {
  constructor(seed) {
    this.parts = [];
    this.lights = [];
    // One generator serves the whole house. The look of a piece depends on how many numbers were
    // taken before it, so a change to one method's draws alters the pieces after it.
    this.random = random(seed);
  }
  /**
   * An entry need not be a whole element; only the joined list has to be balanced.
   */
  add(...texts) {
    this.parts.push(...texts);
    return this;
  }
  /**
   * Takes one number from the generator at each call, so the order of calls inside an expression
   * matters as well.
   */
  between(a, b) {
    return a + (b - a) * this.random();
  }
  // halo around a lit shape; the shape itself stays as it is drawn
  glow(d, spread = 9, strength = 0.5) {
    // Goes to lights and not to parts. The faint fill and the wide stroke are blurred together;
    // with a spread of 9 the stroke is 11.7 wide, half of it outside the shape.
    this.lights.push(`<path d="${d}" fill="#FFB050" fill-opacity="0.1" stroke="#FF9036" stroke-width="${round(spread * 1.3)}" stroke-opacity="${strength}" stroke-linejoin="round" ${blur(spread, 1.6)}/>`);
    return this;
  }

  // Plastered wall with its foot at y; x0, x1: left and right edge
  wall(x0, x1, y, height, colour, { bricks = 0 } = {}) {
    const [w, top] = [x1 - x0, y - height];
    // The light falls from the upper right: 0.8 in that corner, 0.26 at the lower left.
    this.add(shape(rect(x0, top, w, height, 3), linear(x1, top, x0 + w * 0.15, y, [[0, dusk(colour, 0.8)], [0.45, dusk(colour, 0.52)], [1, dusk(colour, 0.26)]])));
    let blots = '';
    // One blot for every 1800 square units, rounded up: a wall of 256 by 132 gets 19. Each takes
    // five random numbers, the first of which decides between a light and a dark blot.
    for (let i = 0; i < (w * height) / 1800; i++) {
      const light = this.random() < 0.5;
      blots += ellipse(this.between(x0, x1), this.between(top, y), this.between(8, 26), this.between(3, 8), light ? '#FFE0B8' : SHADE, `fill-opacity="${light ? 0.12 : 0.09}"`);
    }
    // Opens the group that holds the plaster. It stays open through the bricks and the shading and
    // is closed after them, so blots and bricks that stick out are cut at the edge of the wall.
    this.add(`<g ${clip(rect(x0, top, w, height, 3))}><g ${blur(3, 0.1)}>${blots}</g>`);
    // where the plaster has gone, bricks show
    for (let i = 0; i < bricks; i++) {
      // Bare patches take turns, the first at the left edge, the next at the right, 4 to 24 inside
      // it. The 12 kept free above and below leave room for three rows of bricks.
      const [cx, cy] = [i % 2 ? x1 - this.between(4, 24) : x0 + this.between(4, 24), this.between(top + 12, y - 12)];
      // Three rows, 8 apart. The middle one has three bricks, as true counts as 1, and the other
      // two have two each, moved by 5 so that the joints do not line up.
      for (let row = -1; row < 2; row++)
        for (let k = 0; k < 2 + (row === 0); k++) this.add(shape(rect(cx - 16 + k * 13 + (row ? 5 : 0), cy + row * 8, 11.5, 6.6, 2), dusk(mix('#D98A6A', '#B8607A', this.random()), 0.4 + 0.25 * this.random())));
    }
    // shade below the eaves, and at the foot
    this.add(shape(rect(x0, top, w, 26), linear(0, top, 0, top + 26, [[0, SHADE, 0.5], [1, SHADE, 0]])), shape(rect(x0, y - 34, w, 34), linear(0, y - 34, 0, y, [[0, SHADE, 0], [1, SHADE, 0.34]])), '</g>');
    // Added after the group is closed: the thin bright line where the sun catches the right edge.
    return this.add(stroke(`M${x1 - 1} ${top + 4}V${y - 3}`, '#FFC890', 1.6, 'stroke-opacity="0.55"'));
  }
  // The side wall that shows because the viewer stands in the middle of the street; side: 1 right, -1 left; depth: how wide it looks.
  // Things recede towards the eye level, 118 above the ground.
  side(x, y, height, colour, side, depth, { windows = [] } = {}) {
    // Maps a place on the side wall to the picture: part runs from 0 at the house corner to 1 at
    // the far edge, v is the height at the corner. The far edge moves a tenth of the way to -118.
    // For x = 128 and a depth of 30, the top at -224 ends at (158, -213.4) and the foot at 0 ends
    // at -11.8.
    const at = (part, v) => [x + side * depth * part, v + (-118 - v) * 0.1 * part];
    // A wall on the right faces the sun, one on the left lies in the shade. The gradient below
    // goes 0.14 to either side of this, so the values stay between 0 and 1.
    const light = side > 0 ? 0.62 : 0.16;
    const [top, foot] = [y - height, y];
    const face = `${path([at(0, top), at(1, top), at(1, foot), at(0, foot)])}Z`;
    this.add(shape(face, linear(x, top, x + side * depth, foot, [[0, dusk(colour, light + 0.14)], [1, dusk(colour, light - 0.14)]]), `stroke="${dusk(colour, light - 0.1)}" stroke-width="1.5" stroke-linejoin="round"`));
    this.add(shape(`${path([at(0, top), at(1, top), at(1, top + 40), at(0, top + 40)])}Z`, linear(0, top, 0, top + 40, [[0, SHADE, 0.6], [1, SHADE, 0]])), shape(`${path([at(0, foot - 40), at(1, foot - 40), at(1, foot), at(0, foot)])}Z`, linear(0, foot - 44, 0, foot, [[0, SHADE, 0], [1, SHADE, 0.4]])));
    for (const [from, low, high] of windows) {
      // Outline of a side window, 0.4 of the depth wide, so from may be at most 0.6. Dividing grow
      // by the depth turns units into a share of it: 3 on a depth of 30 is 0.1, which makes the
      // frame as wide sideways as it is high.
      const pane = (grow) => `${path([at(from - grow / depth, high - grow), at(from + 0.4 + grow / depth, high - grow), at(from + 0.4 + grow / depth, low + grow), at(from - grow / depth, low + grow)])}Z`;
      this.add(shape(pane(3), dusk(TRIM, light)), shape(pane(0), linear(0, high, 0, low, GLASS)), stroke(path([at(from, (low + high) / 2), at(from + 0.4, (low + high) / 2)]), dusk(TRIM, light), 2));
      this.glow(pane(0), 7, 0.5);
    }
    return this;
  }
  /**
   * Four strokes on the same path, each narrower than the one before: shadow, dark rim, face, and
   * a highlight moved up and to the right. The list may have more than two points.
   */
  beam(list, width = 9, colour = TIMBER) {
    const d = path(list);
    return this.add(
      stroke(d, SHADE, width + 1, 'stroke-opacity="0.3" transform="translate(-2 3)"'),
      stroke(d, dusk(colour, 0.02), width + 1.4),
      stroke(d, dusk(colour, 0.42), width - 1),
      stroke(d, dusk(mix(colour, '#FFE0B0', 0.35), 0.72), width * 0.22, `transform="translate(${round(width * 0.16)} ${round(-width * 0.22)})" stroke-opacity="0.75"`),
    );
  }

  // Bell-shaped roof whose tiled slope faces the street: half widths at eave and ridge, eave at y
  roof(x, y, eave, ridge, height, colour, { flare = 9, bend = 1.7, tile = 17, side = 0, depth = 0 } = {}) {
    // Half the width at height s, 0 at the eave and 1 at the ridge. A bend above 1 draws the roof
    // in fast near the eave: with 160, 92 and 1.7 the middle is about 113, where a straight slope
    // would have 126.
    const half = (s) => ridge + (eave - ridge) * Math.pow(1 - s, bend);
    // Maps the slope to the picture, u from -1 at the left edge to 1 at the right. flare lifts the
    // outer corners of the eave by its full amount; the lift fades quickly towards the middle and
    // the ridge.
    const at = (u, s) => [x + u * half(s), y - height * s - flare * Math.abs(u) ** 3 * (1 - s) ** 2];
    // A row of tiles is about 14.5 high; a roof of 140 gets 10 rows.
    const rows = Math.round(height / 14.5);
    const edge = (u, from = 0, to = 1) => Array.from({ length: 13 }, (_, i) => at(u, from + ((to - from) * i) / 12));
    // Runs once around the slope: along the eave, up the right edge, down the left. The reverse()
    // keeps the line from crossing itself.
    const outline = `${path([...Array.from({ length: 13 }, (_, i) => at(-1 + i / 6, 0)), ...edge(1), ...edge(-1).reverse()])}Z`;
    // The slope above the side wall is painted before the front slope, whose edge and cap then
    // cover the joint.
    if (side) {
      const corner = [x + side * (eave + depth * 0.8), y - flare + (-118 - y) * 0.08];
      const apex = at(side, 1);
      // Far edge of the side slope. It meets the front edge at the end of the ridge, so the rows
      // narrow to nothing there, and it uses the same bend to follow the curve of the front.
      const back = (s) => {
        const t = Math.pow(1 - s, bend);
        return [apex[0] + (corner[0] - apex[0]) * t, apex[1] + (corner[1] - apex[1]) * (1 - s)];
      };
      const light = side > 0 ? 0.84 : 0.14;
      this.add(stroke(path([at(side, 0), back(0)]), dusk(colour, 0.02), 9));
      for (let row = 0; row < rows; row++) {
        // Each strip reaches a tenth of a row into the next, which then covers the overlap; the
        // last is cut off at the ridge.
        const [low, high] = [row / rows, Math.min(1, (row + 1.1) / rows)];
        this.add(shape(`${path([at(side, low), back(low), back(high), at(side, high)])}Z`, dusk(mix(colour, '#FFFFFF', this.between(0, 0.1)), light - 0.12 * (1 - low)), `stroke="${dusk(colour, light - 0.35)}" stroke-width="1.2" stroke-linejoin="round"`));
      }
    }
    // A dark copy, 4 lower, shows below the tiles as the thickness of the eave.
    this.add(shape(outline, dusk(colour, 0.1), `stroke="${dusk(colour, 0.05)}" stroke-width="7" stroke-linejoin="round" transform="translate(0 4)"`));
    for (let row = 0; row < rows; row++) {
      // Rows are laid from the eave up, so each one overlaps the top of the row below, as real
      // tiles do. With 10 rows the first covers 0 to 0.135 and the second starts at 0.1.
      const [low, high] = [row / rows, Math.min(1, (row + 1.35) / rows)];
      // The number of tiles follows the width at the row's own height, so tiles keep about the
      // same size up the roof: 320 / 17 gives 19 at the eave.
      const n = Math.max(3, Math.round((2 * half(low)) / tile));
      const cuts = [-1];
      for (let j = 0; j <= n; j++) {
        const u = -1 + (2 * (j + (row % 2 ? 0.5 : 0))) / n;
        // The edges -1 and 1 are set separately, so cuts that fall on or beyond them are dropped.
        // An even row gets n whole tiles; an odd one is moved by half a tile and gets n + 1, with
        // a half tile at either end.
        if (u > -1 + 0.3 / n && u < 1 - 0.3 / n) cuts.push(u);
      }
      cuts.push(1);
      for (let j = 1; j < cuts.length; j++) {
        const [a, b] = [cuts[j - 1], cuts[j]];
        // Height of the two control points of the lower edge. The curve itself hangs about a
        // quarter of a row below low, over the row beneath.
        const lip = low - 0.42 / rows;
        // Brighter to the right and towards the ridge, with a little chance from tile to tile; the
        // sum stays between 0.27 and 0.9.
        const light = 0.34 + 0.3 * ((a + b) / 4 + 0.5) + 0.2 * low + this.between(-0.07, 0.07);
        // About one tile in ten is tinted, pale or violet. The second number is taken only for
        // those.
        const tone = this.random() < 0.1 ? mix(colour, this.random() < 0.5 ? '#FFE6A8' : '#7A4A9A', 0.22) : colour;
        this.add(`<path d="M${pair(at(a, low + 0.2 / rows))}C${pair(at(a + (b - a) * 0.08, lip))} ${pair(at(b - (b - a) * 0.08, lip))} ${pair(at(b, low + 0.2 / rows))}L${pair(at(b, high))}L${pair(at(a, high))}Z" fill="${dusk(tone, light)}" stroke="${dusk(colour, light - 0.3)}" stroke-width="1.1" stroke-linejoin="round"/>`);
        this.add(stroke(`M${pair(at(a + (b - a) * 0.45, low + 0.02 / rows))}Q${pair(at(a + (b - a) * 0.85, low))} ${pair(at(b - (b - a) * 0.12, low + 0.3 / rows))}`, dusk(mix(tone, '#FFE9C0', 0.5), light + 0.15), 1.3, 'stroke-opacity="0.6"'));
      }
    }
    const [top, low] = [y - height, y + 4];
    // Lays one wash of sun and shade over all tiles, clipped to the slope, so that the roof reads
    // as a single surface.
    this.add(`<g ${clip(outline)}>`, shape(rect(x - eave - 4, top - 12, 2 * eave + 8, height + 24), linear(x + eave * 0.8, top, x - eave * 0.5, low, [[0, '#FFC07A', 0.42], [0.4, '#FF9A7A', 0.06], [0.6, SHADE, 0.04], [1, SHADE, 0.42]])), '</g>');
    // round tiles along hips and ridge
    const cap = (list, light) => this.add(stroke(path(list), dusk(colour, 0.02), 10), stroke(path(list), dusk(mix(colour, '#FFD9A0', 0.12), light), 7.4, 'stroke-dasharray="9 7.5"'), stroke(path(list), dusk(mix(colour, '#FFF0CC', 0.5), light + 0.1), 1.8, 'transform="translate(1 -2)" stroke-opacity="0.7" stroke-dasharray="9 7.5"'));
    // Round ends lengthen the dashes of 9 by 3.7 on both sides, to 16.4 of the 16.5 from one dash
    // to the next, so the caps almost touch like a row of round tiles.
    cap(edge(-1), 0.4);
    cap(edge(1), 0.8);
    // The ridge comes last and covers the upper ends of both hips.
    return cap([at(-1, 1), at(1, 1)], 0.82);
  }
  // The wall below a gable and its curved verge; half: half width of the wall
  gable(x, y, half, height, wall, roof, { over = 15, bend = 1.55, art } = {}) {
    // s runs from 0 at the foot to 1 at the tip. The foot lies 10 below y, so the wall reaches
    // down over what it stands on.
    const rise = (s) => y + 10 - (height + 10) * s;
    // The width shrinks evenly with the height, and the sine takes away up to 22 percent more,
    // most at half height, which curves the sides inwards: a half width of 62 leaves about 24
    // there, not 31.
    const run = (s, extra) => (half + extra) * Math.pow(1 - s, 1 / bend) ** bend * (1 - 0.22 * Math.sin(Math.PI * s));
    const side = (sign, extra) => Array.from({ length: 15 }, (_, i) => [x + sign * run(i / 14, extra), rise(i / 14)]);
    const inner = `${path([...side(-1, 0), ...side(1, 0).reverse()])}Z`;
    // Opens the clip to the wall; it is closed after the shadow of the verge, so both the art and
    // that shadow stay on the wall.
    this.add(shape(inner, linear(x + half * 0.5, y - height, x - half * 0.5, y, [[0, dusk(wall, 0.74)], [0.6, dusk(wall, 0.56)], [1, dusk(wall, 0.42)]])), `<g ${clip(inner)}>`);
    // The callback adds to this same house, so what it draws lands inside the open group. Without
    // art nothing is added.
    art?.();
    const verge = path([...side(-1, over), ...side(1, over).reverse()]);
    this.add(stroke(verge, SHADE, 30, `stroke-opacity="0.5" transform="translate(0 8)" ${blur(4)}`), '</g>');
    return this.add(
      stroke(verge, SHADE, 18, `stroke-opacity="0.3" transform="translate(-2 5)"`),
      stroke(verge, dusk(roof, 0.02), 18),
      stroke(verge, dusk(roof, 0.5), 14, 'stroke-dasharray="11 8"'),
      stroke(path(side(1, over)), dusk(mix(roof, '#FFE6B8', 0.35), 0.86), 3.5, 'transform="translate(2 -4)" stroke-opacity="0.8"'),
      stroke(path([...side(-1, over - 11), ...side(1, over - 11).reverse()]), dusk(TRIM, 0.2), 8),
      stroke(path([...side(-1, over - 11), ...side(1, over - 11).reverse()]), dusk(TRIM, 0.72), 5.4),
      ball(x, y - height - 8, 6.5),
    );
  }
  // Small house on the roof with one window; y: its foot
  dormer(x, y, w, h, wall, roof) {
    this.add(shape(`M${x - w / 2 - 16} ${y + 6}L${x - w / 2} ${y - h}H${x + w / 2}V${y + 4}Z`, SHADE, `fill-opacity="0.34" ${blur(3)}`));
    this.add(shape(rect(x - w / 2, y - h, w, h, 2), linear(x + w / 2, 0, x - w / 2, 0, [[0, dusk(wall, 0.8)], [1, dusk(wall, 0.42)]])));
    // The little gable starts 6 below the top of the wall and is 0.62 of the width high: a dormer
    // 54 by 40 gets a gable of about 33.
    this.gable(x, y - h + 6, w / 2 - 1, w * 0.62, wall, roof, { over: 11 });
    // The window brings its own halo, so each dormer adds one to lights.
    return this.window(x, y - 7, w * 0.46, h * 0.78, { plain: true });
  }
  /**
   * y is the foot, and the shaft goes on for 12 below it. It is meant to be added before the roof,
   * which then hides that end.
   */
  chimney(x, y, h, w = 26, colour = '#C97A66') {
    this.add(shape(rect(x - w / 2, y - h, w, h + 12, 2), linear(x + w / 2, 0, x - w / 2, 0, [[0, dusk(colour, 0.86)], [0.35, dusk(colour, 0.55)], [1, dusk(colour, 0.2)]])));
    // Rows are 7.5 apart and every other one is moved by 5.5, about half a brick, so that the
    // joints alternate.
    for (let row = 0, v = y - h + 5; v < y + 8; v += 7.5, row++)
      for (let u = x - w / 2 + (row % 2 ? 1.5 : -4); u < x + w / 2 - 3; u += 11.5) {
        // Cuts a brick to the shaft, leaving 1 free at the edges; what is left with a width of 2
        // or less is skipped and takes no random numbers.
        const [a, b] = [Math.max(u, x - w / 2 + 1), Math.min(u + 10, x + w / 2 - 1)];
        if (b - a > 2) this.add(shape(rect(a, v, b - a, 6.2, 1.6), dusk(mix(colour, this.random() < 0.5 ? '#FFD0A0' : '#8A4A7A', 0.25 * this.random()), 0.28 + (0.5 * (a - x + w / 2)) / w)));
      }
    this.add(shape(rect(x - w / 2 - 4, y - h - 7, w + 8, 9, 3), linear(x + w / 2, 0, x - w / 2, 0, [[0, dusk('#FFE0C0', 0.85)], [1, dusk('#E8B8A0', 0.3)]])));
    for (const dx of [-6, 6]) this.add(shape(`M${x + dx - 4} ${y - h - 6}L${x + dx - 3} ${y - h - 17}H${x + dx + 3}L${x + dx + 4} ${y - h - 6}Z`, linear(x + dx + 4, 0, x + dx - 4, 0, [[0, dusk('#F0A070', 0.9)], [1, dusk('#C06A58', 0.25)]])));
    return this;
  }

  // x: its middle, y: its sill
  window(x, y, w, h, { round: curved, shutters, flowers, curtains, plain, things = [], frame = TRIM } = {}) {
    const left = x - w / 2;
    const top = y - h;
    // One outline in several sizes: grow widens it on all sides. The frame, the clip, the glass
    // and the halo all come from it, so they stay concentric.
    const pane = (grow) => (curved ? arch(left - grow, top - grow, w + 2 * grow, h + 2 * grow, (w / 2 + grow) * 0.9) : rect(left - grow, top - grow, w + 2 * grow, h + 2 * grow, 3 + grow * 0.5));
    if (shutters)
      for (const side of [-1, 1]) {
        // The gap of 7 clears the frame, which stands out 5.6. A window 42 wide gets shutters of
        // about 18.5.
        const [sx, sw] = [side < 0 ? left - 7 - w * 0.44 : left + w + 7, w * 0.44];
        this.add(shape(rect(sx - 2, top + 1, sw, h + 3, 3), SHADE, 'fill-opacity="0.35"'), shape(rect(sx, top - 2, sw, h + 4, 3), dusk(shutters, 0.12)), shape(rect(sx + 1.2, top - 1.4, sw - 2.2, h + 1.8, 2.4), dusk(shutters, side > 0 ? 0.66 : 0.5)));
        for (let i = 0; i < 8; i++) this.add(shape(rect(sx + 4, top + 4 + (i * (h - 6)) / 8, sw - 8, 2.4, 1), dusk(shutters, 0.2)), shape(rect(sx + 4, top + 6.6 + (i * (h - 6)) / 8, sw - 8, 1.1, 0.5), dusk(mix(shutters, '#FFFFFF', 0.4), 0.75)));
      }
    // From large to small, so each layer leaves a rim of the one before: shadow, a dark edge of 1,
    // a lit frame of 3.8, and a dark reveal of 0.8 around the glass.
    this.add(shape(pane(6), SHADE, `fill-opacity="0.45" transform="translate(-2 3)"`), shape(pane(5.6), dusk(frame, 0.2)), shape(pane(4.6), linear(left + w, top, left, y, [[0, dusk(frame, 0.95)], [1, dusk(frame, 0.52)]])), shape(pane(0.8), '#6A2F2A'));
    // From here to the shade under the lintel all is clipped to the pane, so pictures and curtains
    // may be larger than the window.
    this.add(`<g ${clip(pane(0))}>`, shape(pane(0), linear(0, top, 0, y, GLASS)));
    this.add(ellipse(x + w * 0.1, top + h * 0.3, w * 0.5, h * 0.3, radial(x + w * 0.1, top + h * 0.3, w * 0.5, [[0, '#FFFFF0', 0.9], [1, '#FFFBD0', 0]])));
    // u is a share of the width counted from the middle: 0 is the centre, 0.5 the right edge. The
    // picture stands on the sill.
    for (const [code, u, size, tint = INDOORS] of things) this.add(motif(code, x + u * w - size / 2, y - size * 0.97, size, size, { tint }));
    if (curtains)
      for (const side of [-1, 1]) {
        // Outer edge of the curtain. The cloth nearly meets the other at the top and is drawn
        // aside below: at a width of 50 it starts 3 from the middle and ends 15 from it.
        const e = x + (side * w) / 2;
        this.add(shape(`M${e} ${top}H${round(x + side * w * 0.06)}Q${round(x + side * w * 0.34)} ${round(top + h * 0.34)} ${round(x + side * w * 0.36)} ${round(top + h * 0.66)}L${round(x + side * w * 0.3)} ${y}H${e}Z`, linear(e, 0, x, 0, [[0, mix(curtains, '#8A2F4A', 0.3)], [1, mix(curtains, '#FFE08A', 0.42)]]), 'fill-opacity="0.9"'));
        for (const part of [0.14, 0.26]) this.add(stroke(`M${round(e - side * w * part * 1.5)} ${top}Q${round(e - side * w * part)} ${round(top + h * 0.4)} ${round(e - side * w * part * 0.7)} ${y}`, '#8A2F4A', 1.2, 'stroke-opacity="0.35"'));
      }
    this.add(shape(rect(left - 2, top - 2, w + 4, 9), linear(0, top, 0, top + 9, [[0, '#5A2030', 0.55], [1, '#5A2030', 0]])), '</g>');
    // Small windows skip the glazing bars, which would fill most of the pane.
    if (!plain) {
      const bar = linear(left + w, top, left, y, [[0, dusk(frame, 0.9)], [1, dusk(frame, 0.5)]]);
      const cross = `M${round(x)} ${round(top)}V${round(y)}M${round(left)} ${round(top + h * 0.42)}H${round(left + w)}`;
      this.add(stroke(cross, '#7A3A2C', 4.2, 'stroke-opacity="0.55"'), stroke(cross, bar, 3));
    }
    this.glow(pane(0));
    this.add(shape(rect(left - 9, y + 4, w + 18, 7, 3), dusk(frame, 0.15), 'transform="translate(-1 2)"'), shape(rect(left - 9, y + 4, w + 18, 6, 3), linear(left + w, 0, left, 0, [[0, dusk(frame, 1)], [1, dusk(frame, 0.55)]])));
    // The box hangs 12 below the sill and is 12 wider than the window. Either way the house itself
    // is returned.
    return flowers ? this.flowerBox(x, y + 12, w + 12, flowers) : this;
  }
  flowerBox(x, y, w, colours) {
    this.add(shape(rect(x - w / 2, y - 1, w, 13, 3), dusk('#9A5A3A', 0.1)), shape(rect(x - w / 2 + 1, y - 1, w - 2, 11, 3), linear(x + w / 2, 0, x - w / 2, 0, [[0, dusk('#D98A54', 0.8)], [1, dusk('#B0683F', 0.4)]])));
    return this.flowers(x, y, w, colours);
  }
  // leaves and blossoms in a row
  flowers(x, y, w, colours, size = 1) {
    // One tuft for about 6.5 units. The row is divided by n - 1 below, so w has to be wide enough
    // for two, about 9.75 at size 1.
    const n = Math.round(w / 6.5 / size);
    // i % n goes along the row twice, so two tufts with different chance offsets grow at each
    // place. A box of 62 has n = 10, hence 20 tufts and 17 blossoms.
    for (let i = 0; i < n * 2; i++) {
      const [u, v, r] = [x - w / 2 + (w * (i % n)) / (n - 1) + this.between(-2, 2), y - this.between(-3, 6) * size, this.between(4, 6) * size];
      this.add(ellipse(u, v, r, r * 0.85, radial(u + r * 0.4, v - r * 0.4, r * 1.4, [[0, dusk('#B6E070', 0.9)], [0.5, dusk('#5FAE4A', 0.6)], [1, dusk('#3F8A58', 0.15)]])));
    }
    for (let i = 0; i < n * 1.7; i++) {
      const [u, v, r] = [this.between(x - w / 2, x + w / 2), y - this.between(-3, 10) * size, this.between(2.6, 4.2) * size];
      const colour = colours[Math.floor(this.random() * colours.length)];
      this.add(ellipse(u, v, r, r, radial(u + r * 0.4, v - r * 0.4, r * 1.4, [[0, mix(colour, '#FFFFFF', 0.55)], [0.45, dusk(colour, 0.95)], [1, dusk(colour, 0.35)]])), ellipse(u, v, r * 0.3, r * 0.3, '#FFE79A'));
    }
    return this;
  }
  // x: its middle; it stands on y
  door(x, y, w, h, colour) {
    // Grows to the sides and upwards while the foot stays at y, so the frame does not sink into
    // the step.
    const leaf = (grow) => arch(x - w / 2 - grow, y - h - grow, w + 2 * grow, h + grow, w * 0.42 + grow);
    this.add(shape(leaf(9), SHADE, 'fill-opacity="0.4" transform="translate(-2 2)"'), shape(leaf(8), dusk(TRIM, 0.22)), shape(leaf(7), linear(x + w / 2, 0, x - w / 2, 0, [[0, dusk(TRIM, 0.95)], [1, dusk(TRIM, 0.5)]])), shape(leaf(1), dusk(colour, 0)));
    this.add(shape(leaf(0), linear(x + w / 2, y - h, x - w / 2, y, [[0, dusk(mix(colour, '#FFFFFF', 0.16), 0.8)], [0.5, dusk(colour, 0.62)], [1, dusk(colour, 0.3)]])));
    // The glazed part, from 0.86 of the door's height down to 0.46. It alone gives the halo; the
    // leaf stays dark.
    const light = arch(x - w * 0.29, y - h * 0.86, w * 0.58, h * 0.4, w * 0.26);
    this.add(shape(light, dusk(colour, 0.1), `stroke="${dusk(colour, 0.1)}" stroke-width="4"`), shape(light, linear(0, y - h, 0, y - h * 0.45, GLASS)), stroke(`M${x} ${y - h * 0.86}V${y - h * 0.46}`, dusk(colour, 0.25), 2.4));
    this.glow(light, 7, 0.5);
    for (const side of [-1, 1]) this.add(shape(rect(x + side * w * 0.24 - w * 0.17, y - h * 0.38, w * 0.34, h * 0.28, 3), dusk(colour, 0.12)), shape(rect(x + side * w * 0.24 - w * 0.17 + 1, y - h * 0.38 + 2, w * 0.34 - 1.6, h * 0.28 - 2.6, 2.4), dusk(colour, 0.55)));
    return this.add(ball(x + w * 0.36, y - h * 0.43, 3.4));
  }
  /**
   * Each step rises 7, so a door behind them has to stand 7 times count above y. A slab is 8 high
   * and reaches 1 into its neighbour, which closes the joint.
   */
  steps(x, y, w, count = 2) {
    for (let i = 0; i < count; i++) {
      const [sw, top] = [w + (count - 1 - i) * -14 + count * 10, y - (i + 1) * 7];
      this.add(shape(rect(x - sw / 2, top, sw, 8, 2), linear(x + sw / 2, 0, x - sw / 2, 0, [[0, dusk('#F2DCCB', 0.86)], [1, dusk('#D8BDB8', 0.36)]])), stroke(`M${round(x - sw / 2 + 2)} ${top + 1}H${round(x + sw / 2 - 2)}`, '#FFE0B8', 1.4, 'stroke-opacity="0.6"'));
    }
    return this;
  }

  // Large window of a shop with things on display: shelves of [height above the sill, list of [picture, size]]
  shopWindow(x, y, w, h, colour, shelves) {
    const [left, top] = [x - w / 2, y - h];
    this.add(shape(rect(left - 10, top - 10, w + 20, h + 40, 5), SHADE, 'fill-opacity="0.4" transform="translate(-2 3)"'), shape(rect(left - 10, top - 10, w + 20, h + 40, 5), dusk(colour, 0.1)), shape(rect(left - 9, top - 10, w + 18, h + 38, 5), linear(left + w, top, left, y, [[0, dusk(mix(colour, '#FFFFFF', 0.1), 0.85)], [1, dusk(colour, 0.42)]])));
    const n = Math.max(2, Math.round(w / 46));
    for (let i = 0; i < n; i++) {
      // Panels below the glass with gaps of 6. They fill its width exactly: 116 with three panels
      // gives 34.7 each, and the last ends at the right edge.
      const [px, pw] = [left - 3 + (i * (w + 6)) / n + 3, (w + 6) / n - 6];
      this.add(shape(rect(px, y + 10, pw, 13, 2.5), dusk(colour, 0.1)), shape(rect(px + 1, y + 11.4, pw - 1.6, 11, 2), dusk(colour, 0.58)));
    }
    // Opens the clip to the glass; it is closed after the sheen, so the goods and boards cannot
    // spill over the frame.
    this.add(shape(rect(left - 1, top - 1, w + 2, h + 2, 5), '#5A2430'), `<g ${clip(rect(left, top, w, h, 4))}>`, shape(rect(left, top, w, h), linear(0, top, 0, y, [[0, '#FFE79A'], [0.55, '#FFC261'], [1, '#E97C3E']])));
    this.add(ellipse(x, top + 6, w * 0.52, h * 0.62, radial(x, top + 6, w * 0.5, [[0, '#FFFFE4', 0.6], [1, '#FFF2B0', 0]])));
    for (const [height, things] of shelves) {
      const board = y - height;
      // Height 0 is the sill itself and needs no board.
      if (height > 0) this.add(shape(rect(left, board, w, 5), '#A65A34'), shape(rect(left, board, w, 1.6), '#FFD98A'), shape(rect(left, board + 5, w, 7), linear(0, board + 5, 0, board + 12, [[0, '#8A3F2A', 0.4], [1, '#8A3F2A', 0]])));
      const total = things.reduce((sum, [, size]) => sum + size, 0);
      // Centres the row: pictures adding up to 108 in a window of 116 leave 4 on either side. A
      // row that is too wide starts left of the glass and is clipped evenly.
      let u = left + (w - total) / 2;
      for (const [code, size] of things) {
        this.add(ellipse(u + size / 2 - 1, board - 0.6, size * 0.42, 2.6, '#7A3428', 'fill-opacity="0.45"'), motif(code, u, board - size * 0.955, size, size, { tint: INDOORS }));
        u += size;
      }
    }
    this.add(shape(`M${round(left + w * 0.58)} ${top}h${round(w * 0.16)}l${round(-w * 0.3)} ${h}h${round(-w * 0.16)}Z`, '#FFFFFF', 'fill-opacity="0.13"'), shape(rect(left, top, w, 12), linear(0, top, 0, top + 12, [[0, '#5A2030', 0.5], [1, '#5A2030', 0]])), '</g>');
    const bars = Array.from({ length: n - 1 }, (_, i) => `M${round(left + ((i + 1) * w) / n)} ${top}V${y}`).join('');
    // Three or more panels give two bars at the thirds; two panels give a single bar in the
    // middle. A width of 116 rounds to three, 112 to two.
    if (n > 2) this.add(stroke(`M${round(left + w / 3)} ${top}V${y}M${round(left + (2 * w) / 3)} ${top}V${y}`, dusk(colour, 0.12), 5), stroke(`M${round(left + w / 3)} ${top}V${y}M${round(left + (2 * w) / 3)} ${top}V${y}`, dusk(colour, 0.62), 3));
    else this.add(stroke(bars, dusk(colour, 0.12), 5), stroke(bars, dusk(colour, 0.62), 3));
    this.add(shape(rect(left - 12, y + 2, w + 24, 6, 3), linear(left + w, 0, left, 0, [[0, dusk(mix(colour, '#FFE9C0', 0.5), 0.95)], [1, dusk(mix(colour, '#FFE9C0', 0.3), 0.5)]])));
    return this.glow(rect(left, top, w, h, 4), 13, 0.62);
  }
  // Striped cloth over x0..x1, hung at y, with a scalloped hem; lit from below by the shop
  awning(x0, x1, y, height, colour, second = '#FFF1D8', out = 9) {
    const n = Math.round((x1 - x0) / 20);
    // a gives the edges of the stripes at the wall, b those at the hem, which is wider by out at
    // both ends. Sharing n makes the stripes spread: over -122 to 110 there are 12, 19.3 wide
    // above and 20.8 below.
    const [a, b] = [(i) => x0 + ((x1 - x0) * i) / n, (i) => x0 - out + ((x1 - x0 + 2 * out) * i) / n];
    const hem = y + height;
    this.add(shape(rect(x0 - out, hem - 6, x1 - x0 + 2 * out, 30), linear(0, hem, 0, hem + 24, [[0, SHADE, 0.5], [1, SHADE, 0]])));
    for (let i = 0; i < n; i++) {
      const c = i % 2 ? second : colour;
      // Stripes grow brighter from left to right, towards the sun.
      const light = 0.46 + (0.3 * i) / n;
      const width = b(i + 1) - b(i);
      // The extra 0.4 lets a stripe reach under the next, so no hairline shows between them.
      this.add(shape(`M${round(a(i))} ${y}H${round(a(i + 1) + 0.4)}L${round(b(i + 1) + 0.4)} ${hem}H${round(b(i))}Z`, linear(0, y, 0, hem, [[0, dusk(mix(c, '#FFFFFF', 0.14), light + 0.22)], [0.7, dusk(c, light)], [1, dusk(c, light - 0.06)]])));
      // The scallop is half an ellipse as wide as its stripe, and its colour warms downwards,
      // where the light of the shop meets it.
      this.add(shape(`M${round(b(i))} ${hem - 0.5}H${round(b(i + 1) + 0.3)}V${hem + 7}A${round(width / 2)} ${round(width * 0.42)} 0 0 1 ${round(b(i))} ${hem + 7}Z`, linear(0, hem, 0, hem + 16, [[0, dusk(c, light - 0.12)], [1, mix(dusk(c, light), '#FFB45A', 0.4)]])));
    }
    return this.add(stroke(`M${x0} ${y + 1}H${x1}`, dusk(TRIM, 0.85), 4), stroke(`M${round(x0 - out)} ${hem}H${round(x1 + out)}`, '#FFE6B8', 1.6, 'stroke-opacity="0.5"'));
  }
  // Board on an iron arm, with a picture in place of lettering; side: which way it sticks out
  sign(x, y, side, code, colour, size = 40) {
    // Middle of the board, 16 plus half its size away from the wall: from 130 with a size of 42
    // that is 167. All later parts are placed from it, so side mirrors the whole sign.
    const cx = x + side * (size * 0.5 + 16);
    const iron = '#3A2858';
    this.add(stroke(`M${x} ${y}H${round(cx + side * size * 0.56)}M${x} ${y + 24}Q${round(x + side * 16)} ${y + 20} ${round(x + side * 22)} ${y}`, iron, 4.4), stroke(`M${x} ${y - 1}H${round(cx + side * size * 0.56)}`, '#C59AD0', 1.2, 'stroke-opacity="0.7"'), ball(cx + side * size * 0.6, y, 3.6));
    this.add(stroke(`M${round(cx - size * 0.3)} ${y}v10M${round(cx + size * 0.3)} ${y}v10`, iron, 2.4));
    const cy = y + 10 + size * 0.56;
    this.add(ellipse(cx - 3, cy + 4, size * 0.62, size * 0.6, SHADE, 'fill-opacity="0.35"'), ellipse(cx, cy, size * 0.63, size * 0.6, dusk(GOLD, 0.2)), ellipse(cx, cy - 0.6, size * 0.6, size * 0.57, linear(cx + size / 2, cy - size / 2, cx - size / 2, cy + size / 2, [[0, dusk('#FFE9A0', 1)], [0.5, dusk(GOLD, 0.8)], [1, dusk('#C97F25', 0.4)]])));
    this.add(ellipse(cx, cy, size * 0.5, size * 0.47, radial(cx + size * 0.15, cy - size * 0.15, size * 0.7, [[0, dusk(mix(colour, '#FFFFFF', 0.3), 0.95)], [1, dusk(colour, 0.4)]])));
    return this.add(motif(code, cx - size * 0.36, cy - size * 0.36, size * 0.72, size * 0.72, { tint: [0.96, 0.03, 0, 0, 0.02, 0, 0.84, 0, 0, 0.02, 0, 0, 0.82, 0, 0.04] }));
  }
  // Wall lantern
  lantern(x, y, side = 1) {
    const cx = x + side * 13;
    this.add(stroke(`M${x} ${y}Q${x + side * 4} ${y - 12} ${cx} ${y - 10}V${y - 4}`, '#3A2858', 3), shape(`M${cx - 7} ${y - 2}H${cx + 7}L${cx} ${y - 10}Z`, '#4A3468'), shape(`M${cx - 6} ${y - 2}H${cx + 6}L${cx + 4.5} ${y + 13}H${cx - 4.5}Z`, linear(0, y - 2, 0, y + 13, GLASS), 'stroke="#3A2858" stroke-width="1.6" stroke-linejoin="round"'), stroke(`M${cx - 5} ${y + 14}H${cx + 5}`, '#3A2858', 2.6));
    // Pushed directly, without glow(): the gradient fades to nothing at 30, so it needs no blur.
    this.lights.push(ellipse(cx, y + 5, 30, 30, radial(cx, y + 5, 30, [[0, '#FFC060', 0.75], [0.4, '#FF9A40', 0.25], [1, '#FF8A3C', 0]])));
    return this;
  }
  // A small picture that stands outside, with its contact shadow
  stand(code, x, y, size, tint = OUTDOORS) {
    // The picture reaches 0.035 of its size below y, so it sits in its shadow, which lies a little
    // to the left, away from the sun.
    return this.add(ellipse(x - 3, y - 1, size * 0.42, size * 0.09, SHADE, 'fill-opacity="0.42"'), motif(code, x - size / 2, y - size * 0.965, size, size, { tint }));
  }
}

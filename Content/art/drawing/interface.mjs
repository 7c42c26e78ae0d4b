// The parts of the interface. Every part has its own size and, around it, room for its shadow.
// slice: how far its corners reach (left, top, right, bottom) when it is stretched; content: where its content may lie.
import { writeCollection } from './sprites.mjs';

/**
 * Stops as [offset, colour], with an optional opacity as the third value. The order matters:
 * bookLight takes the entry at index 2 as the flat middle, and others replace the first entry
 * through slice(1).
 */
const GILT = [[0, '#FFF3BC'], [0.28, '#FFCF5C'], [0.62, '#E59A2B'], [1, '#A8611A']];
const EDGE = '#7A3F14';
const INK = '#1E0F2A';
const PLUM = '#2A1536';

// [light, mid, dark, lip, edge, pale line below]
const RANKS = {
  leaf: ['#B9EE62', '#63C63F', '#35A243', '#23733A', '#1B5A31', '#CDFF8C'],
  sky: ['#8BE6FF', '#35AEEA', '#2184D0', '#1B5A9C', '#17487E', '#96EBFF'],
  cream: ['#FFFDF4', '#FBEBC8', '#F0D29A', '#C8924C', '#9E6A34', '#FFFFFF'],
  crystal: ['#B4CCFF', '#6C8DF5', '#4257CE', '#2A3692', '#232B78', '#C2D4FF'],
  berry: ['#FF9DB0', '#F0486F', '#CB2458', '#8E1542', '#741036', '#FFBEC8'],
  plum: ['#A06BC0', '#6B3E86', '#4A2862', '#2E1840', '#24112F', '#C896E6'],
  disabled: ['#E6DDD8', '#CDBFBE', '#B5A5A8', '#8F7F86', '#7A6A73', '#FFFFFF'],
};

/**
 * Rounds to two decimals, and the plus turns the text back into a number, so 12.50 is written as
 * 12.5 and a tiny negative rest as 0. The value has to be a number already, as toFixed does not
 * exist on text.
 */
const n = (value) => +value.toFixed(2);
/**
 * Outline of a rounded rectangle, clockwise from the left end of its upper edge. Beyond the
 * starting point all commands are relative, so each side is the full length less two radii.
 */
const rounded = (x, y, w, h, r) => {
  // The radius is held to half of the shorter side. A box of 100 by 40 with radius 28 gets 20: its
  // upper edge is 60 long, its sides are 0, and it becomes a pill instead of crossing itself.
  const q = Math.min(r, w / 2, h / 2);
  return `M${n(x + q)} ${n(y)}h${n(w - 2 * q)}a${n(q)} ${n(q)} 0 0 1 ${n(q)} ${n(q)}v${n(h - 2 * q)}a${n(q)} ${n(q)} 0 0 1 ${n(-q)} ${n(q)}h${n(2 * q - w)}a${n(q)} ${n(q)} 0 0 1 ${n(-q)} ${n(-q)}v${n(2 * q - h)}a${n(q)} ${n(q)} 0 0 1 ${n(q)} ${n(-q)}z`;
};
/**
 * A square whose radius is half its side: the straight pieces shrink to nothing and four quarter
 * arcs remain. It starts at the top and runs clockwise, and can be joined to other outlines as
 * text, for instance to cut a hole with the evenodd rule.
 */
const disc = (cx, cy, r) => rounded(cx - r, cy - r, 2 * r, 2 * r, r);

/**
 * One picture under construction. Its origin is the upper left corner of the part itself; shadows
 * and overhangs lie at negative coordinates or beyond width and height. The methods for gradients,
 * clips and blur store a definition and return text to be used in an attribute. Those that draw
 * append to the body and return the part, so they can be chained; what is drawn later covers what
 * came before.
 */
class Part {
  constructor(name, width, height, margin, options = {}) {
    // One number counts for all four sides, so 2 becomes 2, 2, 2, 2. An array has to hold exactly
    // four numbers, in the order left, top, right, bottom; with another length the array itself
    // would end up as each margin.
    const [left, top, right, bottom] = [margin].flat().length === 4 ? margin : Array(4).fill(margin);
    // Options are spread last and become plain fields, among them slice, content and notes. They
    // have to be there from the start, because bookLight looks at slice while the part is being
    // drawn.
    Object.assign(this, { name, width, height, view: [left, top, right, bottom], ...options });
    this.definitions = [];
    this.body = [];
  }
  /**
   * Stores one definition and returns a reference to it. The id is the position in the list, so
   * ids are unique within one picture only and entries must not be removed. The id is taken before
   * the callback runs; a callback that called define itself would give out the same id twice.
   */
  define(text) {
    const id = `p${this.definitions.length}`;
    this.definitions.push(text(id));
    return `url(#${id})`;
  }
  stops(list) {
    // Compared with null on purpose: an opacity of 0 has to be written, as many gradients fade out
    // to it. Only a stop without a third value goes without the attribute.
    return list.map(([offset, colour, opacity]) => `<stop offset="${offset}" stop-color="${colour}"${opacity == null ? '' : ` stop-opacity="${opacity}"`}/>`).join('');
  }
  linear(x1, y1, x2, y2, list) {
    // The ends are given in drawing units, not as shares of the shape. Several shapes filled with
    // the same gradient therefore share one continuous run of light, and the gradient also works
    // for straight lines.
    return this.define((id) => `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="${n(x1)}" y1="${n(y1)}" x2="${n(x2)}" y2="${n(y2)}">${this.stops(list)}</linearGradient>`);
  }
  // leaning towards the light by the shape's own proportions: from (.5 + lean, 0) to (.5 - lean, 1) of its bounds
  leaning(lean, list) {
    // Without gradientUnits the numbers are shares of the bounds of whatever is painted. With a
    // lean of 0.25 the light runs from (0.75, 0) to (0.25, 1). The same paint thus adapts to each
    // shape that uses it, but a shape needs both width and height: a level or upright straight
    // line has no bounds to measure by.
    return this.define((id) => `<linearGradient id="${id}" x1="${n(0.5 + lean)}" y1="0" x2="${n(0.5 - lean)}" y2="1">${this.stops(list)}</linearGradient>`);
  }
  radial(cx, cy, r, list) {
    return this.define((id) => `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="${n(cx)}" cy="${n(cy)}" r="${n(r)}">${this.stops(list)}</radialGradient>`);
  }
  // light from the upper right; lean: degrees away from straight down
  lit(x, y, w, h, list, lean = 20) {
    // A unit vector that points down and, for a positive lean, to the left. The lean has to stay
    // under 90 degrees, since only the horizontal share is made positive below.
    const [dx, dy] = [-Math.sin((lean * Math.PI) / 180), Math.cos((lean * Math.PI) / 180)];
    // Half the extent of the box along that direction, so that the first and the last stop just
    // touch opposite corners. A square of 40 with a lean of 20 gives (13.7 + 37.6) / 2 = 25.6, and
    // the gradient starts at about (28.8, -4.1), a little above the box.
    const half = (Math.abs(w * dx) + h * dy) / 2;
    return this.linear(x + w / 2 - dx * half, y + h / 2 - dy * half, x + w / 2 + dx * half, y + h / 2 + dy * half, list);
  }
  down(y1, y2, list) {
    return this.linear(0, y1, 0, y2, list);
  }
  /**
   * Returns a whole filter attribute, not just a reference. What lies outside the filter's region
   * is cut off: it runs from 80 above to 80 below the part, and to 80 beyond its right edge. On
   * the left it goes half a width further, which the ribbon needs, as it is drawn around a moved
   * origin from minus half its width.
   */
  blur(deviation) {
    const { width, height } = this;
    return `filter="${this.define((id) => `<filter id="${id}" filterUnits="userSpaceOnUse" x="${n(-80 - width / 2)}" y="-80" width="${n(160 + width * 1.5)}" height="${height + 160}"><feGaussianBlur stdDeviation="${deviation}"/></filter>`)}"`;
  }
  path(d, fill, more = '') {
    // The extra attributes get their space only when there are any. They must not repeat one that
    // is written here, fill for instance, as an attribute that occurs twice makes the SVG invalid.
    this.body.push(`<path d="${d}" fill="${fill}"${more && ` ${more}`}/>`);
    return this;
  }
  line(d, colour, width, more = '') {
    // The stroke lies half on each side of the outline. Many parts rely on this and draw one
    // outline twice: 8 wide in a dark colour and then 5 wide in gold leaves a dark border of 1.5
    // on both sides of the gold.
    return this.path(d, 'none', `stroke="${colour}" stroke-width="${width}" stroke-linecap="round" ${more}`);
  }
  shadow(d, colour, opacity, deviation, dx, dy) {
    // The whole outline is filled, moved and blurred, so this has to be called before the shape
    // that throws the shadow. Opacity, transform and filter are already taken here, and there is
    // no way to pass a fill rule.
    return this.path(d, colour, `opacity="${opacity}" transform="translate(${dx} ${dy})" ${this.blur(deviation)}`);
  }
  // shadow inside a shape: the blurred rest of the plane, cut to the shape
  sunk(d, colour, opacity, deviation, dx, dy) {
    // The clip sits on the group around the path. On the path itself it would be moved along by
    // the transform, and nothing would reach into the shape.
    const clip = this.define((id) => `<clipPath id="${id}"><path d="${d}"/></clipPath>`);
    this.body.push(`<g clip-path="${clip}"><path d="M-60 -60H${this.width + 60}V${this.height + 60}H-60Z${d}" fill="${colour}" fill-rule="evenodd" opacity="${opacity}" transform="translate(${dx} ${dy})" ${this.blur(deviation)}/></g>`);
    return this;
  }
  /**
   * The callback runs at once, between the two pushes, so all that it draws on this part lands
   * inside the group. Gradients and clips made meanwhile go to the list of definitions and are not
   * affected.
   */
  group(attributes, draw) {
    this.body.push(`<g ${attributes}>`);
    draw();
    this.body.push('</g>');
    return this;
  }
  /**
   * Put together anew on each read, so it should be read when the drawing is finished. The view
   * starts at minus the left and upper margins, which keeps the origin at the corner of the part:
   * a large button of 120 by 80 with margins 16, 12, 16, 22 yields the view -16 -12 152 114.
   */
  get text() {
    const [left, top, right, bottom] = this.view;
    const [w, h] = [n(this.width + left + right), n(this.height + top + bottom)];
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="${-left} ${-top} ${w} ${h}"><defs>${this.definitions.join('')}</defs>${this.body.join('')}</svg>`;
  }
}

// ---- buttons ----
const STATES = { '': [0, ''], '-hover': [0, 'style="filter:brightness(1.07) saturate(1.05)"'], '-pressed': [4, 'style="filter:brightness(0.95)"'] };
function face(part, rank, w, h, r, lip, state) {
  // The rank has to be a key of RANKS and the state a key of STATES, where the empty string is the
  // button at rest; anything else fails here.
  const [light, mid, dark, low, edge, bounce] = RANKS[rank];
  const [down, look] = STATES[state];
  // Pressing moves the face down by 4, but never further than its lip is high. A large button has
  // a lip of 7 and keeps 3 of it in sight; the round plus has only 3 and sinks completely. The
  // face is shorter than the button by the lip, so its lower edge does not pass the bottom.
  const [y, faceHeight] = [Math.min(down, lip), h - lip];
  const body = rounded(0, y, w, faceHeight, r);
  // These three layers do not depend on the state: shadow, edge plate 2 outside, and the dark
  // plate whose uncovered strip is the lip. Only the face moves over them.
  part.shadow(rounded(0, 0, w, h, r), PLUM, 0.38, 4.5, -1, 6).path(rounded(-2, -2, w + 4, h + 4, r + 2), edge).path(rounded(0, 0, w, h, r), low);
  // The look for hover and press lies on this group alone, so the edge, lip and shadow keep their
  // colour in all states.
  return part.group(look, () => {
    part.path(body, part.lit(0, y, w, faceHeight, [[0, light], [0.52, mid], [1, dark]], 15));
    // Two crisp lines: white along the upper edge of the face, and the pale colour of the rank
    // along the lower one.
    part.sunk(body, '#FFFFFF', 0.65, 0.01, 0, 2).sunk(body, bounce, 0.45, 0.01, 0, -2);
    // A radius of half the height means a disc, and that gets an oval gloss. The buttons with a
    // rank and a size have smaller radii, 26 of 80 for instance, and get a band instead. The
    // band's radius is r - 7, so r has to be more than 7.
    const round = r * 2 >= h;
    // The oval is centred at 0.26 of the face and reaches 0.2 up and down, which is why its
    // gradient runs from 0.06 to 0.46.
    if (round) part.path(`M${n(w * 0.16)} ${n(y + faceHeight * 0.26)}a${n(w * 0.34)} ${n(faceHeight * 0.2)} 0 0 1 ${n(w * 0.68)} 0a${n(w * 0.34)} ${n(faceHeight * 0.2)} 0 0 1 ${n(-w * 0.68)} 0z`, part.down(y + faceHeight * 0.06, y + faceHeight * 0.46, [[0, '#FFFFFF', 0.42], [1, '#FFFFFF', 0.06]]));
    else part.path(rounded(7, y + 5, w - 14, faceHeight * 0.38, r - 7), part.down(y + 5, y + 5 + faceHeight * 0.38, [[0, '#FFFFFF', 0.42], [1, '#FFFFFF', 0.06]]));
  });
}
function buttons() {
  // Width, height, corner radius and lip.
  const sizes = { large: [120, 80, 26, 7], medium: [90, 56, 18, 5], small: [60, 38, 13, 4] };
  const list = [];
  // Five ranks with three sizes and three states, and the disabled one with the state at rest
  // only: 48 parts. The slices reach 4 beyond the radius: a large button has 30 at each side and
  // can only be widened between them.
  for (const rank of ['leaf', 'sky', 'cream', 'crystal', 'berry', 'disabled'])
    for (const [size, [w, h, r, lip]] of Object.entries(sizes))
      for (const state of rank === 'disabled' ? [''] : Object.keys(STATES))
        list.push(face(new Part(`button-${rank}-${size}${state}`, w, h, [16, 12, 16, 22], { slice: `${r + 4} 0 ${r + 4} 0`, content: `${r - 6} 2 ${r - 6} ${lip + 2}`, notes: 'stretch sideways only' }), rank, w, h, r, lip, state));
  // round ones: size, lip, width of their gilt ring, and whether it lies on top of the edge
  const rounds = { main: ['leaf', 116, 7, 4, true], hint: ['leaf', 76, 5, 3], 'small-hint': ['plum', 64, 5, 3], tool: ['plum', 54, 4, 3], close: ['berry', 46, 4, 3, true], plus: ['leaf', 36, 3, 0] };
  for (const [name, [rank, size, lip, ring, onTop]] of Object.entries(rounds))
    for (const state of [...Object.keys(STATES), '-disabled']) {
      // The content lies higher than the middle, with 0.08 of the size above and 0.2 below,
      // because the lip takes up room at the bottom.
      const part = new Part(`round-${name}${state}`, size, size, [18, 14, 18, 24], { content: `${n(size * 0.14)} ${n(size * 0.08)} ${n(size * 0.14)} ${n(size * 0.2)}` });
      const c = size / 2;
      // A ring of width 0, as for the plus, leaves this out altogether. Otherwise the gilt disc
      // lies under the face and shows only outside it.
      if (ring) part.shadow(disc(c, c, c + 3), PLUM, 0.5, 3.5, -2, 5).path(disc(c, c, c + ring + 1.5), EDGE).path(disc(c, c, c + ring), '#FFCF5C');
      // There is no '-disabled' in STATES, so such a button is drawn in the disabled rank and in
      // the state at rest.
      if (state === '-disabled') face(part, 'disabled', size, size, c, lip, '');
      else face(part, rank, size, size, c, lip, state);
      // The face brings its own edge, 2 wide, which covers the inner part of the ring. Here the
      // ring is drawn once more above it: for the main button the radius is 58 and the ring 4, so
      // the stroke around 60 covers 58 to 62. The thin dark line then parts it from the face.
      if (onTop) part.line(disc(c, c, c + ring / 2), part.leaning(0.25, [[0, '#FFF0B0'], [0.35, '#FFCF5C'], [1, '#F0B03C']]), ring).line(disc(c, c, c - 0.75), EDGE, 1.5, 'opacity="0.8"');
      list.push(part);
    }
  // Five larger on each side than the large button of 120 by 80, with slices of 36 so that the
  // corners of both keep together when stretched.
  const ring = new Part('button-ring', 130, 90, 2, { slice: '36 0 36 0', content: '5 5 5 5', notes: 'around the large main button, 5 outside' });
  list.push(ring.line(rounded(2, 2, 126, 86, 29), EDGE, 7).line(rounded(2, 2, 126, 86, 29), ring.leaning(0.25, [[0, '#FFF0B0'], [0.35, '#FFCF5C'], [1, '#F0B03C']]), 4));
  // One outline stroked twice: 9 wide in the edge colour and 5 wide in white, which leaves a
  // border of 2 all round. These names share the prefix sign- with those made in controls, so no
  // name may occur in both places.
  const sign = (name, d, edge) => new Part(`sign-${name}`, 24, 24, 2, { notes: 'scale freely' }).line(d, edge, 9, 'stroke-linejoin="round"').line(d, '#FFFFFF', 5, 'stroke-linejoin="round"');
  list.push(sign('plus', 'M12 4v16M4 12h16', '#1E6A34'), sign('close', 'M5 5l14 14M19 5L5 19', '#8E1542'), sign('pause', 'M7 4v16M17 4v16', PLUM), sign('tick', 'M4 13l5.5 5.5L20 6', '#1E6A34'), sign('arrow', 'M8 4l8 8l-8 8', PLUM));
  return list;
}

// ---- book: cover, pages, corner plates ----
const PLATE = 'M-3 62V24Q-3 -3 24 -3H62Q60 11 47 13Q33 14 24 24Q14 33 13 47Q11 60 -3 62Z';
function plate(part, transform, shadow = true) {
  // Drawn for the upper left corner and placed by the transform, which may mirror it. The shadow
  // is inside the group as well, so its offset is mirrored too.
  part.group(`transform="${transform}"`, () => {
    if (shadow) part.shadow(PLATE, PLUM, 0.5, 2.5, 1, 3);
    // One gilt for the plate and its stud: as it goes by the bounds of each shape, the small stud
    // shows the full run from light to dark by itself.
    const gilt = part.leaning(0.25, GILT);
    part.path(PLATE, gilt, `stroke="${EDGE}" stroke-width="1.5"`).line('M3 52V26Q3 3 26 3H52', '#FFF6CF', 1.6, 'opacity="0.9"');
    part.path(disc(14.5, 14.5, 5), '#8F4A17').path(disc(15, 13.8, 4.4), gilt).path(disc(16.3, 12.5, 1.5), '#FFFFFF');
  });
}
// Woven cloth: rows of dashes, light and dark in turn
function weave(part, d, w, h) {
  const clip = part.define((id) => `<clipPath id="${id}"><path d="${d}"/></clipPath>`);
  // Every fourth line from the given start: a height of 10 gives 1, 5 and 9 when it starts at 1.
  // The threads begin at 0 and end at w and h, so these have to reach as far as the visible cloth
  // does, which may be more than the size of the part.
  const rows = (from) => Array.from({ length: Math.ceil((h - from) / 4) }, (_, i) => `M0 ${from + i * 4}H${w}`).join('');
  const columns = (from) => Array.from({ length: Math.ceil((w - from) / 4) }, (_, i) => `M${from + i * 4} 0V${h}`).join('');
  part.group(`clip-path="${clip}" fill="none" stroke-dasharray="2 2"`, () => {
    // Pushed directly, as path would write a fill and override the one from the group. Dashes of 2
    // with gaps of 2 are moved by 2 in every second row, so that the threads seem to pass over and
    // under each other.
    part.body.push(`<path d="${rows(1)}" stroke="#FFFFFF" stroke-opacity="0.1"/><path d="${rows(3)}" stroke="#FFFFFF" stroke-opacity="0.1" stroke-dashoffset="2"/>`);
    part.body.push(`<path d="${columns(1)}" stroke="${INK}" stroke-opacity="0.13" stroke-dashoffset="2"/><path d="${columns(3)}" stroke="${INK}" stroke-opacity="0.13"/>`);
  });
}
// A sliced book repeats its edges: between the corners its light stays the same, else every joint would show.
function bookLight(part, lean, list) {
  // Books that are not sliced are shown in one piece and can have light that leans across them.
  if (!part.slice) return part.leaning(lean, list);
  // The height of the corner as a share of the part, less 4 to end before the joint. For the book
  // of 264 with slices of 72 that is 68 / 264 = 0.258.
  const corner = (+part.slice.split(' ')[1] - 4) / part.height;
  // The colour that fills all between the corners: index 2 of the four gilt stops, index 1 of a
  // list of three.
  const middle = list[Math.floor(list.length / 2)][1];
  // Stops above the middle are squeezed into the upper corner and those below it into the lower
  // one: 0.28 moves to 0.144, and 0.62 to 0.804. A stop at exactly 0.5 falls into neither list,
  // and an opacity is dropped, so the lists passed in should be opaque.
  const upper = list.filter(([at]) => at < 0.5).map(([at, colour]) => [at * 2 * corner, colour]);
  const lower = list.filter(([at]) => at > 0.5).map(([at, colour]) => [1 - (1 - at) * 2 * corner, colour]);
  // Straight down, not leaning: any change from left to right would show where the upper and lower
  // edges repeat.
  return part.down(0, part.height, [...upper, [corner, middle], [1 - corner, middle], ...lower]);
}
// The boards of a book: gilt rim, cloth and stitches
function bind(part, w, h) {
  const cover = rounded(4, 4, w - 8, h - 8, 24);
  // The gilt board is 4 larger than the cloth on each side, and this border is the rim. The light
  // comes from bookLight, so a sliced book must already have its slice here.
  part.path(rounded(0, 0, w, h, 28), bookLight(part, 0.25, GILT), `stroke="${EDGE}" stroke-width="1.5"`);
  part.path(cover, bookLight(part, 0.2, [[0, '#9461B3'], [0.35, '#6B3E86'], [1, '#40225A']]), 'stroke="#2E1840"');
  weave(part, cover, w, h);
  part.line(rounded(10.5, 10.5, w - 21, h - 21, 18), '#F7D68C', 1.6, 'stroke-opacity="0.6" stroke-dasharray="7 5"');
}
function corners(part, w, h) {
  // Moving by the width and then mirroring turns x into w - x, so one drawing serves all four
  // corners. They are drawn last, as they lie over the rim and the edge of the cloth.
  for (const turn of ['translate(0 0)', `translate(${w} 0) scale(-1 1)`, `translate(0 ${h}) scale(1 -1)`, `translate(${w} ${h}) scale(-1 -1)`]) plate(part, turn);
  return part;
}
function book(name, w, h, { spread = false, ...options } = {}) {
  // A spread has 4 more room below for the end of its silk ribbon. Options come last and can
  // replace the content given here.
  const part = new Part(name, w, h, [64, 44, 52, spread ? 76 : 72], { content: '44 50 44 50', ...options });
  part.shadow(rounded(0, 0, w + 8, h + 8, 32), INK, 0.55, 16, -8, 10);
  const m = w / 2;
  if (spread) {
    // The silk starts 10 above the lower edge and hangs 44 below it. It is drawn before the
    // boards, so they hide its upper end and it seems to come out from between the pages.
    const silk = `M${m + 26} ${h - 10}h24v54l-12 -10l-12 10Z`;
    part.shadow(silk, INK, 0.5, 3, -3, 4).path(silk, '#D42C5C', 'stroke="#7E1240" stroke-width="1.5"').line(`M${m + 30} ${h}v34M${m + 46} ${h}v34`, '#FFD873', 1.5);
  }
  // One sheet, moved down by the given amount. The four calls go from the lowest to the top one,
  // each 2 higher than the last, so a strip of 2 of each lower sheet stays in sight and makes the
  // thickness of the pages.
  const sheet = (down, fill) => part.path(rounded(18, 18 + down, w - 36, h - 42, 14), fill);
  bind(part, w, h);
  part.path(rounded(16, 18, w - 32, h - 32, 15), INK, 'opacity="0.4"');
  sheet(6, '#C99A5B');
  sheet(4, '#FBEBC8');
  sheet(2, '#C99A5B');
  sheet(0, bookLight(part, 0.2, [[0, '#FFFCF1'], [0.55, '#FDF1D6'], [1, '#F6DFB4']]));
  // The fine line printed around a page. Only its place and width vary, as a spread has two of
  // them.
  const keyline = (x, width) => part.line(rounded(x, 28.5, width, h - 63, 9), '#D9B47A', 1.3, 'opacity="0.75"');
  if (spread) {
    // The stops span 120 around the fold: the darkest is at 0.5, right in the middle, and the
    // bright one at 0.72 lies 26 to the right of it, where the page curves up. Both ends are
    // clear, so the shading has no visible border.
    const spine = [[0, '#8A4E33', 0], [0.36, '#8A4E33', 0.1], [0.5, '#6B3426', 0.42], [0.56, '#8A4E33', 0.12], [0.72, '#FFFFFF', 0.55], [1, '#FFFFFF', 0]];
    part.path(`M${m - 60} 18h120v${h - 42}h-120z`, part.linear(m - 60, 0, m + 60, 0, spine));
    // The left line ends at m - 20.5 and the right one starts at m + 20.5 and ends 28.5 before the
    // edge, so the two pages mirror each other around the fold.
    keyline(28.5, m - 49);
    keyline(m + 20.5, m - 49);
  } else keyline(28.5, w - 57);
  return corners(part, w, h);
}

// The same book closed, and what is stamped on it
function closedBook() {
  // The same size and slices as the open book that is sliced, so bookLight gives both covers the
  // same joints.
  const part = new Part('book-cover', 264, 264, 0, { slice: '72 72 72 72', notes: 'over the whole screen while the place changes; repeat the edges' });
  bind(part, 264, 264);
  return corners(part.line(rounded(20, 20, 224, 224, 12), '#F7C860', 1.4, 'opacity="0.55"'), 264, 264);
}
const LARK = 'M-34 -58Q-26 -74 -8 -70Q8 -66 16 -48Q26 -34 52 -22L58 -10L38 -12Q20 -2 0 -4Q-24 -8 -28 -30Q-28 -40 -34 -58ZM-16 -68Q-18 -84 -4 -88Q-4 -78 2 -70ZM-31 -62L-50 -62L-30 -49Z';
function emblem() {
  const part = new Part('emblem', 220, 220, 6, { notes: 'stamped on the closed book' });
  const gilt = part.lit(0, 0, 220, 220, GILT);
  part.path(disc(110, 110, 106), '#2A1536', 'opacity="0.45"').sunk(disc(110, 110, 106), INK, 0.8, 5, -2, 5);
  part.line(disc(110, 110, 106), gilt, 5).line(disc(110, 110, 96), gilt, 1.6);
  // ray is declared further down as a constant. That works because the emblem is drawn only when
  // writeInterface runs, after the whole module has been evaluated. The disc drawn afterwards
  // covers the inner 66 of the rays, and only the part up to 92 remains.
  part.path(Array.from({ length: 24 }, (_, i) => ray(110, 110, 92, 2.2, i * 15)).join(''), gilt, 'opacity="0.4"').path(disc(110, 110, 66), part.radial(110, 104, 66, [[0, '#4A2862'], [1, '#341B49']]));
  part.group('transform="translate(108 152) scale(1.12)"', () => {
    // The bird is drawn around its own origin near its foot, which the group moves and enlarges.
    // Its shadow is the same outline, moved slightly, without blur.
    part.path(LARK, INK, 'opacity="0.6" transform="translate(-1.5 2.5)"').path(LARK, part.linear(30, -90, -20, 0, GILT), `stroke="${EDGE}" stroke-width="1.2" stroke-linejoin="round"`);
    part.line('M-6 -44Q10 -46 22 -30Q34 -20 46 -17Q24 -8 8 -14Q-6 -22 -6 -44M2 -32Q14 -22 32 -18', EDGE, 2, 'opacity="0.75"').path(disc(-17, -58, 4), EDGE);
  });
  return part;
}

function ribbon(w) {
  const h = 54;
  const r = w / 2;
  const part = new Part(`ribbon-${w}`, w, h, [64, 20, 64, 30], { content: '12 2 12 6', notes: 'arched: no slices' });
  // The origin moves to the middle of the upper edge, so that left and right are plus and minus r
  // and the tails can be mirrored by a scale of -1.
  part.group(`transform="translate(${r} 0)"`, () => {
    part.shadow(`M${-r} 8Q0 2 ${r} 8V${h + 8}Q0 ${h + 2} ${-r} ${h + 8}Z`, INK, 0.5, 5, -3, 5);
    for (const side of [1, -1])
      part.group(`transform="scale(${side} 1)"`, () => {
        // The tail reaches 46 beyond the band and is notched back to 30. It starts 26 inside the
        // band, which is drawn later and hides that end.
        part.path(`M${r - 26} 14H${r + 46}L${r + 30} ${14 + h / 2}L${r + 46} ${h + 14}H${r - 26}Z`, part.down(14, h + 14, [[0, '#B81F4E'], [1, '#8A1240']]), 'stroke="#6A0D35" stroke-width="1.5" stroke-linejoin="round"');
        part.line(`M${r - 22} 20H${r + 37}M${r - 22} ${h + 8}H${r + 37}`, '#FFCF5C', 2, 'opacity="0.7"');
        // The dark triangle is the fold between the band and the tail behind it.
        part.path(`M${r - 26} ${h + 14}L${r} ${h}L${r - 26} ${h - 1}Z`, '#560A2C');
      });
    // A control point 12 above the ends lifts the curve by half of that, so the band rises 6 in
    // its middle. The lower edge is bent by the same amount and the band stays 54 high throughout.
    part.path(`M${-r} 0Q0 -12 ${r} 0V${h}Q0 ${h - 12} ${-r} ${h}Z`, part.leaning(0.1, [[0, '#FF7C93'], [0.3, '#E83D66'], [1, '#B31B4B']]), 'stroke="#7E1240" stroke-width="1.5"');
    part.line(`M${2 - r} 2Q0 -10 ${r - 2} 2`, '#FFC3CC', 1.6, 'opacity="0.9"');
    part.path(`M${-r} 7Q0 -5 ${r} 7M${-r} ${h - 7}Q0 ${h - 19} ${r} ${h - 7}`, 'none', 'stroke="#FFD873" stroke-width="2"');
  });
  return part;
}

// ---- docks ----
function dock(name, w, h, outline, stitches, bright, rim, notes, slice) {
  const part = new Part(name, w, h, [24, 52, 24, 0], { notes, slice });
  part.shadow(outline, PLUM, 0.5, 6, -3, 4);
  // The dark stroke of 8 goes under the cloth, and the rim of 5 is drawn once the weave is done,
  // since the threads would otherwise run over its inner half.
  part.path(outline, part.down(0, h, [[0, '#8A57A8'], [bright, '#6B3E86'], [1, '#3E2054']]), `stroke="${EDGE}" stroke-width="8"`);
  // The outline runs 18 below the part so that its lower border stays out of view; the weave is
  // made 20 longer to fill the cloth that far.
  weave(part, outline, w, h + 20);
  // rim is a function, as a gradient has to be defined on the part that uses it, and the part does
  // not exist yet when dock is called.
  part.path(outline, 'none', `stroke="${rim(part)}" stroke-width="5"`).line(stitches, '#F7D68C', 1.6, 'stroke-opacity="0.55" stroke-dasharray="7 5"');
  plate(part, 'translate(0 0)', false);
  plate(part, `translate(${w} 0) scale(-1 1)`, false);
  return part;
}
function docks() {
  // The town's dock comes in three parts, as its wings are as long as there are buttons. Behind their inner ends they run on.
  const gold = (part) => part.linear(0, 0, 100, 0, [[0, '#FFCF5C'], [1, '#FFCF5C']]);
  // Draws one piece of the dock. The outlines passed in run on beyond the view wherever two pieces
  // meet, so that no border is seen there.
  const cloth = (name, w, margins, outline, stitches, options) => {
    const part = new Part(name, w, 76, margins, options);
    part.shadow(outline, PLUM, 0.5, 6, -3, 4).path(outline, part.down(0, 76, [[0, '#8A57A8'], [0.12, '#6B3E86'], [1, '#3E2054']]), `stroke="${EDGE}" stroke-width="8"`);
    weave(part, outline, w + 8, 96);
    part.path(outline, 'none', `stroke="${gold(part)}" stroke-width="5"`).line(stitches, '#F7D68C', 1.6, 'stroke-opacity="0.55" stroke-dasharray="7 5"');
    return part;
  };
  // No margin at the right: the view ends at 240 while the outline goes on to 300, so the wing is
  // cut in the middle of its cloth. The slice keeps the left 76 with the corner plate, and the
  // rest can be repeated.
  const wing = cloth('dock-wing', 240, [24, 52, 0, 0], 'M0 90V26Q0 0 26 0H300V90Z', 'M9 90V28Q9 9 28 9H300', { slice: '76 0 0 0', notes: 'left one; mirror it for the right; repeat its middle' });
  plate(wing, 'translate(0 0)', false);
  // Both ends are cut like the inner end of the wing, with the upper edge at 0 to meet it. Between
  // them it rises to 34 above, for which the upper margin has room.
  const hump = cloth('dock-hump', 240, [0, 52, 0, 0], 'M-60 90V0H10C40 0 40 -34 86 -34H154C200 -34 200 0 230 0H300V90Z', 'M-60 9H12C48 9 46 -25 88 -25H152C194 -25 192 9 228 9H300', { notes: 'between the wings, for the main button' });
  const tile = new Part('dock-tile', 68, 60, [14, 6, 14, 22], { content: '4 0 4 4', notes: 'pictures rise 13 above it' });
  // The two plates under the tile are its edge and a brown one that reaches 3 further down; the
  // edge plate is drawn second and covers most of the other.
  tile.shadow(rounded(0, 0, 68, 60, 20), INK, 0.5, 3.5, -1, 8).path(rounded(-1, 3, 70, 62, 21), '#B5701F').path(rounded(-2, -2, 72, 64, 22), EDGE);
  tile.path(rounded(0, 0, 68, 60, 20), tile.lit(0, 0, 68, 60, [[0, '#FFFDF3'], [0.55, '#FCEBC6'], [1, '#F2D094']]));
  tile.sunk(rounded(0, 0, 68, 60, 20), '#FFFFFF', 1, 0.01, 0, 2).sunk(rounded(0, 0, 68, 60, 20), '#D6A054', 0.55, 0.01, 0, -3);
  return [
    wing,
    hump,
    dock('dock-round', 1000, 112, 'M0 130V28Q0 0 28 0H972Q1000 0 1000 28V130Z', 'M9 120V30Q9 9 30 9H970Q991 9 991 30V120', 0.15, (part) => part.linear(0, 0, 1000, 0, [[0, '#FFCF5C'], [1, '#FFCF5C']]), 'repeat its middle sideways', '80 0 80 0'),
    tile,
  ];
}

// ---- smaller panels ----
function panels() {
  const list = [];
  // The part enters the list before anything is drawn on it; the drawing follows on the returned
  // part. The order of these calls is the order of the rows in the table.
  const add = (...args) => {
    const part = new Part(...args);
    list.push(part);
    return part;
  };
  const sunkBox = rounded(0, 0, 80, 80, 18);
  // The white plate lies 2 lower than the box, and what shows of it below is a pale line that
  // makes the box look pressed into the page. Several of the sunk parts that follow do the same.
  add('box', 80, 80, [0, 0, 0, 3], { slice: '24 24 24 24', content: '18 12 18 12', notes: 'sunk into a page' })
    .path(rounded(0, 2, 80, 80, 18), '#FFFFFF', 'opacity="0.8"');
  // The box was not kept in a variable, because its first path is chained to add. It is fetched
  // here as the last entry, so no other add may come between.
  const inset = list.at(-1);
  inset.path(sunkBox, inset.lit(0, 0, 80, 80, [[0, '#F9E6BF'], [1, '#F0D19B']])).sunk(sunkBox, '#7A4628', 0.3, 2.5, 0, 2).line(rounded(0.75, 0.75, 78.5, 78.5, 17.2), '#DDB67A', 1.5);
  const place = add('place', 240, 60, 0, { slice: '24 24 24 24', notes: 'colours a row from its left end on' });
  // White with falling opacity, so it can be tinted from outside; the left end is full and the
  // right one keeps 0.2.
  place.path(rounded(1.5, 1.5, 237, 57, 16.5), place.linear(0, 0, 240, 0, [[0, '#FFFFFF', 1], [0.3, '#FFFFFF', 0.8], [1, '#FFFFFF', 0.2]]));

  const names = add('name-list', 352, 110, [6, 6, 6, 0], { slice: '24 24 24 8', content: '20 9 20 0', notes: 'page of the find list' });
  // Open at the bottom: the plates behind it run on to 136 and more while the view ends at 110
  // without a margin, so no lower border is visible.
  const sheet = 'M0 110V16Q0 0 16 0H336Q352 0 352 16V110Z';
  names.path(rounded(-4, -4, 360, 140, 20), INK, 'opacity="0.35"').path(rounded(-1.5, -1.5, 355, 140, 17.5), '#B98A4C').path(sheet, names.down(0, 110, [[0, '#FFFCF1'], [1, '#FBEBC8']]));
  names.line('M5.5 110V16Q5.5 5.5 16 5.5H336Q346.5 5.5 346.5 16V110', '#DDB67A', 1);

  const card = add('quest-card', 286, 94, [26, 10, 12, 24], { slice: '30 62 30 30', content: '16 8 16 12', notes: 'its pointer is 47 below the top' });
  // The pointer leaves the left edge between 36 and 58 and has its tip 13 outside. The upper slice
  // of 62 holds all of it, so a taller card stretches below the pointer only.
  const outline = 'M18 0H268Q286 0 286 18V76Q286 94 268 94H18Q0 94 0 76V58L-13 47L0 36V18Q0 0 18 0Z';
  const paper = card.leaning(0.2, [[0, '#FFFCF1'], [1, '#F9E6C0']]);
  // The outline is drawn twice, with strokes of 6 and 3.5, so the dark edge keeps 1.25 on each
  // side of the gilt. The second fill covers the inner half of the first stroke before the gilt
  // goes on.
  card.shadow(outline, INK, 0.45, 6, -3, 6).path(outline, paper, `stroke="${EDGE}" stroke-width="6"`).path(outline, paper, `stroke="${card.leaning(0.25, GILT)}" stroke-width="3.5"`);

  const frame = add('picture-frame', 120, 90, [18, 10, 12, 24], { slice: '24 24 24 24', content: '6 6 6 6' });
  // Two outlines in one path: by the evenodd rule the inner one is a hole, and the picture behind
  // the frame shows through.
  const rim = `${rounded(0, 0, 120, 90, 16)}${rounded(6, 6, 108, 78, 11)}`;
  // The shadow is put together by hand here, because it has to leave the same hole and shadow
  // takes no fill rule.
  frame.path(rim, '#5A2832', `fill-rule="evenodd" opacity="0.45" transform="translate(-3 6)" ${frame.blur(4.5)}`).path(`${rounded(-1.5, -1.5, 123, 93, 17.5)}${rounded(6, 6, 108, 78, 11)}`, EDGE, 'fill-rule="evenodd"').path(rim, frame.lit(0, 0, 120, 90, GILT), 'fill-rule="evenodd"');
  frame.line(rounded(6.75, 6.75, 106.5, 76.5, 10.2), '#5A2E26', 1.5);

  // tabs at the right edge of a book: the active one is 8 longer
  const tabs = { active: ['#FFFCF1', '#F6DFB4', '#B98A4C'], sky: ['#8BE6FF', '#2184D0', '#17487E'], leaf: ['#B9EE62', '#35A243', '#1B5A31'], honey: ['#FFE98A', '#F1962A', '#8F4A17'], berry: ['#FF9DB0', '#CB2458', '#741036'] };
  for (const [size, h] of [['', 84], ['-low', 62]])
    for (const [name, [light, dark, edge]] of Object.entries(tabs)) {
      // The active tab is 90 wide and the others 82. All have the same slices, so one can take the
      // place of another.
      const w = name === 'active' ? 90 : 82;
      // The outline widened by grow on all sides. Its arcs keep their centres and only their
      // radius grows, so flag(1.5) is an even border of 1.5 around flag(0). The left corners are
      // square, as that end is hidden under the book.
      const flag = (grow) => `M${-grow} ${-grow}H${w - 18}A${18 + grow} ${18 + grow} 0 0 1 ${w + grow} 18V${h - 18}A${18 + grow} ${18 + grow} 0 0 1 ${w - 18} ${h + grow}H${-grow}Z`;
      const tab = add(`tab-${name}${size}`, w, h, [14, 6, 12, 22], { slice: '8 22 24 22', content: '19 8 19 6', notes: 'tucked 8 under the book' });
      tab.shadow(flag(0), INK, 0.45, 4, -2, 6).path(flag(1.5), edge).path(flag(0), tab.lit(0, 0, w, h, [[0, light], [1, dark]])).sunk(flag(0), '#FFFFFF', 0.6, 0.01, -2, 2);
    }

  // leads to another book: it sticks out at the top
  const bookmark = add('bookmark', 120, 50, [12, 8, 12, 8], { slice: '24 0 24 0', content: '12 4 12 12', notes: 'tucked 10 under the book' });
  // Widened like the tabs, but the lower edge stays at 50 because it lies under the book.
  const flag = (grow) => `M${-grow} 50V16A${16 + grow} ${16 + grow} 0 0 1 16 ${-grow}H104A${16 + grow} ${16 + grow} 0 0 1 ${120 + grow} 16V50Z`;
  bookmark.shadow(flag(0), INK, 0.45, 4, -2, 3).path(flag(1.5), '#8F4A17').path(flag(0), bookmark.down(0, 50, [[0, '#FFE98A'], [1, '#F1962A']])).sunk(flag(0), '#FFFFFF', 0.6, 0.01, 0, 2);

  // which page of several is open
  add('page-dot', 16, 16, [0, 0, 0, 2]).path(disc(8, 9, 7), '#FFFFFF', 'opacity="0.8"').path(disc(8, 8, 7), '#D9B47A').path(disc(8, 8, 5.6), '#EBCF9C');
  // The glow comes first, and the dark disc of 8 leaves a border of 1.4 around the red one of 6.6.
  // A margin of 4 on all sides keeps it centred in its picture.
  const dot = add('page-dot-on', 16, 16, 4);
  dot.shadow(disc(8, 8, 7), '#FFC846', 0.8, 2, 0, 0).path(disc(8, 8, 8), '#8E1542').path(disc(8, 8, 6.6), dot.lit(1, 1, 14, 14, [[0, '#FF9DB0'], [0.6, '#E22F5C'], [1, '#B81A4C']]));

  // a light that runs over a badge
  for (let i = 0; i < 6; i++) {
    // Six frames of a slanted streak, which starts at x = -6 and moves 11 with each frame. The
    // first and the last have an opacity of 0, so the light fades in and out and the run can be
    // repeated without a jump. The clip keeps it within the rounded badge.
    const glint = add(`glint-${i}`, 50, 26, 0);
    const clip = glint.define((id) => `<clipPath id="${id}"><path d="${rounded(2, 2, 46, 22, 11)}"/></clipPath>`);
    const x = i * 11 - 6;
    glint.group(`clip-path="${clip}"`, () => glint.path(`M${x} 28L${x + 12} -2H${x + 20}L${x + 8} 28Z`, '#FFFFFF', `opacity="${[0, 0.45, 0.75, 0.75, 0.45, 0][i]}"`));
  }

  // cells
  const cell = rounded(0, 0, 76, 76, 14.4);
  // Shared by the three kinds of cell, so that a cell can change its state without its corners or
  // its content moving.
  const cellOptions = { slice: '20 20 20 20', content: '10 8 10 12' };
  const plain = add('cell', 76, 76, [0, 0, 0, 3], cellOptions);
  plain.path(rounded(0, 2, 76, 76, 14.4), '#FFFFFF', 'opacity="0.85"').path(cell, plain.radial(47, 21, 73, [[0, '#FFFFFF'], [0.45, '#F3E9F7'], [1, '#D3BCE2']])).sunk(cell, '#542C6E', 0.45, 3, 0, 3).line(rounded(1, 1, 74, 74, 13.4), '#A684BE', 2);
  const empty = add('cell-empty', 76, 76, [0, 0, 0, 3], cellOptions);
  empty.path(rounded(0, 2, 76, 76, 14.4), '#FFFFFF', 'opacity="0.8"').path(cell, empty.lit(0, 0, 76, 76, [[0, '#F7E6C4'], [1, '#EDD2A0']])).sunk(cell, '#7A4628', 0.3, 2.5, 0, 3).line(rounded(0.75, 0.75, 74.5, 74.5, 13.7), '#D9B47A', 1.5);
  const chosen = add('cell-selected', 76, 76, 32, cellOptions);
  // The gilt frame lies outside the cell, 6 wide with 1.5 of edge around it, so the inner size
  // stays at 76. The glow starts at 10 outside and is blurred by 8, which is what the margin of 32
  // is for.
  chosen.shadow(rounded(-10, -10, 96, 96, 25), '#FFCD50', 0.95, 8, 0, 0).path(rounded(-7.5, -7.5, 91, 91, 22.5), EDGE).path(rounded(-6, -6, 88, 88, 21), chosen.lit(-6, -6, 88, 88, GILT));
  chosen.path(cell, chosen.radial(47, 21, 73, [[0, '#FFFFFF'], [0.45, '#FFF3C4'], [1, '#FFC95A']])).sunk(cell, '#8C5014', 0.5, 2.5, 0, 2);

  // pad for a resource, bar, badges
  const pad = add('pad', 150, 40, [14, 8, 12, 20], { slice: '22 0 22 0', content: '44 3 40 3', notes: 'picture 56 hangs out by 18 on the left' });
  // The dark well is 3 smaller than the gilt plate on each side, and its radius shrinks by the
  // same 3, so the rim is equally wide around the ends.
  const well = rounded(3, 3, 144, 34, 17);
  pad.shadow(rounded(0, 0, 150, 40, 20), PLUM, 0.45, 4, -1, 4).path(rounded(0, 0, 150, 40, 20), pad.lit(0, 0, 150, 40, [[0, '#FFF0B0'], ...GILT.slice(1)]));
  pad.path(well, pad.down(3, 37, [[0, '#2E183B'], [0.6, '#56306E'], [1, '#6A3F86']])).sunk(well, '#14061E', 0.65, 2.5, 0, 3).sunk(well, '#FFFFFF', 0.22, 0.01, 0, -1);
  // The content lies 3 inside, which leaves 24 - 6 = 18 for the fill, exactly the height of
  // bar-fill.
  const track = add('bar-track', 60, 24, [0, 0, 0, 2], { slice: '13 0 13 0', content: '3 3 3 3' });
  const groove = rounded(0, 0, 60, 24, 12);
  track.path(rounded(0, 1, 60, 24, 12), '#FFFFFF', 'opacity="0.55"').path(groove, track.down(0, 24, [[0, '#3A1F4B'], [1, '#6B4385']])).sunk(groove, '#14061E', 0.6, 2, 0, 2);
  const cost = add('cost', 60, 42, [0, 0, 0, 2], { slice: '21 0 21 0', content: '10 3 10 3', notes: 'what a large button costs' });
  const dip = rounded(0, 0, 60, 42, 21);
  cost.path(rounded(0, 1.5, 60, 42, 21), '#D6FF7A', 'opacity="0.5"').path(dip, cost.down(0, 42, [[0, '#14502A'], [1, '#1F7A3E']])).sunk(dip, '#0A2E16', 0.6, 2.5, 0, 3);
  // Fills have next to nothing between their ends: what is stretched stays clear, what is squeezed does not.
  const fill = add('bar-fill', 22, 18, 8, { slice: '10 0 10 0', notes: 'never shorter than it is high' });
  // The ends of the fill are half circles of 9 and the slices 10, so only 2 are left between them
  // to stretch.
  fill.shadow(rounded(0, 0, 22, 18, 9), '#FFC846', 0.6, 3, 0, 0).path(rounded(0, 0, 22, 18, 9), fill.down(0, 18, [[0, '#FFF0A0'], [0.45, '#FFC73F'], [1, '#F0932A']])).sunk(rounded(0, 0, 22, 18, 9), '#FFFFFF', 0.8, 0.01, 0, 1).path(rounded(5, 2, 12, 5.4, 2.7), '#FFFFFF', 'opacity="0.55"');
  for (const [name, stops] of Object.entries({ berry: [[0, '#FF7E93'], [0.6, '#E22F5C'], [1, '#B81A4C']], leaf: [[0, '#A9E85C'], [0.6, '#4FB53E'], [1, '#2C8F3E']], sky: [[0, '#8BE6FF'], [0.7, '#2184D0'], [1, '#2184D0']] })) {
    // Only the two half circles of 13, with no middle of their own: a wider badge stretches the
    // column where they meet. The white disc leaves a rim of 2 around the coloured one of 11.
    const badge = add(`badge-${name}`, 26, 26, [8, 4, 8, 10], { slice: '13 0 13 0', content: '6 2 6 2' });
    badge.shadow(disc(13, 13, 13), PLUM, 0.5, 2, -1, 2).path(disc(13, 13, 13), '#FFFFFF').path(disc(13, 13, 11), badge.lit(2, 2, 22, 22, stops));
  }
  return list;
}

// ---- round things: level badge, watch, quests; offers; stars; rays ----
function ornaments() {
  const list = [];
  const add = (...args) => {
    const part = new Part(...args);
    list.push(part);
    return part;
  };
  // A ring is a stroke of 8 around the radius r, so it covers 4 on either side. It has to match
  // the dark groove on the part that it lies on.
  const band = (part, c, r, stops) => part.line(disc(c, c, r), part.leaning(0.3, stops), 8);

  const level = add('level-badge', 108, 108, [14, 6, 10, 20], { content: '15 24 15 24', notes: 'ring of experience: radius 45, from the top clockwise' });
  // Discs of falling size, one on another: edge, gilt, plum, and in the last a groove of radius 45
  // and width 8. The ring of experience has the same size and origin and fits exactly into it.
  level.shadow(disc(54, 54, 54), PLUM, 0.45, 4, -3, 7).path(disc(54, 54, 54), EDGE).path(disc(54, 54, 53), level.leaning(0.2, GILT)).path(disc(54, 54, 50), PLUM).line(disc(54, 54, 45), '#52306A', 8);
  level.path(disc(54, 54, 40), level.leaning(0.2, GILT)).path(disc(54, 54, 37), level.radial(63, 39, 59, [[0, '#9A63BC'], [0.6, '#5E3478'], [1, '#3A1D50']]));
  const experience = add('level-ring', 108, 108, 0, { notes: 'whole ring: show the part that is reached' });
  band(experience, 54, 45, [[0, '#D6FF7A'], [1, '#3FB85A']]).line(disc(54, 54, 46.6), '#FFFFFF', 1.6, 'stroke-opacity="0.55"');

  // The crown is apart: it rings when time runs out.
  const c = 60;
  // Both watches are made by one loop, so the one that warns differs in its colours only and can
  // replace the other in place.
  for (const [name, face, marks, rim] of [['TimeBack', ['#FFFDF4', '#FDEFD2', '#E9C88F'], '#8A5A2E', '#A8611A'], ['TimeBackAlert', ['#FF9DB0', '#F0486F', '#CB2458'], '#8E1542', '#8E1542']]) {
    const watch = add(name, 120, 120, [18, 14, 14, 24], { content: '18 40 18 40', notes: 'ring of time: radius 49' });
    watch.shadow(disc(c, c, 61), INK, 0.55, 6, -4, 8).path(disc(c, c, 60), EDGE).path(disc(c, c, 58.5), watch.leaning(0.25, GILT)).path(disc(c, c, 54), PLUM).line(disc(c, c, 49), '#52306A', 8);
    // The light is centred at the upper right of the face, and its radius of 75 is larger than the
    // face, so the darkest colour is hardly reached at the lower left.
    watch.path(disc(c, c, 44), watch.radial(71, 42, 75, [[0, face[0]], [0.6, face[1]], [1, face[2]]]), `stroke="${rim}" stroke-width="2"`);
    // three and nine would run into the figures
    for (const i of [0, 1, 2, 4, 5, 6, 7, 8, 10, 11]) watch.line(`M60 21V${i % 3 ? 24 : 27}`, marks, i % 3 ? 1.6 : 2.6, `transform="rotate(${i * 30} 60 60)"`);
  }
  const pointer = add('pointer', 76, 56, [14, 10, 10, 16], { notes: 'points to the right' });
  const arrow = 'M4 21Q4 16 9 16H36V8Q36 0 43 4L72 24Q77 28 72 32L43 52Q36 56 36 48V40H9Q4 40 4 35Z';
  // With paint-order the stroke is drawn before the fill, so half of its 5 is covered and 2.5
  // remain outside the arrow.
  pointer.shadow(arrow, PLUM, 0.5, 4, -2, 5).path(arrow, pointer.lit(0, 0, 76, 56, [[0, '#FFE98A'], [0.5, '#FFC73F'], [1, '#F08A2A']]), `stroke="${EDGE}" stroke-width="5" stroke-linejoin="round" paint-order="stroke"`);
  pointer.path('M10 20H39V9L66 25', 'none', 'stroke="#FFFFFF" stroke-opacity="0.6" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"');
  // As large as the watch itself, although only the crown above it is drawn. Its middle at (60,
  // 60) is thus the middle of the watch, and turning the part swings the crown around it.
  const crown = add('time-crown', 120, 120, [0, 24, 0, 0], { notes: 'behind the watch; turns around its middle' });
  const gilt = crown.leaning(0.25, GILT);
  crown.line(disc(c, -10, 9), EDGE, 8).line(disc(c, -10, 9), gilt, 5).path(rounded(51, -6, 18, 12, 4), gilt, `stroke="${EDGE}" stroke-width="1.5"`);
  // Same middle and radius as the groove of the watch, 60 and 49, so the rings lie exactly in it.
  for (const [name, stops] of [['time-ring', [[0, '#9BF0FF'], [1, '#2184D0']]], ['time-ring-late', [[0, '#FF9DB0'], [1, '#CB2458']]]]) band(add(name, 120, 120, 0, { notes: name === 'time-ring' ? 'whole ring: show the part that is left' : 'below 30 s' }), 60, 49, stops);
  const endless = add('time-endless', 60, 30, 4, { notes: 'on the watch of a round without a limit' });
  const eight = 'M30 15C24 7 20 4 14.5 4A11 11 0 0 0 14.5 26C20 26 24 23 30 15S40 4 45.5 4A11 11 0 0 1 45.5 26C40 26 36 23 30 15Z';
  // The white line is the same figure moved down by 1.5, which shows as a pale lower edge.
  endless.line(eight, '#FFFFFF', 7, 'transform="translate(0 1.5)"').line(eight, endless.lit(0, 0, 60, 30, [[0, '#8A57A8'], [1, '#43264F']]), 7);
  const stroke = add('found-stroke', 100, 12, 2, { notes: 'through a name that was found: stretch it' });
  stroke.line('M2 9Q50 4.5 98 3', stroke.linear(0, 0, 100, 0, [[0, '#63C63F'], [1, '#35A243']]), 3.6);
  const hand = add('dial-hand', 16, 44, [6, 2, 4, 8], { notes: 'turns around 8, 36; points up' });
  // The needle is drawn around x = 8, with its foot below the pivot at (8, 36), where the two
  // discs cover it.
  const needle = 'M6 42L6.6 16Q2.5 12 8 1Q13.5 12 9.4 16L10 42Q8 44 6 42Z';
  hand.shadow(needle, INK, 0.4, 1.2, -1, 2).path(needle, hand.linear(12, 0, 4, 0, [[0, '#7A4F98'], [1, '#43235A']]), `stroke="${PLUM}" stroke-width="0.8"`).path(disc(8, 36, 4.4), EDGE).path(disc(8, 36, 3.6), hand.linear(10, 32, 6, 40, GILT));

  for (const [name, light, dark] of [['honey', '#FFF0C4', '#F7A35E'], ['sky', '#D9F7FF', '#4FB3E4'], ['pink', '#FFE1EC', '#EA6C9A'], ['leaf', '#E9FBC4', '#6DBE5B']]) {
    const ring = add(`quest-ring-${name}`, 78, 78, [16, 6, 12, 20], { content: '6 -16 6 6', notes: 'the bust is cut by a circle of radius 33; hats rise above it' });
    const well = disc(39, 39, 34);
    ring.shadow(disc(39, 39, 39), PLUM, 0.5, 4.5, -2, 6).path(disc(39, 39, 40.5), EDGE).path(disc(39, 39, 39), ring.lit(0, 0, 78, 78, GILT));
    // The well is drawn over the gilt disc and leaves a rim of 5. Its inner shadow is moved by (2,
    // 6), so it falls along the upper left.
    ring.path(well, ring.radial(49, 22, 58, [[0, '#FFFFFF'], [0.35, light], [1, dark]])).sunk(well, '#5A1E5A', 0.35, 4, 2, 6).line(disc(39, 39, 33), '#5A2814', 2, 'stroke-opacity="0.5"');
  }
  for (const [name, light, dark] of [['berry', '#FFB0C4', '#D63A72'], ['sky', '#B9EEFF', '#2F8FD0'], ['honey', '#FFE58C', '#F09A2C']]) {
    const offer = add(`offer-${name}`, 86, 86, [16, 6, 12, 20], { content: '10 3 10 17', notes: 'time plate 72 below its top' });
    const well = rounded(5, 5, 76, 76, 19);
    offer.shadow(rounded(0, 0, 86, 86, 24), PLUM, 0.5, 4.5, -2, 6).path(rounded(-1.5, -1.5, 89, 89, 25.5), EDGE).path(rounded(0, 0, 86, 86, 24), offer.lit(0, 0, 86, 86, GILT));
    offer.path(well, offer.radial(50.6, 31.6, 57, [[0, '#FFFFFF'], [0.35, light], [1, dark]]));
    // The rays are 70 long, but the well ends 38 from its middle, so without this clip they would
    // cross the gilt frame.
    const clip = offer.define((id) => `<clipPath id="${id}"><path d="${well}"/></clipPath>`);
    offer.group(`clip-path="${clip}" opacity="0.28"`, () => offer.path(Array.from({ length: 8 }, (_, i) => ray(43, 43, 70, 9, i * 45 + 12)).join(''), '#FFFFFF'));
    offer.line(rounded(6, 6, 74, 74, 18), '#5A2814', 2, 'stroke-opacity="0.45"');
  }
  const time = add('time-plate', 92, 25, [8, 4, 6, 12], { slice: '14 0 14 0', content: '8 2 8 2' });
  time.shadow(rounded(0, 0, 92, 25, 12.5), PLUM, 0.45, 2.5, -1, 4).path(rounded(-2, -2, 96, 29, 14.5), '#FFCF5C').path(rounded(0, 0, 92, 25, 12.5), time.down(0, 25, [[0, '#6A3F86'], [1, '#3A1F4E']]));

  const star = 'M48 5Q53 5 56 11L65 29Q66.5 32 70 32.500L89 35.500Q95 37 94 43Q93.5 46 90 49L77 62Q74.5 65 75 68L78.5 87Q79 94 72.5 95Q70 95.5 66 93.500L51 85.500Q48 84 45 85.500L30 93.500Q26 95.5 23.5 95Q17 94 17.5 87L21 68Q21.5 65 19 62L6 49Q2.5 46 2 43Q1 37 7 35.500L26 32.500Q29.5 32 31 29L40 11Q43 5 48 5Z';
  const won = add('star', 96, 100, [8, 4, 6, 10], { notes: 'drawn at 46 to 66' });
  won.shadow(star, '#6E3214', 0.5, 3, -2, 4).path(star, won.radial(62, 28, 72, [[0, '#FFE873'], [0.4, '#FFD02F'], [0.75, '#F9B42A'], [1, '#E58A2B']]));
  // The first call moves the surroundings to the left and down, which leaves a pale rim at the
  // upper right; the second moves them the other way and darkens the lower left. Together they
  // make the star look raised.
  won.sunk(star, '#FFF7B8', 0.9, 2.5, -3, 4).sunk(star, '#C25E1E', 0.6, 4, 3, -5);
  const lost = add('star-empty', 96, 100, [0, 0, 0, 3], { notes: 'still to be won' });
  lost.path(star, '#FFFFFF', 'transform="translate(0 2)"').path(star, lost.lit(0, 0, 96, 100, [[0, '#C9A36A'], [1, '#E2C594']])).sunk(star, '#7A4628', 0.35, 2, -1, 3);

  // what a price is cheaper by stands on it
  const sticker = add('sticker-berry', 64, 64, [12, 6, 10, 16], { content: '10 18 10 18' });
  // The points lie in turn at 32 and 28 from the middle, a fourteenth of half a turn apart, so 28
  // of them close the circle with 14 tips. The number has to stay even, or two points of equal
  // radius would meet at the seam. k picks cosine for x and sine for y.
  const scallops = `M${Array.from({ length: 28 }, (_, i) => [0, 1].map((k) => n(32 + (i % 2 ? 28 : 32) * [Math.cos, Math.sin][k]((i * Math.PI) / 14))).join(' ')).join('L')}Z`;
  sticker.shadow(scallops, PLUM, 0.5, 3, -2, 4).path(scallops, sticker.lit(0, 0, 64, 64, [[0, '#FF9DB0'], [0.5, '#F0486F'], [1, '#CB2458']]), 'stroke="#741036" stroke-width="2" stroke-linejoin="round"');
  sticker.line(disc(32, 32, 24), '#FFFFFF', 1.4, 'stroke-opacity="0.7" stroke-dasharray="3 3.5"');

  const halo = add('halo', 168, 168, 0, { notes: 'behind the picture of a message' });
  halo.path(disc(84, 84, 84), halo.radial(84, 84, 84, [[0, '#FFE27A', 0.9], [1, '#FFE27A', 0]])).path(Array.from({ length: 12 }, (_, i) => ray(84, 84, 74, 9, i * 30 + 10)).join(''), '#FFFFFF', 'opacity="0.5"');
  const burst = add('burst', 184, 184, 0, { notes: 'behind a thing just found' });
  // Long and short rays alternate, 88 with a half width of 8 and 70 with 5, above a light that is
  // clear at its rim.
  burst.path(disc(92, 92, 92), burst.radial(92, 92, 92, [[0, '#FFFBE0'], [0.4, '#FFE27A', 0.85], [1, '#FFC73F', 0]])).path(Array.from({ length: 12 }, (_, i) => ray(92, 92, i % 2 ? 70 : 88, i % 2 ? 5 : 8, i * 30 + 8)).join(''), '#FFF6C8', 'opacity="0.5"');
  const rays = add('rays', 320, 320, 0, { notes: 'turn behind a thing just found' });
  const beams = (length, half, angles) => angles.map((a) => ray(160, 160, length, half, a)).join('');
  // The light of a beam ends where the beam does, with an opacity of 0 at its full length, so its
  // straight outer edge is not seen. Each of the three sets gets a gradient for its own length.
  const beam = (length, alpha) => rays.radial(160, 160, length, [[0, '#FFFBE0', alpha], [0.4, '#FFEFA0', alpha * 0.85], [1, '#FFC73F', 0]]);
  // Five long, five middle and ten short beams, each set spread evenly. The whole picture repeats
  // after a turn of 72 degrees.
  rays.path(beams(158, 22, [4, 76, 148, 220, 292]), beam(158, 0.75)).path(beams(136, 14, [40, 112, 184, 256, 328]), beam(136, 0.9)).path(beams(108, 8, [22, 58, 94, 130, 166, 202, 238, 274, 310, 346]), beam(108, 0.8));
  const wave = add('wave', 200, 200, 0, { notes: 'runs out from a thing just found' });
  // Clear up to 0.72 of the radius, full at 0.94 and clear again at the rim: a ring with nothing
  // inside, which can be enlarged over the scene.
  wave.path(disc(100, 100, 100), wave.radial(100, 100, 100, [[0.72, '#FFE27A', 0], [0.9, '#FFF6C8', 0.9], [0.94, '#FFFFFF'], [1, '#FFE27A', 0]]));
  const glow = add('glow', 200, 200, 0, { notes: 'light behind things' });
  glow.path(disc(100, 100, 100), glow.radial(100, 100, 100, [[0, '#FFF6C8', 0.95], [0.5, '#FFE27A', 0.55], [1, '#FFC73F', 0]]));
  const miss = add('miss', 56, 56, 14, { notes: 'where a tap found nothing' });
  // The cross is drawn three times, from wide to narrow: a blurred dark one, a pale one of 10, and
  // a red one of 6, around which 2 of the pale one are left.
  const strokes = (width, colour, more = '') => miss.path('M14 14Q29 27 42 42M42 14Q27 29 14 42', 'none', `stroke="${colour}" stroke-width="${width}" stroke-linecap="round" ${more}`);
  strokes(15, '#2A1536', `opacity="0.55" ${miss.blur(4)}`);
  strokes(10, '#FFE3DC', 'opacity="0.9"');
  strokes(6, '#E8506E');
  const shade = add('shade', 200, 200, 0, { notes: 'behind the spinner' });
  shade.path(disc(100, 100, 100), shade.radial(100, 100, 100, [[0, '#2A0E48', 0.9], [0.62, '#2A0E48', 0.78], [1, '#2A0E48', 0]]));
  const ground = add('ground', 120, 14, 8, { notes: 'shadow of what stands' });
  ground.path('M8 7A52 5 0 0 1 112 7A52 5 0 0 1 8 7Z', '#2A0E48', `opacity="0.95" ${ground.blur(3)}`);
  const vignette = add('vignette', 128, 96, 4, { notes: 'darkens a large surface towards its rim: stretch it' });
  // The rectangle fills the margin of 4 as well, so stretching the picture does not bring a clear
  // border into view.
  vignette.path('M-4-4H132V100H-4Z', vignette.radial(64, 44, 84, [[0, '#683096', 0.35], [1, '#2A0E48', 0.6]]));
  const dusk = add('dusk', 128, 96, 4, { notes: 'darkens only the rim of a scene: stretch it' });
  dusk.path('M-4-4H132V100H-4Z', dusk.radial(64, 44, 84, [[0.4, '#2B1740', 0], [1, '#2B1740', 0.5]]));
  const spinner = add('spinner', 96, 96, [4, 4, 4, 8], { notes: 'turns clockwise while the game waits' });
  // Ten beads, 36 degrees apart, clockwise from the top. Radius and opacity grow with i, from 3.2
  // and 0.25 to 8.6 and 1. The largest comes last, so it leads and the small ones trail behind it
  // when the part turns clockwise.
  for (let i = 0; i < 10; i++) {
    const [angle, r] = [(i * Math.PI) / 5, 3.2 + i * 0.6];
    const [x, y] = [48 + 38 * Math.sin(angle), 48 - 38 * Math.cos(angle)];
    spinner.group(`opacity="${n(0.25 + i / 12)}"`, () => spinner.path(disc(x, y, r + 1.2), EDGE).path(disc(x, y, r), spinner.lit(x - r, y - r, 2 * r, 2 * r, GILT)));
  }
  add('spark', 30, 30, 0, { notes: 'flies to the name; 9 to 30' }).path('M15 0Q17.7 12.3 30 15Q17.7 17.7 15 30Q12.3 17.7 0 15Q12.3 12.3 15 0Z', '#FFF3B0');
  for (const [name, light, dark] of [['rose', '#FF9DB0', '#E83D66'], ['honey', '#FFE98A', '#F1962A'], ['leaf', '#B9EE62', '#35A243'], ['sky', '#8BE6FF', '#2184D0'], ['plum', '#D5B0F0', '#8A55B0']]) {
    const slip = add(`confetti-${name}`, 14, 20, 0, { notes: 'falls after a win' });
    slip.path(rounded(0, 0, 14, 20, 3), slip.lit(0, 0, 14, 20, [[0, light], [1, dark]]));
  }
  return list;
}
/**
 * A narrow triangle with its tip in the middle; half is half its width at the far end. 0 degrees
 * points up and angles grow clockwise. With a length of 10, a half width of 2 and 90 degrees
 * around the origin, the far corners are (10, -2) and (10, 2).
 */
const ray = (cx, cy, length, half, degrees) => {
  const [c, s] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)];
  const end = (side) => `${n(cx + side * half * c + length * s)} ${n(cy + side * half * s - length * c)}`;
  return `M${cx} ${cy}L${end(-1)}L${end(1)}Z`;
};

// ---- controls: sliders, switches, scroll bars, input, rows, hints ----
function controls() {
  const list = [];
  const add = (...args) => {
    const part = new Part(...args);
    list.push(part);
    return part;
  };
  // The gilt with a deeper yellow in place of its palest stop, for the rims of small controls.
  const RIM = [[0, '#FFF0B0'], ...GILT.slice(1)];

  // The content is 4 inside the track, which leaves 18 - 8 = 10, the height of slider-fill.
  const groove = add('slider-track', 60, 18, [8, 4, 8, 12], { slice: '11 0 11 0', content: '4 4 4 4', notes: 'fill lies 4 inside, thumb on its end' });
  const inner = rounded(3, 3, 54, 12, 6);
  groove.shadow(rounded(0, 0, 60, 18, 9), PLUM, 0.4, 2.5, -1, 3).path(rounded(-1.2, -1.2, 62.4, 20.4, 10.2), EDGE).path(rounded(0, 0, 60, 18, 9), groove.down(0, 18, RIM));
  groove.path(inner, groove.down(3, 15, [[0, '#2E183B'], [1, '#6A3F86']])).sunk(inner, '#14061E', 0.6, 1.6, 0, 2);
  const level = add('slider-fill', 14, 10, 0, { slice: '6 0 6 0', notes: 'never shorter than it is high' });
  level.path(rounded(0, 0, 14, 10, 5), level.down(0, 10, [[0, '#D6FF7A'], [0.5, '#7FD84A'], [1, '#3FA845']])).path(rounded(3, 1.4, 8, 3, 1.5), '#FFFFFF', 'opacity="0.5"');
  for (const state of Object.keys(STATES)) {
    const thumb = add(`slider-thumb${state}`, 36, 36, [10, 6, 10, 14], { notes: 'its middle runs along the track' });
    // Everything up to here stays the same in all states. Only the sweet in the middle gets the
    // look for hover or press, and the shift that STATES holds for pressed buttons is not used.
    thumb.shadow(disc(18, 18, 18), PLUM, 0.5, 3, -1.5, 4).path(disc(18, 18, 18.8), EDGE).path(disc(18, 18, 17.4), thumb.lit(0, 0, 36, 36, RIM)).path(disc(18, 18, 13.3), '#741036');
    thumb.group(STATES[state][1], () => {
      thumb.path(disc(18, 18, 12), thumb.radial(22, 11, 24, [[0, '#FFB6C4'], [0.4, '#F0486F'], [1, '#A31B4A']]));
      thumb.path('M9.5 14a8.6 6 0 0 1 17 0a8.6 4.4 0 0 1 -17 0z', thumb.down(8, 19, [[0, '#FFFFFF', 0.75], [1, '#FFFFFF', 0.08]]));
    });
  }

  // a switch is a sunk box; when it is on, a leaf sweet with a tick fills it
  const square = rounded(0, 0, 40, 40, 12);
  // Both states share the box and its margins and differ in the well only, so switching does not
  // move anything.
  for (const on of [false, true]) {
    const box = add(`toggle-${on ? 'on' : 'off'}`, 40, 40, [8, 4, 8, 12], { content: '6 6 6 6' });
    const well = rounded(3.5, 3.5, 33, 33, 9);
    box.shadow(square, PLUM, 0.4, 3, -1, 4).path(rounded(-1.3, -1.3, 42.6, 42.6, 13.3), EDGE).path(square, box.lit(0, 0, 40, 40, RIM));
    if (on) {
      // The lip colour of the rank is skipped, as the sweet lies flat in its box.
      const [light, mid, dark, , edge, bounce] = RANKS.leaf;
      box.path(well, box.lit(3.5, 3.5, 33, 33, [[0, light], [0.5, mid], [1, dark]], 15), `stroke="${edge}" stroke-width="1.3"`).sunk(well, '#FFFFFF', 0.6, 0.01, 0, 2).sunk(well, bounce, 0.4, 0.01, 0, -2);
      box.path(rounded(7, 6.5, 26, 11, 6), box.down(6, 18, [[0, '#FFFFFF', 0.45], [1, '#FFFFFF', 0.05]]));
      const tick = 'M12 20.5L18 26.5L28.5 13.5';
      // The tick is stroked in the edge colour, 8.6 wide, and then in white at 5, leaving a border
      // of 1.8.
      box.line(tick, edge, 8.6, 'stroke-linejoin="round"').line(tick, '#FFFFFF', 5, 'stroke-linejoin="round"');
    } else box.path(well, box.lit(3.5, 3.5, 33, 33, [[0, '#F9E6BF'], [1, '#E9C78C']])).sunk(well, '#7A4628', 0.45, 2.5, 0, 3).line(well, '#A8713A', 1.2, 'stroke-opacity="0.6"');
  }

  // Upright parts are sliced at the top and bottom only. The ends are round with a radius of 8,
  // and the slice of 10 holds them completely.
  const rail = add('scroll-track', 16, 60, [0, 0, 0, 2], { slice: '0 10 0 10', content: '3 3 3 3' });
  const rut = rounded(0, 0, 16, 60, 8);
  rail.path(rounded(0, 1.5, 16, 60, 8), '#FFFFFF', 'opacity="0.7"').path(rut, rail.linear(0, 0, 16, 0, [[0, '#E2BE85'], [1, '#F0D19B']])).sunk(rut, '#7A4628', 0.45, 2, -1, 2).line(rounded(0.6, 0.6, 14.8, 58.8, 7.4), '#C99A5B', 1.2);
  for (const state of Object.keys(STATES)) {
    const grip = add(`scroll-thumb${state}`, 16, 48, [6, 4, 6, 10], { slice: '0 18 0 18' });
    const body = rounded(0, 0, 16, 48, 8);
    grip.shadow(body, PLUM, 0.4, 2, -1, 3).path(rounded(-1.2, -1.2, 18.4, 50.4, 9.2), '#24112F');
    grip.group(STATES[state][1], () => {
      // The gradient runs from x = 16 to 0, so the light side is at the right, as on the other
      // parts.
      grip.path(body, grip.linear(16, 0, 0, 0, [[0, '#B98AD6'], [0.4, '#8A57A8'], [1, '#4A2862']])).sunk(body, '#FFFFFF', 0.5, 0.01, -1, 1.4);
      grip.line('M11 10V38', '#EBD3FA', 2, 'opacity="0.5"');
    });
  }

  for (const [name, ring, width] of [['input', '#C99A5B', 1.6], ['input-active', '#2184D0', 2.6]]) {
    const field = add(name, 80, 44, [6, 6, 6, 8], { slice: '18 20 18 20', content: '14 8 14 8' });
    const slot = rounded(0, 0, 80, 44, 13);
    // The glow has to come before the box that covers its middle; only the part outside remains.
    if (name === 'input-active') field.shadow(slot, '#35AEEA', 0.75, 2.6, 0, 0);
    // The line is moved inwards by half its width and its radius is reduced likewise, for 2.6 by
    // 1.3 to 11.7. Its outer edge thus stays on the box, and both kinds of input have the same
    // size in spite of their different lines.
    field.path(rounded(0, 2, 80, 44, 13), '#FFFFFF', 'opacity="0.85"').path(slot, field.down(0, 44, [[0, '#FFF8E6'], [1, '#FFFDF6']])).sunk(slot, '#7A4628', 0.42, 2.6, 0, 3).line(rounded(width / 2, width / 2, 80 - width, 44 - width, 13 - width / 2), ring, width);
  }

  const rows = { 'list-row': ['#FFFAEA', '#FBEBC8', '#E0BC82'], 'list-row-hover': ['#FFFFFF', '#FFF3D2', '#E59A2B'], 'list-row-selected': ['#FFF3C4', '#FFD670', '#B5701F'] };
  for (const [name, [light, dark, edge]] of Object.entries(rows)) {
    // All three rows have the same size, slices and content, so a row can change its look without
    // moving its text.
    const row = add(name, 80, 56, [4, 2, 4, 8], { slice: '18 20 18 20', content: '12 6 12 8' });
    const strip = rounded(0, 0, 80, 56, 14);
    row.shadow(strip, '#7A4628', 0.3, 2, -0.5, 2.5).path(strip, row.down(0, 56, [[0, light], [1, dark]])).sunk(strip, '#FFFFFF', 0.9, 0.01, 0, 2).line(rounded(0.7, 0.7, 78.6, 54.6, 13.3), edge, 1.4);
  }
  const divider = add('divider', 120, 3, 0, { slice: '50 0 50 0', notes: 'between sections of a page' });
  // A brown and a white strip, each 1.5 high, that fade out at both ends. The colour is full from
  // 48 to 72, and the slices leave 50 to 70 for stretching, so the fading ends keep their length
  // however wide the divider gets.
  divider.path('M0 0h120v1.5h-120z', divider.linear(0, 0, 120, 0, [[0, '#C99A5B', 0], [0.4, '#C99A5B'], [0.6, '#C99A5B'], [1, '#C99A5B', 0]])).path('M0 1.5h120v1.5h-120z', divider.linear(0, 0, 120, 0, [[0, '#FFFFFF', 0], [0.4, '#FFFFFF', 0.8], [0.6, '#FFFFFF', 0.8], [1, '#FFFFFF', 0]]));

  const rod = add('rod', 10, 40, [5, 0, 5, 0], { slice: '0 4 0 4', notes: 'gilt, between two halves of the screen' });
  // The shadow runs 20 beyond both ends, where the view cuts it off. Otherwise the blur would thin
  // out at the ends, and pieces set one below another would show gaps in their shadow.
  rod.shadow('M1 -20h8v80h-8z', INK, 0.6, 2.2, -1, 0).path('M0 0h10v40h-10z', EDGE).path('M1.3 0h7.4v40h-7.4z', rod.linear(0, 0, 10, 0, [[0.1, '#A8611A'], [0.35, '#E59A2B'], [0.62, '#FFCF5C'], [0.74, '#FFF3BC'], [0.92, '#E59A2B']]));

  const hint = add('tooltip', 80, 44, [14, 8, 12, 20], { slice: '20 20 20 20', content: '14 9 14 10' });
  // Edge and gilt lie around the cloth at 3.6 and 2.4, each with a radius larger by the same
  // amount, so the borders keep an even width around the corners.
  const cloth = rounded(0, 0, 80, 44, 14);
  hint.shadow(cloth, INK, 0.5, 4, -2, 5).path(rounded(-3.6, -3.6, 87.2, 51.2, 17.6), EDGE).path(rounded(-2.4, -2.4, 84.8, 48.8, 16.4), hint.lit(0, 0, 80, 44, GILT)).path(cloth, hint.down(0, 44, [[0, '#7A4A96'], [1, '#40225A']])).sunk(cloth, '#FFFFFF', 0.25, 0.01, 0, 1.5);
  const point = add('tooltip-pointer', 22, 14, 2, { notes: 'tucked 4 under the tooltip; points down' });
  // The inner triangle has the colour in which the cloth of the tooltip ends at the bottom. It
  // reaches up to the upper edge of the pointer, so the cloth seems to run into it without a
  // border.
  point.path('M0 0H22L12.5 12.5Q11 14 9.5 12.5Z', '#E59A2B', `stroke="${EDGE}" stroke-width="1.4" stroke-linejoin="round"`).path('M4.5 0H17.5L11 8.5Z', '#40225A');

  // signs: white with a plum outline, so that they read on every colour; line: drawn in strokes, body: filled
  const sign = (name, { line = '', body = '', width = 3.4 }, colour = '#FFFFFF') => {
    // Both outlines are drawn first and the coloured shapes afterwards, so the outline of the
    // strokes cannot cut into the body. The outline shows 2.5 on each side. Unlike the helper in
    // buttons, this one adds the part to the list itself and returns nothing.
    const one = add(`sign-${name}`, 32, 32, 2, { notes: 'scale freely' });
    if (body) one.path(body, PLUM, `stroke="${PLUM}" stroke-width="5" stroke-linejoin="round"`);
    if (line) one.line(line, PLUM, width + 5, 'stroke-linejoin="round"');
    if (body) one.path(body, colour, `stroke="${colour}" stroke-width="0.6" stroke-linejoin="round" fill-rule="evenodd"`);
    if (line) one.line(line, colour, width, 'stroke-linejoin="round"');
  };
  const speaker = 'M5 12H10L17 6V26L10 20H5Z';
  const note = `${disc(9.5, 23, 3.6)}${disc(22, 20.5, 3.6)}`;
  // Eight teeth, 45 degrees apart, each with four points: up from radius 9 to 12.6 and back again.
  // The first tooth starts the path at (24.73, 13.82) and the others go on with a line, so the
  // caller only has to close it.
  const teeth = Array.from({ length: 8 }, (_, i) => {
    const at = (degrees, r) => `${n(16 + r * Math.cos(((i * 45 + degrees) * Math.PI) / 180))} ${n(16 + r * Math.sin(((i * 45 + degrees) * Math.PI) / 180))}`;
    return `${i ? 'L' : 'M'}${at(-14, 9)}L${at(-9, 12.6)}L${at(9, 12.6)}L${at(14, 9)}`;
  }).join('');
  // The disc in the same path becomes the hole of the wheel by the evenodd rule, and the plum
  // beneath shows through. The keyhole of the lock is made the same way.
  sign('gear', { body: `${teeth}Z${disc(16, 16, 4)}` });
  sign('magnifier', { line: `${disc(13.5, 13.5, 7.5)}M19.5 19.5L26.5 26.5`, width: 4 });
  sign('sound', { body: speaker, line: 'M21.5 12Q24 16 21.5 20M25.5 9Q29.5 16 25.5 23', width: 2.8 });
  sign('sound-off', { body: speaker, line: 'M22 12.5L28 19.5M28 12.5L22 19.5', width: 3 });
  sign('music', { body: note, line: 'M12.5 23V9L25 6.5V20.5', width: 2.8 });
  sign('music-off', { body: note, line: 'M12.5 23V9L25 6.5V20.5M5 5L27 27', width: 2.8 });
  sign('back', { line: 'M19.5 7L10.5 16L19.5 25', width: 5 });
  sign('next', { line: 'M12.5 7L21.5 16L12.5 25', width: 5 });
  sign('minus', { line: 'M8 16H24', width: 5 });
  sign('play', { body: 'M10 7.5Q10 5.5 12 6.5L25 14.5Q27 16 25 17.5L12 25.5Q10 26.5 10 24.5Z' });
  sign('restart', { line: 'M24.5 11A10 10 0 1 0 26 17.5M25.5 5V11.5H19', width: 3.6 });
  sign('home', { body: 'M16 5L27.5 15.5H24V26H18.5V19H13.5V26H8V15.5H4.5Z' });
  sign('lock', { body: `${rounded(7, 14, 18, 13, 3.5)}${disc(16, 20, 2.2)}`, line: 'M11 14V10.5A5 5 0 0 1 21 10.5V14', width: 3.2 });
  sign('window', { line: 'M6 12V6H12M20 6H26V12M26 20V26H20M12 26H6V20', width: 3.6 });
  // The dot is a line of only 0.1, which its round caps turn into a disc as wide as the stroke.
  sign('question', { line: 'M10.5 11.5A5.6 5.6 0 1 1 18.5 16.5Q16 18 16 20.5M16 26V26.1', width: 4.2 });
  for (const [name, light, dark] of [['off', '#6A3F86', '#3A1F4E'], ['on', '#A9E85C', '#35A243']]) {
    const track = add(`switch-${name}`, 76, 36, [0, 0, 0, 2], { notes: 'its thumb slides by 20 from the middle' });
    const groove = rounded(0, 0, 76, 36, 18);
    // The darker colour is at the top in both states, so the groove looks hollow whether it is
    // green or plum.
    track.path(rounded(0, 1.5, 76, 36, 18), '#FFFFFF', 'opacity="0.7"').path(groove, track.down(0, 36, [[0, dark], [1, light]])).sunk(groove, '#14061E', 0.5, 2.5, 0, 3).line(rounded(0.75, 0.75, 74.5, 34.5, 17.2), EDGE, 1.5, 'opacity="0.6"');
  }
  const focus = add('input-glow', 80, 44, 14, { slice: '24 20 24 20', notes: 'around an input' });
  // Only the two strokes are drawn, the blurred one below, so the middle stays clear and the input
  // can be seen through it.
  focus.line(rounded(-2, -2, 84, 48, 15), '#FFC846', 8, `opacity="0.85" ${focus.blur(3)}`).line(rounded(-1, -1, 82, 46, 14), '#FFE27A', 2.5);

  // beside the fields of a form, where they light up
  const person = { body: `${disc(16, 10.5, 5)}M6.5 26.5Q6.5 17.5 16 17.5T25.5 26.5Z` };
  const mail = { body: 'M5 8.5H27V24H5ZM7.5 11L16 18L24.5 11', width: 2.4 };
  // Each sign is made twice from one drawing, white and yellow, so that they match exactly when a
  // field lights up.
  for (const [name, drawing] of Object.entries({ person, mail })) {
    sign(name, drawing);
    sign(`${name}-lit`, drawing, '#FFD24A');
  }
  const eye = 'M4.5 16Q16 3.5 27.5 16Q16 28.5 4.5 16Z';
  sign('eye', { line: eye, body: disc(16, 16, 4), width: 2.8 });
  // The stroke through the eye takes the place of the pupil, which is left out here.
  sign('eye-off', { line: `${eye}M7 26L25 6`, width: 2.8 });
  return list;
}

// What somebody says who stands to the left.
function speech() {
  const part = new Part('speech', 292, 304, [78, 6, 8, 14], { content: '20 16 20 16', notes: 'the tail points at a face' });
  // The tail leaves the left edge between 28 and 62 and ends 74 outside the bubble, within the
  // left margin of 78.
  const bubble = 'M20 0H272q20 0 20 20V284q0 20 -20 20H20q-20 0 -20 -20V62Q-36 62 -74 46Q-28 44 0 28V20Q0 0 20 0Z';
  return part.shadow(bubble, '#5A2846', 0.3, 4, -2, 4).path(bubble, '#FFFEFA', 'stroke="#E0A646" stroke-width="2.5" stroke-linejoin="round"');
}

// Red wax, stamped on what is done.
function seal() {
  const part = new Part('seal', 56, 56, [6, 4, 4, 8], { notes: 'stamped at an angle' });
  // Thirty points at 27 and 24 from the middle in turn give 15 blunt tips. map hands over the
  // index as well, but n takes one argument only and ignores it.
  const wax = `M${Array.from({ length: 30 }, (_, i) => [28 + (i % 2 ? 24 : 27) * Math.cos((i * Math.PI) / 15), 28 + (i % 2 ? 24 : 27) * Math.sin((i * Math.PI) / 15)].map(n).join(' ')).join('L')}Z`;
  part.shadow(wax, '#5A1428', 0.45, 2.5, -1, 3).path(wax, part.radial(36, 18, 44, [[0, '#F4647E'], [0.5, '#D42C4C'], [1, '#9E1838']]), 'stroke="#8E1230" stroke-width="1.4" stroke-linejoin="round"');
  // The pale ring lies 1 below the dark one, which makes the ring look pressed into the wax. The
  // tick gets its depth in the same way.
  part.line(disc(28, 28, 19), '#A81C3C', 2).line(disc(28, 29, 19), '#FF9DB0', 1, 'stroke-opacity="0.5"');
  return part.line('M18.5 29L26 37L39 19.5', '#8E1230', 6, 'stroke-linejoin="round" transform="translate(0 1.5)"').line('M18.5 29L26 37L39 19.5', '#FFE8DC', 5, 'stroke-linejoin="round"');
}

function parts() {
  // The plate reaches from -3 to 62, so moving it by 3 makes it fill the 65 exactly.
  const corner = new Part('corner-plate', 65, 65, [5, 5, 5, 8], { notes: 'upper left; mirror it for the others' });
  plate(corner, 'translate(3 3)');
  // The order here is the order of the rows in the table. ribbon is called by map, which also
  // passes an index and the list; a second parameter added to ribbon would receive that index.
  return [
    book('book-spread', 884, 556, { spread: true, notes: 'preview of a place' }),
    book('book-quest', 716, 540, { spread: true, notes: 'what somebody wants' }),
    book('book-page', 640, 566, { notes: 'window with one page' }),
    book('book-message', 430, 336, { notes: 'message box' }),
    book('book', 264, 264, { slice: '72 72 72 72', notes: 'repeat the edges every 120, do not stretch them' }),
    closedBook(),
    emblem(),
    corner,
    ...[236, 300, 420].map(ribbon),
    ...buttons(),
    ...panels(),
    ...docks(),
    ...ornaments(),
    ...controls(),
    speech(),
    seal(),
  ];
}

export function writeInterface() {
  const list = parts();
  // The defaults turn a missing value into an empty column. view is spread into four columns, and
  // the order has to match the header given below.
  const rows = list.map(({ name, width, height, view, slice = '', content = '', notes = '' }) => [name, width, height, ...view, slice, content, notes]);
  // The names become keys, so each has to be unique: of two parts with the same name only the
  // later picture would be kept, while the table would still list both. Reading text here puts
  // each SVG together, when all the drawing is done.
  writeCollection('interface', Object.fromEntries(list.map(({ name, text }) => [name, text])), {
    sprites: [['name', 'width', 'height', 'left', 'top', 'right', 'bottom', 'slice', 'content', 'notes'], ...rows],
  });
}

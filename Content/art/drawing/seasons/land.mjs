// A landscape that a road leads through, two screens wide: made like the town, of its ground, water, trees and houses.
import { linear, mix, multiply, path, points, radial, random, recolour, round, takeDefinitions } from '../paint.mjs';
import { BLURS, SURFACES, area, cobbles, curve, street, streetRegion } from '../town/ground.mjs';
import { Building, picture } from '../town/kit.mjs';
import { bush, lamp } from '../town/parts.mjs';
import { firTree, leafTree } from '../town/trees.mjs';

export const [WIDE, HIGH] = [2720, 768];

/**
 * Fourteen points around an ellipse; the last does not repeat the first, so whoever draws it has
 * to close the shape.
 */
const ellipse = (x, y, rx, ry) => Array.from({ length: 14 }, (_, i) => [x + rx * Math.cos((i / 14) * 6.283), y + ry * Math.sin((i / 14) * 6.283)]);
/**
 * Counts how many edges lie to the right of the point on its height; an odd number means it is
 * inside. The outline closes itself, as j starts at the last point.
 */
const inside = ([x, y], outline) => {
  let odd = false;
  for (let i = 0, j = outline.length - 1; i < outline.length; j = i++) {
    const [a, b] = [outline[i], outline[j]];
    // The two comparisons differ only for edges that cross the height of y. Level edges drop out,
    // which also keeps the division from being one by zero, and a corner exactly on that height is
    // not counted twice.
    if (a[1] > y !== b[1] > y && x < ((b[0] - a[0]) * (y - a[1])) / (b[1] - a[1]) + a[0]) odd = !odd;
  }
  return odd;
};

// What lies on a fir's three tiers
const SNOW = '<g fill="#F8FAFF"><path d="M128 51C134 51 138 55 141 61L153 86Q141 80 134 88Q126 78 118 87Q112 80 103 86L115 61C118 55 122 51 128 51Z"/><path d="M158 108Q175 121 176 136Q166 127 158 132Q152 120 142 122ZM98 108Q81 121 80 136Q90 127 98 132Q104 120 114 122Z"/><path d="M164 153Q197 159 200 184Q190 174 181 180Q174 168 160 170ZM92 153Q59 159 56 184Q66 174 75 180Q82 168 96 170Z"/></g>';

/**
 * Collects a landscape in two ways. Grass, water and road are added to ground and cover each other
 * in the order of the calls, so grass comes first. What stands goes into things and is sorted only
 * in drawn. Water and taken places must be known before anything is scattered, because free looks
 * them up.
 */
export class Land {
  /** course: where the road's stones lie; it comes in at the left edge and ends before the goal. */
  constructor(course, { seed, way = 72, start = [-60, 0], end = [90, 0] }) {
    this.course = course;
    // The whole land shares this generator. A call added, removed or moved shifts the random
    // places of all that comes after it.
    this.next = random(seed);
    this.things = [];
    this.ground = '';
    this.taken = course.flatMap(([x, y]) => [[x, y, 62, 40], [x + 46, y - 58, 44, 34]]); // a stone, and its present
    this.way = way;
    const [first, last] = [course[0], course.at(-1)];
    // The road begins at -80, out of sight, and eases into the first stone. With a first stone at
    // 210, 560 and start -70, 40 it runs from -80, 600 over 140, 580 to the stone.
    this.road = [[-80, first[1] + start[1]], [first[0] + start[0], first[1] + start[1] / 2], ...course, [last[0] + end[0], last[1] + end[1]]];
    // The points of the smoothed road, which free measures its distances from and lamps walks
    // along.
    this.along = curve(this.road, { step: 16 });
    this.water = [];
  }
  pick(list) {
    return list[Math.floor(this.next() * list.length)];
  }
  put(x, y, text, { shadows = [], feet = [], order = y } = {}) {
    // A larger order is drawn later and so stands in front; without one given, the y of the foot
    // decides.
    this.things.push({ order, text, shadows, feet });
  }
  build(b, more) {
    // more comes last and so overrides the order, shadows or feet of the building. The ground is
    // not reserved here; callers use clear for that.
    this.put(b.x, b.y, b.parts.join(''), { shadows: b.shadows, feet: b.feet, ...more });
  }
  clear(x, y, rx, ry = rx * 0.55) {
    this.taken.push([x, y, rx, ry]);
  }

  grass([dark, middle, light], { patches, tufts, flowers = [], count = 90 }) {
    const { next } = this;
    this.ground += `<rect width="${WIDE}" height="${HIGH}" fill="${linear(0, HIGH, WIDE * 0.7, -200, [[0, dark], [0.5, middle], [1, light]])}"/>`;
    // The patches take their colours in turn, while place and size are random. Their filter is one
    // of the BLURS that drawn puts into the definitions.
    for (let i = 0; i < 46; i++)
      this.ground += `<ellipse cx="${round(next() * WIDE)}" cy="${round(next() * HIGH)}" rx="${round(80 + next() * 160)}" ry="${round(36 + next() * 70)}" fill="${patches[i % patches.length]}" opacity="0.34" filter="url(#blur40)"/>`;
    // One path for each colour gathers its blades, so about a thousand tufts need only as many
    // elements as there are colours.
    const blades = tufts.map(() => '');
    for (let i = 0; i < 1300; i++) {
      const [x, y, s] = [next() * WIDE, next() * HIGH, 3 + next() * 4];
      if (next() < 0.8) blades[i % tufts.length] += `M${round(x - s)} ${round(y)}q1 -${round(s)} -1 -${round(s * 1.4)}M${round(x)} ${round(y)}v-${round(s * 1.8)}M${round(x + s)} ${round(y)}q-1 -${round(s)} 1 -${round(s * 1.4)}`;
    }
    tufts.forEach((colour, i) => (this.ground += `<path d="${blades[i]}" stroke="${colour}" stroke-width="1.7" fill="none" stroke-linecap="round" opacity="0.55"/>`));
    // Without flowers the loop must not run, since pick has nothing to choose from in an empty
    // list.
    for (let i = 0; i < (flowers.length ? count : 0); i++) {
      const [x, y, colour] = [next() * WIDE, next() * HIGH, this.pick(flowers)];
      // The limit is drawn anew on each turn, so a clump has between 5 and 11 flowers, and large
      // ones are rare.
      for (let k = 0; k < 5 + next() * 6; k++) {
        const [a, b] = [round(x + (next() - 0.5) * 52), y + (next() - 0.5) * 24];
        this.ground += `<path d="M${a} ${round(b + 5)}v-4" stroke="${tufts[0]}" stroke-width="1.4"/><circle cx="${a}" cy="${round(b)}" r="2.7" fill="${colour}"/><circle cx="${a}" cy="${round(b)}" r="1.1" fill="#F5A93A"/>`;
      }
    }
  }

  /** Water within an outline; bank: what shows of the land's edge above it. */
  lake(outline, { sea = ['#6FDCE0', '#3FB0CC', '#2C7FBC'], foam = '#E4FFF8', shallow = '#7FF0DC', bank = 13, soil = '#9A6A4E', sand, still } = {}) {
    const { next } = this;
    const shore = curve(outline, { closed: true, step: 12 });
    // The id counts the lakes so far and stays unique only because the shore is added to water at
    // the end of this method.
    const [d, id] = [area(shore), `lake${this.water.length}`];
    const at = (more) => `<path d="${d}" ${more}/>`;
    const [low, high] = [Math.min(...shore.map(([, y]) => y)), Math.max(...shore.map(([, y]) => y))];
    // These strokes run along the shore below the water, which then covers their inner half: of a
    // width of 74 a beach of 37 remains. Wider ones have to come first in the list.
    for (const [colour, width, opacity] of sand ?? []) this.ground += `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round" opacity="${opacity}"/>`;
    // Soil fills the outline, and the water lies over it moved down by bank and clipped again, so
    // a strip of soil that high shows along the upper shore. The outer group stays open here; the
    // line with the ripples closes it.
    this.ground += `<clipPath id="${id}">${at('')}</clipPath><g clip-path="url(#${id})"><rect width="${WIDE}" height="${HIGH}" fill="${soil}"/><g transform="translate(0 ${bank})"><g clip-path="url(#${id})">${at(`fill="${linear(0, low, 0, high, sea.map((colour, i) => [i / (sea.length - 1), colour]))}"`)}`
      + `${at(`fill="none" stroke="${shallow}" stroke-width="90" opacity="0.5" filter="url(#blur14)"`)}${at(`fill="none" stroke="${foam}" stroke-width="34" opacity="0.35"`)}${at(`fill="none" stroke="${foam}" stroke-width="13" opacity="0.8"`)}</g></g>`;
    const ripples = ['', ''];
    // The number grows with the lake's height: 200 gives 2720 * 200 * 0.00022, so 120 ripples over
    // the full width of the land, of which the clip shows those on the water.
    for (let i = 0; i < (still ? 0 : WIDE * (high - low) * 0.00022); i++) {
      const [x, y, w] = [next() * WIDE, low + next() * (high - low), 10 + next() * 26];
      ripples[next() < 0.6 ? 0 : 1] += `M${round(x)} ${round(y)}q${round(w * 0.25)} -4 ${round(w * 0.5)} 0t${round(w * 0.5)} 0`;
    }
    this.ground += `<path d="${ripples[0]}" stroke="#DFFFFA" stroke-width="2.2" fill="none" stroke-linecap="round" opacity="0.6"/><path d="${ripples[1]}" stroke="#1F6FA8" stroke-width="2.4" fill="none" stroke-linecap="round" opacity="0.25"/></g>`;
    this.water.push(shore);
  }

  /** The road itself: paved like the town's, or trodden. */
  pave({ stones = true, colours } = {}) {
    const layers = street(this.road, this.way);
    // The first five layers lie under the cobbles, the sixth over them.
    const drawn = layers.slice(0, 5).join('') + (stones ? cobbles([streetRegion(this.road, this.way)]) : '') + layers[5];
    // The group halves the road's heights, and free counts distances up and down twice to match.
    // Keys of colours must be in capitals; a colour without an entry stays as it is.
    this.ground += `<g transform="scale(1 0.5)">${colours ? recolour(drawn, (colour) => colours[colour.toUpperCase()] ?? colour) : drawn}</g>`;
  }

  free(x, y, r) {
    // A foot may lie up to 60 below the picture, as the upper part of a tall thing still shows
    // there.
    if (x < -20 || x > WIDE + 20 || y < 30 || y > HIGH + 60) return false;
    if (this.water.some((shore) => [[x, y + 12], [x - r, y], [x + r, y], [x, y - r * 0.4]].some((p) => inside(p, shore)))) return false;
    // With a way of 72 and r 25 a thing keeps 36 + 25 + 8 = 69 from the road's middle sideways,
    // but only 34.5 up or down.
    if (this.along.some(([a, b]) => (x - a) ** 2 + ((y - b) * 2) ** 2 < (this.way / 2 + r + 8) ** 2)) return false;
    // Each taken ellipse grows by a share of r, so things keep apart by their own size as well.
    return !this.taken.some(([a, b, rx, ry]) => ((x - a) / (rx + r * 0.7)) ** 2 + ((y - b) / (ry + r * 0.4)) ** 2 < 1);
  }
  /** Something tall must not stand before a stone. */
  hides(x, y, wide, high) {
    // True if the thing stands in front of a stone, near it sideways, and reaches up to it. A tree
    // 80 wide and 95 high at 650, 400 hides the stone at 620, 330, as its top at 305 is above 354.
    return this.course.some(([a, b]) => Math.abs(a + 20 - x) < wide / 2 + 50 && y > b - 8 && y - high < b + 24);
  }

  tree(x, y, size, kind, change = (colour) => colour) {
    // The name of the change function counts: it is part of the first argument, and a function
    // called snow adds the snow. Renaming one changes the picture.
    const text = (kind === 'fir' ? firTree : leafTree)(`${kind}${change.name}`, change) + (change.name === 'snow' ? SNOW : '');
    // Trees are drawn 256 wide with the foot at 0.95 of the height. Size 128 means a scale of 0.5,
    // moved so that the foot stands on x, y.
    this.put(x, y, `<g transform="translate(${round(x - size / 2)} ${round(y - size * 0.95)}) scale(${(size / 256).toFixed(4)})">${text}</g>`, { shadows: [ellipse(x - size * 0.26, y + size * 0.02, size * 0.42, size * 0.15)] });
    this.clear(x, y, size * 0.26, size * 0.13);
  }
  /** Groves of trees, thicker towards the upper and lower edge; kinds: [species, change, weight]. */
  groves(kinds, { count = 60, from = 84, to = 124, apart = 1 } = {}) {
    const { next } = this;
    const total = kinds.reduce((sum, [, , weight = 1]) => sum + weight, 0);
    // The limit of tries ends the loop when the land is full before count is reached; there may
    // then be fewer trees.
    for (let tries = 0, grown = 0; tries < 6000 && grown < count; tries++) {
      const [x, y, size] = [next() * WIDE, 40 + next() * (HIGH + 10), from + next() * (to - from)];
      const border = Math.abs(y - HIGH * 0.5) / (HIGH * 0.5);
      // A place halfway down is kept one time in four, one at the upper or lower edge nearly
      // always.
      if (next() > 0.25 + border * 0.75 || !this.free(x, y, size * 0.3 * apart) || this.hides(x, y, size * 0.8, size * 0.95)) continue;
      let roll = next() * total;
      // Weights are taken off the roll until it falls below zero. With weights 4, 2 and 2 a roll
      // of 5 becomes 1, then -1, and picks the second kind.
      const [species, change] = kinds.find(([, , weight = 1]) => (roll -= weight) < 0);
      this.tree(x, y, size, species, change);
      grown++;
    }
  }
  bushes(colours, flowers, count = 40) {
    for (let tries = 0, grown = 0; tries < 3000 && grown < count; tries++) {
      const [x, y, r] = [this.next() * WIDE, 60 + this.next() * HIGH, 9 + this.next() * 8];
      if (!this.free(x, y, r)) continue;
      this.put(x, y, bush(x, y, r, this.pick(colours), this.pick(flowers)));
      this.clear(x, y, r, r * 0.6);
      grown++;
    }
  }
  /** Small pictures that stand on the ground. */
  stand(codes, count, size, { from = 0, to = HIGH } = {}) {
    for (let tries = 0, done = 0; tries < 3000 && done < count; tries++) {
      const [x, y, s] = [this.next() * WIDE, from + this.next() * (to - from), size * (0.85 + this.next() * 0.3)];
      if (!this.free(x, y, s * 0.34) || this.hides(x, y, s, s)) continue;
      this.picture(this.pick(codes), x, y, s);
      done++;
    }
  }
  picture(code, x, y, size) {
    // The bare name means the imported function, not this method. The shadow is part of the
    // picture's own text and is sorted with it, unlike those of trees and buildings.
    this.put(x, y, `<ellipse cx="${round(x - 4)}" cy="${round(y)}" rx="${round(size * 0.36)}" ry="${round(size * 0.11)}" fill="#3B2372" opacity="0.32"/>${picture(code, x, y, size)}`);
    this.clear(x, y, size * 0.4, size * 0.2);
  }
  lamps(every, draw = (x, y) => { const b = new Building(x, y); lamp(b, 0, 0); return b; }) {
    this.along.forEach(([x, y], i) => {
      if (i % every || x < 40 || x > WIDE - 40) return;
      const side = (i / every) % 2 ? 1 : -1;
      const place = [x, y + side * (this.way * 0.3 + 14)];
      if (this.course.some(([a, b]) => Math.abs(a + 24 - place[0]) < 74 && Math.abs(b - 20 - place[1]) < 62)) return;
      this.build(draw(...place));
    });
  }

  /** All of it; over: draws light that lies on everything. */
  drawn(over, change = (colour) => colour) {
    const shapes = (list) => list.map((shape) => `<polygon points="${points(shape)}"/>`).join('');
    // The opacity sits on the groups, so shadows that overlap do not grow darker.
    const shadows = `<g fill="#3E4A86" opacity="0.34" filter="url(#blur4)">${shapes(this.things.flatMap((thing) => thing.feet))}</g><g fill="#260A7E" opacity="0.32" filter="url(#blur2)"><path d="${this.things.flatMap((thing) => thing.shadows).map((shape) => `${path(shape)}Z`).join('')}"/></g>`;
    // Sorts things in place; those of equal order stay as they were added.
    const standing = this.things.sort((a, b) => a.order - b.order).map((thing) => thing.text).join('');
    const text = this.ground + shadows + standing;
    const light = over();
    // change recolours the ground, the things and their definitions, but not the light, which
    // keeps its own colours.
    return `<defs>${BLURS}${recolour(SURFACES + takeDefinitions(text, true), change)}${takeDefinitions(light)}</defs>${recolour(text, change)}${light}`;
  }
}

/** A lamp's light on the ground and in the air. */
export const shine = (x, y, r, colour, strength = 0.8) => `<circle cx="${round(x)}" cy="${round(y)}" r="${r}" fill="${radial(x, y, r, [[0, colour, strength], [0.3, colour, strength * 0.45], [1, colour, 0]])}"/>`;
export const sun = (colour, strength) => `<rect width="${WIDE}" height="${HIGH}" fill="${radial(WIDE * 0.86, -60, WIDE * 0.8, [[0, colour, strength], [0.5, colour, strength * 0.3], [1, colour, 0]])}"/><rect width="${WIDE}" height="${HIGH}" fill="${linear(0, HIGH, WIDE * 0.35, HIGH * 0.2, [[0, '#4A3A9A', 0.24], [1, '#4A3A9A', 0]])}"/>`;
/**
 * Passed on so that the roads get their colour tools from here.
 */
export { mix, multiply };

// Everything in the town that is not a place: small houses, bridges, railway, boats, clouds, name plates and pins.
import { linear, mix, multiply, path, points, radial, random, round } from '../paint.mjs';
import { Building, tone } from './kit.mjs';
import { GOLD, STONE, TRIM, bush } from './parts.mjs';

/**
 * next has to stay below 1, or the index runs off the end: 0.75 with four entries picks the last.
 * Each call uses up one draw.
 */
const pick = (next, list) => list[Math.floor(next() * list.length)];

// Small houses: quiet roofs, same kit; every seed gives another one
export function house(x, y, seed) {
  const b = new Building(x, y, seed);
  // Every choice below comes from this one sequence, in this order, those for doors and windows
  // included. A draw added, removed or moved changes the later ones, and so the look of houses
  // whose seeds are already in use.
  const next = random(seed * 31 + 5);
  const w = Math.round(78 + next() * 26);
  const d = Math.round(70 + next() * 18);
  // Heights fall into two groups, 44 to 52 and 78 to 86, so the test h > 70 below tells the
  // two-storey houses apart.
  const h = Math.round(44 + next() * 8 + (next() < 0.4 ? 34 : 0));
  const roof = pick(next, ['#E08F70', '#E3B46C', '#94B2D8', '#DB8C8C', '#86BDB4', '#CF9A70']);
  const plaster = pick(next, ['#FFEBD0', '#FFE0C0', '#F7E3DE', '#FFF2DC', '#EFE6D4']);
  const axis = next() < 0.6 ? 'x' : 'y';
  const flowers = pick(next, ['#FF6F91', '#FFD34D', '#FFFFFF', '#C79AF0']);
  const shutters = pick(next, ['#6FA8A8', '#8FA0D0', '#C98A7A', null]);
  const twoFloors = h > 70;
  b.box(0, 0, 0, w + 6, d + 6, 7, STONE);
  b.box(0, 0, 7, w, d, h - 7, plaster);
  for (const side of ['L', 'R'])
    b.wall(side, 0, 0, 7, w, d, (wall) => {
      wall.footShade();
      // On a wall 100 long, 100 / 36 rounds to 3 bays with their middles at 16.7, 50 and 83.3; on
      // the left side the door takes the second. Bays of 33.3 are too narrow for shutters, while a
      // wall of 80 has two bays of 40 and can have them.
      const count = Math.max(2, Math.round(wall.length / 36));
      for (let i = 0; i < count; i++) {
        const middle = (wall.length / count) * (i + 0.5);
        if (side === 'L' && i === Math.floor(count / 2)) wall.door(middle - 9, 18, 31, pick(next, ['#5FA39C', '#C9705E', '#6F8FC0', '#A8785A']));
        else wall.window(middle - 8, 12, 16, 21, { shutters: wall.length / count > 34 ? shutters : null, flowers: next() < 0.5 ? flowers : null });
        if (twoFloors) wall.window(middle - 7, 47, 14, 20, { flowers: next() < 0.3 ? flowers : null });
      }
      if (twoFloors) wall.band(38, 4, TRIM);
    });
  // The ridge runs along axis, so the roof spans the other dimension and rises 0.66 of it: a span
  // of 80 gives 53. The gable window is centred on the same span, so the two must change together.
  b.gable(0, 0, h, w, d, Math.round((axis === 'x' ? d : w) * 0.66), roof, {
    axis,
    wall: plaster,
    over: 7,
    verge: 5,
    gableArt: (wall) => wall.window((axis === 'x' ? d : w) / 2 - 6, 8, 12, 17, { arch: true, plain: true }),
  });
  if (axis === 'x') b.chimney(-w * 0.22, -d * 0.18, h + 26, 32, '#D0917A', 11);
  else b.chimney(-w * 0.12, -d * 0.28, h + 26, 34, '#D0917A', 11);
  // These are the measures of the walls; the stone base reaches 3 further on each side.
  return Object.assign(b, { width: w, depth: d });
}

// Arched stone bridge along x or y; its near parapet can also be drawn alone, to stand before those who cross
export function bridge(x, y, length, axis, { parapetOnly = false } = {}) {
  const b = new Building(x, y, 41);
  const stone = '#EBD3BE';
  const half = 25;
  // Everything below is written for a bridge along x. For y, this turns u into minus v, so the
  // same lists serve both.
  const at = (u, v, z) => (axis === 'x' ? b.at(u, v, z) : b.at(v, -u, z));
  const steps = Array.from({ length: 17 }, (_, i) => i / 16);
  const deck = (side) => steps.map((t) => at(-length / 2 + length * t, side * half, 20 * Math.sin(Math.PI * t)));
  const [back, front] = [deck(-1), deck(1)];
  const wallTone = axis === 'x' ? tone.shade : tone.sun;
  const parapet = (side) => {
    const rail = side.map((p) => [p[0], p[1] - 13]);
    b.add(`<polygon points="${points([...side, ...rail.slice().reverse()])}" fill="${wallTone(mix(stone, '#FFFFFF', 0.12))}"/>`);
    b.line(rail, multiply(tone.top(stone), [0.9, 0.84, 0.9]), 8);
    b.line(rail.map((p) => [p[0], p[1] - 1.4]), tone.top(mix(stone, '#FFFFFF', 0.3)), 5);
  };
  const posts = (places) => {
    for (const [px, py] of places)
      b.add(`<rect x="${round(px - 7)}" y="${round(py - 23)}" width="14" height="25" rx="4" fill="${linear(px - 7, 0, px + 7, 0, [[0, tone.shade(stone)], [1, tone.sun(stone)]])}"/><ellipse cx="${round(px)}" cy="${round(py - 23)}" rx="9" ry="4.6" fill="#FFF4E2"/>`);
  };
  // The near parapet is built from the same front list as in the full bridge, so with equal
  // arguments it falls exactly on the one already drawn.
  if (parapetOnly) {
    parapet(front);
    posts([front[0], front[16]]);
    return b;
  }
  // side with its arch
  const foot = [...steps].reverse().map((t) => {
    // k is 0 in mid-span and 1 in size where the arch springs. Inside, the edge rises from -20 to
    // 8 at the crown, under a deck at 20; outside, it climbs from -20 back to about 0 at the ends,
    // where k is 0.5 / 0.34 = 1.47 in size. The steps come in reverse so that the outline, joined
    // to front, does not cross itself.
    const k = (t - 0.5) / 0.34;
    return at(-length / 2 + length * t, half, Math.abs(k) < 1 ? -20 + 28 * Math.sqrt(1 - k * k) : -20 * (1 - (Math.abs(k) - 1) / 0.47));
  });
  b.add(`<polygon points="${points([...front, ...foot])}" fill="${linear(0, y - 30, 0, y + 40, [[0, wallTone(mix(stone, '#FFFFFF', 0.2))], [1, multiply(wallTone(stone), [0.84, 0.76, 0.9])]])}"/>`);
  const arch = steps.map((s) => {
    const t = 0.16 + 0.68 * s;
    const k = (t - 0.5) / 0.34;
    // At both ends k is 1 in size, and rounding can push 1 - k * k just below zero; without the
    // max the root would be NaN and spoil the path.
    return at(-length / 2 + length * t, half, -20 + 28 * Math.sqrt(Math.max(0, 1 - k * k)));
  });
  b.line(arch, mix(wallTone(stone), '#FFFFFF', 0.35), 5);
  // reverse works in place, so it gets a copy: the planks below pair back[i] with front[i], and a
  // turned list would lay them crosswise.
  b.add(`<polygon points="${points([...front, ...back.slice().reverse()])}" fill="#EFD8AE"/>`);
  for (let i = 1; i < 16; i++) b.line([front[i], back[i]], '#D0AC84', 2, 0.6);
  parapet(back);
  parapet(front);
  posts([back[0], back[16], front[0], front[16]]);
  return b;
}

// A run of white pickets along x or y
export function fence(x, y, length, axis, colour = '#FFF6E6') {
  const b = new Building(x, y);
  const at = (t) => (axis === 'x' ? b.at(t, 0) : b.at(0, -t));
  const paint = (axis === 'x' ? tone.shade : tone.sun)(colour);
  const [a, e] = [at(0), at(length)];
  for (const up of [6, 13]) b.add(`<path d="M${round(a[0])} ${round(a[1] - up)}L${round(e[0])} ${round(e[1] - up)}" stroke="${multiply(paint, [0.9, 0.84, 0.92])}" stroke-width="2.6"/>`);
  // Pickets stand at 0, 8, 16 and so on, length included: 40 gives six. If length is no multiple
  // of 8, the rails run on past the last one.
  for (let t = 0; t <= length; t += 8) b.add(`<path d="M${round(at(t)[0] - 2)} ${round(at(t)[1])}v-16l2 -3l2 3v16z" fill="${paint}"/>`);
  return b;
}

// Wooden jetty along x; `next` picks the colours of its planks
export function jetty(x, y, length, next) {
  const b = new Building(x, y);
  b.add(`<polygon points="${points([b.at(0, 0), b.at(length, 0), b.at(length, 40), b.at(0, 40)])}" fill="#1F5F98" opacity="0.25"/>`);
  for (let u = 10; u < length; u += 34) for (const v of [-12, 12]) b.add(`<path d="M${b.at(u, v).map(round).join(' ')}v24" stroke="#7A4A48" stroke-width="6" stroke-linecap="round"/>`);
  // Planks are 7.6 wide and start 9 apart, which leaves gaps of 1.4. Each takes one draw from the
  // caller's next, so the length of the jetty shifts what later draws give. The piles are drawn
  // already, and the deck covers their heads.
  for (let u = 0; u < length; u += 9) {
    const plank = [b.at(u, -16, 4), b.at(u + 7.6, -16, 4), b.at(u + 7.6, 16, 4), b.at(u, 16, 4)];
    b.add(`<polygon points="${points(plank.map((p) => [p[0], p[1] + 4]))}" fill="#8A5A48"/><polygon points="${points(plank)}" fill="${pick(next, ['#D9A470', '#C98F5E', '#E3B480'])}"/>`);
  }
  return b;
}

// Stone bed with five flowering bushes; u, v: its place around (x, y)
export function flowerbed(x, y, u, v, flowers) {
  const b = new Building(x, y);
  b.box(u, v, 0, 54, 54, 12, STONE);
  const [cx, cy] = b.at(u, v, 12);
  // The middle bush comes last and lies on top. The sums turn ground steps of 13 into picture
  // steps: 1, -1 moves 26 to the right, and 1, 1 moves 13 down.
  for (const [i, j] of [[-1, -1], [1, -1], [-1, 1], [1, 1], [0, 0]]) b.add(bush(cx + (i - j) * 13, cy + ((i + j) * 13) / 2 + 5, 13, '#6DB34E', flowers, { shadow: false }));
  return b;
}

// ---- railway ----
export function track(x0, y0, length) {
  const at = (u, v) => [x0 + u - v, y0 + (u + v) / 2];
  // The seed is fixed, so tracks of equal length get the same gravel. Unlike the builders around
  // it, this function returns bare markup, not a Building.
  const next = random(3);
  let text = `<polygon points="${points([at(0, -24), at(length, -24), at(length, 24), at(0, 24)])}" fill="#8A6E66" opacity="0.55" transform="translate(0 5)"/><polygon points="${points([at(0, -23), at(length, -23), at(length, 23), at(0, 23)])}" fill="#D6BFA8"/>`;
  for (let i = 0; i < length * 1.1; i++) {
    const [x, y] = at(next() * length, (next() - 0.5) * 44);
    text += `<ellipse cx="${round(x)}" cy="${round(y)}" rx="3" ry="1.7" fill="${pick(next, ['#EFDCC4', '#B59A8C', '#C9AE9C'])}"/>`;
  }
  for (let u = 6; u < length; u += 15) text += `<polygon points="${points([at(u, -19), at(u + 6, -19), at(u + 6, 19), at(u, 19)])}" fill="#8A5A48"/><path d="${path([at(u, -19), at(u, 19)])}" stroke="#B98060" stroke-width="1.6"/>`;
  for (const v of [-11, 11]) text += `<path d="${path([at(0, v), at(length, v)])}" stroke="#5A5478" stroke-width="4.4"/><path d="${path([at(0, v - 0.8), at(length, v - 0.8)])}" stroke="#E4E6F4" stroke-width="1.8" transform="translate(0 -1.4)"/>`;
  return text;
}

export function tunnelMouth(x, y) {
  const b = new Building(x, y);
  const stones = Array.from({ length: 10 }, (_, i) => {
    const [c, s] = [Math.cos((Math.PI * i) / 9), Math.sin((Math.PI * i) / 9)];
    return `<path d="M${round(-c * 31)} ${round(-45 - s * 33)}L${round(-c * 45)} ${round(-46 - s * 47)}" stroke="#C99E86" stroke-width="2"/>`;
  });
  // The mouth is drawn flat around its own foot and then slanted: the matrix lifts a point by half
  // its x, so (30, 0) lands 30 to the right and 15 up, while uprights stay upright. That is the
  // direction across the track.
  return b.add(
    `<g transform="matrix(1 -0.5 0 1 ${round(x)} ${round(y)})"><path d="M-46 0V-46A46 48 0 0 1 46 -46V0H30V-44A30 32 0 0 0 -30 -44V0Z" fill="#F3DCC6"/><path d="M-30 0V-44A30 32 0 0 1 30 -44V0Z" fill="${linear(-30, 0, 30, 0, [[0, '#2A2048'], [1, '#54407A']])}"/>${stones.join('')}<rect x="-7" y="-100" width="14" height="20" rx="3" fill="#FFF2DC"/></g>`,
  );
}

function wheels(b, u, length, count, r) {
  for (let i = 0; i < count; i++) {
    // The outer wheels stand 10 in from the ends, and a centre at height r sets the rims on the
    // ground. Length 92 with 4 wheels puts them 72 / 3 = 24 apart. count must be at least 2, as 1
    // would divide 0 by 0.
    const place = b.at(u - length / 2 + 10 + ((length - 20) * i) / (count - 1), 13, r).map(round).join(' ');
    b.add(`<g transform="matrix(1 0.5 0 1 ${place})"><ellipse rx="${round(r * 0.9)}" ry="${r}" fill="#3E3560"/><ellipse rx="${round(r * 0.52)}" ry="${round(r * 0.6)}" fill="#E8483F"/><ellipse rx="${round(r * 0.2)}" ry="${round(r * 0.22)}" fill="#FFD98A"/></g>`);
  }
}
// A carriage whose middle lies u along the track from (x, y)
export function carriage(b, u, colour) {
  const [w, d, roof] = [92, 34, '#7A86B8'];
  b.box(u, 0, 9, w, d - 4, 6, '#4A4070');
  // The wheels reach up to 18 and the body starts at 15, so they go between chassis and body,
  // which covers their tops.
  wheels(b, u, w, 4, 9);
  b.box(u, 0, 15, w, d, 20, colour);
  b.box(u, 0, 35, w, d, 19, '#FFF2D6', { shadow: false });
  // Heights on a wall count from its own foot, here 15: a window at 21 begins at 36, just inside
  // the cream part that starts at 35.
  b.wall('L', u, 0, 15, w, d, (wall) => {
    for (let i = 0; i < 5; i++) wall.window(6 + i * 17.4, 21, 11, 13, { plain: true, frame: colour });
    wall.band(16, 2.4, GOLD).band(3, 2, GOLD);
  });
  b.wall('R', u, 0, 15, w, d, (wall) => wall.rect(11, 2, 12, 32, mix(colour, '#3A2468', 0.35), 3).plainRect(13, 18, 8, 12, '#FFE08A'));
  // barrel roof
  const at = (t, angle) => b.at(u - w / 2 - 3 + t * (w + 6), (d / 2 + 3) * Math.cos(angle), 54 + 11 * Math.sin(angle));
  for (let i = 0; i < 7; i++) {
    const [a, e] = [(Math.PI * i) / 7, (Math.PI * (i + 1)) / 7];
    // The strips go from the near edge to the far one and grow lighter on the way: the mix is
    // about 0.02 on the first, 0.65 on the middle one, and would pass 1 on the last two, where min
    // holds it.
    b.polygon([at(0, a), at(1, a), at(1, e), at(0, e)], mix(tone.shade(roof), mix(roof, '#FFFFFF', 0.45), Math.min(1, (0.5 - 0.5 * Math.cos((a + e) / 2)) * 1.3)), 1);
  }
  b.add(`<polygon points="${points(Array.from({ length: 11 }, (_, i) => at(1, (Math.PI * i) / 10)))}" fill="${tone.sun(mix(roof, '#FFFFFF', 0.2))}"/>`);
  return b;
}
export const coupling = (b, u) => b.line([b.at(u - 8, 0, 14), b.at(u + 8, 0, 14)], '#3E3560', 5);
export function locomotive(b) {
  const [red, iron] = ['#D8404E', '#4A4680'];
  b.box(-14, 0, 9, 112, 30, 7, '#4A4070');
  wheels(b, -14, 112, 4, 10);
  b.box(-50, 0, 16, 38, 36, 40, red);
  b.wall('L', -50, 0, 16, 38, 36, (wall) => wall.window(10, 18, 18, 16, { plain: true, frame: GOLD }).band(8, 2.6, GOLD));
  b.wall('R', -50, 0, 16, 38, 36, (wall) => wall.window(4, 24, 9, 11, { plain: true, frame: GOLD }).window(23, 24, 9, 11, { plain: true, frame: GOLD }));
  b.box(-50, 0, 56, 46, 44, 5, '#4A4070');
  // boiler with gold bands, smokebox door, chimney, lamp
  const at = (u, r, angle) => b.at(u, r * Math.cos(angle), 32 + r * 1.05 * Math.sin(angle));
  const [from, to, r] = [-32, 36, 15];
  for (let i = 0; i < 14; i++) {
    const [a, e] = [-0.5 + (Math.PI * 1.15 * i) / 14, -0.5 + (Math.PI * 1.15 * (i + 1)) / 14];
    // The max is needed: on the first strip the sine is negative, and a negative number to the
    // power of 1.5 is NaN.
    b.polygon([at(from, r, a), at(to, r, a), at(to, r, e), at(from, r, e)], mix('#2C2850', '#7E86C8', Math.pow(Math.max(0, Math.sin((a + e) / 2 + 0.25)), 1.5)), 1);
  }
  for (const u of [-14, 12]) b.line(Array.from({ length: 13 }, (_, i) => at(u, r + 0.6, -0.4 + (Math.PI * 1.05 * i) / 12)), GOLD, 2.6);
  const ring = (u, size) => Array.from({ length: 24 }, (_, i) => at(u, size, (i / 24) * 6.283));
  const front = ring(to, r);
  // Of the 24 points in a ring, 0 is the near side, 6 the top, 12 the far side and 18 the bottom,
  // so the gradient runs from upper right to lower left. Another number of points would need other
  // indices.
  b.polygon(front, linear(front[12][0], front[6][1], front[0][0], front[18][1], [[0, '#8E96D0'], [1, iron]]), 1);
  b.polygon(ring(to + 1, r * 0.62), '#E8483F', 1);
  const [kx, ky] = b.at(to + 2, 0, 32);
  b.add(`<circle cx="${round(kx)}" cy="${round(ky)}" r="4" fill="#FFD34D"/>`);
  // The boiler's top lies at 32 + 15 * 1.05 = 47.75; chimney and dome start a little lower, so
  // that no gap shows under them.
  b.drum(22, 0, 46, 6, 16, iron, { topRadius: 8, shadow: false });
  b.drum(-4, 0, 47, 6, 7, GOLD, { shadow: false });
  const [lx, ly] = b.at(to + 4, 0, 52);
  b.add(`<circle cx="${round(lx)}" cy="${round(ly)}" r="15" fill="#FFE88A" opacity="0.35"/><circle cx="${round(lx)}" cy="${round(ly)}" r="5.5" fill="#FFF6C0" stroke="#C98A3A" stroke-width="2"/>`);
  return b.box(46, 0, 3, 10, 32, 10, '#E8483F');
}

// ---- air and water ----
export const puff = (x, y, r, opacity = 1, colour = '#FFFDF8') =>
  `<circle cx="${round(x)}" cy="${round(y)}" r="${round(r)}" fill="${radial(x + r * 0.35, y - r * 0.4, r * 1.35, [[0, '#FFFFFF'], [0.55, colour], [1, '#C9C2E8']])}" opacity="${opacity.toFixed(2)}"/>`;

// Soft toy cloud: nine balls in one fill, light from the upper right, no outline between them
const BALLS = [[-1.32, 0.1, 0.34], [-0.86, -0.1, 0.5], [-0.28, -0.34, 0.66], [0.36, -0.24, 0.62], [0.9, -0.04, 0.48], [1.34, 0.12, 0.32], [0.05, 0.1, 0.6], [-0.6, 0.14, 0.46], [0.62, 0.14, 0.46]];
export function cloud(x, y, size, seed, light = false) {
  const next = random(seed * 17 + 3);
  // Each ball takes two draws: its sideways offset varies by up to 4 per cent and its radius by up
  // to 10, so the balls near the middle hardly move.
  const balls = BALLS.map(([a, b, r]) => [x + a * size * (0.96 + next() * 0.08), y + b * size, r * size * (0.9 + next() * 0.2)]);
  const under = light ? ['#F1EBFC', '#E4DCF6'] : ['#E3DBF5', '#C6BDEA'];
  const circle = ([cx, cy, r], fill = '') => `<circle cx="${round(cx)}" cy="${round(cy)}" r="${round(r)}"${fill}/>`;
  const glow = ([cx, cy, r]) => ` fill="${radial(cx + r * 0.3, cy - r * 0.34, r * 0.98, [[0, '#FFFFFF', 0.8], [0.45, '#FFFFFF', 0.42], [1, '#FFFFFF', 0]])}"`;
  // The gradient is laid over the height of the whole cloud, not of one ball, so neighbours have
  // the same colour where they meet and no seam shows.
  const fill = linear(0, y - size * 0.9, 0, y + size * 0.62, [[0, '#FFFDFB'], [0.4, '#F6F0FC'], [0.75, under[0]], [1, under[1]]]);
  // circle cannot be handed to map directly: map also passes the index, which circle would take
  // for its fill.
  return `<g opacity="0.97"><g fill="${fill}">${balls.map((ball) => circle(ball)).join('')}</g>${balls.map((ball) => circle(ball, glow(ball))).join('')}</g>`;
}
// Mist over a locked place: lilac glow, and seven clouds over its foot; width and height: the place's reach
export function mist(x, y, width, height) {
  const [rx, ry] = [width * 0.85, height * 0.62];
  const cy = y - height * 0.2;
  // The transform squashes a round glow into the ellipse without moving its centre. With y 0 and a
  // width and height of 200, rx is 170, ry 124 and cy -40: the scale of 0.729 takes -40 to -29.2,
  // and the shift of -10.8 brings it back. A width of 0 would divide by zero.
  const glow = radial(x, cy, rx, [[0, '#F6F1FF', 0.5], [0.6, '#EFE8FC', 0.38], [1, '#ECE6FB', 0]], `translate(0 ${round(cy * (1 - ry / rx))}) scale(1 ${(ry / rx).toFixed(3)})`);
  const clouds = [[-0.5, -0.06, 0.78], [0.52, -0.1, 0.8], [-0.3, 0.1, 1], [0.34, 0.12, 1.05], [0, 0.2, 1.1], [-0.62, 0.12, 0.55], [0.66, 0.12, 0.5]];
  // The seeds are 1 to 7 for each mist, so its clouds keep their shapes from place to place and
  // change only in size and spacing.
  return `<ellipse cx="${round(x)}" cy="${round(cy)}" rx="${round(rx)}" ry="${round(ry)}" fill="${glow}"/>` + clouds.map(([u, v, size], i) => cloud(x + u * width, y + v * height, width * 0.215 * size, i + 1)).join('');
}

/**
 * Mirroring turns the boat about its own x, so it keeps its place, but its lit side changes over
 * too.
 */
export const sailboat = (x, y, scale, colour, mirrored) =>
  `<g transform="translate(${x} ${y}) scale(${mirrored ? -scale : scale} ${scale})"><ellipse cx="-4" cy="6" rx="46" ry="13" fill="#1F5F98" opacity="0.38"/><path d="M-44 2Q-58 5 -72 3M-46 10Q-60 14 -78 12" stroke="#FFFFFF" stroke-width="3" opacity="0.6" stroke-linecap="round" fill="none"/>
  <path d="M-42 -10Q0 4 46 -12Q40 10 24 12H-22Q-38 8 -42 -10Z" fill="${linear(-40, 0, 44, 0, [[0, multiply(colour, [0.66, 0.52, 0.7])], [0.7, colour], [1, mix(colour, '#FFE0A0', 0.3)]])}"/><path d="M-43 -11Q0 2 47 -13" stroke="#FFF2D6" stroke-width="4.5" fill="none" stroke-linecap="round"/>
  <path d="M4 -6V-92" stroke="#8A5A48" stroke-width="4" stroke-linecap="round"/><path d="M9 -88Q44 -46 40 -16L9 -12Z" fill="${linear(9, -50, 40, -40, [[0, '#FFF8EA'], [1, '#FFE0B0']])}"/><path d="M-1 -84Q-32 -50 -34 -18L-1 -14Z" fill="#DCC8E2"/><path d="M4 -92l16 -6l-16 -6z" fill="${colour}"/></g>`;

// ---- name plates and pins ----
const GILT = [[0, '#FFF3BC'], [0.28, '#FFCF5C'], [0.62, '#E59A2B'], [1, '#A8611A']];
const LILAC = [[0, '#F3E9F7'], [1, '#A684BE']];
/**
 * pin takes the first and the last of these stops by index, so a stop added or removed here has to
 * be followed there.
 */
const PAGE = [[0, '#FFFCF1'], [0.5, '#FDF1D6'], [1, '#F6DFB4']];
// The bar behind a place's name: it begins behind the medallion, at x = 0, and stretches to the right
export function plate(width, { locked = false } = {}) {
  const edge = locked ? '#2A1536' : '#7A3F14';
  // A layer grows by more at the top, the bottom and the right, its round end centred at width -
  // 15, while the left stays at 0. At width 120 the edge reaches 124, the gilt 122.6 and the page
  // 120, so they must be painted from large to small. The drawing that takes the plate in has to
  // define the filter blur2.
  const bar = (more, fill) => `<path d="M0 ${-15 - more}H${width - 15}A${15 + more} ${15 + more} 0 0 1 ${width - 15} ${15 + more}H0Z" fill="${fill}"/>`;
  return `<g opacity="0.42" transform="translate(0 5)" filter="url(#blur2)">${bar(3, '#1E0F2A')}</g>${bar(4, edge)}${bar(2.6, linear(width * 0.7, -17, width * 0.3, 17, locked ? LILAC : GILT))}${bar(0, linear(0, -15, 0, 15, locked ? [[0, '#40225A'], [1, '#7A4F98']] : PAGE))}`;
}
// Holds a picture, 28 wide
export const medallion = ({ locked = false } = {}) =>
  `<circle cx="-1.5" cy="4" r="22.5" fill="#1E0F2A" opacity="0.42" filter="url(#blur2)"/><circle r="22.5" fill="${locked ? '#2A1536' : '#7A3F14'}"/><circle r="21" fill="${linear(8, -21, -8, 21, locked ? LILAC : GILT)}"/>
  <circle r="17.6" fill="${radial(5, -6, 26, locked ? [[0, '#E6DDF0'], [1, '#A898C4']] : [[0, '#B48AD0'], [1, '#6B3E86']])}"/>`;
/**
 * The tip of the dark edge is at (0, 33), so whoever places a pin by its tip has to move it up by
 * 33. The round head has its centre near y = -6, where the pale disc sits.
 */
export const pin = () =>
  `<path d="M0 33L-11 17A26.5 26.5 0 1 1 11 17Z" fill="#1E0F2A" opacity="0.40" transform="translate(-2 5)" filter="url(#blur2)"/><path d="M0 33L-11.5 18A26.5 26.5 0 1 1 11.5 18Z" fill="#7A3F14"/>
  <path d="M0 30L-10.5 17A25 25 0 1 1 10.5 17Z" fill="${linear(10, -31, -10, 28, GILT)}"/><circle cy="-6" r="19.5" fill="${linear(0, -25, 0, 14, [PAGE[0], PAGE[2]])}"/>`;

// ---- light and water in motion ----
export const shine = (r, colour) => `<circle r="${r}" fill="${radial(0, 0, r, [[0, colour, 0.9], [0.25, colour, 0.45], [0.6, colour, 0.14], [1, colour, 0]])}"/>`;
export const drop = () => `<circle r="5" fill="${radial(1, -1.5, 5, [[0, '#FFFFFF', 1], [0.5, '#DDFBFF', 0.9], [1, '#8FE6EE', 0]])}"/>`;
/**
 * Clear at both ends and brightest at 0.6 of its length, y = 3, so neither tip shows a hard edge.
 */
export const streak = () => `<ellipse rx="2.6" ry="15" fill="${linear(0, -15, 0, 15, [[0, '#FFFFFF', 0], [0.6, '#FFFFFF', 0.9], [1, '#FFFFFF', 0]])}"/>`;

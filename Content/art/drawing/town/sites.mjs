// The six sites where wonders will stand: the same ground, the same light, and each with its builders' sign.
import { linear, round } from '../paint.mjs';
import { Building, tone } from './kit.mjs';
import { bush } from './parts.mjs';
import { places } from './places.mjs';

const [PINK, YELLOW, WHITE, LILAC] = ['#FF8FB0', '#FFD34D', '#FFFFFF', '#C79AF0'];

// A board on two posts, with a hammer on it
function sign(b, u, v) {
  // The place is a ground point, but posts and board are measured from it in picture units. The
  // posts end at y - 38 and the board spans y - 48 to y - 21, so it comes second to hide their
  // tops.
  const [x, y] = b.at(u, v);
  for (const side of [-13, 13]) b.line([[x + side, y], [x + side, y - 38]], '#8A5A48', 4);
  b.add(`<rect x="${round(x - 21)}" y="${round(y - 48)}" width="42" height="27" rx="4" fill="#9A6242"/><rect x="${round(x - 19)}" y="${round(y - 47)}" width="38" height="22" rx="3" fill="${linear(x - 19, 0, x + 19, 0, [[0, '#FFD98A'], [1, '#FFF2C8']])}"/>`);
  return b.picture('1f528', u, v, 27, 20);
}
const plant = (b, u, v, z, r, flowers, colour = '#6DB34E') => b.add(bush(...b.at(u, v, z), r, colour, flowers, { shadow: false }));

// A dry basin full of flowers, which the pigeons keep
function fountain() {
  const b = new Building(0, 0, 41);
  b.drum(0, 0, 0, 104, 7, '#E6D3C8');
  b.drum(0, 0, 7, 88, 20, '#F7E9DC');
  b.add(`<ellipse cy="-27" rx="76" ry="38" fill="${linear(-76, -27, 76, -45, [[0, '#7E5A58'], [1, '#C08E62']])}"/>`);
  // Sets count + 1 bushes, both ends included: 5 makes six, 6 makes seven. The height 27 is the
  // top of the upper drum, 7 + 20.
  const ring = (from, to, r, count, colours) => {
    for (let i = 0; i <= count; i++) {
      const a = from + ((to - from) * i) / count;
      plant(b, r * Math.cos(a), r * Math.sin(a), 27, 12 + (i % 3), colours[i % colours.length], i % 2 ? '#84C455' : '#6DB34E');
    }
  };
  // Nearness grows with u + v, which on a circle is least at 1.25π and greatest at 0.25π. This
  // sweep is centred on the first and plants the far half; the near half has to wait until column
  // and bowl are there to be overlapped.
  ring(Math.PI * 1.7, Math.PI * 0.8, 42, 5, [PINK, WHITE, YELLOW]);
  b.drum(0, 0, 24, 13, 34, '#FFF4E6', { topRadius: 10, shadow: false });
  b.drum(0, 0, 54, 19, 7, '#F7E9DC', { topRadius: 24 });
  b.picture('1f54a-fe0f', 0, 0, 60, 36);
  ring(Math.PI * 0.72, -Math.PI * 0.22, 42, 6, [YELLOW, LILAC, PINK, WHITE]);
  b.picture('1f54a-fe0f', 64, -8, 27, 28);
  return sign(b, 8, 92);
}

// The ribs of a glasshouse without a pane, and beans that have taken them for poles
function greenhouse() {
  const b = new Building(0, 0, 43);
  const [w, d, floor, eave, vault] = [190, 104, 14, 72, 52];
  b.box(0, 0, 0, w + 8, d + 8, floor, '#F0DDCC');
  b.polygon([b.at(-w / 2, d / 2, floor), b.at(w / 2, d / 2, floor), b.at(w / 2, -d / 2, floor), b.at(-w / 2, -d / 2, floor)], '#9A7A52');
  // t runs from the near foot at 0 over the ridge at 0.5 to the far foot at 1. Below s = 0.4 the
  // rib is upright, above it a quarter ellipse, and both meet at the eave. With t = 0.1, s is 0.2
  // and the height 14 + 58 / 2 = 43; with t = 0.5 it is 72 + 52 = 124.
  const arch = (u, t) => {
    const side = t < 0.5 ? 1 : -1;
    const s = 1 - Math.abs(t - 0.5) * 2; // 0 at the feet, 1 at the ridge
    return s < 0.4 ? b.at(u, (side * d) / 2, floor + ((eave - floor) * s) / 0.4) : b.at(u, ((side * d) / 2) * Math.cos(((s - 0.4) / 0.6) * 1.571), eave + vault * Math.sin(((s - 0.4) / 0.6) * 1.571));
  };
  const bar = (u, from, to, colour) => b.line(Array.from({ length: 15 }, (_, i) => arch(u, from + ((to - from) * i) / 14)), colour, 4);
  const rail = (v, z, colour, width = 3) => b.line([b.at(-w / 2, v, z), b.at(w / 2, v, z)], colour, width);
  const [pale, shade] = ['#EAF2EC', tone.shade('#EAF2EC')];
  // Far halves of the ribs first, then the plants, then the near halves, so that the beds stand
  // inside the house.
  for (let i = 0; i < 7; i++) bar(-w / 2 + (i * w) / 6, 0.5, 1, shade);
  rail(-d / 2, eave, shade);
  for (let row = 0; row < 3; row++)
    for (let i = 0; i < 6; i++) b.picture(['1f331', '1f33f', '1fadb', '1f33b'][(i + row * 2) % 4], -w / 2 + 20 + i * 30, -d / 2 + 22 + row * 30, floor, i % 3 ? 26 : 38);
  for (let i = 0; i < 7; i++) {
    bar(-w / 2 + (i * w) / 6, 0, 0.5, pale);
    // How far up each rib the beans have got, in the t of arch. No value goes beyond 0.5, the
    // ridge, so they stay on the near halves.
    const climbed = [0.34, 0.5, 0.2, 0.46, 0.28, 0.5, 0.38][i];
    for (let t = 0.02; t < climbed; t += 0.045) {
      const [x, y] = arch(-w / 2 + (i * w) / 6, t);
      b.add(bush(x + 3 * Math.sin(t * 70), y + 4, 6.5 - 4 * t, i % 2 ? '#6DB34E' : '#84C455', Math.round(t * 100) % 3 ? null : i % 2 ? '#FF8FB0' : '#FFFFFF', { shadow: false }));
    }
  }
  rail(d / 2, eave, shade, 4);
  rail(0, eave + vault, pale, 5);
  return sign(b, w / 2 + 12, 22);
}

// Stalls that are folded away, each with its cloth rolled up on the counter, under a bunting that nobody took down
function market() {
  const b = new Building(0, 0, 47);
  const stall = (x, y, colour) => {
    b.box(x, y, 0, 82, 48, 17, '#C98A58', { shadow: false });
    b.wall('L', x, y, 0, 82, 48, (wall) => {
      for (let i = 1; i < 6; i++) wall.beam((i * 82) / 6, 2, (i * 82) / 6, 15, '#B97A4C', 1.2);
    });
    for (let i = 0; i < 8; i++) b.line([b.at(x - 36 + i * 9, y - 4, 25), b.at(x - 28 + i * 9, y - 4, 25)], tone.sun(i % 2 ? '#FFF7E6' : colour), 15, 1, 'butt');
    b.line([b.at(x - 36, y - 4, 30), b.at(x + 36, y - 4, 30)], '#FFFFFF', 3, 0.4);
    for (const u of [-18, 18]) b.line([b.at(x + u, y + 3, 18), b.at(x + u, y - 9, 33)], '#8A5A48', 2.6);
  };
  const bunting = (from, to, sag) => {
    // A parabola that adds nothing at the ends and the full sag in the middle: with sag 12, a
    // quarter of the way gives 12 * 4 * 0.25 * 0.75 = 9.
    const at = (t) => [from[0] + (to[0] - from[0]) * t, from[1] + (to[1] - from[1]) * t + sag * 4 * t * (1 - t)];
    b.line(Array.from({ length: 17 }, (_, i) => at(i / 16)), '#7A5A78', 1.6);
    const colours = ['#E4584A', '#FFD34D', '#3FA39C', '#FFF7E6', '#7A63B8', '#F0A13A'];
    for (let i = 1; i < 14; i++) {
      const [x, y] = at(i / 14);
      b.add(`<path d="M${round(x - 6)} ${round(y)}h12l-6 15z" fill="${colours[i % 6]}"/>`);
    }
  };
  const posts = [[-116, -10], [0, -116], [120, 2], [6, 112]].map(([u, v]) => [b.at(u, v), b.at(u, v, 82)]);
  const pole = ([foot, top]) => b.line([foot, top], '#9A6A58', 5).add(`<circle cx="${round(top[0])}" cy="${round(top[1])}" r="4.5" fill="#FFC83D"/>`);
  // From here on the order of calls decides what covers what: the last post comes after all the
  // stalls, and the bunting after all the posts.
  pole(posts[1]);
  stall(-66, -52, '#E4584A');
  stall(62, -62, '#3FA39C');
  pole(posts[0]);
  pole(posts[2]);
  stall(-58, 58, '#F0A13A');
  stall(74, 50, '#7A63B8');
  b.picture('1f408', 62, -62, 17, 30);
  b.picture('1f9fa', -58, 66, 17, 26);
  pole(posts[3]);
  for (const [i, j, sag] of [[1, 0, 12], [0, 2, 14], [2, 3, 12]]) bunting(posts[i][1], posts[j][1], sag);
  return sign(b, 4, 4);
}

// The mill without its sails: a ladder leads to where they belong
function windmill() {
  const b = places.windmill(0, 0, { sails: false });
  // Foot and top are picture points, not ground ones, and fit because the mill is drawn at 0, 0.
  // across goes t of the way up, then 7 sideways and 2 down or up, so a rung is 14 wide and
  // slightly tilted.
  const [foot, top] = [[62, 26], [30, -142]];
  const across = (t, side) => [foot[0] + (top[0] - foot[0]) * t + side * 7, foot[1] + (top[1] - foot[1]) * t + side * 2];
  for (const side of [-1, 1]) b.line([across(0, side), across(1, side)], '#B97A4C', 3.6);
  for (let i = 1; i < 15; i++) b.line([across(i / 15, -1), across(i / 15, 1)], '#E0A878', 2.6);
  b.add('<circle cx="24" cy="-152" r="9" fill="#B98A5A"/><circle cx="24" cy="-152" r="4.5" fill="#6A4A58"/>');
  for (const [u, v, flowers] of [[-50, 22, YELLOW], [-30, 46, null], [52, -22, PINK]]) plant(b, u, v, 0, 13, flowers);
  return sign(b, 10, 66);
}

// A dark lighthouse in its scaffolding
function lighthouse() {
  const b = places.lighthouse(0, 0, { dark: true });
  const post = (x, colour) => b.line([[x, 18 - Math.abs(x) * 0.16], [x, -226]], colour, 4);
  for (let i = 0; i < 5; i++) {
    const y = 2 - i * 50;
    if (i) {
      // The dark line covers y - 5 to y + 5 and the lighter one y - 5.5 to y + 1.5, which leaves
      // 3.5 of dark below as the edge of the deck.
      b.line([[-62, y], [62, y]], '#7A4A48', 10);
      b.line([[-62, y - 2], [62, y - 2]], i % 2 ? '#E3B480' : '#D9A470', 7);
    }
    if (i < 4) b.line(i % 2 ? [[-58, y], [-20, y - 48]] : [[58, y], [20, y - 48]], '#B98060', 2.6);
  }
  for (const x of [-58, -20, 20, 58]) post(x, x > 0 ? '#E0A878' : '#B97A5A');
  b.picture('1faa3', 0, 0, 52, 24);
  return sign(b, 40, 52);
}

// A manor asleep: its shutters are closed, and the ivy has had the time
function manor() {
  const b = places.manor(0, 0);
  const ivy = (u, v, height, r, lean = 0) => {
    // Steps of 0.8 of the radius make the bushes overlap, and r must be above 0 or the loop never
    // ends. With height 58 and r 14 they sit at 0, 11.2, 22.4, 33.6, 44.8 and 56. The last has a
    // radius of about 6.6, and only 44.8, which rounds to 45, is both above 20 and divisible by 3,
    // so it alone flowers.
    for (let z = 0; z < height; z += r * 0.8) plant(b, u + lean * z + 5 * Math.sin(z * 0.3), v, z, r * (1 - (0.55 * z) / height), z > 20 && Math.round(z) % 3 === 0 ? LILAC : null, Math.round(z) % 2 ? '#559F5C' : '#6DB34E');
  };
  ivy(-110, 71, 92, 15);
  ivy(-92, 71, 58, 14);
  ivy(-40, 71, 104, 14, -0.1);
  ivy(52, 56, 84, 13);
  ivy(128, 44, 128, 15, -0.08);
  ivy(112, 54, 70, 14);
  for (const [u, v, flowers] of [[-70, 84, PINK], [-20, 74, null], [72, 66, PINK]]) plant(b, u, v, 0, 14, flowers);
  return sign(b, 16, 96);
}

// Panes without a light behind them: shutters, or dusk
const DARK = { '#fff6c2': '#8E98C6', '#ffdc7c': '#7A84B4', '#ffa94a': '#6A729E', '#ffb95a': '#6A729E', '#ffb04e': '#6A729E', '#ffc560': '#7A84B4', '#ffd977': '#6A729E', '#ffbe58': '#6A729E' };
/**
 * The table's keys are in lower case, and a new one must be too, or it is never found. '#FFF6C2'
 * gives '#8E98C6'; a colour that is not listed comes back as it was, its case untouched.
 */
export const asleep = (colour) => DARK[colour.toLowerCase()] ?? colour;

// By the wonder's name: where it lies, which is also its light, how far its picture reaches (left, top, width, height), and the drawing
export const sites = {
  LarkFountain: [1560, 1005, [-112, -112, 224, 190], fountain],
  GlassGarden: [250, 915, [-170, -206, 330, 306], greenhouse],
  MarketRow: [1825, 1182, [-200, -170, 412, 290], market],
  BrambleMill: [2700, 495, [-90, -226, 180, 290], windmill],
  GullLight: [2715, 1380, [-172, -330, 252, 410], lighthouse],
  HollyhockManor: [420, 470, [-206, -262, 412, 364], manor],
};

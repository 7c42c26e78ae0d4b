// The eighteen places of the town. Each function builds one around its ground point (x, y).
import { linear, mix, motif, multiply, points, radial, random, round } from '../paint.mjs';
import { Building, GLASS, tone } from './kit.mjs';
import { TINTS } from './ground.mjs';
import { GOLD, STONE, TRIM, WOOD, ball, battlements, finial, roundBattlements, stall, steps } from './parts.mjs';

const PINK = '#FF6F91';
const YELLOW = '#FFD34D';

// An arched opening on a round wall: its lower left corner, half width, straight height; lean: how much deeper its right side ends
const niche = (x, y, r, height, fill, lean = 0) =>
  `<path d="M${round(x)} ${round(y)}v${-height}a${r} ${r} 0 0 1 ${2 * r} 0v${height + lean}z" fill="${fill}"/>`;
/**
 * Unlike niche, this takes the centre x, so r is subtracted to reach the left corner. The pane is
 * inset 2.5 at the sides and top and 2 at the sill: with r = 6.5 the frame is 13 wide and the pane
 * 8. r must stay above 2.5, or the pane has no width left.
 */
const framedNiche = (x, y, r, frame, pane = '#FFBE58') => niche(x - r, y + 12, r, 18, frame) + niche(x - r + 2.5, y + 10, r - 2.5, 16, pane);
/**
 * Shears flat SVG drawing onto a wall whose origin is the screen point place. Verticals stay
 * upright, while horizontals drop 0.5 per unit to the right on 'L' and rise 0.5 on 'R'. On 'R' the
 * point (68, -46) therefore lands 68 to the right and 34 + 46 = 80 up. Negative y lies above the
 * origin.
 */
const onWall = (b, side, place, text) => b.add(`<g transform="matrix(1 ${side === 'L' ? 0.5 : -0.5} 0 1 ${place.map(round).join(' ')})">${text}</g>`);

/**
 * Shows the pattern the other buildings follow: plinth, body, openings, roof, then the parts
 * standing in front. What is added later has to be nearer to the viewer or higher up, since SVG
 * paints later shapes over earlier ones.
 */
function cottage(x, y) {
  const b = new Building(x, y, 3);
  const [w, d, plaster, roof, green] = [150, 112, '#FFE3BE', '#E4584A', '#3FA39C'];
  b.box(0, 0, 0, w + 8, d + 8, 10, STONE);
  // Heights are stacked by hand: the plinth fills 0 to 10, this body 10 to 72, and the gable below
  // starts at 72. Changing one height means moving the start of everything above it, including the
  // matching wall calls.
  b.box(0, 0, 10, w, d, 62, plaster);
  b.wall('L', 0, 0, 10, w, d, (wall) =>
    wall.footShade().stones(60, plaster, 9).window(18, 18, 22, 28, { shutters: green, flowers: PINK }).window(112, 18, 22, 28, { shutters: green, flowers: YELLOW }),
  );
  // Wall positions count from the left end of the face, which is w long on 'L' and d long on 'R'.
  // Here the two windows take 12 to 32 and 80 to 100 of 112, leaving 12 free at either end.
  b.wall('R', 0, 0, 10, w, d, (wall) => wall.footShade().window(12, 16, 20, 28, { flowers: PINK }).window(80, 16, 20, 28, { flowers: '#FFFFFF' }));
  // The gable end spans d, so its art is centred on 112 / 2 = 56: the window runs from 47 to 65
  // and the beam from 8 to 104.
  b.gable(0, 0, 72, w, d, 88, roof, { wall: plaster, gableArt: (wall) => wall.window(47, 14, 18, 26, { arch: true }).beam(8, 2, 104, 2) });
  // porch
  b.box(0, d / 2 + 17, 0, 46, 34, 8, STONE);
  // With its centre at d / 2 + 14 and a depth of 28, the porch starts exactly at the front wall (v
  // = 56) and ends at 84. A new depth needs a new centre, half the depth from the wall.
  b.box(0, d / 2 + 14, 8, 38, 28, 42, plaster);
  b.wall('L', 0, d / 2 + 14, 8, 38, 28, (wall) => wall.door(8, 22, 36, green));
  // axis 'y' turns the ridge so that the porch shows its gable on the left face, above the door.
  // Starting at v = 51, the roof reaches 5 into the house and leaves no gap at the wall.
  b.gable(0, d / 2 + 12, 50, 40, 34, 30, roof, { axis: 'y', wall: plaster, over: 6, verge: 5 });
  b.chimney(-36, -22, 112, 56);
  // The place ends on the chimney call, so it relies on that method handing back the building, as
  // other places do with add and flag.
  return b.chimney(30, -26, 128, 34, '#D98A6A', 11);
}

function clock(x, y) {
  const b = new Building(x, y, 5);
  const [size, cornice, roof] = [86, '#F2C08A', '#2FA39A'];
  b.box(0, 0, 0, 128, 128, 8, STONE);
  b.box(0, 0, 8, 110, 110, 8, mix(STONE, '#FFFFFF', 0.3));
  b.box(0, 0, 16, size, size, 150, '#FFEBD0');
  // Corner stones in ten courses of 15, each 13 high with a gap of 2, which fills the 150 of the
  // shaft. Widths alternate between 14 and 9, and the right-hand stones start at size - width (72
  // or 77) to end flush with the corner. The wall is returned so that windows can be chained after
  // it.
  const quoins = (wall) => {
    for (let i = 0; i < 10; i++) {
      const width = i % 2 ? 9 : 14;
      wall.rect(0, i * 15, width, 13, '#E7B48F').rect(size - width, i * 15, width, 13, '#E7B48F');
    }
    return wall;
  };
  b.wall('L', 0, 0, 16, size, size, (wall) => quoins(wall.footShade()).window(33, 24, 20, 34, { arch: true }).window(33, 92, 20, 34, { arch: true, flowers: PINK }));
  b.wall('R', 0, 0, 16, size, size, (wall) => quoins(wall.footShade()).door(29, 28, 48, '#2E8C94').window(33, 92, 20, 34, { arch: true, flowers: YELLOW }));
  b.box(0, 0, 166, size + 14, size + 14, 8, cornice);
  b.box(0, 0, 174, size + 4, size + 4, 76, '#FFF2DC');
  // Both visible sides carry the same face. This storey is size + 4 = 90 long and 76 high, so the
  // centre (45, 38) is its exact middle.
  for (const side of ['L', 'R']) b.wall(side, 0, 0, 174, size + 4, size + 4, (wall) => wall.footShade().rect(3, 4, size - 2, 68, '#F7D9AE', 8).clock(45, 38, 28));
  b.box(0, 0, 250, size + 18, size + 18, 8, cornice);
  b.hip(0, 0, 258, size + 8, size + 8, 112, roof, { bend: 0.6, over: 7, rows: 12 });
  // Turrets stand on three corners; the fourth, (-46, -46), would be at the back behind the main
  // roof. The nearest one, (46, 46), comes last so that it overlaps the roof and not the other way
  // round.
  for (const [u, v] of [[-46, 46], [46, -46], [46, 46]]) {
    b.drum(u, v, 258, 8, 14, '#FFF2DC', { shadow: false });
    b.cone(u, v, 272, 11, 24, roof, { rows: 3, count: 4 });
  }
  // The roof peaks at 258 + 112 = 370, so starting at 369 sinks the finial by one and closes the
  // joint.
  finial(b, 0, 0, 369, 24);
  return b;
}

function bakery(x, y) {
  const b = new Building(x, y, 7);
  const [w, d, copper, cream, plaster] = [150, 120, '#F2803C', '#FFF6E0', '#FFF0D6'];
  b.box(0, 0, 0, w + 10, d + 10, 9, STONE);
  b.box(0, 0, 9, w, d, 58, '#FFD8AE');
  b.wall('L', 0, 0, 9, w, d, (wall) => wall.footShade().awning(14, 46, 122, 18, copper, cream, 8).window(22, 8, 36, 30).door(66, 22, 36, '#B5553C').window(98, 8, 32, 30));
  b.wall('R', 0, 0, 9, w, d, (wall) => wall.footShade().awning(12, 46, 96, 18, copper, cream, 7).window(18, 8, 36, 30).window(66, 8, 36, 30));
  b.box(0, 0, 67, w + 8, d + 8, 5, WOOD);
  b.box(0, 0, 72, w, d, 44, plaster);
  b.wall('L', 0, 0, 72, w, d, (wall) => {
    // Six posts make five bays of 30. The braces below fill the first and last bay, and the
    // windows sit in the second (30 to 60) and fourth (90 to 120). Their positions are fixed
    // numbers, so another w would push them onto the posts.
    for (let i = 0; i <= 5; i++) wall.beam((i * w) / 5, 0, (i * w) / 5, 42);
    wall.beam(0, 2, 30, 42).beam(120, 42, 150, 2).window(38, 10, 16, 24, { flowers: PINK }).window(97, 10, 16, 24, { flowers: PINK });
  });
  b.wall('R', 0, 0, 72, w, d, (wall) => {
    // Five posts make four bays of 30, and the windows take the two middle ones. As on the left
    // side, the window positions hold only for the present depth of 120.
    for (let i = 0; i <= 4; i++) wall.beam((i * d) / 4, 0, (i * d) / 4, 42);
    wall.window(37, 10, 16, 24, { flowers: YELLOW }).window(67, 10, 16, 24, { flowers: YELLOW });
  });
  // The gable is d = 120 wide, hence the centre at 60. The discs go from large to small, so the
  // brown one stays visible as a ring about 3 wide around the sign.
  const sign = (wall) => wall.beam(60, 0, 60, 70).beam(20, 2, 100, 2).disc(60, 30, 21, '#B5713F').disc(60, 31, 18, '#FFF2D6').sign('1f950', 60, 31, 30);
  b.gable(0, 0, 116, w, d, 84, '#F0A13A', { wall: plaster, gableArt: sign });
  return b.chimney(-38, -22, 160, 50, '#C9745A', 17);
}

function library(x, y) {
  const b = new Building(x, y, 9);
  const [w, d, roof, band] = [190, 140, '#7A63B8', '#EBCDB4'];
  b.box(0, 0, 0, w + 14, d + 14, 10, STONE);
  b.box(0, 0, 10, w, d, 92, '#F7E4D4');
  b.wall('L', 0, 0, 10, w, d, (wall) => {
    wall.footShade();
    // Windows 20 wide repeat every 35, from 16 to 176 along the wall of 190. Five windows have
    // four gaps, which is why the last round adds no pilaster.
    for (let i = 0; i < 5; i++) {
      wall.window(16 + i * 35, 20, 20, 48, { arch: true });
      if (i < 4) wall.rect(42 + i * 35, 0, 5, 86, '#FFF8EA', 1);
    }
    // The band comes after the pilasters because they reach up to 86 and it starts at 84: it
    // covers their ends and closes the wall at its full height of 92.
    wall.band(84, 8, band);
  });
  // The windows keep to the outer ends, 8 to 26 and 114 to 132, because the portico, 84 deep,
  // stands in front of 28 to 112.
  b.wall('R', 0, 0, 10, w, d, (wall) => wall.footShade().window(8, 20, 18, 46, { arch: true }).window(114, 20, 18, 46, { arch: true }).band(84, 8, band));
  b.hip(0, 0, 102, w, d, 66, roof, { ridge: [70, 16], bend: 0.3 });
  // portico on the sunny side
  const front = w / 2 + 20;
  // front is 95 + 20 = 115, so this base runs from u = 92 to 138 and starts 3 inside the main
  // wall. The steps begin at its outer edge, front + 23 = 138.
  b.box(front, 0, 0, 46, 84, 10, STONE);
  steps(b, front + 23, 70);
  // The dark recess behind the columns lies at u = 96, one in front of the wall at 95, and so
  // covers the stone face there.
  b.polygon([b.at(w / 2 + 1, 34, 12), b.at(w / 2 + 1, -34, 12), b.at(w / 2 + 1, -34, 76), b.at(w / 2 + 1, 34, 76)], '#8A4E48');
  // Passing w + 3 moves the wall plane out to u = 96.5, just in front of the recess. The door, 57
  // to 83, is centred on d / 2 = 70.
  b.wall('R', 0, 0, 10, w + 3, d, (wall) => wall.door(57, 26, 46, '#7A4A9A'));
  // The columns run from the far end (v = -34) to the near one, so a nearer column overlaps the
  // one behind it. They stand from 10 to 76, exactly up to the beam below the gable.
  for (const v of [-34, -12, 12, 34]) b.drum(front + 16, v, 10, 5.5, 66, '#FFF8EA');
  b.box(front, 0, 76, 48, 86, 9, TRIM);
  b.gable(front, 0, 85, 46, 84, 44, roof, { wall: TRIM, over: 6, bend: 0, gableArt: (wall) => wall.disc(47, 14, 10, GOLD).disc(47, 14, 7.6, '#5E49A0') });
  // dome of the reading room
  b.drum(-14, 0, 148, 46, 7, GOLD, { shadow: false });
  // This drum ends at 155 + 22 = 177, where the dome starts. The ring under it begins at 148,
  // below the roof's peak of 102 + 66 = 168, so the slopes run into it.
  b.drum(-14, 0, 155, 42, 22, TRIM, { shadow: false });
  const [cx, cy] = b.at(-14, 0, 155);
  // The windows follow the front curve of the drum, on screen an ellipse of 42 by 21. At k = 28
  // the curve lies 0.745 * 21 = 15.7 below the centre, at k = 10 already 20.4. Subtracting 5 turns
  // the centre into the left corner niche expects. k must stay within 42, or the root gives NaN.
  for (const k of [-28, -10, 10, 28]) b.add(niche(cx + k - 5, cy - 3 + Math.sqrt(1 - (k / 42) ** 2) * 21, 5, 9, '#FFBE58'));
  b.dome(-14, 0, 177, 44, 44, '#4FB3A4');
  finial(b, -14, 0, 224, 18);
  return b;
}

function theatre(x, y) {
  const b = new Building(x, y, 11);
  const [w, d, red] = [170, 160, '#D8455C'];
  b.box(0, 0, 0, w + 12, d + 12, 10, STONE);
  b.box(0, 0, 10, w, d, 112, '#F9C9A4');
  b.wall('L', 0, 0, 10, w, d, (wall) => {
    wall.footShade();
    // Two rows of windows share one spacing of 39. The pilasters further down repeat every 41 and
    // are wide enough to fall between them, so the two loops must be changed together.
    for (let i = 0; i < 4; i++) wall.window(18 + i * 39, 14, 20, 34, { arch: true }).window(18 + i * 39, 66, 20, 30, { arch: true });
    wall.band(54, 5, '#FFF0D6').band(104, 8, '#E8A878');
    // The pilasters come after the lower band so that they run unbroken across it, and stop at
    // 104, where the cornice starts. The first begins at -2 and so sticks out a little past the
    // corner.
    for (let i = 0; i < 5; i++) wall.rect(-2 + i * 41, 0, 8, 104, '#FFE6C6');
  });
  b.wall('R', 0, 0, 10, w, d, (wall) => wall.footShade().band(104, 8, '#E8A878'));
  b.hip(0, 0, 122, w, d, 60, '#C9405E', { ridge: [62, 54], bend: -0.3, rows: 7 });
  // The roof ends at 122 + 60 = 182, and this ring starts 6 lower to hide the joint. From there
  // the parts meet exactly: 184 for the drum, 200 for the dome.
  b.drum(0, 0, 176, 56, 8, GOLD, { shadow: false });
  b.drum(0, 0, 184, 50, 16, '#FFF2DC', { shadow: false });
  b.dome(0, 0, 200, 52, 48, red);
  finial(b, 0, 0, 252, 20);
  // front with pilasters, masks, marquee and a curtain in the gable
  const front = w / 2 + 9;
  // front is 85 + 9 = 94, so this slab runs from u = 82 to 106: it overlaps the hall by 3, and its
  // face lies at front + 12, the plane used for everything mounted on it below.
  b.box(front, 0, 0, 24, 136, 132, '#FFE2BE');
  b.wall('L', front, 0, 0, 24, 136, (wall) => wall.rect(4, 8, 16, 108, '#FFF0D6', 3).rect(3, 112, 18, 6, GOLD).rect(3, 4, 18, 7, GOLD).footShade());
  b.wall('R', front, 0, 0, 24, 136, (wall) => {
    wall.footShade();
    // The four pilasters mirror each other about 68, the middle of the 136 wide face. Their caps
    // and bases start one earlier and are 12 wide, so they stick out by one on both sides.
    for (const u of [2, 32, 94, 124]) wall.rect(u, 8, 10, 108, '#FFF8EA', 4);
    for (const u of [1, 31, 93, 123]) wall.rect(u, 112, 12, 6, GOLD).rect(u, 4, 12, 7, GOLD);
    wall.door(50, 36, 46, '#A83250');
    // These windows, 14 wide, fit between the pilasters: 15 to 29 lies between 12 and 32, and 107
    // to 121 between 104 and 124.
    for (const [u, v, h] of [[15, 16, 30], [107, 16, 30], [15, 76, 26], [107, 76, 26]]) wall.window(u, v, 14, h, { arch: true });
    wall.awning(42, 56, 52, 16, red, '#FFE08A', 6).disc(68, 96, 21, GOLD).disc(68, 96.5, 18, '#8A2E5A').sign('1f3ad', 68, 97, 30);
  });
  // The origin is the upper left corner of the face: v = 68 is its left end and 132 the top of the
  // slab. x thus runs from 0 to 136 with 68 in the middle, and the pediment rises into negative y.
  // The outer shape reaches 4 past both ends and the smaller ones on top leave it as a rim.
  onWall(
    b,
    'R',
    b.at(front + 12, 68, 132),
    `<path d="M-4 2V-8H22Q30 -44 68 -46Q106 -44 114 -8H140V2Z" fill="${multiply(GOLD, [0.85, 0.66, 0.6])}"/><path d="M-2 0V-7H24Q32 -41 68 -43Q104 -41 112 -7H138V0Z" fill="${linear(0, -44, 0, 0, [[0, '#FFF2DC'], [1, '#FFD9A8']])}"/><path d="M34 -7Q40 -33 68 -35Q96 -33 102 -7Z" fill="#C9405E"/><path d="M68 -35V-7M50 -31L60 -7M86 -31L76 -7" stroke="#FFD98A" stroke-width="2"/>`,
  );
  ball(b, front + 12, 0, 182, 6);
  ball(b, front + 12, 66, 146, 5);
  ball(b, front + 12, -66, 146, 5);
  const [lx, ly] = b.at(front + 12, 68, 54);
  // Thirteen bulbs at steps of 4.3 run from 42 to 93.6, the same stretch as the awning from 42 to
  // 94. The origin is moved 7 to the right on screen, which sets the row off from the wall.
  onWall(b, 'R', [lx + 7, ly], Array.from({ length: 13 }, (_, i) => `<circle cx="${round(42 + i * 4.3)}" cy="2" r="1.8" fill="#FFF6B8"/>`).join(''));
  return b;
}

function curio(x, y) {
  const b = new Building(x, y, 13);
  const [w, d, plaster, brick, plum] = [112, 100, '#FFF0D6', '#E9C2B0', '#6A4FA8'];
  b.box(0, 0, 0, w + 8, d + 8, 8, STONE);
  b.box(0, 0, 8, w, d, 50, brick);
  b.wall('L', 0, 0, 8, w, d, (wall) => wall.footShade().bricks(50, brick).window(10, 9, 38, 30).door(66, 24, 38, plum));
  b.wall('R', 0, 0, 8, w, d, (wall) => wall.footShade().bricks(50, brick).awning(8, 40, 84, 14, plum, plaster, 7).window(12, 7, 34, 26).window(56, 7, 34, 26));
  // Timber frame for a wall of any length: posts at the quarters, a brace leaning inwards in each
  // outer bay, and a rail on top. For a length of 120 the posts stand 30 apart, for 108 they stand
  // 27 apart. Windows belong in the two middle bays. Returning the wall lets them be chained.
  const timber = (wall, height) => {
    const { length } = wall;
    for (let i = 0; i <= 4; i++) wall.beam((i * length) / 4, 0, (i * length) / 4, height);
    return wall.beam(0, 0, length / 4, height).beam(length, 0, length * 0.75, height).beam(0, height, length, height);
  };
  // every floor juts out over the one below
  b.box(2, 2, 58, w + 10, d + 10, 6, WOOD);
  // Moving the centre by 2 while adding 8 to the size gives most of the overhang to the visible
  // sides: 6 at the front and 2 at the back. The front faces thus lie at u = 56, 62 and 68 from
  // storey to storey. The wall calls must repeat the same centre and size to lie on the box.
  b.box(2, 2, 64, w + 8, d + 8, 44, plaster);
  b.wall('L', 2, 2, 64, w + 8, d + 8, (wall) => timber(wall, 42).window(36, 9, 18, 25, { flowers: PINK }).window(66, 9, 18, 25, { flowers: PINK }));
  b.wall('R', 2, 2, 64, w + 8, d + 8, (wall) => timber(wall, 42).window(31, 9, 17, 25, { flowers: YELLOW }).window(59, 9, 17, 25, { flowers: YELLOW }));
  b.box(4, 4, 108, w + 18, d + 18, 6, WOOD);
  b.box(4, 4, 114, w + 16, d + 16, 36, plaster);
  b.wall('L', 4, 4, 114, w + 16, d + 16, (wall) => timber(wall, 34).window(55, 6, 18, 22));
  b.wall('R', 4, 4, 114, w + 16, d + 16, (wall) => timber(wall, 34).window(35, 6, 16, 22).window(65, 6, 16, 22));
  b.gable(4, 4, 150, w + 16, d + 16, 92, '#5FA84E', { wall: plaster, gableArt: (wall) => wall.beam(58, 0, 58, 80).beam(22, 2, 96, 2).window(49, 18, 18, 24, { arch: true }) });
  b.chimney(-30, -24, 200, 44, '#C9745A');
  // hanging sign
  const [sx, sy] = b.at(w / 2 + 14, d / 2 + 14, 84);
  // The bracket starts near the front corner of the upper floors and is drawn in screen
  // coordinates, rising to the right.
  b.line([[sx - 4, sy - 22], [sx + 26, sy - 34]], '#5A4A78', 3);
  // The sign is not sheared, so it faces the viewer and not one of the walls. The picture is 22
  // wide from sx + 9, which puts its centre at (sx + 20, sy - 9), the middle of the pale disc.
  return b.add(
    `<circle cx="${round(sx + 20)}" cy="${round(sy - 8)}" r="17" fill="#8A5A3C"/><circle cx="${round(sx + 20)}" cy="${round(sy - 9)}" r="14.5" fill="#FFF2D6"/>${motif('1f527', sx + 9, sy - 20, 22, 22)}`,
  );
}

function station(x, y) {
  const b = new Building(x, y, 15);
  const [w, d, brick, blue] = [270, 84, '#E98F72', '#4C7FB8'];
  // The platform is shifted by 10 while the hall is shifted by -8: it reaches v = 80 and the
  // hall's front lies at 34, which leaves 46 in front of the doors but only 10 behind the
  // building.
  b.box(0, 10, 0, w + 40, d + 56, 9, '#E3D2C6');
  b.box(0, -8, 9, w, d, 60, brick);
  b.wall('L', 0, -8, 9, w, d, (wall) => {
    wall.footShade().bricks(60, brick, 8, 15);
    // Index 3 is left out because its window would start at 12 + 3 * 36.5 = 121.5, where the door
    // stands.
    for (const i of [0, 1, 2, 4, 5, 6]) wall.window(12 + i * 36.5, 12, 20, 32, { arch: true });
    wall.door(121, 28, 44, '#2E6FA0');
  });
  b.wall('R', 0, -8, 9, w, d, (wall) => wall.footShade().bricks(60, brick, 8, 15).window(12, 12, 20, 32, { arch: true }).window(52, 12, 20, 32, { arch: true }));
  b.gable(0, -8, 69, w, d, 52, blue, { wall: brick, gableArt: (wall) => wall.disc(42, 12, 11, '#FFF2DC').window(35, 4, 14, 18, { arch: true }) });
  // clock tower
  b.box(0, 14, 60, 62, 46, 66, '#FFE9CB');
  // The tower's front lies at v = 14 + 23 = 37, 3 ahead of the hall's, so it rises through the
  // roof in one piece. It starts at 60, below the eaves at 69, to leave no gap there.
  b.wall('L', 0, 14, 60, 62, 46, (wall) => wall.clock(31, 38, 20));
  b.wall('R', 0, 14, 60, 62, 46, (wall) => wall.window(15, 22, 16, 28, { arch: true }));
  b.hip(0, 14, 126, 62, 46, 54, blue, { bend: 0.4 });
  finial(b, 0, 14, 180, 18);
  // glass canopy over the platform
  const [from, back, front] = [-w / 2 - 4, d / 2 - 4, d / 2 + 30];
  // Six posts spread evenly from u = -121 to 121, 48.4 apart. They stand on the platform top at 9
  // and come before the glass, which then covers their upper ends.
  for (let i = 0; i < 6; i++) {
    const u = -w / 2 + 14 + (i * (w - 28)) / 5;
    b.line([b.at(u, d / 2 + 20, 9), b.at(u, d / 2 + 20, 56)], '#3C5A8A', 4);
  }
  const canopy = [b.at(from, back, 66), b.at(-from, back, 66), b.at(-from, front, 56), b.at(from, front, 56)];
  // The gradient runs from the first to the fourth corner, both at the same u, so the tint changes
  // from the back edge to the front edge and not along the building.
  b.polygon(canopy, linear(...canopy[0], ...canopy[3], [[0, '#9CC9D8'], [1, '#7FA9CC']]));
  // Counting from 1 to 11 draws just the bars between the twelve panes and leaves the two outer
  // edges of the glass without one.
  for (let i = 1; i < 12; i++) {
    const u = from + (i * (w + 8)) / 12;
    b.line([b.at(u, back, 66), b.at(u, front, 56)], '#D6F0F4', 2, 0.7);
  }
  b.line([b.at(from, back + 1, 66.5), b.at(-from, back + 1, 66.5)], '#FFFFFF', 3, 0.6);
  // The 23 pennants of 12.1 add up to 278.3 and so cover the canopy's front edge of w + 8 = 278.
  // An odd number gives both ends the same red. A change of w needs a new count.
  onWall(b, 'L', b.at(from, front, 56), Array.from({ length: 23 }, (_, i) => `<path d="M${round(i * 12.1)} 0h12.1v6l-6.05 7l-6.05 -7z" fill="${i % 2 ? '#FFF6E4' : '#E4584A'}"/>`).join(''));
  b.chimney(-96, -18, 104, 32, '#C9745A');
  return b.chimney(96, -18, 104, 32, '#C9745A');
}

function manor(x, y) {
  const b = new Building(x, y, 17);
  const [plaster, light, roof, band] = ['#FFEBD6', '#FFF4E2', '#6E6AA8', '#EBCDB4'];
  // Builds one complete block around (u, v): plinth, walls up to 101, two rows of windows and the
  // roof. height is that of the roof alone, as the walls have a fixed 92.
  const wing = (u, v, w, d, height) => {
    b.box(u, v, 0, w + 8, d + 8, 9, STONE);
    b.box(u, v, 9, w, d, 92, plaster);
    for (const side of ['L', 'R'])
      b.wall(side, u, v, 9, w, d, (wall) => {
        wall.footShade();
        // The number of windows follows from the length: 210 gives 6, 92 gives 3 and 70 gives 2.
        // Each is centred in its bay, and the 9 is half its width. For a length of 70 the bays are
        // 35 and the centres lie at 17.5 and 52.5.
        const count = Math.round(wall.length / 34);
        for (let i = 0; i < count; i++) for (const up of [12, 54]) wall.window((wall.length / count) * (i + 0.5) - 9, up, 18, 26, { shutters: '#7E8FC8' });
        wall.band(87, 5, band);
      });
    // A clearly oblong wing gets a ridge, for 210 by 92 it is 210 - 73.6 = 136.4 long. Otherwise,
    // as for the wing of 70 by 70, the length is 0 and the roof comes to a point.
    b.hip(u, v, 101, w, d, height, roof, { ridge: [w > d * 1.2 ? w - d * 0.8 : 0, 0], bend: -0.2 });
  };
  // The long back wing and its chimneys come first, because the side wing, the entrance and the
  // tower all stand in front of it and must overlap it.
  wing(-10, -36, 210, 92, 56);
  b.chimney(-70, -40, 150, 34);
  b.chimney(40, -44, 150, 34);
  wing(-78, 34, 70, 70, 54);
  // entrance
  b.box(14, 30, 0, 80, 60, 9, STONE);
  b.box(14, 26, 9, 66, 50, 104, light);
  b.wall('L', 14, 26, 9, 66, 50, (wall) =>
    wall.footShade().door(20, 26, 42, '#7A4A9A').window(22, 62, 22, 30, { arch: true, flowers: PINK }).rect(0, 0, 7, 104, band, 1).rect(59, 0, 7, 104, band, 1),
  );
  b.wall('R', 14, 26, 9, 66, 50, (wall) => wall.window(16, 62, 18, 28, { arch: true }));
  b.gable(14, 24, 113, 66, 56, 44, roof, { axis: 'y', wall: light, over: 6, gableArt: (wall) => wall.disc(33, 14, 9, GOLD) });
  // round tower
  b.drum(104, 24, 0, 36, 9, STONE);
  b.drum(104, 24, 9, 31, 128, plaster);
  const [cx, cy] = b.at(104, 24, 0);
  // Each window is a pale frame with a glowing pane inset by 2.5. They sit right of the tower's
  // middle, where the round wall curves upwards, so a negative lean lets the right side end higher
  // than the left.
  for (const v of [38, 88]) b.add(niche(cx + 2, cy - v + 16, 8, 22, '#FFF6E4', -4) + niche(cx + 4.5, cy - v + 13, 5.5, 18, linear(0, cy - v - 14, 0, cy - v + 14, [[0, '#FFF6C2'], [1, '#FFB95A']]), -3));
  b.cone(104, 24, 137, 42, 88, roof);
  return b.flag(104, 24, 222, 26, '#E4584A');
}

/**
 * Built from the inside out: floor, plants, glass walls, vault, then the porch. The plants have to
 * come before the panes, which are translucent and tint what lies behind them.
 */
function greenhouse(x, y) {
  const b = new Building(x, y, 19);
  const [w, d, floor, eave, vault, white, pale] = [190, 104, 14, 72, 52, '#FFFFFF', '#EAF6F6'];
  b.box(0, 0, 0, w + 8, d + 8, floor, '#F7E7DA');
  b.polygon([b.at(-w / 2, d / 2, floor), b.at(w / 2, d / 2, floor), b.at(w / 2, -d / 2, floor), b.at(-w / 2, -d / 2, floor)], '#7FA85E');
  const next = random(4);
  const codes = ['1f334', '1fab4', '1f33b', '1f33f', '1f337', '1f335', '1f33a', '1f331'];
  // Five columns 38.5 apart and three rows at v = -32, 0 and 32, with a small shift along u from
  // next(). The eight codes wrap around for the 15 plants, so the first seven appear twice.
  const plants = Array.from({ length: 15 }, (_, i) => [-w / 2 + 18 + ((i % 5) * (w - 36)) / 4 + next() * 8, -d / 2 + 20 + (Math.floor(i / 5) * (d - 40)) / 2, codes[i % 8]]);
  // A larger u + v is nearer to the viewer, so sorting by the sum paints the back plants first and
  // lets the front ones overlap them.
  plants.sort((p, q) => p[0] + p[1] - q[0] - q[1]);
  for (const [u, v, code] of plants) b.picture(code, u, v, floor, code === '1f334' ? 74 : 46);

  // The gradient goes from the first to the third point, which on a glass wall are opposite
  // corners, so the bright streak crosses it diagonally. The list needs at least three points.
  const pane = (list) =>
    b.add(`<polygon points="${points(list)}" fill="${linear(...list[0], ...list[2], [[0, '#E8FFFA', 0.38], [0.45, '#8FE0DC', 0.14], [0.55, '#FFFFFF', 0.45], [0.62, '#8FE0DC', 0.14], [1, '#5FB8D0', 0.3]])}"/>`);
  // at turns a distance along the wall and a height into a screen point, which lets one routine
  // serve both sides. bars counts the fields, so there is one more upright than that: 8 on the
  // long side and 5 on the short one.
  const glassWall = (length, bars, frame, at) => {
    pane([at(0, floor), at(length, floor), at(length, eave), at(0, eave)]);
    for (let i = 0; i <= bars; i++) b.line([at((i * length) / bars, floor), at((i * length) / bars, eave)], frame, 3);
    for (const [z, width] of [[floor, 4], [45.9, 2], [eave, 4.5]]) b.line([at(0, z), at(length, z)], frame, width);
  };
  glassWall(w, 7, tone.shade(white), (u, z) => b.at(-w / 2 + u, d / 2, z));
  glassWall(d, 4, white, (u, z) => b.at(w / 2, d / 2 - u, z));
  // vault: a along the ridge, s from the eave to the ridge
  const high = (s) => eave + vault * Math.sin(s * 1.571);
  // v shrinks from d / 2 + 3 at the eave to 0 at the ridge, so this describes just the near half
  // of the vault. The extra 3 makes it overhang the wall, and a from 0 to 1 covers w + 6.
  const at = (a, s) => b.at(-w / 2 - 3 + a * (w + 6), (1 - s) * (d / 2 + 3), high(s));
  // Eight strips stand in for the curve. Towards the ridge they turn paler (a mix from 0.15 to
  // about 0.76) and slightly denser (opacity from 0.34 to 0.43).
  for (let i = 0; i < 8; i++) b.add(`<polygon points="${points([at(0, i / 8), at(1, i / 8), at(1, (i + 1) / 8), at(0, (i + 1) / 8)])}" fill="${mix('#7CCFD8', '#F2FFFA', 0.15 + (i / 8) * 0.7)}" opacity="${(0.34 + 0.0125 * i).toFixed(2)}"/>`);
  const half = (side) => Array.from({ length: 13 }, (_, i) => b.at(w / 2, (side * (12 - i) * d) / 24, high(i / 12)));
  // Both halves run from the eave up to the ridge, so the second is reversed to come down the
  // other side. Without that the outline would cross itself.
  const gable = [...half(1), ...half(-1).reverse()];
  pane(gable);
  b.line(gable, white, 5);
  for (const k of [-0.25, 0, 0.25]) b.line([b.at(w / 2, k * d, eave), b.at(w / 2, k * d, eave + vault * (k ? 0.86 : 1))], white, 2.4);
  // Eight ribs follow the curve in ten short pieces. i % 7 is 0 for the first and the last, which
  // makes the two end ribs thicker.
  for (let i = 0; i <= 7; i++) b.line(Array.from({ length: 11 }, (_, j) => at(i / 7, j / 10)), i === 7 ? white : pale, i % 7 ? 2.6 : 4);
  b.line([at(0, 0.5), at(1, 0.5)], pale, 2);
  b.line([at(0, 1), at(1, 1)], white, 6);
  // The glass is made of loose polygons, so the shadow gets its outline by hand: the four corners
  // on the ground, both ends of the ridge and the two front corners at the eave. A change of size
  // carries over through w, d, eave and vault.
  b.castShadow([[-w / 2, -d / 2, 0], [w / 2, -d / 2, 0], [w / 2, d / 2, 0], [-w / 2, d / 2, 0], [-w / 2, 0, eave + vault], [w / 2, 0, eave + vault], [-w / 2, d / 2, eave], [w / 2, d / 2, eave]]);
  // entrance
  b.box(w / 2 + 12, 0, 0, 24, 44, 12, STONE);
  b.box(w / 2 + 10, 0, 12, 20, 38, 40, white);
  b.wall('R', w / 2 + 10, 0, 12, 20, 38, (wall) => wall.door(8, 22, 34, '#3FA38C'));
  b.gable(w / 2 + 10, 0, 52, 22, 40, 22, '#46B09A', { wall: white, over: 5, verge: 5 });
  finial(b, 0, 0, eave + vault, 20);
  return b;
}

// The sails of the mill around their hub, seen from the front
export function millSails() {
  // One sail points upwards from the hub at the origin and is turned by 24, 114, 204 or 294
  // degrees. The cloth, 88 long, hangs on one side of the spar, and the four bars at steps of 17.6
  // split it into five equal fields.
  const sail = (i) =>
    `<g transform="rotate(${i * 90 + 24})"><path d="M0 0V-118" stroke="#8A5A48" stroke-width="5" stroke-linecap="round"/><path d="M4 -26H25V-114H4Z" fill="${i % 2 ? '#FFF8EA' : '#FFEBD0'}" stroke="#B98060" stroke-width="2.4" stroke-linejoin="round"/>${[1, 2, 3, 4].map((k) => `<path d="M4 ${round(-26 - k * 17.6)}H25" stroke="#D0A080" stroke-width="1.8"/>`).join('')}<path d="M14.5 -26V-114" stroke="#D0A080" stroke-width="1.6"/></g>`;
  return [0, 1, 2, 3].map(sail).join('');
}
/**
 * Kept apart from the sails and drawn after them, so that it covers the point where the spars
 * meet.
 */
const millHub = `<circle r="9" fill="${GOLD}"/><circle r="5" fill="#E4584A"/>`;
/**
 * With sails set to false the function returns before the wings, their shadow and the hub are
 * added. The default of {} lets it be called with a position alone.
 */
function windmill(x, y, { sails = true } = {}) {
  const b = new Building(x, y, 21);
  b.drum(0, 0, 0, 74, 10, STONE);
  b.drum(0, 0, 10, 60, 46, '#E9C2B0', { topRadius: 55 });
  b.drum(0, 0, 56, 64, 6, WOOD);
  b.drum(0, 0, 62, 52, 100, '#FFF1DC', { topRadius: 38 });
  // dx is the offset of the window's middle and up the height of its sill above the ground point.
  // The white frame is 2.5 larger all round. The gradient is given in screen coordinates, so it is
  // made anew for each window.
  const pane = (dx, up, w, h) =>
    b.add(
      `<rect x="${round(x + dx - w / 2 - 2.5)}" y="${round(y - up - h - 2.5)}" width="${w + 5}" height="${h + 5}" rx="4" fill="#FFFFFF"/><rect x="${round(x + dx - w / 2)}" y="${round(y - up - h)}" width="${w}" height="${h}" rx="2" fill="${linear(0, y - up - h, 0, y - up, [[0, '#FFF6C2'], [1, '#FFB04E']])}"/>`,
    );
  pane(22, 56, 14, 22);
  pane(-14, 92, 12, 18);
  b.add(niche(x - 18, y + 24, 13, 32, '#FFF1D6', 1) + niche(x - 15, y + 23, 10, 30, '#3E7FB8', 1));
  b.cone(0, 0, 162, 47, 52, '#E4584A', { bend: -0.3, rows: 5 });
  ball(b, 0, 0, 214, 5);
  if (!sails) return b;
  const wings = millSails();
  // The matrix narrows the sails to 0.84 and lets them rise 0.42 / 0.84 = 0.5 to the right, the
  // slope of a right-hand wall. The same wings are used twice: first blackened, faint and shifted
  // to the lower left as a shadow, then in colour.
  return b.add(
    `<g transform="matrix(0.84 -0.42 0 1 ${b.at(30, 6, 170).map(round).join(' ')})"><g opacity="0.22" transform="translate(-16 14)" style="filter:brightness(0)">${wings}</g>${wings}${millHub}</g>`,
  );
}

function lighthouse(x, y, { dark } = {}) {
  const b = new Building(x, y, 23);
  const [plaster, blue, red, iron] = ['#FFF4E2', '#3E7FB8', '#E8483F', '#5A5F98'];
  // keeper's house
  b.box(-66, 10, 0, 86, 66, 8, STONE);
  b.box(-66, 10, 8, 78, 58, 40, plaster);
  b.wall('L', -66, 10, 8, 78, 58, (wall) => wall.footShade().window(12, 10, 18, 22, { shutters: blue }).door(46, 20, 32, '#E4584A'));
  b.wall('R', -66, 10, 8, 78, 58, (wall) => wall.window(22, 10, 16, 22));
  b.gable(-66, 10, 48, 78, 58, 44, blue, { wall: plaster });
  b.chimney(-86, 0, 72, 30);
  // tower of five bands
  b.drum(0, 0, 0, 58, 14, STONE);
  // Each band's topRadius equals the radius of the next one, 46 to 42.8, then 42.8 to 39.6, so the
  // taper has no steps. Bands start every 42 but are 43 high, and the overlap of one hides the
  // seams. The last band alone asks for a top, and ends at 225 inside the gallery, which starts at
  // 224.
  for (let i = 0; i < 5; i++) b.drum(0, 0, 14 + i * 42, 46 - 3.2 * i, 43, i % 2 ? '#FFF8EE' : red, { topRadius: 42.8 - 3.2 * i, top: i === 4 });
  for (const [dx, up] of [[10, 62], [-6, 112], [8, 162]]) b.add(niche(x + dx - 8, y - up + 8, 8, 16, '#FFFFFF') + niche(x + dx - 5, y - up + 6, 5, 14, '#FFC560'));
  b.add(niche(x - 14, y + 8, 12, 28, '#FFFFFF', 1) + niche(x - 11, y + 8, 9, 26, blue, 1));
  b.drum(0, 0, 224, 40, 7, '#6A6FA8');
  // lantern with its glow, railing
  const [cx, cy] = b.at(0, 0, 231);
  // The glow is added before the lantern, so the lantern stands in front of it. With dark set it
  // is left out, and the lantern turns from yellow to a dull blue.
  if (!dark) b.add(`<circle cx="${round(cx)}" cy="${round(cy - 16)}" r="74" fill="${radial(cx, cy - 16, 74, [[0, '#FFF4B0', 0.85], [0.4, '#FFE27A', 0.35], [1, '#FFE27A', 0]])}"/>`);
  b.drum(0, 0, 231, 22, 32, dark ? '#8A90B8' : '#FFE68A', { shadow: false });
  // Bars on the lantern's front curve, an ellipse of 22 by 11 (484 is 22 squared). The outer ones
  // at 22 get a drop of 0, the middle one 11. k beyond 22 would give NaN.
  for (const k of [-22, -13, 0, 13, 22]) {
    const down = Math.sqrt(1 - (k * k) / 484) * 11;
    b.line([[cx + k, cy + down], [cx + k, cy - 32 + down]], iron, 2.6);
  }
  // Angles from 0 to pi trace just the near half of the rail, since y grows downwards on screen.
  // Its radius of 38 keeps it 2 inside the gallery's edge of 40, and it runs 14 above the floor.
  const rail = Array.from({ length: 17 }, (_, i) => [cx + 38 * Math.cos((Math.PI * i) / 16), cy - 14 + 19 * Math.sin((Math.PI * i) / 16)]);
  b.line(rail, iron, 2.4);
  // Every second of the 17 points gets a post, nine in all, from the rail down to just above the
  // floor.
  for (let i = 0; i <= 16; i += 2) b.line([rail[i], [rail[i][0], rail[i][1] + 13]], iron, 1.8);
  b.dome(0, 0, 263, 27, 26, red);
  finial(b, 0, 0, 290);
  return b;
}

/**
 * The parts go from back to front: rear towers and wall, keep, owl tower, side walls, then the
 * front wall with its gate and towers. A part added out of turn would be painted over its
 * neighbours.
 */
function castle(x, y) {
  const b = new Building(x, y, 25);
  const [stone, pale, roof, hat, frame] = ['#F0DED4', '#F8E8DA', '#8A5FB4', '#9A5FA8', '#FFF4E2'];
  // height is that of the shaft alone. The crown adds 12, and the battlements stand on it at 22 +
  // height. The roof starts 2 higher, and its radius of r + 1 stays within the crown's r + 6. The
  // windows sit at 45 and 80 percent of the height, so they move along with it.
  const tower = (u, v, r, height, roofHeight) => {
    b.drum(u, v, 0, r + 4, 10, STONE);
    b.drum(u, v, 10, r, height, stone);
    const [cx, cy] = b.at(u, v);
    b.add(framedNiche(cx + 4, cy - height * 0.45, 6.5, frame) + framedNiche(cx + r * 0.25, cy - height * 0.8, 6.5, frame));
    b.drum(u, v, 10 + height, r + 6, 12, mix(stone, '#FFFFFF', 0.2));
    roundBattlements(b, u, v, 22 + height, r + 6, stone);
    b.cone(u, v, 24 + height, r + 1, roofHeight, roof);
  };
  tower(-104, -66, 25, 108, 62);
  // The wall runs from u = -95 to 95, while the towers at -104 and 104 reach inwards to -79 and
  // 79, so both of its ends vanish inside them.
  b.box(0, -66, 0, 190, 26, 84, stone);
  battlements(b, 0, -66, 84, 190, 26, stone);
  tower(104, -66, 25, 120, 66);
  // keep
  b.box(-20, -14, 0, 128, 92, 132, pale);
  // Takes the window positions and returns the callback that wall expects, as the two faces need
  // different ones. The windows start at 82, above the height of 74 of the outer walls.
  const keepWall = (windows) => (wall) => {
    wall.bricks(130, pale, 12, 24);
    for (const u of windows) wall.window(u, 82, 18, 32, { arch: true });
  };
  b.wall('L', -20, -14, 0, 128, 92, keepWall([18, 54, 90]));
  b.wall('R', -20, -14, 0, 128, 92, keepWall([16, 56]));
  b.gable(-20, -14, 132, 128, 92, 70, roof, { wall: pale, trim: '#B79AC8', gableArt: (wall) => wall.window(37, 14, 18, 28, { arch: true }) });

  // the owl: a tower with feathers, face and eared hat
  const [u, v] = [62, -30];
  const [ox, oy] = b.at(u, v);
  b.drum(u, v, 0, 44, 12, STONE);
  b.drum(u, v, 12, 40, 176, stone, { topRadius: 37 });
  b.add(framedNiche(ox + 8, oy - 150, 7, frame) + framedNiche(ox - 10, oy - 176, 7, frame));
  b.drum(u, v, 188, 52, 10, '#B98A5A');
  b.drum(u, v, 198, 50, 78, '#C99A68');
  const [fx, fy] = [ox + 5, oy - 230];
  // The rows are laid from the bottom up, so each hangs over the one below like roof tiles. The
  // middle row is shifted by half a feather.
  for (let row = 0; row < 3; row++)
    for (let i = -4; i <= 4; i++) {
      const away = i * 11 + (row % 2 ? 5.5 : 0);
      // Drops feathers beyond the visible side of the head. Just the last one of the middle row,
      // at 44 + 5.5 = 49.5, is affected, so the rows have 9, 8 and 9.
      if (Math.abs(away) > 44) continue;
      // Bends each row around the head: a feather in the middle hangs 22 lower, one at 44 about
      // 9.7. Math.max keeps the root from turning into NaN should a feather lie beyond 49.
      const down = 22 * Math.sqrt(Math.max(0, 1 - (away / 49) ** 2));
      b.add(`<path d="M${round(ox + away - 5.5)} ${round(oy - 210 + down - row * 9)}q5.5 15 11 0z" fill="${row % 2 ? '#E7C08C' : '#F3D6A6'}" opacity="0.75"/>`);
    }
  for (const side of [-1, 1]) {
    // Subtracting side puts the right eye 2 higher than the left, so the face turns slightly to
    // the right. The eyes are 38 apart with a radius of 20, so their rims overlap by 2 in the
    // middle.
    const [ex, ey] = [fx + side * 19, fy - 2 - side];
    const disc = (r, fill, dx = 0, dy = 0) => `<circle cx="${round(ex + dx)}" cy="${round(ey + dy)}" r="${r}" fill="${fill}"/>`;
    b.add(disc(20, '#8A5A3C') + disc(17.5, '#FFF2D6') + disc(13.5, radial(ex, ey, 14, [[0, '#FFF6B0'], [0.6, '#FFD03F'], [1, '#F49A2E']])) + disc(6.4, '#3A2452', 0, 0.5) + disc(2.2, '#FFFFFF', 2.4, -2.2));
  }
  b.add(`<path d="M${round(fx - 7)} ${round(fy + 9)}q7 -6 14 0q-2 12 -7 15q-5 -3 -7 -15z" fill="${linear(fx - 7, 0, fx + 7, 0, [[0, '#E07A2E'], [1, '#FFC04A']])}"/>`);
  b.drum(u, v, 275, 55, 5, '#B98A5A', { shadow: false });
  b.cone(u, v, 280, 59, 92, hat, { bend: 0.45 });
  // k mirrors the ear's outline from left to right. The left ear gets the darker colours and the
  // right one the lighter, since the light comes from the right.
  for (const k of [-1, 1]) {
    const [ex, ey] = [ox + k * 36, oy - 294];
    const fill = linear(ex - 20, 0, ex + 20, 0, [[0, multiply(hat, k < 0 ? [0.7, 0.66, 0.92] : [0.9, 0.84, 0.95])], [1, mix(hat, '#FFE3B0', k < 0 ? 0.1 : 0.35)]]);
    b.add(`<path d="M${round(ex - k * 22)} ${round(ey + 6)}Q${round(ex - k * 2)} ${round(ey - 12)} ${round(ex + k * 14)} ${round(ey - 44)}Q${round(ex + k * 24)} ${round(ey - 8)} ${round(ex + k * 14)} ${round(ey + 14)}Z" fill="${fill}"/>`);
  }
  finial(b, u, v, 370, 22);

  // outer walls and gate
  b.box(-104, 0, 0, 26, 110, 74, stone);
  battlements(b, -104, 0, 74, 26, 110, stone);
  b.box(104, 0, 0, 26, 110, 74, stone);
  b.wall('R', 104, 0, 0, 26, 110, (wall) => wall.bricks(72, stone, 12, 22).window(24, 30, 10, 24, { arch: true, plain: true }).window(72, 30, 10, 24, { arch: true, plain: true }));
  battlements(b, 104, 0, 74, 26, 110, stone);
  // The front follows the depth u + v: this tower has -38, the wall 66 and the right-hand tower
  // 170. The wall thus covers part of this tower, while the other one, added after the gate,
  // covers the end of the wall.
  tower(-104, 66, 28, 104, 60);
  b.box(0, 66, 0, 190, 26, 74, stone);
  b.wall('L', 0, 66, 0, 190, 26, (wall) => wall.bricks(72, stone, 12, 24).footShade());
  battlements(b, 0, 66, 74, 190, 26, stone);
  b.box(0, 72, 0, 70, 40, 100, pale);
  // The gatehouse reaches v = 92 and the wall beside it 79, so the gate stands 13 forward. Door,
  // banner and star share the centre at 70 / 2 = 35.
  b.wall('L', 0, 72, 0, 70, 40, (wall) => wall.bricks(98, pale, 12, 20).door(17, 36, 56, '#9A5A3C').rect(26, 68, 18, 24, '#C9405E').sign('2b50', 35, 81, 14));
  battlements(b, 0, 72, 100, 70, 40, pale);
  tower(104, 66, 28, 116, 66);
  b.flag(104, 66, 216, 24, '#3FA39C');
  return b.flag(-104, 66, 196, 24, '#E4584A');
}

function observatory(x, y) {
  const b = new Building(x, y, 27);
  const [plaster, white] = ['#F3DFE4', '#FFFFFF'];
  b.drum(0, 0, 0, 92, 10, STONE);
  b.drum(0, 0, 10, 80, 60, plaster);
  for (const k of [-48, -16, 16, 48]) {
    // The lower edge follows the drum's front curve, an ellipse of 80 by 40. At k = 48 the root is
    // 0.8, which gives y - 8 + 32 = y + 24; at k = 16 it is about y + 31.
    const foot = y - 8 + Math.sqrt(1 - (k / 80) ** 2) * 40;
    b.add(niche(x + k - 11, foot + 2, 11, 28, white) + niche(x + k - 9, foot, 9, 26, linear(0, foot - 35, 0, foot, GLASS)));
  }
  b.drum(0, 0, 70, 86, 8, white);
  b.drum(0, 0, 78, 62, 40, plaster);
  // Round windows at 98, halfway up a drum that runs from 78 to 118. They use the same curve as
  // the lower ones, here with radii of 62 and 31.
  for (const k of [-40, -14, 14, 40]) b.add(`<circle cx="${x + k}" cy="${round(y - 98 + Math.sqrt(1 - (k / 62) ** 2) * 31)}" r="8" fill="${white}"/><circle cx="${x + k}" cy="${round(y - 98 + Math.sqrt(1 - (k / 62) ** 2) * 31)}" r="5.6" fill="#FFC560"/>`);
  b.drum(0, 0, 118, 68, 7, GOLD);
  b.dome(0, 0, 125, 62, 66, '#7F9AD8');
  // ribs, slit and telescope
  const [cx, cy] = b.at(0, 0, 125);
  // Each rib starts on the base of the dome at the fraction k of its radius and bends towards the
  // top. Both lie on the left, because the right side is taken up by the slit.
  for (const k of [-0.62, -0.28]) b.add(`<path d="M${round(cx + k * 62)} ${round(cy + Math.sqrt(1 - k * k) * 30)}Q${round(cx + k * 66)} ${round(cy - 44)} ${round(cx + k * 16)} ${round(cy - 72)}" stroke="#5F78BC" stroke-width="2.4" fill="none" opacity="0.6"/>`);
  b.add(`<path d="M${round(cx + 2)} ${round(cy + 28)}Q${round(cx + 6)} ${round(cy - 58)} ${round(cx - 4)} ${round(cy - 72)}L${round(cx + 20)} ${round(cy - 66)}Q${round(cx + 34)} ${round(cy - 20)} ${round(cx + 28)} ${round(cy + 24)}Z" fill="#4A4080"/>`);
  // The telescope is drawn lying flat from the origin and then turned by -38 degrees, so it points
  // to the upper right. Its near end is placed inside the slit, which has to be there first as its
  // dark background.
  return b.add(
    `<g transform="translate(${round(cx + 18)} ${round(cy - 26)}) rotate(-38)"><rect x="0" y="-11" width="58" height="22" rx="6" fill="${linear(0, -11, 0, 11, [[0, '#FFF0C0'], [0.4, '#E8B04A'], [1, '#9A6A5A']])}"/><rect x="50" y="-14" width="16" height="28" rx="5" fill="${linear(0, -14, 0, 14, [[0, '#FFE08A'], [0.4, '#C98A3A'], [1, '#8A5A4A']])}"/><rect x="14" y="-11" width="5" height="22" fill="#C98A3A"/></g>`,
  );
}

function fair(x, y) {
  const b = new Building(x, y, 29);
  const [red, cream, cloth] = ['#E4587A', '#FFF7E6', '#FFE7B8'];
  b.drum(0, -10, 0, 150, 5, '#EAD3AC', { shadow: false });
  b.picture('1f3a1', -60, -70, 0, 250);
  b.picture('1f3aa', -76, 48, 5, 140);
  // strings of lights from the tent to the carousel and a post
  const colours = ['#FFD34D', '#FF8FB0', '#9BE8E0', '#FFF6C2'];
  for (const [x0, y0, x1, y1] of [[x - 124, y - 120, x, y - 122], [x, y - 122, x + 128, y - 36]]) {
    // A point at t between 0 and 1 on the straight line, lowered by 90 * t * (1 - t). The ends
    // stay in place and the middle sags by 22.5.
    const at = (t) => [x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + 90 * t * (1 - t)];
    b.line(Array.from({ length: 13 }, (_, i) => at(i / 12)), '#6A4A8A', 1.4, 0.8);
    // Running from 1 to 9 keeps the bulbs off both ends of the string, and the added 3 lets them
    // hang just below it.
    for (let i = 1; i < 10; i++) b.add(`<circle cx="${round(at(i / 10)[0])}" cy="${round(at(i / 10)[1] + 3)}" r="3" fill="${colours[i % 4]}"/>`);
  }
  // The top of this post is where the second string ends, (x + 128, y - 36) on screen. Moving the
  // post means changing that end too.
  b.line([b.at(104, -24, 4), b.at(104, -24, 76)], '#6A4A8A', 4);
  // carousel
  b.drum(20, 20, 0, 82, 12, '#F2C08A');
  b.drum(20, 20, 12, 12, 54, '#FFD98A');
  // The shift of 0.78, about a quarter of pi, turns the ground axes towards the viewer, so angles
  // between 0 and pi lie on the near side. All four horses therefore stand in front of the pole.
  for (const angle of [0.3, 1.0, 1.7, 2.4]) b.picture('1f3a0', 20 + 44 * Math.cos(angle - 0.78), 20 + 44 * Math.sin(angle - 0.78), 10, 54);
  b.drum(20, 20, 66, 88, 12, cloth);
  const [cx, cy] = b.at(20, 20, 78);
  // Ten stripes run from left to right over the near half of the roof, each from the tip to a
  // piece of the rim of 92 by 46. The gradient always spans the whole roof, so the shading runs on
  // across the stripes.
  for (let i = 0; i < 10; i++) {
    const [a, e] = [Math.PI * (1 - i / 10), Math.PI * (1 - (i + 1) / 10)];
    const fill = linear(cx - 92, 0, cx + 92, 0, [[0, multiply(i % 2 ? cream : red, [0.75, 0.66, 0.86])], [1, i % 2 ? cream : '#FF8A9A']]);
    b.add(`<path d="M${round(cx)} ${round(cy - 62)}L${round(cx + 92 * Math.cos(a))} ${round(cy + 46 * Math.sin(a))}A92 46 0 0 0 ${round(cx + 92 * Math.cos(e))} ${round(cy + 46 * Math.sin(e))}Z" fill="${fill}"/>`);
  }
  ball(b, 20, 20, 146, 7);
  return b.flag(20, 20, 146, 22, '#3FA39C');
}

function cove(x, y) {
  const b = new Building(x, y, 31);
  const [stone, sail, mast, oak] = ['#D9C8D6', '#F0DCD8', '#8A5A48', '#C98A58'];
  b.picture('1f334', -84, -20, 0, 104);
  b.drum(-20, -10, 0, 34, 110, stone, { topRadius: 30 });
  const [tx, ty] = b.at(-20, -10);
  b.add(framedNiche(tx + 6, ty - 74, 6.5, '#F4E8EE') + framedNiche(tx - 10, ty - 40, 6.5, '#F4E8EE'));
  roundBattlements(b, -20, -10, 110, 32, stone);
  // barrels, a crate and the chest
  for (const [u, v] of [[-72, 22], [-56, 34], [-64, 42]]) {
    b.drum(u, v, 0, 9, 19, oak);
    const [bx, by] = b.at(u, v, 6);
    // Two hoops at heights 6 and 14 of a barrel 19 high. Each is the near half of an ellipse with
    // the barrel's radius of 9 and half of that in depth.
    for (const up of [0, 8]) b.add(`<path d="M${round(bx - 9)} ${round(by - up)}A9 4.5 0 0 0 ${round(bx + 9)} ${round(by - up)}" stroke="#5E3A4C" stroke-width="2" fill="none"/>`);
  }
  b.box(-34, 62, 0, 20, 18, 15, '#D9A470');
  b.box(4, 74, 0, 30, 18, 11, '#A8623F');
  // The gold is a little smaller than the chest and rests on it at 11. The lid below stands
  // upright at the back edge, v = 62 to 66, so the chest looks open.
  b.box(4, 74, 11, 25, 13, 4, GOLD, { shadow: false });
  b.box(4, 64, 11, 30, 4, 13, '#8E4C36', { shadow: false });
  // wreck with a torn sail
  const [wx, wy] = b.at(50, 20);
  // Masts and sail come before the hull, which then hides their lower ends. The planks' seams and
  // the bright rail go on last. The points are relative to (wx, wy), so the wreck moves as a
  // whole.
  return b.add(
    `<path d="M${wx} ${wy}l8 -128M${wx - 30} ${wy - 84}l74 -14" stroke="${mast}" stroke-width="6" stroke-linecap="round" fill="none"/><path d="M${wx - 26} ${wy - 82}q14 30 -4 58q10 4 18 5l4 -9l6 10q22 1 38 -6q12 -30 4 -62z" fill="${linear(wx - 30, 0, wx + 44, 0, [[0, multiply(sail, [0.8, 0.72, 0.9])], [1, '#FFF4E8']])}"/><path d="M${wx - 64} ${wy - 18}q62 20 126 -10q-6 40 -40 44h-52q-26 -4 -34 -34z" fill="${linear(wx - 64, 0, wx + 62, 0, [[0, '#6E4458'], [0.6, '#9A6A5A'], [1, '#C98F68']])}"/><path d="M${wx - 60} ${wy - 6}q60 18 118 -8M${wx - 54} ${wy + 8}q52 14 106 -6" stroke="#5E3A4C" stroke-width="2" fill="none" opacity="0.6"/><path d="M${wx - 66} ${wy - 19}q64 20 130 -10" stroke="#E8B07A" stroke-width="5" fill="none" stroke-linecap="round"/>`,
  );
}

function harbour(x, y) {
  const b = new Building(x, y, 33);
  const [w, d, planks] = [150, 104, '#8FC3DC'];
  b.box(0, 0, 0, w + 8, d + 8, 8, STONE);
  b.box(0, 0, 8, w, d, 56, planks);
  // Seven seams from 7 to 52 at steps of 7.5. It has to run before doors and windows are added, or
  // the lines would cross them, and returns the wall for that purpose.
  const boarded = (wall) => {
    wall.footShade();
    for (let v = 7; v < 54; v += 7.5) wall.rect(0, v, wall.length, 1.3, '#5F94B4', 0);
    return wall;
  };
  b.wall('L', 0, 0, 8, w, d, (wall) =>
    boarded(wall).rect(42, 0, 66, 46, '#FFF6E4', 4).plainRect(46, 0, 58, 42, '#5A3A5A', 3).plainRect(50, 0, 50, 38, '#E8A050', 2, 'opacity="0.55"').window(12, 18, 18, 24).window(118, 18, 18, 24),
  );
  b.wall('R', 0, 0, 8, w, d, (wall) => boarded(wall).door(14, 24, 40, '#E4584A').window(58, 16, 28, 26, { flowers: PINK }));
  // Rings from large to small around the middle of the gable, d / 2 = 52: each smaller disc leaves
  // the rim of the one before visible.
  b.gable(0, 0, 64, w, d, 70, '#3A6FA8', { wall: planks, gableArt: (wall) => wall.disc(52, 26, 20, '#FFFFFF').disc(52, 26, 16.5, '#E4584A').disc(52, 26, 9, '#FFFFFF') });
  return b.chimney(-34, -20, 104, 40);
}

function fountain(x, y) {
  const b = new Building(x, y, 35);
  const [white, stone] = ['#FFF4E6', '#F7E9DC'];
  // A level round water surface, drawn half as high as it is wide like the drums around it, with a
  // highlight in its lower left part. cx and cy are screen points.
  const pool = (cx, cy, r) =>
    b.add(
      `<ellipse cx="${round(cx)}" cy="${round(cy)}" rx="${r}" ry="${r / 2}" fill="${linear(cx - r, cy, cx + r, cy - r * 0.4, [[0, '#2F8FC0'], [0.6, '#6FD6E6'], [1, '#D6FFF8']])}"/><path d="M${round(cx - r * 0.6)} ${round(cy + r * 0.16)}q${round(r * 0.3)} ${round(r * 0.16)} ${round(r * 0.7)} ${round(r * 0.08)}" stroke="#FFFFFF" stroke-width="2.4" fill="none" opacity="0.7" stroke-linecap="round"/>`,
    );
  // The screen height of the water in the basin, whose rim ends at 7 + 20 = 27. jets measures all
  // its heights from here, even for the pair from the upper bowl.
  const cy = y - 27;
  // Draws a mirrored pair of arcs from `from` to `to` either side of the middle. top is counted
  // upwards from the basin's water, foot downwards. The control point lies height above the start,
  // so the arc itself peaks lower. For the first pair it starts at y - 83 and lands at y - 37.
  const jets = (from, top, to, foot, height) => {
    for (const side of [-1, 1]) {
      const arc = `M${round(x + side * from)} ${round(cy - top)}Q${round(x + (side * (from + to)) / 2)} ${round(cy - top - height)} ${round(x + side * to)} ${round(cy + foot)}`;
      b.add(
        `<path d="${arc}" stroke="#E9FFFF" stroke-width="5" fill="none" opacity="0.85" stroke-linecap="round"/><path d="${arc}" stroke="#9FE6F4" stroke-width="2" fill="none" stroke-linecap="round"/><ellipse cx="${round(x + side * to)}" cy="${round(cy + foot)}" rx="8" ry="3.6" fill="#FFFFFF" opacity="0.75"/>`,
      );
    }
  };
  b.drum(0, 0, 0, 104, 7, '#E6D3C8');
  b.drum(0, 0, 7, 88, 20, stone);
  pool(x, cy, 76);
  // This pair lands behind the middle of the water and is added before the column and the bowl,
  // which then stand in front of it. The second pair has a foot of 20, lands nearer to the viewer,
  // and comes after the bowl.
  jets(8, 56, 52, -10, 26);
  // Starting at 24 puts the foot of the column 3 below the water line at 27, so it seems to rise
  // out of the water.
  b.drum(0, 0, 24, 13, 34, white, { topRadius: 10, shadow: false });
  b.drum(0, 0, 52, 22, 12, stone, { topRadius: 42 });
  pool(x, y - 64, 36);
  jets(12, 48, 34, 20, 18);
  b.drum(0, 0, 62, 9, 22, white, { topRadius: 7, shadow: false });
  b.drum(0, 0, 84, 14, 5, GOLD, { shadow: false });
  return b.add(motif('1f426', x - 27, y - 139, 54, 54, { tint: TINTS.gold }));
}

/**
 * The stalls go from the back, where u + v is -118, over two at 0 to the front one at 124, so
 * nearer roofs overlap the ones behind.
 */
function market(x, y) {
  const b = new Building(x, y, 37);
  stall(b, -66, -52, '#E4584A', ['1f34e', '1f34a', '1f347', '1f34b']);
  stall(b, 62, -62, '#3FA39C', ['1f955', '1f966', '1f33d', '1f345']);
  stall(b, -58, 58, '#F0A13A', ['1f9c0', '1f36f', '1f95a', '1f35e']);
  stall(b, 74, 50, '#7A63B8', ['1f490', '1f337', '1f33b', '1f339']);
  return b;
}

/**
 * The builders are not exported singly, so a new place can be reached from outside only through an
 * entry here. The keys are the function names. All take x and y, and windmill and lighthouse
 * accept an options object as well.
 */
export const places = { castle, manor, greenhouse, cottage, theatre, library, clock, bakery, fountain, market, curio, station, windmill, harbour, lighthouse, observatory, fair, cove };

// What seasons bring: chests, the owls' tower, and four roads that lead out of town, each two screens wide.
import { GILT, GILT_EDGE, at, between, blend, blur, both, brass, copper, disc, down, dropped, each, edge, faded, footShadow, globe, glow, haze, iron, lighter, line, lit, lying, material, mix, named, oak, oval, path, picture, plate, polygon, radial, random, rect, sprite, stand, star, stud, thin, times } from './kit.mjs';

/**
 * Roads are drawn about their middle, so the edges lie at -1000, 1000, -384 and 384; these numbers
 * are written out in hill and road and must follow any change here.
 */
const [WIDE, HIGH] = [2000, 768];
// The stones lie where the templates have them.
export const COURSE = (phase) => Array.from({ length: 12 }, (_, i) => [-900 + i * 164, Math.round(40 + 120 * Math.sin(i * 1.1 + phase))]);

/**
 * Joins the points with cubic curves. Both control points lie halfway along in x, each at the
 * height of its own end, so the line is level at every point and the pieces meet without a kink.
 */
const smooth = (points) => points.reduce((d, [x, y], i) => {
  if (!i) return `M${x} ${y}`;
  const [a, b] = points[i - 1];
  return `${d}C${(a + x) / 2} ${b} ${(a + x) / 2} ${y} ${x} ${y}`;
}, '');
/**
 * A crest of 21 points, 100 apart, closed along the bottom of the picture. As each hill is filled
 * right down, they have to be painted from the farthest to the nearest.
 */
const hill = (y, wave, phase, colour) => {
  const crest = times(21, (i) => `${i ? 'L' : 'M'}${-1000 + i * 100} ${Math.round(y + wave * Math.sin(i * 0.7 + phase))}`);
  return path(`${crest}L1000 384H-1000Z`, down(lighter(colour, 0.25), colour, mix(colour, '#2b1048', 0.25)));
};

/**
 * Night swaps clouds for stars and adds the dusk and lanterns; roads that leave it out are drawn
 * by day. The goal is a function that gets the point where its foot stands.
 */
function road({ sky, hills, way, phase, far, near, goal, night }) {
  // The two added points lie beyond the picture's sides, so the road runs off both edges.
  const course = [[-1040, 60], ...COURSE(phase), [1040, 20]];
  // Nothing grows on the road.
  const free = (x, y) => course.every(([a, b]) => Math.hypot((x - a) * 0.8, y - b) > 96);
  const grow = (kinds, count, from, to, size) => {
    // The count is a number of tries: places too near the road are dropped, so fewer plants may
    // grow. The test uses a point a third of the size above the foot. By its measure neighbouring
    // stones are at most about 182 apart, so circles of 96 around them leave no gap. Sorting by y
    // lets nearer plants cover farther ones.
    const places = Array.from({ length: count }, () => [between(-980, 980), between(from, to)]).filter(([x, y]) => free(x, y - size / 3)).sort((a, b) => a[1] - b[1]);
    // A kind listed twice is picked twice as often. Sizes vary from 0.75 to 1.15, so 96 gives 72
    // to about 110.
    return each(places, ([x, y]) => stand(kinds[Math.floor(random() * kinds.length)], x, y, size * between(0.75, 1.15)));
  };
  // The road is one curve stroked three times, at 74, 62 and 44, which leaves a dark verge of 6 on
  // each side and a lighter middle. Far plants stand before the nearest hills are painted, so
  // those can cover their feet.
  const body = rect(-1000, -384, WIDE, HIGH, 0, down(...sky)) + (night ? times(70, () => disc(between(-1000, 1000), between(-380, -180), between(1, 2.6), '#fff8dc', thin(0.8))) : times(6, (i) => faded(0.9, picture('2601-fe0f', -860 + i * 340, between(-330, -260), between(80, 150)))))
    + hill(-150, 26, phase, hills[0]) + grow(far, 34, -150, -90, 74) + hill(-70, 22, phase + 2, hills[1]) + hill(20, 14, phase + 4, hills[2])
    + line(smooth(course), mix(way, '#2b1048', 0.45), 74, 0.5) + line(smooth(course), way, 62) + line(smooth(course), lighter(way, 0.5), 44, 0.5)
    + grow(near, 70, -40, 360, 96) + goal(930, COURSE(phase)[11][1] - 70);
  // Multiply darkens all that is already there, so the lanterns and their glow come after it to
  // stay bright. One hangs beside each stone of the course.
  return sprite(WIDE, HIGH, 0, body + (night ? rect(-1000, -384, WIDE, HIGH, 0, '#5a64c8', `${thin(0.45)} ${blend('multiply')}`) + each(COURSE(phase), ([x, y]) => glow(x + 50, y - 46, 90, '#ffc860', 0.8) + picture('1f3ee', x + 52, y - 48, 40)) : glow(500, -330, 620, '#fff0b0', 0.45)));
}

const cloth = ['#fff6df', '#ff9b84'];
/**
 * Here y is the foot of the pole, the same ground line that the goals pass to stand.
 */
const flag = (x, y) => line(`M${x} ${y}V${y - 90}`, '#7a3f14', 6) + path(`M${x} ${y - 90}q30 8 58-4l-10 20 10 20q-30 10-58 2Z`, lit(...cloth), edge('#862a45', 2));

/**
 * The phase shapes both the hills and COURSE, so changing it moves the stones, the road and the
 * goal together. Hills are listed from far to near.
 */
const ROADS = {
  blossom: { sky: ['#9ed8f6', '#fde8ee', '#fff4dc'], hills: ['#a8cf8e', '#8cc274', '#76b364'], way: '#e8c794', phase: 0.4, far: ['1f338', '1f333'], near: ['1f333', '1f338', '1f337', '1f33c', '1f98b', '1f407'], goal: (x, y) => stand('1f3e1', x, y, 150) + flag(x - 96, y) },
  seaside: { sky: ['#6cc4f0', '#c8f0f4', '#fff0cc'], hills: ['#52b6d0', '#74cad6', '#f2d79c'], way: '#d9a86a', phase: 1.6, far: ['26f5'], near: ['1f334', '26f1-fe0f', '1f41a', '1f980', '1f334', '1f3d0'], goal: (x, y) => stand('1f3d6-fe0f', x, y, 160) + flag(x - 100, y) },
  harvest: { sky: ['#f7b87a', '#fbdca4', '#fff0cc'], hills: ['#c98a4a', '#d9a858', '#c9963e'], way: '#b98552', phase: 2.5, far: ['1f333', '1f341'], near: ['1f383', '1f33e', '1f341', '1f344', '1f994', '1f33d'], goal: (x, y) => stand('1f3e0', x, y, 150) + flag(x - 96, y) },
  lantern: { sky: ['#1c2058', '#46448c', '#8a78b8'], hills: ['#a8b4e0', '#c4cdf0', '#e4eafc'], way: '#b8a8c8', phase: 3.4, far: ['1f332'], near: ['1f332', '26c4', '1f384', '1f332'], night: true, goal: (x, y) => stand('1f3d8-fe0f', x, y, 170) + flag(x - 104, y) },
};

function tower() {
  const [w, h] = [1800, 1000];
  const moon = glow(560, -330, 420, '#c8d4ff', 0.6) + disc(560, -330, 74, radial([[0, '#fffdf0'], [0.7, '#f4ecc8'], [1, '#cfc4a8']], 0.6, 0.35, 0.7));
  // Blocks are 4 smaller than their step both ways, so the wall behind shows as mortar. Odd rows
  // shift by 30, nearly half a block, to break the joints.
  const stone = times(26, (j) => times(10, (i) => rect(-330 + i * 68 - (j % 2) * 30, -500 + j * 40, 64, 36, 7, mix('#6a6494', '#8a80ac', random()), thin(0.95))));
  const ivy = both((s) => times(60, () => at(s * between(250, 340), between(-500, 500), oval(0, 0, 13, 9, mix('#3f7a58', '#5f9c6a', random())), between(0.7, 1.3), between(0, 180))));
  // The multiplied gradient comes last so that it shades stones and ivy alike and makes the tower
  // look round.
  return sprite(w, h, 0, rect(-w / 2, -h / 2, w, h, 0, down('#141a4c', '#33388a', '#6a5cb0')) + times(120, () => disc(between(-900, 900), between(-500, 200), between(1, 2.6), '#fff8dc', thin(0.8))) + moon
    + times(5, (i) => faded(0.35, picture('2601-fe0f', -760 + i * 380, between(-300, 200), between(160, 260)))) + rect(-336, -500, 672, 1000, 0, '#4a4478') + stone + ivy + rect(-336, -500, 672, 1000, 0, lit('#ffffff', '#8a84c0', '#2a2058'), `${thin(0.35)} ${blend('multiply')}`));
}

/**
 * Both states share the lower box. The open lid and its glow are painted before the box and stand
 * behind it; the closed lid comes after and overlaps its upper edge.
 */
const wooden = (open) => footShadow(0, 62, 86, 16)
  + (open ? glow(0, -16, 110, '#ffe68a', 0.95) + path('M-74-26Q-80-92-52-96H52Q80-92 74-26Z', lying(oak), edge('#472735', 3)) + each([-40, 40], (x) => rect(x - 7, -94, 14, 68, 2, lying(brass), edge(GILT_EDGE, 1))) + haze(0, -20, 70, 22, '#fff4b0', 1) : '')
  + rect(-80, -20, 160, 84, 12, lying(oak), edge('#472735', 3)) + each([-46, 46], (x) => rect(x - 8, -20, 16, 84, 2, lying(brass), edge(GILT_EDGE, 1)))
  + (open ? '' : path('M-82-16Q-84-78 0-80Q84-78 82-16Z', lying(oak), edge('#472735', 3)) + each([-46, 46], (x) => rect(x - 8, -72, 16, 56, 2, lying(brass), edge(GILT_EDGE, 1))) + rect(-84, -24, 168, 14, 5, GILT, edge(GILT_EDGE, 1.5)) + plate(34, 40, 8, GILT, edge(GILT_EDGE, 2)) + disc(0, -2, 6, '#472735'));
/**
 * The last argument is painted over the finished stone, as the tick of 'stone-done' is.
 */
const pebble = (colour, more = '') => sprite(92, 74, 10, footShadow(0, 26, 42, 12) + dropped(oval(0, 4, 44, 31, globe(material(colour)), edge(mix(colour, '#2b1048', 0.6), 2)), 3, 3) + oval(0, -3, 35, 22, lighter(colour, 0.45), thin(0.5)) + more);

export const sprites = {
  chest: sprite(180, 170, 12, wooden(false)),
  'chest-open': sprite(180, 170, 12, wooden(true)),
  stone: pebble('#9a94b0'),
  'stone-now': pebble('#f6a93a'),
  'stone-done': pebble('#6fbf5a', line('M-16 0L-4 12L18-12', '#ffffff', 8)),
  marker: sprite(70, 90, 10, dropped(path('M0 44Q-30 4-30-14A30 30 0 0 1 30-14Q30 4 0 44Z', lit('#ff9db0', '#f0486f', '#b31b4b'), edge('#741036', 2.5)) + disc(0, -14, 15, '#fff6dc', edge('#741036', 1.5)) + at(0, -14, path(star(11), '#f6a93a')), 4, 3)),
  floor: sprite(620, 92, 6, rect(-310, -46, 620, 92, 12, lit('#7a74a6', '#5c558c', '#443c70'), edge('#2a2058', 3)) + rect(-302, -40, 604, 12, 6, '#a8a2d0', thin(0.5)) + each([-250, 250], (x) => glow(x, 0, 46, '#ffd070', 0.7) + rect(x - 15, -26, 30, 48, 15, down('#ffe9a0', '#f6a93a'), edge('#2a2058', 3)) + line(`M${x}-26V22M${x - 15} 0h30`, '#2a2058', 2.5))),
  BlossomRoad: sprite(96, 96, 0, picture('1f338', 0, 0, 92)), SeasideRoad: sprite(96, 96, 0, picture('1f41a', 0, 0, 92)), HarvestRoad: sprite(96, 96, 0, picture('1f383', 0, 0, 92)), LanternRoad: sprite(96, 96, 0, picture('1f3ee', 0, 0, 92)),
  lock: sprite(44, 50, 6, dropped(line('M-11-4V-14a11 11 0 0 1 22 0V-4', '#b8c0d8', 6) + rect(-19, -6, 38, 30, 6, GILT, edge(GILT_EDGE, 2)) + disc(0, 8, 4, GILT_EDGE), 2, 2)),
};
/**
 * The tower is added after the roads, so a road of that name would be overwritten.
 */
export const apart = { ...named(Object.entries(ROADS), ([name, look]) => ({ [name]: road(look) })), tower: tower() };

// The ring of mossy stones in the town, and the whirl through which monsters come and go.
import { at, between, disc, dropped, edge, footShadow, globe, glow, haze, line, linear, material, mix, oval, path, polar, polygon, radial, sprite, times } from './kit.mjs';

// A stone set into the ring, its foot towards the middle
const stone = (i) => {
  // Half the width, and a height that the outline uses from -0.6 to 0.5. At the foot a stone is
  // thus 22 to 28 wide, more than the 20.6 between neighbours on the ring, so they close up.
  const [w, h] = [between(11, 14), between(15, 20)];
  const m = material(mix('#8d84a4', '#a99a92', between(0, 1)));
  const shape = polygon([[-w, h * 0.5], [-w * 0.8, -h * 0.55], [w * 0.7, -h * 0.6], [w, h * 0.45]], 6);
  // Every third stone, starting with the first, stays bare.
  const moss = i % 3 ? path(`M${-w} ${-h * 0.2}Q${-w * 0.6} ${-h * 0.9} 0 ${-h * 0.62}T${w * 0.9} ${-h * 0.4}Q${w * 0.5} ${-h * 0.1} ${w * 0.1} ${-h * 0.3}T${-w} ${-h * 0.2}Z`, linear(['#a6d65c', '#4c9440'], 0, 0, 0, 1)) : '';
  return path(shape, linear([m[1], m[2], m[3]], 0.9, 0, 0.2, 1), edge(m[4], 1.4)) + moss + line(`M${-w * 0.3} ${h * 0.1}l5 4`, m[4], 1, 0.6);
};
const COUNT = 15;
const ring = footShadow(0, 58, 70, 14) + times(COUNT, (i) => {
  // The stones share 340 degrees, from about 111 to 429, which leaves an opening around 90, at the
  // bottom. Half a step is added to centre each stone in its share.
  const angle = 100 + ((i + 0.5) * 340) / COUNT;
  const [x, y] = polar(52, angle);
  // The extra 90 degrees turn the stone's top outwards.
  return at(x, y * 1.02 + 4, dropped(stone(i), 1.5, 1.5), 1, angle + 90);
}) + times(2, (i) => at(i ? 34 : -36, 56, path('M-14 6Q-12-10 0-9Q13-9 15 6Z', linear(['#b8b0c8', '#6e6488'], 0.8, 0, 0.2, 1), edge('#3c3458', 1.4))));
// Arms that wind inwards
const arm = (turn, colour, width, opacity) => at(0, 0, line(times(26, (i) => `${i ? 'L' : 'M'}${polar(44 - i * 1.65, i * 15).join(' ')}`), colour, width, opacity), 1, turn);
/**
 * Each arm winds from radius 44 to 2.75 over 375 degrees; the bright haze then covers the ends
 * where the five meet.
 */
const whirl = disc(0, 0, 46, radial([[0, '#fffbd8'], [0.25, '#8ff0e0'], [0.6, '#4a60d8'], [1, '#3a2070']])) + times(5, (i) => arm(i * 72, i % 2 ? '#c8fff4' : '#a880ff', 5, 0.75)) + haze(0, 0, 26, 26, '#fffbe0', 0.95)
  + disc(0, 0, 46, 'none', edge('#c8fff4', 2.5, 0.8)) + glow(0, 0, 60, '#60e8e0', 0.5);

/**
 * The bubble's arc has its centre at about y = -4, which is why the inner disc sits there.
 */
export const sprites = {
  ring: sprite(132, 132, 14, ring),
  whirl: sprite(96, 96, 20, whirl),
  bubble: sprite(56, 62, 6, dropped(path('M0 30L-7 21A26 26 0 1 1 7 21Z', linear(['#fffaf0', '#f0dcb8'], 0, 0, 0, 1), edge('#7a3f14', 2)), 2, 2) + oval(0, -4, 22, 22, '#fff', `fill-opacity="0.6" ${edge('#e59a2b', 1.5)}`)),
  caught: sprite(30, 30, 4, disc(0, 0, 14, globe(material('#f5406a')), edge('#8e1542', 1.5)) + path('M-2.5-8H2.5L1.6 2H-1.6ZM-2.3 4.5H2.3V8.5H-2.3Z', '#fff')),
};

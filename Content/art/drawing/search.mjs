// What drifts through a room while things are sought in it, and the tools that are moved over it: brass, glass and warm light.
import path from 'node:path';
import { blur, linear, motif, radial, random, round, takeDefinitions } from './paint.mjs';
import { ART, svg, writeCollection } from './sprites.mjs';

/**
 * Stops of a gradient, each an offset from 0 to 1 with its colour, from pale gold down to dark
 * brown.
 */
const GILT = [[0, '#FFF3BC'], [0.28, '#FFCF5C'], [0.62, '#E59A2B'], [1, '#A8611A']];
const circle = (x, y, r, fill, more = '') => `<circle cx="${round(x)}" cy="${round(y)}" r="${round(r)}" fill="${fill}" ${more}/>`;
const drawn = (box, content, scale) => svg(box, `<defs>${takeDefinitions(content)}</defs>${content}`, scale);

// A bank of fog: many soft balls, denser and brighter towards the top, where the light comes from
function fog() {
  // Each ball takes its angle, its distance and its size from this one generator, in that order,
  // so one draw more or less changes the balls after it.
  const chance = random(7);
  const ball = (x, y, r) => circle(x, y, r, radial(x + r * 0.2, y - r * 0.3, r * 1.1, [[0, '#FFFFFF', 0.62], [0.5, '#EFE7F8', 0.42], [1, '#CFC4E4', 0]]));
  let text = '';
  for (let i = 0; i < 46; i++) {
    // The square root spreads the balls evenly over the area; without it they would crowd around
    // the middle.
    const [angle, far] = [chance() * 2 * Math.PI, Math.sqrt(chance())];
    // Balls shrink towards the rim: their radius is 74 to 82 in the middle and 40 to 48 at the
    // edge. Farthest right that gives 210 + 128 + 48 = 386, lowest 120 + 48 + 48 = 216, so the
    // frame of 420 by 240 cuts none of them.
    text += ball(210 + Math.cos(angle) * far * 128, 120 + Math.sin(angle) * far * 48, 40 + (1 - far) * 34 + chance() * 8);
  }
  return drawn([0, 0, 420, 240], text, 0.35);
}

// A ring of brass with a glass in it, which lets the room through
function ring(size, width, glass) {
  // The 8 makes room for half of the widest stroke: with size 190 and width 12 the radius is 87,
  // and the dark ring, 15 wide, ends at 94.5 of 95.
  const r = size / 2 - 8;
  const light = linear(size * 0.7, 0, size * 0.3, size, GILT);
  // The glass lies lowest, then a dark ring 3 wider than the gilt one above it, so that 1.5 of it
  // shows as an outline on either side.
  return circle(size / 2, size / 2, r - width / 2, radial(size * 0.62, size * 0.34, r * 1.2, glass))
    + circle(size / 2, size / 2, r, 'none', `stroke="#7A3F14" stroke-width="${width + 3}"`) + circle(size / 2, size / 2, r, 'none', `stroke="${light}" stroke-width="${width}"`)
    + circle(size / 2, size / 2, r - width / 2 - 1.5, 'none', 'stroke="#7A3F14" stroke-width="1.2" opacity="0.6"')
    + `<path d="M${size * 0.6} ${size * 0.13}A${round(r * 0.82)} ${round(r * 0.82)} 0 0 1 ${size * 0.86} ${size * 0.4}" fill="none" stroke="#FFFFFF" stroke-width="5" stroke-linecap="round" opacity="0.75"/>`;
}

/**
 * side is -1 or 1 and mirrors the wing. Both hinge at 65, 62 in the same frame as the beetle, so
 * the pictures can be laid over each other without an offset.
 */
const wing = (side) => `<g transform="translate(65 62) rotate(${side * 34})"><ellipse cx="${side * 26}" cy="6" rx="27" ry="13" fill="#DDF6FF" fill-opacity="0.62" stroke="#7FB6D8" stroke-width="1.5"/><path d="M${side * 4} 5H${side * 46}M${side * 8} 8L${side * 38} 13" stroke="#FFFFFF" stroke-width="1.4" fill="none" opacity="0.9"/></g>`;

export function writeSearch() {
  const glow = circle(60, 60, 58, radial(60, 60, 58, [[0, '#FFF6C8', 0.95], [0.3, '#FFD97A', 0.6], [1, '#FFB648', 0]]));
  // A flash between two poles, bright in the middle
  const bolt = `<rect width="64" height="16" fill="${linear(0, 0, 0, 16, [[0, '#7FD0FF', 0], [0.3, '#8FDBFF', 0.55], [0.5, '#FFFFFF', 1], [0.7, '#8FDBFF', 0.55], [1, '#7FD0FF', 0]])}"/>`;
  const field = (seed) => {
    const chance = random(seed);
    let text = '';
    for (let i = 0; i < 5; i++) {
      const r = 22 + i * 9 + chance() * 6;
      // Each end has a height of its own, up to 10 off the middle. The ends are then farther apart
      // than 2r, and SVG enlarges the radius until the arc reaches both.
      text += `<path d="M${round(64 - r)} ${round(64 + chance() * 20 - 10)}A${round(r)} ${round(r)} 0 0 1 ${round(64 + r)} ${round(64 + chance() * 20 - 10)}" fill="none" stroke="#BFEAFF" stroke-width="${round(1 + chance() * 2)}" opacity="${round(0.3 + chance() * 0.5)}" ${blur(1, 0.4)}/>`;
    }
    return drawn([0, 0, 128, 128], text);
  };
  const sprites = {
    fog: fog(),
    night: svg([0, 0, 16, 16], '<rect width="16" height="16" fill="#232C74"/>'),
    beetle: drawn([0, 0, 130, 130], motif('1fab2', 25, 22, 80, 80)),
    'beetle-wing-left': drawn([0, 0, 130, 130], wing(-1)),
    'beetle-wing-right': drawn([0, 0, 130, 130], wing(1)),
    'beetle-light': drawn([0, 0, 120, 120], glow, 0.5),
    pendant: drawn([0, -40, 190, 230], `<path d="M95 -40V4" stroke="#A8611A" stroke-width="6" stroke-dasharray="7 4"/>${circle(95, 2, 9, linear(100, -6, 90, 12, GILT), 'stroke="#7A3F14" stroke-width="1.5"')}` + ring(190, 12, [[0, '#FFFFFF', 0.3], [0.55, '#D8F3FF', 0.1], [1, '#7FD0FF', 0.22]])),
    magnet: drawn([0, 0, 220, 220], motif('1f9f2', 0, 0, 220, 220)),
    boomerang: drawn([0, 0, 120, 120], motif('1fa83', 4, 4, 112, 112)),
  };
  writeCollection('search', sprites, {});
  // What fills lines and fields has textures of its own
  writeCollection('Effects', { bolt: drawn([0, 0, 64, 16], bolt), 'field-1': field(13), 'field-2': field(26), 'field-3': field(39) }, {}, {}, path.join(ART, '../textures'));
}

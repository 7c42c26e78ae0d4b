// Who a player can be: a bust in a gilt ring. The ring cuts it below, and its hat rises above.
import { blur, clip, linear, motif, radial, takeDefinitions } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

const GILT = [[0, '#FFF3BC'], [0.28, '#FFCF5C'], [0.62, '#E59A2B'], [1, '#A8611A']];
const [REACH, RING, WELL, BUST] = [98, 78, 69, 168];

/**
 * The clip is a half circle of radius 68 below the middle, one less than the well, with straight
 * sides going up to the top of the view. So the bust is cut by the ring below, while a hat may
 * rise over it. The picture is 168 wide and runs from -88 to 80, four units up and to the left of
 * centre.
 */
function portrait(code, light, dark) {
  const content = `<circle cx="-3" cy="7" r="${RING}" fill="#1E0F2A" opacity="0.42" ${blur(4)}/><circle r="${RING + 2.5}" fill="#7A3F14"/><circle r="${RING}" fill="${linear(30, -RING, -30, RING, GILT)}"/>` +
    `<circle r="${WELL}" fill="${radial(20, -34, 116, [[0, '#FFFFFF'], [0.35, light], [1, dark]])}" stroke="#8A4A1C" stroke-width="2.5"/>` +
    `<g ${clip(`M${1 - WELL} 0A${WELL - 1} ${WELL - 1} 0 0 0 ${WELL - 1} 0V${-REACH}H${1 - WELL}Z`)}>${motif(code, -BUST / 2 - 4, -BUST / 2 - 4, BUST, BUST)}</g>`;
  return svg([-REACH, -REACH, 2 * REACH, 2 * REACH], `<defs>${takeDefinitions(content)}</defs>${content}`);
}

export function writePortraits() {
  const sprites = { female: portrait('1f575-1f3fd-200d-2640-fe0f', '#FFD3E0', '#E8709C'), male: portrait('1f575-1f3fe-200d-2642-fe0f', '#C4EEFF', '#4FA8E0') };
  // The ring alone counts as the size, 156, and the 20 units around it become margins: 156 + 2 *
  // 20 is the 196 of the view.
  const size = (name) => [name, 2 * RING, 2 * RING, ...Array(4).fill(REACH - RING)];
  writeCollection('portraits', sprites, { sprites: [['name', 'width', 'height', 'left', 'top', 'right', 'bottom'], ...Object.keys(sprites).map(size)] });
}

// The round buttons of a place's menu: pads, and discs with a location's picture. The builder puts that in where it says PICTURE.
import { linear, motif, radial, takeDefinitions } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

const GILT = [[0, '#FFF3BC'], [0.28, '#FFCF5C'], [0.62, '#E59A2B'], [1, '#A8611A']];
const LILAC = [[0, '#F3E9F7'], [1, '#A684BE']];
/**
 * Three rows of a colour matrix: each new channel is a weighted sum of red, green, blue and alpha,
 * plus a constant. Black comes out as 0.16, 0.12, 0.2, a dim violet, so a locked picture keeps no
 * true black.
 */
const FADED = [0.34, 0.34, 0.2, 0, 0.16, 0.3, 0.34, 0.2, 0, 0.12, 0.34, 0.36, 0.28, 0, 0.2];
const [REACH, PAD, DISC] = [60, 48, 41];

/**
 * The content must be finished before this runs, because drawing it registers the gradients that
 * takeDefinitions then collects and clears. The blur has a fixed id and is written by hand, so it
 * is there for each drawing, used or not.
 */
const drawn = (content) => svg([-REACH, -REACH, 2 * REACH, 2 * REACH], `<defs><filter id="soft" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="3"/></filter>${takeDefinitions(content)}</defs>${content}`);
const pad = (rim, edge, face) =>
  `<circle cx="-2" cy="6" r="${PAD + 1}" fill="#1E0F2A" opacity="0.45" filter="url(#soft)"/><circle r="${PAD + 1.5}" fill="${edge}"/><circle r="${PAD}" fill="${linear(16, -PAD, -16, PAD, rim)}"/><circle r="${DISC + 0.5}" fill="${face}"/>`;
/**
 * Without a tint, motif leaves out its data-tint attribute, which is how the open disc keeps the
 * picture's own colours.
 */
const disc = (light, tint) => `<circle r="${DISC}" fill="${radial(8, -14, 60, light)}"/>${motif('PICTURE', -30, -30, 60, 60, { tint })}`;

// What the buttons sit on: a shade that sets them off from the roofs, and a gilt hoop through their middles.
const [HOOP, SHADE] = [140, 230];
/**
 * The shade's radius is 230, so its stops at 0.6 and 0.64 fall at 138 and 147. The sharp drop in
 * opacity between them thus lies mostly under the hoop's dark stroke, which covers 135.5 to 144.5.
 */
function hoop() {
  const content = `<circle r="${SHADE}" fill="url(#shade)"/><circle r="${HOOP}" fill="none" stroke="#7A3F14" stroke-width="9"/>`
    + `<circle r="${HOOP}" fill="none" stroke="${linear(50, -HOOP, -50, HOOP, GILT)}" stroke-width="6"/>`
    + `<circle r="${HOOP - 13}" fill="none" stroke="#FFCF5C" stroke-opacity="0.55" stroke-width="1.5" stroke-dasharray="7 6"/>`;
  const stops = [[0, 0.82], [0.6, 0.78], [0.64, 0.5], [0.82, 0.18], [1, 0]].map(([at, opacity]) => `<stop offset="${at}" stop-color="#3A1D55" stop-opacity="${opacity}"/>`).join('');
  return svg([-SHADE, -SHADE, 2 * SHADE, 2 * SHADE], `<defs><radialGradient id="shade">${stops}</radialGradient>${takeDefinitions(content)}</defs>${content}`);
}

export function writeLocations() {
  const size = (name) => [name, 2 * PAD, 2 * PAD, REACH - PAD, REACH - PAD, REACH - PAD, REACH - PAD];
  const sprites = {
    Location_Detail_PadBorder: drawn(pad(GILT, '#7A3F14', '#FFF1D6')),
    Location_Detail_Pad: drawn(pad(LILAC, '#2A1536', '#5B3470')),
    open: drawn(disc([[0, '#FFFCF1'], [0.55, '#FFE9B8'], [1, '#F2B25C']])),
    locked: drawn(disc([[0, '#B7A3CC'], [1, '#6B4A86']], FADED)),
  };
  // The table is built from `sprites` alone, so the hoop is written as a drawing but gets no row
  // of sizes.
  writeCollection('locations', { ...sprites, hoop: hoop() }, { sprites: [['name', 'width', 'height', 'left', 'top', 'right', 'bottom'], ...Object.keys(sprites).map(size)] });
}

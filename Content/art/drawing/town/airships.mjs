// The three airships. Their propellers and lamps move, and are drawn apart.
import { linear, radial, round } from '../paint.mjs';
import { GOLD } from './parts.mjs';

/**
 * The outline lies around 0, 0 and reaches 66 up and down. It is used twice, as the clip for the
 * stripes and as the shape of the light on top, so both end at the same edge.
 */
const HULL = 'M-150 0C-150 -46 -78 -66 0 -66C88 -66 150 -38 158 0C150 38 88 66 0 66C-78 66 -150 46 -150 0Z';
/**
 * Control heights of the curves between the stripes. Stripe i lies between entries i and i + 1, so
 * six stripes need seven. A quadratic curve reaches only half its control height: -135.3 gives
 * about -67.7 and 139.4 gives 69.7, just past the hull's 66, so no bare strip is left.
 */
const BENDS = [-135.3, -90.2, -41, 12.3, 65.6, 110.7, 139.4];
const SCALE = 0.8;

// stripes: six colours; wide, high: the shape of the hull; down: how far the gondola hangs below its usual place
const ship = ({ stripes, fins, wide, high, gondola }) => {
  // The lowest point of the hull is at 66 * high, so ropes and gondola follow it: high 1.24 moves
  // them 15.84 down, 0.76 as far up.
  const down = 66 * (high - 1);
  // All ships use the same clip id. This works because the clip holds the unscaled HULL; wide and
  // high come from the group around it.
  return `<g transform="scale(${SCALE})"><path d="M-60 56L-38 ${round(104 + down)}M52 58L34 ${round(104 + down)}M-20 62L-22 ${round(104 + down)}M20 62L20 ${round(104 + down)}" stroke="#8A5A48" stroke-width="2.4"/>
    <g transform="scale(${wide} ${high})"><path d="M-118 -18L-186 -58Q-196 -30 -172 -2Z" fill="${fins[0]}"/><path d="M-118 18L-186 58Q-196 30 -172 2Z" fill="${fins[1]}"/>
    <clipPath id="hull"><path d="${HULL}"/></clipPath><g clip-path="url(#hull)"><rect x="-160" y="-70" width="330" height="140" fill="#FFF2D6"/>
    ${stripes.map((colour, i) => `<path d="M-156 0Q0 ${BENDS[i]} 164 0Q0 ${BENDS[i + 1]} -156 0Z" fill="${colour}"/>`).join('')}
    <path d="${HULL}" fill="${radial(52, -44, 190, [[0, '#FFFFFF', 0.62], [0.28, '#FFF6DC', 0.16], [0.6, '#6A3F9A', 0.05], [1, '#4A2C8A', 0.55]])}"/></g>
    <path d="M-172 -9Q-196 0 -172 9L-132 5V-5Z" fill="${fins[0]}"/><ellipse cx="150" cy="0" rx="10" ry="13" fill="${GOLD}"/></g>
    <g transform="translate(0 ${round(down)})"><path d="M-56 100H58Q58 132 34 134H-30Q-54 132 -56 100Z" fill="${linear(-56, 100, 58, 134, gondola)}"/><rect x="-60" y="96" width="122" height="8" rx="4" fill="#FFE0A8"/>
    ${[-34, -10, 14, 38].map((u) => `<circle cx="${u}" cy="117" r="7" fill="#FFF2D6"/><circle cx="${u}" cy="117" r="4.8" fill="#FFC560"/>`).join('')}<path d="M-64 118l-18 -14v28z" fill="#5A4A78"/></g></g>`;
};
const OAK = [[0, '#7A4A48'], [0.6, '#B9744A'], [1, '#E0A066']];

export const airships = {
  'airship-coral': () => ship({ stripes: ['#E8604C', '#FFF2D6', '#3FA39C', '#FFF2D6', '#F0A13A', '#FFF2D6'], fins: ['#C9405E', '#8E2E5E'], wide: 1, high: 1, gondola: OAK }),
  'airship-teal': () => ship({ stripes: ['#2F8E96', '#58B8AE', '#FFF2D6', '#58B8AE', '#FFF2D6', '#2F8E96'], fins: ['#F0A13A', '#B9683A'], wide: 0.8, high: 1.24, gondola: [[0, '#3A4A78'], [1, '#7A9AD0']] }),
  'airship-plum': () => ship({ stripes: ['#7A55A8', '#FFD98A', '#7A55A8', '#B48AD0', '#FFD98A', '#7A55A8'], fins: ['#E4587A', '#8E2E5E'], wide: 1.14, high: 0.76, gondola: [[0, '#5A2E4E'], [1, '#C9608A']] }),
};
/**
 * Drawn around 0, 0, the hub, so that a turn about the origin spins it in place.
 */
export const propeller = () => `<ellipse rx="3.4" ry="17" fill="${linear(0, -17, 0, 17, [[0, '#FFF6DC'], [0.5, '#C98A5A'], [1, '#FFF6DC']])}"/><circle r="3.6" fill="${GOLD}"/>`;

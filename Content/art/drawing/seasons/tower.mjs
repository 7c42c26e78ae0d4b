// Owl Castle by night: a storey of its tower, the roof, and the view that lies behind.
import { linear, mix, multiply, path, radial, random, recolour, round, takeDefinitions } from '../paint.mjs';
import { BLURS, SURFACES } from '../town/ground.mjs';
import { bush } from '../town/parts.mjs';
import { cloud, house } from '../town/things.mjs';
import { firTree, leafTree } from '../town/trees.mjs';

const LIT = ['#FFF6C2', '#FFDC7C', '#FFA94A', '#FFD977'];
const night = (colour) => (LIT.includes(colour.toUpperCase()) ? colour : multiply(colour, [0.42, 0.46, 0.82]));
const drawn = (box, text, scale = 1) => ({ box, text: `<defs>${BLURS}${recolour(SURFACES, night)}${takeDefinitions(text)}</defs>${text}`, scale });

// One storey, 104 high; storeys join into a wall.
export const [STOREY_W, STOREY_H] = [700, 104];
function storey(seed) {
  const next = random(seed);
  const half = STOREY_W / 2;
  let text = `<rect x="${-half}" y="-52" width="${STOREY_W}" height="104" fill="${linear(half, 0, -half, 0, [[0, '#9C92C8'], [0.25, '#8A80B8'], [0.7, '#6A609C'], [1, '#4A4280']])}"/>`;
  for (let row = 0; row < 4; row++)
    for (let x = -half + (row % 2 ? -22 : 0); x < half; ) {
      const w = 40 + next() * 26;
      const [left, right] = [Math.max(x, -half), Math.min(x + w - 3, half)];
      if (right > left + 4) text += `<rect x="${round(left)}" y="${-50 + row * 25}" width="${round(right - left)}" height="22" rx="5" fill="${next() < 0.5 ? '#FFFFFF' : '#2A1C5C'}" opacity="${round(0.04 + next() * 0.1)}"/><path d="M${round(left + 5)} ${-49 + row * 25}H${round(right - 4)}" stroke="#E8E4FF" stroke-width="1.6" opacity="0.22"/>`;
      x += w;
    }
  // a ledge between the storeys, arched windows on both sides
  text += `<rect x="${-half - 6}" y="40" width="${STOREY_W + 12}" height="12" rx="4" fill="${linear(0, 40, 0, 52, [[0, '#B8AEE0'], [0.5, '#8078B0'], [1, '#4A4280']])}"/>`;
  for (const x of [-half + 44, half - 44])
    text += `<circle cx="${x}" cy="-4" r="46" fill="${radial(x, -4, 46, [[0, '#FFC860', 0.55], [1, '#FFC860', 0]])}"/><path d="M${x - 17} 26V-14A17 19 0 0 1 ${x + 17} -14V26Z" fill="#D8CEF4"/><path d="M${x - 12} 24V-13A12 14 0 0 1 ${x + 12} -13V24Z" fill="${linear(0, -28, 0, 24, [[0, '#FFF6C2'], [0.5, '#FFDC7C'], [1, '#FFA94A']])}"/><path d="M${x} -27V24M${x - 12} 0H${x + 12}" stroke="#6A4A7C" stroke-width="2.4"/><rect x="${x - 20}" y="25" width="40" height="6" rx="3" fill="#C8BEEA"/>`;
  for (const side of [-1, 1]) {
    for (let i = 0; i < 9; i++) {
      const [x, y, r] = [side * (half - 4 + (next() - 0.6) * 26), -50 + next() * 100, 7 + next() * 8];
      text += recolour(bush(x, y, r, next() < 0.5 ? '#5FA36A' : '#4C8A5C', null, { shadow: false }), (colour) => multiply(colour, [0.62, 0.72, 0.9]));
    }
  }
  return drawn([-half - 30, -56, STOREY_W + 60, 112], text);
}
// Seen from the front, like the storeys: rows of tiles under a bell-shaped outline
function roof() {
  const next = random(6);
  const [half, high] = [STOREY_W / 2 + 34, 250];
  const at = (t) => half * (1 - t) * (1 - 0.34 * Math.sin(t * Math.PI)) + 6 * t; // half its width, t from the eave to the top
  const rim = Array.from({ length: 25 }, (_, i) => i / 24);
  const outline = `${path([...rim.map((t) => [at(t), -t * high]), ...rim.toReversed().map((t) => [-at(t), -t * high])])}Z`;
  let text = `<path d="${outline}" fill="${linear(half, 0, -half, 0, [[0, '#B08AE0'], [0.35, '#8A62C4'], [0.75, '#5E3E9A'], [1, '#40286E']])}" stroke="#2E1C58" stroke-width="5" stroke-linejoin="round"/><clipPath id="roof"><path d="${outline}"/></clipPath><g clip-path="url(#roof)">`;
  for (let row = 13; row >= 0; row--)
    for (let i = -22; i <= 22; i++) {
      const [x, y] = [(i + (row % 2) / 2) * 36 * (1 - row * 0.012), -row * 19];
      text += `<path d="M${round(x - 18)} ${y - 20}V${y - 6}Q${round(x)} ${y + 10} ${round(x + 18)} ${y - 6}V${y - 20}Z" fill="${next() < 0.5 ? '#FFFFFF' : '#1E1048'}" fill-opacity="${round(0.03 + next() * 0.09)}" stroke="#2E1C58" stroke-opacity="0.45" stroke-width="1.6"/>`;
    }
  text += `</g><rect x="${-half - 8}" y="-8" width="${2 * half + 16}" height="18" rx="9" fill="${linear(0, -8, 0, 10, [[0, '#D8CEF4'], [0.5, '#9088BC'], [1, '#4A4280']])}"/><path d="M0 -246V-300" stroke="#A8611A" stroke-width="6" stroke-linecap="round"/><circle cy="-262" r="11" fill="${radial(4, -266, 16, [[0, '#FFF6C0'], [0.5, '#FFC83D'], [1, '#A8611A']])}"/><path d="M2 -298Q26 -308 40 -298T78 -298L66 -284L78 -270Q58 -262 40 -270T2 -270Z" fill="${linear(0, 0, 78, 0, [[0, '#B81F4A'], [0.5, '#FF7C93'], [1, '#E83D66']])}"/>`;
  // the owls' round window
  text += `<circle cy="-92" r="70" fill="${radial(0, -92, 70, [[0, '#FFC860', 0.6], [1, '#FFC860', 0]])}"/><circle cy="-92" r="40" fill="#D8CEF4"/><circle cy="-92" r="32" fill="${linear(0, -124, 0, -60, [[0, '#FFF6C2'], [0.5, '#FFDC7C'], [1, '#FFA94A']])}"/><path d="M-32 -92H32M0 -124V-60" stroke="#6A4A7C" stroke-width="4"/>`;
  return drawn([-half - 20, -320, 2 * half + 40, 340], text);
}
// Where the tower stands: its door, and the garden before it
function foot() {
  const next = random(9);
  const half = STOREY_W / 2;
  let text = `<rect x="${-half - 16}" y="-76" width="${STOREY_W + 32}" height="160" fill="${linear(half, 0, -half, 0, [[0, '#8A80B8'], [0.6, '#5E548E'], [1, '#403670']])}"/>`;
  for (let row = 0; row < 5; row++)
    for (let x = -half - 16 + (row % 2) * 34; x < half - 40; x += 68) text += `<rect x="${x}" y="${-74 + row * 28}" width="64" height="25" rx="6" fill="${next() < 0.5 ? '#FFFFFF' : '#2A1C5C'}" opacity="${round(0.05 + next() * 0.1)}"/>`;
  text += `<circle cy="0" r="120" fill="${radial(0, 0, 120, [[0, '#FFC860', 0.5], [1, '#FFC860', 0]])}"/><path d="M-58 90V-4A58 62 0 0 1 58 -4V90Z" fill="#D8CEF4"/><path d="M-48 90V-2A48 52 0 0 1 48 -2V90Z" fill="${linear(48, 0, -48, 0, [[0, '#C98A58'], [1, '#774336']])}"/><path d="M0 -52V90M-24 -44V90M24 -44V90" stroke="#472735" stroke-width="3"/><circle cx="34" cy="36" r="6" fill="#FFC83D"/>`;
  for (let i = 0; i < 34; i++) {
    const x = -half - 60 + next() * (STOREY_W + 120);
    if (Math.abs(x) > 84) text += recolour(bush(x, 78 + next() * 22, 18 + next() * 14, next() < 0.5 ? '#5FA36A' : '#4C8A5C', next() < 0.3 ? '#C8B0FF' : null, { shadow: false }), (colour) => multiply(colour, [0.5, 0.6, 0.84]));
  }
  return drawn([-half - 90, -80, STOREY_W + 180, 170], text);
}
// The country below, and the sky above it
export const [VIEW_W, VIEW_H] = [1800, 1500];
function view() {
  const next = random(4);
  let text = `<rect width="${VIEW_W}" height="${VIEW_H}" fill="${linear(0, 0, 0, VIEW_H, [[0, '#0E1240'], [0.35, '#232A78'], [0.62, '#4A48A4'], [0.8, '#8A68B8'], [1, '#8A68B8']])}"/>`;
  for (let i = 0; i < 240; i++) text += `<circle cx="${round(next() * VIEW_W)}" cy="${round(next() ** 1.4 * VIEW_H * 0.7)}" r="${round(0.8 + next() * 1.8)}" fill="#FFF8DC" opacity="${round(0.4 + next() * 0.6)}"/>`;
  text += `<circle cx="1530" cy="210" r="330" fill="${radial(1530, 210, 330, [[0, '#E8ECFF', 0.5], [0.3, '#B8C4FF', 0.22], [1, '#B8C4FF', 0]])}"/><circle cx="1530" cy="210" r="84" fill="${radial(1556, 180, 130, [[0, '#FFFDF0'], [0.6, '#F4ECC8'], [1, '#CFC4A8']])}"/>${[[1500, 230, 15], [1552, 190, 10], [1540, 250, 8]].map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="#C8BC98" opacity="0.4"/>`).join('')}`;
  const far = (list) => recolour(list, (colour) => multiply(colour, [0.55, 0.58, 0.98]));
  const clouds = far([[160, 420, 70], [470, 760, 58], [1350, 620, 76], [1660, 880, 60], [120, 960, 66], [1500, 420, 40]].map(([x, y, size], i) => cloud(x, y, size, i + 3)).join(''));
  text += `<g opacity="0.4">${clouds}</g>`;
  const hill = (y, wave, phase, colour) => `<path d="${path(Array.from({ length: 37 }, (_, i) => [i * 50, y + wave * Math.sin(i * 0.33 + phase)]))}V${VIEW_H}H0Z" fill="${linear(0, y - wave, 0, VIEW_H, [[0, mix(colour, '#8A9AE8', 0.25)], [1, colour]])}"/>`;
  text += hill(1160, 26, 0.4, '#34408A') + hill(1220, 30, 2.4, '#2C4A80');
  const things = [];
  for (const [x, y, seed] of [[140, 1300, 12], [330, 1390, 7], [1480, 1310, 21], [1660, 1400, 3], [520, 1300, 9], [1290, 1400, 5]]) things.push([y, house(x, y, seed).parts.join('')]);
  for (let i = 0; i < 90; i++) {
    const [x, y, s, leafy] = [next() * VIEW_W, 1240 + next() * 270, 70 + next() * 44, next() < 0.5];
    if (things.some(([b, , a]) => a && Math.abs(a - x) < 30 && Math.abs(b - y) < 16)) continue;
    things.push([y, `<g transform="translate(${round(x - s / 2)} ${round(y - s * 0.95)}) scale(${(s / 256).toFixed(3)})">${(leafy ? leafTree : firTree)(leafy ? 'leaf' : 'fir', (colour) => colour)}</g>`, x]);
  }
  const standing = things.sort((a, b) => a[0] - b[0]).map(([, one]) => one).join('');
  const definitions = recolour(takeDefinitions(standing, true), night) + takeDefinitions(text);
  return { box: [0, 0, VIEW_W, VIEW_H], text: `<defs>${BLURS}${definitions}</defs>${text}${recolour(standing, night)}`, scale: 0.5 };
}
export const tower = { 'storey-1': () => storey(3), 'storey-2': () => storey(8), foot, roof, view };

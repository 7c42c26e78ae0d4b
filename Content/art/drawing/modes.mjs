// Signs of the ways in which a place is searched: a cell with what the list looks like, and with what is odd about it.
import { motif } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

const SCROLL = '1f4dc';
const turn = (angle, inner) => `<g transform="rotate(${angle} 33 33)">${inner}</g>`;
const large = (code) => motif(code, 9, 8, 48, 48);
const small = (code) => `<circle cx="50" cy="50" r="14" fill="#2A1536" fill-opacity="0.28"/><circle cx="50" cy="49" r="13.500" fill="#FFFDF4" stroke="#A684BE" stroke-width="2"/>${motif(code, 39, 38, 22, 22)}`;
const letters = (marks) => marks.map(([x, y, r]) => `<rect x="${x}" y="${y}" width="9" height="3.400" rx="1.700" fill="#74461F" fill-opacity="0.75" transform="rotate(${r} ${x + 4.5} ${y + 1.7})"/>`).join('');

const SIGNS = {
  TextMode: large(SCROLL),
  TextMixMode: large(SCROLL) + small('1f500'),
  TextCrazyLetterMode: large(SCROLL) + letters([[14, 50, 30], [26, 55, -20], [8, 58, -50]]) + small('1f342'),
  TextUpDown: turn(180, large(SCROLL)) + small('1f503'),
  TextRightLeft: `<g transform="translate(66 0) scale(-1 1)">${large(SCROLL)}</g>${small('1fa9e')}`,
  TextOneWord: large('1f3f7-fe0f'),
  TimeRemaining: large('23f1-fe0f'),
};

const cell = 'M12 0H54Q66 0 66 12V54Q66 66 54 66H12Q0 66 0 54V12Q0 0 12 0Z';
const face = `<defs><radialGradient id="f" cx=".62" cy=".28" r=".95"><stop offset="0" stop-color="#FFFFFF"/><stop offset=".45" stop-color="#F3E9F7"/><stop offset="1" stop-color="#D3BCE2"/></radialGradient></defs><path d="${cell}" fill="url(#f)"/><path d="M12 1H54Q65 1 65 12V54Q65 65 54 65H12Q1 65 1 54V12Q1 1 12 1Z" fill="none" stroke="#A684BE" stroke-width="2"/>`;

export function writeModes() {
  const sprites = Object.fromEntries(Object.entries(SIGNS).map(([name, sign]) => [name, svg([0, 0, 66, 66], face + sign)]));
  writeCollection('modes', sprites, {});
}

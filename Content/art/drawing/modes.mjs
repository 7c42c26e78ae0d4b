// Signs of the ways in which a place is searched: a cell in which "ABC" is written as that list would write it.
import { motif } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

const SIDE = 66, LARGEST = 112;
const [BERRY, SKY, LEAF, PLUM] = ['#E83D66', '#2184D0', '#35A243', '#6B3E86'];
const pen = (d, colour, width) => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

// Each letter is drawn around its middle.
const LETTERS = {
  A: ['M-6 8L0 -8L6 8M-3.8 3.5H3.8', BERRY],
  B: ['M-4.5 -8V8H1A4.3 4.3 0 0 0 1 -0.6H-4.5H0.3A3.7 3.7 0 0 0 0.3 -8Z', SKY],
  C: ['M5.5 -5.8A6.8 8 0 1 0 5.5 5.8', LEAF],
};
const letter = (name, x, y, angle = 0) => {
  const [d, colour] = LETTERS[name];
  return `<g transform="translate(${x} ${y}) rotate(${angle})"><g transform="translate(-0.5 1.2)" opacity="0.3">${pen(d, '#2A1536', 4.2)}</g>${pen(d, colour, 4)}</g>`;
};
const word = (letters, y) => [...letters].map((name, i) => letter(name, 15.5 + 17.5 * i, y)).join('');

const SIGNS = {
  TextMode: word('ABC', 24) + pen('M11 43H55M11 53H41', '#A684BE', 4),
  TextMixMode: letter('B', 16, 21, -20) + letter('C', 49, 20, 18) + letter('A', 33, 44, 14) + pen('M12 38Q11 49 19 52M15 54.5L19 52L17.5 47.5M49 52Q56 47 54 37M50.5 40L54 37L58 39.5', PLUM, 2.4),
  TextCrazyLetterMode: letter('A', 15.5, 22) + letter('C', 50.5, 22) + pen('M29 23H37', '#A684BE', 4) + letter('B', 36, 49, 32) + pen('M29 31V37M38 31V35', '#A684BE', 2),
  TextUpDown: `<g transform="rotate(180 33 25)">${word('ABC', 25)}</g>${pen('M18 44Q33 59 48 44M41.5 44H48V50.5', PLUM, 3.4)}`,
  TextRightLeft: word('CBA', 25) + pen('M53 49H13M20 43L13 49L20 55', PLUM, 3.4),
  TextOneWord: motif('1f3f7-fe0f', 5, 5, 56, 56) + pen('M29 28L36 23V44', PLUM, 5),
  TimeRemaining: motif('23f1-fe0f', 7, 6, 52, 52),
};

const cell = 'M12 0H54Q66 0 66 12V54Q66 66 54 66H12Q0 66 0 54V12Q0 0 12 0Z';
const face = `<defs><radialGradient id="f" cx=".62" cy=".28" r=".95"><stop offset="0" stop-color="#FFFFFF"/><stop offset=".45" stop-color="#F3E9F7"/><stop offset="1" stop-color="#D3BCE2"/></radialGradient></defs><path d="${cell}" fill="url(#f)"/><path d="M12 1H54Q65 1 65 12V54Q65 65 54 65H12Q1 65 1 54V12Q1 1 12 1Z" fill="none" stroke="#A684BE" stroke-width="2"/>`;

export function writeModes() {
  const sprites = Object.fromEntries(Object.entries(SIGNS).map(([name, sign]) => [name, svg([0, 0, SIDE, SIDE], face + sign, LARGEST / SIDE)]));
  writeCollection('modes', sprites, {});
}

// Signs of the ways in which a place is searched: a cell in which "ABC" is written as that list would write it.
import { motif } from './paint.mjs';
import { svg, writeCollection } from './sprites.mjs';

/**
 * Signs are drawn in units of a cell 66 wide. The paths of the cell below and the mirrored signs
 * have 66 written into them, so SIDE cannot change alone.
 */
const SIDE = 66, LARGEST = 112;
const [BERRY, SKY, LEAF, PLUM] = ['#E83D66', '#2184D0', '#35A243', '#6B3E86'];
const pen = (d, colour, width) => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

// Each letter is drawn around its middle.
const LETTERS = {
  A: ['M-6 8L0 -8L6 8M-3.8 3.5H3.8', BERRY],
  B: ['M-4.5 -8V8H1A4.3 4.3 0 0 0 1 -0.6H-4.5H0.3A3.7 3.7 0 0 0 0.3 -8Z', SKY],
  C: ['M5.5 -5.8A6.8 8 0 1 0 5.5 5.8', LEAF],
};
/**
 * The outer group moves and turns the letter around its own middle. The dark copy goes in first, a
 * little wider and shifted by -0.5 and 1.2, so that it shows as a shadow; it lies inside the
 * turned group, so the shadow turns with the letter.
 */
const letter = (name, x, y, angle = 0) => {
  const [d, colour] = LETTERS[name];
  return `<g transform="translate(${x} ${y}) rotate(${angle})"><g transform="translate(-0.5 1.2)" opacity="0.3">${pen(d, '#2A1536', 4.2)}</g>${pen(d, colour, 4)}</g>`;
};
// A thing as its silhouette, and one that is hardly there
const SHAPE = [0, 0, 0, 0, 0.42, 0, 0, 0, 0, 0.243, 0, 0, 0, 0, 0.525];
const faint = (thing) => `<g opacity="0.35">${thing}</g>`;
/**
 * The weights in SHAPE are all zero, so only its constants remain: 0.42, 0.243 and 0.525 of 255
 * give 107, 62 and 134, which is PLUM. Whatever colours the picture had, its silhouette matches
 * the pen strokes around it.
 */
const shape = (code, x, y, size) => motif(code, x, y, size, size, { tint: SHAPE });
const [POT, SOCKS, BEAR, DUCK] = ['1fad6', '1f9e6', '1f9f8', '1f986'];
const arrows = pen('M26 12Q33 7 40 12M36.5 8.5L40 12L35.5 14M40 54Q33 59 26 54M29.5 57.5L26 54L30.5 52', PLUM, 2.6);
/**
 * Letters stand at 15.5, 33 and 50.5, so a word of three is centred in the cell. A fourth would
 * stand at 68, beyond its edge.
 */
const word = (letters, y) => [...letters].map((name, i) => letter(name, 15.5 + 17.5 * i, y)).join('');

/**
 * Each key becomes the name of a sprite, and each value is only what lies on top of the shared
 * face. Later parts of a sign cover earlier ones. Mirroring needs a shift as well as a negative
 * scale: translate(66 0) scale(-1 1) takes x to 66 - x, so a duck from 4 to 32 lands at 34 to 62.
 * None of the signs uses linear, radial, blur or clip, which is why takeDefinitions is not needed
 * here.
 */
const SIGNS = {
  TextMode: word('ABC', 24) + pen('M11 43H55M11 53H41', '#A684BE', 4),
  TextMixMode: letter('B', 16, 21, -20) + letter('C', 49, 20, 18) + letter('A', 33, 44, 14) + pen('M12 38Q11 49 19 52M15 54.5L19 52L17.5 47.5M49 52Q56 47 54 37M50.5 40L54 37L58 39.5', PLUM, 2.4),
  TextCrazyLetterMode: letter('A', 15.5, 22) + letter('C', 50.5, 22) + pen('M29 23H37', '#A684BE', 4) + letter('B', 36, 49, 32) + pen('M29 31V37M38 31V35', '#A684BE', 2),
  TextUpDown: `<g transform="rotate(180 33 25)">${word('ABC', 25)}</g>${pen('M18 44Q33 59 48 44M41.5 44H48V50.5', PLUM, 3.4)}`,
  TextRightLeft: word('CBA', 25) + pen('M53 49H13M20 43L13 49L20 55', PLUM, 3.4),
  TextOneWord: motif('1f3f7-fe0f', 5, 5, 56, 56) + pen('M29 28L36 23V44', PLUM, 5),
  PictureMode: shape(POT, 6, 8, 30) + shape(BEAR, 33, 8, 27) + shape('1f511', 19, 32, 28),
  PictureOneWord: shape(POT, 6, 6, 54) + `<circle cx="50" cy="50" r="12" fill="#FFFFFF"/>` + pen('M46.5 46L51 43V57', PLUM, 4),
  TextHOPairMode: motif(SOCKS, 6, 17, 30, 30) + motif(SOCKS, 31, 17, 30, 30) + pen('M20 12Q33 4 46 12M20 53Q33 61 46 53', LEAF, 3),
  PictureHOPairMode: shape(SOCKS, 6, 17, 30) + shape(SOCKS, 31, 17, 30) + pen('M20 12Q33 4 46 12M20 53Q33 61 46 53', PLUM, 3),
  HOMorphGame: motif(POT, 4, 17, 32, 32) + faint(motif(BEAR, 32, 18, 30, 30)) + arrows,
  HODiffGame: motif(DUCK, 6, 8, 22, 22) + motif(DUCK, 38, 8, 22, 22) + motif(POT, 5, 35, 24, 24) + pen('M33 9V57', '#E59A2B', 4) + pen('M44 41L56 53M56 41L44 53', BERRY, 4),
  HOMirrorGame: motif(DUCK, 4, 19, 28, 28) + `<g transform="translate(66 0) scale(-1 1)">${faint(motif(DUCK, 4, 19, 28, 28))}</g>` + pen('M33 10V56', SKY, 3),
  HOVerticalMirrorGame: `<g transform="translate(0 66) scale(1 -1)">${motif(DUCK, 9, 18, 40, 40)}</g>` + pen('M53 20Q62 33 53 46M53 39V46H60', PLUM, 3.4),
  HONightGame: `<path d="M12 4H54Q62 4 62 12V54Q62 62 54 62H12Q4 62 4 54V12Q4 4 12 4Z" fill="#20205E"/><circle cx="27" cy="40" r="17" fill="#FFD98A"/>` + motif(POT, 15, 28, 25, 25) + motif('1f319', 39, 7, 19, 19),
  HOWanderingFogGame: motif(POT, 10, 6, 46, 46) + pen('M8 36H44M18 45H58M8 54H38', '#F7F3FC', 9) + pen('M8 36H44M18 45H58M8 54H38', '#CFC2E0', 5.5),
  RedReward: pen('M11 17H45M11 29H38', '#A684BE', 5) + pen('M11 41H30M11 53H26', BERRY, 5) + motif('1f95c', 32, 28, 31, 31),
  // The games of the fair have signs, too.
  ...Object.fromEntries(Object.entries({ Mahjong: '1f004', Words: '1f4dd', Pairs: '1f9e6', Bingo: '1f3b2', Puzzle: '1f9e9', Flow: '26f2', Flasks: '1f9ea', MemoryCards: '1f0cf' }).map(([game, code]) => [game, motif(code, 8, 7, 50, 50)])),
  TimeRemaining: motif('23f1-fe0f', 7, 6, 52, 52),
};

const cell = 'M12 0H54Q66 0 66 12V54Q66 66 54 66H12Q0 66 0 54V12Q0 0 12 0Z';
/**
 * The outline is drawn one unit inside the cell with a stroke of 2, so it covers 0 to 2 and is not
 * cut off by the edge of the view. The gradient's id is written by hand and belongs to this face;
 * a sign must not use the same one.
 */
const face = `<defs><radialGradient id="f" cx=".62" cy=".28" r=".95"><stop offset="0" stop-color="#FFFFFF"/><stop offset=".45" stop-color="#F3E9F7"/><stop offset="1" stop-color="#D3BCE2"/></radialGradient></defs><path d="${cell}" fill="url(#f)"/><path d="M12 1H54Q65 1 65 12V54Q65 65 54 65H12Q1 65 1 54V12Q1 1 12 1Z" fill="none" stroke="#A684BE" stroke-width="2"/>`;

export function writeModes() {
  // The face comes before the sign because later elements of an SVG cover earlier ones. The last
  // argument is the ratio of the largest size to the drawn one, 112 / 66 or about 1.7.
  const sprites = Object.fromEntries(Object.entries(SIGNS).map(([name, sign]) => [name, svg([0, 0, SIDE, SIDE], face + sign, LARGEST / SIDE)]));
  writeCollection('modes', sprites, {});
}

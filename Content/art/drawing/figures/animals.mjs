// Faces for players whose own is not known: animals, so that nobody takes them for somebody. Each fills a square of 128 around 0,0.
import { GOLD, ball, both, box, dab, dot, fill, form, glow, ink, light, line, linear, mix, oval, shade, sided } from './paint.mjs';

const CREAMY = '#FFF0DC';
/**
 * Five discs, each over the last: outline, white, iris, pupil, light. For r = 10 their radii are
 * 11.6, 10, 7.4, 4.2 and 2.6. Iris and pupil sit 1 to the right of the middle.
 */
const eye = (x, y, r, iris = '#5A3A2A') => dot(x, y, r + 1.6, ink(iris)) + dot(x, y, r, '#FFFFFF') + dot(x + 1, y + 0.5, r * 0.74, iris) + dot(x + 1, y + 0.5, r * 0.42, '#2A1536') + dot(x + r * 0.42, y - r * 0.4, r * 0.26, '#FFFFFF');
/**
 * The side only places the eye and doesn't mirror it, so both eyes look the same way and catch the
 * light on the same side.
 */
const eyes = (y, apart, r, iris) => both((side) => eye(side * apart, y, r, iris));
/**
 * Two scoops that meet in the middle: with w = 8 the line dips 4 below y on either side and comes
 * back to y at 0.
 */
const smile = (y, w) => line([[-w, y], [-w / 2, y + w * 0.5], [0, y], [w / 2, y + w * 0.5], [w, y]], '#5A2A40', 2.4);
/**
 * Nose and mouth follow from the muzzle's size. For 20, 20, 14 the nose lies at 14.1 and the smile
 * at 21.7, 8 wide to each side.
 */
const snout = (y, w, h, nose = '#4A2A3A') => form(oval(0, y, w, h), CREAMY, { depth: 4, outline: 0 }) + form(oval(0, y - h * 0.42, w * 0.3, h * 0.26), nose) + smile(y + h * 0.12, w * 0.4);
/**
 * The inner ear is the outer one's list of points, shrunk and shifted in the text itself: 34,-66
 * becomes 32,-58, and the exclamation marks stay. Points must be whole numbers with a bare comma
 * between them, as the pattern would take only the last digits of a fraction.
 */
const ears = (list, colour, inner) => both((side) => form(sided(side, list), colour)) + both((side) => fill(sided(side, list.replace(/(-?\d+),(-?\d+)/g, (_, x, y) => `${Math.round(x * 0.86 + 3)},${Math.round(y * 0.8 - 5)}`)), inner, 0.9));
/**
 * Shoulders that run out to 70, beyond the square's edge at 64, so no lower end shows. They come
 * first in a face, because the head has to cover their top.
 */
const bib = (colour) => form('-70,70! -54,48 -20,38 20,38 54,48 70,70!', colour);

/**
 * Letter, ground colour and a function for the drawing; the letter ends up in the sprite's name,
 * as in avatarA. The mane of D is a star of 36 points that take turns between an outer reach of 62
 * and an inner one of 46.
 */
const FACES = {
  A: ['#7AC0E8', () => bib('#A8683A') + form('-46,-16 -50,-44 -44,-56! -24,-42 0,-46 24,-42 44,-56! 50,-44 46,-16 42,24 0,42 -42,24', '#B8763E') + both((side) => form(oval(side * 19, -8, 22, 24), CREAMY, { depth: 5 })) + eyes(-8, 18, 13, '#F0A020') + form('-7,2! 7,2! 0,20!', GOLD)],
  B: ['#8CD07A', () => bib('#F08A3C') + ears('16,-34 34,-66! 50,-22', '#F08A3C', '#5A2A3A') + form('0,-44 40,-36 54,2! 40,18 0,44! -40,18 -54,2! -40,-36', '#F08A3C') + both((side) => form(sided(side, '2,14! 24,6 50,6! 36,22 0,42!'), CREAMY, { depth: 4, outline: 0 })) + eyes(-6, 20, 9, '#5A8A30') + form(oval(0, 24, 8, 6), '#3A2038') + smile(32, 8)],
  C: ['#F2A0B8', () => bib('#6A6088') + ears('12,-32 36,-60! 48,-14', '#6A6088', '#F0A0B0') + form(oval(0, 0, 49, 42), '#7A7098', { inside: line('0,-44 0,-26', '#4A4068', 7) + line('-14,-42 -11,-28', '#4A4068', 6) + line('14,-42 11,-28', '#4A4068', 6) }) + eyes(-4, 21, 12, '#58B84A') + snout(20, 20, 14, '#E87890') + both((side) => line(sided(side, '22,18 40,14 56,16'), '#FFFFFF', 1.6, 0.8) + line(sided(side, '22,23 40,24 55,29'), '#FFFFFF', 1.6, 0.8))],
  D: ['#F6C860', () => form(Array.from({ length: 36 }, (_, i) => [Math.cos((i * Math.PI) / 18) * (i % 2 ? 46 : 62), Math.sin((i * Math.PI) / 18) * (i % 2 ? 44 : 59), true]), '#8A5A48') + form(oval(0, 12, 38, 36), '#F2CCA0') + both((side) => form(oval(side * 32, -14, 9, 9), '#D89A70')) + eyes(4, 15, 8) + form(oval(0, 20, 8, 6.5), '#3A2038') + smile(29, 9) + both((side) => dot(side * 24, 20, 7, '#F08A80', 0.5))],
  E: ['#B49CE8', () => bib('#58A84A') + both((side) => form(oval(side * 25, -32, 19, 19), '#6CBC54')) + form('0,-28 42,-22 56,8 40,34 0,42 -40,34 -56,8 -42,-22', '#6CBC54') + eyes(-32, 25, 13, '#D88A20') + line('-38,12 -18,24 0,26 18,24 38,12', ink('#58A84A'), 3) + both((side) => dot(side * 5, 2, 1.8, ink('#58A84A')) + dot(side * 40, 16, 8, '#F0A080', 0.5))],
  F: ['#F08C5A', () => bib('#7A4A34') + both((side) => form(oval(side * 38, -36, 17, 17), '#8E5A3E') + form(oval(side * 38, -35, 9, 9), '#D89A78', { outline: 0 })) + form(oval(0, 0, 50, 44), '#8E5A3E') + eyes(-8, 20, 8) + snout(18, 25, 19)],
};

const behind = (ground) => fill(box(-64, -64, 128, 128, 0), linear(30, -64, -30, 64, [[0, light(ground)], [0.55, ground], [1, shade(ground, 0.6)]])) + glow(14, -14, 58, 58, mix(ground, '#FFFFFF', 0.7), 0.7);
// `ground` lies behind the player's own face, `flash` lights up a photo
export const animals = { flash: fill(box(-64, -64, 128, 128, 0), '#FFFFFF'), ground: behind('#5AB0E8'), ...Object.fromEntries(Object.entries(FACES).map(([letter, [ground, draw]]) => [`avatar${letter}`, behind(ground) + draw()])) };

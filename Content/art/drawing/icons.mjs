// Tools that a round does not allow, and effects that have worn off: their pictures without colour. The others are listed in ../icons/pictures.txt.
import fs from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { motif } from './paint.mjs';
import { svg } from './sprites.mjs';

const FOLDER = path.join(path.dirname(fileURLToPath(import.meta.url)), '../icons');
const FADING = { 'light-bulbDisable': '1f4a1', magnetDisable: '1f9f2', hammerDisable: '1f528', flareDisable: '1f9e8', exp_Original_disable: '2b50', TrippleCoin_disable: '1fa99', Energy_Medium_disable: '26a1' };
const FADED = [0.42, 0.4, 0.04, 0, 0.12, 0.12, 0.69, 0.04, 0, 0.12, 0.12, 0.4, 0.34, 0, 0.12];

export function writeIcons() {
  for (const [name, code] of Object.entries(FADING)) fs.writeFileSync(path.join(FOLDER, `${name}.svg`), `${svg([0, 0, 128, 128], motif(code, 0, 0, 128, 128, { tint: FADED }))}\n`);
}

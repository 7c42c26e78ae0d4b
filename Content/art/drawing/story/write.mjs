// node write.mjs FOLDER    draws what the story makes people lose and no picture of the package shows, and the chests of a season as they stand in the window.
import fs from 'node:fs';
import path from 'node:path';
import { svg } from '../games/kit.mjs';
import { lost } from './lost.mjs';

const folder = path.join(process.argv[2], 'lost');
fs.mkdirSync(folder, { recursive: true });
for (const [name, body] of Object.entries(lost)) fs.writeFileSync(path.join(folder, `${name}.svg`), svg([-64, -64, 128, 128], body));

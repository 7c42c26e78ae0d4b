// Draws all collections anew, or those named:  node draw.mjs [interface] [street] …
import { writeEmblems } from './emblems.mjs';
import { writeFigure } from './figure.mjs';
import { writeIcons } from './icons.mjs';
import { writeInterface } from './interface.mjs';
import { writeLocations } from './locations.mjs';
import { writeModes } from './modes.mjs';
import { writeSearch } from './search.mjs';
import { writeStickers } from './stickers.mjs';
import { writeStreet } from './street.mjs';
import { writeTown } from './town.mjs';
import { writeTrolley } from './trolley.mjs';
import { writeWindow } from './window.mjs';
import { writeWorkshop } from './workshop.mjs';

/**
 * The keys are the names to give on the command line. With none given, all are drawn in this
 * order.
 */
const collections = {
  emblems: writeEmblems, figure: writeFigure, icons: writeIcons, modes: writeModes, interface: writeInterface, locations: writeLocations, search: writeSearch,
  stickers: writeStickers, street: writeStreet, town: writeTown, trolley: writeTrolley, window: writeWindow, workshop: writeWorkshop,
};
const wanted = process.argv.slice(2);
// The names are looked up one by one as their turn comes, so an unknown one throws only after
// those before it have been called. A name given twice is drawn twice.
for (const name of wanted.length ? wanted : Object.keys(collections)) collections[name]();

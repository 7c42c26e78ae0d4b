// Draws all collections anew, or those named:  node draw.mjs [interface] [town] [rooms]
import { writeInterface } from './interface.mjs';
import { writeRooms } from './rooms.mjs';
import { writeTown } from './town.mjs';

const collections = { interface: writeInterface, town: writeTown, rooms: writeRooms };
const wanted = process.argv.slice(2);
for (const name of wanted.length ? wanted : Object.keys(collections)) collections[name]();

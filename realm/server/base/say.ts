import { Commands } from '../../../src/net/Commands';
import type { Client } from './Client';

/** Numbers of notices: the pack is full, and whatever else the realm says. */
const [FULL, ANY] = [4, 5];

/** Tells a player something in the middle of the screen. */
export const say = (client: Client, text: string, notice = ANY): void =>
  client.send(Commands.C1409, (bytes) =>
    bytes.writeInt32(notice).writeUTFString(text).writeUTFString('').writeUTFString(''),
  );

export const sayBagFull = (client: Client): void => say(client, '', FULL);

import { Commands } from '../../../src/net/Commands';
import type { Client } from './Client';

/** Notice without a text of its own: the client says that the bag is full. */
const BAG_FULL = 4;
/** Notice with the text that is sent. */
const TEXT = 5;

/** Shows a player a notice in the middle of the screen. */
export const say = (client: Client, text: string, notice = TEXT): void =>
  client.send(Commands.C1409, (bytes) =>
    bytes.writeInt32(notice).writeUTFString(text).writeUTFString('').writeUTFString(''),
  );

export const sayBagFull = (client: Client): void => say(client, '', BAG_FULL);

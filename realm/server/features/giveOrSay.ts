import { Commands } from '../../../src/net/Commands';
import type { Amount } from '../../content/tables/rows';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';

/** Number of the notice that the pack is full. */
const FULL = 4;

export const sayFull = (client: Client): void =>
  client.send(Commands.C1409, (bytes) =>
    bytes.writeInt32(FULL).writeUTFString('').writeUTFString('').writeUTFString(''),
  );

/** Gives what was claimed, or says that the pack has no room for it: then it can be claimed later. */
export function giveOrSay(client: Client, things: readonly Amount[]): boolean {
  const isGiven = giveAll(client, things);
  if (!isGiven) sayFull(client);
  return isGiven;
}

import { Commands } from '../../../src/net/Commands';
import type { Client } from './Client';

/** Opens a window of the client. `tab` and `part` are given to the window: most count their tabs from 1. */
export function openWindow(client: Client, window: number, tab = 0, part = 0): void {
  client.send(Commands.C1989, (bytes) =>
    bytes.writeUint8(0).writeUint16(window).writeUint8(tab).writeUint8(part).writeUint8(0),
  );
}

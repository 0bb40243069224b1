import { Logger, LogLevel } from '../../../src/core/Logger';
import { FrameWriter } from '../../../src/net/Codec';
import { CSSocket } from '../../../src/net/CSSocket';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { pause } from '../controls';

/**
 * Sends 5,000 broken messages to the client, for all commands that it handles. Returns how many of them threw an error out
 * of the socket, and whether the client is still connected.
 */
export async function receiveNonsense() {
  const level = Logger.Level;
  // Even errors aren't logged.
  Logger.Level = LogLevel.Error + 1;
  const socket = CSSocket.ins();
  // Messages of the login are left out: they would lead out of the game.
  // biome-ignore lint/complexity/useLiteralKeys: the member is private
  const commands = [...CSSocket['eventDic'].keys()].filter((command) => command > 1307);
  const writer = new FrameWriter();
  let seed = 7;
  const random = (below: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % below;
  };
  let thrown = 0;
  for (let round = 0; round < 5000; round++) {
    const payload = new GameByteArray();
    // Small numbers are more likely, because they are valid for more fields.
    for (let left = random(60); left > 0; left--) payload.writeUint8(random(3) ? random(3) : random(256));
    const frame = writer.write(commands[random(commands.length)], payload)?.slice() ?? new Uint8Array();
    const cut = random(frame.length + 1);
    try {
      // biome-ignore lint/complexity/useLiteralKeys: the member is private
      for (const part of [frame.slice(0, cut), frame.slice(cut)]) socket['onReceiveData'](part.buffer);
    } catch {
      thrown++;
    }
    if (round % 100 === 0) await pause(0);
  }
  Logger.Level = level;
  return { thrown, connected: socket.connected };
}

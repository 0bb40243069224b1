import { expect, it } from 'vitest';
import { drive, enterGame, run, serveClient } from './client';

const openPage = serveClient();

/**
 * Sends 5,000 broken messages to the client, for all commands that it handles. Returns how many of them threw an error out
 * of the socket, and whether the client is still connected.
 */
const RECEIVE_NONSENSE = `(async () => {
  const { CSSocket, FrameWriter, GameByteArray, Logger } = client;
  const level = Logger.Level;
  Logger.Level = 9;
  const socket = CSSocket.ins();
  // Messages of the login are left out: they would lead out of the game.
  const commands = [...CSSocket.eventDic.keys()].filter((command) => command > 1307);
  const writer = new FrameWriter();
  let seed = 7;
  const random = (below) => (seed = (seed * 48271) % 2147483647) % below;
  let thrown = 0;
  for (let round = 0; round < 5000; round++) {
    const payload = new GameByteArray();
    // Small numbers are more likely, because they are valid for more fields.
    for (let left = random(60); left > 0; left--) payload.writeUint8(random(3) ? random(3) : random(256));
    const frame = writer.write(commands[random(commands.length)], payload).slice();
    const cut = random(frame.length + 1);
    try {
      for (const part of [frame.slice(0, cut), frame.slice(cut)]) socket.onReceiveData(part.buffer);
    } catch {
      thrown++;
    }
    if (round % 100 === 0) await new Promise((resolve) => setTimeout(resolve));
  }
  Logger.Level = level;
  return { thrown, connected: socket.connected };
})()`;

it('goes on after five thousand broken messages', async () => {
  const { page } = await enterGame(openPage, 'listener');
  const readGold = () => run(page, 'return RoleModel.ins().info.gold;');
  const goldBefore = Number(await readGold());
  expect(await page.evaluate(RECEIVE_NONSENSE)).toEqual({ thrown: 0, connected: true });
  await drive(page, "command('add_gold_77')");
  await expect.poll(readGold, { timeout: 10_000 }).toBe(goldBefore + 77);
}, 120_000);

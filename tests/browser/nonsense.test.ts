import { expect, it } from 'vitest';
import { drive, run, serveClient } from './client';

const newPage = serveClient();

/** Feeds every command that the client hears with broken replies; counts what leaves the socket's handler. */
const feed = `(async () => {
  const { CSSocket, FrameWriter, GameByteArray, Logger } = client;
  const level = Logger.Level;
  Logger.Level = 9;
  const socket = CSSocket.ins();
  // Those of the login lead elsewhere, as they should.
  const commands = [...CSSocket.eventDic.keys()].filter((command) => command > 1307);
  const writer = new FrameWriter();
  let seed = 7;
  const random = (below) => (seed = (seed * 48271) % 2147483647) % below;
  let thrown = 0;
  for (let round = 0; round < 5000; round++) {
    const payload = new GameByteArray();
    for (let left = random(60); left > 0; left--) payload.writeUint8(random(3) ? random(3) : random(256));
    const frame = writer.write(commands[random(commands.length)], payload).slice();
    const cut = random(frame.length + 1);
    try {
      for (const part of [frame.slice(0, cut), frame.slice(cut)]) socket.onReceiveData(part.buffer);
    } catch {
      thrown++;
    }
    if (round % 100 === 0) await new Promise((done) => setTimeout(done));
  }
  Logger.Level = level;
  return { thrown, connected: socket.connected };
})()`;

it('plays on after five thousand broken replies', async () => {
  const page = await newPage();
  const gold = () => run(page, 'return RoleModel.ins().info.gold;');
  await page.goto('/');
  await drive(page, `enterGame('listener${Date.now()}')`);
  const before = await gold();
  expect(await page.evaluate(feed)).toEqual({ thrown: 0, connected: true });
  await drive(page, "command('add_gold_77')");
  await expect.poll(gold, { timeout: 10_000 }).toBe(Number(before) + 77);
}, 120_000);

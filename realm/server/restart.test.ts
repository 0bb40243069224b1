/*
 * Checks what a server keeps across a restart and how its clock counts days. A second realm
 * started on the same file plays the part of the restarted server. The tests that write files use
 * a temporary folder each, and those that depend on time replace the timers with fake ones.
 * startClock sets the state that serverAge and today read, so the order of these calls matters.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished, vi } from 'vitest';
import { give, take } from './base/bag';
import { Client } from './base/Client';
import { moveClockForward, serverAge, startClock, today } from './base/clock';
import type { Role } from './base/records';
import { post } from './features/letters';
import { Realm } from './Realm';

/**
 * In seconds, like the opening time of the clock. The time it runs ahead is in milliseconds, hence
 * the factor 1000 wherever both meet.
 */
const DAY = 86_400;

/** A server to which a test can connect clients without a network. */
class TestRealm extends Realm {
  join = (client: Client) => this.clients.add(client);
  leave = (client: Client) => this.disconnect(client);
}

/** Starts a server with a saved file. */
function startWith(file: string): TestRealm {
  const realm = new TestRealm({ file });
  onTestFinished(() => realm.world.stop());
  return realm;
}

it('loads what was saved, also from a file of an older version', () => {
  const folder = mkdtempSync(join(tmpdir(), 'realm-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'roles.json');
  // The oldest files contain only the list of roles.
  writeFileSync(file, JSON.stringify([{ id: 1007, account: 'wu', name: '青云侠', level: 40, ingot: 90 }]));
  const first = startWith(file);
  const [{ id: lot }] = first.realmData.auctions ?? [];
  // If the entry were missing, the values would go into a throwaway object and the checks after
  // the restart would fail.
  Object.assign(first.realmData.auctions?.[0] ?? {}, { bidder: 1007, bidding: 25 });
  Object.assign(first.realmData.city ?? {}, { holder: { id: 11, name: '青云门' } });
  Object.assign(first.realmData.firstDrops ?? {}, { endsAt: 90 });
  // One more than 1007, the highest id in the loaded file.
  expect(first.roles.create('wu', '后来人', 1, 1).id).toBe(1008);
  first.roles.save();

  const saved = JSON.parse(readFileSync(file, 'utf8'));
  // 19.5 days since the opening and 3 days ahead make 22.5, for which serverAge gives 23.
  saved.annals.clock = { opened: Date.now() / 1000 - 19.5 * DAY, ahead: 3 * DAY * 1000 };
  writeFileSync(file, JSON.stringify(saved));
  // The server was stopped while it wrote a new file.
  writeFileSync(`${file}.new`, '{"annals":{"clo');
  // The unfinished file beside the saved one isn't valid JSON, so the start succeeds only if it is
  // passed over.
  const { roles, realmData } = startWith(file);
  // The first role had no letters in the old file, so loading must have added them.
  expect(roles.all).toMatchObject([
    { name: '青云侠', level: 40, ingot: 90, letters: {} },
    { name: '后来人' },
  ]);
  expect(realmData.auctions?.find(({ id }) => id === lot)).toMatchObject({ bidder: 1007, bidding: 25 });
  expect([realmData.city?.holder.name, realmData.firstDrops?.endsAt, serverAge()]).toEqual([
    '青云门',
    90,
    23,
  ]);
});

it('never uses the id of an item or letter again, not even after a restart', () => {
  const folder = mkdtempSync(join(tmpdir(), 'realm-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'roles.json');
  const numbers: number[] = [];
  for (const run of [1, 2]) {
    const realm = startWith(file);
    const role = realm.roles.of('wu')[0] ?? realm.roles.create('wu', '青云侠', 1, 1);
    const client = new Client({ on: () => {} } as never, '', new Map());
    vi.spyOn(client, 'send').mockReturnValue();
    client.role = role;
    // Counts the starting items in the first run only. The second run loads the same ones, which
    // would look like repeated ids.
    numbers.push(...role.items.map(({ id }) => id).filter(() => run === 1));
    // In the first round the item and the letter are removed at once, so the second round shows
    // whether their ids are given out again.
    for (const lost of [true, false]) {
      give(client, 20_001, 1);
      post(realm, role, { from: '', title: '', body: '' });
      const thing = role.items.at(-1);
      numbers.push(thing?.id ?? 0, role.letters.at(-1)?.id ?? 0);
      if (thing && lost) take(client, thing, 1);
      if (lost) role.letters.pop();
    }
    // The newest item and letter go before the save. The file then has no trace of them in the
    // role, so the second run can avoid their ids only if the last number used was saved too.
    role.items.pop();
    role.letters.pop();
    realm.roles.save();
  }
  // A missing item or letter counts as 0, and a repeated 0 makes the set smaller as well.
  expect(new Set(numbers).size).toBe(numbers.length);
});

it('keeps the last good file when saving fails', () => {
  const folder = mkdtempSync(join(tmpdir(), 'realm-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'roles.json');
  const { roles } = startWith(file);
  const role = roles.create('wu', '青云侠', 1, 1);
  roles.save();
  // JSON.stringify throws on a bigint, which makes the save fail after the name has changed in
  // memory.
  Object.assign(role, { name: '后来人', exp: 1n });
  expect(() => roles.save()).toThrow();
  expect(JSON.parse(readFileSync(file, 'utf8')).roles).toMatchObject([{ name: '青云侠' }]);
});

it('saves what players have done, but never over the newer file of another server', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const folder = mkdtempSync(join(tmpdir(), 'realm-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'roles.json');
  const idle = startWith(file);
  const used = startWith(file);
  const client = new Client({ on() {}, close() {} } as never, '', new Map());
  used.join(client);
  used.roles.create('wu', '青云侠', 1, 1);
  used.leave(client);
  const namesInFile = () => JSON.parse(readFileSync(file, 'utf8')).roles.map(({ name }: Role) => name);
  // Nobody calls save here: the file has to be written by a timer within 61 seconds after the
  // player has left.
  vi.advanceTimersByTime(61_000);
  expect(namesInFile()).toEqual(['青云侠']);
  used.stop();
  // The idle server loaded the file before the role existed. Neither its timer nor its stop may
  // write that older state.
  vi.advanceTimersByTime(61_000);
  idle.stop();
  expect(namesInFile()).toEqual(['青云侠']);
});

it('never reaches an impossible date, and reads a file that has one', () => {
  vi.useFakeTimers({ now: new Date('2026-05-02T12:00:00+08:00') });
  onTestFinished(() => void vi.useRealTimers());
  startClock({ opened: 0, ahead: 99_999_999_999 * DAY * 1000 });
  // The stored lead is beyond any valid date, so it is dropped and the real day remains.
  expect(today()).toBe('2026-05-02');
  moveClockForward(4_000_000_000 * DAY * 1000);
  // This is 3650 days after the starting day, so a huge move is cut down to that.
  expect(today()).toBe('2036-04-29');
});

it('counts days from midnight to midnight, whenever the server was started', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  startClock({ opened: Date.parse('2026-05-01T00:00:00+08:00') / 1000, ahead: 0 });
  const dayAt = (time: string) => {
    // The fixed offset makes the result independent of the time zone of the machine.
    vi.setSystemTime(`2026-05-${time}+08:00`);
    return [serverAge(), today()];
  };
  // The exact moment of midnight still belongs to the day before, and the new day begins one
  // second later.
  expect(['01T20:15:00', '02T00:00:00', '02T00:00:01', '02T23:59:59', '03T00:00:01'].map(dayAt)).toEqual([
    [1, '2026-05-01'],
    [1, '2026-05-01'],
    [2, '2026-05-02'],
    [2, '2026-05-02'],
    [3, '2026-05-03'],
  ]);
});

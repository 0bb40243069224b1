/*
 * Checks how letters arrive over time, how a long list is shortened, and when a login shows the
 * envelope. Timers and presence are replaced by hand-run callbacks and a mocked `clientOf`, so no
 * real time passes.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { letters, post } from './letters';

it('sends each of the later letters once, also to a player who comes back', () => {
  const { game, client, role, ask } = makePlayer([letters], [], 0);
  const first = role.letters.length;
  const waiting: (() => void)[] = [];
  vi.spyOn(game.world, 'after').mockImplementation((_delay, run) => waiting.push(run));
  const isOnline = vi.spyOn(game, 'clientOf');
  for (const letterCount of [2, 5]) {
    isOnline.mockReturnValue(client);
    ask(Commands.C2067);
    for (let i = 0; i < letterCount; i++) waiting.pop()?.();
    // The pending callback must see the player gone. It then forgets him, and the next visit can
    // begin the mail again.
    isOnline.mockReturnValue(undefined);
    waiting.pop()?.();
  }
  const titles = role.letters.slice(first).map(({ title }) => title);
  expect(titles).toEqual(['您有一件寄存的包裹', '后会有期', '辛苦费']);
});

it('deletes the oldest letters when the list gets too long, but none with waiting attachments', () => {
  const { game, role, ask } = makePlayer([letters], [], 0);
  const send = (count: number, gold: number) => {
    for (let i = 0; i < count; i++) post(game, role, { from: '老村长', title: '辛苦费', body: '', gold });
  };
  // The reply begins with the same 16-bit count twice, so 200 letters read as 13,107,400, and the
  // remainder is 200.
  const listed = () => (ask(Commands.C2063) ?? 0) % 65_536;
  const gifts = () => role.letters.filter(({ gold }) => gold === 7).length;
  send(50, 7);
  send(250, 0);
  expect([gifts(), role.letters.length, listed()]).toEqual([50, 200, 200]);
  send(300, 7);
  // Waiting gifts may push the stored letters past 200, but the list that is sent stays at 200.
  expect([gifts(), listed()]).toEqual([350, 200]);
});

it('shows the envelope after a login only if letters wait', () => {
  const { game, client, role, count } = makePlayer([letters], [], 0);
  game.world.events.emit('login', client);
  for (const letter of role.letters) Object.assign(letter, { read: true, flag: 1 });
  game.world.events.emit('login', client);
  expect(count(Commands.C2066)).toBe(1);
});

/*
 * Plays one long fight between two players on fake timers and checks the colours of both names
 * after each step. The steps share the same two roles, so the guilt left by one blow is the
 * starting point of the next. The order therefore matters: war map, peaceful map, counterblow,
 * expiry, kill.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { FOREST } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { PkMode } from '../base/pkModes';
import { looksOf } from '../base/roles';
import { casts } from './casts';
import { crimes } from './crimes';

const BLOW = 101;
const WHITE = 0;
const GREY = 2;
const RED = 3;
const WAR = 13;

it('colours the name of a player who attacks or kills an innocent one, for some minutes and not in a war', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { role, client, ask, meet } = makePlayer([casts, crimes], [], 0);
  const at = { sceneid: FOREST, ...arrivals[FOREST] };
  const victim = meet({ id: 2, name: '乙', ...at });
  client.setPkMode(PkMode.All);
  victim.client.setPkMode(PkMode.Guilty);
  const colors = () => [role, victim.role].map((one) => looksOf(one).color);
  const strike = (by: typeof ask, target: number) => {
    by(Commands.C1605, BLOW, 0, target, at.x | (at.y << 16));
    // Three seconds also cover the 2000 ms round in which expired colours are taken back.
    vi.advanceTimersByTime(3000);
  };
  const hit = (sceneid: number, hp: number) => {
    Object.assign(role, { ...at, sceneid, hp: 1000 });
    Object.assign(victim.role, { ...at, sceneid, hp });
    strike(ask, victim.role.id);
  };
  hit(WAR, 100_000);
  expect(colors()).toEqual([WHITE, WHITE]);
  hit(FOREST, 100_000);
  expect(colors()).toEqual([GREY, WHITE]);
  // The victim strikes back: his attack mode lets him attack the guilty, and he stays innocent.
  strike(victim.ask, role.id);
  expect([role.hp < 1000, colors()]).toEqual([true, [GREY, WHITE]]);
  // Grey lasts 180 seconds, so 200 are enough for it to run out.
  vi.advanceTimersByTime(200_000);
  expect(colors()).toEqual([WHITE, WHITE]);
  // With 1 hp left the damage reaches the victim's hp, which makes it a kill: red instead of grey.
  hit(FOREST, 1);
  expect(colors()).toEqual([RED, WHITE]);
});

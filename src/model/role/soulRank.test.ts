/*
 * Feeds server answers about soul pages and ranks to `SoulRankService` and checks the reactions in
 * their exact order. Hooks, bus events and outgoing requests write to the same `log`, so a case
 * can show, for example, that a request follows an event. Nothing goes to the server, because
 * `sendData` is replaced until the last test has run.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { Commands } from '../../net/Commands';
import { CSSocket } from '../../net/CSSocket';
import { GameByteArray } from '../../net/GameByteArray';
import { RankLevelManager } from './RankLevelManager';
import { roleHooks } from './roleHooks';
import { SoulRankService } from './SoulRankService';

const log: unknown[] = [];
const rank = RankLevelManager.ins();
/**
 * `push` returns the new length, so `> 0` makes the replacement return true.
 */
const send = vi
  .spyOn(CSSocket.ins(), 'sendData')
  .mockImplementation((command) => log.push(`sent ${command}`) > 0);
afterAll(() => send.mockRestore());

roleHooks.soulPage.add((page) => log.push(`page ${page}`));
const bus = Observer.ins();
bus.register(GameEvent.UP_SOUL_EQUIP, log, (page) => log.push(`changed ${page}`));
bus.register(operationEvents.THE_RED_UPDATE, log, () => log.push('red'));
bus.register(MyselfEvent.RANK_UPGRADE, log, () => log.push('upgraded'));
// `isTop` is read while the event runs, so the level must be stored before the event is sent.
bus.register(MyselfEvent.RANK_LEVEL, log, (level) => log.push(`level ${level}, top ${rank.isTop}`));

beforeEach(() => {
  log.length = 0;
});

// The numbers are the payload. In a list of pages, the first one is the count: 2, then pages 8 and
// 9.
test.each<[string, Commands, number[], unknown[]]>([
  ['an empty list of pages', Commands.C2621, [0], ['changed -1', 'red']],
  ['a list of pages', Commands.C2621, [2, 8, 9], ['page 8', 'page 9', 'changed -1', 'red']],
  ['a newly fused page', Commands.C2622, [8], ['changed 8', 'sent 2621']],
  ['a raised rank', Commands.C2684, [0], ['upgraded']],
  ['a refused rank', Commands.C2684, [1], []],
  ['the highest rank', Commands.C2685, [50], ['level 50, top true']],
  ['a missing rank', Commands.C2685, [-1], []],
  ['an answer that needs no reaction', Commands.C2205, [], []],
])('handles %s', (_name, command, numbers, expected) => {
  const payload = new GameByteArray();
  for (const number of numbers) payload.writeInt32(number);
  // Writing has moved the position to the end, but reading must start at 0.
  payload.pos = 0;
  SoulRankService.ins().parseData(command, payload);
  expect(log).toEqual(expected);
});

test('requests the rank once, and changes its picture every five levels', () => {
  expect([rank.start(), rank.start(), log]).toEqual([true, false, ['sent 2685']]);
  // The picture is a fifth of the level, rounded up: 5 gives 1, 6 gives 2.
  const pictures = [0, 1, 5, 6, 50].map((level) => {
    rank.onResLevel(level);
    return rank.upIcon();
  });
  expect(pictures).toEqual([0, 1, 1, 2, 10]);
});

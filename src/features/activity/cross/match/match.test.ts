/*
 * Checks how the match model turns server records into knockout progress, places, guessing and
 * countdowns. Each test gets a new model in season status 3 with the clock at 1000, so a test only
 * states what differs from that.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { recordRequests } from '../../../../../tests/items';
import { GConst } from '../../../../core/GConst';
import { M2666Server } from '../../../../net/M2666Server';
import { KuaFuMatchModel } from './KuaFuMatchModel';

/** Id of the player's server. */
const OWN = 7;
recordRequests();
const ask = vi.spyOn(M2666Server.ins(), 'ask').mockReturnValue(true);
const game = (higher_id: number, lower_id: number, result: number) => ({ higher_id, lower_id, result });
/** Games between other servers. */
const others = (count: number, result: number) =>
  Array.from({ length: count }, (_, i) => game(100 + i, 200 + i, result));
let match: KuaFuMatchModel;

beforeEach(() => {
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  match = new KuaFuMatchModel();
  match.setMatchTime({ preheat_time: 0, status: 3, server_id: OWN });
  // The setup's own `setMatchTime` may already have asked, so its calls are dropped; the mocked
  // return value stays.
  ask.mockClear();
});

it('reads a knockout in which one half has played more games than the other', () => {
  // East gives 4 + 2 + 1 games and west 4, hence 11. East's third stage raises the phase to 4, but
  // west is read afterwards and its first stage sets it back to 2.
  match.setMatchDes({ east: [others(4, 1), others(2, 2), others(1, 1)], west: [others(4, 3)] });
  expect(Object.keys(match.matchDesSerConfig)).toHaveLength(11);
  expect([match.matchPhase, match.matchhave16, match.matchcanguess]).toEqual([2, true, true]);
  const guess = (count: number) =>
    Array.from({ length: count }, (_, i) => ({ pvp_idx: 2, pvp_id: i, pvp_result: 1 }));
  match.setMatchGuess({ score: 5, guess: guess(3) });
  expect(match.matchcanguess).toBe(true);
  // The second stage has four games over both halves, so three guesses leave one open and the
  // fourth closes guessing.
  match.setMatchGuess({ score: 5, guess: guess(4) });
  expect(match.matchcanguess).toBe(false);
});

// Odd results favour the higher side: 1 beats `OWN` as the lower side, while 4 beats it as the
// higher one. `east: [[]]` adds no games, but `readBracket` stops early without `east`.
it.each([
  ['has lost in the first stage', { east: [[game(1, OWN, 1), ...others(3, 1)]], west: [] }, 16],
  ['has won, so it is still playing', { east: [[game(OWN, 1, 1), ...others(3, 1)]], west: [] }, 0],
  ['has lost the final', { east: [[]], west: [], first: game(OWN, 1, 4) }, 2],
  ['has won the third place', { east: [[]], west: [], third: game(1, OWN, 2) }, 3],
])('gives the player’s server its place: it %s', (_how, record, place) => {
  match.setMatchDes(record);
  expect(match.matchRank).toBe(place);
});

it('asks for the report only when the season enters another phase', () => {
  match.setMatchTime({ preheat_time: 5, status: 3, server_id: OWN });
  expect(ask).not.toHaveBeenCalled();
  match.setMatchTime({ preheat_time: 5, status: 1, server_id: OWN });
  expect([ask.mock.calls.length, match.phase_type]).toEqual([1, 1]);
});

it('counts down to the beginning of the own guild’s game, and then to its end', () => {
  const own = { start_time: 1100, end_time: 1900, targetId: 2, result: 0 };
  match.setMatchTime(own);
  expect(match.getDownTime()).toBe(100);
  GConst.MY_LOGIN_INFO.serverTime = 1300;
  // The same record now gives 1900 - 1300 = 600, because the start at 1100 has passed.
  match.setMatchTime(own);
  expect([match.getDownTime(), match.isMatchQIXItime()]).toEqual([600, true]);
});

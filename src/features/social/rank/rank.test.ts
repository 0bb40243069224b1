/*
 * Runs the ranking window against messages fed in as if the server had sent them, and checks the
 * rows, the own place and the figure that result. The setup outside the tests runs once, and its
 * order counts: `contribute` registers the service, and `run` comes before a test sends a ranking.
 * The tests share `window`, which is replaced before each of them.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { ZelLang } from '../../../core/texts/ZelLang';
import type { UI_Component23 } from '../../../gen/Rank';
import { MyDetailService, RankEvent } from '../../../model/role/MyDetailService';
import { RoleVo } from '../../../model/role/RoleVo';
import { Commands } from '../../../net/Commands';
import { M2666Server } from '../../../net/M2666Server';
import { contribute } from './contribute';
import { RankView } from './RankView';

serveTables({ NewRank: { 1: { type: 1, nun: 20 } } });
bindCells('Hero', 'Rank');
contribute();
registries.services.run();
Object.assign(ZelLang.configs, { rank_result: '{0}', rank_my_0: '无' });
/**
 * Both requests are replaced, so none goes out and the rankings come from `sendRanking` alone. The
 * calls are still recorded for the checks.
 */
const askForRanking = vi.spyOn(M2666Server.ins(), 'ask').mockReturnValue(true);
const askForLooks = vi.spyOn(MyDetailService.ins(), 'reqOtherUserInfo').mockImplementation(() => {});
let window: RankView;

/** Sends a ranking to the client. */
const sendRanking = (type: number, list: object[]) =>
  receive(Commands.C2040, (bytes) =>
    bytes.writeUint32(45).writeUint32(2).writeUTFString(JSON.stringify({ type, list })),
  );
/**
 * `more` is spread last, so it can add fields such as `flv` or override `num`. The default 80
 * appears as the level in '3转80级' and as the plain number in '1 p1 80'.
 */
const place = (id: number, rank: number, more = {}) => ({ id, rank, num: 80, playername: `p${id}`, ...more });
/** The place, name and level of each row in the list. */
const shownRows = () => {
  const list = window.view.m_list;
  return Array.from({ length: list.numItems }, (_, i) => {
    const row = list.getItem(i) as UI_Component23;
    return `${row.m_txtRank.text} ${row.m_txtName.text} ${row.m_txtLevel.text}`;
  });
};

beforeEach(() => {
  // Before the first test there is no window yet, hence the `?.`.
  window?.hideImmediately();
  GConst.MYID = 2;
  window = new RankView();
  window.show();
  // Clearing comes after `show`, so calls made while the window opens don't count in a test.
  for (const spy of [askForRanking, askForLooks]) spy.mockClear();
});

it('lists the best players with the own place, and shows the figure of the selected player only', () => {
  sendRanking(1, [place(1, 1, { flv: 3 }), place(2, 2)]);
  expect([shownRows(), window.view.m_txtMyRank.text]).toEqual([['1 p1 3转80级', '2 p2 0转80级'], '2']);
  expect(askForLooks).toHaveBeenCalledWith([1]);
  const figureParts = () => window.view.m_playerModel.children.length;
  const sendLooks = (id: number) =>
    Observer.ins().notify(RankEvent.GET_OTHER_USER_INFO, [
      [Object.assign(new RoleVo(), { id, clothtid: 1 })],
    ]);
  // Player 1 is the selected one, so the looks of player 9 must not add a figure.
  sendLooks(9);
  expect(figureParts()).toBe(0);
  sendLooks(1);
  expect(figureParts()).toBe(1);
  // The player has changed the tab before this ranking arrived, so it isn't shown.
  sendRanking(4, [place(5, 1)]);
  expect(shownRows()).toHaveLength(2);
});

it('shows no place of the own player until the ranking of the new tab arrives', () => {
  const ownPlace = () => window.view.m_txtMyRank.text;
  sendRanking(1, [place(2, 1)]);
  window.view.m_c1.selectedIndex = 2;
  expect(ownPlace()).toBe('');
  // This is a late reply for the tab that was left. The own player is first in it, so accepting it
  // would show '1' instead of nothing.
  sendRanking(1, [place(2, 1)]);
  expect(ownPlace()).toBe('');
  sendRanking(6, [place(1, 1), place(2, 2)]);
  expect(ownPlace()).toBe('2');
});

it('always shows ten places for sponsors', () => {
  window.view.m_c1.selectedIndex = 4;
  expect(askForRanking).toHaveBeenLastCalledWith(45, 2, 7);
  // One player is sent, so places 2 to 10 are filled with placeholder rows. The own player, with
  // id 2, isn't in the list and gets the text of `rank_my_0`.
  sendRanking(7, [place(1, 1)]);
  const rows = shownRows();
  expect([rows.length, rows[0], rows[9]]).toEqual([10, '1 p1 80', '10 虚位以待 0']);
  expect(window.view.m_txtMyRank.text).toBe('无');
});

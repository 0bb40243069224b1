/*
 * Opens the preview window on a fixed date with five activities, and checks which are listed, in
 * what order, and when the next one appears.
 */
import { expect, it } from 'vitest';
import { bindCells, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { serverTimeAt } from '../../../core/serverDate';
import { Clock } from '../../../engine';
import { CrossServiceView } from './CrossServiceView';

const row = (id: number, icon: string, openDay: number, sort: number) => ({
  id,
  icon,
  openDay,
  sort,
  startWeek: [0, 1, 2, 3, 4, 5, 6],
});
// The server is on day 4, so "wilds" is already open. Of the two "siege" rows the first in the
// table stays, although the other opens earlier: 7 - 4 gives 3 days. "arena" and "flags" share day
// 9 and are ordered by `sort`.
serveTables({
  KuaFuNotice: {
    1: row(1, 'flags', 9, 2),
    2: row(2, 'arena', 9, 1),
    3: row(3, 'siege', 7, 9),
    4: row(4, 'siege', 6, 1),
    5: row(5, 'wilds', 2, 1),
  },
});
bindCells('CrossService');

it('shows each activity that isn’t open yet, one after the other, and goes on by itself', () => {
  const day = { year: 2026, month: 12, day: 23 };
  GConst.MY_LOGIN_INFO.openTime = serverTimeAt(day) - 3 * 86_400;
  GConst.MY_LOGIN_INFO.serverTime = serverTimeAt(day, 12);
  const window = new CrossServiceView();
  window.show();
  const { m_pic, m_openday, m_btnLeft, m_btnRight, m_list } = window.view.m_noticeView;
  const shown = () => [/\w+(?=_yugao)/.exec(m_pic.url)?.[0], m_openday.text];
  const shownAfter = (seconds: number) => {
    for (let passed = 0; passed < seconds * 10; passed++) Clock.step(100);
    return shown();
  };
  expect([shown(), m_list.numItems, m_btnLeft.visible]).toEqual([['siege', '3'], 3, false]);
  expect([shownAfter(4.5), shownAfter(1)]).toEqual([
    ['siege', '3'],
    ['arena', '5'],
  ]);
  // A click restarts the five seconds. After the last activity, the first one follows.
  m_btnRight.click();
  expect([shown(), m_btnRight.visible]).toEqual([['flags', '5'], false]);
  expect([shownAfter(4), shownAfter(1)]).toEqual([
    ['flags', '5'],
    ['siege', '3'],
  ]);
  window.hide();
});

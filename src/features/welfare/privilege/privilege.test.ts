/*
 * Tests the path of the cards from server message to model, renewal notice and cell.
 * `receiveCards` writes the bytes in the order in which `PrivilegeCardService` reads them, and the
 * clock starts at `NOW`, so that end times can lie before, at or after it. The service and the
 * model are shared, so a test that checks card states sends its own first.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { PrivilegeCardBinder, UI_PrivilegeCardCell } from '../../../gen/PrivilegeCard';
import { PrivilegeCardModel } from '../../../model/role/PrivilegeCardModel';
import { Commands } from '../../../net/Commands';
import { Packages, Root } from '../../../toolkit';
import { PrivilegeCardCell } from './PrivilegeCardCell';
import { PrivilegeCardService } from './PrivilegeCardService';

const NOW = 1_000_000;
const card = (id: number, autoRecovery: number) => ({
  id,
  autoRecovery,
  goodsPrice: 30,
  goodsId: 7,
  describe: 'a<br>b',
  activiteReward: [],
  dailyReward: [],
});

/** The server sends the state of the cards. */
const receiveCards = (...cards: [type: number, endTime: number, dailyGet: number][]) =>
  receive(Commands.C2808, (bytes) => {
    bytes.writeInt32(cards.length);
    for (const number of cards.flat()) bytes.writeUint32(number);
  });

beforeEach(() => {
  vi.restoreAllMocks();
  serveTables({ MonthCard: { 1: card(1, 0), 2: card(2, 1) } });
  GConst.MY_LOGIN_INFO.serverTime = NOW;
  PrivilegeCardService.ins();
});

// In the last case card 1 ends exactly at `NOW`, which must already count as expired.
it.each([
  ['no card', [1, 0, 0], [2, 0, 0], [false, false, false]],
  ['a month card whose reward can be claimed', [1, NOW + 9, 0], [2, 0, 0], [true, false, true]],
  ['a supreme card whose reward is claimed', [1, 0, 0], [2, NOW + 9, 1], [false, true, false]],
  ['expired cards', [1, NOW, 0], [2, NOW - 9, 0], [false, false, false]],
] as const)('gives the right privileges for %s', (_name, month, supreme, expected) => {
  const model = PrivilegeCardModel.ins();
  // Card 9 has no row in `MonthCard`. Its place between the others shows that an unknown type
  // doesn't stop the card after it from being read.
  receiveCards([...month], [9, NOW + 9, 0], [...supreme]);
  expect([model.checkAutoPick(), model.checkAutoRecover(), model.checkRedPoint()]).toEqual(expected);
});

it('offers the renewal of two cards one after the other', () => {
  // `offerRenewal` asks nothing if the text is empty, so the mock returns the key as the text.
  vi.spyOn(Lang, 'get').mockImplementation((key) => key);
  const whenCalm = vi.spyOn(notices, 'whenCalm');
  for (const type of [1, 2, 1]) receive(Commands.C2810, (bytes) => bytes.writeUint8(type));
  const [month, supreme, again] = whenCalm.mock.calls.map(([owner]) => owner);
  // The owners are rows of `MonthCard`: types 1 and 2 give different objects, and the repeated 1
  // gives the first object again.
  expect([month === supreme, month === again]).toEqual([false, true]);
});

it('asks for the cards only once when a card expires', () => {
  bindCells('PrivilegeCard');
  PrivilegeCardBinder.bindAll();
  Packages.bind(UI_PrivilegeCardCell.URL, PrivilegeCardCell);
  const requests = recordRequests();
  const cell = Packages.create(UI_PrivilegeCardCell.URL) as PrivilegeCardCell;
  Root.addChild(cell);
  const draw = () => cell.setData(PrivilegeCardModel.ins().getPrivilegeCardData()[0]);
  receiveCards([1, NOW + 90_000, 0]);
  draw();
  // 90,000 seconds are 1 day and 1 hour, shown as 1 day; the description is split at its `<br>`
  // into 2 lines.
  expect([cell.m_monthTime.text, cell.m_descList.numItems]).toEqual(['1天', 2]);
  GConst.MY_LOGIN_INFO.serverTime = NOW + 90_000;
  // Each draw stands for a reply that leaves the end time unchanged. The first stores it in
  // `handledEndTime` and sends a request; the other two find it there and send nothing.
  for (let i = 0; i < 3; i++) draw();
  expect([cell.m_monthTime.text, requests.to(Commands.C2808)]).toEqual(['已过期', [[]]]);
  cell.dispose();
});

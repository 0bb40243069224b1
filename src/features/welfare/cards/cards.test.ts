/*
 * Plays the server and the player against the card service, its model and its windows, and checks
 * the worn cards and the requests that go out. Tables, cells and the service are set up once, when
 * the module loads. `CardModel` is shared by the tests and not reset between them, so a test that
 * depends on the collection first calls `receiveAll`.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import { CardModel, type CardRow } from '../../../model/role/CardModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { MsgTipManager } from '../../messages/MsgTipManager';
import type { CardMainView } from './CardMainView';
import { CardService } from './CardService';
import type { CardSubItem } from './CardSubItem';
import { contribute } from './contribute';
import { ItemShowPopView } from './ItemShowPopView';

/**
 * The item that activates a card has the id 100 + `entry`, so item 104 belongs to card 4.
 */
const card = (entry: number, group: number, addType: number, job = 0): Partial<CardRow> => ({
  entry,
  group,
  index: entry,
  activeItem: 100 + entry,
  job,
  addType,
  quality: 1,
  name: `c${entry}`,
  color: '#ffffff',
  describe: '',
  describeDown: '',
  res: '',
  skillId: [entry],
});
const set = (group: number, maxAttack: number) => ({ group, cardName: `s${group}`, cardBtn: '', maxAttack });
serveTables({
  CardCfg: { 1: card(1, 1, 1), 2: card(2, 1, 2), 3: card(3, 2, 1), 4: card(4, 2, 3, 2) },
  CardGroupCfg: { 0: set(0, 0), 1: set(1, 10), 2: set(2, 20) },
  PlayerBattleNum: { 1: { name2: 'maxAttack' } },
  Buff: { 2: { skillsInfluence: 5, skills: [52] }, 3: { skills: [306] } },
});
bindCells('Hero', 'Card', 'ItemShowPop', 'Common');
contribute();
// The constructor registers the handlers for the card commands, so the service must exist before
// the first `receive`.
CardService.ins();
vi.spyOn(MsgTipManager.ins(), 'showGetPreView').mockImplementation(() => {});
const confirm = vi.spyOn(notices, 'confirm');
const requests = recordRequests();
const model = CardModel.ins();

/** The server sends the activated cards, the two worn cards, and whether the second slot is open (1 or 0). */
const receiveAll = (cards: number[], worn: [number, number], hasSecondSlot: number) =>
  receive(Commands.C1820, (bytes) => {
    // The order must match what `CardService.onAll` reads: the number of cards, the cards, both
    // slots, the flag. The first call below writes 3, 1, 2, 3, 1, 2, 0.
    bytes.writeInt32(cards.length);
    for (const value of [...cards, ...worn, hasSecondSlot]) bytes.writeInt32(value);
  });
/** The server confirms that the player wears a card. */
const receiveWorn = (entry: number) => receive(Commands.C1822, (bytes) => bytes.writeInt32(entry));

beforeEach(() => {
  // The role's job is the one that card 4 is made for. The first test checks at its end that
  // `cardid` is still 7.
  requests.clear();
  Object.assign(RoleModel.ins().info, { job: 2, cardid: 7 });
});

it('changes the worn cards only when the server has agreed', () => {
  receiveAll([1, 2, 3], [1, 2], 0);
  // The second slot is closed, so card 2 doesn't count as worn although the message names it.
  expect(model.useCardIdS).toEqual([1]);
  receiveAll([1, 2, 3], [2, 0], 1);
  expect(model.useCardIdS).toEqual([2]);
  CardService.ins().reqCardSkill(3, 1);
  // Code 1 is a refusal. It only shows a tip, and the worn cards stay as they are.
  receive(Commands.C1823, (bytes) => bytes.writeByte(1));
  CardService.ins().reqCardSkill(1, 2);
  // The player sends a second request for the slot before the first one is answered.
  CardService.ins().reqCardSkill(3, 2);
  // The answer names no slot. The service remembers slot 2 for card 1, so the card goes next to
  // card 2, even though card 3 has been requested for the same slot since.
  receiveWorn(1);
  expect(model.useCardIdS).toEqual([2, 1]);
  // Card 3 was requested for slot 1 and later for slot 2. The later request counts, so it replaces
  // card 1 and not card 2.
  receiveWorn(3);
  // The war soul (a spirit that follows the player) stays the same.
  expect([model.useCardIdS, RoleModel.ins().info.cardid]).toEqual([[2, 3], 7]);
  expect([model.getZhanHunIdx(), model.isShengShouCard()]).toEqual([14, true]);
});

it('activates, wears and replaces cards from its window', () => {
  receiveAll([1, 2], [0, 0], 0);
  const item = put(BagModel.ID_PACK, 1, 500, 104);
  const windows = WindowManager.ins();
  windows.openWindow(GConst.WINDOW_MODULE_CARD_MAIN);
  const { view } = windows.getView(GConst.WINDOW_MODULE_CARD_MAIN) as CardMainView;
  const cell = (i: number) => view.m_listItem.getItem(i) as CardSubItem;
  // Card 4 is listed first, and the window selects the first row by itself. Page 2 of `m_c1`
  // stands for a card that isn't activated.
  expect([cell(0).m_txtName.text, cell(0).m_btnAct.visible, view.m_c1.selectedIndex]).toEqual([
    'c4',
    true,
    2,
  ]);
  // The player sells the item that activates the card, and gets another one.
  const canActivate = [false, true].map((hasItem) => {
    BagModel.ins().changeItemByIndex(BagModel.ID_PACK, 1, hasItem ? 1 : 0, hasItem ? item : null);
    // The window looks up the item's `configId` among the cards' `activeItem` and refreshes only
    // if one matches.
    Observer.ins().notify(ItemEvent.GET_ITEM_CHANGE, [[item, hasItem]]);
    return [0, 1, 2, 3].some((i) => cell(i).m_btnAct.visible);
  });
  expect(canActivate).toEqual([false, true]);
  cell(0).m_btnAct.click();
  // The entry is sent as four bytes, the lowest first.
  expect(requests.to(Commands.C1821)).toEqual([[4, 0, 0, 0]]);

  const wear = (entry: number) => {
    // The cell is searched by its row, because the place of a card in the sorted list can change.
    const index = Array.from({ length: 4 }, (_, i) => cell(i).data as unknown as CardRow).findIndex(
      (row) => row.entry === entry,
    );
    view.m_listItem.raise('clickItem', { index, item: cell(index) });
    Clock.step(400);
    view.m_futiBtn.click();
  };
  // No card is worn yet, so the request for slot 1 goes out without a question.
  wear(1);
  receiveWorn(1);
  receiveAll([1, 2, 3], [1, 0], 0);
  // Card 3 is of the same kind as card 1, but better.
  confirm.mockImplementation((_text, owner, sure) => sure.call(owner));
  // This takes the path through `offerReplacement`. The mocked question agrees at once, and card 3
  // is requested for slot 1, where card 1 is.
  wear(3);
  expect(requests.to(Commands.C1822)).toEqual([
    [1, 0, 0, 0, 1, 0, 0, 0],
    [3, 0, 0, 0, 1, 0, 0, 0],
  ]);
});

it('lets the first card fly to the icon of the collection', () => {
  const fly = vi.spyOn(notices, 'flyPicture').mockReturnValue();
  const icon = { x: 800, y: 5 };
  const placeOf = vi
    .spyOn(registries.icons, 'placeOf')
    .mockImplementation((window) => (window === GConst.WINDOW_MODULE_CARD_MAIN ? icon : undefined));
  const popup = new ItemShowPopView();
  // Kind 0 is a card. Only for this kind does the pop-up set the picture, and without a picture
  // nothing would fly.
  popup.open([0, 50_101]);
  // Closes the pop-up without waiting for its timer of 5000 ms.
  popup.hideImmediately();
  // The first three arguments are the picture and its starting point; the target and the final
  // scale follow.
  expect(fly.mock.lastCall?.slice(3)).toEqual([icon, 0.3]);
  placeOf.mockRestore();
});

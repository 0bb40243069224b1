/*
 * Drives the card and the window about another player through the events that they listen to, then
 * checks their controls. The tables and the map are simulated, and each test gets a newly opened
 * map with player 7 added where the card needs him. Arrays given to `notify` hold the arguments of
 * the event, so an event whose single argument is a list has double brackets.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, serveTables } from '../../../../tests/items';
import { addPlayer, openMap } from '../../../../tests/scene';
import { operationEvents } from '../../../core/events/operationEvents';
import { Observer } from '../../../core/Observer';
import { Clock, Stage } from '../../../engine';
import { SItem } from '../../../model/item/SItem';
import { MyDetailService, RankEvent } from '../../../model/role/MyDetailService';
import { RoleVo } from '../../../model/role/RoleVo';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { BossBloodEvent } from '../../../play/battle/BossBloodEvent';
import { TargetSelectManager } from '../../../play/target/TargetSelectManager';
import { Root } from '../../../toolkit';
import { SceneEvent } from '../../../world/events';
import { OtherRoleView } from './OtherRoleView';
import { OtherTipsView } from './OtherTipsView';

const bus = () => Observer.ins();

serveTables({
  Buff: { 1: { display: 5 }, 2: { display: 0 } },
  EquipPage: {
    1: { index: 0, tabName: '装备', inventorytypeS: 1, inventorytypeE: 10 },
    2: { index: 1, tabName: '神装', inventorytypeS: 11, inventorytypeE: 20 },
  },
});
bindCells('Main', 'Bag', 'Role', 'OtherRole');

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
});

describe('the card of the selected player', () => {
  let card: OtherTipsView;
  // `data` is set before `show`, because the card fills itself from it on opening; the first test
  // relies on the 80 health given here.
  beforeEach(() => {
    const { info } = addPlayer(7, 51, 50, { name: '青锋', level: 30, hp: 80, maxhp: 100 });
    card = new OtherTipsView();
    card.data = info as typeof card.data;
    card.show();
    TargetSelectManager.ins().lock(7, true);
  });

  it('shows the health of this player only', () => {
    // Figure 8 isn't the one on the card, so the bar must stay at 80.
    bus().notify(BossBloodEvent.UPDATE_MONSTER_HP, [8, 1, 2, 3, 4]);
    expect(card.view.m_pbHp.value).toBe(80);
    bus().notify(BossBloodEvent.UPDATE_MONSTER_HP, [7, 40, 120, 60, 30]);
    const { m_pbHp, m_pbMp } = card.view;
    expect([m_pbHp.value, m_pbHp.max, m_pbMp.value, m_pbMp.max]).toEqual([40, 120, 30, 60]);
  });

  it('lists only buffs with an icon', () => {
    // Buff 1 has an icon, buff 2 has `display` 0 and buff 3 has no row, which leaves one. The card
    // reads buffs from the figure on the map, so this works because `data` is that figure's own
    // record.
    card.data.buffList = [1, 2, 3].map((id) => [id, 1000, 0]);
    bus().notify(SkillEvent.BUFF_ALL_UPDATE);
    expect(card.view.m_list.numItems).toBe(1);
  });

  it('is visible again for the next player after the last one went out of view', () => {
    bus().notify(operationEvents.REMOVE_MONSTER, [[1, 7]]);
    card.data = addPlayer(9, 52, 50, { name: '白露' }).info as typeof card.data;
    // Called directly, since the card is already open and only its player changes.
    card.onUpdate();
    expect([card.visible, card.view.m_txtName.text]).toEqual([true, '白露']);
  });

  it('is invisible while the player is out of view, and closes when he dies', () => {
    bus().notify(operationEvents.REMOVE_MONSTER, [[1, 7]]);
    expect(card.visible).toBe(false);
    // Releases the lock by hand, so that the lock found after the player's return can only come
    // from the card's handler.
    TargetSelectManager.ins().lock(7, false);
    addPlayer(7, 51, 50);
    bus().notify(SceneEvent.GET_OBJ_APPEAR, [card.data]);
    expect([card.visible, TargetSelectManager.ins().getLockObj()?.id]).toEqual([true, 7]);
    // The first argument is the id of the dead figure. Closing the card must also leave nothing
    // locked.
    bus().notify(SceneEvent.GET_OBJ_DEADED, [7, 51, 50, 1, 0]);
    expect([card.isShowing, TargetSelectManager.ins().curLock]).toEqual([false, null]);
  });
});

describe('the window about another player', () => {
  const piece = (slot: number) => Object.assign(new SItem(), { id: slot, index: slot });

  it("shows the pages of equipment when the player's data arrives, and ignores data of others", () => {
    // Both requests are replaced by stubs that do nothing, so the window gets its data only from
    // the events below.
    vi.spyOn(MyDetailService.prototype, 'getEquip').mockReturnValue();
    vi.spyOn(MyDetailService.prototype, 'reqOtherUserInfo').mockReturnValue();
    const view = new OtherRoleView();
    view.data = { id: 7, name: '青锋' };
    view.show();
    const playerData = (id: number, more = {}) => Object.assign(new RoleVo(), { id, job: 2, ...more });
    // Slot 1 lies in the first page's range of 1 to 10 and slot 12 in the second's range of 11 to
    // 20, hence the two tabs expected at the end.
    bus().notify(MyDetailService.GET_ROLE_EQUIP, [new Map([1, 12].map((slot) => [slot, piece(slot)]))]);
    // Equipment has arrived, but the list holds only player 8, so no tab may appear yet.
    bus().notify(RankEvent.GET_OTHER_USER_INFO, [[playerData(8)]]);
    expect(view.view.m_tabList.numItems).toBe(0);
    // Player 7 comes second here, so the window has to find him by id instead of taking the first
    // entry.
    bus().notify(RankEvent.GET_OTHER_USER_INFO, [[playerData(8), playerData(7, { zslevel: 1, power: 99 })]]);
    Clock.step(60);
    expect([view.view.m_tabList.numItems, view.view.m_powerText.text]).toEqual([2, '99']);
    view.hide();
  });
});

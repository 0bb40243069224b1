/*
 * Checks which improvements the manager lists, by switching entries on and off and by sending
 * events after a change in the models. Both tests read the same served tables. The first one
 * replaces a table row halfway, so its steps depend on their order. The second one has to move the
 * clock after each event before it looks at the list.
 */
import { expect, it, vi } from 'vitest';
import { makeItem, put, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Clock } from '../../../engine';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import { RoleModel } from '../../../model/role/RoleModel';
import { SystemUpgradeManager } from './SystemUpgradeManager';

const upgrade = (sameTime: number[] = []) => ({ name: '', operateLink: '', sameTime });
/**
 * The cast lets a test replace a row with one that has no `sameTime`.
 */
const tables = {
  SystemUpgrade: { 3: upgrade(), 8: upgrade(), 11: upgrade(), 14: upgrade([3, 8]) } as Record<number, object>,
  PlayerLevelUpInfo: { 10150: { nextExp: 1 } },
  ItemCfg: { 5: { entry: 5, type: 0, subtype: 12, useParams: [] } },
};
serveTables(tables);

it('lists the possible improvements, and the first recharge only together with certain others', () => {
  openMap();
  vi.spyOn(ViewOpenManager.prototype, 'isOpenByWinId').mockReturnValue(true);
  const manager = SystemUpgradeManager.ins();
  const changes = vi.fn();
  Observer.ins().register(GameEvent.SYSTEM_UP_CHANGED, changes, changes);
  expect(manager.canShowSysUpBtn(true)).toBe(false);
  // The table has no improvement with this id, so it must not be listed.
  manager.updateCanUpList(4, true);
  manager.updateCanUpList(8, true);
  manager.updateCanUpList(3, true);
  manager.updateCanUpList(3, true);
  // 8 was added before 3, yet the list is in ascending order and has 3 only once. 14 appears
  // without an update of its own, because its row names 3 and 8.
  expect([manager.getCanUpList, changes.mock.calls.length]).toEqual([[3, 8, 14], 3]);
  // In some tables, the row of the first recharge ends before the column with the others.
  tables.SystemUpgrade[14] = { name: '', operateLink: '' };
  // Row 14 now names no others, so it stays when 3 and 8 leave.
  for (const id of [3, 8]) manager.updateCanUpList(id, false);
  expect(manager.getCanUpList).toEqual([14]);
  for (const id of [3, 8]) manager.updateCanUpList(id, true);
  // The event carries no data, so the model needs its new value first.
  ActivityModel.ins().RewardChargeDay = 1;
  Observer.ins().notify(ActivityEvent.GET_SHOW_CHONG);
  expect([manager.getCanUpList, manager.hasFirstCharge]).toEqual([[3, 8], false]);
});

it('lists items in the bag that give experience, until the player has the highest level', () => {
  const manager = SystemUpgradeManager.ins();
  Object.assign(RoleModel.ins().info, { job: 1, level: 149 });
  put(BagModel.ID_PACK, 1, 100, 5);
  Observer.ins().notify(ItemEvent.GET_ITEM_CHANGE, [[makeItem({ configId: 5 }), true]]);
  Clock.step(20);
  // Asks only about 11, so other entries don't matter.
  expect(manager.getCanUpList).toContain(11);
  RoleModel.ins().info.level = 150;
  Observer.ins().notify(operationEvents.PLAYER_LEVEL_UP);
  Clock.step(20);
  expect(manager.getCanUpList).not.toContain(11);
});

/*
 * Feeds server messages to both services and checks what the models then hold. The tests share the
 * models and the bag, so their order matters: the second one needs the item and the gold that the
 * first one provides.
 */
import { expect, it, vi } from 'vitest';
import { put, receive, serveTables } from '../../../../tests/items';
import { VipEvent } from '../../../core/events/VipEvent';
import { Observer } from '../../../core/Observer';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { StuntModel } from '../../../model/role/StuntModel';
import { Commands } from '../../../net/Commands';
import { MagicWeaponModel } from './MagicWeaponModel';
import { MagicWeaponService } from './MagicWeaponService';
import { StuntService } from './StuntService';

const ITEM = 5;
const stunt = (id: number, level: number, count: number) => ({
  id,
  level,
  goldCost: 10,
  costItem: [ITEM, count],
});
serveTables({
  // If several rows have the same level, the last one counts.
  Stunt: { 1: stunt(1, 3, 9), 2: stunt(3, 5, 9), 3: stunt(3, 5, 1) },
  MagicWeapon: {
    1: { type: 2, lv: 1, mod: 8, coin: 10, need: [ITEM, 1], skillDescribe: ['力'], skillNum: [4] },
  },
  ItemCfg: { [ITEM]: { entry: ITEM, type: 0 } },
});

it('knows the levels of the four symbols, and which one the player can raise', () => {
  const updated = vi.fn();
  StuntService.ins();
  Observer.ins().register(VipEvent.GET_VIP_INFO, updated, updated);
  // Id 9 is none of the four symbols, so its level isn't kept.
  receive(Commands.C2501, (bytes) => bytes.writeUTFString('{"stunt":[[1,3],[3,5],[9,7]]}'));
  // This message has no list: the levels stay, but `GET_VIP_INFO` is still sent, hence two calls.
  receive(Commands.C2501, (bytes) => bytes.writeUTFString('null'));
  const model = StuntModel.ins();
  expect([1, 2, 3, 4, 9].map((id) => model.getStuntLevelById(id))).toEqual([3, 0, 5, 0, undefined]);
  expect([model.getTotalLv(), updated.mock.calls.length, model.isHasRedDot()]).toEqual([8, 2, -1]);
  put(BagModel.ID_PACK, 1, 1, ITEM, 1);
  RoleModel.ins().info.gold = 10;
  // Symbol 1 needs 9 items, symbol 3 just one by its last row. The result 2 is the index of symbol
  // 3, not its id.
  expect(model.isHasRedDot()).toBe(2);
});

it('knows only the magic weapons that the server has sent last', () => {
  MagicWeaponService.ins();
  const sendWeapons = (weapons: number[][], kills: number) =>
    receive(Commands.C2576, (bytes) => {
      bytes.writeUint32(weapons.length);
      for (const [type, level] of weapons) bytes.writeUint32(type).writeUint32(level);
      bytes.writeUint32(kills);
    });
  const model = MagicWeaponModel.ins();
  sendWeapons([[2, 1]], 3);
  expect([model.getMagicWeaponIsOpen(2), model.isHasRedDot(), model.getSkillDesc(2, 1)]).toEqual([
    true,
    true,
    '力',
  ]);
  // The empty list replaces the old one, so weapon 2 is at level 0. No row has that level, so the
  // red dot goes although item and gold remain.
  sendWeapons([], 7);
  expect([model.getMagicWeaponLvByType(2), model.getBossKillNum(), model.isHasRedDot()]).toEqual([
    0,
    7,
    false,
  ]);
});

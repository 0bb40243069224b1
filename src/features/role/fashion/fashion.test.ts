/*
 * Checks FashionModel through its public answers, with small tables and item counts in place of
 * the real ones. The list of fashions arrives as bytes through CSSocket, while later changes are
 * made by calling the model directly. The model is one shared instance, so before each test its
 * fashions are emptied and its configuration is set up again under the mocked tables.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { ConfigData, type ConfigTables } from '../../../core/ConfigData';
import { Clock } from '../../../engine';
import { BagModel } from '../../../model/item/BagModel';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum } from '../../../model/red/redIds';
import '../../../figures/pooled';
import { FashionModel, FashionState } from '../../../model/role/FashionModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { CSSocket } from '../../../net/CSSocket';
import { GameByteArray } from '../../../net/GameByteArray';
import { FashionService } from './FashionService';

const fashionRow = (id: number, type: number, index: number, itemId: number) => ({
  id,
  type,
  index,
  itemId,
  itemNum: 2,
  name: `f${id}`,
  avatar: id * 10,
  resourceType: 0,
  battle: 1,
  showWords: 0,
  show: 0,
  limit_time: 0,
});
/** Two clothes and a title. Each costs two of its item. */
const tables = {
  Fashion: { 1: fashionRow(1, 1, 2, 50), 2: fashionRow(2, 1, 1, 51), 3: fashionRow(3, 3, 1, 52) },
};
/** How many of each item the player has. */
const counts: Record<number, number> = {};
const model = FashionModel.ins();

const receive = (command: number, write: (bytes: GameByteArray) => void) => {
  const bytes = new GameByteArray();
  write(bytes);
  // Writing leaves the position at the end, so it must go back to 0 before a handler reads the
  // bytes.
  bytes.pos = 0;
  CSSocket.doNotifyMsg(command, bytes);
};
const statesOf = (type: number) => model.refreshStates(type).map(({ id, state }) => [id, state]);

beforeEach(() => {
  vi.spyOn(ConfigData, 'ins').mockReturnValue(tables as unknown as ConfigTables);
  vi.spyOn(BagModel.ins(), 'getItemCount').mockImplementation((id) => counts[id] ?? 0);
  for (const id of [50, 51, 52]) counts[id] = 0;
  RoleModel.ins().info.level = 5;
  FashionService.ins();
  model.setFashionConfig([]);
  model.initCfg();
});

it('stores which fashions the player has and wears, and every change', () => {
  // The first of the four numbers is the worn fashion of type 1, here 2. Fashion 77 has no table
  // row: the player has it, but it gets no place in the list.
  receive(Commands.C2251, (bytes) =>
    bytes
      .writeUTFString('[[1,1,0],[2,1,900],[77,1,0]]')
      .writeUint32(2)
      .writeUint32(0)
      .writeUint32(0)
      .writeUint32(0),
  );
  // Fashion 2 comes first because its index is 1 and that of fashion 1 is 2. Wearing the other one
  // below doesn't reorder them.
  expect(statesOf(1)).toEqual([
    [2, FashionState.worn],
    [1, FashionState.owned],
  ]);
  expect([model.getUseFashionId(1), model.hasFashion(77), model.gethasFashVo(2)?.expirttime]).toEqual([
    2,
    true,
    900,
  ]);

  model.upFashion(1, 1, true, 0);
  expect([statesOf(1), model.getUseFashionId(1)]).toEqual([
    [
      [2, FashionState.owned],
      [1, FashionState.worn],
    ],
    1,
  ]);
  // A new fashion that isn't worn doesn't change the worn one.
  model.upFashion(2, 1, false, 0);
  expect(model.getUseFashionId(1)).toBe(1);
  model.removeFashion(1, 1);
  expect([statesOf(1)[1], model.getUseFashionId(1), model.hasFashion(1)]).toEqual([
    [1, FashionState.locked],
    0,
    false,
  ]);
  // Activation costs 2 of item 50, so 2 make the locked fashion ready, and 1 leaves it locked.
  counts[50] = 2;
  expect(statesOf(1)[1]).toEqual([1, FashionState.ready]);
  counts[50] = 1;
  expect(statesOf(1)[1]).toEqual([1, FashionState.locked]);
  // The lookup goes by avatar, which is 3 * 10 = 30 for fashion 3.
  expect(model.getTileVoById(30)?.id).toBe(3);
});

it('shows a red dot while the player can activate a fashion', () => {
  const points = RedPointManager.ins();
  points.setNodeChildren(RedGroupEnum.Fashion, 3);
  points.start();
  const hasRedDot = () => {
    for (let passed = 0; passed < 120; passed += 10) Clock.step(10);
    return points.getNodeState(RedGroupEnum.Fashion);
  };
  counts[52] = 2;
  // No fashion here costs item 99 or 98, while two of item 52 pay for title 3.
  expect([model.checkRed(99, 98), model.checkRed(52, 0), hasRedDot()]).toEqual([false, true, true]);
  expect([model.titlered, model.fclothred]).toEqual([true, false]);
  // The player can't activate a title that he has.
  model.upFashion(3, 3, false, 0);
  // Both items are still in the bag, so owning the title is enough to clear the dot.
  expect([model.titlered, hasRedDot()]).toEqual([false, false]);
});

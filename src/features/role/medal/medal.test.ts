import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { Stage } from '../../../engine';
import { MedalModel } from '../../../model/role/MedalModel';
import { MedalEvent, MedalService } from '../../../model/role/MedalService';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from '../contribute';
import type { MedalPage } from './MedalPage';
import { MedalView } from './MedalView';

const target = (id: number, sort: number, index: number, times: number) => ({
  ...{ id, type: sort, index, times, sort, scoreAward: 1, moneyAward: 1 },
});
const level = (consumeHonor: number, limitLevel: number) => ({
  name: `${consumeHonor}`,
  consumeHonor,
  goldcost: 50,
  limitLevel,
});
serveTables({
  Achievement: {
    1: target(1, 2, 1, 5),
    2: target(2, 2, 2, 10),
    3: target(3, 2, 3, 50),
    4: target(4, 3, 1, 2),
  },
  Honor: { 1: level(10, 1), 2: level(20, 5) },
});
bindCells('Medal');

const model = () => MedalModel.ins();
const tell = (fields: object) =>
  receive(Commands.C1940, (bytes) => bytes.writeUTFString(JSON.stringify(fields)));
const tellMedal = (fields: object) =>
  receive(Commands.C2040, (bytes) =>
    bytes.writeUint32(145).writeUint32(1).writeUTFString(JSON.stringify(fields)),
  );
const states = (category: number) =>
  model()
    .medalObj.get(category)
    ?.map(({ id, status }) => [id, status]);

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  MedalService.ins();
  MyDetailService.ins();
  Object.assign(RoleModel.ins().info, { level: 12, gold: 100 });
  model().setLocalCfg();
});

it('lists what can be claimed first and what was claimed last', () => {
  tell({ data: [[2, 1]], kill_boss: 1, honor: 7 });
  expect([states(2), states(3)]).toEqual([
    [
      [2, 1],
      [3, 0],
      [1, 2],
    ],
    [[4, 0]],
  ]);
  expect([model().getNextAward(), model().hasGainAward(3)]).toEqual([2, -1]);
  tell({ kill_boss: 2 });
  expect([states(2), states(3)]).toEqual([
    [
      [2, 1],
      [1, 1],
      [3, 0],
    ],
    [[4, 1]],
  ]);
});

it('marks its icon when something is reached while the player plays', () => {
  contribute();
  const hasRed = () => registries.icons.hasRed(GConst.WINDOW_MODULE_MEDAL);
  const claimed = [
    [2, 1],
    [2, 2],
  ];
  tell({ data: claimed, kill_boss: 1 });
  expect(hasRed()).toBe(false);
  receive(Commands.C1406, (bytes) => bytes.writeUint16(229).writeUint32(2));
  expect(hasRed()).toBe(true);
});

it('celebrates a medal that rose, but not the first that is told', () => {
  const risen = vi.fn();
  Observer.ins().register(MedalEvent.SHOW_MEDAL_ANI, risen, risen);
  for (const now of [1, 1, 2]) tellMedal({ level: now, honor: 0 });
  expect(risen).toHaveBeenCalledTimes(1);
});

it('turns to what waits for the player, and asks for the next level only when it is paid', () => {
  const requests = recordRequests();
  const tip = vi.spyOn(notices, 'tip').mockReturnValue();
  vi.spyOn(TipManager.prototype, 'showObtainAlert').mockReturnValue();
  const view = new MedalView();
  view.show();
  const { m_view, m_medalview, m_exchangeBtn } = view.view;
  const press = () => (m_medalview as MedalPage).m_btn.raise('click');
  tell({ data: [], honor: 5 });
  tellMedal({ level: 0, honor: 5 });
  expect(m_view.selectedIndex).toBe(1);
  requests.clear();
  press();
  expect([tip.mock.lastCall, requests.to(Commands.C2040)]).toEqual([['荣誉值不足，请先获取'], []]);
  tellMedal({ level: 0, honor: 10 });
  const claimed = {
    data: [
      [2, 1],
      [2, 2],
    ],
    honor: 10,
  };
  tell(claimed);
  expect([m_view.selectedIndex, m_exchangeBtn.m_isred.selectedIndex]).toEqual([0, 1]);
  // News that bring nothing new to claim leave the player where he looks.
  m_view.selectedIndex = 1;
  tell({ ...claimed, attack: 3 });
  expect(m_view.selectedIndex).toBe(1);
  // A double click pays once.
  press();
  press();
  expect(requests.to(Commands.C2040)).toHaveLength(1);
  tellMedal({ level: 1, honor: 30 });
  RoleModel.ins().info.level = 1;
  press();
  expect([tip.mock.lastCall, requests.to(Commands.C2040).length]).toEqual([['角色达到5级可升级'], 1]);
  view.hide();
});

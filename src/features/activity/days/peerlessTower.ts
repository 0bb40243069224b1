import { ConfigData, type Table } from '../../../core/ConfigData';
import { CopyResultType, CopyType } from '../../../core/enums';
import { DailyEvent } from '../../../core/events/DailyEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import type { Reward } from '../../../model/item/SItem';
import { sceneEntered } from '../../../play/sceneWindows';
import { tower } from '../../../play/tower';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { copyResults } from '../../../ui/copies/copyResults';
import { stagePage } from '../../../ui/copies/StagePage';
import { joinRoutes } from '../../../ui/joinRoutes';
import { goHome } from '../../../world/travel';
import { DailyModel } from './DailyModel';
import { DailyService } from './DailyService';

interface FloorRow {
  id: number;
  reward: readonly Reward[];
  /** How many must fall before one may go up. */
  kills?: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    ActivityTower: Table<FloorRow>;
  }
}

const ROUTE = 118;
const FLOORS = [...GConst.SCENE_WUSHUANG_ARR, ...GConst.SCENE_CROSS_WUSHUANG_ARR];
const owner = {};

const floors = (): FloorRow[] => Object.values(ConfigData.ins().ActivityTower).sort((a, b) => a.id - b.id);

/** What whoever has come so far is given, all of a kind together; the best of the last floor comes first. */
function rewardsUpTo(floor: number): Reward[] {
  const all = floors();
  const passed = all.filter(({ id }) => id <= floor);
  const hasAll = all.length > 0 && passed.length === all.length;
  const best = hasAll ? all.at(-1)?.reward[0] : undefined;
  const sums = new Map<number, Reward>();
  for (const reward of passed.flatMap((row) => row.reward)) {
    if (reward === best) continue;
    const [item, count, bind] = reward;
    const [, before, first] = sums.get(item) ?? [item, 0, bind];
    sums.set(item, [item, before + count, first]);
  }
  const others = [...sums.values()].sort(([one], [other]) => one - other);
  return best ? [best, ...others] : others;
}

/** Brings the tower in which one fights one's way up, floor by floor, while it is open. */
export function addPeerlessTower(): void {
  const model = DailyModel.ins();
  joinRoutes.set(ROUTE, {
    refusal: () => (model.isTowerOpen() ? undefined : '活动尚未开启！'),
    join: () => DailyService.ins().joinTower(),
    maps: FLOORS,
  });
  sceneEntered.add((scene) => {
    tower.isWuShuang = FLOORS.includes(scene);
    if (tower.isWuShuang) DailyService.ins().askForTower();
  });
  Observer.ins().register(DailyEvent.UPDATE_WUSHUANG_TOWER_DATA, owner, () => {
    // On the way out the server knows no floor any more; the result tells the last one.
    if (model.floorNum > 0) tower.towerFloor = model.floorNum;
  });
  copyKinds.add(CopyType.WuShuangArr, {
    fights: true,
    page: () =>
      stagePage(() => {
        const { reward: rewards, kills } = ConfigData.ins().ActivityTower[model.floorNum] ?? {};
        const killed = Math.max(model.killNum, 0);
        const text = `本层已击败：<font color='#5fd35f'>${kills ? `${killed}/${kills}` : killed}</font>`;
        return { name: `无双塔 第${model.floorNum}层`, text, rewards };
      }, DailyEvent.UPDATE_WUSHUANG_TOWER_DATA),
  });
  copyResults[CopyResultType.WuShuang] = {
    copy: CopyType.WuShuangArr,
    won: ({ num = 0 }) => ({
      facts: [['到达层数', `${num}`]],
      rewards: rewardsUpTo(num),
      isRare: num >= floors().length,
    }),
    closed: () => {
      if (GConst.curSceneId !== GConst.SCENE_MAIN_CITY) goHome();
    },
  };
}

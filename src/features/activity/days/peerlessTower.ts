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
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { joinRoutes } from '../../../ui/joinRoutes';
import { goHome } from '../../../world/travel';
import { DailyModel } from './DailyModel';
import { DailyService } from './DailyService';

interface FloorRow {
  /** Number of the floor, from 1. */
  id: number;
  reward: readonly Reward[];
  /** How many monsters the player must kill before he can go to the next floor. */
  kills?: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    ActivityTower: Table<FloorRow>;
  }
}

/** The number by which players join the tower. See `joinRoutes`. */
const TOWER = 118;
/** Ids of the maps of all floors. */
const TOWER_MAPS = [...GConst.SCENE_WUSHUANG_ARR, ...GConst.SCENE_CROSS_WUSHUANG_ARR];

/** Adds the peerless tower (无双塔), an activity in which the player fights his way up, floor by floor. */
export function addPeerlessTower(): void {
  joinRoutes.set(TOWER, {
    refusal: () => (DailyModel.ins().isTowerOpen() ? undefined : '活动尚未开启！'),
    join: () => DailyService.ins().joinTower(),
    maps: TOWER_MAPS,
  });
  sceneEntered.add(onMapEntered);
  Observer.ins().register(DailyEvent.UPDATE_WUSHUANG_TOWER_DATA, tower, rememberFloor);
  copyKinds.add(CopyType.WuShuangArr, {
    fights: true,
    page: () => stagePage(readStage, DailyEvent.UPDATE_WUSHUANG_TOWER_DATA),
  });
  copyResults[CopyResultType.WuShuang] = {
    copy: CopyType.WuShuangArr,
    won: ({ num: floor = 0 }) => ({
      facts: [['到达层数', `${floor}`]],
      rewards: rewardsUpTo(floor),
      isRare: floor >= sortedFloors().length,
    }),
    closed: returnHome,
  };
}

function onMapEntered(map: number): void {
  tower.isWuShuang = TOWER_MAPS.includes(map);
  if (tower.isWuShuang) DailyService.ins().askForTower();
}

/**
 * Remembers the player's floor for the window with his result. Ignores floor 0, which the server sends when he leaves.
 */
function rememberFloor(): void {
  const { floorNum } = DailyModel.ins();
  if (floorNum > 0) tower.towerFloor = floorNum;
}

function returnHome(): void {
  if (GConst.curSceneId !== GConst.SCENE_MAIN_CITY) goHome();
}

function readStage(): Stage {
  const { floorNum, killNum } = DailyModel.ins();
  const { reward, kills } = ConfigData.ins().ActivityTower[floorNum] ?? {};
  const killed = Math.max(killNum, 0);
  const progress = kills ? `${killed}/${kills}` : `${killed}`;
  return {
    name: `无双塔 第${floorNum}层`,
    text: `本层已击败：<font color='#5fd35f'>${progress}</font>`,
    rewards: reward,
  };
}

const sortedFloors = (): FloorRow[] =>
  Object.values(ConfigData.ins().ActivityTower).sort((a, b) => a.id - b.id);

/**
 * The rewards of all floors up to this one, added together and sorted by item. The first reward of the last floor is the
 * best one of the tower: it comes first and isn't added to the others.
 */
function rewardsUpTo(floor: number): Reward[] {
  const floors = sortedFloors();
  const passed = floors.filter(({ id }) => id <= floor);
  const hasPassedAll = floors.length > 0 && passed.length === floors.length;
  const bestReward = hasPassedAll ? floors.at(-1)?.reward[0] : undefined;
  const totals = new Map<number, Reward>();
  for (const reward of passed.flatMap((row) => row.reward)) {
    if (reward === bestReward) continue;
    const [item, count, bind] = reward;
    // Whether an item is bound is taken from its first reward.
    const [, countBefore, firstBind] = totals.get(item) ?? [item, 0, bind];
    totals.set(item, [item, countBefore + count, firstBind]);
  }
  const others = [...totals.values()].sort(([a], [b]) => a - b);
  return bestReward ? [bestReward, ...others] : others;
}

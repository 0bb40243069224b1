import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { isFlagFightMode } from '../../../model/map/mapKinds';
import { tower } from '../../../play/tower';

/** Delay before the interface of a dungeon opens, so that the map begins to load first. */
const OPEN_MS = 100;

/** A dungeon, its maps, and the window from which players enter it. The window closes on arrival. */
type CopyScenes = readonly [type: CopyType, scenes: readonly number[], window?: number];

const dungeons: readonly CopyScenes[] = [
  [CopyType.Experience, [GConst.SCENE_EXP]],
  [CopyType.GuildBoss, [GConst.SCENE_GUILD_BOSS], GConst.WINDOW_MODULE_FACTION],
  [CopyType.SkyTower, [GConst.SCENE_TOWER], GConst.WINDOW_MODULE_TOWER],
  [CopyType.Tower, [GConst.HERO_COPY_BOSS]],
  [CopyType.GuildWar, [GConst.SCENE_GC_W, GConst.SCENE_GC_N], GConst.WINDOW_PK_DAILY],
  [CopyType.BossHome, [GConst.SCENE_BOSS_HOME], GConst.WINDOW_MODULE_BOSS_HOME],
  [CopyType.WuShuangArr, [...GConst.SCENE_WUSHUANG_ARR, ...GConst.SCENE_CROSS_WUSHUANG_ARR]],
  [
    CopyType.YaoShenBoss,
    [GConst.SCENE_YAOSHEN_BOSS, GConst.SCENE_YAOSHEN_BOSS_1],
    GConst.WINDOW_MODULE_CROSSSERVICE,
  ],
  [CopyType.CrossGuaJi, GConst.SCENE_CROSS_GUAJI_ARR, GConst.WINDOW_MODULE_BATTLEHANGUPVIEW],
  [CopyType.TeamTower, [GConst.SCENE_TEAM_TOWER], GConst.WINDOW_MODULE_TOWER],
  [CopyType.Type12, [GConst.SCENE_LOOT_MAP, GConst.SCENE_TIANDI_MAP, 891]],
  [CopyType.PersonalMap, [GConst.PERSON_COPY_BOSS]],
  [CopyType.Mirrors, [GConst.SCENE_JOB_MIRRORS]],
];

function open(type: CopyType): void {
  Observer.ins().notify(GameEvent.COMMAND_OPEN_COPY, { type });
}

/** Finds the dungeon to which a map belongs. */
function findDungeon(scene: number): CopyScenes | undefined {
  if (isFlagFightMode(scene)) return [CopyType.FlagFight, [scene]];
  // The secret realm uses the same map as the sky tower. It is the tower only while an attempt is going on.
  const isPossible = (type: CopyType) => type !== CopyType.SkyTower || tower.curEndTime > 0;
  return dungeons.find(([type, maps]) => maps.includes(scene) && isPossible(type));
}

/** The kind of dungeon to which a map belongs; `Unknown` for other maps. */
export const copyOf = (scene: number): CopyType => findDungeon(scene)?.[0] ?? CopyType.Unknown;

/** The player has entered a map: opens the interface of the dungeon a moment later if the map belongs to one. */
export function openCopyOf(scene: number): void {
  // The player may have left the last dungeon before its interface opened.
  TimerManager.clear(open, open);
  const [type, , window] = findDungeon(scene) ?? [];
  if (window) WindowManager.ins().closeWindow(window);
  if (type === CopyType.Type12) open(type);
  else if (type) TimerManager.once(OPEN_MS, open, open, [type]);
}

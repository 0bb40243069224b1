import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { isFlagFightMode } from '../../../model/map/mapKinds';
import { tower } from '../../../play/tower';

/** What the map loads first comes first. */
const OPEN_MS = 100;

type CopyScenes = readonly [type: CopyType, scenes: readonly number[], window?: number];

/** The scenes of each copy, and the window that led there and isn't needed any more. */
const scenes: readonly CopyScenes[] = [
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

/** The secret realm and the sky tower share a scene: whose it is now shows by the tower's time. */
const rowOf = (scene: number): CopyScenes | undefined =>
  isFlagFightMode(scene)
    ? [CopyType.FlagFight, [scene]]
    : scenes.find(
        ([type, all]) => all.includes(scene) && (type !== CopyType.SkyTower || tower.curEndTime > 0),
      );

/** The copy that a scene is, if it is one. */
export const copyOf = (scene: number): CopyType => rowOf(scene)?.[0] ?? CopyType.Unknown;

/** Opens the copy that a scene is, a moment after the player has come there. */
export function openCopyOf(scene: number): void {
  // Whoever was in the last one for a moment only.
  TimerManager.clear(open, open);
  const [type, , window] = rowOf(scene) ?? [];
  if (window) WindowManager.ins().closeWindow(window);
  if (type === CopyType.Type12) open(type);
  else if (type) TimerManager.once(OPEN_MS, open, open, [type]);
}

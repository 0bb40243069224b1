import { askToLeave } from '../../../../core/askToLeave';
import { CopyResultType, CopyType } from '../../../../core/enums';
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { GConst } from '../../../../core/GConst';
import { Observer } from '../../../../core/Observer';
import { registries } from '../../../../core/registries';
import { TimerManager } from '../../../../core/TimerManager';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { isSupporter, WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { dayData } from '../../../../model/day/dayData';
import { RoleModel } from '../../../../model/role/RoleModel';
import { OnHookManager } from '../../../../play/auto/OnHookManager';
import { BossBloodEvent } from '../../../../play/battle/BossBloodEvent';
import { sceneEntered } from '../../../../play/sceneWindows';
import { escapeMarkup } from '../../../../toolkit';
import { waysOut } from '../../../../ui/copies/copyKinds';
import { copyResults } from '../../../../ui/copies/copyResults';
import { MainTaskManager } from '../../../task/MainTaskManager';
import { BossAssistWin } from './BossAssistWin';
import { handleSummons } from './summons';
import { WorldBossService } from './WorldBossService';
import { WorldGuideMapView } from './WorldGuideMapView';

/** Milliseconds between the boss's death and the result window. */
const RESULT_MS = 300;
/** Milliseconds between the player's arrival and the beginning of the fight. */
const BEGIN_MS = 500;

/** The object to which the listeners and timers of this file belong. */
const owner = {};
const model = () => WorldBossModel.ins();
const service = () => WorldBossService.ins();

function onMapEntered(map: number): void {
  model().worldBossBelongName = '';
  if (!model().isWorldBossMap(map)) return;
  for (const window of [GConst.WINDOW_MODULE_BOSSFIGHT, GConst.WINDOW_MODULE_GUILD_HELP])
    WindowManager.ins().closeWindow(window);
  TimerManager.once(BEGIN_MS, owner, begin);
}

/**
 * The fight begins. If the scripted rival of the main task is here, the boss already belongs to him. A window explains to
 * the player how he becomes the owner.
 */
function begin(): void {
  if (!model().isWorldBossMap()) return;
  OnHookManager.ins().start();
  const task = MainTaskManager.ins();
  const isRivalHere = model().OnWorldBossPeople.some(({ name }) => name === task.playName);
  task.OwnerName = isRivalHere ? task.playName : '';
  if (!task.isWorldBossMap() || !isRivalHere) return;
  WindowManager.ins().openWindow(GConst.WORLD_GUIDE_MAP_VIEW);
}

function onOwner(_boss: number, name: string): void {
  if (!model().isWorldBossMap()) return;
  model().worldBossBelongName = name;
  // The boss has no owner now, so the rival of the main task isn't the owner, either.
  if (!name) MainTaskManager.ins().OwnerName = '';
}

/** The boss is dead: the result opens a moment later. */
function onBossDead(_map: number, isOwner: boolean): void {
  model().isOwner = isOwner;
  TimerManager.once(RESULT_MS, owner, showResult);
}

function showResult(): void {
  if (!model().isWorldBossMap()) return;
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_COPY_RESULT, { type: CopyResultType.WorldBoss });
}

function resultText(): string {
  const { isOwner, worldBossBelongName: name } = model();
  if (isOwner) return '恭喜您获得归属奖励';
  if (!name) return '很遗憾，没有玩家获得归属，以下是您的参与奖励';
  return `很遗憾,${escapeMarkup(name)}获得归属奖励`;
}

/** The player has clicked the exit button. A helper loses nothing, and isn't asked. */
function quit(): void {
  const { self, worldBossBelongName } = model();
  const leave = () => service().leave();
  const isOwner = worldBossBelongName === RoleModel.ins().info.name;
  if (isOwner) askToLeave('退出副本将清除归属状态，参与次数不会返还，是否确认退出', leave);
  else if (self && isSupporter(self)) leave();
  else askToLeave('退出副本参与次数不会返还，是否确认退出', leave);
}

function startServices(): void {
  service();
  handleSummons();
}

function askForData(): void {
  service().askForEntries();
  service().askWhoCalls();
}

/** Registers the world bosses, which many players fight together. */
export function contribute(): void {
  const { windows, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_GUILD_HELP, BossAssistWin);
  windows.register(GConst.WORLD_GUIDE_MAP_VIEW, WorldGuideMapView);
  services.add('world bosses', startServices);
  enterGameScene.add('world bosses', askForData);
  dayData.turned.add(() => service().askForEntries());
  sceneEntered.add(onMapEntered);
  Observer.ins().register(BossBloodEvent.UPDATE_BOSS_OWNER, owner, onOwner);
  Observer.ins().register(BattleBossEvent.WB_BOSS_SHOW_RESULT, owner, onBossDead);
  waysOut.push((map) => (model().isWorldBossMap(map) ? { quit } : undefined));
  copyResults[CopyResultType.WorldBoss] = {
    copy: CopyType.Unknown,
    won: () => ({ text: resultText(), rewards: model().wbDorpItemList }),
    closed: () => service().leave(),
  };
}

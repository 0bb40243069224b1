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
import { hearSummons } from './summons';
import { WorldBossService } from './WorldBossService';
import { WorldGuideMapView } from './WorldGuideMapView';

const [RESULT_MS, BEGIN_MS] = [300, 500];

const owner = {};
const model = () => WorldBossModel.ins();
const service = () => WorldBossService.ins();

function quit(): void {
  const { self, worldBossBelongName } = model();
  const leave = () => service().leave();
  if (worldBossBelongName === RoleModel.ins().info.name)
    askToLeave('退出副本将清除归属状态，参与次数不会返还，是否确认退出', leave);
  else if (self && isSupporter(self)) leave();
  else askToLeave('退出副本参与次数不会返还，是否确认退出', leave);
}

/** The fight begins. The boss of the main task has an owner already, whom the player learns to challenge. */
function begin(): void {
  if (!model().isWorldBossMap()) return;
  OnHookManager.ins().start();
  const task = MainTaskManager.ins();
  if (!task.isWorldBossMap()) return;
  task.OwnerName = task.playName;
  WindowManager.ins().openWindow(GConst.WORLD_GUIDE_MAP_VIEW);
}

function showResult(): void {
  if (model().isWorldBossMap())
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_COPY_RESULT, { type: CopyResultType.WorldBoss });
}

function resultText(): string {
  const { isOwner, worldBossBelongName: name } = model();
  if (isOwner) return '恭喜您获得归属奖励';
  if (!name) return '很遗憾，没有玩家获得归属，以下是您的参与奖励';
  return `很遗憾,${escapeMarkup(name)}获得归属奖励`;
}

/** Brings the bosses whom all fight together. */
export function contribute(): void {
  const { windows, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_GUILD_HELP, BossAssistWin);
  windows.register(GConst.WORLD_GUIDE_MAP_VIEW, WorldGuideMapView);
  services.add('world bosses', () => {
    service();
    hearSummons();
  });
  enterGameScene.add('world bosses', () => {
    service().askForEntries();
    service().askWhoCalls();
  });
  dayData.turned.add(() => service().askForEntries());
  const bus = Observer.ins();
  sceneEntered.add((scene) => {
    model().worldBossBelongName = '';
    if (!model().isWorldBossMap(scene)) return;
    for (const window of [GConst.WINDOW_MODULE_BOSSFIGHT, GConst.WINDOW_MODULE_GUILD_HELP])
      WindowManager.ins().closeWindow(window);
    TimerManager.once(BEGIN_MS, owner, begin);
  });
  bus.register(BossBloodEvent.UPDATE_BOSS_OWNER, owner, (_boss, name) => {
    if (!model().isWorldBossMap()) return;
    model().worldBossBelongName = name;
    // Nobody owns the boss: the rival of the main task doesn't either.
    if (!name) MainTaskManager.ins().OwnerName = '';
  });
  bus.register(BattleBossEvent.WB_BOSS_SHOW_RESULT, owner, (_map, isOwner) => {
    model().isOwner = isOwner;
    TimerManager.once(RESULT_MS, owner, showResult);
  });
  waysOut.push((scene) => (model().isWorldBossMap(scene) ? { quit } : undefined));
  copyResults[CopyResultType.WorldBoss] = {
    copy: CopyType.Unknown,
    won: () => ({ text: resultText(), rewards: model().wbDorpItemList }),
    closed: () => service().leave(),
  };
}

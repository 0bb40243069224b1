import { askToLeave } from '../../../core/askToLeave';
import { CopyResultType, CopyType } from '../../../core/enums';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { GameGlobal } from '../../../core/GameGlobal';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { dayData } from '../../../model/day/dayData';
import { sceneEntered } from '../../../play/sceneWindows';
import { tower } from '../../../play/tower';
import { copyKinds, waysOut } from '../../../ui/copies/copyKinds';
import { copyResults } from '../../../ui/copies/copyResults';
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { goHome } from '../../../world/travel';
import { CHOSEN_BUFFS, showChosenBuffs } from './chosenBuffs';
import { leaveTeamTower } from './leaveTeamTower';
import { SelectBuffView } from './SelectBuffView';
import { SelectedBuffView } from './SelectedBuffView';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';
import { TowerView } from './TowerView';
import { TowerWay } from './TowerWay';

/** What hangs on the scenes of the tower ends with them. */
function onScene(scene: number): void {
  const model = TowerModel.ins();
  model.isNext = false;
  if (scene !== GConst.SCENE_TOWER && scene !== GConst.SCENE_TEAM_TOWER) tower.endsAt = 0;
  if (scene !== GConst.SCENE_TEAM_TOWER) TowerService.ins().stopCount();
  // The ways there: the tower's own window, and a call in the chat.
  if (scene === GConst.SCENE_TEAM_TOWER_JIJIE)
    for (const window of [GConst.WINDOW_MODULE_TOWER, GConst.WINDOW_MODULE_CHAT])
      WindowManager.ins().closeWindow(window);
  if (scene === GConst.SCENE_TOWER && tower.endsAt > 0) {
    // The scene bears the name of the secret realm.
    GConst.curSceneName = '通天塔';
    if (GConst.lastSceneId !== scene) model.beganAt = model.curSingleIndex;
  }
  TowerService.ins().offerBuffs();
}

/** Beside the fight of one alone. */
function stageAlone(): Stage {
  const { curSingleIndex: floor, isNext, curWave, getCurIndexSingleCfg: row } = TowerModel.ins();
  const progress = isNext ? '本层已通过，前往下一层' : curWave > 0 ? `第${curWave}波妖物` : '妖物将至';
  return {
    name: `通天塔第${isNext ? floor - 1 : floor}层`,
    text: `${progress}${CHOSEN_BUFFS}`,
    follow: showChosenBuffs,
    endsAt: tower.endsAt,
    rewards: row?.reward,
  };
}

/** Brings the sky tower, which one climbs alone or with a team. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  const model = TowerModel.ins();
  windows.register(GConst.WINDOW_MODULE_TOWER, TowerView);
  windows.register(GConst.WINDOW_MODULE_SELECT_BUFF, SelectBuffView);
  windows.register(GConst.WINDOW_MODULE_SELECTED_BUFF, SelectedBuffView);
  icons.add(
    GConst.WINDOW_MODULE_TOWER,
    { hasRed: () => !model.isOpen || model.hasRed() },
    TowerEvent.GET_TOWER_INFO,
  );
  services.add(58, 'sky tower', () => {
    TowerService.ins();
    new TowerWay().start();
  });
  startGame.add(6, 'sky tower', () => TowerService.ins().reqCMD2284());
  dayData.turned.add(() => TowerService.ins().reqCMD2284());
  sceneEntered.add(onScene);
  waysOut.push((scene) =>
    scene === GConst.SCENE_TEAM_TOWER_JIJIE ? { title: '返回主城', quit: goHome } : undefined,
  );
  copyKinds.add(CopyType.SkyTower, {
    fights: true,
    wayOut: () => ({
      endsAt: tower.endsAt,
      quit: () => askToLeave(GameGlobal.ins.getLang('copy_tip13'), () => TowerService.ins().reqCMD2282()),
    }),
    page: () => stagePage(stageAlone, TowerEvent.GET_TOWER_INFO, TowerEvent.ENTRY_NEXT_LEVEL),
  });
  copyKinds.add(CopyType.TeamTower, {
    fights: true,
    wayOut: () => ({ quit: () => askToLeave(GameGlobal.ins.getLang('copy_tip13'), leaveTeamTower) }),
    page: () =>
      stagePage(
        () => ({
          name: `通天塔第${model.curTeamIndex}层`,
          text: `剩余复活次数：${tower.reliveTime}`,
          endsAt: tower.endsAt,
          rewards: model.getCurIndexTeamCfg?.reward,
        }),
        TowerEvent.GET_TOWER_INFO,
      ),
  });
  copyResults[CopyResultType.SkyTower] = {
    copy: CopyType.SkyTower,
    won: () => ({ text: `已登上通天塔第${model.curSingleIndex - 1}层`, rewards: model.climbRewards }),
  };
  copyResults[CopyResultType.TeamTower] = {
    copy: CopyType.TeamTower,
    won: () => ({
      text:
        model.curTeamIndex > model.getTeamMaxIndex
          ? '已登顶，通关全部楼层'
          : `共通过${model.curTeamIndex - 1}层`,
      rewards: model.getAllAwardByTeamTower(),
    }),
  };
}

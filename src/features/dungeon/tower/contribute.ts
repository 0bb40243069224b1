import { askToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { GameGlobal } from '../../../core/GameGlobal';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { neighbours } from '../../../model/neighbours';
import { settings } from '../../../net/settings';
import { MapManager } from '../../../play/MapManager';
import { sceneEntered } from '../../../play/sceneWindows';
import { tower } from '../../../play/tower';
import { copyKinds, waysOut } from '../../../ui/copies/copyKinds';
import { copyResults } from '../../../ui/copies/copyResults';
import { stagePage } from '../../../ui/copies/StagePage';
import { goHome } from '../../../world/travel';
import { SelectBuffView } from './SelectBuffView';
import { SelectedBuffView } from './SelectedBuffView';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';
import { TowerView } from './TowerView';
import { TowerWay } from './TowerWay';

/** Kind of the results of a team. */
const RESULT = 5;
const LEFT = 4;

/** Leads out of the tower of teams; home at least, where the server has no commands for the tower. */
function leaveTeamTower(): void {
  if (settings.towerCommands) TowerService.ins().reqCMD2282();
  else goHome();
  MapManager.ins().checkMapIden(LEFT, GConst.curSceneId);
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
  neighbours.dungeon.hasTowerTeamWon = () => model.curTeamIndex > 1;
  neighbours.dungeon.reqCMD2282 = () => TowerService.ins().reqCMD2282();
  sceneEntered.add(() => TowerService.ins().offerBuffs());
  waysOut.push((scene) =>
    scene === GConst.SCENE_TEAM_TOWER_JIJIE ? { title: '返回主城', quit: goHome } : undefined,
  );
  copyKinds.add(CopyType.TeamTower, {
    fights: true,
    wayOut: () => ({ quit: () => askToLeave(GameGlobal.ins.getLang('copy_tip13'), leaveTeamTower) }),
    page: () =>
      stagePage(
        () => ({
          name: `通天塔第${model.curTeamIndex}层`,
          text: `剩余复活次数：${tower.reliveTime}`,
          endsAt: model.curEndTime,
          rewards: model.getCurIndexTeamCfg?.reward,
        }),
        TowerEvent.GET_TOWER_INFO,
      ),
  });
  copyResults[RESULT] = {
    copy: CopyType.TeamTower,
    won: () => ({ text: `共通过${model.curTeamIndex - 1}层`, rewards: model.getAllAwardByTeamTower() }),
  };
}

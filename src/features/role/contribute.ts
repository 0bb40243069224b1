import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { RedPointManager } from '../../model/red/RedPointManager';
import { RedGroupEnum, RedUnitEnum } from '../../model/red/redIds';
import { FashionModel } from '../../model/role/FashionModel';
import { MedalModel } from '../../model/role/MedalModel';
import { MedalService } from '../../model/role/MedalService';
import { RankLevelManager } from '../../model/role/RankLevelManager';
import { roleHooks } from '../../model/role/roleHooks';
import { FashionService } from './fashion/FashionService';
import { MedalView } from './medal/MedalView';
import { OtherRoleView } from './others/OtherRoleView';
import { OtherTipsView } from './others/OtherTipsView';
import { RoleView } from './RoleView';

/** Brings the window of the own role, and its fashions. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_ROLE, RoleView);
  registries.windows.registerPage(GConst.WINDOW_MODULE_FASHIONTITLEVIEW, GConst.WINDOW_MODULE_ROLE, 3);
  registries.windows.register(GConst.WINDOW_MODULE_CHECH_PLAYER, OtherRoleView);
  registries.windows.register(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER, OtherTipsView);
  registries.windows.register(GConst.WINDOW_MODULE_MEDAL, MedalView);
  registries.icons.add(GConst.WINDOW_MODULE_ROLE, {
    setSeen(isSeen) {
      RankLevelManager.ins().start();
      RedPointManager.ins().sleep(RedUnitEnum.RoleRankUpgrade, !isSeen);
    },
    hasRed: () => RedPointManager.ins().getNodeState(RedGroupEnum.Role) === true,
  });
  registries.icons.add(GConst.WINDOW_MODULE_FASHIONTITLEVIEW, {
    hasRed: () => RedPointManager.ins().getUnitState(RedUnitEnum.FashionNode),
  });
  registries.icons.add(
    GConst.WINDOW_MODULE_MEDAL,
    { hasRed: () => MedalModel.ins().getNextAward() !== -1 },
    ...[operationEvents.PLAYER_ACHIEVE_LOGINDAY_UP, operationEvents.PLAYER_ACHIEVE_KILLBOSSNUM_UP],
  );
  registries.services.add('fashions', () => FashionService.ins());
  registries.services.add('medals', () => MedalService.ins());
  const model = () => FashionModel.ins();
  registries.enterGameScene.add('medals', () => {
    MedalModel.ins().setLocalCfg();
    MedalService.ins().reqMedal();
    MedalService.ins().askForMedals();
  });
  registries.firstMap.add('kinds of fashions', () => model().initCfg());
  registries.firstMap.add('fashions', () => FashionService.ins().askForFashions());
  const category = {
    loginDays: MedalModel.INDEX_LOGINDAY,
    level: MedalModel.INDEX_LEVELUP,
    bossKills: MedalModel.INDEX_KILLBOSS,
  };
  roleHooks.medalProgress.add((kind) => MedalModel.ins().checkObjByType(category[kind]));
  // Only the server counts attacks and strengthenings; both make the player stronger.
  roleHooks.powerChanged.add(() => MedalService.ins().askForMedals());
}

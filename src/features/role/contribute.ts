/*
 * Connects the role features to the shared `registries`, one group after another. Most entries are
 * functions that run later, so the models and services behind them are fetched when an entry is
 * called and not during registration. The groups meet in one place: the fashions are a page of the
 * window that `addRole` registers.
 */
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

/** The tab of the role window with the fashions. */
const FASHION_TAB = 3;

/** Registers the windows of the player's own role and of other players, the fashions and the medals. */
export function contribute(): void {
  addRole();
  addOtherPlayers();
  addFashions();
  addMedals();
}

function addRole(): void {
  const { windows, icons } = registries;
  windows.register(GConst.WINDOW_MODULE_ROLE, RoleView);
  icons.add(GConst.WINDOW_MODULE_ROLE, {
    setSeen(isSeen) {
      RankLevelManager.ins().start();
      // The flag is inverted: an icon that is seen passes false to `sleep`.
      RedPointManager.ins().sleep(RedUnitEnum.RoleRankUpgrade, !isSeen);
    },
    // Only an exact true marks the icon, so a state that is undefined leaves it unmarked.
    hasRed: () => RedPointManager.ins().getNodeState(RedGroupEnum.Role) === true,
  });
}

function addOtherPlayers(): void {
  registries.windows.register(GConst.WINDOW_MODULE_CHECH_PLAYER, OtherRoleView);
  registries.windows.register(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER, OtherTipsView);
}

function addFashions(): void {
  const { windows, icons, services, firstMap } = registries;
  // The number must match the order in `RoleView`, which hands the fashions to its `Tabs` as the
  // third page.
  windows.registerPage(GConst.WINDOW_MODULE_FASHIONTITLEVIEW, GConst.WINDOW_MODULE_ROLE, FASHION_TAB);
  icons.add(GConst.WINDOW_MODULE_FASHIONTITLEVIEW, {
    hasRed: () => RedPointManager.ins().getUnitState(RedUnitEnum.FashionNode),
  });
  services.add('fashions', () => FashionService.ins());
  firstMap.add('kinds of fashions', () => FashionModel.ins().initCfg());
  // Only sends the request. `FashionService.onOwned` handles the answer: it stores the list and
  // the worn fashions, then notifies `THE_RED_UPDATE`.
  firstMap.add('fashions', () => FashionService.ins().askForFashions());
}

function addMedals(): void {
  const { windows, icons, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_MEDAL, MedalView);
  icons.add(
    GConst.WINDOW_MODULE_MEDAL,
    { hasRed: () => MedalModel.ins().getNextAward() !== -1 },
    operationEvents.PLAYER_ACHIEVE_LOGINDAY_UP,
    operationEvents.PLAYER_ACHIEVE_KILLBOSSNUM_UP,
  );
  services.add('medals', () => MedalService.ins());
  // The local configuration is set before both requests are sent.
  enterGameScene.add('medals', () => {
    MedalModel.ins().setLocalCfg();
    MedalService.ins().reqMedal();
    MedalService.ins().askForMedals();
  });
  // Translates the kinds of the hook into the indexes of `MedalModel`: `level`, for example,
  // reaches `checkObjByType` as `INDEX_LEVELUP`. A new kind needs an entry here, or its index
  // would be undefined.
  const categories = {
    loginDays: MedalModel.INDEX_LOGINDAY,
    level: MedalModel.INDEX_LEVELUP,
    bossKills: MedalModel.INDEX_KILLBOSS,
  };
  roleHooks.medalProgress.add((kind) => MedalModel.ins().checkObjByType(categories[kind]));
  // Only the server counts attacks and strengthened pieces. Both raise the power, so the client asks again when it
  // changes.
  roleHooks.powerChanged.add(() => MedalService.ins().askForMedals());
}

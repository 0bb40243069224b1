import { GConst } from '../core/GConst';
import { Logger } from '../core/Logger';
import { registries } from '../core/registries';
import { SceneManager } from '../core/SceneManager';
import { contribute as contributeBag } from '../features/bag/contribute';
import { contribute as contributeChat } from '../features/chat/contribute';
import { contribute as contributeHeroes } from '../features/companion/heroes/contribute';
import { contribute as contributeMounts } from '../features/companion/mounts/contribute';
import { contribute as contributePets } from '../features/companion/pets/contribute';
import { contribute as contributeSummons } from '../features/companion/summon/contribute';
import { contribute as contributeFightsWithBosses } from '../features/dungeon/contribute';
import { contribute as contributeFurnace } from '../features/forge/furnace/contribute';
import { contribute as contributeRecycling } from '../features/forge/recycle/contribute';
import { contribute as contributeStrengthening } from '../features/forge/strengthen/contribute';
import { contribute as contributeHud } from '../features/hud/contribute';
import { contribute as contributeLinks } from '../features/links/contribute';
import { contribute as contributeMap } from '../features/map/contribute';
import { contribute as contributeMessages } from '../features/messages/contribute';
import { contribute as contributeRevival } from '../features/revive/contribute';
import { contribute as contributeRole } from '../features/role/contribute';
import { contribute as contributeSettings } from '../features/settings/contribute';
import { contribute as contributeSkillWindows } from '../features/skill/contribute';
import { contribute as contributeSocial } from '../features/social/contribute';
import { contribute as contributeTasks } from '../features/task/contribute';
import { MainTaskManager } from '../features/task/MainTaskManager';
import { contribute as contributeShop } from '../features/trade/shop/contribute';
import { contribute as contributeWelfare } from '../features/welfare/contribute';
import { CommonBinder } from '../gen/Common';
import { Common1Binder } from '../gen/Common1';
import { MyDetailService } from '../model/role/MyDetailService';
import { M2666Server } from '../net/M2666Server';
import { contribute as contributeFights } from '../play/battle/contribute';
import { contribute as contributeWorld } from '../play/contribute';
import { contribute as contributeSkills } from '../play/skill/contribute';
import { UiSettings } from '../toolkit';
import { contribute as contributeItems } from '../ui/contribute';
import { answerCore } from './coreAnswers';
import { LoadingView } from './login/LoadingView';
import { LoginService } from './login/LoginService';
import { LoginView } from './login/LoginView';
import { NewRoleView } from './login/NewRoleView';
import { RoleEnterService } from './login/RoleEnterService';
import { GameScene } from './scenes';
import { answerSubCommands } from './subCommands';
import { GMView } from './windows/GMView';
import { WelcomeView, welcomeOver } from './windows/WelcomeView';

/** Names the components that the toolkit itself shows. */
function initGUIConfig(): void {
  UiSettings.tooltipUrl = 'ui://Common/TooltipsWin';
  UiSettings.popupMenuUrl = 'ui://Common1/PopupMenu';
  UiSettings.globalWaitUrl = 'ui://Common/GlobalModalWaiting';
  UiSettings.windowWaitUrl = 'ui://Common/GlobalModalWaiting';
}

/** Tells the frame of every feature: its windows, its services and when each of its steps comes. */
export function contribute(): void {
  const { windows, services, interfaceReady, startGame } = registries;
  windows.register(GConst.WINDOW_MODULE_LOGIN, LoginView);
  windows.register(GConst.WINDOW_MODULE_LOADING, LoadingView);
  windows.register(GConst.WINDOW_MODULE_CREATEROLE, NewRoleView);
  windows.register(GConst.WINDOW_MODULE_GM, GMView);
  windows.register(GConst.WINDOW_MODULE_WELCOME, WelcomeView);

  services.add(1, 'login', () => LoginService.ins());
  services.add(2, 'role entry', () => RoleEnterService.ins());
  services.add(3, 'own role', () => MyDetailService.ins());
  services.add(42, 'sub-commands', () => M2666Server.ins());

  interfaceReady.add(1, 'common components', () => {
    CommonBinder.bindAll();
    Common1Binder.bindAll();
    initGUIConfig();
  });

  answerCore();
  answerSubCommands();
  contributeMessages();
  contributeWorld();
  contributeFights();
  contributeMap();
  contributeRevival();
  contributeItems();
  contributeBag();
  contributeSummons();
  contributeRecycling();
  contributeFurnace();
  contributeStrengthening();
  contributeHud();
  contributeFightsWithBosses();
  contributeHeroes();
  contributePets();
  contributeMounts();
  contributeRole();
  contributeSettings();
  contributeSkills();
  contributeSkillWindows();
  contributeChat();
  contributeSocial();
  contributeLinks();
  contributeShop();
  contributeTasks();
  contributeWelfare();
  welcomeOver.add(() => MainTaskManager.ins().onWelComHide());

  startGame.add(1, 'log', () => Logger.info('AppManager.startGame'));
  startGame.add(8, 'first sub-command', () => M2666Server.ins().reqCMD2666(30, 1));
  startGame.add(9, 'seven days', () => M2666Server.ins().reqCMD2666(140, 1));
  startGame.add(10, 'own role', () => MyDetailService.ins().onSendM1400());
  startGame.add(23, 'game scene', () => SceneManager.ins().runScene(GameScene));
}

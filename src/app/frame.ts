import { GConst } from '../core/GConst';
import { Logger } from '../core/Logger';
import { registries } from '../core/registries';
import { SceneManager } from '../core/windows/SceneManager';
import { CommonBinder } from '../gen/Common';
import { Common1Binder } from '../gen/Common1';
import { DayUpdateService } from '../model/day/DayUpdateService';
import { dayData } from '../model/day/dayData';
import { RechargeService } from '../model/day/RechargeService';
import { MyDetailService } from '../model/role/MyDetailService';
import { M2666Server } from '../net/M2666Server';
import { UiSettings } from '../toolkit';
import { answerCore } from './coreAnswers';
import { LoadingView } from './login/LoadingView';
import { LoginService } from './login/LoginService';
import { LoginView } from './login/LoginView';
import { MapCover } from './login/MapCover';
import { NewRoleView } from './login/NewRoleView';
import { RoleEnterService } from './login/RoleEnterService';
import { GameScene } from './scenes';
import { shades } from './shades';
import { answerSubCommands } from './subCommands';

/** Names the components that the toolkit itself shows. */
function initGUIConfig(): void {
  UiSettings.tooltipUrl = 'ui://Common/TooltipsWin';
  UiSettings.popupMenuUrl = 'ui://Common1/PopupMenu';
  UiSettings.shades = shades;
  UiSettings.globalWaitUrl = 'ui://Common/GlobalModalWaiting';
}

/** Brings the frame itself: login, loading, the first greeting, and what the core asks of others. */
export function contribute(): void {
  const { windows, services, interfaceReady, startGame } = registries;
  windows.register(GConst.WINDOW_MODULE_LOGIN, LoginView);
  windows.register(GConst.WINDOW_MODULE_LOADING, LoadingView);
  windows.register(GConst.WINDOW_MODULE_CREATEROLE, NewRoleView);

  services.add('login', () => LoginService.ins());
  services.add('role entry', () => RoleEnterService.ins());
  services.add('own role', () => MyDetailService.ins());
  services.add('day', () => {
    DayUpdateService.ins();
    RechargeService.ins();
  });
  services.add('sub-commands', () => M2666Server.ins());

  interfaceReady.add('common components', () => {
    CommonBinder.bindAll();
    Common1Binder.bindAll();
    initGUIConfig();
  });

  answerCore();
  answerSubCommands();

  startGame.add('log', () => Logger.info('AppManager.startGame'));
  startGame.add('first sub-command', () => M2666Server.ins().ask(30, 1));
  startGame.add('seven days', () => M2666Server.ins().ask(140, 1));
  startGame.add('recharging', () => RechargeService.ins().initData());
  const askAge = () => M2666Server.ins().ask(59, 1);
  startGame.add('age of the server', askAge);
  dayData.turned.add(askAge);
  startGame.add('own role', () => MyDetailService.ins().askForRole());
  startGame.add('game scene', () => {
    // Before the loading window goes, as it has the same pictures; and again, above the main window.
    const cover = new MapCover();
    cover.show();
    SceneManager.ins().runScene(GameScene);
    cover.show();
  });
}

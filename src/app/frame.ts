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
import { MapCover } from './login/MapCover';
import { NewRoleView } from './login/NewRoleView';
import { RoleEnterService } from './login/RoleEnterService';
import { GameScene } from './scenes';
import { shades } from './shades';
import { answerSubCommands } from './subCommands';

/** Registers everything that belongs to no feature: the way into the game, and shared data of the player and the day. */
export function contribute(): void {
  addWindows();
  addServices();
  addFirstRequests();
  registries.interfaceReady.add('common components', bindCommonComponents);
  registries.startGame.add('game scene', enterGame);
  answerCore();
  answerSubCommands();
}

function addWindows(): void {
  const { windows } = registries;
  windows.register(GConst.WINDOW_MODULE_LOADING, LoadingView);
  windows.register(GConst.WINDOW_MODULE_CREATEROLE, NewRoleView);
}

function addServices(): void {
  const { services } = registries;
  services.add('login', () => LoginService.ins());
  services.add('role entry', () => RoleEnterService.ins());
  services.add('own role', () => MyDetailService.ins());
  services.add('day', () => {
    DayUpdateService.ins();
    RechargeService.ins();
  });
  services.add('sub-commands', () => M2666Server.ins());
}

/** The requests that the client sends when the player enters the game. */
function addFirstRequests(): void {
  const { startGame } = registries;
  const askServerAge = () => M2666Server.ins().ask(59, 1);
  startGame.add('log', () => Logger.info('AppManager.startGame'));
  startGame.add('first sub-command', () => M2666Server.ins().ask(30, 1));
  startGame.add('seven days', () => M2666Server.ins().ask(140, 1));
  startGame.add('recharging', () => RechargeService.ins().initData());
  startGame.add('age of the server', askServerAge);
  dayData.turned.add(askServerAge);
  startGame.add('own role', () => MyDetailService.ins().askForRole());
}

function bindCommonComponents(): void {
  CommonBinder.bindAll();
  Common1Binder.bindAll();
  initGUIConfig();
}

/** Tells the toolkit which components it uses for tooltips, menus and waiting signs. */
function initGUIConfig(): void {
  UiSettings.tooltipUrl = 'ui://Common/TooltipsWin';
  UiSettings.popupMenuUrl = 'ui://Common1/PopupMenu';
  UiSettings.shades = shades;
  UiSettings.globalWaitUrl = 'ui://Common/GlobalModalWaiting';
}

/** Starts the game. A copy of the loading window covers it until the map is loaded. */
function enterGame(): void {
  const cover = new MapCover();
  // Show the cover before the scene changes. Otherwise the pictures that it needs are unloaded.
  cover.show();
  SceneManager.ins().runScene(GameScene);
  // The new scene has opened the main window above the cover. Bring the cover to the front again.
  cover.show();
}

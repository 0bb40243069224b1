/*
 * Registers the settings window, the two settings services, and two requests for stored settings
 * that go out when the game starts. The services are passed as functions, so nothing is created
 * until the registry calls them.
 */
import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SettingService } from '../../model/settings/SettingService';
import { AssistWindowView } from './AssistWindowView';

/** Adds the player's settings and their window. */
export function contribute(): void {
  const { services, startGame, windows } = registries;
  windows.register(GConst.WINDOW_MODULE_ASSIST, AssistWindowView);
  services.add('changes of settings', () => AssistSettingManager.ins());
  services.add('settings', () => SettingService.ins());
  startGame.add('settings', () => SettingService.ins().reqCookie());
  startGame.add('pick settings', () => SettingService.ins().reqPick());
}

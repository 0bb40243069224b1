import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { WindowManager } from '../../core/WindowManager';
import { neighbours } from '../../model/neighbours';
import { RedPointManager } from '../../model/red/RedPointManager';
import { roleHooks } from '../../model/role/roleHooks';
import { GameMainView } from './GameMainView';

const mainWindow = () => WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN) as GameMainView | null;

/** Brings the main window, which frames the map. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_MAIN, GameMainView);
  registries.services.add(0, 'red points', () => RedPointManager.ins());
  registries.enterGameScene.add(10, 'main window', () =>
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_MAIN),
  );
  roleHooks.experienceGained.add((gain) => mainWindow()?.showExpFont(gain));
  neighbours.hud.upLiZhiEffHander = () => mainWindow()?.upLiZhiEffHander();
  neighbours.hud.showExpEffect1 = (from) => mainWindow()?.showExpEffect1(from);
}

/*
 * Hooks the play code into the program's start by adding named callbacks to the shared registries
 * and to `roleHooks`. The `ins()` calls stand inside those callbacks, so the registries decide
 * when they happen. The fights and the skills add their own parts through the two calls at the
 * end.
 */
import { registries } from '../core/registries';
import { bindHeadBars } from '../figures/bars/bindHeadBars';
import { PoolAnimation } from '../figures/PoolAnimation';
import { SceneUnit } from '../figures/SceneUnit';
import { roleHooks } from '../model/role/roleHooks';
import { ClientMovieManager } from '../world/ClientMovieManager';
import { PkModeService } from '../world/PkModeService';
import { Render } from '../world/Render';
import { SceneService } from '../world/SceneService';
import { contribute as battle } from './battle/contribute';
import { KeyboardManager } from './input/KeyboardManager';
import { MapManager } from './MapManager';
import { contribute as skill } from './skill/contribute';

/** Registers the map, its figures, the fights and the skills. */
export function contribute(): void {
  const { services, interfaceReady, startGame, enterGameScene } = registries;
  services.add('scene', () => {
    SceneService.ins();
    PkModeService.ins();
  });
  services.add('statics', () => ClientMovieManager.ins());
  services.add('frames', () => Render.ins());
  interfaceReady.add('head bars', bindHeadBars);

  startGame.add('keys', () => KeyboardManager.ins().init());
  startGame.add('pools', () => {
    // The pool's functions are assigned without their class, so an ordinary method called through
    // `SceneUnit` would not have `PoolAnimation` as its `this`. Both fields are static and so
    // shared by all units.
    SceneUnit.recycleHandler = PoolAnimation.recycle;
    SceneUnit.checkCreate = PoolAnimation.checkOpen;
  });
  startGame.add('scene', () => SceneService.ins().reqGlobalData());
  enterGameScene.add('map', () => MapManager.ins().open());
  // The first map creates `MapManager`, because its figures need the loaded packages.
  roleHooks.enterMap.add((scene, x, y) => MapManager.ins().loadScene(scene, x, y));
  battle();
  skill();
}

import { SceneStep } from '../core/enums';
import { LoginEvent } from '../core/events/LoginEvent';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { registries } from '../core/registries';
import { BaseScene } from '../core/windows/BaseScene';
import { LayerManager } from '../core/windows/LayerManager';
import { WindowManager } from '../core/windows/WindowManager';
import { Host } from '../engine';
import { SOCKET_CLOSE, SOCKET_ERROR } from '../net/CSSocket';

const openLogin = () => WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_LOGIN);

/** The scene in which the player logs in. */
export class LoginScene extends BaseScene {
  override onEnter(): void {
    GConst.sceneStep = SceneStep.Login;
    this.addLayer(LayerManager.LAYER_MAIN);
    // If the native shell (the phone app around the page) has chosen a server, it also logs the player in. The login
    // window opens only if that fails.
    if (!Host.globals.currSeverName) openLogin();
    Host.globals.currSeverName = undefined;
    for (const event of [LoginEvent.REFUSED, LoginEvent.SERVER_UNKNOWN, SOCKET_CLOSE, SOCKET_ERROR])
      Observer.ins().register(event, this, openLogin, []);
  }

  override onExit(): void {
    Observer.ins().offAllCaller(this);
    super.onExit();
  }
}

/** The scene in which a new player creates his character. */
export class CreateRoleScene extends BaseScene {
  override onEnter(): void {
    GConst.sceneStep = SceneStep.CreateRole;
    this.addLayer(LayerManager.LAYER_MAIN);
    this.addLayer(LayerManager.LAYER_UI);
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CREATEROLE);
  }
}

/** The scene with the loading window, which loads the tables and the interface. */
export class LoadingScene extends BaseScene {
  override onEnter(): void {
    GConst.sceneStep = SceneStep.Loading;
    this.addLayer(LayerManager.LAYER_MAIN);
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_LOADING);
  }
}

/** The scene of the game itself. The map is its lowest layer. */
export class GameScene extends BaseScene {
  override onEnter(): void {
    GConst.sceneStep = SceneStep.Game;
    this.addLayerAt(LayerManager.LAYER_MAP, 0);
    this.addLayer(LayerManager.LAYER_MAIN);
    this.addLayer(LayerManager.LAYER_UI);
    this.addLayer(LayerManager.LAYER_NOTIFY);
    this.addLayer(LayerManager.LAYER_OTHER);
    registries.enterGameScene.run();
  }
}

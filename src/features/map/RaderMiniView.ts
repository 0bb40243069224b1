import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { serverNow } from '../../core/serverDate';
import { shell } from '../../core/shell';
import { TimerManager } from '../../core/TimerManager';
import { timeText } from '../../core/texts/times';
import { ZelLang } from '../../core/texts/ZelLang';
import { WindowManager } from '../../core/windows/WindowManager';
import type { PointerInfo } from '../../engine';
import { UI_MapInfo } from '../../gen/Main';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { M2666Server } from '../../net/M2666Server';
import { MapManager } from '../../play/MapManager';
import type { MiniMap2 } from '../../play/minimap/MiniMap2';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';

/** Size of the visible part of the small map, in pixels of its picture. */
const VISIBLE = { width: 130, height: 75 };
const SECOND_MS = 1000;
/** Time between two measurements of the network. */
const NETWORK_MS = 5000;
/** The highest strength of a weak network. */
const WEAK = 50;
/** The highest strength of a fair network. */
const FAIR = 70;

/**
 * Returns the start of the visible part along one side of the map, so that `middle` is in its middle. At the edges of
 * the map, the visible part stays inside.
 */
const startOf = (middle: number, visibleSize: number, mapSize: number) =>
  Math.min(Math.max(middle - visibleSize / 2, 0), mapSize - visibleSize);

/** The corner of the main window with the small map, the player's place, the time, and the state of the device. */
export class RaderMiniView extends UI_MapInfo {
  private smallMap!: MiniMap2;

  initPanel(): void {
    this.listenToGame();
    this.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_MAP));
    this.m_gm.onClick(this, openGmWindow);
    this.showGm();
    this.showSafety(GConst.ISSAFE);
    this.showPlace();
    this.showMapName();
    this.addSmallMap();
    TimerManager.loop(SECOND_MS, this, this.showTime);
    TimerManager.loop(NETWORK_MS, this, this.askNetwork);
    this.showTime();
    this.askNetwork();
  }

  private listenToGame(): void {
    const bus = Observer.ins();
    bus.register(M2666Server.GM_OPENED, this, this.showGm);
    bus.register(SceneObjEvent.MAINPLAYER_UPDATE_POS, this, this.showPlace);
    bus.register(SceneEvent.SCENE_OBJECT_LOAD, this, () => this.showPlace());
    bus.register(operationEvents.SAFE_AREA_CHANGED, this, this.showSafety);
    bus.register(SceneEvent.LOADING, this, () => this.showMapName());
    bus.register(GameEvent.PHONE_POWER_CHANGE, this, this.showPower);
  }

  private addSmallMap(): void {
    this.smallMap = MapManager.ins().getMiniMapIns();
    // The picture may load before the player's first place is known. Without this, it would cover the whole screen.
    this.smallMap.scrollRect = { x: 0, y: 0, ...VISIBLE };
    this.smallMap.setCallback(() => this.showMapName(), this.updateCoord.bind(this));
    this.m_minmap.node = this.smallMap;
  }

  showMapName(): void {
    this.m_posName.text = GConst.curSceneName;
  }

  /** Shows the cell that the player has reached. `localX` and `localY` are its place on the small map. */
  updateCoord(x: number, y: number, localX: number, localY: number): void {
    const { smallMap } = this;
    this.m_pos.text = `(${x},${y})`;
    smallMap.scrollRect = {
      x: startOf(localX, VISIBLE.width, smallMap.getRealWidth()),
      y: startOf(localY, VISIBLE.height, smallMap.getRealHeight()),
      width: VISIBLE.width,
      height: VISIBLE.height,
    };
    this.showSafety(ZelAstar.isSafePoint(x, y));
  }

  private showPlace(): void {
    const { myPlayer } = BaseSceneManager;
    if (!myPlayer) {
      this.m_pos.text = '';
      return;
    }
    const { x, y } = ZelMapUtil.toLogicByXY(myPlayer.x, myPlayer.y);
    this.m_pos.text = `(${x},${y})`;
  }

  /** Shows whether players may fight here. */
  private showSafety(isSafeArea: boolean): void {
    const isSafe = isSafeArea || !GConst.CAN_PK;
    this.m_posType.text = ZelLang.getLang(isSafe ? 'scene_area_safe1' : 'scene_area_danger1');
  }

  /** Shows the button for game masters, if the player is one. */
  private showGm(): void {
    this.m_gm.visible = GConst.opengm;
  }

  private showTime(): void {
    this.m_timeTxt.text = timeText(serverNow());
  }

  private askNetwork(): void {
    shell.askNetworkStrength((strength) => {
      this.m_wifi.m_c1.selectedIndex = networkPageOf(strength);
    });
  }

  /** Shows the charge of the device's battery. The app sends both numbers as texts. */
  private showPower(charge: string, maxCharge: string): void {
    this.m_power.max = Number(maxCharge);
    this.m_power.value = Number(charge);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_MapInfo.URL]: RaderMiniView;
  }
}

/** Opens the window for game masters. The click must not reach the small map below the button. */
function openGmWindow(click: PointerInfo): void {
  click.stop();
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_GM);
}

/** The page of the layout for a strength of the network: 0 for weak, 1 for fair, 2 for strong. */
function networkPageOf(strength: number): number {
  if (strength <= WEAK) return 0;
  return strength <= FAIR ? 1 : 2;
}

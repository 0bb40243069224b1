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
import { UI_MapInfo } from '../../gen/Main';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { M2666Server } from '../../net/M2666Server';
import { MapManager } from '../../play/MapManager';
import type { MiniMap2 } from '../../play/minimap/MiniMap2';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';

/** What is seen of the small map, in its own units. */
const [WIDTH, HEIGHT] = [130, 75];
const CLOCK_MS = 1000;
const NETWORK_MS = 5000;
/** A strength up to these is weak, or fair. */
const [WEAK, FAIR] = [50, 70];

const along = (middle: number, size: number, whole: number) =>
  Math.min(Math.max(middle - size / 2, 0), whole - size);

/** The corner of the main window that tells where the player is. */
export class RaderMiniView extends UI_MapInfo {
  private radar!: MiniMap2;

  initPanel(): void {
    const bus = Observer.ins();
    bus.register(M2666Server.GM_OPENED, this, this.showGm);
    bus.register(SceneObjEvent.MAINPLAYER_UPDATE_POS, this, this.showPlace);
    bus.register(SceneEvent.SCENE_OBJECT_LOAD, this, () => this.showPlace());
    bus.register(operationEvents.SAFE_AREA_CHANGED, this, this.showSafety);
    bus.register(SceneEvent.LOADING, this, () => this.showMapName());
    bus.register(GameEvent.PHONE_POWER_CHANGE, this, this.showPower);
    this.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_MAP));
    this.m_gm.onClick(this, (info) => {
      info.stop();
      WindowManager.ins().openWindow(GConst.WINDOW_MODULE_GM);
    });
    this.showGm();
    this.showSafety(GConst.ISSAFE);
    this.showPlace();
    this.showMapName();
    this.radar = MapManager.ins().getMiniMapIns();
    // The picture may come before the first place.
    this.radar.scrollRect = { x: 0, y: 0, width: WIDTH, height: HEIGHT };
    this.radar.setCallback(() => this.showMapName(), this.updateCoord.bind(this));
    this.m_minmap.node = this.radar;
    TimerManager.loop(CLOCK_MS, this, this.showTime);
    TimerManager.loop(NETWORK_MS, this, this.askNetwork);
    this.showTime();
    this.askNetwork();
  }

  showMapName(): void {
    this.m_posName.text = GConst.curSceneName;
  }

  /** The own player has come to a cell, which lies there on the small map. */
  updateCoord(x: number, y: number, localX: number, localY: number): void {
    const { radar } = this;
    this.m_pos.text = `(${x},${y})`;
    radar.scrollRect = {
      x: along(localX, WIDTH, radar.getRealWidth()),
      y: along(localY, HEIGHT, radar.getRealHeight()),
      width: WIDTH,
      height: HEIGHT,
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

  private showSafety(isSafe: boolean): void {
    this.m_posType.text = ZelLang.getLang(`scene_area_${!GConst.CAN_PK || isSafe ? 'safe1' : 'danger1'}`);
  }

  private showGm(): void {
    this.m_gm.visible = GConst.opengm;
  }

  private showTime(): void {
    this.m_timeTxt.text = timeText(serverNow());
  }

  private askNetwork(): void {
    shell.askNetworkStrength((strength) => {
      this.m_wifi.m_c1.selectedIndex = strength <= WEAK ? 0 : strength <= FAIR ? 1 : 2;
    });
  }

  private showPower(...[level, most]: string[]): void {
    this.m_power.max = Number(most);
    this.m_power.value = Number(level);
  }
}

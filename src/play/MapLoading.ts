import { GConst } from '../core/GConst';
import { LoaderRes } from '../core/LoaderRes';
import { Logger } from '../core/Logger';
import { notices } from '../core/notices';
import { ResUrl } from '../core/ResUrl';
import { shell } from '../core/shell';
import { TimerManager } from '../core/TimerManager';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { SceneService } from '../world/SceneService';

/** Milliseconds after which the client asks again for the player's own data. */
const TOO_LONG_MS = 8000;

/** Loads what the player needs before he can act on a map: the map's grid and his own data. */
export class MapLoading {
  /** Counts the maps that were entered, so that a late grid of an earlier map is ignored. */
  private loads = 0;

  constructor(private readonly enter: (grid: ArrayBuffer) => void) {}

  /** Loads the grid of the current map. The player's own data have been requested already. */
  start(): void {
    notices.withdraw(this);
    TimerManager.once(TOO_LONG_MS, this, this.onLate);
    this.loads++;
    void this.loadGrid(this.loads);
  }

  /** Ends the loading, because the grid and the player's own data have arrived. */
  end(): void {
    TimerManager.clear(this, this.onLate);
    notices.withdraw(this);
  }

  private async loadGrid(load: number): Promise<void> {
    const map = GConst.curMapId;
    const url = ResUrl.revertUrl(`scene/${map}/${map}.wrd`);
    const file = await LoaderRes.loadAsync<ArrayBuffer>([{ url, type: 'bytes' }]);
    // The player has entered another map meanwhile.
    if (load !== this.loads) return;
    if (file) this.enter(file);
    else this.offerAgain(() => void this.loadGrid(load));
  }

  /**
   * The player can't act while his own data are missing. Requests them once more; if they are late again, asks the
   * player what to do.
   */
  private onLate(isSecond = false): void {
    const { isLoaded, hasOwnInfo } = BaseSceneManager;
    const { curSceneId, curMapId } = GConst;
    const state = [
      '场景配置：',
      isLoaded,
      '个人信息：',
      hasOwnInfo,
      'sceneId: ',
      curSceneId,
      'mapId: ',
      curMapId,
    ];
    Logger.info('加载失败。。。', ...state);
    if (hasOwnInfo) return;
    if (isSecond) this.offerAgain(() => this.askAgain());
    else this.askAgain();
  }

  /** Requests the player's own data once more. */
  private askAgain(): void {
    if (BaseSceneManager.hasOwnInfo) return;
    SceneService.ins().reqMySceneInfo();
    TimerManager.once(TOO_LONG_MS, this, this.onLate, [true]);
  }

  /** Asks the player whether to load the map again or to restart the game. Closing the question loads it again, too. */
  private offerAgain(again: () => void): void {
    const restart = { label: '刷新游戏', run: () => shell.restart() };
    const retry = { label: '重新加载', run: again, isDefault: true };
    notices.choose('地图加载失败，请检查网络后重试', this, restart, retry);
  }
}

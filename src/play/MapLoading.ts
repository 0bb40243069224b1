import { GConst } from '../core/GConst';
import { LoaderRes } from '../core/LoaderRes';
import { Logger } from '../core/Logger';
import { notices } from '../core/notices';
import { ResUrl } from '../core/ResUrl';
import { shell } from '../core/shell';
import { TimerManager } from '../core/TimerManager';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { SceneService } from '../world/SceneService';

const TOO_LONG_MS = 8000;

/** Brings what a map can't be entered without: its grid, and the own player's record. */
export class MapLoading {
  private loads = 0;

  constructor(private readonly enter: (grid: ArrayBuffer) => void) {}

  /** Fetches the grid of the current map; the own record has been asked for. */
  start(): void {
    notices.withdraw(this);
    TimerManager.once(TOO_LONG_MS, this, this.onLate);
    void this.loadGrid(++this.loads);
  }

  /** Both are there. */
  end(): void {
    TimerManager.clear(this, this.onLate);
    notices.withdraw(this);
  }

  private async loadGrid(load: number): Promise<void> {
    const map = GConst.curMapId;
    const url = ResUrl.revertUrl(`scene/${map}/${map}.wrd`);
    const file = await LoaderRes.loadAsync<ArrayBuffer>([{ url, type: 'bytes' }]);
    // A second transfer has overtaken this one.
    if (load !== this.loads) return;
    if (file) this.enter(file);
    else this.offerAgain(() => void this.loadGrid(load));
  }

  /** A map without the own record takes no click: it is asked for once more, then the player is told. */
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

  private askAgain(): void {
    if (BaseSceneManager.hasOwnInfo) return;
    SceneService.ins().reqMySceneInfo();
    TimerManager.once(TOO_LONG_MS, this, this.onLate, [true]);
  }

  /** Closing the question tries again too. */
  private offerAgain(again: () => void): void {
    const restart = { label: '刷新游戏', run: () => shell.restart() };
    const retry = { label: '重新加载', run: again, isDefault: true };
    notices.choose('地图加载失败，请检查网络后重试', this, restart, retry);
  }
}

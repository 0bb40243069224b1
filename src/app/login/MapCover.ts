import { GConst } from '../../core/GConst';
import { LoaderRes } from '../../core/LoaderRes';
import { ResUrl } from '../../core/ResUrl';
import { WindowManager } from '../../core/windows/WindowManager';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { BAR_MS, LoadingView, Step } from './LoadingView';

/** If the picture of the map hasn't loaded after this time, the map is shown without it. */
const MAX_WAIT_MS = 3000;

/**
 * Looks like the loading window, and covers the game until the map and the data of the player have arrived. Then it
 * removes itself.
 */
export class MapCover extends LoadingView {
  /** Everything except the map's picture is loaded: how long the cover has waited for this picture, in milliseconds. */
  private waited = 0;

  override InitUI(): void {
    super.InitUI();
    const { m_type, m_tips, m_bar } = this.view;
    const before = WindowManager.ins().getShown(GConst.WINDOW_MODULE_LOADING) as LoadingView | null;
    m_type.selectedIndex = Step.Entering;
    m_tips.selectedIndex = before?.view.m_tips.selectedIndex ?? m_tips.selectedIndex;
    m_bar.value = before?.view.m_bar.value ?? 0;
  }

  override onShown(): void {
    this.scope.loop(BAR_MS, this.update);
  }

  private update(turns: number): void {
    this.moveBar();
    if (!BaseSceneManager.isReady) return;
    const picture = LoaderRes.getRes(ResUrl.getSceneMosicaUrl(GConst.curMapId));
    this.waited += turns * BAR_MS;
    if (!picture && this.waited < MAX_WAIT_MS) return;
    this.hideImmediately();
    this.dispose();
  }
}

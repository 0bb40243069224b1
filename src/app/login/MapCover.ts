import { GConst } from '../../core/GConst';
import { LoaderRes } from '../../core/LoaderRes';
import { ResUrl } from '../../core/ResUrl';
import { WindowManager } from '../../core/windows/WindowManager';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { BAR_MS, LoadingView, Step } from './LoadingView';

/** A map whose picture doesn't come is shown without it. */
const PATIENCE_MS = 3000;

/** Keeps the picture of the loading window over the game until there is a map to see, and the player's own values. */
export class MapCover extends LoadingView {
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
    this.scope.loop(BAR_MS, this.look);
  }

  private look(turns: number): void {
    this.moveBar();
    if (!BaseSceneManager.isReady) return;
    const picture = LoaderRes.getRes(ResUrl.getSceneMosicaUrl(GConst.curMapId));
    this.waited += turns * BAR_MS;
    if (!picture && this.waited < PATIENCE_MS) return;
    this.hideImmediately();
    this.dispose();
  }
}

import { BaseView, type BinderClass } from '../../core/windows/BaseView';
import { Host } from '../../engine';
import type { Component } from '../../toolkit';

/** How long the client waits for an answer of the server. */
const SILENCE_MS = 15_000;
/** Message for a player who wants to reload the page while there is no network. */
export const OFFLINE = '没有网络，请连接网络后再刷新';

/**
 * Base class of the windows on the way into the game: login, creation of a character, loading. Each fills the screen,
 * and is removed from memory when it closes. Until the window is loaded, the page itself shows a notice, so that the
 * player never sees an empty screen.
 */
export abstract class EntranceView<View extends Component> extends BaseView<View> {
  constructor(binder: BinderClass<View>) {
    super(binder);
    this.isEsc = false;
    this.isClearPackRes = true;
  }

  override get isBeingRead(): boolean {
    return true;
  }

  override show(): void {
    if (!this.initedOk) Host.showNotice('正在加载…');
    super.show();
  }

  override onShowAnimation(): void {
    Host.showNotice(null);
    this.fillStage();
  }

  override onResize(): void {
    this.fillStage();
  }

  /** Call this after each request. If the server doesn't answer in time, `onSilence` is called. */
  protected awaitReply(): void {
    this.scope.once(SILENCE_MS, this.onSilence);
  }

  /** Tells the player that the server doesn't answer, and lets him try again. */
  protected abstract onSilence(): void;

  protected override onLoadFailed(): void {
    Host.showFailure('加载失败，请检查网络');
  }
}

import { BaseView, type BinderClass } from '../../core/windows/BaseView';
import { Host } from '../../engine';
import type { Component } from '../../toolkit';

/** A server that says nothing for so long says nothing at all. */
const SILENCE_MS = 15_000;
/** A new start would only lose what is there. */
export const OFFLINE = '没有网络，请连接网络后再刷新';

/**
 * Base of the windows on the way into the game. Each fills the screen and is gone for good once it is left.
 * None may ever leave the player with nothing to read or to do: until it stands, the page itself speaks.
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

  /** Something was asked of the server; every call starts the wait anew. */
  protected awaitReply(): void {
    this.scope.once(SILENCE_MS, this.onSilence);
  }

  /** The server doesn't answer: say so, and offer a way on. */
  protected abstract onSilence(): void;

  protected override onLoadFailed(): void {
    Host.showNotice('加载失败，请检查网络');
  }
}

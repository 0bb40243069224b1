import type { Component } from '../../toolkit';
import { GConst } from '../GConst';
import { BaseView, type BinderClass } from './BaseView';

interface PopupOptions {
  /** Whether the pop-up is modal. The Escape key doesn't close a modal pop-up, and the player can't drag it. */
  modal?: boolean;
  /** Whether the pop-up opens in the middle of the stage. */
  centred?: boolean;
}

/**
 * The base class of pop-ups: small windows that close when the player clicks beside them. `open` stores the data and
 * opens the pop-up, and `fill` shows the data as soon as the content is loaded.
 */
export abstract class Popup<View extends Component, Data = void> extends BaseView<View> {
  declare data: Data;

  constructor(binder: BinderClass<View>, { modal = true, centred = true }: PopupOptions = {}) {
    super(binder);
    this.name = GConst.POPKEY;
    this.modal = modal;
    // The window from which the pop-up was opened may use the same pictures.
    this.isClearRes = false;
    if (centred) this.center(true);
  }

  /** Opens the pop-up with these data. If it is open already, it comes to the front and shows the new data. */
  open(data: Data): void {
    const isReady = this.initedOk && this.isShowing;
    this.data = data;
    this.show();
    if (isReady) this.refill();
  }

  /** Runs once for each call of `open`: show `data` here. */
  protected fill(): void {}

  protected override doShowAnimation(): void {
    super.doShowAnimation();
    if (this.initedOk && this.isShowing) this.refill();
  }

  private refill(): void {
    this.fill();
    // The new data may have changed the size.
    this.keepInPlace();
  }
}

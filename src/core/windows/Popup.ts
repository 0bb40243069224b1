import type { Component } from '../../toolkit';
import { GConst } from '../GConst';
import { BaseView, type BinderClass } from './BaseView';

/** How a pop-up differs from the others. */
interface PopupOptions {
  /** False leaves what lies below within reach. */
  modal?: boolean;
  /** False for one that finds its own place. */
  centred?: boolean;
}

/**
 * A small window over all others; a click beside it closes it. `open` takes what it shows, also while its
 * content is still on the way, and `fill` puts that on the screen: once for each opening.
 */
export abstract class Popup<View extends Component, Data = void> extends BaseView<View> {
  declare data: Data;

  constructor(binder: BinderClass<View>, { modal = true, centred = true }: PopupOptions = {}) {
    super(binder);
    this.name = GConst.POPKEY;
    this.modal = modal;
    // The window below may still need the pictures.
    this.isClearRes = false;
    if (centred) this.center(true);
  }

  /** Shows it with these data; one that shows already comes to the top and is filled anew. */
  open(data: Data): void {
    const isReady = this.initedOk && this.isShowing;
    this.data = data;
    this.show();
    if (isReady) this.refill();
  }

  /** Puts `data` on the screen. */
  protected fill(): void {}

  protected override doShowAnimation(): void {
    super.doShowAnimation();
    if (this.initedOk && this.isShowing) this.refill();
  }

  /** What it shows may have changed its size. */
  private refill(): void {
    this.fill();
    this.keepInPlace();
  }
}

import { SceneStep } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { Observer } from '../../core/Observer';
import { EventConsts } from '../../core/windows/BaseView';
import type { Shown } from '../../ui/whenCalm';
import { type AlertContent, MessageAlert, ONE_BUTTON, PLAIN_QUESTION } from './MessageAlert';

/** Asks the player questions. They all appear in the same window, so a new question replaces the last one. */
export class Questions {
  /**
   * True if the player must confirm the open text before he can continue, for example after a lost connection. The
   * text then stays above all windows, and no question replaces it.
   */
  private isFinal = false;
  private dialog: MessageAlert | null = null;

  constructor() {
    Observer.ins().register(EventConsts.VIEW_OPEN, this, () => {
      if (this.isFinal) this.dialog?.bringToFront();
    });
  }

  /** The open question. Null if there is none, or if it is a text that the player must confirm. */
  get asked(): Shown | null {
    return this.isFinal ? null : (this.dialog?.asked ?? null);
  }

  /** Asks a question. Missing values are taken from `PLAIN_QUESTION`. */
  ask(question: Partial<AlertContent> & { text: string }): void {
    if (GConst.sceneStep < SceneStep.Game || this.isFinal) return;
    if (!question.text) {
      Logger.info('内容为空，不做弹窗处理');
      return;
    }
    this.dialog ??= new MessageAlert();
    this.dialog.upMessage({ ...PLAIN_QUESTION, ...question });
    this.dialog.show();
  }

  /**
   * Shows a text that the player must confirm. `run` is called when he clicks the button or the cross. A click beside the
   * window does nothing: he may have meant something else when the text appeared.
   */
  mustConfirm(text: string, sureLabel: string, run: () => void): void {
    const confirm = () => {
      this.isFinal = false;
      run();
    };
    // Reset `isFinal`, which an earlier text may have set. Otherwise `ask` would do nothing.
    this.isFinal = false;
    this.ask({
      text,
      type: ONE_BUTTON,
      onSure: confirm,
      onCancel: confirm,
      owner: this,
      sureLabel,
      closesOutside: false,
    });
    this.isFinal = this.dialog?.isShowing ?? false;
  }

  /** Closes the open question if it belongs to this owner. */
  withdraw(owner: object): void {
    if (!this.isFinal && this.dialog?.owner === owner) this.dialog.hide();
  }
}

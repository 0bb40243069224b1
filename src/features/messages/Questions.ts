import { SceneStep } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { Observer } from '../../core/Observer';
import { EventConsts } from '../../core/windows/BaseView';
import type { Shown } from '../../ui/whenCalm';
import { type AlertContent, MessageAlert, ONE_BUTTON, PLAIN_QUESTION } from './MessageAlert';

/** Asks the player questions. All of them use the same window: a new question replaces the last one. */
export class Questions {
  /**
   * Whether the player must confirm the open question before he can go on, for example because the connection is lost.
   * Until then it stays above all windows, and no other question replaces it.
   */
  private isFinal = false;
  private dialog: MessageAlert | null = null;

  constructor() {
    Observer.ins().register(EventConsts.VIEW_OPEN, this, () => {
      if (this.isFinal) this.dialog?.bringToFront();
    });
  }

  /** The open question; null if there is none, or if the player must confirm it. */
  get asked(): Shown | null {
    return this.isFinal ? null : (this.dialog?.asked ?? null);
  }

  /** Asks a question. The values that are missing come from `PLAIN_QUESTION`. */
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

  /** Shows a text that the player must confirm. Closing the window runs `run`, too. */
  mustConfirm(text: string, sureLabel: string, run: () => void): void {
    const confirm = () => {
      this.isFinal = false;
      run();
    };
    // `ask` does nothing while `isFinal` is set, also if it was set for an earlier text.
    this.isFinal = false;
    this.ask({ text, type: ONE_BUTTON, onSure: confirm, onCancel: confirm, owner: this, sureLabel });
    this.isFinal = this.dialog?.isShowing ?? false;
  }

  /** Hides the question of this owner if it is open. */
  withdraw(owner: object): void {
    if (!this.isFinal && this.dialog?.owner === owner) this.dialog.hide();
  }
}

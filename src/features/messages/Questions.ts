import { SceneStep } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { Observer } from '../../core/Observer';
import { EventConsts } from '../../core/windows/BaseView';
import type { Shown } from '../../ui/whenCalm';
import { type AlertContent, MessageAlert, ONE_BUTTON, PLAIN_QUESTION } from './MessageAlert';

/** Asks the player one thing at a time, all in the same dialog: the next question takes the place of the last. */
export class Questions {
  /** The game can't go on. That stays said, above all else, until the player takes the way out. */
  private isOver = false;
  private dialog: MessageAlert | null = null;

  constructor() {
    Observer.ins().register(EventConsts.VIEW_OPEN, this, () => {
      if (this.isOver) this.dialog?.bringToFront();
    });
  }

  /** The question that shows, as far as features may close it. */
  get asked(): Shown | null {
    return this.isOver ? null : (this.dialog?.asked ?? null);
  }

  /** What isn't said is as in a plain question, whose buttons only close it. */
  ask(question: Partial<AlertContent> & { text: string }): void {
    if (GConst.sceneStep < SceneStep.Game || this.isOver) return;
    if (!question.text) {
      Logger.info('内容为空，不做弹窗处理');
      return;
    }
    this.dialog ??= new MessageAlert();
    this.dialog.upMessage({ ...PLAIN_QUESTION, ...question });
    this.dialog.show();
  }

  /** Says what only one way leads on from. */
  insist(text: string, sureLabel: string, run: () => void): void {
    const go = () => {
      this.isOver = false;
      run();
    };
    this.isOver = false;
    this.ask({ text, type: ONE_BUTTON, onSure: go, onCancel: go, owner: this, sureLabel });
    this.isOver = this.dialog?.isShowing ?? false;
  }

  /** Takes back the owner's question, if it is the one that shows. */
  withdraw(owner: object): void {
    if (!this.isOver && this.dialog?.owner === owner) this.dialog.hide();
  }
}

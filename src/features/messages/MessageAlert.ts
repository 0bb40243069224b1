import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { TimerManager } from '../../core/TimerManager';
import { textLinks } from '../../core/textLinks';
import { BaseView } from '../../core/windows/BaseView';
import { UI_MessageAlert } from '../../gen/Common1';
import type { LinkInfo } from '../../toolkit';
import { ClickGuard } from '../../ui/ClickGuard';
import type { Shown } from '../../ui/whenCalm';

export type AlertFunction = (...values: never[]) => void;

/** Value of `type` for a window with only one button. */
export const ONE_BUTTON = 1;

/** Data about a question: its texts, and what happens when the player answers. */
export interface AlertContent {
  text: string;
  /** Says which buttons and which title the window has. See `layoutOf`. */
  type: number;
  onSure: AlertFunction | null;
  onCancel: AlertFunction | null;
  /** The object that is `this` in `onSure` and `onCancel`. If it is null, they aren't called at all. */
  owner: object | null;
  sureLabel: string;
  cancelLabel: string;
  /** Arguments that are passed to `onSure`. */
  sureValues: readonly unknown[] | null;
  /** Arguments that are passed to `onCancel`. */
  cancelValues: readonly unknown[] | null;
  /** If this is 1, the window has a box to tick. `onSure` then gets its state as the last argument. */
  checkPage: number;
  /** The window closes by itself after this number of seconds; 0 for never. The OK button shows the remaining time. */
  sureSeconds: number;
  /** Like `sureSeconds`, but the cancel button shows the remaining time. If both are set, this one is used. */
  cancelSeconds: number;
  /** A function that returns the present text, for texts that change every second; null for other texts. */
  changing: (() => string) | null;
  /** Whether `onCancel` is also called when the player closes the window. */
  closeIsCancel: boolean;
  /** Whether a click beside the window closes it. */
  closesOutside: boolean;
  /** The title. If it is '', a picture is shown as the title. */
  title: string;
}

/** Default values for a question. It has two buttons, which only close the window. */
export const PLAIN_QUESTION: AlertContent = {
  text: '',
  type: 0,
  onSure: null,
  onCancel: null,
  owner: null,
  sureLabel: '确定',
  cancelLabel: '取消',
  sureValues: null,
  cancelValues: null,
  checkPage: 0,
  sureSeconds: 0,
  cancelSeconds: 0,
  changing: null,
  closeIsCancel: true,
  closesOutside: true,
  title: '',
};

const SYSTEM_TITLE = 'ui://Common1/title_SystemMeg';
/** Line breaks at the beginning of a text. They are removed, because the window centres texts itself. */
const LEADING_BREAKS = /^(?:<br\s*\/?>)+/;

/** Font sizes of the text. Long texts get smaller letters, down to `SMALLEST_FONT_SIZE`. */
const FONT_SIZE = 14;
const SMALLEST_FONT_SIZE = 11;

/** Special values of `type`. Their windows have one button; some also have their own title or frame. */
const SPECIAL_TYPES: Record<number, { title?: string; frameStyle?: number }> = {
  97: { frameStyle: 1 },
  98: {},
  99: { title: 'ui://Common1/title_Recovery' },
};

interface Layout {
  /** Page of the window's layout (`m_c1`), which decides which buttons the window has. */
  page: number;
  title: string;
  frameStyle: number;
}

/** The layout for a `type`. Most types are the number of a page, or that number plus 100. */
function layoutOf(type: number): Layout {
  const usual = { title: SYSTEM_TITLE, frameStyle: 0 };
  const special = SPECIAL_TYPES[type];
  if (special) return { page: ONE_BUTTON, ...usual, ...special };
  return { page: type >= 100 ? type - 100 : type, ...usual };
}

function call(owner: object | null, handler: AlertFunction | null, values: readonly unknown[]): void {
  if (owner && handler) (handler as (...values: unknown[]) => void).apply(owner, [...values]);
}

/** The window that asks the player questions. All features share it, and a new question replaces the last one. */
export class MessageAlert extends BaseView<UI_MessageAlert> {
  private question: AlertContent | null = null;
  /** Seconds until the window closes by itself; 0 if it stays open. */
  private secondsLeft = 0;
  /** Whether the player has answered the question. Closing the window must not call `onCancel` then. */
  private isClickCancel = false;
  /** Ignores clicks for a moment after a new question has appeared, because the player meant to answer the last one. */
  private readonly clickGuard = new ClickGuard<'question'>();

  constructor() {
    super(UI_MessageAlert);
    this.modal = true;
    this.isEsc = false;
    this.center(true);
  }

  /** The owner of the question that is open; null for none. */
  get owner(): object | null {
    return this.question?.owner ?? null;
  }

  /**
   * An object that stands for the open question; null if there is none. Its `isShowing` becomes false when another
   * question appears.
   */
  get asked(): Shown | null {
    const { question } = this;
    if (!question) return null;
    const isShowing = () => this.isShowing && this.question === question;
    return {
      get isShowing() {
        return isShowing();
      },
      hideImmediately: () => {
        if (!isShowing()) return;
        this.isClickCancel = true;
        this.hideImmediately();
      },
    };
  }

  upMessage(question: AlertContent): void {
    if (this.question && this.question.owner !== question.owner) this.clickGuard.noteChange('question');
    this.stopCountdown();
    this.question = question;
    this.name = question.closesOutside ? GConst.POPKEY : '';
    this.isClickCancel = false;
    if (this.view) this.showContent(question);
  }

  override InitUI(): void {
    const { view } = this;
    this.setCloseButton(null);
    view.m_frame.m_closeButton.onClick(this, this.hide);
    view.m_sureBtn.onClick(this, this.onSure);
    view.m_cancelBtn.onClick(this, this.onCancel);
    view.m_msgTxt.listen('link', this, this.onLink);
    if (this.question) this.showContent(this.question);
  }

  /** Call `onCancel` last, because it may ask the next question in this same window. */
  override hideImmediately(): void {
    if (!this.isShowing) return;
    const { question, isClickCancel } = this;
    this.stopCountdown();
    this.question = null;
    if (this.view) {
      this.view.m_msgTxt.text = '';
      this.view.m_frame.text = '';
      this.view.m_frame.m_ctype.selectedIndex = 0;
    }
    super.hideImmediately();
    if (question?.closeIsCancel && !isClickCancel) {
      call(question.owner, question.onCancel, question.cancelValues ?? []);
    }
  }

  private showContent(question: AlertContent): void {
    const { view } = this;
    const { page, title, frameStyle } = layoutOf(question.type);
    view.m_frame.text = question.title;
    view.m_frame.icon = question.title ? '' : title;
    view.m_c1.selectedIndex = page;
    view.m_sureBtn.text = question.sureLabel;
    view.m_cancelBtn.text = question.cancelLabel;
    view.m_c2.selectedIndex = question.checkPage;
    this.showText(question.text);
    view.m_radioBtn.selected = false;
    view.m_frame.m_ctype.selectedIndex = frameStyle;
    if (question.changing) TimerManager.loop(1000, this, this.updateText);
    this.secondsLeft = Math.max(
      question.cancelSeconds > 0 ? question.cancelSeconds : question.sureSeconds,
      0,
    );
    if (this.secondsLeft === 0) return;
    TimerManager.loop(1000, this, this.countDown);
    this.countDown();
  }

  private countDown(turns = 1): void {
    const { question, view } = this;
    if (!question) return;
    const isOnCancel = question.cancelSeconds > 0;
    const button = isOnCancel ? view.m_cancelBtn : view.m_sureBtn;
    const label = isOnCancel ? question.cancelLabel : question.sureLabel;
    if (this.secondsLeft < 1) {
      button.text = label;
      this.hide();
      return;
    }
    button.text = `${label}(${this.secondsLeft})秒`;
    this.secondsLeft -= turns;
  }

  private updateText(): void {
    this.showText(this.question?.changing?.() ?? '');
  }

  /** Shows the text, and makes its letters smaller until it fits. */
  private showText(text: string): void {
    const { m_msgTxt } = this.view;
    m_msgTxt.text = text.replace(LEADING_BREAKS, '');
    m_msgTxt.fontSize = FONT_SIZE;
    while (m_msgTxt.textHeight > m_msgTxt.height && m_msgTxt.fontSize > SMALLEST_FONT_SIZE)
      m_msgTxt.fontSize--;
  }

  private stopCountdown(): void {
    this.secondsLeft = 0;
    TimerManager.clear(this, this.updateText);
    TimerManager.clear(this, this.countDown);
  }

  private onSure(): void {
    const { question } = this;
    if (!question || !this.clickGuard.allows('question')) return;
    const values = [...(question.sureValues ?? [])];
    if (question.sureValues && question.checkPage === 1) values.push(this.view.m_radioBtn.selected);
    this.finish();
    call(question.owner, question.onSure, values);
  }

  private onCancel(): void {
    const { question } = this;
    if (!question || !this.clickGuard.allows('question')) return;
    this.finish();
    call(question.owner, question.onCancel, question.cancelValues ?? []);
  }

  private onLink({ href }: LinkInfo): void {
    this.finish();
    const link = href.replace(/^event:/, '');
    // The text may contain words of other players. So only links that send no requests are followed.
    if (textLinks.isHarmless(link)) textLinks.follow(link);
    else Logger.warn('a question can’t have the link', link);
  }

  /** Closes the window after the player has answered. */
  private finish(): void {
    this.isClickCancel = true;
    this.clickGuard.noteChange('question');
    this.hide();
  }
}

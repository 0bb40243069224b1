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

/** `type` of a question with only one button. */
export const ONE_BUTTON = 1;

/** What the window shows, and what its buttons do. */
export interface AlertContent {
  text: string;
  /** Decides on the layout, and for some values on the title. See `layoutOf`. */
  type: number;
  onSure: AlertFunction | null;
  onCancel: AlertFunction | null;
  /** `onSure` and `onCancel` are called as methods of this object. Without an owner they aren't called at all. */
  owner: object | null;
  sureLabel: string;
  cancelLabel: string;
  /** The arguments of `onSure`. */
  sureValues: readonly unknown[] | null;
  /** The arguments of `onCancel`. */
  cancelValues: readonly unknown[] | null;
  /** 1 shows a check box. Then `onSure` gets its state as the last argument. */
  checkPage: number;
  /** Seconds until the window closes automatically; 0 for never. The OK button shows the countdown. */
  sureSeconds: number;
  /**
   * Seconds until the window closes, with the countdown on the cancel button. If it isn't 0, it replaces `sureSeconds`.
   */
  cancelSeconds: number;
  /** Returns the text anew each second; null if the text doesn't change. */
  changing: (() => string) | null;
  /** Whether closing the window calls `onCancel`. */
  closeIsCancel: boolean;
  /** The title as text. If it is empty, the window shows a picture. */
  title: string;
}

/** A question with two buttons that only close the window. */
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
  title: '',
};

const SYSTEM_TITLE = 'ui://Common1/title_SystemMeg';
/** Some texts begin with line breaks. The layout centers texts already, so they are removed. */
const LEADING_BREAKS = /^(?:<br\s*\/?>)+/;

/** The usual font size. Long texts get smaller letters, down to the smallest size. */
const FONT_SIZE = 14;
const SMALLEST_FONT_SIZE = 11;

/** Types with one button and a special title or frame. */
const SPECIAL_TYPES: Record<number, { title?: string; frameStyle?: number }> = {
  97: { frameStyle: 1 },
  98: {},
  99: { title: 'ui://Common1/title_Recovery' },
};

interface Layout {
  /** Page of `m_c1`: which buttons the window has. */
  page: number;
  title: string;
  frameStyle: number;
}

/** Returns the layout for a `type`. Most types are the number of a page, or this number plus 100. */
function layoutOf(type: number): Layout {
  const usual = { title: SYSTEM_TITLE, frameStyle: 0 };
  const special = SPECIAL_TYPES[type];
  if (special) return { page: ONE_BUTTON, ...usual, ...special };
  return { page: type >= 100 ? type - 100 : type, ...usual };
}

function call(owner: object | null, handler: AlertFunction | null, values: readonly unknown[]): void {
  if (owner && handler) (handler as (...values: unknown[]) => void).apply(owner, [...values]);
}

/** The window in which all features ask their questions. A new question replaces the last one. */
export class MessageAlert extends BaseView<UI_MessageAlert> {
  private question: AlertContent | null = null;
  /** Seconds until the window closes; 0 if it stays open. */
  private secondsLeft = 0;
  /** Whether the question is already answered. Then closing the window doesn't call `onCancel`. */
  private isClickCancel = false;
  /** Ignores clicks just after the question has changed: the player meant the last one. */
  private readonly clickGuard = new ClickGuard<'question'>();

  constructor() {
    super(UI_MessageAlert);
    this.modal = true;
    this.isEsc = false;
    this.name = GConst.POPKEY;
    this.center(true);
  }

  /** The owner of the open question. */
  get owner(): object | null {
    return this.question?.owner ?? null;
  }

  /**
   * The open question; null for none. The object stands for this question only: when another one replaces it, it is no
   * longer showing.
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
    this.isClickCancel = false;
    if (this.view) this.showContent(question);
  }

  override InitUI(): void {
    const { view } = this;
    this.setCloseButton(null);
    view.m_frame.m_closeButton.onClick(this, this.hide);
    view.m_sureBtn.onClick(this, this.onSure);
    view.m_cancelBtn.onClick(this, this.onCancel);
    view.m_msgTxt.listen<LinkInfo>('link', this, this.onLink);
    if (this.question) this.showContent(this.question);
  }

  /** Calls `onCancel` at the very end, because it may ask the next question in this window. */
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

  /** Makes the letters of a long text smaller until it fits. */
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
    // The text can contain names and words of other players, so a link must not send requests.
    if (textLinks.isHarmless(link)) textLinks.follow(link);
    else Logger.warn('a question can’t have the link', link);
  }

  /** Hides the window after an answer. */
  private finish(): void {
    this.isClickCancel = true;
    this.clickGuard.noteChange('question');
    this.hide();
  }
}

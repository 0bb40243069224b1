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

/** Layout for what has only one answer. */
export const ONE_BUTTON = 1;

/** What the dialog says and does. */
export interface AlertContent {
  text: string;
  type: number;
  onSure: AlertFunction | null;
  onCancel: AlertFunction | null;
  /** The functions are called on it; without it none is called. */
  owner: object | null;
  sureLabel: string;
  cancelLabel: string;
  sureValues: readonly unknown[] | null;
  cancelValues: readonly unknown[] | null;
  /** 1 shows the check box. */
  checkPage: number;
  sureSeconds: number;
  cancelSeconds: number;
  /** The text as it is now, read again each second. */
  changing: (() => string) | null;
  closeIsCancel: boolean;
  /** Stands in the place of the title's picture. */
  title: string;
}

/** Two buttons that only close the dialog. */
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
/** Breaks that once pushed a text down; it stands in the middle by itself. */
const FIRST_BREAKS = /^(?:<br\s*\/?>)+/;

/** Letters of the text, and how small they may get. */
const [LETTERS, SMALLEST] = [14, 11];

/** Types that don't simply name their page. */
const SPECIAL_TYPES: Record<number, { title?: string; frameStyle?: number }> = {
  97: { frameStyle: 1 },
  98: {},
  99: { title: 'ui://Common1/title_Recovery' },
};

function layoutOf(type: number): { page: number; title: string; frameStyle: number } {
  const special = SPECIAL_TYPES[type];
  const page = special ? 1 : type >= 100 ? type - 100 : type;
  return { page, title: SYSTEM_TITLE, frameStyle: 0, ...special };
}

function call(owner: object | null, handler: AlertFunction | null, values: readonly unknown[]): void {
  if (owner && handler) (handler as (...values: unknown[]) => void).apply(owner, [...values]);
}

/** The confirm dialog that all features share; new content takes the place of what it shows. */
export class MessageAlert extends BaseView<UI_MessageAlert> {
  private request: AlertContent | null = null;
  private secondsLeft = 0;
  /** A button or a link has taken charge: closing cancels nothing. */
  private isClickCancel = false;
  /** A click that was meant for one question must not answer the next. */
  private readonly clickGuard = new ClickGuard<'question'>();

  constructor() {
    super(UI_MessageAlert);
    this.modal = true;
    this.isEsc = false;
    this.name = GConst.POPKEY;
    this.center(true);
  }

  /** Whose question shows. */
  get owner(): object | null {
    return this.request?.owner ?? null;
  }

  /** The question that shows: the dialog may hold another one soon. */
  get asked(): Shown | null {
    const { request } = this;
    if (!request) return null;
    const isShowing = () => this.isShowing && this.request === request;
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

  upMessage(content: AlertContent): void {
    if (this.request && this.request.owner !== content.owner) this.clickGuard.noteChange('question');
    this.stopCountdown();
    this.request = content;
    this.isClickCancel = false;
    if (this.view) this.showContent(content);
  }

  override InitUI(): void {
    const { view } = this;
    this.setCloseButton(null);
    view.m_frame.m_closeButton.onClick(this, this.hide);
    view.m_sureBtn.onClick(this, this.onSure);
    view.m_cancelBtn.onClick(this, this.onCancel);
    view.m_msgTxt.listen<LinkInfo>('link', this, this.onLink);
    if (this.request) this.showContent(this.request);
  }

  /** The functions run last, when all is put away: they may open the dialog anew. */
  override hideImmediately(): void {
    if (!this.isShowing) return;
    const { request: content, isClickCancel } = this;
    this.stopCountdown();
    this.request = null;
    if (this.view) {
      this.view.m_msgTxt.text = '';
      this.view.m_frame.text = '';
      this.view.m_frame.m_ctype.selectedIndex = 0;
    }
    super.hideImmediately();
    if (content?.closeIsCancel && !isClickCancel) {
      call(content.owner, content.onCancel, content.cancelValues ?? []);
    }
  }

  private showContent(content: AlertContent): void {
    const { view } = this;
    const { page, title, frameStyle } = layoutOf(content.type);
    view.m_frame.text = content.title;
    view.m_frame.icon = content.title ? '' : title;
    view.m_c1.selectedIndex = page;
    view.m_sureBtn.text = content.sureLabel;
    view.m_cancelBtn.text = content.cancelLabel;
    view.m_c2.selectedIndex = content.checkPage;
    this.showText(content.text);
    view.m_radioBtn.selected = false;
    view.m_frame.m_ctype.selectedIndex = frameStyle;
    if (content.changing) TimerManager.loop(1000, this, this.readText);
    this.secondsLeft = Math.max(content.cancelSeconds > 0 ? content.cancelSeconds : content.sureSeconds, 0);
    if (this.secondsLeft === 0) return;
    TimerManager.loop(1000, this, this.countDown);
    this.countDown();
  }

  private countDown(turns = 1): void {
    const { request: content, view } = this;
    if (!content) return;
    const onCancel = content.cancelSeconds > 0;
    const button = onCancel ? view.m_cancelBtn : view.m_sureBtn;
    const label = onCancel ? content.cancelLabel : content.sureLabel;
    if (this.secondsLeft < 1) {
      button.text = label;
      this.hide();
      return;
    }
    button.text = `${label}(${this.secondsLeft})秒`;
    this.secondsLeft -= turns;
  }

  private readText(): void {
    this.showText(this.request?.changing?.() ?? '');
  }

  /** Long texts have smaller letters, so that their end isn't cut. */
  private showText(text: string): void {
    const { m_msgTxt } = this.view;
    m_msgTxt.text = text.replace(FIRST_BREAKS, '');
    m_msgTxt.fontSize = LETTERS;
    while (m_msgTxt.textHeight > m_msgTxt.height && m_msgTxt.fontSize > SMALLEST) m_msgTxt.fontSize--;
  }

  private stopCountdown(): void {
    this.secondsLeft = 0;
    TimerManager.clear(this, this.readText);
    TimerManager.clear(this, this.countDown);
  }

  private onSure(): void {
    const { request: content } = this;
    if (!content || !this.clickGuard.allows('question')) return;
    const values = [...(content.sureValues ?? [])];
    if (content.sureValues && content.checkPage === 1) values.push(this.view.m_radioBtn.selected);
    this.finish();
    call(content.owner, content.onSure, values);
  }

  private onCancel(): void {
    const { request: content } = this;
    if (!content || !this.clickGuard.allows('question')) return;
    this.finish();
    call(content.owner, content.onCancel, content.cancelValues ?? []);
  }

  private onLink({ href }: LinkInfo): void {
    this.finish();
    const link = href.replace(/^event:/, '');
    // Names and words of other players may stand in a question.
    if (textLinks.isHarmless(link)) textLinks.follow(link);
    else Logger.warn('a question can’t have the link', link);
  }

  private finish(): void {
    this.isClickCancel = true;
    this.clickGuard.noteChange('question');
    this.hide();
  }
}

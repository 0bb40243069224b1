import { GConst } from '../../core/GConst';
import { BaseView } from '../../core/windows/BaseView';
import { UI_RewardTweenAlert } from '../../gen/Common1';
import type { SItem } from '../../model/item/SItem';

/** Milliseconds between the appearance of two rewards. */
const NEXT_MS = 300;

declare module '../../core/windows/featurePopups' {
  interface FeaturePopups {
    RewardTweenAlert: RewardTweenAlert;
  }
}

/**
 * Shows the rewards that the player has received, one after the other. The first click shows all remaining ones, and
 * the next click closes the window.
 */
export class RewardTweenAlert extends BaseView<UI_RewardTweenAlert> {
  private rewards: readonly SItem[] = [];
  /** How many rewards are revealed. */
  private shown = 0;

  constructor() {
    super(UI_RewardTweenAlert);
    this.name = GConst.ALERT_KEY;
    this.modal = true;
    this.isEsc = false;
    this.isClearRes = false;
    this.center(true);
  }

  override InitUI(): void {
    const { m_rewardList1, m_getBtn, m_frame1 } = this.view;
    m_rewardList1.itemRenderer = (i, cell) => cell.setData(this.rewards[i]);
    m_getBtn.onClick(this, this.onClose);
    // By default the frame's button would close the window at the first click.
    this.setCloseButton(null);
    m_frame1.m_closeButton.onClick(this, this.onClose);
  }

  upData(rewards: readonly SItem[]): void {
    this.rewards = [...rewards];
    if (this.isShowing && this.view) this.start();
  }

  override onShown(): void {
    this.start();
  }

  override onHide(): void {
    this.rewards = [];
    this.reveal(0);
  }

  override onClickOutside(): void {
    this.onClose();
  }

  private get isComplete(): boolean {
    return this.shown >= this.rewards.length;
  }

  private start(): void {
    this.reveal(1);
    this.scope.loop(NEXT_MS, this.showNext);
  }

  private showNext(): void {
    if (!this.isComplete) this.reveal(this.shown + 1);
  }

  private reveal(count: number): void {
    this.shown = Math.min(count, this.rewards.length);
    this.view.m_rewardList1.numItems = this.shown;
    this.view.m_rewardList1.scrollTo(this.shown - 1);
  }

  private onClose(): void {
    if (this.isComplete) this.hideImmediately();
    else this.reveal(this.rewards.length);
  }
}

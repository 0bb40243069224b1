import { TimerManager } from '../../../../core/TimerManager';
import { UI_Button6 } from '../../../../gen/CrossGuaji';
import { itemOf } from '../../../../model/item/SItem';
import { showRewards } from '../../../../ui/rewards';
import { CrossService } from '../CrossService';
import { AchievementModel } from './AchievementModel';
import { type AchievementVO, AchieveState, StyleType } from './AchievementVO';
import { progressText } from './progress';

/**
 * The pages of a row. Achievements that build on each other form a chain: the list always shows one of them (`head`),
 * and others (`member`) only if the player clicks the row that shows (`more`) or hides (`less`) them.
 */
const Page = { head: 0, member: 1, more: 2, less: 3 } as const;
/** The label of an achievement says whether it counts for one day or at all times. */
const Label = { daily: 0, lifetime: 1 } as const;
const REFRESH_FRAMES = 60;
const ACHIEVEMENT_HEIGHT = 92;
const MORE_HEIGHT = 36;

/** A row in the window of the achievements. */
export class AchievementItem extends UI_Button6 {
  private achievement: AchievementVO | null = null;
  private isInitialized = false;

  /** Adds the listeners. The list reuses its rows, so later calls for the same row do nothing. */
  initItem(): void {
    if (this.isInitialized) return;
    this.isInitialized = true;
    this.m_getbtn.onClick(this, this.onGetClick);
    this.listen('hidden', this, this.stopRefresh);
  }

  /**
   * Shows an achievement, or the row that unfolds a chain of achievements. `unfoldedChain` is the chain that is open
   * now.
   */
  setData(row: AchievementVO, unfoldedChain: string): void {
    this.stopRefresh();
    this.achievement = row;
    if (row.styleType === StyleType.more) {
      this.resizeTo(this.width, MORE_HEIGHT);
      this.m_c1.selectedIndex = row.chain === unfoldedChain ? Page.less : Page.more;
    } else {
      this.resizeTo(this.width, ACHIEVEMENT_HEIGHT);
      this.showAchievement(row);
    }
  }

  /** Claims the reward of the achievement in this row. */
  onGetClick(): void {
    if (this.achievement) CrossService.ins().claimAchievement(this.achievement.id);
  }

  private showAchievement(row: AchievementVO): void {
    const model = AchievementModel.ins();
    const isHead = row.styleType === StyleType.head;
    this.m_c1.selectedIndex = isHead ? Page.head : Page.member;
    if (isHead) this.m_c3.selectedIndex = row.achievementType === 0 ? Label.lifetime : Label.daily;
    this.title = row.desc;
    showRewards(this.m_itemlist, row.awardArr);
    const lastReward = model.getLastAwardByAchievementTypeAndType(row.achievementType, row.type);
    this.m_btnLast.m_item.setData(lastReward ? itemOf(...lastReward) : null);
    if (model.isCounting(row)) TimerManager.frameLoop(REFRESH_FRAMES, this, this.refresh);
    this.showProgress();
  }

  private stopRefresh(): void {
    TimerManager.clear(this, this.refresh);
  }

  private refresh(): void {
    if (AchievementModel.ins().isClosed) this.stopRefresh();
    else this.showProgress();
  }

  private showProgress(): void {
    const row = this.achievement;
    if (!row) return;
    const state = AchievementModel.ins().stateOf(row);
    if (state !== AchieveState.open) this.stopRefresh();
    this.m_num.text = progressText(row);
    // The player claims the rewards of a chain one after the other. Only the first row of the chain has a button for that.
    const mustWait = row.styleType !== StyleType.head && state === AchieveState.claimable;
    this.m_view.selectedIndex = mustWait ? AchieveState.open : state;
    this.m_c2.selectedIndex = state === AchieveState.claimed ? 1 : 0;
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Button6.URL]: AchievementItem;
  }
}

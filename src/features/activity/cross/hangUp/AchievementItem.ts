import { TimerManager } from '../../../../core/TimerManager';
import { UI_Button6 } from '../../../../gen/CrossGuaji';
import { itemOf } from '../../../../model/item/SItem';
import type { ItemGrid } from '../../../../ui/cells/ItemGrid';
import { showRewards } from '../../../../ui/rewards';
import { CrossService } from '../CrossService';
import { AchievementModel } from './AchievementModel';
import { type AchievementVO, AchieveState, StyleType } from './AchievementVO';
import { progressText } from './progress';

const Look = { head: 0, member: 1, folded: 2, unfolded: 3 } as const;
const REFRESH_FRAMES = 60;
const [HEIGHT, MORE_HEIGHT] = [92, 36];

/** A row of the achievements of the hang-up maps. */
export class AchievementItem extends UI_Button6 {
  private shown: AchievementVO | null = null;
  private isReady = false;

  /** Once for each cell. */
  initItem(): void {
    if (this.isReady) return;
    this.isReady = true;
    this.m_getbtn.onClick(this, this.onGetClick);
    this.listen('hidden', this, this.stop);
  }

  /** Shows a row; `unfolded` names the chain whose others are listed. */
  setData(row: AchievementVO, unfolded: string): void {
    this.stop();
    this.shown = row;
    const isMore = row.styleType === StyleType.more;
    this.resizeTo(this.width, isMore ? MORE_HEIGHT : HEIGHT);
    if (isMore) {
      this.m_c1.selectedIndex = row.chain === unfolded ? Look.unfolded : Look.folded;
      return;
    }
    const isHead = row.styleType === StyleType.head;
    this.m_c1.selectedIndex = isHead ? Look.head : Look.member;
    if (isHead) this.m_c3.selectedIndex = row.achievementType === 0 ? 1 : 0;
    this.title = row.desc;
    showRewards(this.m_itemlist, row.awardArr);
    const last = AchievementModel.ins().getLastAwardByAchievementTypeAndType(row.achievementType, row.type);
    (this.m_btnLast.m_item as ItemGrid).setData(last ? itemOf(...last) : null);
    if (AchievementModel.ins().counts(row)) TimerManager.frameLoop(REFRESH_FRAMES, this, this.refresh);
    this.showProgress();
  }

  onGetClick(): void {
    if (this.shown) CrossService.ins().claimAchievement(this.shown.id);
  }

  private stop(): void {
    TimerManager.clear(this, this.refresh);
  }

  private refresh(): void {
    if (AchievementModel.ins().isClosed) this.stop();
    else this.showProgress();
  }

  private showProgress(): void {
    const { shown: row } = this;
    if (!row) return;
    const state = AchievementModel.ins().stateOf(row);
    if (state !== AchieveState.open) this.stop();
    this.m_num.text = progressText(row);
    // One after the other: only who speaks for the chain can be claimed.
    const isNext = row.styleType === StyleType.head || state !== AchieveState.claimable;
    this.m_view.selectedIndex = isNext ? state : AchieveState.open;
    this.m_c2.selectedIndex = state === AchieveState.claimed ? 1 : 0;
  }
}

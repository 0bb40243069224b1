/*
 * Draws one level gift from the award that `setData` stores, and claims that gift on a click.
 * Drawing and claiming both rely on `isReached` and on the texts for the gift's type, so the
 * button and the tip agree. A claim doesn't change the row itself: it shows as claimed once
 * `setData` runs with a `target` of 1.
 */
import { notices } from '../../core/notices';
import { UI_Component11 } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { flyListitemToPackage, requireRoomFor, showRewards } from '../../ui/rewards';
import { isReached } from './BenefitsModel';
import { type LevelAward, LevelGiftType } from './records';

const LEVEL_TEXTS = { reached: '等级达到', unit: '级', tooLow: '当前等级不足' };
const REINCARNATION_TEXTS = { reached: '转生等级达到', unit: '转', tooLow: '当前转生等级不足' };

const textsOf = ({ type }: LevelAward) =>
  type === LevelGiftType.reincarnation ? REINCARNATION_TEXTS : LEVEL_TEXTS;

/** A row with the gift for a level or a reincarnation level. */
export class LevelItem extends UI_Component11 {
  private award: LevelAward | null = null;

  protected override onConstruct(): void {
    this.award = null;
    this.m_getBtn.onClick(this, () => this.claim());
  }

  setData(award: LevelAward): void {
    this.award = award;
    const { m_dengjidadao, m_dengji, m_ji } = this.m_level;
    const { reached, unit } = textsOf(award);
    m_dengjidadao.text = reached;
    m_dengji.text = `${award.conditon}`;
    m_ji.text = unit;
    const isClaimed = award.target === 1;
    this.m_getBtn.visible = !isClaimed;
    // Grayed but not hidden, because `claim` answers a click on a gift that is out of reach with a
    // tip.
    this.m_getBtn.grayed = !isReached(award);
    this.m_gotReward.visible = isClaimed;
    showRewards(this.m_list, award.rewardList);
  }

  private claim(): void {
    const { award } = this;
    if (!award) return;
    if (!isReached(award)) {
      const { tooLow, unit } = textsOf(award);
      // For a level gift with a `conditon` of 80, this gives 当前等级不足80级.
      notices.tip(`${tooLow}${award.conditon}${unit}`);
      return;
    }
    if (!requireRoomFor(award.rewardList)) return;
    const wasSent = M2666Server.ins().askOnce(142, 2, award.index);
    // The items fly once the request is sent, without waiting for the server's answer.
    if (wasSent) flyListitemToPackage(this.m_list, award.rewardList);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component11.URL]: LevelItem;
  }
}

import { notices } from '../../core/notices';
import { UI_Component11 } from '../../gen/Benefits';
import { M2666Server } from '../../net/M2666Server';
import { flyListitemToPackage, requireRoomFor, showRewards } from '../../ui/rewards';
import { isReached } from './BenefitsModel';
import type { LevelAward } from './records';

/** How a condition is named: for a level, for a turn. */
const WORDS = [
  { reached: '等级达到', unit: '级', short: '当前等级不足' },
  { reached: '转生等级达到', unit: '转', short: '当前转生等级不足' },
] as const;

const wordsOf = ({ type }: LevelAward) => WORDS[type === 1 ? 1 : 0];

/** A gift for a level, or for a turn. */
export class LevelItem extends UI_Component11 {
  private award: LevelAward | null = null;

  protected override onConstruct(): void {
    this.award = null;
    const claim = () => this.claim();
    this.m_getBtn.onClick(this, claim);
  }

  setData(award: LevelAward): void {
    this.award = award;
    const { m_dengjidadao, m_dengji, m_ji } = this.m_level;
    const words = wordsOf(award);
    m_dengjidadao.text = words.reached;
    m_dengji.text = `${award.conditon}`;
    m_ji.text = words.unit;
    const isClaimed = award.target === 1;
    this.m_getBtn.visible = !isClaimed;
    this.m_getBtn.grayed = !isReached(award);
    this.m_gotReward.visible = isClaimed;
    showRewards(this.m_list, award.rewardList);
  }

  private claim(): void {
    const { award } = this;
    if (!award) return;
    if (!isReached(award)) {
      const { short, unit } = wordsOf(award);
      notices.tip(`${short}${award.conditon}${unit}`);
      return;
    }
    if (requireRoomFor(award.rewardList) && M2666Server.ins().askOnce(142, 2, award.index))
      flyListitemToPackage(this.m_list, award.rewardList);
  }
}

import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { Panel } from '../../../core/windows/Panel';
import {
  type UI_GuildWarGetRewardItemView,
  UI_GuildWarGetRewardView,
  UI_GuildWarIntroductionView,
  UI_GuildWarRankView,
  UI_GuildWarRewardShowView,
} from '../../../gen/PkDaily';
import {
  RewardKind,
  RewardState,
  SiegeEvent,
  SiegeWarModel,
  type SiegewarRewardRow,
} from '../../../model/war/SiegeWarModel';
import { hasRoomFor, showRewards } from '../../../ui/rewards';
import { GuildServer } from '../../social/guild/GuildServer';
import { SiegeService } from './SiegeService';

// The pages of `GuildWarDetailView`, the window that explains the siege.

const INTRODUCTION =
  '遥忆昔日征战梦,剑影刀光杀气浓，本服攻城战，一战到底！参与攻城或击杀敌对公会玩家可持续获得攻城积分，攻城结束后，积分达标的玩家可领取积分奖励，积分越高的玩家奖励越丰富。';
/** Colors of the player's score beside a reward. */
const ScoreColor = { enough: '#00FF00', tooLow: '#FF0000' } as const;
/** The pages of a reward's row. */
const RowPage = { claimed: 0, unclaimed: 1 } as const;
/** The order of the rewards: those that can be claimed come first, and claimed ones last. */
const ORDER = { [RewardState.Ready]: 0, [RewardState.TooEarly]: 1, [RewardState.Taken]: 2 };
/** The labels of a reward's button. The button is hidden when the reward was claimed. */
const TITLES = { [RewardState.Ready]: '领取', [RewardState.TooEarly]: '未达成', [RewardState.Taken]: '' };

export class GuildWarIntroductionView extends Panel(UI_GuildWarIntroductionView) {
  override onShown(): void {
    this.m_introText.text = INTRODUCTION;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_GuildWarGetRewardView.URL]: GuildWarGetRewardView;
    [UI_GuildWarRankView.URL]: GuildWarRankView;
    [UI_GuildWarRewardShowView.URL]: GuildWarRewardShowView;
    [UI_GuildWarIntroductionView.URL]: GuildWarIntroductionView;
  }
}

/** The rewards that any player can get in the siege. */
export class GuildWarRewardShowView extends Panel(UI_GuildWarRewardShowView) {
  override onShown(): void {
    const rows = SiegeWarModel.ins().rewardsOf(RewardKind.Preview);
    this.m_list.itemRenderer = (i, cell) => {
      cell.m_c1.selectedIndex = rows[i].index === 1 ? 0 : 1;
      showRewards(cell.m_list, rows[i].item);
    };
    this.m_list.numItems = rows.length;
  }
}

/** The players with the best scores, and the reward for each place. */
export class GuildWarRankView extends Panel(UI_GuildWarRankView) {
  override onShown(): void {
    this.scope.on(SiegeEvent.SEIGE_RANK_REWARD_UPDATE, this.fill);
    SiegeService.ins().askForScores();
    this.fill([]);
    this.m_list.scrollTo(0);
  }

  private fill(ranking: readonly { rank: number; playername: string }[]): void {
    const rows = SiegeWarModel.ins().rewardsOf(RewardKind.Rank);
    this.m_list.itemRenderer = (i, cell) => {
      cell.m_rankTxt.setVar('rank', `${i + 1}`);
      cell.m_nameTxt.text = ranking.find(({ rank }) => rank === i + 1)?.playername ?? '暂无';
      showRewards(cell.m_list, rows[i].item);
    };
    this.m_list.numItems = rows.length;
  }
}

/** The rewards that the player gets for his own score. He claims them here. */
export class GuildWarGetRewardView extends Panel(UI_GuildWarGetRewardView) {
  private readonly model = SiegeWarModel.ins();

  override onShown(): void {
    this.scope.on(SiegeEvent.SEIGE_REWARD_UPDATE, this.fill);
    this.scope.on(SiegeEvent.SEIGE_SCORE_UPDATE, this.fill);
    this.fill();
  }

  private fill(): void {
    const { model } = this;
    const rankOf = (row: SiegewarRewardRow) => ORDER[model.getPersonalRewardState(row)];
    const rows = [...model.rewardsOf(RewardKind.Score)].sort((a, b) => rankOf(a) - rankOf(b));
    this.m_list.itemRenderer = (i, node) => this.fillRow(node, rows[i]);
    this.m_list.numItems = rows.length;
  }

  private fillRow(cell: UI_GuildWarGetRewardItemView, row: SiegewarRewardRow): void {
    const { totalScore } = this.model;
    const state = this.model.getPersonalRewardState(row);
    cell.m_targetTxt.text = `${totalScore}/${row.num1}`;
    cell.m_targetTxt.color = totalScore >= row.num1 ? ScoreColor.enough : ScoreColor.tooLow;
    cell.m_c1.selectedIndex = state === RewardState.Taken ? RowPage.claimed : RowPage.unclaimed;
    cell.m_getBtn.title = TITLES[state];
    cell.m_getBtn.grayed = state === RewardState.TooEarly;
    cell.m_getBtn.m_isred.selectedIndex = state === RewardState.Ready ? 1 : 0;
    cell.m_getBtn.setClick(this, () => this.claim(row));
    showRewards(cell.m_list, row.item);
  }

  private claim(row: SiegewarRewardRow): void {
    const state = this.model.getPersonalRewardState(row);
    if (state === RewardState.TooEarly) notices.tip('积分未达标，请继续努力');
    else if (!hasRoomFor(row.item)) notices.tip(Lang.get('invest_7'));
    else if (state === RewardState.Ready) GuildServer.ins().claimReward(row.index);
  }
}

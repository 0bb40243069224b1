import { ConfigData } from '../../../core/ConfigData';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { Popup } from '../../../core/windows/Popup';
import { type UI_RankRow, UI_TowerRankView } from '../../../gen/Tower';
import { escapeMarkup } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';
import { TowerModel, type TowerRank } from './TowerModel';
import { TowerService } from './TowerService';

/** The first place of each bracket. All places of a bracket get the same reward. */
const BRACKETS = [1, 2, 3, 4, 6, 11, 21];
/** The ranking shows at most this many seconds for a floor. */
const MAX_SECONDS = 60;
/** Name and colour of each class; −1 is for a free place. */
const JOBS: Record<number, readonly [name: string, color: string]> = {
  1: ['战士', '#d48043'],
  2: ['法神', '#c14dcb'],
  3: ['道圣', '#5ac04f'],
  [-1]: ['虚位以待', '#7d7d7d'],
};
/** Text and colour for a class that isn't in `JOBS`. */
const UNKNOWN = ['虚位以待', '#22bb11'] as const;

/** The places of a bracket as a text, for example "6-10名". */
function bracketText(index: number): string {
  const first = BRACKETS[index];
  const next = BRACKETS[index + 1];
  if (next === undefined) return `第${first}名起`;
  return next === first + 1 ? `第${first}名` : `${first}-${next - 1}名`;
}

/** The ranking of players who climb the tower alone, and the rewards for its places. */
export class TowerRankView extends Popup<UI_TowerRankView> {
  private readonly model = TowerModel.ins();

  constructor() {
    super(UI_TowerRankView);
  }

  override InitUI(): void {
    const { m_list, m_list2 } = this.view;
    m_list.itemRenderer = (i, cell) => showRank(this.model.rankObj[i], cell);
    m_list2.itemRenderer = (i, cell) => {
      const { m_place, m_list: rewards } = cell;
      m_place.text = bracketText(i);
      showRewards(rewards, ConfigData.ins().SingleReward[BRACKETS[i]]?.reward ?? []);
    };
    m_list2.numItems = BRACKETS.length;
  }

  override onShown(): void {
    this.scope.on(TowerEvent.GET_RANK_INFO, this.fill);
    TowerService.ins().askForRanks();
  }

  protected override fill(): void {
    const { myRank, rankObj } = this.model;
    this.view.m_txtMyRank.text = `<font color='#9a8465'>我的排名：</font><font color='#00ff00'>${myRank || '未上榜'}</font>`;
    this.view.m_list.numItems = rankObj.length;
  }
}

function showRank({ rank, playername, num, num2, num3, job }: TowerRank, cell: UI_RankRow): void {
  const server = num3 === undefined ? '' : `<font color='#b57afa'>s${num3}·</font>`;
  const [name, color] = JOBS[job] ?? UNKNOWN;
  cell.m_txtRank.text = `${rank}`;
  cell.m_txtName.text = `${server}${escapeMarkup(playername)}`;
  cell.m_txtNum.text = `${num}层 ${Math.min(num2, MAX_SECONDS)}秒`;
  cell.m_txtNum.color = '#22bb11';
  cell.m_txtJob.text = name;
  cell.m_txtJob.color = color;
}

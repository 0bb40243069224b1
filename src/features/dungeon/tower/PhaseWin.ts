/*
 * Gives each team floor with a `stageReward` one row, from the lowest up, whether or not the
 * player has claimed it.
 */
import { Popup } from '../../../core/windows/Popup';
import { UI_PhaseView } from '../../../gen/Tower';
import { showRewards } from '../../../ui/rewards';
import { TowerModel } from './TowerModel';

/** Lists all floors of the team tower that have an additional reward. */
export class PhaseWin extends Popup<UI_PhaseView> {
  constructor() {
    super(UI_PhaseView);
  }

  protected override fill(): void {
    const rows = TowerModel.ins().getTeamPhaseAward();
    this.view.m_list.itemRenderer = (i, cell) => {
      const { m_index, m_rewards } = cell;
      m_index.text = `第${rows[i].floor}层`;
      showRewards(m_rewards, rows[i].stageReward);
    };
    // Comes after the renderer is set, because this makes the list draw its cells.
    this.view.m_list.numItems = rows.length;
  }
}

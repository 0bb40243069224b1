import { ColorConst } from '../../../core/ColorConst';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { Panel } from '../../../core/windows/Panel';
import { UI_TeamPage } from '../../../gen/Tower';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { Party } from '../../../net/towerCommands';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { helpOnClick } from '../../../ui/helpOnClick';
import { flyFrom, showRewards } from '../../../ui/rewards';
import { showFloors } from './floorStrip';
import { gatherForTower } from './gatherForTower';
import { PhaseWin } from './PhaseWin';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';

/** Pages of the button that leads on, and of the reward. */
const Door = { city: 0, gathering: 1 } as const;
const Gain = { claimable: 0, ahead: 1, done: 2 } as const;

const tell = (key: string) => notices.tip(Lang.get(key));

/** The floors that a team climbs, once a day. */
export class TeamTowerPanel extends Panel(UI_TeamPage) {
  private readonly model = TowerModel.ins();
  private phases: PhaseWin | undefined;
  /** What is on its way into the bag. */
  private claimed = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    helpOnClick(this.m_btnTeamQ);
    (this.m_btnTeamBox as ItemBigGrid).isShowClickTips = false;
    this.m_btnTeamBox.onClick(this, this.claim);
    this.m_btnTeamChange.onClick(this, gatherForTower);
    this.m_btnEntry.onClick(this, this.enter);
    this.m_txtLock.text = "<a href='cc'>查看所有阶段奖励</a>";
    this.m_txtLock.onClick(this, () => {
      this.phases ??= new PhaseWin();
      this.phases.open();
    });
  }

  override onShown(): void {
    this.scope.on(TowerEvent.GET_TOWER_INFO, this.fill);
    this.scope.on(TowerEvent.GAIN_TEAM_TOWER_AWARD, this.onClaimed);
    this.fill();
  }

  private fill(): void {
    const { model } = this;
    const { curTeamIndex, getTeamMaxIndex: top, teamVisits, nextPhase } = model;
    this.m_btn.selectedIndex =
      GConst.curSceneId === GConst.SCENE_TEAM_TOWER_JIJIE ? Door.gathering : Door.city;
    this.m_txtTeamCur.text = `${Math.min(curTeamIndex, top)}`;
    showFloors(this.m_floors, curTeamIndex, top);
    showRewards(this.m_rewards, model.getCurIndexTeamCfg?.reward ?? []);
    this.m_chargelevel1.text = `${teamVisits}/1`;
    this.m_chargelevel1.color = teamVisits > 0 ? ColorConst.UI_GREEN : ColorConst.RED;
    const phase = nextPhase ?? model.getTeamPhaseAward().at(-1);
    const [reward] = phase?.stageReward ?? [];
    (this.m_btnTeamBox as ItemBigGrid).setData(reward && itemOf(...reward));
    this.m_txtPass.text = `通关第${nextPhase?.floor ?? top}层`;
    this.m_canGain.selectedIndex = !nextPhase ? Gain.done : model.hasRed() ? Gain.claimable : Gain.ahead;
  }

  private claim(): void {
    const { nextPhase } = this.model;
    if (!nextPhase) notices.tip('已领取');
    else if (!this.model.hasRed()) notices.tip('当前层数不足');
    else {
      this.claimed = nextPhase.stageReward[0][0];
      TowerService.ins().claim(nextPhase.floor);
    }
  }

  private onClaimed(): void {
    if (this.claimed) flyFrom(this.m_btnTeamBox, this.claimed);
    this.claimed = 0;
  }

  private enter(): void {
    if (this.model.teamVisits === 0) tell('tower_entry_tips1');
    else if (TeamModel.ins().teamId <= 0) {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
      tell('tower_entry_tips2');
    } else if (RoleModel.ins().info.group <= 0) tell('tower_entry_tips3');
    else TowerService.ins().enter(Party.team);
  }
}

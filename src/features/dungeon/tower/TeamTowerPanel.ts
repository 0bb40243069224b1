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
import { helpOnClick } from '../../../ui/helpOnClick';
import { flyFrom, showRewards } from '../../../ui/rewards';
import { showFloors } from './floorStrip';
import { gatherForTower } from './gatherForTower';
import { PhaseWin } from './PhaseWin';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';

/** Pages of the button at the bottom: it leads to the map where teams meet, or from there into the tower. */
const ButtonPage = { gather: 0, enter: 1 } as const;
/** Pages of the additional reward: it can be claimed, it belongs to a higher floor, or all rewards are claimed. */
const RewardPage = { claimable: 0, ahead: 1, allClaimed: 2 } as const;

/** Shows a text of `notices.json`. */
const showNotice = (key: string) => notices.tip(Lang.get(key));

/** The page of the tower's window for the floors that the player climbs with a team. */
export class TeamTowerPanel extends Panel(UI_TeamPage) {
  private readonly model = TowerModel.ins();
  private phases: PhaseWin | undefined;
  /** Id of the item that the player has claimed. It flies into the bag when the server agrees; 0 for none. */
  private claimedItem = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    helpOnClick(this.m_btnTeamQ);
    this.m_btnTeamBox.isShowClickTips = false;
    this.m_btnTeamBox.onClick(this, this.claim);
    this.m_btnTeamChange.onClick(this, gatherForTower);
    this.m_btnEntry.onClick(this, this.enter);
    this.m_txtLock.text = "<a href='cc'>查看所有阶段奖励</a>";
    this.m_txtLock.onClick(this, this.openPhases);
  }

  override onShown(): void {
    this.scope.on(TowerEvent.GET_TOWER_INFO, this.fill);
    this.scope.on(TowerEvent.GAIN_TEAM_TOWER_AWARD, this.onClaimed);
    this.fill();
  }

  private fill(): void {
    const { model } = this;
    const { curTeamIndex, getTeamMaxIndex: top, teamEntriesLeft } = model;
    const isAtMeetingPlace = GConst.curSceneId === GConst.SCENE_TEAM_TOWER_JIJIE;
    this.m_btn.selectedIndex = isAtMeetingPlace ? ButtonPage.enter : ButtonPage.gather;
    this.m_txtTeamCur.text = `${Math.min(curTeamIndex, top)}`;
    showFloors(this.m_floors, curTeamIndex, top);
    showRewards(this.m_rewards, model.getCurIndexTeamCfg?.reward ?? []);
    this.m_chargelevel1.text = `${teamEntriesLeft}/1`;
    this.m_chargelevel1.color = teamEntriesLeft > 0 ? ColorConst.UI_GREEN : ColorConst.RED;
    this.showPhase();
  }

  /** Shows the next additional reward. When all are claimed, the last one stays. */
  private showPhase(): void {
    const { model } = this;
    const { nextPhase, getTeamMaxIndex: top } = model;
    const phase = nextPhase ?? model.getTeamPhaseAward().at(-1);
    const [reward] = phase?.stageReward ?? [];
    this.m_btnTeamBox.setData(reward && itemOf(...reward));
    this.m_txtPass.text = `通关第${nextPhase?.floor ?? top}层`;
    if (!nextPhase) this.m_canGain.selectedIndex = RewardPage.allClaimed;
    else this.m_canGain.selectedIndex = model.hasRed() ? RewardPage.claimable : RewardPage.ahead;
  }

  /** Opens the list of all additional rewards. */
  private openPhases(): void {
    this.phases ??= new PhaseWin();
    this.phases.open();
  }

  private claim(): void {
    const { nextPhase } = this.model;
    if (!nextPhase) notices.tip('已领取');
    else if (!this.model.hasRed()) notices.tip('当前层数不足');
    else {
      const [[item]] = nextPhase.stageReward;
      this.claimedItem = item;
      TowerService.ins().claim(nextPhase.floor);
    }
  }

  private onClaimed(): void {
    if (this.claimedItem) flyFrom(this.m_btnTeamBox, this.claimedItem);
    this.claimedItem = 0;
  }

  private enter(): void {
    const isLeader = RoleModel.ins().info.group > 0;
    if (this.model.teamEntriesLeft === 0) showNotice('tower_entry_tips1');
    else if (TeamModel.ins().teamId <= 0) {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
      showNotice('tower_entry_tips2');
    } else if (!isLeader) showNotice('tower_entry_tips3');
    else TowerService.ins().enter(Party.team);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TeamPage.URL]: TeamTowerPanel;
  }
}

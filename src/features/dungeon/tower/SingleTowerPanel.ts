/*
 * Shows the player's next floor, its rewards and his summed buffs, and sends the request to enter.
 * All values come from `TowerModel`; the page keeps none of its own, so `fill` can run again on
 * either event and draw everything anew.
 */
import { TowerEvent } from '../../../core/events/TowerEvent';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import { Panel } from '../../../core/windows/Panel';
import { UI_SinglePage } from '../../../gen/Tower';
import { Party } from '../../../net/towerCommands';
import { helpOnClick } from '../../../ui/helpOnClick';
import { showRewards } from '../../../ui/rewards';
import { showFloors } from './floorStrip';
import { openChosenBuffs } from './openChosenBuffs';
import { buffText, TowerModel } from './TowerModel';
import { TowerRankView } from './TowerRankView';
import { TowerService } from './TowerService';

/** The page of the tower's window for the floors that the player climbs alone. */
export class SingleTowerPanel extends Panel(UI_SinglePage) {
  private readonly model = TowerModel.ins();
  /**
   * Created at the first click and used again afterwards.
   */
  private ranks: TowerRankView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    helpOnClick(this.m_btnQ);
    this.m_chargebtn.onClick(this, this.challenge);
    this.m_buffs.onClick(this, openChosenBuffs);
    this.m_btnRank.onClick(this, this.openRanks);
  }

  private openRanks(): void {
    this.ranks ??= new TowerRankView();
    this.ranks.open();
  }

  override onShown(): void {
    this.scope.on(TowerEvent.GET_TOWER_INFO, this.fill);
    this.scope.on(TowerEvent.GET_SINGLE_BUFF_INFO, this.fill);
    this.fill();
  }

  private fill(): void {
    const { model } = this;
    const top = model.getSingleMaxIndex;
    // `curSingleIndex` is the next floor to clear, so it can be one above the top. With 100 floors
    // all cleared it is 101, and the text stays at 100. `getCurIndexSingleCfg` has the same limit,
    // so the last floor's rewards stay visible.
    this.m_txtCur.text = `${Math.min(model.curSingleIndex, top)}`;
    showFloors(this.m_floors, model.curSingleIndex, top);
    showRewards(this.m_rewards, model.getCurIndexSingleCfg?.reward ?? []);
    const buffs = model.singleBuffArr;
    this.m_noBuff.visible = buffs.length === 0;
    this.m_buffs.itemRenderer = (i, cell) => {
      cell.m_icon.url = ResUrl.getBuffUrl(buffs[i].sameType, true);
      cell.tooltip = buffText(buffs[i]);
    };
    this.m_buffs.numItems = buffs.length;
  }

  private challenge(): void {
    const { curSingleIndex, getSingleMaxIndex } = this.model;
    // Equal still counts: the top floor is then the next to clear. Only a higher number means that
    // no floor is left, and the player gets a notice instead.
    if (curSingleIndex <= getSingleMaxIndex) TowerService.ins().enter(Party.alone);
    else notices.tip(Lang.get('tower_tips1'));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_SinglePage.URL]: SingleTowerPanel;
  }
}

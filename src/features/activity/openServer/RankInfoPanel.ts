/*
 * Shows one ranking race as a tab: its first three places, the time left, and the player's own
 * place and value. Opening the tab selects the race in the shared `rankings` and asks the server
 * for its players. The answer comes back as an event, which fills the tab again. The cells read
 * the same `rankings`, so the selection decides what they show, too.
 */
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { daysAndUnitsText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_rankInfo } from '../../../gen/ServerStart';
import type { CommercialActivityRow } from '../../../model/day/ActivityModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { OpenServerService } from './OpenServerService';
import { ServerStartActModel } from './ServerStartActModel';

/** Number of places that the tab shows. A button opens the others. */
const SHOWN_PLACES = 3;

/** The tab of a ranking race: the first three players, and the player's own place. */
export class RankInfoPanel extends Panel(UI_rankInfo) {
  private readonly rankings = ServerStartActModel.ins().rankings;

  protected override onConstruct(): void {
    this.m_showRank.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_RANKINFO_DETAILE));
    this.m_rankList.itemRenderer = (i, cell) => cell.setPlace(i + 1);
  }

  override onShown(data: unknown): void {
    const activity = data as CommercialActivityRow;
    // Must come before the reads of `rankings` below: the race is selected at once, but its
    // players arrive later.
    OpenServerService.ins().selectRanking(activity.type);
    this.scope.on(KaiFuEvent.UPDATE_RANK_PANEL_INFO, this.fill);
    // Progress in a race brings no new list of places, so only the player's own line is written
    // again.
    this.scope.on(KaiFuEvent.LEVEL_REWARD_STATE_UPDATE, this.showOwnPlace);
    this.scope.countdown(ServerStartActModel.ins().endOf(activity), this.showTime);
    this.m_cfgText.text = this.rankings.prizes[0]?.instructions ?? '';
    this.fill();
  }

  private readonly showTime = (secondsLeft: number): void => {
    this.m_time.text = secondsLeft > 0 ? daysAndUnitsText(secondsLeft) : '活动已结束';
  };

  private fill(): void {
    this.m_rankList.numItems = SHOWN_PLACES;
    this.showOwnPlace();
  }

  /** Shows the player's place and his number. */
  private showOwnPlace(): void {
    const { rankings } = this;
    const ownPlace = rankings.placeOf(RoleModel.ins().info.id);
    // The text before the colon names what the race compares.
    const [label] = (rankings.prizes[0]?.awardText ?? '').split('：');
    this.m_myRank.text = ownPlace ? `${ownPlace}名` : '暂未上榜';
    // From '等级：%u级' the label is '等级', shown as '等级：'. A text without the colon is kept whole, and
    // an empty one leaves the field empty.
    this.m_mycon.text = label ? `${label}：` : '';
    this.m_myLevel.text = `${rankings.ownValue}`;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_rankInfo.URL]: RankInfoPanel;
  }
}

/*
 * Shows one level race: the time left, the player's own number and the rewards as LevelCell rows.
 * It asks the server for the quotas on opening but draws at once, and draws again on
 * LEVEL_REWARD_STATE_UPDATE. States and order come from LevelRaces, so the tab itself holds only
 * the activity.
 */
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { allUnitsText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_LevelPnl } from '../../../gen/ServerStart';
import type { CommercialActivityRow } from '../../../model/day/ActivityModel';
import { getCheckLv } from './LevelRaces';
import { OpenServerService } from './OpenServerService';
import { ServerStartActModel } from './ServerStartActModel';

/** Type of races that compare the player's level. */
const LEVEL = 1;

/** The tab of a level race: the first players who reach a certain level get a reward. */
export class LevelPnl extends Panel(UI_LevelPnl) {
  private activity!: CommercialActivityRow;

  override onShown(activity: unknown): void {
    this.activity = activity as CommercialActivityRow;
    this.m_nameTxt.text = this.activity.name;
    this.scope.on(KaiFuEvent.LEVEL_REWARD_STATE_UPDATE, this.updatePanel);
    const end = ServerStartActModel.ins().endOf(this.activity);
    this.m_activityTimeBox.visible = end > 0;
    if (end > 0) this.scope.countdown(end, this.showTime);
    OpenServerService.ins().askForQuotas();
    this.updatePanel();
    this.m_cellList.scrollToTop();
  }

  private readonly showTime = (secondsLeft: number): void => {
    this.m_txtLeftTime.text = secondsLeft > 0 ? allUnitsText(secondsLeft) : '活动已结束';
  };

  /**
   * Fetches the rows anew each time, because their order depends on their states: a reward that
   * was due (0) and is now claimed (2) moves behind those that are still short (1).
   */
  private updatePanel(): void {
    const rows = ServerStartActModel.ins().races.getActDataList(this.activity.id);
    // The type of the first row stands for the whole race. If the race has no rows, the player's
    // level is shown.
    this.m_levelTxt.text = `${getCheckLv(rows[0]?.type ?? LEVEL)}`;
    this.m_cellList.itemRenderer = (i, cell) => cell.updateCell(rows[i]);
    this.m_cellList.numItems = rows.length;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_LevelPnl.URL]: LevelPnl;
  }
}

import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { daysAndUnitsText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_rankInfo } from '../../../gen/ServerStart';
import type { CommercialActivityRow } from '../../../model/day/ActivityModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { OpenServerService } from './OpenServerService';
import type { RankItem } from './RankItem';
import { ServerStartActModel } from './ServerStartActModel';

const FIRST_PLACES = 3;

/** A ranking race: its first three, and where the player stands. */
export class RankInfoPanel extends Panel(UI_rankInfo) {
  private readonly rankings = ServerStartActModel.ins().rankings;

  protected override onConstruct(): void {
    this.m_showRank.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_RANKINFO_DETAILE));
    this.m_rankList.itemRenderer = (i, cell) => (cell as RankItem).setPlace(i + 1);
  }

  override onShown(data: unknown): void {
    const activity = data as CommercialActivityRow;
    OpenServerService.ins().turnToRanking(activity.type);
    this.scope.on(KaiFuEvent.UPDATE_RANK_PANEL_INFO, this.draw);
    this.scope.on(KaiFuEvent.LEVEL_REWARD_STATE_UPDATE, this.showOwn);
    this.scope.countdown(ServerStartActModel.ins().endOf(activity), this.showTime);
    this.m_cfgText.text = this.rankings.prizes[0]?.instructions ?? '';
    this.draw();
  }

  private readonly showTime = (left: number): void => {
    this.m_time.text = left > 0 ? daysAndUnitsText(left) : '活动已结束';
  };

  private draw(): void {
    this.m_rankList.numItems = FIRST_PLACES;
    this.showOwn();
  }

  private showOwn(): void {
    const { rankings } = this;
    const own = rankings.placeOf(RoleModel.ins().info.id);
    const [label] = (rankings.prizes[0]?.awardText ?? '').split('：');
    this.m_myRank.text = own ? `${own}名` : '暂未上榜';
    this.m_mycon.text = label ? `${label}：` : '';
    this.m_myLevel.text = `${rankings.ownValue}`;
  }
}

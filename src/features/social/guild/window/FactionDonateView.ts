/*
 * Shows the guild's level and fund beside the player's donation figures, and offers one row for
 * each entry of the `FactionDonate` table. The table is read once in `InitUI`, while the changing
 * figures come from `GuildModel` at each redraw. A click passes the row's id and price to
 * `donate`, which sends the request but changes no figure here; the display follows when an event
 * calls `fill` or `showRows`.
 */
import { ConfigData } from '../../../../core/ConfigData';
import { ItemConst } from '../../../../core/constants/ItemConst';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { GameEvent } from '../../../../core/events/GameEvent';
import { Popup } from '../../../../core/windows/Popup';
import { type UI_FactionDonateListView, UI_FactionDonateView } from '../../../../gen/Guild';
import type { Cost } from '../../../../model/item/cost';
import { itemOf } from '../../../../model/item/SItem';
import { MyDetailService } from '../../../../model/role/MyDetailService';
import { askToPay, paymentQuestion } from '../../../../ui/costs';
import { GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import type { DonateRow } from '../records';
import { showFund } from './fund';

/** Value of `type` for donations that are paid with ingots. */
const INGOTS = 1;

/** Lets the player donate money to his guild, a few times a day. */
export class FactionDonateView extends Popup<UI_FactionDonateView> {
  /** The ways to donate, for example with gold or with ingots. */
  private rows: readonly DonateRow[] = [];

  constructor() {
    super(UI_FactionDonateView);
  }

  override InitUI(): void {
    // The list index is used directly as an index into this array, so its order is the order on
    // screen.
    this.rows = Object.values(ConfigData.ins().FactionDonate).sort((a, b) => a.id - b.id);
    this.view.m_list.renderOwner = this;
    this.view.m_list.itemRenderer = this.showRow;
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, () => scope.inNextFrame(this.showRows));
    // A new level changes the texts above the list too, so this runs the whole `fill` and not just
    // `showRows`.
    scope.on(FactionEvent.FACTION_UP_LEVEL, this.fill);
    // On a new day, the player can donate again.
    scope.on(GameEvent.THE_DAY_UPDATE, () => GuildServer.ins().askForProgress());
  }

  protected override fill(): void {
    const { view } = this;
    const guild = GuildModel.ins();
    view.m_guildLv.text = `${guild.factionLevel}级公会`;
    view.m_myDonate.text = `${guild.myDonation}`;
    view.m_times.text = `${guild.getTodayCanDonateTimes()}`;
    showFund(view.m_levelUpProgress);
    this.showRows();
  }

  private showRows(): void {
    this.view.m_list.numItems = this.rows.length;
  }

  private showRow(index: number, row: UI_FactionDonateListView): void {
    const { id, type, cost, reward1, reward2 } = this.rows[index];
    // Any type other than `INGOTS` is charged in gold.
    const money = type === INGOTS ? ItemConst.YUAN_BAO : ItemConst.JIN_BI;
    row.m_c1.selectedIndex = GuildModel.ins().getTodayCanDonateTimes() > 0 ? 0 : 1;
    // Pages count from 0 and ids from 1: id 3 selects page 2.
    row.m_c2.selectedIndex = id - 1;
    row.m_guildReward.text = `${reward1}`;
    row.m_personalReward.text = `${reward2}`;
    row.m_item.setData(itemOf(money));
    row.m_num.text = `${cost}`;
    row.m_donateBtn.setClick(this, () => this.donate(id, [money, cost]));
  }

  private donate(kind: number, price: Cost): void {
    // With no donations left, the click ends here, before any payment question.
    if (GuildModel.ins().getTodayCanDonateTimes() === 0) return;
    // The request carries only the row's id, not the price.
    askToPay(this, price, paymentQuestion(price, '进行捐献'), () => GuildServer.ins().donate(kind));
  }
}

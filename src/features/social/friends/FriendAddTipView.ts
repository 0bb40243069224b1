/*
 * Shows recommended players or search results in one list, from which rows add players to the
 * friends or the blacklist. Requests go out through `FriendService`, and events then bring the
 * lists from `FriendModel` into `players`, which the row renderer reads by index. The tab in
 * `data` sets the page here and is passed to each row to choose its buttons.
 */
import { notices } from '../../../core/notices';
import { Popup } from '../../../core/windows/Popup';
import { UI_FriendAddTip } from '../../../gen/Email';
import { Packages } from '../../../toolkit';
import type { FriendAddItem } from './FriendAddItem';
import { FriendEvent, listEvents } from './FriendEvent';
import { FriendModel } from './FriendModel';
import { FriendService } from './FriendService';
import { FriendTab } from './FriendTab';
import type { FriendVo } from './FriendVo';

/** Searches for players to add them to the friends or to the blacklist. */
export class FriendAddTipView extends Popup<UI_FriendAddTip, number> {
  /** The tab of the friends panel from which the search was opened. */
  declare data: number;
  private players: readonly FriendVo[] = [];

  constructor() {
    super(UI_FriendAddTip);
    Packages.bind(UI_FriendAddTip.URL, UI_FriendAddTip);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_list.renderOwner = this;
    view.m_list.itemRenderer = this.showRow;
    view.m_getbtn.onClick(this, () => FriendService.ins().sendTuijian());
    view.m_sousuobtn.onClick(this, this.search);
    view.m_input.listen('submit', this, this.search);
  }

  override onShown(): void {
    const { scope, view } = this;
    const model = FriendModel.ins();
    scope.on(FriendEvent.GET_RECOMMEND_INFO, () => this.showPlayers(model.recommendInfo));
    scope.on(FriendEvent.GET_SOUSUO_INFO, () => this.showPlayers(model.sousuoInfo));
    // These events change whether a player is listed, not who was found, so the same players are
    // drawn again to update their buttons.
    for (const event of listEvents.searchResults) scope.on(event, this.redraw);
    view.m_c1.selectedIndex = this.data === FriendTab.blacklist ? 1 : 0;
    // Recommendations already in the model appear at once, and the server is asked only if there
    // are none. The listeners above are added first, so they can receive the answer.
    this.showPlayers(model.recommendInfo);
    if (model.recommendInfo.length === 0) FriendService.ins().sendTuijian();
  }

  private search(): void {
    const { text } = this.view.m_input;
    if (text) FriendService.ins().sendSouSuo(text);
    else notices.tip('请输入关键字');
  }

  private showPlayers(players: readonly FriendVo[]): void {
    // Must be stored before drawing, because `showRow` looks up its player here.
    this.players = players;
    this.redraw();
  }

  private redraw(): void {
    this.view.m_list.numItems = this.players.length;
  }

  private showRow(index: number, cell: FriendAddItem): void {
    cell.setData(this.players[index], this.data);
  }
}

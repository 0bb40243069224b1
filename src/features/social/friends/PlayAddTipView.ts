import { Popup } from '../../../core/windows/Popup';
import { UI_PlayAddTip } from '../../../gen/Email';
import { Packages } from '../../../toolkit';
import { showHead } from '../../../ui/exhibits/playerHead';
import { FriendService } from './FriendService';
import type { FriendVo } from './FriendVo';
import { guildText } from './guildText';
import { showOnce } from './showOnce';

/** Tells the player that another player has added him to his friends. A button adds that player, too. */
export class PlayAddTipView extends Popup<UI_PlayAddTip, FriendVo> {
  constructor() {
    super(UI_PlayAddTip);
    Packages.bind(UI_PlayAddTip.URL, UI_PlayAddTip);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_addBtn.onClick(this, this.addFriend);
    view.m_btnDel.onClick(this, this.hideImmediately);
  }

  protected override fill(): void {
    const { view, data } = this;
    view.m_name.text = data.name;
    view.m_lv.text = `${data.level}`;
    view.m_guildName.text = guildText(data.faction);
    showHead(view.m_head, data);
  }

  private addFriend(): void {
    FriendService.ins().reqFriendAdd(this.data.name, this.data.id);
    this.hide();
  }
}

/** Opens the pop-up for a player who has added the own player to his friends. */
export function showRequest(record: FriendVo): void {
  const popup = new PlayAddTipView();
  popup.data = record;
  showOnce(popup);
}

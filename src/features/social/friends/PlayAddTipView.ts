import { Popup } from '../../../core/windows/Popup';
import { UI_PlayAddTip } from '../../../gen/Email';
import { Packages } from '../../../toolkit';
import { showHead } from '../../../ui/exhibits/playerHead';
import { FriendService } from './FriendService';
import type { FriendVo } from './FriendVo';
import { guildText } from './faces';
import { showTip } from './showTip';

/** Tells that a player has added the own role, and offers to do the same. */
export class PlayAddTipView extends Popup<UI_PlayAddTip, FriendVo> {
  constructor() {
    super(UI_PlayAddTip);
    Packages.bind(UI_PlayAddTip.URL, UI_PlayAddTip);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_addBtn.onClick(this, () => {
      FriendService.ins().reqFriendAdd(this.data.name, this.data.id);
      this.hide();
    });
    view.m_btnDel.onClick(this, this.hideImmediately);
  }

  protected override fill(): void {
    const { view, data } = this;
    view.m_name.text = data.name;
    view.m_lv.text = `${data.level}`;
    view.m_guildName.text = guildText(data.faction);
    showHead(view.m_head, data);
  }
}

export function tellRequest(record: FriendVo): void {
  const tip = new PlayAddTipView();
  tip.data = record;
  showTip(tip);
}

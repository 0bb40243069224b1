import { BaseView } from '../../../core/BaseView';
import { GConst } from '../../../core/GConst';
import { UI_PlayAddTip } from '../../../gen/Email';
import { Packages } from '../../../toolkit';
import { showHead } from '../../../ui/playerHead';
import { FriendService } from './FriendService';
import type { FriendVo } from './FriendVo';
import { guildText } from './faces';
import { showTip } from './showTip';

/** Tells that a player has added the own role, and offers to do the same. */
export class PlayAddTipView extends BaseView<UI_PlayAddTip> {
  declare data: FriendVo;

  constructor() {
    super(UI_PlayAddTip);
    this.modal = true;
    this.isClearRes = false;
    this.name = GConst.POPKEY;
    Packages.bind(UI_PlayAddTip.URL, UI_PlayAddTip);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_addBtn.onClick(this, () => {
      FriendService.ins().reqFriendAdd(this.data.name, this.data.id);
      this.hide();
    });
    view.m_btnDel.onClick(this, this.hideImmediately);
    this.center();
  }

  override onShown(): void {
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

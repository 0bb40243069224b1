import { UI_FriendAddItem } from '../../../gen/Email';
import { showHead } from '../../../ui/exhibits/playerHead';
import { FriendModel } from './FriendModel';
import { FriendService } from './FriendService';
import { FriendTab } from './FriendTab';
import type { FriendVo } from './FriendVo';
import { guildText } from './guildText';

/** A row in the search for players, with a button that adds the player to the friends or to the blacklist. */
export class FriendAddItem extends UI_FriendAddItem {
  /** `tab` is the tab of the friends panel from which the search was opened. */
  setData(record: FriendVo, tab: number): void {
    const { name, id } = record;
    const isBlocking = tab === FriendTab.blacklist;
    const model = FriendModel.ins();
    this.m_pname.text = name;
    this.m_lv.text = `${record.level}`;
    this.m_guildName.text = guildText(record.faction);
    showHead(this.m_head, record);
    this.m_c1.selectedIndex = isBlocking ? 1 : 0;
    const isListed = isBlocking ? model.hasBlack(id) : model.hasFriend(id);
    this.m_c2.selectedIndex = isListed ? 1 : 0;
    const service = FriendService.ins();
    this.m_addBtn.setClick(this, () => service.reqFriendAdd(name, id));
    this.m_addblackBtn.setClick(this, () => service.reqFriendAddBlackName(name, id));
    this.m_removeblackBtn.setClick(this, () => service.reqFriendDeleteBlackName(id));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FriendAddItem.URL]: FriendAddItem;
  }
}

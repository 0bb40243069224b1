import { GConst } from '../../../core/GConst';
import { largestUnitText } from '../../../core/texts/times';
import type { PointerInfo } from '../../../engine';
import { UI_FriendItem } from '../../../gen/Email';
import { showHead } from '../../../ui/exhibits/playerHead';
import { FriendModel } from './FriendModel';
import { FriendTab } from './FriendTab';
import type { FriendVo } from './FriendVo';
import { PlayInfoTipView } from './PlayInfoTipView';
import { showOnce } from './showOnce';

const MINUTE = 60;

/** The pages of a row. `unknown` is for chats with players about whom the server doesn't say whether they are online. */
const Page = { offline: 0, online: 1, unknown: 2 } as const;

/** Writes how long ago a time was, in minutes or larger units. */
const agoText = (time: number) =>
  `${largestUnitText(Math.max(GConst.MY_LOGIN_INFO.serverTime - time, MINUTE))}前`;

/** Text that says whether a player is online, or how long ago he logged out. */
function presenceText({ online, onlineTime }: FriendVo): string {
  if (online === 1) return '在线';
  return onlineTime === 0 ? '离线' : `最近上线${agoText(onlineTime)}`;
}

/** Text that says how long ago the last message of a private chat was written. */
function lastMessageText({ msgList, lastchstTime }: FriendVo): string {
  return msgList?.length && lastchstTime ? `最近私聊${agoText(lastchstTime)}` : '暂无私聊';
}

/** A row in the lists of the friends panel. */
export class FriendItem extends UI_FriendItem {
  declare data: FriendVo | null;
  /** The tab of the friends panel that contains this row, see `FriendTab`. */
  type = 0;
  /** Whether the chat with the player in this row is shown. */
  select = false;

  /**
   * Shows a player in this row. With `isSelecting`, the row has a box to tick, so that several players can be removed
   * together.
   */
  setData(record: FriendVo | null, type: number, isSelecting: boolean): void {
    this.type = type;
    this.data = record;
    if (!record) return;
    this.m_sel.visible = this.select;
    this.m_name.text = record.name;
    this.m_lv.text = `${record.level}`;
    showHead(this.m_head, record);
    if (type === FriendTab.chats && !FriendModel.ins().isListed(record.id)) {
      this.m_c1.selectedIndex = Page.unknown;
      this.m_time.text = lastMessageText(record);
    } else {
      this.m_c1.selectedIndex = record.online === 1 ? Page.online : Page.offline;
      this.m_time.text = presenceText(record);
    }
    const isFoe = type === FriendTab.foes;
    this.m_foeGroup.visible = isFoe;
    this.m_hot.text = `${record.killNum ?? 0}`;
    this.m_redGroup.visible = !isFoe && !this.select && record.unlook > 0;
    this.m_newCount.text = `${record.unlook}`;
    this.m_c2.selectedIndex = isSelecting ? 1 : 0;
    this.m_allCheck.selected = false;
  }

  protected override onConstruct(): void {
    this.data = null;
    this.m_getBtn.onClick(this, this.openPlayerInfo);
  }

  private openPlayerInfo(click: PointerInfo): void {
    // Stop the click here. Otherwise it would select the row, too.
    click.stop();
    const popup = new PlayInfoTipView();
    popup.data = [this.data as FriendVo, this.type];
    showOnce(popup);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FriendItem.URL]: FriendItem;
  }
}

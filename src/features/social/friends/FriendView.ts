import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import type { EventName } from '../../../core/Observer';
import { Scope } from '../../../core/Scope';
import { Panel } from '../../../core/windows/Panel';
import { UI_FriendView } from '../../../gen/Email';
import type { ItemClick, UiObject } from '../../../toolkit';
import type { ChatList } from './ChatList';
import type { FoeListView } from './FoeListView';
import { FriendAddTipView } from './FriendAddTipView';
import { FriendEvent, listEvents } from './FriendEvent';
import type { FriendItem } from './FriendItem';
import { FriendModel } from './FriendModel';
import { FriendService } from './FriendService';
import { FriendTab } from './FriendTab';
import { FriendVo } from './FriendVo';
import { showTip } from './showTip';

/** What the mail window is opened with: its own tab, then that of this panel from 1, or a player to talk to. */
export type FriendOpenData = readonly [
  tab?: number,
  what?: number,
  player?: Partial<FriendVo> & { id: number },
];

interface Page {
  events: readonly EventName[];
  list: () => FriendVo[];
  /** Takes a picked player off the list, after the player agreed to this question. */
  question: string;
  remove: (id: number) => void;
}

const model = () => FriendModel.ins();
const service = () => FriendService.ins();
const latestFirst = (one: FriendVo, other: FriendVo) => (other.lastchstTime ?? 0) - (one.lastchstTime ?? 0);

const PAGES: Record<number, Page> = {
  [FriendTab.chats]: {
    events: listEvents.chats,
    list: () => Object.values(model().chatInfo).sort(latestFirst),
    question: '是否确认将所选玩家聊天记录清空？',
    remove: (id) => model().removeChat(id),
  },
  [FriendTab.friends]: {
    events: listEvents.friends,
    list: () => model().getFriendList(),
    question: '是否确认将所选玩家移除好友？',
    remove: (id) => service().reqFriendDelete(id),
  },
  [FriendTab.blacklist]: {
    events: listEvents.blacklist,
    list: () => model().getBlockList(),
    question: '是否确认将所选玩家移出黑名单？',
    remove: (id) => service().reqFriendDeleteBlackName(id),
  },
  [FriendTab.foes]: {
    events: listEvents.enemies,
    list: () => model().getEnemyList(),
    question: '是否确认将所选玩家移出仇人？',
    remove: (id) => service().reqEnemyDelete(id),
  },
};

/**
 * A new chat with somebody. Whoever opens it may hold far more of him than a chat keeps; a player of whom
 * nobody says whether he is there was met in the world.
 */
function newChat(player: Partial<FriendVo> & { id: number }): FriendVo {
  const chat = new FriendVo();
  const { id, name = '', level = 0, sex = 0, job = 0, faction = '', online = 1, onlineTime = 0 } = player;
  Object.assign(chat, { id, name, level, sex, job, faction, online, onlineTime });
  return Object.assign(chat, { msgList: [], lastchstTime: GConst.MY_LOGIN_INFO.serverTime });
}

/** Private chats, friends, blocked players and enemies. */
export class FriendView extends Panel(UI_FriendView) {
  private showIdx: number = FriendTab.chats;
  private result: FriendVo[] = [];
  /** Whose chat is selected; 0 for nobody's. */
  private chatId = 0;
  private isSelecting = false;
  private readonly picked = new Set<number>();
  private readonly tabScope = new Scope(this);

  private get chatPane(): ChatList {
    return this.m_chat as ChatList;
  }

  private get foePane(): FoeListView {
    return this.m_foe as FoeListView;
  }

  override onShown(data?: FriendOpenData | null): void {
    this.scope.on(FriendEvent.GET_CHAT_LIST_RED, this.showRed);
    const [, what, player] = data ?? [];
    let chatId = 0;
    if (what === 1 && player) {
      chatId = player.id;
      if (!model().chatInfo[chatId]) model().addChat(newChat(player));
      this.showIdx = FriendTab.chats;
    } else if (what && what - 1 in PAGES) this.showIdx = what - 1;
    this.m_c1.selectedIndex = this.showIdx;
    this.switchTab(chatId);
    this.m_c1.listen('change', this, this.onTab);
    this.scope.onRelease(() => this.m_c1.unlisten('change', this, this.onTab));
    this.showRed();
  }

  override onHide(): void {
    this.leaveTab();
  }

  protected override onConstruct(): void {
    const { m_playList } = this;
    m_playList.renderOwner = this;
    m_playList.itemRenderer = this.showRow;
    m_playList.listen<ItemClick>('clickItem', this, this.onRow);
    for (const button of [this.m_addBtn, this.m_addblackBtn]) button.onClick(this, this.openSearch);
    this.m_btnDel.onClick(this, this.startSelecting);
    this.m_backBtn.onClick(this, () => this.setSelecting(false));
    this.m_del.onClick(this, this.askToRemove);
  }

  private onTab(): void {
    this.showIdx = this.m_c1.selectedIndex;
    this.switchTab(0);
  }

  private leaveTab(): void {
    this.tabScope.release();
    this.foePane.hide();
    this.chatPane.hide();
    this.chatId = 0;
    this.isSelecting = false;
    this.picked.clear();
    this.m_c2.selectedIndex = 0;
  }

  private switchTab(chatId: number): void {
    this.leaveTab();
    this.chatId = chatId;
    for (const event of PAGES[this.showIdx].events) this.tabScope.on(event, this.draw);
    this.draw();
  }

  private draw(): void {
    this.result = PAGES[this.showIdx].list();
    const ids = new Set(this.result.map(({ id }) => id));
    // The chat that showed may have been taken off the list.
    if (this.showIdx === FriendTab.chats && !ids.has(this.chatId)) this.chatId = this.result[0]?.id ?? 0;
    for (const id of this.picked) if (!ids.has(id)) this.picked.delete(id);
    this.m_playList.numItems = this.result.length;
    this.m_none.visible = this.result.length === 0;
    if (this.showIdx === FriendTab.foes) {
      this.foePane.hide();
      this.foePane.show();
    }
    if (this.showIdx === FriendTab.chats && this.chatPane.shownId !== this.chatId) {
      this.chatPane.hide();
      this.chatPane.data = this.chatId;
      this.chatPane.show();
    }
  }

  private showRow(index: number, cell: UiObject): void {
    const row = cell as FriendItem;
    const player = this.result[index];
    row.select = this.showIdx === FriendTab.chats && player.id === this.chatId;
    row.setData(player, this.showIdx, this.isSelecting);
    row.m_allCheck.selected = this.picked.has(player.id);
    row.m_allCheck.setClick(this, () => {
      if (row.m_allCheck.selected) this.picked.add(player.id);
      else this.picked.delete(player.id);
    });
  }

  private onRow({ index }: ItemClick): void {
    if (this.showIdx !== FriendTab.chats || this.isSelecting) return;
    this.chatId = this.result[index].id;
    this.draw();
  }

  private openSearch(): void {
    const tip = new FriendAddTipView();
    tip.data = this.showIdx;
    showTip(tip);
  }

  private showRed(): void {
    this.m_tab0.m_isRed.selectedIndex = model().siliaogRed ? 1 : 0;
  }

  // Taking several off a list

  private setSelecting(isSelecting: boolean): void {
    this.isSelecting = isSelecting;
    this.picked.clear();
    this.m_c2.selectedIndex = isSelecting ? 1 : 0;
    this.draw();
  }

  private startSelecting(): void {
    if (this.result.length > 0) this.setSelecting(true);
    else notices.tip('该列表无可勾选玩家');
  }

  private askToRemove(): void {
    const ids = [...this.picked];
    if (ids.length === 0) {
      notices.tip('您尚未选择玩家，无法进行删除操作');
      return;
    }
    const { question, remove } = PAGES[this.showIdx];
    notices.confirm(question, this, () => {
      this.setSelecting(false);
      for (const id of ids) remove(id);
    });
  }
}

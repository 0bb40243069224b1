import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import type { EventName } from '../../../core/Observer';
import { Scope } from '../../../core/Scope';
import { Panel } from '../../../core/windows/Panel';
import { UI_FriendView } from '../../../gen/Email';
import type { ItemClick } from '../../../toolkit';
import { FriendAddTipView } from './FriendAddTipView';
import { FriendEvent, listEvents } from './FriendEvent';
import type { FriendItem } from './FriendItem';
import { FriendModel } from './FriendModel';
import { FriendService } from './FriendService';
import { FriendTab } from './FriendTab';
import { FriendVo } from './FriendVo';
import { showOnce } from './showOnce';

/**
 * The data with which the window for friends and mail is opened. Both tabs are counted from 1. If `panelTab` is 1 and
 * a `player` is given, the private chat with him opens.
 */
export type FriendOpenData = readonly [
  windowTab?: number,
  panelTab?: number,
  player?: Partial<FriendVo> & { id: number },
];

/** A tab of the panel, with its list of players. */
interface PlayerList {
  /** After these events the list is drawn again. */
  events: readonly EventName[];
  players: () => FriendVo[];
  /** The question that the player must confirm before the ticked players are removed. */
  question: string;
  /** Removes the player with this id. */
  remove: (id: number) => void;
}

/** Value of `panelTab` that opens a private chat. */
const PRIVATE_CHAT = 1;

const model = () => FriendModel.ins();
const service = () => FriendService.ins();
const latestFirst = (one: FriendVo, other: FriendVo) => (other.lastchstTime ?? 0) - (one.lastchstTime ?? 0);

const LISTS: Record<number, PlayerList> = {
  [FriendTab.chats]: {
    events: listEvents.chats,
    players: () => Object.values(model().chatInfo).sort(latestFirst),
    question: '是否确认将所选玩家聊天记录清空？',
    remove: (id) => model().removeChat(id),
  },
  [FriendTab.friends]: {
    events: listEvents.friends,
    players: () => model().getFriendList(),
    question: '是否确认将所选玩家移除好友？',
    remove: (id) => service().reqFriendDelete(id),
  },
  [FriendTab.blacklist]: {
    events: listEvents.blacklist,
    players: () => model().getBlockList(),
    question: '是否确认将所选玩家移出黑名单？',
    remove: (id) => service().reqFriendDeleteBlackName(id),
  },
  [FriendTab.foes]: {
    events: listEvents.enemies,
    players: () => model().getEnemyList(),
    question: '是否确认将所选玩家移出仇人？',
    remove: (id) => service().reqEnemyDelete(id),
  },
};

/**
 * Creates a private chat with a player. Copies only the fields that a chat needs, because chats are stored on the
 * device and `player` may be a much larger record. A record without `online` belongs to a player on the map, who is
 * online.
 */
function newChat(player: Partial<FriendVo> & { id: number }): FriendVo {
  const chat = new FriendVo();
  const { id, name = '', level = 0, sex = 0, job = 0, faction = '', online = 1, onlineTime = 0 } = player;
  chat.id = id;
  chat.name = name;
  chat.level = level;
  chat.sex = sex;
  chat.job = job;
  chat.faction = faction;
  chat.online = online;
  chat.onlineTime = onlineTime;
  chat.msgList = [];
  chat.lastchstTime = GConst.MY_LOGIN_INFO.serverTime;
  return chat;
}

/** The panel with private chats, friends, blocked players and enemies. Each of them has a tab with a list. */
export class FriendView extends Panel(UI_FriendView) {
  /** The shown tab, see `FriendTab`. */
  private showIdx: number = FriendTab.chats;
  /** The players in the list. */
  private result: FriendVo[] = [];
  /** Id of the player whose private chat is shown; 0 for none. */
  private chatId = 0;
  /** Whether the rows have boxes to tick, so that several players can be removed together. */
  private isSelecting = false;
  /** Ids of the ticked players. */
  private readonly ticked = new Set<number>();
  /** Listeners that are removed when the player changes to another tab. */
  private readonly tabScope = new Scope(this);

  override onShown(data?: FriendOpenData | null): void {
    this.scope.on(FriendEvent.GET_CHAT_LIST_RED, this.showRed);
    const chatId = this.applyOpenData(data ?? []);
    this.m_c1.selectedIndex = this.showIdx;
    this.switchTab(chatId);
    this.m_c1.listen('change', this, this.onTab);
    this.scope.onRelease(() => this.m_c1.unlisten('change', this, this.onTab));
    this.showRed();
  }

  /**
   * Selects the tab that the opening data name. If they also name a player for a private chat, creates the chat if
   * needed and returns his id; otherwise returns 0.
   */
  private applyOpenData([, panelTab, player]: FriendOpenData): number {
    if (panelTab === PRIVATE_CHAT && player) {
      if (!model().chatInfo[player.id]) model().addChat(newChat(player));
      this.showIdx = FriendTab.chats;
      return player.id;
    }
    if (panelTab && panelTab - 1 in LISTS) this.showIdx = panelTab - 1;
    return 0;
  }

  override onHide(): void {
    this.leaveTab();
  }

  protected override onConstruct(): void {
    const { m_playList } = this;
    m_playList.renderOwner = this;
    m_playList.itemRenderer = this.showRow;
    m_playList.listen('clickItem', this, this.onRow);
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
    this.m_foe.hide();
    this.m_chat.hide();
    this.chatId = 0;
    this.isSelecting = false;
    this.ticked.clear();
    this.m_c2.selectedIndex = 0;
  }

  /** Shows the tab `showIdx`. `chatId` is the player whose private chat opens; with 0, the latest chat opens. */
  private switchTab(chatId: number): void {
    this.leaveTab();
    this.chatId = chatId;
    for (const event of LISTS[this.showIdx].events) this.tabScope.on(event, this.draw);
    this.draw();
  }

  private draw(): void {
    this.result = LISTS[this.showIdx].players();
    const ids = new Set(this.result.map(({ id }) => id));
    // If the shown chat was removed, show the first chat in the list.
    if (this.showIdx === FriendTab.chats && !ids.has(this.chatId)) this.chatId = this.result[0]?.id ?? 0;
    for (const id of this.ticked) {
      if (!ids.has(id)) this.ticked.delete(id);
    }
    this.m_playList.numItems = this.result.length;
    this.m_none.visible = this.result.length === 0;
    if (this.showIdx === FriendTab.foes) this.showDeaths();
    if (this.showIdx === FriendTab.chats) this.showChat();
  }

  /** Shows the own player's deaths beside the list of enemies. */
  private showDeaths(): void {
    this.m_foe.hide();
    this.m_foe.show();
  }

  /** Shows the selected private chat, unless it is shown already. */
  private showChat(): void {
    if (this.m_chat.shownId === this.chatId) return;
    this.m_chat.hide();
    this.m_chat.data = this.chatId;
    this.m_chat.show();
  }

  private showRow(index: number, row: FriendItem): void {
    const player = this.result[index];
    row.select = this.showIdx === FriendTab.chats && player.id === this.chatId;
    row.setData(player, this.showIdx, this.isSelecting);
    row.m_allCheck.selected = this.ticked.has(player.id);
    row.m_allCheck.setClick(this, () => {
      if (row.m_allCheck.selected) this.ticked.add(player.id);
      else this.ticked.delete(player.id);
    });
  }

  /** Handles a click on a row. On the tab with private chats, it opens the chat with that player. */
  private onRow({ index }: ItemClick): void {
    if (this.showIdx !== FriendTab.chats || this.isSelecting) return;
    this.chatId = this.result[index].id;
    this.draw();
  }

  private openSearch(): void {
    const popup = new FriendAddTipView();
    popup.data = this.showIdx;
    showOnce(popup);
  }

  private showRed(): void {
    this.m_tab0.m_isRed.selectedIndex = model().siliaogRed ? 1 : 0;
  }

  /** Shows or hides the boxes with which the player ticks several rows. */
  private setSelecting(isSelecting: boolean): void {
    this.isSelecting = isSelecting;
    this.ticked.clear();
    this.m_c2.selectedIndex = isSelecting ? 1 : 0;
    this.draw();
  }

  private startSelecting(): void {
    if (this.result.length > 0) this.setSelecting(true);
    else notices.tip('该列表无可勾选玩家');
  }

  private askToRemove(): void {
    const ids = [...this.ticked];
    if (ids.length === 0) {
      notices.tip('您尚未选择玩家，无法进行删除操作');
      return;
    }
    const { question, remove } = LISTS[this.showIdx];
    notices.confirm(question, this, () => {
      this.setSelecting(false);
      for (const id of ids) remove(id);
    });
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FriendView.URL]: FriendView;
  }
}

import { ChatStart } from '../../core/enums';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { MessageKind, type PendingMessage, pendingMessages } from '../../core/pendingMessages';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { Pointer } from '../../engine';
import { escapeMarkup, type ItemClick, type List, type UiObject } from '../../toolkit';
import { FriendModel } from '../social/friends/FriendModel';
import { GuildModel } from '../social/guild/GuildModel';
import { GuildServer } from '../social/guild/GuildServer';
import { TradeModel } from '../trade/bank/TradeModel';

/** Size of an icon with its margin, in pixels. */
const ICON_WIDTH = 55;
const ICON_HEIGHT = 54;
/** Number of icons in a row. With more, they would cover the joystick on the left. */
const COLUMNS = 2;

/** Id of the message that players want to join the team. The other message about teams is for invitations. */
const APPLICATIONS = 2;
/** The tab of the guild window that opens after a click on a guild's icon. */
const GUILD_TAB = 2;
/** Numbers that the server expects as the answer to an offered alliance. */
const AGREE = 0;
const REFUSE = 1;
/** Tabs of the auction window. */
const AUCTIONS = 0;
const OWN_BIDS = 2;

/**
 * Whether another guild offers an alliance. The id of such a message is the guild's id. Other messages of the guild
 * have negative ids.
 */
const isAllianceOffer = ({ kind, id }: PendingMessage): boolean => kind === MessageKind.Guild && id > 0;

/** What happens when the player clicks the icon of a message. */
interface Answer {
  open: (message: PendingMessage) => void;
  /**
   * Whether the icon disappears after the click. If not, it stays until the matter is settled, for example until the
   * player has answered an invitation.
   */
  removesIcon: boolean;
}

/** For each kind of message, what happens when its icon is clicked. */
const ANSWERS: Record<number, Answer> = {
  [MessageKind.Team]: { open: openTeamRequests, removesIcon: false },
  [MessageKind.Guild]: { open: openGuildMessage, removesIcon: true },
  [MessageKind.Auction]: { open: openAuctions, removesIcon: true },
  [MessageKind.Friend]: { open: () => FriendModel.ins().openAddPlayTip(), removesIcon: false },
  [MessageKind.Mail]: {
    open: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_EMAIL, [2]),
    removesIcon: true,
  },
  [MessageKind.Whisper]: { open: openWhisper, removesIcon: true },
};

/** Icons above the bottom bar for messages that the player must answer or read. */
export class RequestIcons {
  private messages: readonly PendingMessage[] = [];
  /** Position of the list's lower right corner. When icons are added, the list grows to the left and upwards. */
  private readonly right: number;
  private readonly bottom: number;

  constructor(private readonly list: List) {
    this.right = list.x + list.width;
    this.bottom = list.y + list.height;
    list.itemRenderer = (i, cell) => this.showIcon(this.messages[i], cell);
    list.listen('clickItem', this, this.answer);
    Observer.ins().register(operationEvents.MESSAGE_UPDATE, this, this.show);
    this.show();
  }

  private show(): void {
    const messages = pendingMessages.list.filter(({ kind }) => kind in ANSWERS);
    // All offers of an alliance have the same icon, so only the first one is shown until the player has answered it.
    const firstOffer = messages.find(isAllianceOffer);
    this.messages = messages.filter((message) => !isAllianceOffer(message) || message === firstOffer);
    const { length } = this.messages;
    this.list.visible = length > 0;
    this.list.width = ICON_WIDTH * Math.min(length, COLUMNS);
    this.list.height = ICON_HEIGHT * Math.ceil(length / COLUMNS);
    this.list.setXY(this.right - this.list.width, this.bottom - this.list.height);
    this.list.numItems = length;
  }

  private showIcon({ kind, name }: PendingMessage, cell: UiObject): void {
    cell.icon = `ui://Main/icon_reqTip_${kind}`;
    cell.tooltip = kind === MessageKind.Whisper ? Lang.get('private_chat_tips', escapeMarkup(name)) : '';
  }

  private answer({ index }: ItemClick): void {
    // Another icon may move to this place. Ignore the second click of a double click, which would hit it.
    Pointer.ignoreSecondClick();
    const message = this.messages[index];
    const { open, removesIcon } = ANSWERS[message.kind];
    open(message);
    if (removesIcon) pendingMessages.remove(message.kind, message.id);
    this.show();
  }
}

function openTeamRequests({ id }: PendingMessage): void {
  featurePopups.open(id === APPLICATIONS ? 'ApplyPlyaList' : 'InviteTeamList');
}

/** For an offer of an alliance, asks the player for his answer. For other messages, opens the guild window. */
function openGuildMessage(message: PendingMessage): void {
  const { id, name } = message;
  if (!isAllianceOffer(message)) {
    GuildModel.ins().openSIdx = GUILD_TAB;
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_FACTION);
    return;
  }
  const choice = (label: string, answer: number) => ({
    label: ZelLang.getLang(label),
    run: () => GuildServer.ins().answerAlliance(id, answer),
  });
  notices.choose(
    ZelLang.getLang('faction_lea_req', escapeMarkup(name)),
    GuildModel.ins(),
    choice('deal_agree', AGREE),
    choice('deal_deny', REFUSE),
  );
}

/**
 * Opens the list of new auctions. If there are none, opens the player's own bids, because somebody has offered more.
 */
function openAuctions(): void {
  const isOutbid = !TradeModel.ins().checkHasNewItem() && TradeModel.ins().checkItemBelong();
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TRADE_BLANK, [isOutbid ? OWN_BIDS : AUCTIONS]);
}

function openWhisper({ id, name }: PendingMessage): void {
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHAT, [ChatStart.Whisper, id, name]);
}

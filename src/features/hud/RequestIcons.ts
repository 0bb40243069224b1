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
import { escapeMarkup, type ItemClick, type List } from '../../toolkit';
import { FriendModel } from '../social/friends/FriendModel';
import { GuildModel } from '../social/guild/GuildModel';
import { GuildServer } from '../social/guild/GuildServer';
import { TradeModel } from '../trade/bank/TradeModel';

/** Room for an icon, and for so many in a line: to their left is the ring that steers. */
const [WIDTH, HEIGHT, MOST] = [55, 54, 2];
const APPLICATIONS = 2;

/** Page of the guild's window to which its notices lead. */
const GUILD_PAGE = 2;
const [AGREE, REFUSE] = [0, 1];
/** Pages of the trading bank. */
const [AUCTIONS, MY_AUCTIONS] = [0, 2];

/** Another guild offers an alliance; notices have negative numbers. */
const isOffer = ({ kind, id }: PendingMessage): boolean => kind === MessageKind.Guild && id > 0;

function answerGuild(message: PendingMessage): void {
  const { id, name } = message;
  if (!isOffer(message)) {
    GuildModel.ins().openSIdx = GUILD_PAGE;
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

/** New auctions come first, then those in which somebody has bid more. */
function openAuctions(): void {
  const isOutbid = !TradeModel.ins().checkHasNewItem() && TradeModel.ins().checkItemBelong();
  const tab = isOutbid ? MY_AUCTIONS : AUCTIONS;
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TRADE_BLANK, [tab]);
}

/** What answers each kind of request, and whether its icon goes with the click. */
const ANSWERS: Record<number, { open: (message: PendingMessage) => void; isDone: boolean }> = {
  [MessageKind.Team]: {
    open: ({ id }) =>
      id === APPLICATIONS ? featurePopups.open('ApplyPlyaList') : featurePopups.open('InviteTeamList'),
    isDone: false,
  },
  [MessageKind.Guild]: { open: answerGuild, isDone: true },
  [MessageKind.Auction]: { open: openAuctions, isDone: true },
  [MessageKind.Friend]: { open: () => FriendModel.ins().openAddPlayTip(), isDone: false },
  [MessageKind.Mail]: {
    open: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_EMAIL, [2]),
    isDone: true,
  },
  [MessageKind.Whisper]: {
    open: ({ id, name }) =>
      WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHAT, [ChatStart.Whisper, id, name]),
    isDone: true,
  },
};

/** Icons of people and things that wait for the player, beside the strip at the lower edge. */
export class RequestIcons {
  private messages: readonly PendingMessage[] = [];
  /** The corner from which lines go to the left, and further ones up. */
  private readonly right: number;
  private readonly bottom: number;

  constructor(private readonly list: List) {
    this.right = list.x + list.width;
    this.bottom = list.y + list.height;
    list.itemRenderer = (i, cell) => {
      const { kind, name } = this.messages[i];
      cell.icon = `ui://Main/icon_reqTip_${kind}`;
      const isChat = kind === MessageKind.Whisper;
      cell.tooltip = isChat ? Lang.get('private_chat_tips', name) : '';
    };
    list.listen<ItemClick>('clickItem', this, this.answer);
    Observer.ins().register(operationEvents.MESSAGE_UPDATE, this, this.show);
    this.show();
  }

  private show(): void {
    const known = pendingMessages.list.filter(({ kind }) => kind in ANSWERS);
    // Offers look alike: they are answered one after the other.
    const firstOffer = known.find(isOffer);
    this.messages = known.filter((message) => !isOffer(message) || message === firstOffer);
    const { length } = this.messages;
    this.list.visible = length > 0;
    this.list.width = WIDTH * Math.min(length, MOST);
    this.list.height = HEIGHT * Math.ceil(length / MOST);
    this.list.setXY(this.right - this.list.width, this.bottom - this.list.height);
    this.list.numItems = length;
  }

  private answer({ index }: ItemClick): void {
    // Another one may move under the pointer.
    Pointer.ignoreSecondClick();
    const message = this.messages[index];
    const { open, isDone } = ANSWERS[message.kind];
    open(message);
    if (isDone) pendingMessages.remove(message.kind, message.id);
    this.show();
  }
}

import { GConst } from '../../core/GConst';
import { HtmlText } from '../../core/texts/HtmlText';
import { UI_ChatItemNode } from '../../gen/Main';
import { RoleModel } from '../../model/role/RoleModel';
import { escapeMarkup, type RichText } from '../../toolkit';
import { showHead } from '../../ui/exhibits/playerHead';
import { Chat } from './Chat';
import { ChatService } from './ChatService';
import { getHeadTitle, isOwnLine, makeLineText } from './chatMarkup';
import { hasCompany } from './people';
import type { SChatInfo } from './SChatInfo';

const Style = { system: 0, bubble: 1, pat: 2 } as const;
const Side = { none: 0, other: 1, own: 2 } as const;

const MOST_WIDTH = 345;
const BELOW = 13;
const PAD = 6;
const DOUBLE_TAP_MS = 250;
const PAT_COLOR = '#F3B650';

/** Pages of the channel's sign. */
const MARKS: Record<number, number> = {
  [Chat.CHAT_CHANNEL_WORLD]: 1,
  [Chat.CHAT_CHANNEL_SPANBATTLE]: 2,
  [Chat.CHAT_CHANNEL_PEOPLE]: 3,
  [Chat.CHAT_CHANNEL_FACTION]: 4,
  [Chat.CHAT_CHANNEL_TEAM]: 5,
  [Chat.CHAT_CHANNEL_NORMAL]: 6,
};

const plain = (text: string) => text.replace(/<\/?u>/g, '');

/** One line of the chat: a bubble with the writer's head, or a line of the system. */
export class ChatItemNode extends UI_ChatItemNode {
  line: SChatInfo | null = null;
  private shownChannel = -1;
  private tappedAt = 0;

  setData(line: SChatInfo, shownChannel: number): void {
    this.line = line;
    this.shownChannel = shownChannel;
    const { cmdID, id, userType, tickleId } = line;
    const isTeamNews = cmdID === Chat.CHAT_CHANNEL_TEAM && id === 0;
    const isGuildNews = cmdID === Chat.CHAT_CHANNEL_FACTION && userType === 2;
    const isNews = isTeamNews || isGuildNews || tickleId > 0;
    this.m_c2.selectedIndex = Side.none;
    const mark = isNews ? 0 : (MARKS[shownChannel || cmdID] ?? 0);
    this.m_channelCtrl.selectedIndex = this.m_channelMark.m_c1.selectedIndex = mark;
    if (tickleId > 0) this.showPat(line);
    else if (cmdID === Chat.CHAT_CHANNEL_SYSTEM || isTeamNews || isGuildNews) this.showSystem(line);
    else this.showBubble(line);
  }

  private showSystem(line: SChatInfo): void {
    this.m_c1.selectedIndex = Style.system;
    this.m_systemTxt.text = plain(makeLineText(line));
    this.height = this.m_systemTxt.height + BELOW;
  }

  private showBubble(line: SChatInfo): void {
    this.m_c1.selectedIndex = Style.bubble;
    const isOwn = isOwnLine(line);
    this.m_c2.selectedIndex = isOwn ? Side.own : Side.other;
    const [title, text, back] = isOwn
      ? [this.m_myNameTxt, this.m_myMsgTxt, this.m_myBg]
      : [this.m_otherNameTxt, this.m_otherMsgTxt, this.m_otherBg];
    title.text = getHeadTitle(line);
    const { m_channelMark: sign } = this;
    const end = title.x + title.width - title.textWidth;
    sign.x = isOwn ? end - sign.width - PAD : title.x + title.textWidth + PAD;
    this.fit(text, plain(line.message));
    back.setXY(text.x - PAD, text.y - PAD);
    back.setSize(text.width + PAD * 2, text.height + PAD * 2);
    showHead(this.m_head, isOwn ? RoleModel.ins().info : { sex: line.senderSex, job: line.job });
    this.m_head.setClick(this, this.onHead);
    this.height = text.y + text.height + BELOW;
  }

  /** As wide as the words, up to a width from which on they wrap. */
  private fit(text: RichText, message: string): void {
    this.m_wtxt.text = message;
    const right = text.x + text.width;
    text.width = Math.min(Math.ceil(this.m_wtxt.width) + 1, MOST_WIDTH);
    text.text = message;
    // The player's own words stand at the right.
    if (text === this.m_myMsgTxt) text.x = right - text.width;
  }

  private showPat({ id, senderName, tickleId, tickleName }: SChatInfo): void {
    this.m_c1.selectedIndex = Style.pat;
    const named = (name: string) => `[${HtmlText.createColor(escapeMarkup(name), PAT_COLOR)}]`;
    const isMe = id === GConst.MYID;
    let whom = named(tickleName);
    if (tickleId === id) whom = '自己';
    else if (tickleId === GConst.MYID) whom = '我';
    this.m_tipsTxt.text = `${isMe ? '我' : named(senderName)}拍了拍${whom}`;
    this.height = this.m_tipsTxt.height + 5;
  }

  /** Two taps on a head pat its owner, where guild or team can see it. */
  private onHead(): void {
    const { shownChannel, line } = this;
    if (!hasCompany(shownChannel)) return;
    const now = Date.now();
    const isSecond = now - this.tappedAt <= DOUBLE_TAP_MS;
    this.tappedAt = isSecond ? 0 : now;
    if (isSecond && line?.id) ChatService.ins().sendPublicChat(shownChannel, '', line.id);
  }
}

import { GConst } from '../../core/GConst';
import { HtmlText } from '../../core/texts/HtmlText';
import { UI_ChatItemNode } from '../../gen/Main';
import { RoleModel } from '../../model/role/RoleModel';
import { escapeMarkup, type RichText } from '../../toolkit';
import { showHead } from '../../ui/exhibits/playerHead';
import { Chat } from './Chat';
import { ChatService } from './ChatService';
import { getHeadTitle, isOwnLine, makeLineText } from './chatMarkup';
import { isOwnGroup } from './people';
import type { SChatInfo } from './SChatInfo';

/**
 * The pages of the layout: for a system message, for a player's message in a speech bubble, and for a pat (a friendly
 * tap on another player).
 */
const Style = { system: 0, bubble: 1, pat: 2 } as const;
/**
 * The pages of the layout for a speech bubble. Other players' messages are on the left, the own player's on the
 * right.
 */
const Side = { none: 0, other: 1, own: 2 } as const;

/** Largest width of a text in pixels. Longer texts are broken into several lines. */
const MAX_TEXT_WIDTH = 345;
/** Pixels between two messages. */
const LINE_GAP = 13;
/** Pixels between a text and the edge of its bubble. */
const PADDING = 6;
/** Pixels below a message about a pat (a friendly tap on another player). */
const PAT_GAP = 5;
const DOUBLE_TAP_MS = 250;
const PAT_COLOR = '#F3B650';

/** The page of the layout that shows each channel's mark. Page 0 has no mark. */
const CHANNEL_MARKS: Record<number, number> = {
  [Chat.CHAT_CHANNEL_WORLD]: 1,
  [Chat.CHAT_CHANNEL_SPANBATTLE]: 2,
  [Chat.CHAT_CHANNEL_PEOPLE]: 3,
  [Chat.CHAT_CHANNEL_FACTION]: 4,
  [Chat.CHAT_CHANNEL_TEAM]: 5,
  [Chat.CHAT_CHANNEL_NORMAL]: 6,
};

const withoutUnderlines = (text: string) => text.replace(/<\/?u>/g, '');

/**
 * One message in the chat window. A player's message is a speech bubble with his picture; a system message is plain
 * text.
 */
export class ChatItemNode extends UI_ChatItemNode {
  line: SChatInfo | null = null;
  /** The channel that the chat window shows; 0 for all channels. */
  private shownChannel = -1;
  /** When the writer's picture was last clicked, in milliseconds. This is used to recognise a double click. */
  private tappedAt = 0;

  setData(line: SChatInfo, shownChannel: number): void {
    this.line = line;
    this.shownChannel = shownChannel;
    const isPat = line.tickleId > 0;
    const isNews = isGroupNews(line);
    const mark = isPat || isNews ? 0 : (CHANNEL_MARKS[shownChannel || line.cmdID] ?? 0);
    this.m_channelCtrl.selectedIndex = mark;
    this.m_channelMark.m_c1.selectedIndex = mark;
    this.m_c2.selectedIndex = Side.none;
    if (isPat) this.showPat(line);
    else if (isNews || line.cmdID === Chat.CHAT_CHANNEL_SYSTEM) this.showGameText(line);
    else this.showBubble(line);
  }

  private showGameText(line: SChatInfo): void {
    this.m_c1.selectedIndex = Style.system;
    this.m_systemTxt.text = withoutUnderlines(makeLineText(line));
    this.height = this.m_systemTxt.height + LINE_GAP;
  }

  private showBubble(line: SChatInfo): void {
    this.m_c1.selectedIndex = Style.bubble;
    const isOwn = isOwnLine(line);
    this.m_c2.selectedIndex = isOwn ? Side.own : Side.other;
    const name = isOwn ? this.m_myNameTxt : this.m_otherNameTxt;
    const text = isOwn ? this.m_myMsgTxt : this.m_otherMsgTxt;
    const bubble = isOwn ? this.m_myBg : this.m_otherBg;
    name.text = getHeadTitle(line);
    this.placeChannelMark(name, isOwn);
    this.fitText(text, withoutUnderlines(line.message));
    bubble.setXY(text.x - PADDING, text.y - PADDING);
    bubble.setSize(text.width + PADDING * 2, text.height + PADDING * 2);
    showHead(this.m_head, isOwn ? RoleModel.ins().info : { sex: line.senderSex, job: line.job });
    this.m_head.setClick(this, this.onHeadTap);
    this.height = text.y + text.height + LINE_GAP;
  }

  /** Puts the channel's mark next to the writer's name: after the name, or before it if the own player has written. */
  private placeChannelMark(name: RichText, isOwn: boolean): void {
    const mark = this.m_channelMark;
    const ownNameStart = name.x + name.width - name.textWidth;
    mark.x = isOwn ? ownNameStart - mark.width - PADDING : name.x + name.textWidth + PADDING;
  }

  /** Shows the text in a bubble, and makes the text field as wide as the text needs. */
  private fitText(field: RichText, text: string): void {
    this.m_wtxt.text = text;
    const right = field.x + field.width;
    field.width = Math.min(Math.ceil(this.m_wtxt.width) + 1, MAX_TEXT_WIDTH);
    field.text = text;
    // The own player's bubbles are aligned on the right, so move the field to keep its right edge.
    if (field === this.m_myMsgTxt) field.x = right - field.width;
  }

  /** Shows who has patted whom, for example "Anna patted Ben" or "I patted Ben". */
  private showPat({ id, senderName, tickleId, tickleName }: SChatInfo): void {
    this.m_c1.selectedIndex = Style.pat;
    const nameMarkup = (name: string) => `[${HtmlText.createColor(escapeMarkup(name), PAT_COLOR)}]`;
    const writer = id === GConst.MYID ? '我' : nameMarkup(senderName);
    let patted = nameMarkup(tickleName);
    if (tickleId === id) patted = '自己';
    else if (tickleId === GConst.MYID) patted = '我';
    this.m_tipsTxt.text = `${writer}拍了拍${patted}`;
    this.height = this.m_tipsTxt.height + PAT_GAP;
  }

  /**
   * A double click on the writer's picture pats him, which sends a message about it. Works only in the chat of the
   * guild or team.
   */
  private onHeadTap(): void {
    const { shownChannel, line } = this;
    if (!isOwnGroup(shownChannel)) return;
    const now = Date.now();
    const isDoubleTap = now - this.tappedAt <= DOUBLE_TAP_MS;
    this.tappedAt = isDoubleTap ? 0 : now;
    if (isDoubleTap && line?.id) ChatService.ins().sendPublicChat(shownChannel, '', line.id);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ChatItemNode.URL]: ChatItemNode;
  }
}

/** Whether this is a system message in the chat of the team or guild. */
function isGroupNews({ cmdID, id, userType }: SChatInfo): boolean {
  if (cmdID === Chat.CHAT_CHANNEL_TEAM) return id === 0;
  return cmdID === Chat.CHAT_CHANNEL_FACTION && userType === 2;
}

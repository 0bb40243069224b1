import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import { GameTextLink, WEB_LINK } from '../../core/texts/GameTextLink';
import { HtmlText } from '../../core/texts/HtmlText';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { escapeMarkup } from '../../toolkit';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { Chat } from './Chat';
import { eventLink } from './playerText';
import type { SChatInfo } from './SChatInfo';

/** The first field of links that open a player's menu. */
export const PLAYER_MENU = 5;

const TEXT_COLOR = `#${ColorConst.CHAT_TXT_COLOR_VALUE.toString(16)}`;
const PLACE_COLOR = '#ffcc00';
/** Stands for a place on a map that players can't link to. */
const UNKNOWN_PLACE = '......';
/** The type of teams without a goal, in `TeamCfg`. */
const ANY_GOAL = 1;
/** Names of the ranks in a guild, by `guildPost`. */
const POSTS = ['会长', '副会长', '长老', '成员'];

const lang = ZelLang.getLang;

// The text of a line

interface MarkupOptions {
  /** Whether the line belongs to the system channel. Only there, texts may link to web pages. */
  isSystem: boolean;
  /** Whether several spaces in a row stay. */
  keepsSpaces?: boolean;
  /** Whether the server has written the text. Its markers for players, windows and so on are replaced by links. */
  isFromServer: boolean;
}

/** Turns the text of a line into rich text: replaces the markers for places, teams, items and emojis. */
export function toMarkup(text: string, { isSystem, keepsSpaces, isFromServer }: MarkupOptions): string {
  let markup = text;
  if (isSystem) markup = markup.replace(WEB_LINK, webLink);
  else if (!keepsSpaces && !text.includes('position'))
    markup = markup.replace(/\s+/g, ' ').replaceAll("'LEZ@", 'LEZ@');
  markup = isFromServer ? GameTextLink.convertLuaStr(markup) : GameTextLink.convertPlayerText(markup);
  markup = markup
    .replace(/@ZELgps,(\d+),(\d+),(\d+),(.*?)LEZ@/gi, placeLink)
    .replace(/@ZELjointeam,(\d+),(\d+),(\d+),(\d+),(.*?)LEZ@/gi, teamLink);
  return Chat.convertE(markup);
}

/** Turns the text of a line into rich text. The server writes on the system channel, players on all others. */
export function regMessage(text: string, isSystem: boolean, keepsSpaces = false): string {
  return toMarkup(text, { isSystem, keepsSpaces, isFromServer: isSystem });
}

function webLink(_whole: string, label: string, address: string): string {
  const text = HtmlText.createColor(`<u>${label}</u>`, '#00ff00');
  return `<a href='${escapeMarkup(address)}' target='_blank'>${text}</a>`;
}

/** Whether lines can link to places on a map: it must have portals. */
const hasPortals = (map: number) => ClientMovieManager.ins().getPortsBySceneId(map) !== undefined;

const placeText = (map: string, x: string, y: string) =>
  `${ConfigData.ins().WorldMapInfo[Number(map)]?.areaName ?? ''} ( ${x}, ${y} )`;

function placeLink(_whole: string, map: string, x: string, y: string): string {
  if (!hasPortals(Number(map))) return UNKNOWN_PLACE;
  const place = HtmlText.createColor(placeText(map, x, y), PLACE_COLOR);
  const link = eventLink(`gps,${map},${x},${y}`, place);
  return `${lang('chat_other5')}[${link}]${lang('chat_other8')}`;
}

/** Writes an invitation to a team, with links to its place and for joining it. `goal` is '' for a team without a goal. */
function teamLink(_whole: string, map: string, x: string, y: string, team: string, goal: string): string {
  if (!hasPortals(Number(map))) return UNKNOWN_PLACE;
  const place = HtmlText.createColor(`<u>[${placeText(map, x, y)}]</u>`, PLACE_COLOR);
  const placeMarkup = eventLink(`gps,${map},${x},${y}`, place);
  const type = firstBy(ConfigData.ins().TeamCfg, { name: goal })?.type ?? ANY_GOAL;
  const join = HtmlText.createColor('<u>申请入队</u>', '#00ff00');
  const joinMarkup = eventLink(`jointeam,0,,${type},${team}`, join);
  return `我创建了战斗小队，在${placeMarkup}${goal ? `挑战${goal}` : '等你加入'}  ${joinMarkup}`;
}

// The writer of a line

const isGameMaster = ({ userType, cmdID }: SChatInfo) =>
  (userType === 2 || userType === 5) && cmdID !== Chat.CHAT_CHANNEL_TEAM;

const isOwnPrivateLine = ({ userType, sendId }: SChatInfo) =>
  userType === 4 || userType === 5 || sendId === GConst.MYID;

/** Whether the own player has written a line. On a private line, `id` always belongs to the other player. */
export const isOwnLine = (line: SChatInfo): boolean =>
  line.cmdID === Chat.CHAT_CHANNEL_PEOPLE ? isOwnPrivateLine(line) : line.id === GConst.MYID;

/**
 * Writes the name of a line's writer, with his VIP level. With `withLink`, a click on the name opens the player's menu.
 */
export function toVipColorName(line: SChatInfo, vip: number, withLink: boolean): string {
  // On the channel of several servers, names begin with the server: "s12·".
  const isCrossServer = line.cmdID === Chat.CHAT_CHANNEL_SPANBATTLE;
  const server = isCrossServer ? (/s\d+·/i.exec(line.senderName)?.[0] ?? '') : '';
  const name = escapeMarkup(line.senderName.replace(server, ''));
  const addLink = (text: string) =>
    withLink ? eventLink(`${PLAYER_MENU},${line.id},${server}${name}`, text) : text;
  if (isGameMaster(line)) return addLink(lang('chat_other9', ZelLang.toMultiColor(`${server}${name}`)));

  const badge = vip > 0 ? lang('vip', GConst.vipchargeColor[vip] ?? '', vip) : '';
  const serverText = server && HtmlText.createColor(server, `#${lang('chat_channelcolor18')}`);
  const color = badge && !withLink ? Chat.SELFR_COLOR : nameColorOf(line.cmdID);
  return `${badge}${addLink(`${serverText}${HtmlText.createColor(name, color)}`)}`;
}

function nameColorOf(channel: number): string {
  if (channel === Chat.CHAT_CHANNEL_MINE_CAMP) return Chat.CHAT_COLOR_61;
  if (channel === Chat.CHAT_CHANNEL_WORLD_CAMP) return Chat.CHAT_COLOR_62;
  return Chat.SENDER_COLOR;
}

// The whole line

/** Writes a whole line: its channel, its writer and its text. */
export function makeLineText(line: SChatInfo): string {
  const { cmdID, senderName, message } = line;
  if (!message) return '';
  const channel = Lang.get(`chat_title_${cmdID}`);
  if (cmdID === Chat.CHAT_CHANNEL_SYSTEM || !senderName) return `${channel}${message}`;
  const heading = HtmlText.createColor(`${channel}${writerText(line)}`, TEXT_COLOR);
  return `${heading}：${HtmlText.createColor(message, TEXT_COLOR)}`;
}

/** The writer's name. On a private line also who talks to whom: "You to Anna" or "Anna to you". */
function writerText(line: SChatInfo): string {
  const { cmdID, id, vip } = line;
  if (cmdID === Chat.CHAT_CHANNEL_PEOPLE) {
    const name = toVipColorName(line, vip, true);
    return lang(isOwnPrivateLine(line) ? 'chat_other6' : 'chat_other7', name);
  }
  const withLink = id !== GConst.MYID && cmdID !== Chat.CHAT_CHANNEL_SPANBATTLE;
  return toVipColorName(line, vip, withLink);
}

/**
 * Writes the name above a speech bubble: the writer, on the guild's channel with his rank. Above a private line of the
 * own player it is the receiver.
 */
export function getHeadTitle(line: SChatInfo): string {
  const { senderName, cmdID, guildPost } = line;
  const name = escapeMarkup(senderName);
  if (cmdID === Chat.CHAT_CHANNEL_PEOPLE && isOwnPrivateLine(line)) return lang('chat_other6', name);
  if (cmdID !== Chat.CHAT_CHANNEL_FACTION) return name;
  return `${name}${HtmlText.createColor(`(${POSTS[guildPost] ?? POSTS[3]})`, '#42a8ef')}`;
}

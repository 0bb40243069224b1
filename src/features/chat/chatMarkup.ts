import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import {
  type Marker,
  markerReplacer,
  QUOTING_MARKERS,
  SERVER_MARKERS,
  SHOWN_ITEM,
  WEB_LINK,
  withLineBreaks,
} from '../../core/texts/GameTextLink';
import { HtmlText } from '../../core/texts/HtmlText';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { escapeMarkup } from '../../toolkit';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { Chat } from './Chat';
import { eventLink } from './playerText';
import type { SChatInfo } from './SChatInfo';

/** Number with which links begin that open the menu of a player. */
export const PLAYER_MENU = 5;

const TEXT_COLOR = `#${ColorConst.CHAT_TXT_COLOR_VALUE.toString(16)}`;
const PLACE_COLOR = '#ffcc00';
/** Written in place of a map to which players can't link. */
const UNKNOWN_PLACE = '......';
/** Type of the teams that have no special goal, in the table `TeamCfg`. */
const ANY_GOAL = 1;
/** Names of the posts in a guild. The index is `guildPost`. */
const POSTS = ['会长', '副会长', '长老', '成员'];

const lang = ZelLang.getLang;

/** The codes that players may write in their messages. */
const PLAYER_MARKERS: readonly Marker[] = [
  [String.raw`@ZELgps,(\d+),(\d+),(\d+),.*?LEZ@`, placeLink],
  [String.raw`@ZELjointeam,(\d+),(\d+),(\d+),(\d+),(.*?)LEZ@`, teamLink],
  SHOWN_ITEM,
  [String.raw`#/\(a\d+\)`, Chat.convertE],
];

/**
 * The writer of a message. The codes that are replaced in the message depend on him.
 * - `player`: a player.
 * - `guildNotice`: the server, but the text may contain a player's words.
 * - `system`: the server. Only here, links to web pages are allowed.
 */
export type LineKind = 'player' | 'guildNotice' | 'system';

const replacers: Record<LineKind, (text: string) => string> = {
  player: markerReplacer(PLAYER_MARKERS),
  guildNotice: markerReplacer([...PLAYER_MARKERS, ...QUOTING_MARKERS]),
  system: markerReplacer([[WEB_LINK, webLink], ...PLAYER_MARKERS, ...SERVER_MARKERS]),
};

/**
 * Converts the text of a message for the screen: replaces the codes for places, teams, items and emojis with links
 * and pictures. With `keepsSpaces`, several spaces in a row are all shown.
 */
export function toMarkup(text: string, kind: LineKind, keepsSpaces = false): string {
  let line = text;
  const joinsSpaces = kind !== 'system' && !keepsSpaces && !text.includes('position');
  if (joinsSpaces) line = line.replace(/\s+/g, ' ').replaceAll("'LEZ@", 'LEZ@');
  if (kind !== 'player') line = withLineBreaks(line);
  return replacers[kind](line);
}

/**
 * Converts the text of a message for the screen. The text comes from the server if `isSystem` is true, otherwise from
 * a player.
 */
export function regMessage(text: string, isSystem: boolean, keepsSpaces = false): string {
  return toMarkup(text, isSystem ? 'system' : 'player', keepsSpaces);
}

function webLink(_whole: string, label: string, address: string): string {
  const text = HtmlText.createColor(`<u>${label}</u>`, '#00ff00');
  return `<a href='${escapeMarkup(address)}' target='_blank'>${text}</a>`;
}

/**
 * Whether messages can contain links to places on a map. The map must have portals, through which players get there.
 */
const hasPortals = (map: number) => ClientMovieManager.ins().getPortsBySceneId(map) !== undefined;

const placeText = (map: string, x: string, y: string) =>
  `${ConfigData.ins().WorldMapInfo[Number(map)]?.areaName ?? ''} ( ${x}, ${y} )`;

function placeLink(_whole: string, map: string, x: string, y: string): string {
  if (!hasPortals(Number(map))) return UNKNOWN_PLACE;
  const place = HtmlText.createColor(placeText(map, x, y), PLACE_COLOR);
  const link = eventLink(`gps,${map},${x},${y}`, place);
  return `${lang('chat_other5')}[${link}]${lang('chat_other8')}`;
}

/**
 * The text of a message that looks for team members. It has a link to the place, and one to join. `goal` is '' if the
 * team has no goal.
 */
function teamLink(_whole: string, map: string, x: string, y: string, team: string, goal: string): string {
  if (!hasPortals(Number(map))) return UNKNOWN_PLACE;
  const place = HtmlText.createColor(`<u>[${placeText(map, x, y)}]</u>`, PLACE_COLOR);
  const placeMarkup = eventLink(`gps,${map},${x},${y}`, place);
  const type = firstBy(ConfigData.ins().TeamCfg, { name: goal })?.type ?? ANY_GOAL;
  const join = HtmlText.createColor('<u>申请入队</u>', '#00ff00');
  const joinMarkup = eventLink(`jointeam,0,,${type},${team}`, join);
  return `我创建了战斗小队，在${placeMarkup}${goal ? `挑战${goal}` : '等你加入'}  ${joinMarkup}`;
}

const isGameMaster = ({ userType, cmdID }: SChatInfo) =>
  (userType === 2 || userType === 5) && cmdID !== Chat.CHAT_CHANNEL_TEAM;

const isOwnPrivateLine = ({ userType, sendId }: SChatInfo) =>
  userType === 4 || userType === 5 || sendId === GConst.MYID;

/** Whether the own player has written a message. */
export const isOwnLine = (line: SChatInfo): boolean =>
  line.cmdID === Chat.CHAT_CHANNEL_PEOPLE ? isOwnPrivateLine(line) : line.id === GConst.MYID;

/**
 * The name of a message's writer with his VIP level. If `withLink` is true, a click on the name opens the player's
 * menu.
 */
export function toVipColorName(line: SChatInfo, vip: number, withLink: boolean): string {
  // In the channel for several servers, a name begins with the number of the player's server, for example "s12·".
  const isCrossServer = line.cmdID === Chat.CHAT_CHANNEL_SPANBATTLE;
  const server = isCrossServer ? (/s\d+·/i.exec(line.senderName)?.[0] ?? '') : '';
  const name = line.senderName.replace(server, '');
  const fullName = `${server}${name}`;
  const addLink = (text: string) =>
    withLink ? eventLink(`${PLAYER_MENU},${line.id},${escapeMarkup(fullName)}`, text) : text;
  if (isGameMaster(line)) return addLink(lang('chat_other9', ZelLang.toMultiColor(fullName)));

  const badge = vip > 0 ? lang('vip', GConst.vipchargeColor[vip] ?? '', vip) : '';
  const serverText = server && HtmlText.createColor(server, `#${lang('chat_channelcolor18')}`);
  const color = badge && !withLink ? Chat.SELFR_COLOR : nameColorOf(line.cmdID);
  return `${badge}${addLink(`${serverText}${HtmlText.createColor(escapeMarkup(name), color)}`)}`;
}

function nameColorOf(channel: number): string {
  if (channel === Chat.CHAT_CHANNEL_MINE_CAMP) return Chat.CHAT_COLOR_61;
  if (channel === Chat.CHAT_CHANNEL_WORLD_CAMP) return Chat.CHAT_COLOR_62;
  return Chat.SENDER_COLOR;
}

/** The complete text of a message: its channel, its writer and what he wrote. */
export function makeLineText(line: SChatInfo): string {
  const { cmdID, senderName, message } = line;
  if (!message) return '';
  const channel = Lang.get(`chat_title_${cmdID}`);
  if (cmdID === Chat.CHAT_CHANNEL_SYSTEM || !senderName) return `${channel}${message}`;
  const heading = HtmlText.createColor(`${channel}${writerText(line)}`, TEXT_COLOR);
  return `${heading}：${HtmlText.createColor(message, TEXT_COLOR)}`;
}

/** The name of a message's writer. For a private message, also the receiver: "You to Anna" or "Anna to you". */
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
 * The name above a speech bubble. In the guild's channel, it includes the writer's post. Above the own player's
 * private messages, it is the receiver's name.
 */
export function getHeadTitle(line: SChatInfo): string {
  const { senderName, cmdID, guildPost } = line;
  const name = escapeMarkup(senderName);
  if (cmdID === Chat.CHAT_CHANNEL_PEOPLE && isOwnPrivateLine(line)) return lang('chat_other6', name);
  if (cmdID !== Chat.CHAT_CHANNEL_FACTION) return name;
  return `${name}${HtmlText.createColor(`(${POSTS[guildPost] ?? POSTS[3]})`, '#42a8ef')}`;
}

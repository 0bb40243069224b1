import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import { GameTextLink, WEB_LINK } from '../../core/texts/GameTextLink';
import { HtmlText } from '../../core/texts/HtmlText';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { escapeMarkup, plainText } from '../../toolkit';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { Chat } from './Chat';
import type { SChatInfo } from './SChatInfo';

/** Head of the links that open a player's menu. */
export const PLAYER_MENU = 5;

const TEXT_COLOR = `#${ColorConst.CHAT_TXT_COLOR_VALUE.toString(16)}`;
const UNKNOWN_PLACE = '......';
/** The kind of teams that are made for nothing special. */
const ANY_GOAL = 1;
const POSTS = ['会长', '副会长', '长老', '成员'];

const eventLink = (target: string, text: string) => `<a href='event:${target}'>${text}</a>`;

/** How a mentioned name travels; all other tags in a player's words are shown as they were typed. */
const MENTION = /<a href='event:1'>(@[^<>]*)<\/a>/g;
const mentionText = (call: string) => eventLink('1', HtmlText.createColor(call, '#ffcc00'));
const SHOWN_MENTION = new RegExp(mentionText('@[^<>]*'), 'g');

/** `caller` is the id of the player who calls, and his name after a comma. */
const callText = (name: string, boss: string, map: number | string, caller: string) =>
  `<font color='#f3b650'>${name}</font>&nbsp;邀请你来击杀&nbsp;<font color='#ff2222'>${boss}</font>，请速来协助！` +
  `<a href='event:operate,999,${map},${caller}'><font color='#5cac54'>&nbsp;立即前往</font></a>`;
/** Some clients leave the name out of the link. */
const HELP_CALL = new RegExp(`^${callText('([^<>]*)', '([^<>]*)', '(\\d+)', '(\\d+)(?:,[^<>]*)?')}$`);

/** A call for help with a boss, as the client itself writes it. */
export function helpCall(name: string, boss: string, map: number | string, player: number | string): string {
  const clean = (text: string) => escapeMarkup(plainText(text));
  return callText(clean(name), clean(boss), map, `${player},${clean(name)}`);
}

/** Kinds of writers. */
const isMaster = ({ userType, cmdID }: SChatInfo) =>
  (userType === 2 || userType === 5) && cmdID !== Chat.CHAT_CHANNEL_TEAM;
const isOwnWhisper = ({ userType, sendId }: SChatInfo) =>
  userType === 4 || userType === 5 || sendId === GConst.MYID;

/** The player wrote it; private lines bear the name of the other party, whoever did. */
export const isOwnLine = (line: SChatInfo): boolean =>
  line.cmdID === Chat.CHAT_CHANNEL_PEOPLE ? isOwnWhisper(line) : line.id === GConst.MYID;

const lang = ZelLang.getLang;

const hasWays = (scene: number) => ClientMovieManager.ins().getPortsBySceneId(scene) !== undefined;
const placeText = (scene: string, x: string, y: string) =>
  `${ConfigData.ins().WorldMapInfo[Number(scene)]?.areaName ?? ''} ( ${x}, ${y} )`;

function toPlace(_whole: string, scene: string, x: string, y: string): string {
  if (!hasWays(Number(scene))) return UNKNOWN_PLACE;
  const place = HtmlText.createColor(placeText(scene, x, y), '#ffcc00');
  const link = eventLink(`gps,${scene},${x},${y}`, place);
  return `${lang('chat_other5')}[${link}]${lang('chat_other8')}`;
}

function toTeam(_whole: string, scene: string, x: string, y: string, team: string, goal: string): string {
  if (!hasWays(Number(scene))) return UNKNOWN_PLACE;
  const place = HtmlText.createColor(`<u>[${placeText(scene, x, y)}]</u>`, '#ffcc00');
  const join = HtmlText.createColor('<u>申请入队</u>', '#00ff00');
  const there = eventLink(`gps,${scene},${x},${y}`, place);
  const type = firstBy(ConfigData.ins().TeamCfg, { name: goal })?.type ?? ANY_GOAL;
  const purpose = goal ? `挑战${goal}` : '等你加入';
  return `我创建了战斗小队，在${there}${purpose}  ${eventLink(`jointeam,0,,${type},${team}`, join)}`;
}

/** Keeps tags that a player typed from being taken for tags. */
export function tameTags(text: string): string {
  const call = HELP_CALL.exec(text);
  if (call) return helpCall(call[1], call[2], call[3], call[4]);
  const names: string[] = [];
  const marked = text.replace(MENTION, (_whole, name: string) => `\uE000${names.push(name) - 1}\uE000`);
  return escapeMarkup(marked).replace(/\uE000(\d+)\uE000/g, (_whole, i: string) =>
    mentionText(names[Number(i)]),
  );
}

/** Whether a line calls a player. A marked name must be his whole one; who types it by hand may go on without a space. */
export function isMentioned(name: string, message: string): boolean {
  return (
    message.includes(mentionText(`@${name}`)) ||
    message.replace(SHOWN_MENTION, '').includes(`@${escapeMarkup(name)}`)
  );
}

/** The rich text of a line. Only the server's own words hold marks for players, windows and the like. */
export function regMessage(
  text: string,
  isSystem: boolean,
  keepSpaces = false,
  isServers = isSystem,
): string {
  let done = text;
  if (isSystem) {
    done = done.replace(
      WEB_LINK,
      (_whole, label: string, address: string) =>
        `<a href='${escapeMarkup(address)}' target='_blank'>${HtmlText.createColor(`<u>${label}</u>`, '#00ff00')}</a>`,
    );
  } else if (!keepSpaces && !text.includes('position')) {
    done = done.replace(/\s+/g, ' ').replaceAll("'LEZ@", 'LEZ@');
  }
  done = (isServers ? GameTextLink.convertLuaStr(done) : GameTextLink.convertPlayerText(done))
    .replace(/@ZELgps,(\d+),(\d+),(\d+),(.*?)LEZ@/gi, toPlace)
    .replace(/@ZELjointeam,(\d+),(\d+),(\d+),(\d+),(.*?)LEZ@/gi, toTeam);
  return Chat.convertE(done);
}

/** The writer's name with its badge; with a link it opens the menu of what can be done with the player. */
export function toVipColorName(line: SChatInfo, vip: number, withLink: boolean): string {
  const tag = line.cmdID === Chat.CHAT_CHANNEL_SPANBATTLE ? (/s\d+·/i.exec(line.senderName)?.[0] ?? '') : '';
  const name = escapeMarkup(line.senderName.replace(tag, ''));
  const server = tag && HtmlText.createColor(tag, `#${ZelLang.getLang('chat_channelcolor18')}`);
  const linked = (text: string) =>
    withLink ? eventLink(`${PLAYER_MENU},${line.id},${tag}${name}`, text) : text;
  if (isMaster(line)) return linked(lang('chat_other9', ZelLang.toMultiColor(`${tag}${name}`)));

  const byChannel: Record<number, string> = {
    [Chat.CHAT_CHANNEL_MINE_CAMP]: Chat.CHAT_COLOR_61,
    [Chat.CHAT_CHANNEL_WORLD_CAMP]: Chat.CHAT_COLOR_62,
  };
  const badge = vip > 0 ? lang('vip', GConst.vipchargeColor[vip] ?? '', vip) : '';
  const colour = badge && !withLink ? Chat.SELFR_COLOR : (byChannel[line.cmdID] ?? Chat.SENDER_COLOR);
  return `${badge}${linked(`${server}${HtmlText.createColor(name, colour)}`)}`;
}

/** The whole line in one: channel, writer and words. */
export function makeLineText(line: SChatInfo): string {
  const { cmdID, senderName, message, id, vip } = line;
  if (!message) return '';
  const title = Lang.get(`chat_title_${cmdID}`);
  if (cmdID === Chat.CHAT_CHANNEL_SYSTEM || !senderName) return `${title}${message}`;
  const withLink = id !== GConst.MYID && cmdID !== Chat.CHAT_CHANNEL_SPANBATTLE;
  const who =
    cmdID === Chat.CHAT_CHANNEL_PEOPLE
      ? lang(isOwnWhisper(line) ? 'chat_other6' : 'chat_other7', toVipColorName(line, vip, true))
      : toVipColorName(line, vip, withLink);
  return `${HtmlText.createColor(`${title}${who}`, TEXT_COLOR)}：${HtmlText.createColor(message, TEXT_COLOR)}`;
}

/** The name over a bubble; over an own private line, whom it is for. */
export function getHeadTitle(line: SChatInfo): string {
  const { senderName, cmdID, guildPost } = line;
  const name = escapeMarkup(senderName);
  if (cmdID === Chat.CHAT_CHANNEL_PEOPLE && isOwnWhisper(line)) return lang('chat_other6', name);
  if (cmdID !== Chat.CHAT_CHANNEL_FACTION) return name;
  return `${name}${HtmlText.createColor(`(${POSTS[guildPost] ?? POSTS[3]})`, '#42a8ef')}`;
}

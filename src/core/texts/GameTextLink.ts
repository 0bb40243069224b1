import { plainText } from '../../toolkit';
import { ConfigData } from '../ConfigData';
import { EnumPlayerAction } from '../enums';
import { GConst } from '../GConst';
import { Logger } from '../Logger';
import { parseObject } from '../parseJson';
import { HtmlText } from './HtmlText';

declare module '../ResUrl' {
  interface ItemCfgRow {
    /** Colour of the name. */
    field4: string;
  }
}

/** What a showcase tells of an item. */
interface ShownItem {
  configId: number;
  sLevel: number;
  keepTime: number;
  bind: number;
  dropMapId: number;
  dropSourType: number;
  mergeData: string;
  longData: string;
}

/** Names that markers ask for by number; the features that know them answer. */
export const markerNames = {
  scene: (_id: number): string => '',
  skill: (_id: number): string => '',
};

const PLACE_COLOR = '#84c1ff';
const SUFFIX_COLOR = '#ff00ff';
const NOTHING = '无';

/** An item with its own values: the type word, then its record up to the free texts at the end. */
const SHOWCASE = String.raw`sthing,\d+,#?[0-9a-fA-F]{1,6}(?:,\d+){7},[^,]+,[^,"]+,\d+,`;
const SHOWN = new RegExp(`,(${SHOWCASE}.*?)(?:'|&apos;)?$`, 's');
/** What stands between two marks: a mark that nothing ends leads no search through the whole text. */
const WRAPPED = '@ZEL((?:(?!@ZEL|LEZ@).)*)LEZ@';

const PLAYER = String.raw`##player(\d+),(.*?)##`;
const OPERATE = String.raw`##operate,(\d+),(\d+),(\d*,?)(.*?)##`;
const POSITION = String.raw`##position,(\d+),(\d+),(\d+)##`;
const THING = String.raw`(##|#&)thing(\d+)\1`;
const MAP = String.raw`##map,(\d+)##`;
const SKILL = String.raw`##skillid(\d+)##`;

const SYSTEM_FORMAT = new RegExp(
  [
    ...[PLAYER, OPERATE, POSITION, MAP, SKILL],
    ...[String.raw`##thing\d+##`, String.raw`#&thing\d+#&`, `,${SHOWCASE}`],
    String.raw`##stovething(?:,\d+){5}##`,
    String.raw`^@ZELgps,\d+,\d+,\d+,(?:(?!LEZ@).)*LEZ@$`,
  ].join('|'),
  's',
);

/** The server's mark for a link to a web page: its words, then the address. */
export const WEB_LINK = /##href\|\|(.*?)\|\|(.*?)##/g;

/** Keeps foreign text from opening a tag or leaving an attribute. What was escaped before stays as it is. */
const harmless = (text: string) =>
  text.replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;').replaceAll("'", '&apos;');

const link = (target: string, text: string) => `<a href='${harmless(target)}'>${text}</a>`;
const eventLink = (target: string, text: string) => link(`event:${target}`, text);

/** An item's name in its colour; nothing for items that nobody knows. */
function itemName(id: number | string, dress = (name: string) => name): string {
  const row = ConfigData.ins().ItemCfg[id];
  return row ? HtmlText.createColor(dress(row.name1), row.field4) : '';
}

function toPlayer(_whole: string, id: string, name: string): string {
  const clean = name.replaceAll('"', '″').replaceAll("'", '′');
  const shown = HtmlText.createColor(harmless(clean), PLACE_COLOR);
  return Number(id) === GConst.MYID ? shown : ` ${eventLink(`player,${id},${clean}`, shown)} `;
}

function toOperate(_whole: string, window: string, tab: string, sub: string, text: string): string {
  const target = ['operate', window, tab, ...(sub ? [sub] : [])].join(',');
  return eventLink(target, HtmlText.createColor(text, '#00B600'));
}

function toPosition(_whole: string, scene: string, x: string, y: string): string {
  const place = `${markerNames.scene(Number(scene))} ( ${x}, ${y} )`;
  const target = `position,${EnumPlayerAction.TEXTLINK_TRACE_SCENE},${scene},${x},${y}`;
  return `${eventLink(target, ` ${HtmlText.createColor(place, '#ffff00')}`)} `;
}

function toThing(_whole: string, _mark: string, id: string): string {
  const name = itemName(id);
  return name && `&nbsp;${eventLink(`thing,${id}`, ` ${name}`)}&nbsp;`;
}

/** A forged item, told as JSON. */
function toStoveThing(_whole: string, json: string): string {
  const thing = parseObject(json.replace(/[\r\n]/g, ''));
  const id = Number(thing?.item_id);
  const name = itemName(id);
  return name && link(`thing,${id},${Number(thing?.strengthen_level) || 0},${thing?.fuse_str ?? ''}`, name);
}

/** Other things are wrapped alike; those who know them turn them into text. */
function toShowcase(whole: string, wrapped: string): string {
  const record = SHOWN.exec(wrapped)?.[1];
  if (record === undefined) return whole;
  const [, config, , sLevel, , , num, noLevel] = record.split(',');
  const name = itemName(config, (plain) => `[${plain}]`);
  if (!name) return '';
  const hasLevel = Number(noLevel) !== 1 && Number(sLevel) > 0;
  const more = Number(num) > 1 ? ` x${num}` : hasLevel ? ` +${sLevel}` : '';
  return `${eventLink(record, name)}&nbsp;${more && `${HtmlText.createColor(more, SUFFIX_COLOR)} `}`;
}

type Convert = (whole: string, ...fields: string[]) => string;

/** The markers of server texts and chat lines, in the order in which they are resolved. */
const MARKERS: readonly [RegExp, Convert][] = [
  [/\\n/g, () => '\n'],
  [new RegExp(PLAYER, 'gs'), toPlayer],
  [new RegExp(OPERATE, 'gs'), toOperate],
  [new RegExp(POSITION, 'g'), toPosition],
  [new RegExp(THING, 'g'), toThing],
  [
    new RegExp(MAP, 'g'),
    (_whole, scene) => HtmlText.createColor(markerNames.scene(Number(scene)), PLACE_COLOR),
  ],
  [/#&#stovething,(.*?)#&#/gs, toStoveThing],
  [new RegExp(WRAPPED, 'gs'), toShowcase],
  [/##fashion\d+##/g, () => ''],
  [new RegExp(SKILL, 'g'), (_whole, id) => markerNames.skill(Number(id))],
];

/** Free texts of an item travel between commas: theirs become underlines, and none is a blank. */
const packed = (text: string) => text.replaceAll(',', '_') || ' ';

/** The markers that stand for players, places, windows and items in texts, and the rich text they become. */
export const GameTextLink = {
  LINK_TYPE_ITEM_LOCAL: 'thing',
  LINK_TYPE_ITEM_SHOW: 'sthing',
  LINK_TYPE_PLAYER: 'player',
  LINK_TYPE_POSITION: 'position',
  LINK_TYPE_OPERATE: 'operate',

  /** Rich text of a server text or a chat line. */
  convertLuaStr: (text: string): string =>
    MARKERS.reduce((done, [marker, convert]) => done.replace(marker, convert), text),

  /** Rich text of a player's words: items that it shows are all that becomes a link. */
  convertShown: (text: string): string => text.replace(new RegExp(WRAPPED, 'gs'), toShowcase),

  /** Rich text of a notice, which can't be clicked: of a link to a web page it shows only the words. */
  convertNotice: (text: string): string => GameTextLink.convertLuaStr(text.replace(WEB_LINK, '$1')),

  /** For places without links: the first item marker becomes the item's coloured name. */
  itemReplace: (text: string): string =>
    text.replace(/##thing(\d+)##/, (_whole, id: string) => {
      const name = itemName(id);
      return name && `&nbsp;${name}&nbsp;`;
    }),

  /** Whether a text holds anything that only the client's own markers look like. */
  isSysFormat: (text: string): boolean => SYSTEM_FORMAT.test(text),

  /** What a player shows of an item in a chat line; `isBare` leaves out the marks around it. */
  toSItemShowString(item: ShownItem, noLevel = 0, isBare = false): string {
    const row = ConfigData.ins().ItemCfg[item.configId];
    if (!row) {
      Logger.error('toSItemShowString - err->:', `no item ${item.configId}`);
      return '';
    }
    const { configId, sLevel, keepTime, bind, dropMapId, dropSourType, mergeData, longData } = item;
    const record = [
      ...[`[${row.name1}]`, GameTextLink.LINK_TYPE_ITEM_SHOW, configId, row.field4, sLevel, keepTime, bind],
      ...[1, noLevel, dropMapId, 0, NOTHING, NOTHING, dropSourType, packed(mergeData), packed(longData)],
    ].join(',');
    return isBare ? record : `@ZEL${record}LEZ@`;
  },

  /** The showcase as the chat's input shows it. */
  addSitemShow(item: ShownItem): string {
    const name = ConfigData.ins().ItemCfg[item.configId]?.name1 ?? '';
    return eventLink(GameTextLink.toSItemShowString(item, 0, true), `[${name}]`);
  },

  /** Turns the showcases of the chat's input into what is sent. */
  convertSendStrToSitemShow: (text: string): string =>
    text.replace(/<a href='event:([^']*)'>.*?<\/a>/gs, (whole, target: string) => {
      const record = plainText(target);
      return new RegExp(`,${SHOWCASE}`).test(record) ? `@ZEL${record}'LEZ@` : whole;
    }),
};

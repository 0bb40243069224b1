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

/** The data of an item that a player shows to others in the chat. */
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

/** Returns the names of maps and skills, by id. The features that know them replace these functions. */
export const markerNames = {
  scene: (_id: number): string => '',
  skill: (_id: number): string => '',
};

const PLACE_COLOR = '#84c1ff';
/** Colour of the level or number after an item's name. */
const SUFFIX_COLOR = '#ff00ff';
/** The text "none". It fills two unused fields of an item's record. */
const NONE = '无';

/** Pattern of the text that `toSItemShowString` writes for an item in the chat, without the free texts at its end. */
const ITEM_RECORD = String.raw`sthing,\d+,#?[0-9a-fA-F]{1,6}(?:,\d+){7},[^,]+,[^,"]+,\d+,`;
/** Finds the text that stands for an item (its record) between the marks @ZEL and LEZ@. */
const ITEM_RECORD_AT_END = new RegExp(`,(${ITEM_RECORD}.*?)(?:'|&apos;)?$`, 's');
/**
 * Pattern of a text between the marks @ZEL and LEZ@. Another mark inside isn't allowed; otherwise a text with many
 * unfinished marks would take seconds to search.
 */
const WRAPPED = '@ZEL((?:(?!@ZEL|LEZ@).)*)LEZ@';

// The markers that server texts may contain.
const PLAYER = String.raw`##player(\d+),(.*?)##`;
const OPERATE = String.raw`##operate,(\d+),(\d+),(\d*,?)(.*?)##`;
const POSITION = String.raw`##position,(\d+),(\d+),(\d+)##`;
const THING = String.raw`##thing(\d+)##`;
/** Another marker of an item. It can also be used in the text of a link, which "##" would end. */
const OTHER_THING = String.raw`#&thing(\d+)#&`;
const MAP = String.raw`##map,(\d+)##`;
const SKILL = String.raw`##skillid(\d+)##`;

/** Finds markers that only the client and the server write, never a player. */
const SYSTEM_FORMAT = new RegExp(
  [
    PLAYER,
    OPERATE,
    POSITION,
    MAP,
    SKILL,
    THING,
    OTHER_THING,
    `,${ITEM_RECORD}`,
    String.raw`##stovething(?:,\d+){5}##`,
    String.raw`^@ZELgps,\d+,\d+,\d+,(?:(?!LEZ@).)*LEZ@$`,
  ].join('|'),
  's',
);

/** The marker of a link to a web page: the text that players see, then the address. */
export const WEB_LINK = String.raw`##href\|\|(.*?)\|\|(.*?)##`;

/**
 * Escapes the characters that could begin a tag or end an attribute. "&" isn't escaped, so a second call changes
 * nothing.
 */
const harmless = (text: string) =>
  text.replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;').replaceAll("'", '&apos;');

const link = (target: string, text: string) => `<a href='${harmless(target)}'>${text}</a>`;
const eventLink = (target: string, text: string) => link(`event:${target}`, text);

/** Returns the name of an item in its colour, changed by `decorate`. Returns '' if the table doesn't have the item. */
function itemName(id: number | string, decorate = (name: string) => name): string {
  const row = ConfigData.ins().ItemCfg[id];
  return row ? HtmlText.createColor(decorate(row.name1), row.field4) : '';
}

/** The name of a player. A click on it opens the player's menu; the player's own name is no link. */
function toPlayer(_whole: string, id: string, name: string): string {
  const clean = name.replaceAll('"', '″').replaceAll("'", '′');
  const shown = HtmlText.createColor(harmless(clean), PLACE_COLOR);
  return Number(id) === GConst.MYID ? shown : ` ${eventLink(`player,${id},${clean}`, shown)} `;
}

/** A link that opens a tab of a window. Its text may contain items, which are links of their own. */
function toOperate(_whole: string, window: string, tab: string, sub: string, text: string): string {
  const target = ['operate', window, tab, ...(sub ? [sub] : [])].join(',');
  const textWithItems = text.replace(new RegExp(OTHER_THING, 'g'), toThing);
  return eventLink(target, HtmlText.createColor(textWithItems, '#00B600'));
}

/** A link that leads to a place on a map. */
function toPosition(_whole: string, scene: string, x: string, y: string): string {
  const place = `${markerNames.scene(Number(scene))} ( ${x}, ${y} )`;
  const target = `position,${EnumPlayerAction.TEXTLINK_TRACE_SCENE},${scene},${x},${y}`;
  return `${eventLink(target, ` ${HtmlText.createColor(place, '#ffff00')}`)} `;
}

/** A link that shows the tip of an item. */
function toThing(_whole: string, id: string): string {
  const name = itemName(id);
  return name && `&nbsp;${eventLink(`thing,${id}`, ` ${name}`)}&nbsp;`;
}

/** A link that shows a forged item. The marker contains its data as JSON. */
function toStoveThing(_whole: string, json: string): string {
  const thing = parseObject(json.replace(/[\r\n]/g, ''));
  const id = Number(thing?.item_id);
  const name = itemName(id);
  return name && link(`thing,${id},${Number(thing?.strengthen_level) || 0},${thing?.fuse_str ?? ''}`, name);
}

/** A link that shows an item of a player, with its level or number: "[剑] +4". */
function toShownItem(whole: string, wrapped: string): string {
  const record = ITEM_RECORD_AT_END.exec(wrapped)?.[1];
  if (record === undefined) return whole;
  const [, config, , sLevel, , , num, noLevel] = record.split(',');
  const name = itemName(config, (plain) => `[${plain}]`);
  if (!name) return '';
  const suffix = itemSuffix(Number(num), Number(noLevel) === 1 ? 0 : Number(sLevel));
  return `${eventLink(record, name)}&nbsp;${suffix}`;
}

/** Returns the text after an item's name: " x3" for three items, " +4" for one item of level 4, or ''. */
function itemSuffix(count: number, level: number): string {
  let text = '';
  if (count > 1) text = ` x${count}`;
  else if (level > 0) text = ` +${level}`;
  return text && `${HtmlText.createColor(text, SUFFIX_COLOR)} `;
}

/** Returns the rich text for a marker. `fields` are the groups of the marker's pattern. */
type Convert = (whole: string, ...fields: string[]) => string;

/** The pattern of a marker, and the function that replaces it. Upper and lower case are the same in the pattern. */
export type Marker = readonly [pattern: string, convert: Convert];

/**
 * Returns a function that replaces these markers in a text. It searches the text only once: otherwise, markers in a
 * player's name would be replaced inside the link that was just written for him, and could change where it leads. If
 * two patterns match at the same place, the first one counts.
 */
export function markerReplacer(markers: readonly Marker[]): (text: string) => string {
  const anyMarker = new RegExp(markers.map(([pattern]) => pattern).join('|'), 'gis');
  const converters = markers.map(([pattern, convert]) => ({
    pattern: new RegExp(`^(?:${pattern})$`, 'is'),
    convert,
  }));
  const convertMarker = (marker: string): string => {
    for (const { pattern, convert } of converters) {
      const match = pattern.exec(marker);
      if (!match) continue;
      const [whole, ...fields] = match;
      return convert(whole, ...fields);
    }
    return marker;
  };
  return (text) => text.replace(anyMarker, (marker) => convertMarker(marker));
}

/** The marker of an item that a player shows. Players may use it, too. */
export const SHOWN_ITEM: Marker = [WRAPPED, toShownItem];

/** Markers of links for which the writer chooses both the target and the text. */
const FREE_LINKS: readonly Marker[] = [
  [PLAYER, toPlayer],
  [OPERATE, toOperate],
];

/** The other markers that only the server may use. */
const FIXED_MARKERS: readonly Marker[] = [
  [POSITION, toPosition],
  [THING, toThing],
  [OTHER_THING, toThing],
  [MAP, (_whole, scene) => HtmlText.createColor(markerNames.scene(Number(scene)), PLACE_COLOR)],
  ['#&#stovething,(.*?)#&#', toStoveThing],
  [String.raw`##fashion\d+##`, () => ''],
  [SKILL, (_whole, id) => markerNames.skill(Number(id))],
];

/** The markers in texts of the server. */
export const SERVER_MARKERS: readonly Marker[] = [...FREE_LINKS, ...FIXED_MARKERS];

const withoutLink = (markup: string) => markup.replace(/<\/?a\b[^>]*>/g, '');

/**
 * The markers in texts of the server that quote a player. Links to players and windows become plain text, because the
 * player may have written their markers himself.
 */
export const QUOTING_MARKERS: readonly Marker[] = [
  ...FREE_LINKS.map(([pattern, convert]): Marker => [pattern, (...match) => withoutLink(convert(...match))]),
  ...FIXED_MARKERS,
];

const replaceMarkers = markerReplacer([...SERVER_MARKERS, SHOWN_ITEM]);
const replaceInNotice = markerReplacer([[WEB_LINK, (_whole, text) => text], ...SERVER_MARKERS, SHOWN_ITEM]);

/** The server writes a line break as a backslash and the letter n. */
export const withLineBreaks = (text: string): string => text.replaceAll('\\n', '\n');

/** Prepares a free text for an item's record, which is separated by commas and can't contain empty texts. */
const toRecordField = (text: string) => text.replaceAll(',', '_') || ' ';

/**
 * Texts of the server and of the chat contain markers for players, places, windows and items, such as `##thing7##`.
 * These functions turn them into links and coloured names, and write the marker for an item that a player shows in the
 * chat.
 */
export const GameTextLink = {
  // The first word of a link says what a click on it does.
  LINK_TYPE_ITEM_LOCAL: 'thing',
  LINK_TYPE_ITEM_SHOW: 'sthing',
  LINK_TYPE_PLAYER: 'player',
  LINK_TYPE_POSITION: 'position',
  LINK_TYPE_OPERATE: 'operate',

  /** Replaces all markers in a text of the server. */
  convertLuaStr: (text: string): string => replaceMarkers(withLineBreaks(text)),

  /** Replaces all markers in a notice. It can't be clicked, so a link to a web page becomes plain text. */
  convertNotice: (text: string): string => replaceInNotice(withLineBreaks(text)),

  /** Replaces the first item marker by the name of the item, without a link. */
  itemReplace: (text: string): string =>
    text.replace(/##thing(\d+)##/, (_whole, id: string) => {
      const name = itemName(id);
      return name && `&nbsp;${name}&nbsp;`;
    }),

  /** Whether a text contains a marker, so that it can't be an ordinary line of a player. */
  isSysFormat: (text: string): boolean => SYSTEM_FORMAT.test(text),

  /**
   * Returns the text that stands for an item in a chat line. With `noLevel` 1 others don't see its level. `isBare`
   * leaves out the marks @ZEL and LEZ@ around it.
   */
  toSItemShowString(item: ShownItem, noLevel = 0, isBare = false): string {
    const row = ConfigData.ins().ItemCfg[item.configId];
    if (!row) {
      Logger.error('toSItemShowString - err->:', `no item ${item.configId}`);
      return '';
    }
    const { configId, sLevel, keepTime, bind, dropMapId, dropSourType, mergeData, longData } = item;
    const count = 1;
    const record = [
      `[${row.name1}]`,
      GameTextLink.LINK_TYPE_ITEM_SHOW,
      configId,
      row.field4,
      sLevel,
      keepTime,
      bind,
      count,
      noLevel,
      dropMapId,
      0,
      NONE,
      NONE,
      dropSourType,
      toRecordField(mergeData),
      toRecordField(longData),
    ].join(',');
    return isBare ? record : `@ZEL${record}LEZ@`;
  },

  /** Returns the link that stands for an item while the player is still writing the line. */
  addSitemShow(item: ShownItem): string {
    const name = ConfigData.ins().ItemCfg[item.configId]?.name1 ?? '';
    return eventLink(GameTextLink.toSItemShowString(item, 0, true), `[${name}]`);
  },

  /** Replaces the item links in the player's line by the markers that are sent to others. */
  convertSendStrToSitemShow: (text: string): string =>
    text.replace(/<a href='event:([^']*)'>.*?<\/a>/gs, (whole, target: string) => {
      const record = plainText(target);
      return new RegExp(`,${ITEM_RECORD}`).test(record) ? `@ZEL${record}'LEZ@` : whole;
    }),
};

import { ConfigData } from '../../core/ConfigData';
import type { ItemCfgRow } from '../../core/ResUrl';
import { ResUrl } from '../../core/ResUrl';
import { HtmlText } from '../../core/texts/HtmlText';
import { dateText } from '../../core/texts/times';
import type { UI_itemTipMc } from '../../gen/Common';
import { MountModel } from '../../model/companion/MountModel';
import { EquipEnchantModel } from '../../model/equipment/EquipEnchantModel';
import { ForgeModel } from '../../model/equipment/ForgeModel';
import { JewelModel } from '../../model/equipment/JewelModel';
import { MergeModel } from '../../model/equipment/MergeModel';
import { BagModel } from '../../model/item/BagModel';
import { EquipTexts } from '../../model/item/EquipTexts';
import { specialSource } from '../../model/item/itemNames';
import { isBlank, isMountKind, listOf, type SItem } from '../../model/item/SItem';
import { isGodSlot } from '../../model/item/strength';
import { godStep } from '../../model/item/tipAttributes';
import { escapeMarkup, type UiObject } from '../../toolkit';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { isSuitPiece } from '../equipmentKinds';
import type { PartStack } from './PartStack';

/** The data that each function of this file needs to write its section into the tip of the window `ItemTips`. */
interface OldTip {
  stack: PartStack;
  view: UI_itemTipMc;
  item: SItem;
  row: ItemCfgRow;
}

const STAR_URL = 'ui://Common/icon_star_1';
const MOON_URL = 'ui://Common/icon_moon_1';
const RULER_URL = 'ui://Common/itemTip_line';
const RULER_X = 7;
/** Left edge of the rows of signs and jewels. */
const ROW_X = 8;
const SIGN_WIDTH = 18;
/** Height of a row of signs. */
const SIGN_HEIGHT = 24;
/** The highest number of signs for the strength of a piece. For each level above it, a star becomes a moon. */
const MAX_SIGNS = 9;
/** The tables contain this in place of an empty text. */
const NO_TEXT = '0';
const LABEL_COLOR = '#958262';
/** Lowest item id of the jewels. */
const FIRST_JEWEL_ITEM = 130_001;
/** Highest item id of the jewels. */
const LAST_JEWEL_ITEM = 130_030;
/** The id of a jewel is this number plus the last two digits of its item's id. */
const JEWEL_BASE = 120_000;
const JEWEL_SCALE = 0.7;
const JEWEL_WIDTH = 30;

const { createColor } = HtmlText;
const heading = (text: string) => createColor(`【${text}】`, '#bb5f0c');
const isEquipment = ({ type }: ItemCfgRow) => type === 1;

interface Section {
  title: string;
  text?: string;
  /** Addresses of the pictures in the row below the title. */
  signs?: readonly string[];
  signWidth?: number;
}

/** Adds a section: a line, the title, a row of pictures, and a text. */
function addSection(
  stack: PartStack,
  { title, text = '', signs = [], signWidth = SIGN_WIDTH }: Section,
): void {
  stack.ruler(RULER_URL, RULER_X);
  stack.gap(6).text(heading(title));
  for (const [i, sign] of signs.entries()) stack.picture(sign, ROW_X + signWidth * i, stack.top + 2);
  if (signs.length > 0) stack.gap(SIGN_HEIGHT);
  if (text) stack.text(text);
  stack.gap(6);
}

/** Adds a text field of the layout, with the line that belongs above it. An empty text hides both. */
function addField(stack: PartStack, line: UiObject, field: UiObject, text: string): void {
  const isShown = text !== '';
  field.text = text;
  line.visible = isShown;
  field.visible = isShown;
  if (!isShown) return;
  stack.put(line, RULER_X);
  stack.gap(10).put(field, field.x);
}

function descriptionOf({ description }: ItemCfgRow): string {
  return description && description !== NO_TEXT ? HtmlText.withBreaks(description) : '';
}

/** Returns how much faster the player is with a mount; empty for other items. */
function mountSpeedText({ configId }: SItem): string {
  const mount = MountModel.ins().getMountCfg(configId);
  if (!mount) return '';
  const speed = (value: number) => createColor(`+${value / 100}%`, '#ffff00');
  const text = (part: string) => createColor(part, '#eeaa00');
  const { moveSpeedPeace, moveSpeedFight } = mount;
  return `${text('使用此坐骑时增加移动速度：骑乘状态')}${speed(moveSpeedPeace)}${text('；未骑乘时')}${speed(moveSpeedFight)}<br/>`;
}

/** Writes the attributes of equipment, or the description of another item. */
function basicText({ stack, view, item, row }: OldTip): void {
  const { m_line, m_decTxt } = view;
  m_decTxt.letterSpacing = isEquipment(row) ? 5 : 0;
  const text = isEquipment(row)
    ? `${mountSpeedText(item)}${EquipTexts.ins().getEquipAttTipStr(item)}<br/>`
    : descriptionOf(row);
  stack.put(m_line, RULER_X);
  m_decTxt.text = text;
  if (text) stack.gap(10).put(m_decTxt, m_decTxt.x);
}

/** Shows how far a piece was strengthened. God equipment is forged instead. */
function strengthening(tip: OldTip): void {
  const { item, row } = tip;
  if (!isEquipment(row) || item.sLevel <= 0) return;
  if (isGodSlot(row.inventorytype)) addForging(tip);
  else addStrengthening(tip);
}

/** Shows the star of a piece of god equipment within its stage. A moon stands for two stars. */
function addForging({ stack, item: { sLevel, configId } }: OldTip): void {
  const { order, star } = godStep(sLevel);
  const levels = ForgeModel.ins().getConfigByEquipId(configId);
  if (!levels.some((level) => level.order === order && level.star === star)) return;
  const signs: string[] = Array(Math.floor(star / 2)).fill(MOON_URL);
  if (star % 2 === 1) signs.push(STAR_URL);
  addSection(stack, { title: '锻造属性', signs });
}

function addStrengthening({ stack, item, row }: OldTip): void {
  const { sLevel: level, containerId } = item;
  const { inventorytype: slot, allowableclass: job } = row;
  const enchants = EquipEnchantModel.ins();
  if (!enchants.getEnchatDataByIdAndLv(slot, level)) return;
  const moons = Math.min(Math.max(level - MAX_SIGNS, 0), MAX_SIGNS);
  const signs = Array.from({ length: Math.min(level, MAX_SIGNS) }, (_, i) =>
    i < moons ? MOON_URL : STAR_URL,
  );
  addSection(stack, {
    title: '强化属性',
    text: enchants.getStrenTipStr(slot, level, containerId, job),
    signs,
  });
}

function fusion({ stack, item, row }: OldTip): void {
  if (isMountKind(row) || isBlank(item.mergeData)) return;
  const entries = listOf(item.mergeData);
  const text = MergeModel.ins().getMergeTip(entries);
  addSection(stack, { title: '融合属性', text, signs: entries.map(() => STAR_URL), signWidth: 21 });
}

const isJewelItem = (id: number) => id >= FIRST_JEWEL_ITEM && id <= LAST_JEWEL_ITEM;

/** Returns the ids of the jewels in the slot of a worn piece. If the item itself is a jewel, returns that jewel. */
function jewelsOf({ containerId, configId, playId }: SItem, slot: number): number[] {
  if (containerId === BagModel.ID_EQUIP) return JewelModel.ins().getJewels(slot, playId);
  return isJewelItem(configId) ? [(configId % 100) + JEWEL_BASE] : [configId];
}

function jewels({ stack, item, row }: OldTip): void {
  const { containerId, configId } = item;
  const isWorn = containerId === BagModel.ID_EQUIP;
  const isStoredJewel = containerId === BagModel.ID_JEWEL || containerId === BagModel.ID_JEWEL_BAG;
  if (!isWorn && !isStoredJewel && !isJewelItem(configId)) return;
  const rows = jewelsOf(item, row.inventorytype).flatMap((id) => ConfigData.ins().ItemCfg[id] ?? []);
  if (rows.length === 0) return;
  const pictureTop = stack.top + 30;
  // The empty pictures leave room for those of the jewels, which are smaller.
  addSection(stack, { title: '宝石属性', signs: isWorn ? rows.map(() => '') : [] });
  if (isWorn) {
    for (const [i, { displayId }] of rows.entries())
      stack.picture(ResUrl.getItemIconUrl(displayId), ROW_X + JEWEL_WIDTH * i, pictureTop, JEWEL_SCALE);
    stack.gap(SIGN_HEIGHT);
  }
  stack.text(EquipTexts.ins().getHasAttStr(EquipTexts.ins().getMoreItem(rows)));
}

/** Writes the random attributes of a mount's equipment. */
function mountAttributes({ stack, item, row }: OldTip): void {
  const entries = isMountKind(row) ? listOf(item.mergeData) : [];
  if (entries.length === 0) return;
  const text = MountModel.ins().getMountTip(entries);
  addSection(stack, { title: '随机属性', text, signs: entries.map(() => STAR_URL) });
}

function suit({ stack, item, row }: OldTip): void {
  if (!isSuitPiece(row)) return;
  stack.ruler(RULER_URL, RULER_X);
  stack.gap(6).text(`${heading('套装属性')}<br>${EquipTexts.ins().getTaoZAttStr(item)}`, { fontSize: 15 });
  stack.gap(6);
}

/** Writes where a piece of equipment dropped, and its description. For other items: how many there are. */
function source({ stack, view, item, row }: OldTip): void {
  const { m_line2, m_zuTxt, m_line3, m_fromTxt } = view;
  if (isEquipment(row)) {
    addField(stack, m_line3, m_fromTxt, sourceText(item));
    addField(stack, m_line2, m_zuTxt, descriptionOf(row));
  } else {
    addField(stack, m_line3, m_fromTxt, '');
    addField(stack, m_line2, m_zuTxt, item.num > 1 ? `本组：${item.num}` : '');
  }
  stack.gap(10);
}

function sourceText(item: SItem): string {
  const { killerName: owner, dropMapId: map, dropMonsterName: monster = '' } = item;
  const line = (label: string, value: string) =>
    `<br>${createColor(label, LABEL_COLOR)}${escapeMarkup(value)}`;
  const time = dateText(item.dropTime);
  const special = specialSource(item.dropSourType);
  let text = heading('物品来源');
  if (special) text += line('来源：', special);
  else if (!owner || !time) text = '';
  else if (map === 0) text += line('来源：', 'NPC制造');
  else text += line('场景：', ClientMovieManager.ins().getSceneName(map)) + line('怪物：', monster);
  if (owner) text += line('作者：', owner);
  if (time) text += line('时间：', time);
  return text.replace(/^<br>/, '');
}

/** The sections of a tip, from top to bottom. A section that doesn't apply to the item adds nothing. */
export const oldTipSections: readonly ((tip: OldTip) => void)[] = [
  basicText,
  strengthening,
  fusion,
  jewels,
  mountAttributes,
  suit,
  source,
];

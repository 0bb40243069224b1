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
import type { PartStack } from './PartStack';

interface OldTip {
  stack: PartStack;
  view: UI_itemTipMc;
  item: SItem;
  row: ItemCfgRow;
}

const STAR = 'ui://Common/icon_star_1';
const MOON = 'ui://Common/icon_moon_1';
const RULER = 'ui://Common/itemTip_line';
const RULER_X = 7;
const SIGNS = 9;
const NONE = '0';
const LABEL = '#958262';
/** Items that stand for jewels, and where the jewels' own numbers begin. */
const [FIRST_JEWEL, LAST_JEWEL, JEWELS] = [130_001, 130_030, 120_000];
const JEWEL = { scale: 0.7, step: 30 };

const { createColor } = HtmlText;
const heading = (text: string) => createColor(`【${text}】`, '#bb5f0c');
const isEquipment = ({ type }: ItemCfgRow) => type === 1;

/** A ruler, the heading, a row of signs, and the text below. */
function section(
  stack: PartStack,
  title: string,
  text: string,
  signs: readonly string[] = [],
  step = 18,
): void {
  stack.ruler(RULER, RULER_X);
  stack.gap(6).text(heading(title));
  for (const [i, sign] of signs.entries()) stack.picture(sign, 8 + step * i, stack.top + 2);
  if (signs.length > 0) stack.gap(24);
  if (text) stack.text(text);
  stack.gap(6);
}

/** A text of the layout with its own line above it. */
function fixed(stack: PartStack, line: UiObject, field: UiObject, text: string): void {
  field.text = text;
  line.visible = field.visible = text !== '';
  if (!text) return;
  stack.put(line, RULER_X);
  stack.gap(10).put(field, field.x);
}

function mountSpeed({ configId }: SItem): string {
  const mount = MountModel.ins().getMountCfg(configId);
  if (!mount) return '';
  const speed = (value: number) => createColor(`+${value / 100}%`, '#ffff00');
  const text = (part: string) => createColor(part, '#eeaa00');
  const { moveSpeedPeace, moveSpeedFight } = mount;
  return `${text('使用此坐骑时增加移动速度：骑乘状态')}${speed(moveSpeedPeace)}${text('；未骑乘时')}${speed(moveSpeedFight)}<br/>`;
}

function base({ stack, view, item, row }: OldTip): void {
  const { m_line, m_decTxt } = view;
  m_decTxt.letterSpacing = isEquipment(row) ? 5 : 0;
  const described = row.description && row.description !== NONE ? row.description : '';
  const text = isEquipment(row)
    ? `${mountSpeed(item)}${EquipTexts.ins().getEquipAttTipStr(item)}<br/>`
    : HtmlText.withBreaks(described);
  stack.put(m_line, RULER_X);
  m_decTxt.text = text;
  if (text) stack.gap(10).put(m_decTxt, m_decTxt.x);
}

function forged({ stack, item, row }: OldTip): void {
  const { sLevel, configId, containerId } = item;
  if (!isEquipment(row) || sLevel <= 0) return;
  if (isGodSlot(row.inventorytype)) {
    const { order, star } = godStep(sLevel);
    const level = ForgeModel.ins()
      .getConfigByEquipId(configId)
      .find((one) => one.order === order && one.star === star);
    if (!level) return;
    const signs = [...Array(Math.floor(star / 2)).fill(MOON), ...(star % 2 ? [STAR] : [])];
    section(stack, '锻造属性', '', signs);
    return;
  }
  if (!EquipEnchantModel.ins().getEnchatDataByIdAndLv(row.inventorytype, sLevel)) return;
  const moons = Math.min(Math.max(sLevel - SIGNS, 0), SIGNS);
  const signs = Array.from({ length: Math.min(sLevel, SIGNS) }, (_, i) => (i < moons ? MOON : STAR));
  const text = EquipEnchantModel.ins().getStrenTipStr(
    row.inventorytype,
    sLevel,
    containerId,
    row.allowableclass,
  );
  section(stack, '强化属性', text, signs);
}

function fused({ stack, item, row }: OldTip): void {
  if (isMountKind(row) || isBlank(item.mergeData)) return;
  const entries = listOf(item.mergeData);
  section(
    stack,
    '融合属性',
    MergeModel.ins().getMergeTip(entries),
    entries.map(() => STAR),
    21,
  );
}

function jewelsOf({ containerId, configId, playId }: SItem, slot: number): number[] {
  if (containerId === BagModel.ID_EQUIP) return JewelModel.ins().getJewels(slot, playId);
  return configId >= FIRST_JEWEL && configId <= LAST_JEWEL ? [(configId % 100) + JEWELS] : [configId];
}

function jewels({ stack, item, row }: OldTip): void {
  const { containerId, configId } = item;
  const isWorn = containerId === BagModel.ID_EQUIP;
  const isJewel =
    [BagModel.ID_JEWEL, BagModel.ID_JEWEL_BAG].some((container) => container === containerId) ||
    (configId >= FIRST_JEWEL && configId <= LAST_JEWEL);
  if (!isWorn && !isJewel) return;
  const rows = jewelsOf(item, row.inventorytype).flatMap((id) => ConfigData.ins().ItemCfg[id] ?? []);
  if (rows.length === 0) return;
  const top = stack.top + 30;
  section(stack, '宝石属性', '', isWorn ? rows.map(() => '') : []);
  if (isWorn)
    for (const [i, { displayId }] of rows.entries())
      stack.picture(ResUrl.getItemIconUrl(displayId), 8 + JEWEL.step * i, top, JEWEL.scale);
  stack.gap(isWorn ? 24 : 0).text(EquipTexts.ins().getHasAttStr(EquipTexts.ins().getMoreItem(rows)));
}

function random({ stack, item, row }: OldTip): void {
  const entries = isMountKind(row) ? listOf(item.mergeData) : [];
  if (entries.length > 0)
    section(
      stack,
      '随机属性',
      MountModel.ins().getMountTip(entries),
      entries.map(() => STAR),
    );
}

function suit({ stack, item, row }: OldTip): void {
  if (row.flags < 2) return;
  stack.ruler(RULER, RULER_X);
  stack.gap(6).text(`${heading('套装属性')}<br>${EquipTexts.ins().getTaoZAttStr(item)}`, { fontSize: 15 });
  stack.gap(6);
}

function source({ stack, view, item, row }: OldTip): void {
  const { m_line2, m_zuTxt, m_line3, m_fromTxt } = view;
  fixed(stack, m_line3, m_fromTxt, isEquipment(row) ? sourceText(item) : '');
  const described = row.description && row.description !== NONE ? HtmlText.withBreaks(row.description) : '';
  fixed(stack, m_line2, m_zuTxt, isEquipment(row) ? described : item.num > 1 ? `本组：${item.num}` : '');
  stack.gap(10);
}

function sourceText(item: SItem): string {
  const line = (label: string, value: string) => `<br>${createColor(label, LABEL)}${escapeMarkup(value)}`;
  const time = dateText(item.dropTime);
  const special = specialSource(item.dropSourType);
  let text = heading('物品来源');
  if (special) text += line('来源：', special);
  else if (!item.killerName || !time) text = '';
  else if (item.dropMapId === 0) text += line('来源：', 'NPC制造');
  else
    text +=
      line('场景：', ClientMovieManager.ins().getSceneName(item.dropMapId)) +
      line('怪物：', item.dropMonsterName ?? '');
  if (item.killerName) text += line('作者：', item.killerName);
  if (time) text += line('时间：', time);
  return text.replace(/^<br>/, '');
}

/** From top to bottom; each knows whether it has something to say. */
export const oldTipSections: readonly ((tip: OldTip) => void)[] = [
  base,
  forged,
  fused,
  jewels,
  random,
  suit,
  source,
];

import { ColorConst } from '../../core/ColorConst';
import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { HtmlText } from '../../core/texts/HtmlText';
import type { UI_PopTipMc } from '../../gen/Common1';
import { MountModel } from '../../model/companion/MountModel';
import {
  getRimeTile,
  getTaoZAttStr,
  getYaoShuang4AttStr,
  getYaoShuangTitlStr,
} from '../../model/equipment/brandedTexts';
import { EquipEnchantModel } from '../../model/equipment/EquipEnchantModel';
import { EquipEntryUtil, entriesOf } from '../../model/equipment/EquipEntryUtil';
import { FateEquipUtil } from '../../model/equipment/FateEquipUtil';
import { MergeModel } from '../../model/equipment/MergeModel';
import { getMeargeData } from '../../model/equipment/mergeData';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { StrengthenModel } from '../../model/equipment/StrengthenModel';
import { BagModel } from '../../model/item/BagModel';
import { EquipTexts } from '../../model/item/EquipTexts';
import { specialSource } from '../../model/item/itemNames';
import { isBlank, isMountKind, listOf, type SItem } from '../../model/item/SItem';
import { SOUL_FUSED } from '../../model/item/wearing';
import { SoulRankService } from '../../model/role/SoulRankService';
import { escapeMarkup } from '../../toolkit';
import { EquipmentKind, EquipmentSlots, isInRange, isSuitPiece } from '../equipmentKinds';
import { type Compose, composeRow, fillCompose, materialOf } from './composePanel';
import { EquipAttrUtil } from './EquipAttrUtil';
import type { TipStack } from './TipStack';

/** The data that each function of this file needs to write its section into the tip of an item. */
interface Tip {
  stack: TipStack;
  area: UI_PopTipMc;
  item: SItem;
  row: ItemCfgRow;
  compose: Compose;
}

const { UI_GREEN, UI_GRAY, UI_LIGHT, UI_RED } = ColorConst;
/** Colour of the names of attributes. */
const NAME_COLOR = '#ddccaa';
/** Pixels below the title of a section. */
const TITLE_GAP = 10;
const STAR_URL = 'ui://Common/icon_star_1';
const MOON_URL = 'ui://Common/icon_moon_1';
/**
 * The stars that show the strength of a piece, one for each level. From level 10 on, each level turns a star into a
 * moon.
 */
const STRENGTH_SIGNS = { count: 9, x: 25, width: 18, height: 22 };
/** Layout of the grid with the names of the pieces in a branded suit. */
const PIECE_GRID = { columns: 3, x: 25, columnWidth: 85, rowHeight: 22, gapAbove: 13, fontSize: 17 };
/** Height of a line in the list of a mount's attributes. */
const MOUNT_LINE_HEIGHT = 23;
const MAX_RING_LIST_HEIGHT = 140;
/** Free pixels at the end of each tip. */
const BOTTOM_GAP = 18;
/** The tables contain this in place of an empty text. */
const NO_TEXT = '0';
/** The server's records contain this in place of an empty name. */
const NOBODY = '无';

const isEquipment = ({ type }: ItemCfgRow) => type === ItemConst.BIG_TYPE_1;
const heading = (text: string) => `<br>${HtmlText.createColor(text, '#FFCC00')}`;

function basicAttributes({ stack, area, item, row }: Tip): void {
  if (!isEquipment(row) && !BagModel.ins().isBingJia(item.configId)) return;
  const rows = EquipAttrUtil.ins().getEquipAttStr(item, true, NAME_COLOR, UI_GREEN);
  stack.title('基础属性');
  stack.gap(TITLE_GAP).list(area.m_listBase, rows);
}

/** Tells the player that he can't wear the piece any more, because he has fused this kind of equipment into a soul. */
function meltedNote({ stack, row }: Tip): void {
  if (isEquipment(row) && RongHunModel.ins().isRongByIdx(row.subtype))
    stack.text(`<br>${HtmlText.createColor(SOUL_FUSED, UI_RED)}`);
}

/** Lists the attributes that the player has gained by quenching (improving) the slot of an accessory. */
function quenching({ stack, area, row }: Tip): void {
  const slot = row.inventorytype;
  if (!isEquipment(row) || !isInRange(slot, EquipmentSlots.accessories)) return;
  const [firstSlot] = EquipmentSlots.accessories;
  const gained = StrengthenModel.ins().getQuechCfg(slot - firstSlot + 1, -1);
  if (!gained) return;
  stack.text(heading('淬炼效果'));
  const rows = EquipTexts.ins().getTejieTaoAttr(gained, '#DDCCAA', UI_GREEN, false);
  if (rows.length > 0) stack.gap(5).list(area.m_listQuench, rows);
}

function specialAttributes({ stack, area, item, row }: Tip): void {
  // The effect of a special ring is part of its description, so it isn't listed here.
  if (isEquipment(row) && row.subtype === EquipmentKind.ring) return;
  const rows = EquipAttrUtil.ins().getEquipAttStr(item, true, NAME_COLOR, UI_GREEN, true);
  if (rows.length === 0) return;
  stack.text(heading('特殊效果'));
  stack.gap(5).list(area.m_listSpecial, rows);
}

function strengthening({ stack, item, row }: Tip): void {
  const { sLevel: level, containerId } = item;
  const { inventorytype: slot, allowableclass: job } = row;
  if (!isEquipment(row) || level <= 0) return;
  if (!EquipEnchantModel.ins().getEnchatDataByIdAndLv(slot, level)) return;
  stack.title('强化属性');
  stack.gap(TITLE_GAP);
  const { count, x, width, height } = STRENGTH_SIGNS;
  const moons = Math.max(level - count, 0);
  for (let i = 0; i < Math.min(level, count); i++)
    stack.picture(i < moons ? MOON_URL : STAR_URL, x + width * i, stack.top);
  stack.gap(height);
  stack.text(EquipEnchantModel.ins().getStrenTipStr(slot, level, containerId, job));
}

/** Lists the extra attributes of rare pieces. */
function extraAttributes({ stack, area, item, row }: Tip): void {
  const entries = entriesOf(item);
  if (!isEquipment(row) || isMountKind(row) || entries.length === 0) return;
  const rows = EquipEntryUtil.ins().getAllAttrString(entries, NAME_COLOR, UI_GREEN);
  stack.title('极品属性');
  stack.gap(TITLE_GAP).list(area.m_listLong, rows);
}

/**
 * Writes what a fusion has added to a piece: attributes, or a divine power. For a part that can be fused, the power
 * that it would add.
 */
function fusion(tip: Tip): void {
  const { stack, item, row } = tip;
  if (BagModel.ins().isBingJia(item.configId)) {
    addDivinePower(tip, { source: item.configId, hasSwitch: false });
    return;
  }
  if (isMountKind(row) || isBlank(item.mergeData)) return;
  const entries = listOf(item.mergeData);
  if (entries.length === 0) {
    const isOwnWorn = !item.isOther && item.containerId === BagModel.ID_EQUIP;
    addDivinePower(tip, { source: item.godId, hasSwitch: isOwnWorn });
    return;
  }
  stack.title('融合属性');
  stack.gap(TITLE_GAP).text(MergeModel.ins().getMergeTip(entries));
}

/**
 * Describes the divine power of a piece. `source` is the id of the item that gives this power. With `hasSwitch` the
 * player can turn the power on and off.
 */
function addDivinePower(
  { stack, item }: Tip,
  { source, hasSwitch }: { source: number; hasSwitch: boolean },
): void {
  const title = stack.title('神级属性');
  title.m_c1.selectedIndex = hasSwitch ? 1 : 0;
  if (hasSwitch) {
    title.m_bin.selected = getMeargeData(item.mergeData)?.show ?? false;
    title.m_bin.onClick(title, () => SoulRankService.ins().reqPreUseBingJia(item.id));
  }
  stack.gap(TITLE_GAP).text(FateEquipUtil.ins().getMingyunTipsById(source));
  stack.gap(10);
}

/** Lists the random attributes of a mount's equipment. */
function mountAttributes({ stack, item, row }: Tip): void {
  const entries = listOf(item.mergeData);
  if (!isEquipment(row) || !isMountKind(row) || entries.length === 0) return;
  stack.title('随机属性');
  stack.gap(TITLE_GAP);
  for (const i of entries.keys()) stack.picture(STAR_URL, 0, stack.top + MOUNT_LINE_HEIGHT * i);
  stack.text(MountModel.ins().getMountTip(entries));
}

/**
 * Describes the suit to which a piece belongs. For a branded piece, it also shows what the player needs to make this
 * piece or the next one.
 */
function suit(tip: Tip): void {
  const { stack, item, row } = tip;
  const isBranded = row.subtype === EquipmentKind.branded;
  if (!isEquipment(row) || (!isSuitPiece(row) && !isBranded)) return;
  const title = stack.gap(3).title('套装属性');
  if (isSuitPiece(row)) {
    stack.gap(TITLE_GAP - 3).text(EquipTexts.ins().getTaoZAttStr(item));
  } else {
    title.m_nameTxt.text = getRimeTile(row.advance);
    addPieceNames(stack, getYaoShuangTitlStr(item));
    stack.text(getTaoZAttStr(item), { color: UI_LIGHT });
  }
  stack.gap(5);
  if (isBranded) addBrandedRecipe(tip);
}

function addPieceNames(stack: TipStack, names: readonly string[]): void {
  const { columns, x, columnWidth, rowHeight, gapAbove, fontSize } = PIECE_GRID;
  stack.gap(gapAbove);
  for (const [i, name] of names.entries()) {
    const left = x + columnWidth * (i % columns);
    const top = stack.top + rowHeight * Math.floor(i / columns);
    stack.textAt(name, left, top, { color: UI_GRAY, fontSize });
  }
  stack.gap(rowHeight * Math.ceil(names.length / columns));
}

function addBrandedRecipe({ stack, item, compose }: Tip): void {
  const recipe = composeRow(compose.made);
  if (!recipe) return;
  fillCompose(stack.panel(), recipe, item.configId, compose, [ItemConst.DIAMOND, recipe.consumeDiamond]);
}

/**
 * For a piece of the branded set of four: describes its effect, and shows what the player needs to make this piece or
 * the next one.
 */
function brandedFour({ stack, item, row, compose }: Tip): void {
  if (!isEquipment(row) || row.subtype !== EquipmentKind.brandedFour) return;
  stack.text(getYaoShuang4AttStr(item));
  stack.gap(5);
  const recipe = composeRow(compose.made);
  const material = recipe && materialOf(recipe);
  if (recipe && material) fillCompose(stack.gap(10).panel(), recipe, item.configId, compose, material);
}

function accessorySuit({ stack, area, item, row }: Tip): void {
  const isAccessory = isEquipment(row) && row.subtype === EquipmentKind.accessory;
  if (!isAccessory || !isInRange(row.inventorytype, EquipmentSlots.accessorySuit)) return;
  stack.text(EquipTexts.ins().getTaoAttStr1(item, true), { color: UI_GRAY });
  stack.gap(5).list(area.m_listPSTao, EquipTexts.ins().getTaoAttStr1(item));
}

function ringSuit({ stack, area, item, row }: Tip): void {
  const { subtype, inventorytype: slot } = row;
  const isRing = subtype === EquipmentKind.ring || subtype === EquipmentKind.pearl;
  if (!isEquipment(row) || !isRing || !isInRange(slot, EquipmentSlots.ringSuit)) return;
  stack.title(EquipTexts.ins().getTeJieTile(item));
  stack.gap(TITLE_GAP).text(EquipTexts.ins().getTaoAttStr2(item, true), { color: UI_GRAY });
  stack.gap(10).list(area.m_listTJTao, EquipTexts.ins().getTaoAttStr2(item), MAX_RING_LIST_HEIGHT);
}

const hasDescription = ({ description: text }: ItemCfgRow) => Boolean(text) && text !== NO_TEXT;

function description({ stack, row }: Tip): void {
  if (!hasDescription(row)) return;
  const text = HtmlText.withBreaks(row.description);
  if (isEquipment(row) && row.subtype === EquipmentKind.pearl) {
    stack.gap(15).text(`${heading('特殊效果')}<br>${text}`);
    return;
  }
  if (isEquipment(row) && row.subtype === EquipmentKind.ring) {
    stack.text(`<br><br>${heading('特殊效果')}<br>${text}`);
    return;
  }
  if (isEquipment(row) || row.type > ItemConst.BIG_TYPE_2) stack.title('道具描述');
  stack.gap(10).text(text);
  stack.gap(10);
}

/** Kinds of equipment whose tips don't say where they come from. */
const KINDS_WITHOUT_SOURCE: readonly number[] = [
  EquipmentKind.branded,
  EquipmentKind.ring,
  EquipmentKind.pearl,
  EquipmentKind.brandedFour,
];

/** Writes where the piece dropped, and who received it. */
function source({ stack, item, row }: Tip): void {
  if (!isEquipment(row) || KINDS_WITHOUT_SOURCE.includes(row.subtype)) return;
  const text = sourceText(item, row);
  if (text) {
    stack.gap(5).line();
    stack.gap(10).text(text);
    return;
  }
  // Without this section, the gap below the description would be too large.
  if (hasDescription(row) || row.subtype === EquipmentKind.accessory) stack.gap(-10);
}

function sourceText(item: SItem, { equipDes }: ItemCfgRow): string {
  const { dropMonsterName: monster, killerName: owner } = item;
  const special = specialSource(item.dropSourType);
  // Only items from the server have an owner. Other items, such as rewards in a window, come from nowhere.
  if (!special && owner === undefined) return '';
  const line = (label: string, name: string) =>
    `<br>${HtmlText.createColor(label, '#DDCCAA')}${HtmlText.createColor(escapeMarkup(name), UI_GREEN)}`;
  let text = equipDes && equipDes !== NO_TEXT ? HtmlText.createColor(equipDes, UI_GREEN) : '';
  if (special) {
    text += line('来源：', special);
  } else {
    if (item.dropMapId === 0) text += line('来源：', 'NPC制造');
    if (monster && monster !== NOBODY) text += line('来源：', monster);
  }
  if (owner && owner !== NOBODY) text += line('归属：', owner);
  return text.replace(/^<br>/, '');
}

function bottomGap({ stack }: Tip): void {
  stack.gap(BOTTOM_GAP);
}

/** The sections of a tip, from top to bottom. A section that doesn't apply to the item adds nothing. */
export const sections: readonly ((tip: Tip) => void)[] = [
  basicAttributes,
  meltedNote,
  quenching,
  specialAttributes,
  strengthening,
  extraAttributes,
  fusion,
  mountAttributes,
  suit,
  brandedFour,
  accessorySuit,
  ringSuit,
  description,
  source,
  bottomGap,
];

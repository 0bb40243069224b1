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
import { MELTED } from '../../model/item/wearing';
import { SoulRankService } from '../../model/role/SoulRankService';
import { escapeMarkup } from '../../toolkit';
import { type Compose, composeRow, fillCompose, materialOf } from './composePanel';
import { EquipAttrUtil } from './EquipAttrUtil';
import type { TipStack } from './TipStack';

/** All that a section needs. */
interface Tip {
  stack: TipStack;
  area: UI_PopTipMc;
  item: SItem;
  row: ItemCfgRow;
  compose: Compose;
}

const { UI_GREEN, UI_GRAY, UI_LIGHT, UI_RED } = ColorConst;
const KEY = '#ddccaa';
const TITLE_GAP = 10;
const STAR = 'ui://Common/icon_star_1';
const MOON = 'ui://Common/icon_moon_1';
/** Signs of strengthening: levels above nine turn stars into moons. */
const SIGNS = 9;
const [SIGN_STEP, SIGN_ROW, SIGN_X] = [18, 22, 25];
const ENTRY_STEP = 23;
/** The lines of a branded set: how many stand beside each other, and how far apart. */
const PIECES = { row: 3, left: 25, x: 85, y: 22, top: 13, size: 17 };
const MOST_SPECIAL = 140;
const LAST_ROW = 18;
const NONE = '0';
const NOBODY = '无';

const isEquipment = ({ type }: ItemCfgRow) => type === ItemConst.BIG_TYPE_1;
const isOneOf = ({ subtype }: ItemCfgRow, ...kinds: number[]) => kinds.includes(subtype);
const within = (value: number, from: number, to: number) => value >= from && value <= to;
const heading = (text: string) => `<br>${HtmlText.createColor(text, '#FFCC00')}`;

function base({ stack, area, item, row }: Tip): void {
  if (!isEquipment(row) && !BagModel.ins().isBingJia(item.configId)) return;
  stack.title('基础属性');
  stack.gap(TITLE_GAP).list(area.m_listBase, EquipAttrUtil.ins().getEquipAttStr(item, true, KEY, UI_GREEN));
}

/** A kind of equipment that has melted into its soul. */
function melted({ stack, row }: Tip): void {
  if (isEquipment(row) && RongHunModel.ins().isRongByIdx(row.subtype))
    stack.text(`<br>${HtmlText.createColor(MELTED, UI_RED)}`);
}

function quench({ stack, area, row }: Tip): void {
  if (!isEquipment(row) || !within(row.inventorytype, 22, 27)) return;
  const levels = StrengthenModel.ins().getQuechCfg(row.inventorytype - 21, -1);
  if (!levels) return;
  stack.text(heading('淬炼效果'));
  const rows = EquipTexts.ins().getTejieTaoAttr(levels, '#DDCCAA', UI_GREEN, false);
  if (rows.length > 0) stack.gap(5).list(area.m_listQuench, rows);
}

function special({ stack, area, item, row }: Tip): void {
  if (isEquipment(row) && isOneOf(row, ItemConst.SUBTYPE_1_12)) return;
  const rows = EquipAttrUtil.ins().getEquipAttStr(item, true, KEY, UI_GREEN, true);
  if (rows.length === 0) return;
  stack.text(heading('特殊效果'));
  stack.gap(5).list(area.m_listSpecial, rows);
}

function strengthening({ stack, item, row }: Tip): void {
  const { sLevel, containerId } = item;
  if (
    !isEquipment(row) ||
    sLevel <= 0 ||
    !EquipEnchantModel.ins().getEnchatDataByIdAndLv(row.inventorytype, sLevel)
  )
    return;
  stack.title('强化属性');
  stack.gap(TITLE_GAP);
  const moons = Math.max(sLevel - SIGNS, 0);
  for (let i = 0; i < Math.min(sLevel, SIGNS); i++)
    stack.picture(i < moons ? MOON : STAR, SIGN_X + SIGN_STEP * i, stack.top);
  stack.gap(SIGN_ROW);
  stack.text(
    EquipEnchantModel.ins().getStrenTipStr(row.inventorytype, sLevel, containerId, row.allowableclass),
  );
}

function superior({ stack, area, item, row }: Tip): void {
  const entries = entriesOf(item);
  if (!isEquipment(row) || isMountKind(row) || entries.length === 0) return;
  stack.title('极品属性');
  stack.gap(TITLE_GAP).list(area.m_listLong, EquipEntryUtil.ins().getAllAttrString(entries, KEY, UI_GREEN));
}

/** What was melted into a piece adds to it, or gives it a power, which the wearer may show to others. */
function fused({ stack, item, row }: Tip): void {
  const isPart = BagModel.ins().isBingJia(item.configId);
  if (!isPart && (isMountKind(row) || isBlank(item.mergeData))) return;
  const entries = isPart ? [] : listOf(item.mergeData);
  if (entries.length > 0) {
    stack.title('融合属性');
    stack.gap(TITLE_GAP).text(MergeModel.ins().getMergeTip(entries));
    return;
  }
  const title = stack.title('神级属性');
  const isWorn = !isPart && !item.isOther && item.containerId === BagModel.ID_EQUIP;
  title.m_c1.selectedIndex = isWorn ? 1 : 0;
  if (isWorn) {
    title.m_bin.selected = getMeargeData(item.mergeData)?.show ?? false;
    title.m_bin.onClick(title, () => SoulRankService.ins().reqPreUseBingJia(item.id));
  }
  stack.gap(TITLE_GAP).text(FateEquipUtil.ins().getMingyunTipsById(isPart ? item.configId : item.godId));
  stack.gap(10);
}

function mount({ stack, item, row }: Tip): void {
  const entries = listOf(item.mergeData);
  if (!isEquipment(row) || !isMountKind(row) || entries.length === 0) return;
  stack.title('随机属性');
  stack.gap(TITLE_GAP);
  for (const i of entries.keys()) stack.picture(STAR, 0, stack.top + ENTRY_STEP * i);
  stack.text(MountModel.ins().getMountTip(entries));
}

function suit(tip: Tip): void {
  const { stack, item, row } = tip;
  const isBranded = isOneOf(row, ItemConst.SUBTYPE_1_8);
  if (!isEquipment(row) || (row.flags < 2 && !isBranded)) return;
  const title = stack.gap(3).title('套装属性');
  if (row.flags >= 2) stack.gap(TITLE_GAP - 3).text(EquipTexts.ins().getTaoZAttStr(item));
  else {
    title.m_nameTxt.text = getRimeTile(row.advance);
    const pieces = getYaoShuangTitlStr(item);
    stack.gap(PIECES.top);
    for (const [i, piece] of pieces.entries()) {
      const x = PIECES.left + PIECES.x * (i % PIECES.row);
      const y = stack.top + PIECES.y * Math.floor(i / PIECES.row);
      stack.textAt(piece, x, y, { color: UI_GRAY, fontSize: PIECES.size });
    }
    stack.gap(PIECES.y * Math.ceil(pieces.length / PIECES.row));
    stack.text(getTaoZAttStr(item), { color: UI_LIGHT });
  }
  stack.gap(5);
  if (isBranded) offerSix(tip);
}

function offerSix({ stack, item, compose }: Tip): void {
  const row = composeRow(compose.made);
  if (row) fillCompose(stack.panel(), row, item.configId, compose, [ItemConst.DIAMOND, row.consumeDiamond]);
}

function four({ stack, item, row, compose }: Tip): void {
  if (!isEquipment(row) || !isOneOf(row, ItemConst.SUBTYPE_1_15)) return;
  stack.text(getYaoShuang4AttStr(item));
  stack.gap(5);
  const made = composeRow(compose.made);
  const cost = made && materialOf(made);
  if (made && cost) fillCompose(stack.gap(10).panel(), made, item.configId, compose, cost);
}

function accessories({ stack, area, item, row }: Tip): void {
  if (!isEquipment(row) || !isOneOf(row, ItemConst.SUBTYPE_1_7) || !within(row.inventorytype, 22, 25)) return;
  stack.text(EquipTexts.ins().getTaoAttStr1(item, true), { color: UI_GRAY });
  stack.gap(5).list(area.m_listPSTao, EquipTexts.ins().getTaoAttStr1(item));
}

function rings({ stack, area, item, row }: Tip): void {
  const isRing = isOneOf(row, ItemConst.SUBTYPE_1_12, ItemConst.SUBTYPE_1_13);
  if (!isEquipment(row) || !isRing || !within(row.inventorytype, 74, 79)) return;
  stack.title(EquipTexts.ins().getTeJieTile(item));
  stack.gap(TITLE_GAP).text(EquipTexts.ins().getTaoAttStr2(item, true), { color: UI_GRAY });
  stack.gap(10).list(area.m_listTJTao, EquipTexts.ins().getTaoAttStr2(item), MOST_SPECIAL);
}

const isDescribed = ({ description: text }: ItemCfgRow) => Boolean(text) && text !== NONE;

function description({ stack, row }: Tip): void {
  if (!isDescribed(row)) return;
  const text = HtmlText.withBreaks(row.description);
  if (isEquipment(row) && isOneOf(row, ItemConst.SUBTYPE_1_13)) {
    stack.gap(15).text(`${heading('特殊效果')}<br>${text}`);
    return;
  }
  if (isEquipment(row) && isOneOf(row, ItemConst.SUBTYPE_1_12)) {
    stack.text(`<br><br>${heading('特殊效果')}<br>${text}`);
    return;
  }
  if (isEquipment(row) || row.type > ItemConst.BIG_TYPE_2) stack.title('道具描述');
  stack.gap(10).text(text);
  stack.gap(10);
}

/** Where the piece came from and whom it belonged to first. */
function source({ stack, item, row }: Tip): void {
  const isSet = isOneOf(
    row,
    ItemConst.SUBTYPE_1_8,
    ItemConst.SUBTYPE_1_12,
    ItemConst.SUBTYPE_1_13,
    ItemConst.SUBTYPE_1_15,
  );
  if (!isEquipment(row) || isSet) return;
  const text = sourceText(item, row);
  if (!text) {
    // The description has left room for it.
    if (isDescribed(row) || isOneOf(row, ItemConst.SUBTYPE_1_7)) stack.gap(-10);
    return;
  }
  stack.gap(5).line();
  stack.gap(10).text(text);
}

function sourceText(item: SItem, { equipDes }: ItemCfgRow): string {
  const line = (label: string, name: string) =>
    `<br>${HtmlText.createColor(label, '#DDCCAA')}${HtmlText.createColor(escapeMarkup(name), UI_GREEN)}`;
  const special = specialSource(item.dropSourType);
  // Records that don't come from the server tell nothing.
  if (!special && item.killerName === undefined) return '';
  let text = equipDes && equipDes !== NONE ? HtmlText.createColor(equipDes, UI_GREEN) : '';
  const { dropMonsterName: monster, killerName: owner } = item;
  if (special) text += line('来源：', special);
  else {
    if (item.dropMapId === 0) text += line('来源：', 'NPC制造');
    if (monster && monster !== NOBODY) text += line('来源：', monster);
  }
  if (owner && owner !== NOBODY) text += line('归属：', owner);
  return text.replace(/^<br>/, '');
}

function lastRow({ stack }: Tip): void {
  stack.gap(LAST_ROW);
}

/** The sections of a tip from top to bottom; each knows whether it has something to say. */
export const sections: readonly ((tip: Tip) => void)[] = [
  base,
  melted,
  quench,
  special,
  strengthening,
  superior,
  fused,
  mount,
  suit,
  four,
  accessories,
  rings,
  description,
  source,
  lastRow,
];

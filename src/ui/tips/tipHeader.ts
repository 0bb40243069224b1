import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { EquipTexts } from '../../model/item/EquipTexts';
import { isGodSlot } from '../../model/item/strength';

/** Styles of a tip's head. */
const Style = { plain: 0, staged: 1, branded: 2, ring: 3 } as const;

interface TipHead {
  /** What it is, or where it is worn; none leaves the line empty. */
  type: string;
  style: number;
  /** Name of a special set, which stands in place of what the piece asks for. */
  family?: string;
}

const MOUNT_PARTS: Record<number, string> = {
  18: '坐骑缰绳',
  19: '坐骑鞍具',
  20: '坐骑镫具',
  21: '坐骑蹄铁',
};
const MEDAL = 11;

/** Sets whose slots are named in a row of `CommonParams`, from their first inventory type on. */
const SETS: Record<number, { row: number; first: number; style: number; family: string }> = {
  [ItemConst.SUBTYPE_1_8]: { row: 53, first: 28, style: Style.branded, family: '曜霜装备' },
  [ItemConst.SUBTYPE_1_15]: { row: 112, first: 34, style: Style.branded, family: '曜霜四象装备' },
  [ItemConst.SUBTYPE_1_12]: { row: 97, first: 68, style: Style.ring, family: '特戒' },
  [ItemConst.SUBTYPE_1_13]: { row: 64, first: 74, style: Style.ring, family: '灵珠' },
};
/** Equipment of later pages has slots of its own there, from this inventory type on. */
const PAGES: Record<number, number> = {
  [ItemConst.SUBTYPE_1_9]: 38,
  [ItemConst.SUBTYPE_1_10]: 48,
  [ItemConst.SUBTYPE_1_11]: 58,
};

const place = (name: unknown) => (name ? `部位：${name}` : '');

/** What the head of a tip says of an item. */
export function tipHead(row: ItemCfgRow, advance: number): TipHead {
  const { equipNameAry } = EquipTexts.ins();
  const { type, subtype, inventorytype: slot } = row;
  if (type === ItemConst.BIG_TYPE_2 && subtype === ItemConst.SUBTYPE_1_5)
    return { type: place(equipNameAry[slot]), style: Style.plain };
  if (type !== ItemConst.BIG_TYPE_1) {
    const isMaterial = type === ItemConst.BIG_TYPE_2 && subtype !== ItemConst.SUBTYPE_2_6;
    return { type: isMaterial ? '类型：材料' : '类型：消耗品', style: Style.plain };
  }
  const set = SETS[subtype];
  if (set) {
    const name = ConfigData.ins().CommonParams[set.row]?.Params2?.[slot - set.first];
    return { type: place(name), style: set.style, family: set.family };
  }
  const firstOfPage = PAGES[subtype];
  if (slot >= firstOfPage) return { type: place(equipNameAry[slot - firstOfPage + 1]), style: Style.plain };
  return { type: place(slotName(row)), style: advance >= 1 ? Style.staged : Style.plain };
}

function slotName({ subtype, inventorytype: slot }: ItemCfgRow): string | undefined {
  if (subtype === 5) return '坐骑';
  if (subtype === 6) return MOUNT_PARTS[slot];
  if (isGodSlot(slot)) return '神器';
  if (slot === MEDAL) return '勋章';
  return subtype === ItemConst.SUBTYPE_1_7
    ? EquipTexts.ins().getSuitName(slot)
    : EquipTexts.ins().equipNameAry[slot];
}

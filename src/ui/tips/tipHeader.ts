import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { EquipTexts } from '../../model/item/EquipTexts';
import { isGodSlot } from '../../model/item/strength';
import { EquipmentKind } from '../equipmentKinds';

/** The looks of a tip's head, as pages of the layout. */
const Style = { plain: 0, staged: 1, branded: 2, ring: 3 } as const;

interface TipHead {
  /** The line that says what kind of item it is, or where a piece is worn; may be empty. */
  type: string;
  style: number;
  /**
   * For branded pieces and special rings: the name of their set. It is shown in place of the level that the player
   * needs.
   */
  family?: string;
}

/** Names of the slots for a mount's equipment. */
const MOUNT_PARTS: Record<number, string> = {
  18: '坐骑缰绳',
  19: '坐骑鞍具',
  20: '坐骑镫具',
  21: '坐骑蹄铁',
};
const MEDAL_SLOT = 11;

interface SpecialSet {
  /** The row of the table `CommonParams` that has the names of the set's slots. */
  namesRow: number;
  /** The slot to which the first name belongs. */
  firstSlot: number;
  style: number;
  family: string;
}

/** The sets whose slots have names of their own. */
const SPECIAL_SETS: Record<number, SpecialSet> = {
  [EquipmentKind.branded]: { namesRow: 53, firstSlot: 28, style: Style.branded, family: '曜霜装备' },
  [EquipmentKind.brandedFour]: { namesRow: 112, firstSlot: 34, style: Style.branded, family: '曜霜四象装备' },
  [EquipmentKind.ring]: { namesRow: 97, firstSlot: 68, style: Style.ring, family: '特戒' },
  [EquipmentKind.pearl]: { namesRow: 64, firstSlot: 74, style: Style.ring, family: '灵珠' },
};

/**
 * Equipment for reincarnated players is worn on further pages, which repeat the ordinary slots. These are the numbers of
 * the first slot on each page.
 */
const FIRST_SLOTS: Record<number, number> = {
  [ItemConst.SUBTYPE_1_9]: 38,
  [ItemConst.SUBTYPE_1_10]: 48,
  [ItemConst.SUBTYPE_1_11]: 58,
};

const slotLine = (name: unknown) => (name ? `部位：${name}` : '');

/** Returns what the head of a tip says about an item. `stage` is the stage of the piece; 0 for none. */
export function tipHead(row: ItemCfgRow, stage: number): TipHead {
  if (row.type !== ItemConst.BIG_TYPE_1) return { type: kindLine(row), style: Style.plain };
  const { subtype, inventorytype: slot } = row;
  const set = SPECIAL_SETS[subtype];
  if (set) {
    const name = ConfigData.ins().CommonParams[set.namesRow]?.Params2?.[slot - set.firstSlot];
    return { type: slotLine(name), style: set.style, family: set.family };
  }
  const firstSlot = FIRST_SLOTS[subtype];
  if (slot >= firstSlot) {
    const name = EquipTexts.ins().equipNameAry[slot - firstSlot + 1];
    return { type: slotLine(name), style: Style.plain };
  }
  return { type: slotLine(slotName(row)), style: stage >= 1 ? Style.staged : Style.plain };
}

/**
 * Returns the kind of an item that isn't equipment. For parts that can be fused, returns the slot to which they belong.
 */
function kindLine({ type, subtype, inventorytype: slot }: ItemCfgRow): string {
  if (type !== ItemConst.BIG_TYPE_2) return '类型：消耗品';
  if (subtype === ItemConst.SUBTYPE_1_5) return slotLine(EquipTexts.ins().equipNameAry[slot]);
  return subtype === ItemConst.SUBTYPE_2_6 ? '类型：消耗品' : '类型：材料';
}

function slotName({ subtype, inventorytype: slot }: ItemCfgRow): string | undefined {
  if (subtype === EquipmentKind.mount) return '坐骑';
  if (subtype === EquipmentKind.mountPart) return MOUNT_PARTS[slot];
  if (isGodSlot(slot)) return '神器';
  if (slot === MEDAL_SLOT) return '勋章';
  if (subtype === EquipmentKind.accessory) return EquipTexts.ins().getSuitName(slot);
  return EquipTexts.ins().equipNameAry[slot];
}

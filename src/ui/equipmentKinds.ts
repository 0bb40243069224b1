import { ItemConst } from '../core/constants/ItemConst';

/** Kinds of equipment, by the column `subtype` of the item table. */
export const EquipmentKind = {
  mount: 5,
  /** Equipment that a mount wears. */
  mountPart: 6,
  accessory: ItemConst.SUBTYPE_1_7,
  branded: ItemConst.SUBTYPE_1_8,
  ring: ItemConst.SUBTYPE_1_12,
  /** A pearl for a special ring. */
  pearl: ItemConst.SUBTYPE_1_13,
  /** A branded piece of the second set, which has four pieces. */
  brandedFour: ItemConst.SUBTYPE_1_15,
} as const;

type SlotRange = readonly [first: number, last: number];

/** Groups of equipment slots, by the slot numbers in the column `inventorytype` of the item table. */
export const EquipmentSlots = {
  /** Accessories that can be quenched. */
  accessories: [22, 27],
  /** The accessories that form a suit. */
  accessorySuit: [22, 25],
  branded: [28, 37],
  /** Special rings and their pearls. */
  rings: [68, 79],
  /** The special rings and pearls that form a suit. */
  ringSuit: [74, 79],
} as const satisfies Record<string, SlotRange>;

export const isInRange = (slot: number, [first, last]: SlotRange): boolean => slot >= first && slot <= last;

/** Whether the piece belongs to a suit of ordinary equipment. */
export const isSuitPiece = ({ flags }: { flags: number }): boolean => flags >= 2;

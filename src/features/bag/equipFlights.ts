import type { ItemCfgRow } from '../../core/ResUrl';
import { LayerManager } from '../../core/windows/LayerManager';
import { Clock, Tween } from '../../engine';
import { UI_ItemBigSkin } from '../../gen/Common1';
import { itemOf } from '../../model/item/SItem';
import type { ItemBigGrid } from '../../ui/cells/ItemBigGrid';
import { wornFrom } from '../../ui/menus/wornFrom';

interface Spot {
  x: number;
  y: number;
}

const FLY_MS = 600;
const TO_SLOT_MS = 500;
/** Frames of the special sets, by subtype. */
const FRAMES: Record<number, string> = {
  8: 'ui://Common1/item_rimebg',
  12: 'ui://Common1/item_tejie',
  13: 'ui://Common1/item_linzhu',
  15: 'ui://Common1/item_007',
};

/** Slots whose new piece is still on its way, and when each is shown at the latest. */
const coming = new Map<number, number>();
const LONGEST_MS = 3000;

/** Cells that wait for their window to say where they fly, by kind of item. */
const waiting = new Map<number, ItemBigGrid>();

function makeCell(configId: number): ItemBigGrid | null {
  const cell = UI_ItemBigSkin.createInstance() as ItemBigGrid | null;
  if (!cell) return null;
  cell.touchable = false;
  cell.setData(itemOf(configId), 0, 0);
  return cell;
}

function fly(cell: ItemBigGrid, to: Spot, duration: number, scale: Spot, onEnd: () => void): void {
  const end = { x: to.x, y: to.y, scaleX: scale.x, scaleY: scale.y };
  Tween.to(cell, end, duration, {
    wholePixels: true,
    onEnd() {
      cell.dispose();
      onEnd();
    },
  });
}

/** Item cells that fly over everything else: a new piece to its slot, melted ones into their soul. */
export const equipFlights = {
  /** A piece will fly to a slot, which mustn't show it before. */
  expect(slot: number): void {
    coming.set(slot, Clock.now + LONGEST_MS);
  },

  isComing: (slot: number): boolean => Clock.now < (coming.get(slot) ?? 0),

  /** It has landed; without a slot, none will come. */
  land(slot?: number): void {
    if (slot === undefined) coming.clear();
    else coming.delete(slot);
  },

  /** Makes the cell of a piece that was just put on; it starts where the player clicked. */
  createEquipIcon(row: ItemCfgRow | undefined): void {
    if (!row) return;
    equipFlights.expect(row.inventorytype);
    const cell = makeCell(row.entry);
    if (!cell) return;
    const frame = FRAMES[row.subtype];
    if (frame) cell.setBg(frame);
    const { place: from } = wornFrom;
    if (from) {
      cell.setXY(from.x, from.y);
      LayerManager.LAYER_NOTIFY.addChild(cell);
    }
    waiting.get(row.entry)?.dispose();
    waiting.set(row.entry, cell);
  },

  /** Sends the piece to its slot. */
  setEffEndPos(to: Spot | null, configId: number, duration = TO_SLOT_MS): void {
    const cell = to && waiting.get(configId);
    if (!cell) return;
    waiting.delete(configId);
    const slot = itemOf(configId).partIndex;
    fly(cell, to, duration, { x: 1, y: 1 }, () => equipFlights.land(slot));
  },

  /** An item's cell flies from one point of the stage to another. */
  playItemEff(configId: number, x: number, y: number, to: Spot | null, scaleX = 1, scaleY = 1): void {
    const cell = to && makeCell(configId);
    if (!cell) return;
    cell.setXY(x, y);
    LayerManager.LAYER_NOTIFY.addChild(cell);
    fly(cell, to, FLY_MS, { x: scaleX, y: scaleY }, () => {});
  },
};

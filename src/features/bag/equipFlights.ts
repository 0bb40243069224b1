import type { ItemCfgRow } from '../../core/ResUrl';
import { LayerManager } from '../../core/windows/LayerManager';
import { Clock, Tween } from '../../engine';
import { UI_ItemBigSkin } from '../../gen/Common1';
import { itemOf } from '../../model/item/SItem';
import type { ItemBigGrid } from '../../ui/cells/ItemBigGrid';
import { wornFrom } from '../../ui/menus/wornFrom';

interface Point {
  x: number;
  y: number;
}

/** How long an icon flies into a soul. */
const TO_SOUL_MS = 600;
/** How long an icon flies to its slot, unless the window sets another time. */
const TO_SLOT_MS = 500;
/** After this time a slot shows its new piece, even if no icon has arrived. */
const LONGEST_MS = 3000;
/** Frames around the icons of special equipment, by subtype. */
const FRAMES: Record<number, string> = {
  8: 'ui://Common1/item_rimebg',
  12: 'ui://Common1/item_tejie',
  13: 'ui://Common1/item_linzhu',
  15: 'ui://Common1/item_007',
};

/** The slots to which an icon is flying, each with the time at which it shows its piece at the latest. */
const expected = new Map<number, number>();

/** The icons that can't fly yet, by item id: the window that shows their slot is still opening. */
const waiting = new Map<number, ItemBigGrid>();

function makeIcon(configId: number): ItemBigGrid | null {
  const icon = UI_ItemBigSkin.createInstance();
  if (!icon) return null;
  icon.touchable = false;
  icon.setData(itemOf(configId), 0, 0);
  return icon;
}

interface Flight {
  to: Point;
  duration: number;
  /** Size of the icon at the end, as a factor. */
  scale: Point;
  onEnd?: () => void;
}

/** Moves an icon to its goal, where it disappears. */
function fly(icon: ItemBigGrid, { to, duration, scale, onEnd }: Flight): void {
  const end = { x: to.x, y: to.y, scaleX: scale.x, scaleY: scale.y };
  Tween.to(icon, end, duration, {
    wholePixels: true,
    onEnd() {
      icon.dispose();
      onEnd?.();
    },
  });
}

/**
 * Icons of equipment that fly above all windows: a piece that the player has put on flies to its slot, and fused pieces
 * fly into their soul.
 */
export const equipFlights = {
  /** Announces an icon that will fly to a slot. Until it arrives, the slot doesn't show the new piece. */
  expect(slot: number): void {
    expected.set(slot, Clock.now + LONGEST_MS);
  },

  /** Whether a slot still waits for an icon. */
  isComing: (slot: number): boolean => Clock.now < (expected.get(slot) ?? 0),

  /** Ends the wait for the icon of a slot, because it has arrived. Without a slot, no icon is expected any more. */
  land(slot?: number): void {
    if (slot === undefined) expected.clear();
    else expected.delete(slot);
  },

  /** Creates the icon of a piece that the player has put on, where he has clicked. `setEffEndPos` lets it fly. */
  createEquipIcon(row: ItemCfgRow | undefined): void {
    if (!row) return;
    equipFlights.expect(row.inventorytype);
    const icon = makeIcon(row.entry);
    if (!icon) return;
    const frame = FRAMES[row.subtype];
    if (frame) icon.setBg(frame);
    const { place } = wornFrom;
    if (place) {
      icon.setXY(place.x, place.y);
      LayerManager.LAYER_NOTIFY.addChild(icon);
    }
    waiting.get(row.entry)?.dispose();
    waiting.set(row.entry, icon);
  },

  /** Lets the icon of a piece fly to its slot, which is at this point of the stage. */
  setEffEndPos(to: Point | null, configId: number, duration = TO_SLOT_MS): void {
    const icon = to && waiting.get(configId);
    if (!icon) return;
    waiting.delete(configId);
    const slot = itemOf(configId).partIndex;
    fly(icon, { to, duration, scale: { x: 1, y: 1 }, onEnd: () => equipFlights.land(slot) });
  },

  /** Lets the icon of an item fly from one point of the stage to another. */
  playItemEff(configId: number, x: number, y: number, to: Point | null, scaleX = 1, scaleY = 1): void {
    const icon = to && makeIcon(configId);
    if (!icon) return;
    icon.setXY(x, y);
    LayerManager.LAYER_NOTIFY.addChild(icon);
    fly(icon, { to, duration: TO_SOUL_MS, scale: { x: scaleX, y: scaleY } });
  },
};

import { notices } from '../../../core/notices';
import { fusingFee } from '../../../model/equipment/fusingFee';
import { BagModel } from '../../../model/item/BagModel';
import type { Cost } from '../../../model/item/cost';
import { itemOf, SItem } from '../../../model/item/SItem';
import type { TextField } from '../../../toolkit';
import { showNeed } from '../../../ui/costs';

/** Delay in milliseconds before a page updates after a change of the bag. Changed items arrive one after the other. */
export const REFRESH_MS = 100;
/** Colours of a price: enough, and too little. */
const COST_COLORS = ['#22bb11', '#FF0000'] as const;

/** Sorts worn pieces before those in the pack. */
export const byPlace = (a: SItem, b: SItem): number => a.containerId - b.containerId;
/** Sorts pieces by their slot. */
export const bySlot = (a: SItem, b: SItem): number => (a.partIndex ?? 0) - (b.partIndex ?? 0);

/** A copy of a piece with other data, to show what a fusion or a split would make of it. */
export function previewOf(piece: SItem, changes: Partial<SItem>): SItem {
  const preview = new SItem();
  preview.copy(piece);
  return Object.assign(preview, { containerId: BagModel.ID_OTHER }, changes);
}

/** Writes the gold that fusing into a piece or splitting its fusion costs. */
export const showFee = (text: TextField, piece: SItem): void =>
  showNeed(text, fusingFee(piece), { colors: COST_COLORS, needOnly: true });

/**
 * Tells the player that a request has succeeded, and what it has cost. The server's answers don't say that, so the
 * notice comes when the fusion of the piece has changed.
 */
export class Receipt {
  /** The piece that will change, its fusion before the request, and the notice. */
  private awaited: { id: number; state: string; text: string } | null = null;

  /** Prepares the notice. It begins with `done` and lists the costs, except those of 0. */
  expect(piece: SItem, done: string, costs: readonly Cost[]): void {
    const priceText = costs
      .filter(([, count]) => count > 0)
      .map(([itemId, count]) => `${itemOf(itemId).name}×${count}`)
      .join('、');
    const text = priceText ? `${done}，消耗${priceText}` : done;
    this.awaited = { id: piece.id, state: stateOf(piece), text };
  }

  /** Shows the notice if the piece has changed. */
  check(): void {
    const { id = 0, state, text = '' } = this.awaited ?? {};
    const bag = BagModel.ins();
    const piece = bag.getItemInfoById(id, BagModel.ID_EQUIP) ?? bag.getItemInfoById(id);
    if (!piece || stateOf(piece) === state) return;
    this.awaited = null;
    notices.tip(text);
  }

  /** Cancels the notice, because the player has left the page. */
  forget(): void {
    this.awaited = null;
  }
}

/** A text that changes when a piece is fused, split or recast. */
const stateOf = ({ mergeData, recastMergeData }: SItem) => `${mergeData}|${recastMergeData}`;

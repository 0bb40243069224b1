import { notices } from '../../../core/notices';
import { fusingFee } from '../../../model/equipment/fusingFee';
import { BagModel } from '../../../model/item/BagModel';
import type { Cost } from '../../../model/item/cost';
import { itemOf, SItem } from '../../../model/item/SItem';
import type { TextField } from '../../../toolkit';
import { showNeed } from '../../../ui/costs';

/** Items of one change come one after the other. */
export const REFRESH_MS = 100;
const COST_COLORS = ['#22bb11', '#FF0000'] as const;

/** Worn pieces come before those in the pack. */
export const byPlace = (a: SItem, b: SItem): number => a.containerId - b.containerId;
export const bySlot = (a: SItem, b: SItem): number => (a.partIndex ?? 0) - (b.partIndex ?? 0);

/** A piece as it will be; it lies in no container. */
export function previewOf(piece: SItem, changes: Partial<SItem>): SItem {
  const preview = new SItem();
  preview.copy(piece);
  return Object.assign(preview, { containerId: BagModel.ID_OTHER }, changes);
}

export const showFee = (text: TextField, piece: SItem): void =>
  showNeed(text, fusingFee(piece), { colors: COST_COLORS, needOnly: true });

/** Says what a request took, once the record of its piece shows that it was done. */
export class Receipt {
  private awaited: { id: number; state: string; text: string } | null = null;

  /** Several costs may belong to it; those of nothing aren't named. */
  expect(piece: SItem, done: string, costs: readonly Cost[]): void {
    const taken = costs
      .filter(([, count]) => count > 0)
      .map(([itemId, count]) => `${itemOf(itemId).name}×${count}`)
      .join('、');
    const text = taken ? `${done}，消耗${taken}` : done;
    this.awaited = { id: piece.id, state: stateOf(piece), text };
  }

  check(): void {
    const { id = 0, state, text = '' } = this.awaited ?? {};
    const bag = BagModel.ins();
    const piece = bag.getItemInfoById(id, BagModel.ID_EQUIP) ?? bag.getItemInfoById(id);
    if (!piece || stateOf(piece) === state) return;
    this.awaited = null;
    notices.tip(text);
  }

  forget(): void {
    this.awaited = null;
  }
}

const stateOf = ({ mergeData, recastMergeData }: SItem) => `${mergeData}|${recastMergeData}`;

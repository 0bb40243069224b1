import { UI_BagEquipsPnl } from '../../gen/Bag';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import type { ItemBigGrid } from '../../ui/cells/ItemBigGrid';
import { WornClicks } from '../../ui/cells/WornClicks';
import { showTypicalPiece } from '../../ui/showTypicalPiece';
import { equipFlights } from './equipFlights';

/** Decorations always stand in their own slots; the other cells show a page of equipment. */
const [FIRST_DECORATION, LAST_DECORATION] = [22, 27];
const PAGE_CELLS = 12;

/** What the player wears, slot by slot. */
export class BagEquipsPnl extends UI_BagEquipsPnl {
  private readonly clicks = new WornClicks();

  initEvents(): void {
    for (const cell of this.cells) {
      cell.isShowClickTips = false;
      cell.onClick(this, () => this.onItemClick(cell));
    }
    for (let slot = FIRST_DECORATION; slot <= LAST_DECORATION; slot++) {
      const cell = this.cellOf(slot);
      if (cell) cell.invenSolt = slot;
    }
  }

  initEquip(): void {
    this.updateDecoration();
  }

  updateDecoration(): void {
    for (let slot = FIRST_DECORATION; slot <= LAST_DECORATION; slot++) {
      this.updateOwnEquip(slot);
    }
  }

  /** Shows what the player wears on a slot, unless its icon is still on the way there. */
  updateOwnEquip(slot: number): void {
    if (equipFlights.isComing(slot)) return;
    this.updateOneEquip(BagModel.ins().getItemInfoByIndex(BagModel.ID_EQUIP, slot), slot);
  }

  /** Shows a page: pieces by their position on it, from 1. */
  updateAllEquip(pieces: readonly (SItem | undefined)[]): void {
    for (let position = 1; position <= PAGE_CELLS; position++) {
      const cell = this.cellOf(position);
      // An empty cell shows what belongs there.
      cell?.setData(pieces[position] ?? null, cell.invenSolt || position, BagModel.ID_EQUIP);
    }
  }

  updateOneEquip(piece: SItem | null | undefined, slot: number): void {
    this.cellOf(slot)?.setData(piece ?? null, slot, BagModel.ID_EQUIP);
  }

  /** Says which slots the page's cells stand for. */
  upInven(first: number, last: number): void {
    for (let position = 1; position <= last - first + 1; position++) {
      const cell = this.cellOf(position);
      if (cell) cell.invenSolt = first + position - 1;
    }
  }

  cellOf(number: number): ItemBigGrid | null {
    return this.getChild(`item${number}`) as ItemBigGrid | null;
  }

  private get cells(): ItemBigGrid[] {
    return this.children as unknown as ItemBigGrid[];
  }

  private onItemClick(cell: ItemBigGrid): void {
    const piece = cell.getItemData();
    if (!piece) {
      showTypicalPiece(cell.invenSolt);
      return;
    }
    this.clicks.click(piece);
  }
}

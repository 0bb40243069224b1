import { UI_BagEquipsPnl } from '../../gen/Bag';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import type { ItemBigGrid } from '../../ui/cells/ItemBigGrid';
import { WornClicks } from '../../ui/cells/WornClicks';
import { showTypicalPiece } from '../../ui/showTypicalPiece';
import { equipFlights } from './equipFlights';

/** The slots of the decorations. Each has a cell of its own; the other cells show the chosen page of equipment. */
const DECORATIONS = { first: 22, last: 27 };
/** Number of cells for a page of equipment. */
const PAGE_CELLS = 12;

/** The cells around a player's figure that show what he wears. */
export class BagEquipsPnl extends UI_BagEquipsPnl {
  private readonly clicks = new WornClicks();

  initEvents(): void {
    for (const cell of this.cells) {
      cell.isShowClickTips = false;
      cell.onClick(this, () => this.onItemClick(cell));
    }
    for (let slot = DECORATIONS.first; slot <= DECORATIONS.last; slot++) {
      const cell = this.cellOf(slot);
      if (cell) cell.invenSolt = slot;
    }
  }

  initEquip(): void {
    this.updateDecoration();
  }

  updateDecoration(): void {
    for (let slot = DECORATIONS.first; slot <= DECORATIONS.last; slot++) this.updateOwnEquip(slot);
  }

  /** Shows what the own player wears in a slot. While an icon flies to the slot, nothing changes. */
  updateOwnEquip(slot: number): void {
    if (equipFlights.isComing(slot)) return;
    this.updateOneEquip(BagModel.ins().getItemInfoByIndex(BagModel.ID_EQUIP, slot), slot);
  }

  /** Shows a page of equipment. The first cell shows the piece with index 1. */
  updateAllEquip(pieces: readonly (SItem | undefined)[]): void {
    for (let position = 1; position <= PAGE_CELLS; position++) {
      const cell = this.cellOf(position);
      // An empty cell needs its slot, too: it shows a picture of the piece that belongs there.
      cell?.setData(pieces[position] ?? null, cell.invenSolt || position, BagModel.ID_EQUIP);
    }
  }

  updateOneEquip(piece: SItem | null | undefined, slot: number): void {
    this.cellOf(slot)?.setData(piece ?? null, slot, BagModel.ID_EQUIP);
  }

  /** Sets the slots that the cells stand for: those of a page, from `first` to `last`. */
  upInven(first: number, last: number): void {
    for (let position = 1; position <= last - first + 1; position++) {
      const cell = this.cellOf(position);
      if (cell) cell.invenSolt = first + position - 1;
    }
  }

  /** The cell with this number: the position on the page, or the slot of a decoration. */
  cellOf(number: number): ItemBigGrid | null {
    return this.getChild(`item${number}`) as ItemBigGrid | null;
  }

  private get cells(): ItemBigGrid[] {
    return this.children as unknown as ItemBigGrid[];
  }

  private onItemClick(cell: ItemBigGrid): void {
    const piece = cell.getItemData();
    if (piece) this.clicks.click(piece);
    else showTypicalPiece(cell.invenSolt);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_BagEquipsPnl.URL]: BagEquipsPnl;
  }
}

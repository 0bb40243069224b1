import type { Scope } from '../../../core/Scope';
import type { UI_Button9 } from '../../../gen/Furnace';
import { BagModel } from '../../../model/item/BagModel';
import { EquipTexts } from '../../../model/item/EquipTexts';
import type { SItem } from '../../../model/item/SItem';
import type { ComboBox, ItemClick, List, UiObject } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';

const ALL = '0';

interface PieceListRules {
  /** The player, or the list in his place, has chosen another piece; none when nothing is listed. */
  choose(piece: SItem | undefined): void;
  /** There is a newer record of the chosen piece. */
  renew(piece: SItem): void;
  isRed?(piece: SItem): boolean;
  /** Another filter ends the choice, though the piece may still be listed. */
  readonly choosesByFilter?: boolean;
}

/**
 * The pieces that a page of the furnace works on, all or those of one slot. The choice stays as long as the
 * piece is listed; without one the first is taken as if it were clicked.
 */
export class PieceList {
  private pieces: readonly SItem[] = [];
  private shown: readonly SItem[] = [];
  private chosenId = 0;

  constructor(
    private readonly list: List,
    private readonly filter: UiObject,
    private readonly rules: PieceListRules,
  ) {
    const [, ...slots] = EquipTexts.ins().equipNameAry;
    this.box.values = [ALL, ...slots.map((_name, i) => `${i + 1}`)];
    this.box.items = ['全部', ...slots];
    list.itemRenderer = (i, row) => this.showRow(this.shown[i], row as UI_Button9);
  }

  /** From now on the player may choose. */
  open(scope: Scope): void {
    this.chosenId = 0;
    this.box.selectedIndex = 0;
    scope.listen<ItemClick>(this.list, 'clickItem', ({ index }) => this.take(this.shown[index]));
    scope.listen(this.filter, 'change', () => {
      if (this.rules.choosesByFilter) this.drop();
      this.updateList();
    });
    scope.onRelease(() => this.show([]));
  }

  /** Lists these pieces, in this order. */
  fill(pieces: readonly SItem[]): void {
    this.pieces = pieces;
    this.updateList();
  }

  /** Forgets the choice; a click brings it back. */
  drop(): void {
    this.chosenId = 0;
    this.list.selectedIndex = -1;
  }

  refresh(): void {
    this.list.refresh();
  }

  private get box(): ComboBox {
    return this.filter as ComboBox;
  }

  private updateList(): void {
    const slot = this.box.value;
    this.show(slot === ALL ? this.pieces : this.pieces.filter(({ partIndex }) => `${partIndex}` === slot));
    const index = this.shown.findIndex(({ id }) => id === this.chosenId);
    if (index >= 0) {
      this.list.selectedIndex = index;
      this.rules.renew(this.shown[index]);
      return;
    }
    this.list.selectedIndex = this.shown.length > 0 ? 0 : -1;
    this.list.scrollToTop();
    this.take(this.shown[0]);
  }

  private show(pieces: readonly SItem[]): void {
    this.shown = pieces;
    this.list.numItems = pieces.length;
  }

  private take(piece: SItem | undefined): void {
    this.chosenId = piece?.id ?? 0;
    this.rules.choose(piece);
  }

  private showRow(piece: SItem, row: UI_Button9): void {
    const grid = row.m_item as ItemGrid;
    grid.isShowClickTips = false;
    grid.setData(piece, piece.index, piece.containerId);
    row.m_name.text = piece.name;
    row.m_name.color = piece.getLocalInfo?.field4 ?? '';
    row.m_stute.selectedIndex = piece.containerId === BagModel.ID_EQUIP ? 0 : 1;
    row.m_isred.selectedIndex = this.rules.isRed?.(piece) ? 1 : 0;
  }
}

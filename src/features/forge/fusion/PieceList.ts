import type { Scope } from '../../../core/Scope';
import type { UI_Button9 } from '../../../gen/Furnace';
import { BagModel } from '../../../model/item/BagModel';
import { EquipTexts } from '../../../model/item/EquipTexts';
import type { SItem } from '../../../model/item/SItem';
import type { ComboBox, List, UiObject } from '../../../toolkit';

/** Value of the filter that lists the pieces of all slots. */
const ALL = '0';

/** How a page reacts to the list of pieces. */
interface PieceListRules {
  /** Another piece was chosen, by the player or by the list itself; `undefined` if the list is empty. */
  choose(piece: SItem | undefined): void;
  /** The list was filled again. `piece` is the new record of the chosen piece. */
  renew(piece: SItem): void;
  /** Whether a piece has a red dot. */
  isRed?(piece: SItem): boolean;
  /** Whether a change of the filter always chooses the first piece again. */
  readonly choosesByFilter?: boolean;
}

/**
 * The list of pieces on a page for fusions, with a filter for their slots. The chosen piece stays chosen as long as it
 * is listed. When it isn't, the list chooses its first piece.
 */
export class PieceList {
  /** All pieces, whether the filter shows them or not. */
  private pieces: readonly SItem[] = [];
  /** The visible pieces. */
  private shown: readonly SItem[] = [];
  /** Id of the chosen piece; 0 for none. */
  private chosenId = 0;

  constructor(
    private readonly list: List<UI_Button9>,
    private readonly filter: UiObject,
    private readonly rules: PieceListRules,
  ) {
    const [, ...slots] = EquipTexts.ins().equipNameAry;
    this.box.values = [ALL, ...slots.map((_name, i) => `${i + 1}`)];
    this.box.items = ['全部', ...slots];
    list.itemRenderer = (i, row) => this.showRow(this.shown[i], row);
  }

  /** Listens to clicks as long as the page is shown. */
  open(scope: Scope): void {
    this.chosenId = 0;
    this.box.selectedIndex = 0;
    scope.listen(this.list, 'clickItem', ({ index }) => this.choose(this.shown[index]));
    scope.listen(this.filter, 'change', () => this.onFilter());
    scope.onRelease(() => this.show([]));
  }

  /** Lists pieces in the given order. */
  fill(pieces: readonly SItem[]): void {
    this.pieces = pieces;
    this.updateList();
  }

  /** Cancels the choice, until the player clicks a piece or the list is filled again. */
  drop(): void {
    this.chosenId = 0;
    this.list.selectedIndex = -1;
  }

  refresh(): void {
    this.list.refresh();
  }

  private onFilter(): void {
    if (this.rules.choosesByFilter) this.drop();
    this.updateList();
  }

  private get box(): ComboBox {
    return this.filter as ComboBox;
  }

  /** Shows the pieces that match the filter. If the chosen piece isn't among them, the first one is chosen. */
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
    this.choose(this.shown[0]);
  }

  private show(pieces: readonly SItem[]): void {
    this.shown = pieces;
    this.list.numItems = pieces.length;
  }

  private choose(piece: SItem | undefined): void {
    this.chosenId = piece?.id ?? 0;
    this.rules.choose(piece);
  }

  private showRow(piece: SItem, row: UI_Button9): void {
    const grid = row.m_item;
    grid.isShowClickTips = false;
    grid.setData(piece, piece.index, piece.containerId);
    row.m_name.text = piece.name;
    row.m_name.color = piece.getLocalInfo?.field4 ?? '';
    row.m_stute.selectedIndex = piece.containerId === BagModel.ID_EQUIP ? 0 : 1;
    row.m_isred.selectedIndex = this.rules.isRed?.(piece) ? 1 : 0;
  }
}

import { TimerManager } from '../../../core/TimerManager';
import { Stage, Tween } from '../../../engine';
import { UI_EquipListAlert } from '../../../gen/Main';
import { BagModel } from '../../../model/item/BagModel';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';

const SLOT_NAMES = ['武器', '衣服', '头盔', '项链', '手镯', '手镯', '戒指', '戒指', '腰带', '靴子'];
/** The pages of equipment: the kinds of slots that each shows. */
const PAGES = [
  { from: 0, to: 10, first: 1 },
  { from: 38, to: 47, first: 38 },
  { from: 48, to: 57, first: 48 },
  { from: 58, to: 67, first: 58 },
];
const [WIDTH, ABOVE_EDGE] = [658, 280];
const SMALL = 0.1;
const [GROW_MS, LIGHT_MS, SHOWN_MS] = [200, 300, 1500];
const HIGHLIGHT = { effect: 17, x: 67, step: 57, y: 80 };

/** For a moment, all pieces of a page of equipment, with light on the one that was just put on. */
export class EquipListAlert extends UI_EquipListAlert {
  sortIdx = -1;
  starSort = 1;
  private readonly light = new UiEffect(this, { y: HIGHLIGHT.y });

  showEquipAlert(slot: number, isFresh: boolean): void {
    this.sortIdx = slot;
    this.starSort = PAGES.find(({ from, to }) => slot >= from && slot <= to)?.first ?? this.starSort;
    this.m_list.numItems = SLOT_NAMES.length;
    this.setXY(Math.trunc((Stage.width - WIDTH) / 2), Math.trunc(Stage.height - ABOVE_EDGE));
    Tween.kill(this);
    if (isFresh) this.scale.set(SMALL);
    Tween.to(this as { scaleX: number; scaleY: number }, { scaleX: 1, scaleY: 1 }, GROW_MS);
    if (isFresh) TimerManager.once(LIGHT_MS, this, this.highlight);
    else this.highlight();
    TimerManager.once(SHOWN_MS, this, this.close);
  }

  protected override onConstruct(): void {
    this.touchable = false;
    this.setPivot(0.5, 0.5);
    this.m_list.itemRenderer = (i, cell) => this.showPiece(cell as ItemGrid, i);
    this.listen('hidden', this, this.stop);
  }

  private showPiece(cell: ItemGrid, index: number): void {
    const item = BagModel.ins().getItemInfoByIndex(BagModel.ID_EQUIP, this.starSort + index);
    cell.setData(item, item ? index + 1 : 0, item ? BagModel.ID_EQUIP : -1);
    cell.title = item ? '' : SLOT_NAMES[index];
  }

  private highlight(): void {
    this.light.play(HIGHLIGHT.effect, {
      x: HIGHLIGHT.x + HIGHLIGHT.step * (this.sortIdx - this.starSort),
    });
  }

  private close(): void {
    const end = { scaleX: SMALL, scaleY: SMALL };
    Tween.to(this as { scaleX: number; scaleY: number }, end, GROW_MS, { onEnd: () => this.removeSelf() });
  }

  private stop(): void {
    Tween.kill(this);
    TimerManager.clearAll(this);
  }
}

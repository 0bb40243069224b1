import { TimerManager } from '../../../core/TimerManager';
import { Stage, Tween } from '../../../engine';
import { UI_EquipListAlert } from '../../../gen/Main';
import { BagModel } from '../../../model/item/BagModel';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';

/** Names of the ten kinds of equipment, in the order of the cells. */
const SLOT_NAMES = ['武器', '衣服', '头盔', '项链', '手镯', '手镯', '戒指', '戒指', '腰带', '靴子'];
/**
 * The equipment is shown in groups. A group has the slots `from` to `to`, and its first cell shows the slot `first`.
 */
const PAGES = [
  { from: 0, to: 10, first: 1 },
  { from: 38, to: 47, first: 38 },
  { from: 48, to: 57, first: 48 },
  { from: 58, to: 67, first: 58 },
];

const WIDTH = 658;
/** Pixels between the upper edge of this panel and the lower edge of the screen. */
const FROM_BOTTOM = 280;
/** The panel grows from this part of its size, and shrinks to it at the end. */
const SMALL = 0.1;
const GROW_MS = 200;
/** When the panel has just appeared, the animation on the new piece starts after this time, in milliseconds. */
const EFFECT_DELAY_MS = 300;
const SHOWN_MS = 1500;

/** The animation on the new piece: its id, its position on the first cell, and the width of a cell. */
const HIGHLIGHT = { effect: 17, x: 67, y: 80, cellWidth: 57 };

/** A panel that shows the player's equipment for a moment, with an animation on the piece that he has just put on. */
export class EquipListAlert extends UI_EquipListAlert {
  /** The slot of the piece that the player has just put on. */
  sortIdx = -1;
  /** The slot that the first cell shows. */
  starSort = 1;
  private readonly light = new UiEffect(this, { y: HIGHLIGHT.y });

  /**
   * Shows the equipment, with an animation on the piece in `slot`. `isFresh` is true if the panel wasn't visible
   * before.
   */
  showEquipAlert(slot: number, isFresh: boolean): void {
    this.sortIdx = slot;
    this.starSort = PAGES.find(({ from, to }) => slot >= from && slot <= to)?.first ?? this.starSort;
    this.m_list.numItems = SLOT_NAMES.length;
    this.setXY(Math.trunc((Stage.width - WIDTH) / 2), Math.trunc(Stage.height - FROM_BOTTOM));
    Tween.kill(this);
    if (isFresh) this.scale.set(SMALL);
    Tween.to(this as { scaleX: number; scaleY: number }, { scaleX: 1, scaleY: 1 }, GROW_MS);
    if (isFresh) TimerManager.once(EFFECT_DELAY_MS, this, this.highlight);
    else this.highlight();
    TimerManager.once(SHOWN_MS, this, this.close);
  }

  protected override onConstruct(): void {
    this.touchable = false;
    this.setPivot(0.5, 0.5);
    this.m_list.itemRenderer = (i, cell) => this.showPiece(cell, i);
    this.listen('hidden', this, this.stop);
  }

  private showPiece(cell: ItemGrid, index: number): void {
    const item = BagModel.ins().getItemInfoByIndex(BagModel.ID_EQUIP, this.starSort + index);
    if (item) cell.setData(item, index + 1, BagModel.ID_EQUIP);
    else cell.setData(null);
    cell.title = item ? '' : SLOT_NAMES[index];
  }

  /** Plays the animation on the piece that the player has just put on. */
  private highlight(): void {
    const index = this.sortIdx - this.starSort;
    this.light.play(HIGHLIGHT.effect, { x: HIGHLIGHT.x + HIGHLIGHT.cellWidth * index });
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

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_EquipListAlert.URL]: EquipListAlert;
  }
}

import { ConfigData } from '../../../core/ConfigData';
import { BaseView, type BinderClass } from '../../../core/windows/BaseView';
import { ownWorn, type Worn } from '../../../model/equipment/Suit';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { Component } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { equipFlights } from '../../bag/equipFlights';
import { MsgTipManager } from '../../messages/MsgTipManager';

/** Milliseconds in which the icon of a new piece flies to its cell. */
const FLY_MS = 600;
/** Effect on the cell of a new piece. */
export const UPGRADE = 17;

/** The cell of a worn piece. It can play an effect. */
type WornCell = Component & Pick<ItemBigGrid, 'showGridEff'>;

/**
 * A window that shows what the player wears. When he puts on a piece, its icon flies to its cell, and the cell shows
 * the piece only afterwards.
 */
export abstract class SuitWindow<View extends Component> extends BaseView<View> {
  /** Configuration id of a piece that the player has just put on. */
  declare data: { itemId: number } | null;

  constructor(binder: BinderClass<View>) {
    super(binder);
    this.modal = true;
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.fill);
    this.scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, () => this.fill());
  }

  /** If the window opens because the player has put on a piece, the icon of the piece flies to its cell. */
  override onUpdate(): void {
    const configId = this.data?.itemId ?? 0;
    this.data = null;
    const slot = ConfigData.ins().ItemCfg[configId]?.inventorytype ?? 0;
    const cell = this.cellOf(slot);
    if (cell) equipFlights.expect(slot);
    this.fill();
    if (!cell) return;
    MsgTipManager.ins().changeWin();
    equipFlights.setEffEndPos(cell.toStage(0, 0), configId, FLY_MS);
    this.scope.once(FLY_MS, () => this.land(slot));
  }

  override onHide(): void {
    equipFlights.land();
  }

  /** Returns the piece that the player wears in a slot, but not one whose icon is still flying. */
  protected readonly worn: Worn = (slot) => (equipFlights.isComing(slot) ? undefined : ownWorn(slot));

  /** Shows the worn pieces. */
  protected abstract fill(): void;

  /** The cell of a slot; `undefined` if the window has none for it. */
  protected abstract cellOf(slot: number): WornCell | undefined;

  /** Shows a new piece in its cell after its icon has arrived there. */
  private land(slot: number): void {
    equipFlights.land(slot);
    this.fill();
    this.cellOf(slot)?.showGridEff(UPGRADE);
  }
}

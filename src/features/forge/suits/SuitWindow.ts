import { ConfigData } from '../../../core/ConfigData';
import { BaseView, type BinderClass } from '../../../core/windows/BaseView';
import { ownWorn, type Worn } from '../../../model/equipment/Suit';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { Component } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { equipFlights } from '../../bag/equipFlights';
import { MsgTipManager } from '../../messages/MsgTipManager';

const FLY_MS = 600;
/** Marks the cell of a piece that is new there. */
export const UPGRADE = 17;

/** A cell of a worn piece, which marks what is new there. */
type WornCell = Component & Pick<ItemBigGrid, 'showGridEff'>;

/** A window of what the player wears. The icon of a piece that was just put on flies to its cell, which shows it then. */
export abstract class SuitWindow<View extends Component> extends BaseView<View> {
  /** The piece that was just put on. */
  declare data: { itemId: number } | null;
  /** The slot whose piece is still on its way; 0 for none. */
  private coming = 0;

  constructor(binder: BinderClass<View>) {
    super(binder);
    this.modal = true;
    this.center(true);
  }

  override onShown(): void {
    const follow = () => {
      // The window is asked for with the piece in a moment.
      if (!equipFlights.playEquipEffIng) this.fill();
    };
    this.scope.on(MyDetailService.UPDATE_ROLE_EQUIP, follow);
    this.scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, follow);
  }

  override onUpdate(): void {
    const configId = this.data?.itemId ?? 0;
    this.data = null;
    const slot = ConfigData.ins.ItemCfg[configId]?.inventorytype ?? 0;
    const cell = this.cellOf(slot);
    if (cell) this.coming = slot;
    this.fill();
    if (!cell) return;
    MsgTipManager.ins().changeWin();
    equipFlights.setEffEndPos(cell.toStage(0, 0), configId, FLY_MS);
    this.scope.once(FLY_MS, this.land);
  }

  override onHide(): void {
    this.coming = 0;
    equipFlights.playEquipEffIng = false;
  }

  /** What the player wears, without a piece that is still on its way. */
  protected readonly worn: Worn = (slot) => (slot === this.coming ? undefined : ownWorn(slot));

  /** Shows what is worn. */
  protected abstract fill(): void;

  protected abstract cellOf(slot: number): WornCell | undefined;

  private land(): void {
    const { coming } = this;
    this.coming = 0;
    equipFlights.playEquipEffIng = false;
    this.fill();
    this.cellOf(coming)?.showGridEff(UPGRADE);
  }
}

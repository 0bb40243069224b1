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

  constructor(binder: BinderClass<View>) {
    super(binder);
    this.modal = true;
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.fill);
    this.scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, () => this.fill());
  }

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

  /** What the player wears, without a piece that is still on its way. */
  protected readonly worn: Worn = (slot) => (equipFlights.isComing(slot) ? undefined : ownWorn(slot));

  /** Shows what is worn. */
  protected abstract fill(): void;

  protected abstract cellOf(slot: number): WornCell | undefined;

  private land(slot: number): void {
    equipFlights.land(slot);
    this.fill();
    this.cellOf(slot)?.showGridEff(UPGRADE);
  }
}

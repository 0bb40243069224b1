import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { BingJiaBinder, UI_BingJiaView } from '../../../gen/BingJia';
import { FateEquipUtil } from '../../../model/equipment/FateEquipUtil';
import { getMeargeData } from '../../../model/equipment/mergeData';
import { RongHunModel } from '../../../model/equipment/RongHunModel';
import { getAttAry } from '../../../model/item/attributeRows';
import { BagModel } from '../../../model/item/BagModel';
import type { SItem } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { previewOf } from '../fusion/pieces';

/** The `subtype` of ordinary equipment, which can't be fused into a soul. */
const ORDINARY = 0;

/**
 * The window in which the player fuses a fate item (an item that adds attributes to a piece) into the piece that he
 * wears in its slot.
 */
export class BingJiaWin extends BaseView<UI_BingJiaView> {
  /** `data.data` is the fate item, which adds attributes to a piece. */
  declare data: { data?: SItem } | null;

  constructor() {
    super(UI_BingJiaView);
    this.modal = true;
    BingJiaBinder.bindAll();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.m_closeButton);
    this.view.m_btnFuse.onClick(this, this.onFuse);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(MyselfEvent.BINGJIA_FUSE_SUCC, this.onFused);
    this.scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, () => this.scope.inNextFrame(this.showPieces));
    this.fill();
  }

  override onReopened(): void {
    this.fill();
  }

  private get fate(): SItem | undefined {
    return this.data?.data;
  }

  /** The worn piece that gets the power of the fate item. */
  private get worn(): SItem | undefined {
    const slot = this.fate?.partIndex;
    return slot === undefined ? undefined : RongHunModel.ins().getEquipByTypeAndInven(ORDINARY, slot);
  }

  private fill(): void {
    const { view, fate } = this;
    view.m_c1.selectedIndex = RoleModel.ins().info.job - 1;
    const power = fate && getMeargeData(fate.mergeData);
    const rows = power ? getAttAry(power, false, false, '-') : [];
    const cells = [
      [view.m_key1, view.m_value1],
      [view.m_key2, view.m_value2],
      [view.m_key3, view.m_value3],
      [view.m_key4, view.m_value4],
    ];
    for (const [i, [key, value]] of cells.entries()) {
      key.text = rows[i]?.name ?? '';
      value.text = `${rows[i]?.value ?? ''}`;
    }
    view.m_txtDesc.text = fate ? FateEquipUtil.ins().getMingyunTipsById(fate.configId) : '';
    this.showPieces();
  }

  /** Shows the fate item, the worn piece, and the piece after the fusion. */
  private showPieces(): void {
    const { view, fate, worn } = this;
    view.m_icon2.setData(fate);
    view.m_icon3.setData(worn);
    view.m_btnFuse.grayed = !fate || !worn;
    const changes = fate && {
      godId: fate.configId,
      mergeData: fate.mergeData,
      containerId: BagModel.ID_PACK,
    };
    view.m_icon1.setData(worn && changes && previewOf(worn, changes));
  }

  private onFuse(): void {
    const { fate, worn } = this;
    if (fate && worn) FateEquipUtil.ins().fuse(worn.id, fate.id);
    else notices.tip('未穿戴可进行融合的装备');
  }

  private onFused(): void {
    notices.tip(`融合成功，消耗${this.fate?.name ?? ''}×1`);
    this.hide();
  }
}

import { ItemConst } from '../../../core/constants/ItemConst';
import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { EquipInsuranceBinder, UI_EquipInsuranceView } from '../../../gen/EquipInsurance';
import { BagModel } from '../../../model/item/BagModel';
import type { Cost } from '../../../model/item/cost';
import { BagEvent } from '../../../model/item/events';
import type { SItem } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { askToPay, tellAndShowWays } from '../../../ui/costs';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { EquipInsuranceBindEx } from './EquipInsuranceBindEx';
import { EquipInsuranceEvent } from './EquipInsuranceEvent';
import { EquipInsuranceModel } from './EquipInsuranceModel';
import { EquipInsuranceService } from './EquipInsuranceService';

/** The smallest number of cells in the list. */
const LEAST_CELLS = 24;
const PRICE: Cost = [ItemConst.YUAN_BAO, 5000];
/** Effect for a success, and its position. */
const SUCCESS = { id: 1002, x: 400, y: 300 };
/** Index that stands for "no piece". */
const NONE = -1;

/** The window in which the player insures pieces for ingots. */
export class EquipInsuranceView extends BaseView<UI_EquipInsuranceView> {
  private itemArr: readonly SItem[] = [];
  /** Index of the chosen piece; −1 for none. */
  private selectIndex = NONE;
  /** Id of the chosen piece; 0 for none. */
  private itemId = 0;
  private effect!: UiEffect;

  constructor() {
    super(UI_EquipInsuranceView);
    this.modal = true;
    EquipInsuranceBinder.bindAll();
    EquipInsuranceBindEx.bindAll();
  }

  override InitUI(): void {
    const { m_frame, m_list, m_btnInsurance } = this.view;
    this.setCloseButton(m_frame.m_closeButton);
    this.effect = new UiEffect(this.view, SUCCESS);
    this.cell.setUpIcon(false);
    m_list.itemRenderer = (i, cell) => cell.setData(this.itemArr[i]);
    m_list.listen('clickItem', this, ({ index }) => this.onChoose(index));
    m_btnInsurance.onClick(this, this.insure);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(BagEvent.BAG_DATA_UPDATE, () => this.scope.inNextFrame(this.updateUI2));
    this.scope.on(EquipInsuranceEvent.EQUIP_INSURANCE_SUCCESS, this.onInsured);
    this.updateUI();
  }

  override onHide(): void {
    this.choose(NONE);
    this.effect.clear();
  }

  private onInsured(): void {
    this.effect.play(SUCCESS.id);
    this.updateUI();
  }

  /** Lists the pieces again, and cancels the choice. */
  private updateUI(): void {
    this.list();
    this.choose(NONE);
  }

  /** Lists the pieces again after the bag has changed. The chosen piece stays chosen. */
  private updateUI2(): void {
    this.list();
    const index = this.itemArr.findIndex(({ id }) => id === this.itemId);
    this.choose(index);
  }

  private get cell(): ItemBigGrid {
    return this.view.m_btnShow;
  }

  /** Lists the pieces that can be insured. */
  private list(): void {
    this.itemArr = EquipInsuranceModel.ins().getCanInsuranceEquip();
    this.view.m_list.numItems = Math.max(this.itemArr.length, LEAST_CELLS);
  }

  /** A click on an empty cell changes nothing. */
  private onChoose(index: number): void {
    this.choose(this.itemArr[index] ? index : this.selectIndex);
  }

  /** Chooses a piece by its index; −1 for none. */
  private choose(index: number): void {
    const item = this.itemArr[index];
    this.selectIndex = index;
    this.view.m_list.selectedIndex = index;
    this.itemId = item?.id ?? 0;
    this.cell.setData(item, 0, BagModel.ID_PACK);
    this.view.m_btnInsurance.grayed = !item;
    const hint = this.itemArr.length > 0 ? '请在左侧选择装备' : '没有可投保的装备';
    this.view.m_chosen.text = item?.name ?? hint;
  }

  /** Insures the chosen piece if the player agrees to the price. */
  private insure(): void {
    const { itemId } = this;
    if (itemId === 0) {
      notices.tip('请先选择投保的装备');
      return;
    }
    const name = this.itemArr[this.selectIndex]?.name ?? '';
    const question = `是否花费${PRICE[1]}元宝为${name}投保`;
    const insure = () => EquipInsuranceService.ins().insure(itemId);
    askToPay(this, PRICE, question, insure, tellAndShowWays('元宝不足，投保失败'));
  }
}

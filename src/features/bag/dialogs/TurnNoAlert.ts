import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { Popup } from '../../../core/windows/Popup';
import { WindowManager } from '../../../core/windows/WindowManager';
import { BagBinder, UI_TurnNoAlert } from '../../../gen/Bag';
import { RongHunModel } from '../../../model/equipment/RongHunModel';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { TipManager } from '../../../ui/tips/TipManager';
import { BagBinderEx } from '../BagBinderEx';

/**
 * The pages of the pop-up, by what the player needs. The comments say what the value of `upAlert` means on each page.
 */
const Page = {
  /** The player needs a higher reincarnation level for a page of equipment. The value is the index of that page. */
  equipmentPage: 0,
  /** The player needs more souls for the page with all equipment. The value is the index of that page. */
  souls: 1,
  /** The player needs a higher reincarnation level to wear a piece. The value is the id of the piece. */
  wearing: 2,
  /** The player needs a higher reincarnation level to make a piece. The value is the id of the piece. */
  making: 3,
  /** The player needs an item. The value is the id of the item. */
  item: 4,
  /** The player needs a higher reincarnation level to combine jobs. The value is that level. */
  jobs: 5,
} as const;
/** Index of the page with all equipment. */
const ALL = 99;

/** Says which reincarnation level the player has. */
const ownLevelText = () => Lang.get('equip_errTip2', RoleModel.ins().info.zslevel);

/** Says what the player still needs, mostly a higher reincarnation level, and leads him to it. */
export class TurnNoAlert extends Popup<UI_TurnNoAlert> {
  /** The `value` that `upAlert` was called with; −1 while the pop-up is closed. */
  private _turn = -1;
  /** The shown page: a value of `Page`. */
  private _cidx = 0;
  /** The `extra` that `upAlert` was called with. */
  private _turnValue = -1;

  constructor() {
    super(UI_TurnNoAlert);
    BagBinder.bindAll();
    BagBinderEx.bindAll();
  }

  override InitUI(): void {
    this.view.m_goBtn.onClick(this, this.onGo);
    this.cell.isShowClickTips = false;
    this.cell.onClick(this, this.onItem);
  }

  /**
   * Sets what is missing. For the meaning of `value` see `Page`. `extra` is the reincarnation level that is needed to
   * make a piece; −1 on other pages.
   */
  upAlert(value: number, page: number, extra: number): void {
    this._turn = value;
    this._cidx = page;
    this._turnValue = extra;
    if (this.view && this.isShowing) this.fill();
  }

  override onHide(): void {
    this._turn = -1;
  }

  private get cell(): ItemBigGrid {
    return this.view.m_item;
  }

  protected override fill(): void {
    const { _cidx: page, view } = this;
    view.m_c1.selectedIndex = page;
    if (page === Page.equipmentPage || page === Page.souls) this.showEquipmentPage();
    else if (page === Page.jobs) this.showTexts(Lang.get('ronghe_Tips', this._turn), ownLevelText());
    else this.showItem();
  }

  private showEquipmentPage(): void {
    const { _turn: index, view } = this;
    if (!ConfigData.ins().EquipPage[index]) return;
    view.m_turnIcon.url = `ui://Bag/tab_bb${index}_1`;
    if (index === ALL)
      this.showTexts(Lang.get('equip_errTip5'), Lang.get('equip_errTip6', RongHunModel.ins().rongEuipNum));
    else this.showTexts(Lang.get('equip_errTip1', index), ownLevelText());
  }

  private showItem(): void {
    const item = itemOf(this._turn);
    const row = item.getLocalInfo;
    this.cell.setData(row ? item : null, 0, -1);
    if (!row) this.showTexts('', '');
    else if (this._cidx === Page.wearing)
      this.showTexts(Lang.get('equip_errTip7', row.spquiredlevel), ownLevelText());
    else if (this._cidx === Page.making)
      this.showTexts(Lang.get('yaoshuang_hecheng1', this._turnValue), ownLevelText());
    else this.showTexts(Lang.get('huansheng_shangzhen1'), Lang.get('huansheng_shangzhen2'));
  }

  /** `needed` is what the player needs, `present` is what he has. */
  private showTexts(needed: string, present: string): void {
    this.view.m_turnTxt.text = needed;
    this.view.m_myTurnTxt.text = present;
  }

  /** Shows the tip of the item. If the item itself is missing, shows where to get it. */
  private onItem(): void {
    const item = this.cell.getItemData();
    if (!item) return;
    if (this._cidx === Page.item) TipManager.ins().showObtainAlert(item.configId);
    else TipManager.ins().showPopItemTip(item);
  }

  /** Leads the player to what he needs. */
  private onGo(): void {
    // Copy the value first, because `onHide` resets it.
    const { _turn: value, _cidx: page } = this;
    this.hideImmediately();
    if (page === Page.souls) {
      const rong = RongHunModel.ins().nextRongIdx;
      WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_BAG, { rong });
    } else if (page === Page.item) {
      TipManager.ins().showObtainAlert(value);
    } else {
      this.openReincarnation();
    }
  }

  /** Opens the window of reincarnations. If the next one isn't possible yet, a notice says when it is. */
  private openReincarnation(): void {
    const { zslevel, level } = RoleModel.ins().info;
    const next = firstBy(ConfigData.ins().ReincarnationInfo, { level: zslevel + 1 });
    if (next && GConst.MY_LOGIN_INFO.getServerDay() < next.day) notices.tip(Lang.get('equip_errTip4'));
    else if (next && level < next.playerLevel) notices.tip(Lang.get('equip_errTip3', next.playerLevel));
    else ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
  }
}

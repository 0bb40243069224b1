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

/** What is missing, and so what the value of the dialog means. */
const Missing = { turn: 0, souls: 1, turnToWear: 2, turnToMake: 3, item: 4, turnToMerge: 5 } as const;
/** The page of all equipment. */
const ALL = 99;

const say = (key: string, ...values: unknown[]) => Lang.get(key, ...values);
const myTurn = () => say('equip_errTip2', RoleModel.ins().info.zslevel);

/** Says that the player's turn is too low, or something else is missing, and shows the way to it. */
export class TurnNoAlert extends Popup<UI_TurnNoAlert> {
  private _turn = -1;
  private _cidx = 0;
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

  upAlert(value: number, mode: number, extra: number): void {
    this._turn = value;
    this._cidx = mode;
    this._turnValue = extra;
    if (this.view && this.isShowing) this.fill();
  }

  override onHide(): void {
    this._turn = -1;
  }

  private get cell(): ItemBigGrid {
    return this.view.m_item as ItemBigGrid;
  }

  protected override fill(): void {
    const { _cidx: mode, view } = this;
    view.m_c1.selectedIndex = mode;
    if (mode === Missing.turn || mode === Missing.souls) this.fillPage();
    else if (mode === Missing.turnToMerge) this.tell(say('ronghe_Tips', this._turn), myTurn());
    else this.fillItem();
  }

  private fillPage(): void {
    const { _turn: page, view } = this;
    if (!ConfigData.ins().EquipPage[page]) return;
    view.m_turnIcon.url = `ui://Bag/tab_bb${page}_1`;
    if (page === ALL) this.tell(say('equip_errTip5'), say('equip_errTip6', RongHunModel.ins().rongEuipNum));
    else this.tell(say('equip_errTip1', page), myTurn());
  }

  private fillItem(): void {
    const item = itemOf(this._turn);
    const row = item.getLocalInfo;
    this.cell.setData(row ? item : null, 0, -1);
    if (!row) this.tell('', '');
    else if (this._cidx === Missing.turnToWear) this.tell(say('equip_errTip7', row.spquiredlevel), myTurn());
    else if (this._cidx === Missing.turnToMake)
      this.tell(say('yaoshuang_hecheng1', this._turnValue), myTurn());
    else this.tell(say('huansheng_shangzhen1'), say('huansheng_shangzhen2'));
  }

  private tell(needs: string, has: string): void {
    this.view.m_turnTxt.text = needs;
    this.view.m_myTurnTxt.text = has;
  }

  private onItem(): void {
    const item = this.cell.getItemData();
    if (!item) return;
    if (this._cidx === Missing.item) TipManager.ins().showObtainAlert(item.configId);
    else TipManager.ins().showPopItemTip(item);
  }

  private onGo(): void {
    const { _turn: value, _cidx: mode } = this;
    this.hideImmediately();
    if (mode === Missing.souls) {
      const rong = RongHunModel.ins().nextRongIdx;
      WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_BAG, { rong });
    } else if (mode === Missing.item) {
      TipManager.ins().showObtainAlert(value);
    } else {
      this.goToTurns();
    }
  }

  /** The next turn may be closed to this server or this level yet. */
  private goToTurns(): void {
    const { zslevel, level } = RoleModel.ins().info;
    const next = firstBy(ConfigData.ins().ReincarnationInfo, { level: zslevel + 1 });
    if (next && GConst.MY_LOGIN_INFO.getServerDay() < next.day) notices.tip(say('equip_errTip4'));
    else if (next && level < next.playerLevel) notices.tip(say('equip_errTip3', next.playerLevel));
    else ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
  }
}

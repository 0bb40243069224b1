import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Popup } from '../../../core/windows/Popup';
import { UI_FirstExplodeIem } from '../../../gen/Main';
import { itemOf } from '../../../model/item/SItem';
import { AssistSettingManager } from '../../../model/settings/AssistSettingManager';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import type { SwingingName } from '../../../ui/SwingingName';
import { isReading } from '../../../ui/whenCalm';
import { nameOfNews } from '../../messages/news/nameOfNews';
import { FirstExplodeService } from './FirstExplodeService';

const SECONDS = 10;
/** Row of `CommonParams` with the seconds until the list opens by itself. */
const WAITS = 116;
const FIRST_DROPS = { tab: 2 };

/** Tells that a piece of equipment has dropped which pays its finder. */
export class FirstExplodeAlert extends Popup<UI_FirstExplodeIem, number> {
  private itemName!: SwingingName;
  private left = 0;

  constructor() {
    super(UI_FirstExplodeIem, { modal: false, centred: false });
    this.setXY(260, 180);
  }

  override InitUI(): void {
    this.itemName = nameOfNews(this.view.m_TxtName);
    this.view.m_CloseBtn.onClick(this, this.hideImmediately);
    this.view.m_sureBtn.onClick(this, this.goThere);
  }

  protected override fill(): void {
    const row = ConfigData.ins().ItemCfg[this.data];
    (this.view.m_item as ItemBigGrid).setData(itemOf(this.data));
    this.itemName.show(row?.name1 ?? '');
    this.view.m_TxtName.m_txt.color = row?.field4 ?? '';
    this.left = ConfigData.ins().CommonParams[WAITS]?.Params?.[0] ?? SECONDS;
    this.showLeft();
    this.scope.loop(1000, this.count);
  }

  override onHide(): void {
    this.itemName.stop();
    if (!this.view.m_checkBtn.selected) return;
    this.view.m_checkBtn.selected = false;
    FirstExplodeService.ins().firstDropTodayTip = GConst.MY_LOGIN_INFO.getServerDay();
    AssistSettingManager.ins().onSava();
  }

  private count(turns = 1): void {
    this.left -= turns;
    if (this.left > 0) this.showLeft();
    else if (isReading()) this.hideImmediately();
    else this.goThere();
  }

  private showLeft(): void {
    this.view.m_sureBtn.title = `前往领取(${this.left})`;
  }

  private goThere(): void {
    this.hideImmediately();
    ViewOpenManager.ins().openWindow(GConst.WINDOW_OFFER_REWARD, FIRST_DROPS);
  }
}

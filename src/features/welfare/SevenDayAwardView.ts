import { ActivityEvent } from '../../core/events/ActivityEvent';
import { notices } from '../../core/notices';
import { BaseView } from '../../core/windows/BaseView';
import { SevendayBinder, type UI_Button1, UI_SevendayView } from '../../gen/Sevenday';
import { type LoginRewardRow, SevenDayModel } from '../../model/day/SevenDayModel';
import { ownItems } from '../../model/item/ownItems';
import { itemOf } from '../../model/item/SItem';
import { M2666Server } from '../../net/M2666Server';
import type { ItemGrid } from '../../ui/cells/ItemGrid';
import { flyFrom } from '../../ui/rewards';

const MOST_SHOWN = 10;
/** The look of a button that is held down. */
const PRESSED = 2;
const State = { later: 0, due: 1, claimed: 2 } as const;

/** One reward for each of the first seven days. */
export class SevenDayAwardView extends BaseView<UI_SevendayView> {
  /** The claims of the last drawing: a new one flies into the bag. */
  private before: readonly boolean[] | null = null;

  constructor() {
    super(UI_SevendayView);
    SevendayBinder.bindAll();
  }

  override InitUI(): void {
    for (const [i, button] of this.buttons.entries()) {
      button.onClick(this, () => this.claim(i));
      const grid = button.m_item as ItemGrid;
      grid.isShowClickTips = false;
      grid.disableDrag();
    }
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_SEVEN_DAY_AWARD, this.draw);
    this.before = null;
    this.draw();
  }

  private get buttons(): readonly UI_Button1[] {
    const { m_cBtn0, m_cBtn1, m_cBtn2, m_cBtn3, m_cBtn4, m_cBtn5, m_cBtn6 } = this.view;
    return [m_cBtn0, m_cBtn1, m_cBtn2, m_cBtn3, m_cBtn4, m_cBtn5, m_cBtn6];
  }

  private get rows(): LoginRewardRow[] {
    return SevenDayModel.ins().getSevenDayCfg();
  }

  private draw(): void {
    const { sevenDayData, claims } = SevenDayModel.ins();
    if (!sevenDayData) return;
    const days = Math.min(sevenDayData.logindays, MOST_SHOWN);
    const { rows, before } = this;
    for (const [i, button] of this.buttons.entries()) {
      const row = rows[i];
      button.visible = row !== undefined;
      if (!row) continue;
      const [id, count, bind = 1] = row.sort;
      if (before && claims[i] !== before[i]) flyFrom(button.m_item, id);
      button.m_c2.selectedIndex = claims[i] ? State.claimed : days >= row.id ? State.due : State.later;
      (button.m_item as ItemGrid).setData(Object.assign(itemOf(id), { bind }));
      button.m_num.text = `${count}`;
    }
    this.before = claims;
    const next = this.buttons[claims.indexOf(false)];
    if (next) next.m_button.selectedIndex = PRESSED;
    this.view.m_txtDay0.text = `当前累计登陆<font color='#00FF00'>${days}</font>天`;
  }

  /** Whether the day may be claimed is for the server to say. */
  private claim(i: number): void {
    const row = this.rows[i];
    if (!row) return;
    if (ownItems.hasFreeCell()) M2666Server.ins().askOnce(140, 2, row.id);
    else notices.tip('包裹不足！');
  }
}

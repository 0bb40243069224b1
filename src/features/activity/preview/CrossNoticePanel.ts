import { GConst } from '../../../core/GConst';
import { getFirstOpenDay, type KuaFuNoticeRow } from '../../../core/opening/OpenStates';
import { ResUrl } from '../../../core/ResUrl';
import { Panel } from '../../../core/windows/Panel';
import { UI_NoticePanel } from '../../../gen/CrossService';
import { CrossModel } from '../cross/CrossModel';

const SECOND_MS = 1000;
/** Each activity is shown for this many seconds, unless the player chooses another one. */
const SHOWN_SECONDS = 5;

/** Shows the cross-server activities one after the other, with the number of days until each one opens. */
export class CrossNoticePanel extends Panel(UI_NoticePanel) {
  private rows: readonly KuaFuNoticeRow[] = [];
  /** Index of the activity that is shown. */
  private current = 0;
  private secondsLeft = SHOWN_SECONDS;

  protected override onConstruct(): void {
    this.m_btnLeft.onClick(this, () => this.select(this.current - 1));
    this.m_btnRight.onClick(this, () => this.select(this.current + 1));
    this.m_list.listen('clickItem', this, ({ index }) => this.select(index));
  }

  override onShown(): void {
    const model = CrossModel.ins();
    model.upCrossNoticeTab();
    this.rows = withoutRepeatedIcons(model.noticAry).sort((a, b) => a.openDay - b.openDay || a.sort - b.sort);
    this.m_list.numItems = this.rows.length;
    const isEmpty = this.rows.length === 0;
    this.m_none.visible = isEmpty;
    this.m_daySp.visible = !isEmpty;
    this.m_openday.visible = !isEmpty;
    this.m_pic.url = '';
    this.select(0);
    this.scope.loop(SECOND_MS, this.onSecond);
  }

  private onSecond(turns = 1): void {
    this.secondsLeft -= turns;
    if (this.secondsLeft <= 0) this.select((this.current + 1) % Math.max(this.rows.length, 1));
  }

  private select(index: number): void {
    this.secondsLeft = SHOWN_SECONDS;
    this.m_btnLeft.visible = index > 0;
    this.m_btnRight.visible = index < this.rows.length - 1;
    const row = this.rows[index];
    if (!row) return;
    this.current = index;
    this.m_list.selectedIndex = index;
    this.m_openday.text = `${getFirstOpenDay(row) - GConst.MY_LOGIN_INFO.openToday}`;
    this.m_pic.url = ResUrl.getUiImageUrl(`${row.icon}_yugao`, 'crossService', true);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_NoticePanel.URL]: CrossNoticePanel;
  }
}

/** Leaves out rows whose icon an earlier row has already. */
function withoutRepeatedIcons(rows: readonly KuaFuNoticeRow[]): KuaFuNoticeRow[] {
  return rows.filter(({ icon }, i) => rows.findIndex((row) => row.icon === icon) === i);
}

import { GConst } from '../../../core/GConst';
import { getFirstOpenDay, type KuaFuNoticeRow } from '../../../core/opening/OpenStates';
import { ResUrl } from '../../../core/ResUrl';
import { Panel } from '../../../core/windows/Panel';
import { UI_NoticePanel } from '../../../gen/CrossService';
import type { ItemClick } from '../../../toolkit';
import { CrossModel } from '../cross/CrossModel';

const SECOND = 1000;
/** Seconds after which the next one shows by itself. */
const STAYS = 5;

/** Shows one after the other what servers will play together, and how many days it takes until then. */
export class CrossNoticePanel extends Panel(UI_NoticePanel) {
  private rows: readonly KuaFuNoticeRow[] = [];
  private current = 0;
  private left = STAYS;

  protected override onConstruct(): void {
    this.m_btnLeft.onClick(this, () => this.choose(this.current - 1));
    this.m_btnRight.onClick(this, () => this.choose(this.current + 1));
    this.m_list.listen<ItemClick>('clickItem', this, ({ index }) => this.choose(index));
  }

  override onShown(): void {
    const model = CrossModel.ins();
    model.upCrossNoticeTab();
    const icons = new Set<string>();
    this.rows = model.noticAry
      .filter(({ icon }) => !icons.has(icon) && icons.add(icon))
      .sort((one, other) => one.openDay - other.openDay || one.sort - other.sort);
    this.m_list.numItems = this.rows.length;
    const isEmpty = this.rows.length === 0;
    this.m_none.visible = isEmpty;
    this.m_daySp.visible = this.m_openday.visible = !isEmpty;
    this.m_pic.url = '';
    this.choose(0);
    this.scope.loop(SECOND, this.tick);
  }

  private tick(turns = 1): void {
    this.left -= turns;
    if (this.left <= 0) this.choose((this.current + 1) % Math.max(this.rows.length, 1));
  }

  private choose(index: number): void {
    this.left = STAYS;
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

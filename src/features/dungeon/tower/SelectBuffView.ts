import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { TowerBinder, UI_SelectBuffView } from '../../../gen/Tower';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';

/** Seconds that the player has for his choice. */
const SECONDS = 20;

/** Lets the player choose a buff in the tower. If he doesn't choose in time, he gets the leftmost one. */
export class SelectBuffView extends BaseView<UI_SelectBuffView> {
  /** Ids of the offered buffs, as they are shown from left to right. */
  private buffs: readonly number[] = [];
  /** Seconds that the player has left. */
  private left = 0;

  constructor() {
    super(UI_SelectBuffView);
    TowerBinder.bindAll();
    this.modal = true;
    this.isEsc = false;
    this.center(true);
  }

  override InitUI(): void {
    const { m_frame, m_list, m_sureBtn } = this.view;
    m_frame.m_closeButton.visible = false;
    m_sureBtn.onClick(this, this.confirm);
    m_list.itemRenderer = (i, cell) => {
      const row = TowerModel.ins().getBuffCfgByBuffId(this.buffs[i]);
      cell.text = row?.buffName ?? '';
      cell.m_icon.url = row ? ResUrl.getBuffUrl(row.sameType) : '';
    };
  }

  override onShown(): void {
    this.scope.loop(1000, this.count);
    this.onReopened();
  }

  override onReopened(): void {
    // The opening data are a list. Its first entry contains the ids of the buffs.
    const [ids = []] = (this.data as readonly (readonly number[])[] | null) ?? [];
    this.buffs = [...ids].sort((a, b) => b - a);
    this.view.m_list.numItems = this.buffs.length;
    this.view.m_list.selectedIndex = -1;
    this.left = SECONDS;
    this.showLeft();
  }

  private count(seconds = 1): void {
    this.left -= seconds;
    if (this.left >= 0) this.showLeft();
    else this.choose(this.buffs[0]);
  }

  private showLeft(): void {
    this.view.m_time.text = `${this.left}秒后将自动选择最左侧BUFF`;
  }

  private confirm(): void {
    const buff = this.buffs[this.view.m_list.selectedIndex];
    if (buff === undefined) notices.tip('请选择一个buff');
    else this.choose(buff);
  }

  private choose(buff: number): void {
    this.hide();
    TowerService.ins().chooseBuff(buff);
  }
}

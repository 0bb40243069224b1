import { ConfigData } from '../../core/ConfigData';
import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { Lang } from '../../core/texts/Lang';
import { allUnitsText } from '../../core/texts/times';
import { BaseView } from '../../core/windows/BaseView';
import { UI_BPanel, type UI_BuffListItem } from '../../gen/Main';
import type { UiObject } from '../../toolkit';

const TICK_MS = 1000;

/** Explains the buffs that work on somebody. The map stays bright behind it; a click beside it closes it. */
export abstract class BuffPanel<Buff extends readonly number[]> extends BaseView<UI_BPanel> {
  declare data: readonly Buff[];

  constructor() {
    super(UI_BPanel);
    this.modal = this.hasClearBackground = true;
    this.isClearRes = false;
  }

  override InitUI(): void {
    this.view.m_list.renderOwner = this;
    this.view.m_list.itemRenderer = this.showBuff;
    this.setCloseButton(this.view.m_closeButton);
  }

  override onShown(): void {
    this.onUpdate();
  }

  override onUpdate(): void {
    TimerManager.clear(this, this.count);
    this.view.m_list.numItems = this.data.length;
    this.view.m_c1.selectedIndex = this.data.length > 0 ? 0 : 1;
    if (this.data.length > 0) TimerManager.loop(TICK_MS, this, this.count);
  }

  override onHide(): void {
    TimerManager.clear(this, this.count);
    this.view.m_list.numItems = 0;
  }

  override onClickOutside(): void {
    this.hide();
  }

  /** A second has passed. */
  protected count(): void {
    this.view.m_list.refresh();
  }

  /** The number that the description of a buff leaves open. */
  protected strengthOf([id]: Buff): number {
    return ConfigData.ins().Buff[id]?.skillsPrama ?? 0;
  }

  private showBuff(index: number, cell: UiObject): void {
    const row = cell as UI_BuffListItem;
    const buff = this.data[index];
    const [id, left] = buff;
    const known = ConfigData.ins().Buff[id];
    if (!known) {
      row.m_buff.url = row.m_des.text = '';
      return;
    }
    const { name, desc, display } = known;
    const text = Lang.fill(desc, this.strengthOf(buff) / 100);
    const duration = allUnitsText(Math.floor(left / 1000));
    const time = left > 0 ? `<br><font color='#5cac54'>时长：${duration}</font>` : '';
    row.m_buff.url = ResUrl.getBuffUrl(display);
    row.m_des.text = `<font color='#eeaa00'>${name}</font><br>${text}${time}`;
  }
}

import { ConfigData } from '../../core/ConfigData';
import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { Lang } from '../../core/texts/Lang';
import { allUnitsText } from '../../core/texts/times';
import { BaseView } from '../../core/windows/BaseView';
import { UI_BPanel, type UI_BuffListItem } from '../../gen/Main';

const SECOND = 1000;

/** What the panel shows: a page of its controller `m_c1`. */
const Page = { list: 0, noBuffs: 1 } as const;

/**
 * The base class of panels that explain the buffs of a player or monster. A buff is a record that begins with its id
 * and its remaining time in milliseconds, which is negative for buffs without an end. A click beside the panel closes
 * it.
 */
export abstract class BuffPanel<Buff extends readonly number[]> extends BaseView<UI_BPanel> {
  declare data: readonly Buff[];

  constructor() {
    super(UI_BPanel);
    this.modal = true;
    this.hasClearBackground = true;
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
    const hasBuffs = this.data.length > 0;
    TimerManager.clear(this, this.onSecond);
    this.view.m_list.numItems = this.data.length;
    this.view.m_c1.selectedIndex = hasBuffs ? Page.list : Page.noBuffs;
    if (hasBuffs) TimerManager.loop(SECOND, this, this.onSecond);
  }

  override onHide(): void {
    TimerManager.clear(this, this.onSecond);
    this.view.m_list.numItems = 0;
  }

  override onClickOutside(): void {
    this.hide();
  }

  /** Called each second, to update the remaining times. */
  protected onSecond(): void {
    this.view.m_list.refresh();
  }

  /** The strength of a buff, in hundredths. It fills the placeholder in the buff's description. */
  protected strengthOf([id]: Buff): number {
    return ConfigData.ins().Buff[id]?.skillsPrama ?? 0;
  }

  private showBuff(index: number, cell: UI_BuffListItem): void {
    const { m_buff, m_des } = cell;
    const buff = this.data[index];
    const [id, time] = buff;
    const row = ConfigData.ins().Buff[id];
    if (!row) {
      m_buff.url = '';
      m_des.text = '';
      return;
    }
    const description = Lang.fill(row.desc, this.strengthOf(buff) / 100);
    const timeText = allUnitsText(Math.floor(time / SECOND));
    const timeLine = time > 0 ? `<br><font color='#5cac54'>时长：${timeText}</font>` : '';
    m_buff.url = ResUrl.getBuffUrl(row.display);
    m_des.text = `<font color='#eeaa00'>${row.name}</font><br>${description}${timeLine}`;
  }
}

import { VipEvent } from '../../core/events/VipEvent';
import { TimerManager } from '../../core/TimerManager';
import { Panel } from '../../core/windows/Panel';
import type { PointerInfo } from '../../engine';
import { UI_BasicView } from '../../gen/AssistWindow';
import { SettingDataEvent } from '../../model/settings/SettingDataEvent';
import { SettingModel } from '../../model/settings/SettingModel';
import { type Button, Group, type Slider, type TextField, type UiObject } from '../../toolkit';
import { clicked, isSwitch, saveSettings, showSetting, showSettings } from './controls';

const SAVE_MS = 40;

/** What the pages of `c2` tick: all boxes of the usual group, those of the easy one, or none. */
const MODES: readonly { normal: boolean; easy: boolean }[] = [
  { normal: false, easy: false },
  { normal: false, easy: true },
  { normal: true, easy: true },
];

const partsOf = ({ members }: Group): UiObject[] =>
  members.flatMap((member) => (member instanceof Group ? partsOf(member) : [member]));

/** Sound, and what is drawn of others. */
export class AssistBasicPanel extends Panel(UI_BasicView) {
  private get customButton(): Button {
    return this.child('_customBtn');
  }

  private get modeButtons(): Button[] {
    return [this.m_emptyBtn, this.m_easyBtn, this.m_normalBtn, this.customButton];
  }

  override onShown(): void {
    // First the modes: a mode that comes into use changes the boxes.
    for (const button of this.modeButtons) showSetting(button);
    showSettings(this);
    this.showMode();
    this.showVolumes();
    this.scope.on(VipEvent.GET_VIP_INFO, this.showMode);
    this.scope.on(SettingDataEvent.SaveOneSuccess, this.onSaved);
  }

  override onHide(): void {
    this.scope.release();
    this.save();
  }

  protected override onConstruct(): void {
    this.onClick(this, this.onAnyClick);
    this.m_c2.listen('change', this, this.onMode);
    for (const slider of [this.m_slider1, this.m_slider2]) slider.listen('change', this, this.onVolume);
  }

  private onAnyClick(info: PointerInfo): void {
    const button = clicked(info, this, isSwitch);
    if (!button) return;
    if (partsOf(this.m_groupNormalEff).includes(button)) this.customButton.selected = true;
    this.saveSoon();
  }

  private onMode(): void {
    const mode = MODES[this.m_c2.selectedIndex];
    if (!mode) return;
    const tick = (group: Group, on: boolean) => {
      for (const box of partsOf(group) as Button[]) box.selected = on;
    };
    tick(this.m_groupNormalEff, mode.normal);
    tick(this.m_groupEasyEff, mode.easy);
  }

  private onVolume(): void {
    this.showVolumes();
    this.saveSoon();
  }

  private showVolumes(): void {
    const show = ({ value, max }: Slider, text: TextField) => {
      text.text = `${Math.trunc((value / max) * 100)}%`;
    };
    show(this.m_slider1, this.m_txtBgVoice);
    show(this.m_slider2, this.m_txtEffVoice);
  }

  private showMode(): void {
    this.m_c1.selectedIndex = SettingModel.ins().data.mapOnhook ? 1 : 0;
  }

  private onSaved(name: string, value: unknown): void {
    if (name === this.m_chkSEffGuildPlayer.data) this.m_chkSEffGuildPlayer.selected = Boolean(value);
  }

  private saveSoon(): void {
    TimerManager.once(SAVE_MS, this, this.save);
  }

  private save(): void {
    TimerManager.clear(this, this.save);
    saveSettings(this);
  }
}

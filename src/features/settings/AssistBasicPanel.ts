import { VipEvent } from '../../core/events/VipEvent';
import { TimerManager } from '../../core/TimerManager';
import { Panel } from '../../core/windows/Panel';
import type { PointerInfo } from '../../engine';
import { UI_BasicView } from '../../gen/AssistWindow';
import { SettingDataEvent } from '../../model/settings/SettingDataEvent';
import { SettingModel } from '../../model/settings/SettingModel';
import { type Button, Group, type Slider, type TextField, type UiObject } from '../../toolkit';
import { findClicked, isSettingButton, saveSettings, showSetting, showSettings } from './controls';

/** Delay between a change and its saving. Several changes are saved together. */
const SAVE_MS = 40;

/** A choice of effects: whether the boxes of the two groups are ticked. */
interface Preset {
  /** All effects. This group contains the other one. */
  normal: boolean;
  /** The effects that even a simple display has. */
  easy: boolean;
}

/** The choices by the page of `c2`. On the fourth page, the player ticks the boxes himself. */
const PRESETS: readonly Preset[] = [
  { normal: false, easy: false },
  { normal: false, easy: true },
  { normal: true, easy: true },
];

/** All parts of a group, also those of the groups in it. */
const partsOf = ({ members }: Group): UiObject[] =>
  members.flatMap((member) => (member instanceof Group ? partsOf(member) : [member]));

/** The page with the settings for sounds and for the display of other players and effects. */
export class AssistBasicPanel extends Panel(UI_BasicView) {
  /** The button for the player's own choice of effects. */
  private get customButton(): Button {
    return this.child('_customBtn');
  }

  private get presetButtons(): Button[] {
    return [this.m_emptyBtn, this.m_easyBtn, this.m_normalBtn, this.customButton];
  }

  override onShown(): void {
    // The buttons come first, because a selected button changes the boxes.
    for (const button of this.presetButtons) showSetting(button);
    showSettings(this);
    this.showFightArea();
    this.showVolumes();
    this.scope.on(VipEvent.GET_VIP_INFO, this.showFightArea);
    this.scope.on(SettingDataEvent.SaveOneSuccess, this.onSaved);
  }

  override onHide(): void {
    this.scope.release();
    this.save();
  }

  protected override onConstruct(): void {
    this.onClick(this, this.onAnyClick);
    this.m_c2.listen('change', this, this.applyPreset);
    this.m_slider1.listen('change', this, this.onVolume);
    this.m_slider2.listen('change', this, this.onVolume);
  }

  private onAnyClick(info: PointerInfo): void {
    const button = findClicked(info, this, isSettingButton);
    if (!button) return;
    const isEffect = partsOf(this.m_groupNormalEff).includes(button);
    if (isEffect) this.customButton.selected = true;
    this.saveSoon();
  }

  /** Ticks the boxes of the chosen preset. */
  private applyPreset(): void {
    const preset = PRESETS[this.m_c2.selectedIndex];
    if (!preset) return;
    const tickAll = (group: Group, isTicked: boolean) => {
      for (const box of partsOf(group) as Button[]) box.selected = isTicked;
    };
    tickAll(this.m_groupNormalEff, preset.normal);
    tickAll(this.m_groupEasyEff, preset.easy);
  }

  private onVolume(): void {
    this.showVolumes();
    this.saveSoon();
  }

  private showVolumes(): void {
    showPercentage(this.m_slider1, this.m_txtBgVoice);
    showPercentage(this.m_slider2, this.m_txtEffVoice);
  }

  /** Shows whether automatic fights use the whole map. That depends on the VIP level. */
  private showFightArea(): void {
    this.m_c1.selectedIndex = SettingModel.ins().data.mapOnhook ? 1 : 0;
  }

  /** Updates the box for members of the guild, because other parts of the game can change this setting, too. */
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

function showPercentage({ value, max }: Slider, text: TextField): void {
  text.text = `${Math.trunc((value / max) * 100)}%`;
}

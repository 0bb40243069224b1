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

/** Which effects are shown. The player chooses with a row of buttons; the number is the page of `c2`. */
enum EffectMode {
  none = 0,
  /** Only the effects in `m_groupEasyEff`. */
  simple = 1,
  all = 2,
  /** The effects whose boxes the player has ticked himself. */
  custom = 3,
}

/** All parts of a group, also those of the groups in it. */
const partsOf = ({ members }: Group): UiObject[] =>
  members.flatMap((member) => (member instanceof Group ? partsOf(member) : [member]));

function tickAll(group: Group, isTicked: boolean): void {
  for (const box of partsOf(group) as Button[]) box.selected = isTicked;
}

/** The page with the settings for sounds and for the display of other players and effects. */
export class AssistBasicPanel extends Panel(UI_BasicView) {
  /** The buttons that choose the mode of the effects. */
  private get modeButtons(): Record<EffectMode, Button> {
    return {
      [EffectMode.none]: this.m_emptyBtn,
      [EffectMode.simple]: this.m_easyBtn,
      [EffectMode.all]: this.m_normalBtn,
      [EffectMode.custom]: this.child('_customBtn'),
    };
  }

  override onShown(): void {
    // The mode comes first, because a change of the mode ticks the boxes.
    for (const button of Object.values(this.modeButtons)) showSetting(button);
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
    this.m_c2.listen('change', this, this.tickEffects);
    this.m_slider1.listen('change', this, this.onVolume);
    this.m_slider2.listen('change', this, this.onVolume);
  }

  private onAnyClick(info: PointerInfo): void {
    const button = findClicked(info, this, isSettingButton);
    if (!button) return;
    const isEffect = partsOf(this.m_groupNormalEff).includes(button);
    if (isEffect) this.modeButtons[EffectMode.custom].selected = true;
    this.saveSoon();
  }

  /** The player has chosen another mode: ticks the boxes of its effects. */
  private tickEffects(): void {
    const mode: EffectMode = this.m_c2.selectedIndex;
    if (mode === EffectMode.custom) return;
    tickAll(this.m_groupNormalEff, mode === EffectMode.all);
    // The boxes of this group belong to the other group, too, so they are ticked last.
    tickAll(this.m_groupEasyEff, mode !== EffectMode.none);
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

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_BasicView.URL]: AssistBasicPanel;
  }
}

function showPercentage({ value, max }: Slider, text: TextField): void {
  text.text = `${Math.trunc((value / max) * 100)}%`;
}

import { BaseClass } from '../../core/BaseClass';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { VipEvent } from '../../core/events/VipEvent';
import { Observer } from '../../core/Observer';
import type { ItemCfgRow } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { Sound } from '../../engine';
import { Button, ComboBox, Slider, TextField, type UiObject } from '../../toolkit';
import { RecycleModel } from '../item/RecycleModel';
import { RoleModel } from '../role/RoleModel';
import { SettingDataEvent } from './SettingDataEvent';
import { SettingModel } from './SettingModel';
import { SettingService } from './SettingService';

/** Milliseconds to wait after a change, so that several changes are saved together. */
const SAVE_MS = 40;

/** Reads the value of a setting from the control in which the player edits it. */
function settingOf(control: UiObject): unknown {
  if (control instanceof ComboBox) return control.selectedIndex;
  if (control instanceof Button) return control.selected;
  if (control instanceof Slider) return control.value;
  if (control instanceof TextField) return Number.parseInt(control.text, 10);
  return undefined;
}

/** Changes the player's settings and saves them on the server. All changes go through this class. */
export class AssistSettingManager extends BaseClass {
  /** Whether settings must be saved as soon as the stored ones have arrived. */
  private isSaveOwed = false;
  /** Whether the settings for recycling must be saved as soon as the stored ones have arrived. */
  private isRecycleOwed = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(MyselfEvent.MY_INFO_BACK, this, this.onFirstInfo);
    bus.register(SettingDataEvent.ALL_DATA_BACK, this, this.onStoredSettings);
    bus.register(SettingDataEvent.SaveOneSuccess, this, this.setVolume);
  }

  /** Changes a setting. Does nothing for an unknown name or an equal value. */
  setSettingValue(name: string, value: unknown): void {
    const model = SettingModel.ins();
    const before = model.getSettingValue(name);
    // biome-ignore lint/suspicious/noDoubleEquals: stored settings may contain 1 for true and "5" for 5
    if (before === undefined || before == value) return;
    model.data.setValue(name, value);
    Observer.ins().notify(SettingDataEvent.SaveOneSuccess, [name, value]);
    this.savaCookie();
  }

  /** Changes the setting that a control edits. The control's `data` is the name of the setting. */
  saveValyeByComponet(control: UiObject): void {
    const value = settingOf(control);
    const isKnown = value !== undefined && !Number.isNaN(value);
    if (typeof control.data === 'string' && control.data && isKnown)
      this.setSettingValue(control.data, value);
  }

  /** Saves the settings a moment later, together with other changes. */
  savaCookie(): void {
    TimerManager.once(SAVE_MS, this, this.onSava);
  }

  /** Saves the settings now. */
  onSava(): void {
    const model = SettingModel.ins();
    // Before the stored settings have arrived, saving would replace them with the defaults.
    this.isSaveOwed = !model.hasHangupData;
    if (!model.canStore) return;
    model.saveOtherData();
    SettingService.ins().saveCookie(model.cookie);
  }

  /** Saves the settings for recycling. */
  onSaveRecData(): void {
    this.isRecycleOwed = !SettingModel.ins().hasHangupData;
    if (!this.isRecycleOwed) SettingService.ins().saveRecycling(RecycleModel.ins().getLogcal());
  }

  /**
   * Sets for some items whether their names are shown on the ground (with `isShow`), or whether they are picked up
   * automatically (without it). `SettingModel` changes when the server has answered.
   */
  savePick(items: readonly (number | ItemCfgRow)[], value: boolean, isShow: boolean): void {
    if (items.length === 0) return;
    const flag = value ? 1 : 0;
    const ids = items.map((item) => (typeof item === 'number' ? item : item.entry));
    SettingService.ins().changePicks(ids, ([show, pick]) => (isShow ? [flag, pick] : [show, flag]));
  }

  /** Calls `savePick` for all items of a kind. */
  savePickByType(type: number, value: boolean, isShow: boolean): void {
    this.savePick(SettingModel.ins().getItemCfgByType(type), value, isShow);
  }

  savePickByItem(itemId: number, value: boolean, isShow: boolean): void {
    this.savePick([itemId], value, isShow);
  }

  savePickByItemArr(itemIds: readonly number[], value: boolean, isShow: boolean): void {
    this.savePick(itemIds, value, isShow);
  }

  /** The player's own data has arrived for the first time. */
  private onFirstInfo(): void {
    Observer.ins().off(MyselfEvent.MY_INFO_BACK, this, this.onFirstInfo);
    SettingModel.ins().setAutoSKill();
    if (RoleModel.ins().info.viplevel >= SettingModel.ins().VIPLEVEL) return;
    Observer.ins().register(VipEvent.GET_VIP_INFO, this, this.checkVip);
    Observer.ins().register(SettingDataEvent.ALL_DATA_BACK, this, this.checkVip);
  }

  /** The stored settings have arrived: applies them, and saves what had to wait for them. */
  private onStoredSettings(): void {
    this.setVolume();
    if (this.isSaveOwed) this.onSava();
    if (this.isRecycleOwed) this.onSaveRecData();
  }

  /** Lets automatic fights use the whole map when the player has reached the necessary VIP level. */
  private checkVip(): void {
    const { data, hasHangupData, VIPLEVEL } = SettingModel.ins();
    if (!hasHangupData || RoleModel.ins().info.viplevel < VIPLEVEL) return;
    Observer.ins().off(VipEvent.GET_VIP_INFO, this, this.checkVip);
    Observer.ins().off(SettingDataEvent.ALL_DATA_BACK, this, this.checkVip);
    data.areaOnHook = false;
    data.mapOnhook = true;
    Observer.ins().notify(SettingDataEvent.SaveOneSuccess, ['mapOnhook', true]);
    this.onSava();
  }

  private setVolume(): void {
    const { soundEffOpen, soundEffVolume } = SettingModel.ins().data;
    Sound.volume = soundEffOpen ? soundEffVolume / 100 : 0;
  }
}

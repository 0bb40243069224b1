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

/** Changes in quick succession are saved once, this long after the last. */
const SAVE_MS = 40;

/** What a control says about the setting that it edits. */
function settingOf(control: UiObject): unknown {
  if (control instanceof ComboBox) return control.selectedIndex;
  if (control instanceof Button) return control.selected;
  if (control instanceof Slider) return control.value;
  if (control instanceof TextField) return Number.parseInt(control.text, 10);
  return undefined;
}

/** Every change of the player's settings goes through here and on to the server. */
export class AssistSettingManager extends BaseClass {
  /** Somebody wanted to save before the stored settings had come. */
  private isSaveOwed = false;
  private isRecycleOwed = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(MyselfEvent.MY_INFO_BACK, this, this.onFirstInfo);
    bus.register(SettingDataEvent.ALL_DATA_BACK, this, this.onStoredSettings);
    bus.register(SettingDataEvent.SaveOneSuccess, this, this.setVolume);
  }

  setSettingValue(name: string, value: unknown): void {
    const model = SettingModel.ins();
    const before = model.getSettingValue(name);
    // biome-ignore lint/suspicious/noDoubleEquals: stored texts hold 1 for true and "5" for 5
    if (before === undefined || before == value) return;
    model.data.setValue(name, value);
    Observer.ins().notify(SettingDataEvent.SaveOneSuccess, [name, value]);
    this.savaCookie();
  }

  /** Takes the setting that a control names as its data. */
  saveValyeByComponet(control: UiObject): void {
    const value = settingOf(control);
    const isKnown = value !== undefined && !Number.isNaN(value);
    if (typeof control.data === 'string' && control.data && isKnown)
      this.setSettingValue(control.data, value);
  }

  savaCookie(): void {
    TimerManager.once(SAVE_MS, this, this.onSava);
  }

  onSava(): void {
    const model = SettingModel.ins();
    // Else the defaults would replace what the player chose.
    this.isSaveOwed = !model.hasHangupData;
    if (!model.canStore) return;
    model.saveOtherData();
    SettingService.ins().saveCookie(model.cookie);
  }

  onSaveRecData(): void {
    this.isRecycleOwed = !SettingModel.ins().hasHangupData;
    if (!this.isRecycleOwed) SettingService.ins().saveRecycling(RecycleModel.ins().getLogcal());
  }

  /** Has the names of items shown, or has items picked up; the model follows when the server answers. */
  savePick(items: readonly (number | ItemCfgRow)[], value: boolean, isShow: boolean): void {
    if (items.length === 0) return;
    const flag = value ? 1 : 0;
    const ids = items.map((item) => (typeof item === 'number' ? item : item.entry));
    SettingService.ins().changePicks(ids, ([show, pick]) => (isShow ? [flag, pick] : [show, flag]));
  }

  savePickByType(type: number, value: boolean, isShow: boolean): void {
    this.savePick(SettingModel.ins().getItemCfgByType(type), value, isShow);
  }

  savePickByItem(itemId: number, value: boolean, isShow: boolean): void {
    this.savePick([itemId], value, isShow);
  }

  savePickByItemArr(itemIds: readonly number[], value: boolean, isShow: boolean): void {
    this.savePick(itemIds, value, isShow);
  }

  private onFirstInfo(): void {
    Observer.ins().off(MyselfEvent.MY_INFO_BACK, this, this.onFirstInfo);
    SettingModel.ins().setAutoSKill();
    if (RoleModel.ins().info.viplevel >= SettingModel.ins().VIPLEVEL) return;
    Observer.ins().register(VipEvent.GET_VIP_INFO, this, this.checkVip);
    Observer.ins().register(SettingDataEvent.ALL_DATA_BACK, this, this.checkVip);
  }

  private onStoredSettings(): void {
    this.setVolume();
    if (this.isSaveOwed) this.onSava();
    if (this.isRecycleOwed) this.onSaveRecData();
  }

  /** Who rises to the rank while playing fights on the whole map from then on. */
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

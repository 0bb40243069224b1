import { eventName } from '../../core/Observer';

export const SettingDataEvent = {
  /** The stored settings have arrived. */
  ALL_DATA_BACK: eventName('setting_all_data_back'),
  /** A setting has changed. */
  SaveOneSuccess: eventName<[key: string, value: unknown]>('setting_saveonesuccess'),
  /** The single numbers of `OtherSettingKey` have arrived. */
  OTHER_SETTING_DATA: eventName('OTHER_SETTING_DATA'),
};

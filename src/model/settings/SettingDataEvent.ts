import { eventName } from '../../core/Observer';

export const SettingDataEvent = {
  ALL_DATA_BACK: eventName('setting_all_data_back'),
  SaveOneSuccess: eventName<[key: string, value: unknown]>('setting_saveonesuccess'),
  OTHER_SETTING_DATA: eventName('OTHER_SETTING_DATA'),
};

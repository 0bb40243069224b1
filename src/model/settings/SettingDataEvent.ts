import { eventName } from '../../core/Observer';
import { UNIQUEID } from '../../core/UNIQUEID';

export const SettingDataEvent = {
  ALL_DATA_BACK: eventName(UNIQUEID.SettingNext),
  SaveOneSuccess: eventName<[key: string, value: unknown]>(UNIQUEID.SettingNext),
  OTHER_SETTING_DATA: eventName('OTHER_SETTING_DATA'),
};

/*
 * Names the event that tells the insurance window of a success.
 */
import { eventName } from '../../../core/Observer';

export const EquipInsuranceEvent = {
  EQUIP_INSURANCE_SUCCESS: eventName('equip_insurance_success'),
};

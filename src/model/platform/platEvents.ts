import { eventName } from '../../core/Observer';

/** The state of a platform's gifts has changed. */
export const RuvoHallEvent = { RUVO_HALL_SARDO_INFO: eventName('RUVO_HALL_SARDO_INFO') };
export const KelvoFuliEvent = { FULI_INFO: eventName('FULI_INFO') };
export const PelvuPlatEvent = { UPDATE_PLATPELVU: eventName('UPDATE_PLATPELVU') };

import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { featurePopups } from '../../core/windows/featurePopups';
import { Storage } from '../../engine';

/**
 * Name of the entry in the browser's storage that says when the player's free trial ends. The value is in Unix
 * seconds; 0 for no trial.
 */
const storageKey = () => `mabiIconTime${GConst.MYID}`;

export function offerCard(): void {
  featurePopups.get('NumbnessCardWin')?.show();
}

/**
 * Offers the paralysis card, and stores when the free trial ends. If the player is offline then, `checkTrial` offers
 * the card after his next login.
 */
export function offerAndStoreEnd(end: number): void {
  notices.whenCalm(offerCard, offerCard);
  Storage.set(storageKey(), `${end}`);
}

/** Called after the login. If the free trial has ended while the player was offline, offers him the paralysis card. */
export function checkTrial(): void {
  const end = Number(Storage.get(storageKey())) || 0;
  if (end > 0 && end < GConst.MY_LOGIN_INFO.serverTime) offerAndStoreEnd(0);
}

import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { featurePopups } from '../../core/windows/featurePopups';
import { Storage } from '../../engine';

/**
 * Key under which the browser stores when the player's trial ends, in seconds of the server's clock; 0 for no trial.
 */
const storageKey = () => `mabiIconTime${GConst.MYID}`;

/** Opens the window that offers the paralysis card. */
export function offerCard(): void {
  featurePopups.get('NumbnessCardWin')?.show();
}

/**
 * Offers the card, and stores when the trial ends. If the player isn't there at that time, `checkTrial` offers it
 * later.
 */
export function offerAndStoreEnd(end: number): void {
  notices.whenCalm(offerCard, offerCard);
  Storage.set(storageKey(), `${end}`);
}

/** After the login: offers the card if the trial has ended while the player was away. */
export function checkTrial(): void {
  const end = Number(Storage.get(storageKey())) || 0;
  if (end > 0 && end < GConst.MY_LOGIN_INFO.serverTime) offerAndStoreEnd(0);
}

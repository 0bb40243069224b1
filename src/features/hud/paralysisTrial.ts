import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { featurePopups } from '../../core/windows/featurePopups';
import { Storage } from '../../engine';

/** This device keeps when the own role's trial of the paralysis card ends. */
const key = () => `mabiIconTime${GConst.MYID}`;

/** Offers the card that was tried. */
export function offerCard(): void {
  featurePopups.get('NumbnessCardWin')?.show();
}

/** Offers the card; whoever is away when the trial ends is told at the next login. */
export function offerUntil(end: number): void {
  notices.whenCalm(offerCard, offerCard);
  Storage.set(key(), `${end}`);
}

/** The trial may have ended while the player was away. */
export function checkTrial(): void {
  const end = Number(Storage.get(key())) || 0;
  if (end > 0 && end < GConst.MY_LOGIN_INFO.serverTime) offerUntil(0);
}

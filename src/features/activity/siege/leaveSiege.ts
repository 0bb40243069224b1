import { askToLeave } from '../../../core/askToLeave';
import { Lang } from '../../../core/texts/Lang';
import { journey } from '../../../model/map/journey';
import { M2666Server } from '../../../net/M2666Server';

const [SIEGE, LEAVE] = [147, 2];

/** Asks before the player leaves the fight. */
export function leaveSiege(): void {
  askToLeave(Lang.get('copy_tip12'), () => journey.leaveUnasked(() => M2666Server.ins().ask(SIEGE, LEAVE)));
}

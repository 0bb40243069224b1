import { askToLeave } from '../../../core/askToLeave';
import { Lang } from '../../../core/texts/Lang';
import { journey } from '../../../model/map/journey';
import { M2666Server } from '../../../net/M2666Server';

/** The sub-command with which the player leaves the siege. */
const LEAVE = { type: 147, sub: 2 };

/** Asks the player whether he wants to leave the siege, and then leaves it. */
export function leaveSiege(): void {
  const leave = () => M2666Server.ins().ask(LEAVE.type, LEAVE.sub);
  askToLeave(Lang.get('copy_tip12'), () => journey.leaveUnasked(leave));
}

import { contribute as days } from './days/contribute';
import { contribute as escort } from './escort/contribute';
import { contribute as mines } from './mines/contribute';

/** The parts, each with its own `contribute`. */
const parts: (() => void)[] = [days, escort, mines];

/** Brings what the calendar holds: activities, wars between players, races of a new server. */
export function contribute(): void {
  for (const part of parts) part();
}

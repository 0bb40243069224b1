import { contribute as days } from './days/contribute';
import { contribute as escort } from './escort/contribute';
import { contribute as mines } from './mines/contribute';
import { contribute as openServer } from './openServer/contribute';
import { contribute as treasure } from './treasure/contribute';

/** The parts, each with its own `contribute`. */
const parts: (() => void)[] = [days, escort, mines, openServer, treasure];

/** Brings what the calendar holds: activities, wars between players, races of a new server. */
export function contribute(): void {
  for (const part of parts) part();
}

import { contribute as days } from './days/contribute';

/** The parts, each with its own `contribute`. */
const parts: (() => void)[] = [days];

/** Brings what the calendar holds: activities, wars between players, races of a new server. */
export function contribute(): void {
  for (const part of parts) part();
}

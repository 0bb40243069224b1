/** The parts, each with its own `contribute`. */
const parts: (() => void)[] = [];

/** Brings what the calendar holds: activities, wars between players, races of a new server. */
export function contribute(): void {
  for (const part of parts) part();
}

/** A number of a clock or date, with two digits at least. */
export const two = (value: number): string => `${Math.trunc(value)}`.padStart(2, '0');

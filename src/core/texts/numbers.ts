const HUNDRED_MILLION = 100_000_000;
const TEN_THOUSAND = 10_000;

/** Cuts off all decimals after the second. */
export const cutDecimals = (value: number): number => Math.floor(value * 100) / 100;

/**
 * Writes a number in the form "2亿3456万". The last four digits are left out if the number has a 万 part:
 * 23456 becomes "2万", but 3456 stays "3456".
 */
export function wholeNumberText(value: number): string {
  const hundredMillions = Math.floor(value / HUNDRED_MILLION);
  const rest = value % HUNDRED_MILLION;
  let text = hundredMillions > 0 ? `${hundredMillions}亿` : '';
  if (rest >= TEN_THOUSAND) text += `${Math.floor(rest / TEN_THOUSAND)}万`;
  else if (rest !== 0) text += `${rest}`;
  return text || '0';
}

/** Writes a number in a short form with one or two decimals, such as "1.2亿", "123.5万" or "1.05万". */
export function shortNumberText(value: number): string {
  // Numbers such as 1.005 are stored a little too small. The tiny summand makes them round up.
  const short = (part: number, digits: number) => `${Math.round(part * 10 ** digits + 1e-9) / 10 ** digits}`;
  if (value >= HUNDRED_MILLION) return `${short(value / HUNDRED_MILLION, 1)}亿`;
  if (value >= 1_000_000) return `${short(value / TEN_THOUSAND, 1)}万`;
  if (value >= TEN_THOUSAND) return `${short(value / TEN_THOUSAND, 2)}万`;
  return `${value}`;
}

const HUNDRED_MILLION = 100_000_000;
const TEN_THOUSAND = 10_000;

/** Cuts a number down to two decimals. */
export const cutDecimals = (value: number): number => Math.floor(value * 100) / 100;

/** 2亿3456万: what is below 万 is dropped from there on. */
export function wholeNumberText(value: number): string {
  const large = Math.floor(value / HUNDRED_MILLION);
  const rest = value % HUNDRED_MILLION;
  let text = large > 0 ? `${large}亿` : '';
  if (rest >= TEN_THOUSAND) text += `${Math.floor(rest / TEN_THOUSAND)}万`;
  else if (rest !== 0) text += `${rest}`;
  return text || '0';
}

/** 1.2亿, 123.5万 or 1.05万. */
export function shortNumberText(value: number): string {
  const short = (part: number, digits: number) => `${Math.round(part * 10 ** digits + 1e-9) / 10 ** digits}`;
  if (value >= HUNDRED_MILLION) return `${short(value / HUNDRED_MILLION, 1)}亿`;
  if (value >= 1_000_000) return `${short(value / TEN_THOUSAND, 1)}万`;
  if (value >= TEN_THOUSAND) return `${short(value / TEN_THOUSAND, 2)}万`;
  return `${value}`;
}

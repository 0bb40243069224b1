import { OWN_LETTERS } from '../engine';

/** What the client sets once for the whole interface; components are named by address. */
export const UiSettings = {
  /** Default font; browsers take the first family they have. */
  font: 'SimHei',
  modalColor: 'rgba(0,0,0,0.6)',
  tooltipUrl: '',
  popupMenuUrl: '',
  /** Colours that texts name and that are drawn as others: pure ones are hard to read on dark ground. */
  shades: {} as Readonly<Record<string, string>>,
  globalWaitUrl: '',
  windowWaitUrl: '',
  /** A click brings its window to the front. */
  clickToFront: true,
  /** Pixels that a notch of the wheel scrolls. */
  scrollStep: 60,
};

const FALLBACKS = `"Microsoft YaHei", "PingFang SC", "Noto Sans CJK SC", "WenQuanYi Micro Hei", "${OWN_LETTERS}", sans-serif`;

/** The font family as drawn: the wanted one, then what systems have for Chinese. */
export function fontStack(family?: string): string {
  return `"${family || UiSettings.font}", ${FALLBACKS}`;
}

import { OWN_FONT } from '../engine';

/** Settings for the whole interface. The client sets them when it starts; '' as an address means no such component. */
export const UiSettings = {
  /** Font of texts that name none. */
  font: 'SimHei',
  /** Colour of the layer behind modal windows. */
  modalColor: 'rgba(0,0,0,0.6)',
  tooltipUrl: '',
  popupMenuUrl: '',
  /** Replaces colours of texts, by name or `#rrggbb`: pure colours are hard to read on a dark background. */
  shades: {} as Readonly<Record<string, string>>,
  /** Address of the component that covers the whole stage while the player waits. */
  globalWaitUrl: '',
  /** Whether a click into a window brings it to the front. */
  clickToFront: true,
  /** Pixels that a list scrolls per notch of the wheel. */
  scrollStep: 60,
};

const FALLBACKS = `"Microsoft YaHei", "PingFang SC", "Noto Sans CJK SC", "WenQuanYi Micro Hei", "${OWN_FONT}", sans-serif`;

/** A list of fonts for CSS: the wanted one, then the Chinese fonts of common systems, then the client's own. */
export function fontStack(family?: string): string {
  return `"${family || UiSettings.font}", ${FALLBACKS}`;
}

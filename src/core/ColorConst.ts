/** Text colours of the interface. */
export const ColorConst = {
  WHITE: '#FFFFFF',
  RED: '#FF0000',
  GREEN: '#00FF00',
  BLACK: '#000000',
  YELLOW: '#FABE00',
  UI_GRAY: '#8b8b8b',
  /** A condition is met, for example enough money. */
  UI_GREEN: '#5CAC54',
  /** A condition isn't met. */
  UI_RED: '#ff2222',
  UI_LIGHT: '#ddccaa',
  /** Orange. */
  UI_CHENG_1: '#EEAA00',
  UI_YELLOW: '#FFFF00',
  /** Title of a list button that isn't selected. */
  UI_COM_DEF_COLOR: '#8d7b50',
  /** Title of the selected list button. */
  UI_COM_SEL_COLOR: '#ddbb66',
  /** Blue. */
  UI_LAN: '#33c3ff',
  /** Purple. */
  UI_ZI: '#da5dfe',
  /** A lighter orange. */
  UI_CHENG: '#ffbb33',
  CHAT_TXT_COLOR_VALUE: 0xfee3b4,
} as const;

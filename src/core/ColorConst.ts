/** Colours of texts that code writes. */
export const ColorConst = {
  WHITE: '#FFFFFF',
  RED: '#FF0000',
  GREEN: '#00FF00',
  BLACK: '#000000',
  YELLOW: '#FABE00',
  UI_GRAY: '#8b8b8b',
  /** A condition that is met, and one that isn't. */
  UI_GREEN: '#5CAC54',
  UI_RED: '#ff2222',
  UI_LIGHT: '#ddccaa',
  UI_CHENG_1: '#EEAA00',
  UI_YELLOW: '#FFFF00',
  /** Titles of list buttons, plain and selected. */
  UI_COM_DEF_COLOR: '#8d7b50',
  UI_COM_SEL_COLOR: '#ddbb66',
  UI_LAN: '#33c3ff',
  UI_ZI: '#da5dfe',
  UI_CHENG: '#ffbb33',
  CHAT_TXT_COLOR_VALUE: 0xfee3b4,
} as const;

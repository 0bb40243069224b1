import type { TextStyle } from '../src/toolkit/format';

/** Colours by the names that layouts use. */
export const colors: Record<string, string> = {
  gold: '#f0c674',
  bronze: '#b98a4a',
  parchment: '#d9c7a0',
  muted: '#9a8c72',
  white: '#ffffff',
  black: '#000000',
  ink: '#14100c',
  green: '#5fd35f',
  red: '#f2584b',
  blue: '#5aa9ff',
  purple: '#c583ff',
  orange: '#ff9c33',
  yellow: '#ffe25a',
  // Colours of the item qualities: 0 and 1 common, then fine, rare, epic, legendary, mythic, branded and holy.
  quality0: '#d9c7a0',
  quality1: '#ffffff',
  quality2: '#5fd35f',
  quality3: '#5aa9ff',
  quality4: '#c583ff',
  quality5: '#ff9c33',
  quality6: '#f2584b',
  quality7: '#7de8ff',
  quality8: '#fff0b8',
};

const edge = { outline: '#120d08', outlineWidth: 1.5 };

/** Text styles by the names that layouts use. `body` is the default. Use only the sizes 12, 14, 16, 20 and 26. */
export const textStyles: Record<string, TextStyle> = {
  body: { color: colors.parchment, size: 14 },
  small: { color: colors.muted, size: 12 },
  label: { color: colors.parchment, size: 14, ...edge },
  value: { color: colors.white, size: 14, ...edge },
  button: { color: '#ffe9bd', size: 16, align: 'center', valign: 'middle', ...edge },
  tab: { color: colors.parchment, size: 16, align: 'center', valign: 'middle', ...edge },
  heading: { color: colors.gold, size: 16, bold: true, ...edge },
  title: {
    color: colors.gold,
    size: 20,
    bold: true,
    align: 'center',
    valign: 'middle',
    ...edge,
    outlineWidth: 2,
  },
  banner: {
    color: colors.gold,
    size: 26,
    bold: true,
    align: 'center',
    valign: 'middle',
    ...edge,
    outlineWidth: 2,
  },
  name: { color: colors.white, size: 12, align: 'center', ...edge },
  input: { color: colors.white, size: 14, valign: 'middle' },
};

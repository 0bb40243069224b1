/** The platforms through which the game is published. A login contains one of these names. */
export const PlatEnum = {
  ruvo: 'ruvoh5',
  pOrvel: 'orvelh5',
  ondri: 'ondrih5',
  fesko: 'feskoh5',
  pVasko: 'vaskoh5',
  pKelvo: 'kelvoh5',
  pelvu: 'pelvuh5',
} as const;

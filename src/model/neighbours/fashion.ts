/** Clothes, weapon looks and titles that the role owns. */
export const fashion = {
  hasFashion: (_id: number) => false,
  upFashion: (_id: number, _type: number, _isWorn: boolean, _time: number): void => {},
  removeFashion: (_id: number, _type: number): void => {},
  /** A slot of the pack changed: something may now be worn. */
  checkRed: (_itemId: number, _before: number): void => {},
};

/** The bubbles that explain things to a new player. */
export const guide = {
  showGuide: (_step: number): void => {},
  changeConPos: (_kind: number): void => {},
};

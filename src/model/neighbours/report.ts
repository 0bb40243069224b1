/** Tells the publisher how far players come. */
export const report = {
  entered: (): void => {},
};

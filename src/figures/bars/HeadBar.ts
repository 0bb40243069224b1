import type { Component } from '../../toolkit';

/**
 * The bar above a figure's head with its name and, for most kinds, its health. Kinds without health ignore
 * the methods for it.
 */
export interface HeadBar extends Component {
  updateName(name: string): void;
  setNameColor(colour: string): void;
  setNameVis(on: boolean): void;
  setHpVis(on: boolean): void;
  setHpTextVis(on: boolean): void;
  /** Prepares the bar for the next figure that uses it. */
  clear(): void;
}

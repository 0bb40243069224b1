import type { Component } from '../../toolkit';

/** The name, and mostly the health, above a figure. Every kind of bar answers all of these. */
export interface HeadBar extends Component {
  updateName(name: string): void;
  setNameColor(colour: string): void;
  setNameVis(on: boolean): void;
  setHpVis(on: boolean): void;
  setHpTextVis(on: boolean): void;
  /** Nothing of the former owner stays. */
  clear(): void;
}

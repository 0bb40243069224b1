import { DisplayNode } from '../../engine';
import { escapeMarkup, RichText } from '../../toolkit';

/** Pixels between the middle of the cell and the upper edge of the name. */
const ABOVE = 12;
/** Half the width of the area that can be clicked, in pixels. */
const HALF_WIDTH = 45;
/** Height of the area that can be clicked, in pixels. */
const HEIGHT = 17;

/** The name of a drop. A click on it picks the drop up. */
export class SceneItemName extends DisplayNode {
  /** Id of the drop; 0 while the name is in the pool. */
  id = 0;
  private readonly words = this.addChild(new RichText());

  constructor() {
    super();
    this.touchable = false;
    this.words.fontSize = 12;
    this.words.leading = 5;
    this.words.outline = '#000000';
  }

  /** Puts the name over a place on the map, in pixels. */
  moveTo(x: number, y: number): void {
    this.position.set(x, y - ABOVE);
  }

  /** Writes the name. Some names contain markup with their own colours. */
  showName(text: string, colour: string): void {
    this.words.color = colour;
    this.words.text = text.includes('<font') ? text : escapeMarkup(text);
    this.words.x = Math.floor(-this.words.width / 2);
  }

  /** The area that can be clicked is the same for short and long names. */
  override hitTestPoint(stageX: number, stageY: number): boolean {
    const { x, y } = this.fromStage(stageX, stageY);
    return Math.abs(x) <= HALF_WIDTH && y >= 0 && y <= HEIGHT;
  }

  mouseOver(): void {}

  mouseOut(): void {}

  clear(): void {
    this.id = 0;
    this.words.text = '';
    this.removeSelf();
  }
}

import { DisplayNode } from '../../engine';
import { escapeMarkup, RichText } from '../../toolkit';

const ABOVE = 12;
const HALF_WIDTH = 45;
const HEIGHT = 17;

/** The name of an item on the ground. */
export class SceneItemName extends DisplayNode {
  /** The item's; 0 while it is in the pool. */
  id = 0;
  private readonly words = this.addChild(new RichText());

  constructor() {
    super();
    this.touchable = false;
    this.words.fontSize = 12;
    this.words.leading = 5;
    this.words.outline = '#000000';
  }

  moveTo(x: number, y: number): void {
    this.position.set(x, y - ABOVE);
  }

  /** Names with markup bring their own colours. */
  showName(text: string, colour: string): void {
    this.words.color = colour;
    this.words.text = text.includes('<font') ? text : escapeMarkup(text);
    this.words.x = Math.floor(-this.words.width / 2);
  }

  /** The same room for every name, however long. */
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

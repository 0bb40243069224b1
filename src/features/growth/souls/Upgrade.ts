import type { UI_AttrItem } from '../../../gen/Grow';
import type { Component, Controller, List, UiObject } from '../../../toolkit';
import { grownAttributes } from '../../../ui/GrowthLines';
import { ResultEffect } from '../../../ui/ResultEffect';

/** A button with a red dot. */
type Marked = UiObject & { readonly m_isred: Controller };

/** What the pages of war souls and artifacts have in common. */
interface UpgradePage extends Component {
  /** The buttons that choose one of the three artifacts or souls. */
  readonly m_btn1: Marked;
  readonly m_btn2: Marked;
  readonly m_btn3: Marked;
  /** The button that raises the chosen artifact or soul. */
  readonly m_activationBtn: Marked;
  readonly m_attList: List<UI_AttrItem>;
}

/** Position of the effect for a success, over the figure. */
const RESULT = { x: 449, y: 290 };
/** Width of an attribute that shows its next value, too. */
const WIDTH_WITH_NEXT = 392;
/** Width of an attribute at the highest level. */
const WIDTH_ALONE = 194;

const setMark = (button: Marked, isRed: boolean): void => {
  button.m_isred.selectedIndex = isRed ? 1 : 0;
};

/** The part of a page that raises one of three souls or artifacts: its attributes, the red dots, and the success. */
export class Upgrade {
  private readonly result: ResultEffect;

  constructor(private readonly page: UpgradePage) {
    this.result = new ResultEffect(page, RESULT.x, RESULT.y);
  }

  /** Lists the attributes of two levels. `next` is undefined at the highest level. */
  showAttributes(now: object | undefined, next: object | undefined): void {
    const attributes = grownAttributes(now, next);
    const list = this.page.m_attList;
    list.itemRenderer = (i, row) => {
      row.m_attrName.text = `${attributes[i].name}：`;
      row.m_curVal.text = `${attributes[i].value}`;
      row.m_nextVal.text = `${attributes[i].next ?? ''}`;
      row.m_c1.selectedIndex = next ? 0 : 1;
      row.width = next ? WIDTH_WITH_NEXT : WIDTH_ALONE;
    };
    list.numItems = attributes.length;
  }

  /** Updates the red dots of the three buttons, and the one of the button that raises the chosen soul or artifact. */
  showMarks(hasRed: (id: number) => boolean, canRaise: boolean): void {
    const { m_btn1, m_btn2, m_btn3, m_activationBtn } = this.page;
    for (const [i, button] of [m_btn1, m_btn2, m_btn3].entries()) setMark(button, hasRed(i + 1));
    setMark(m_activationBtn, canRaise);
  }

  /** Plays the effect for a success after the player has raised a soul or an artifact. */
  celebrate(): void {
    this.result.play();
  }

  stop(): void {
    this.result.stop();
  }
}

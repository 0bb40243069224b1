import type { UI_AttrItem } from '../../../gen/Grow';
import type { Component, Controller, List, UiObject } from '../../../toolkit';
import { grownAttributes } from '../../../ui/GrowthLines';
import { ResultEffect } from '../../../ui/ResultEffect';

type Marked = UiObject & { readonly m_isred: Controller };

/** The parts that the pages of souls and artifacts have in common. */
interface UpgradePage extends Component {
  readonly m_btn1: Marked;
  readonly m_btn2: Marked;
  readonly m_btn3: Marked;
  readonly m_activationBtn: Marked;
  readonly m_attList: List;
}

/** Where the effect of success shows: over the figure. */
const RESULT = { x: 449, y: 290 };
/** An attribute has a line of its own while there is a next level. */
const [WITH_NEXT, ALONE] = [392, 194];

const setMark = (button: Marked, isRed: boolean): void => {
  button.m_isred.selectedIndex = isRed ? 1 : 0;
};

/** Raises one of three things: what it adds now and next, marks on all that can be done, and how it went. */
export class Upgrade {
  private readonly result: ResultEffect;

  constructor(private readonly page: UpgradePage) {
    this.result = new ResultEffect(page, RESULT.x, RESULT.y);
  }

  showAttributes(now: object | undefined, next: object | undefined): void {
    const attributes = grownAttributes(now, next);
    const { m_attList: list } = this.page;
    list.itemRenderer = (i, cell) => {
      const row = cell as UI_AttrItem;
      row.m_attrName.text = `${attributes[i].name}：`;
      row.m_curVal.text = `${attributes[i].value}`;
      row.m_nextVal.text = `${attributes[i].next ?? ''}`;
      row.m_c1.selectedIndex = next ? 0 : 1;
      row.width = next ? WITH_NEXT : ALONE;
    };
    list.numItems = attributes.length;
  }

  /** Marks the things for which something can be done, and the button when the chosen one can be raised. */
  showMarks(hasRed: (id: number) => boolean, canRaise: boolean): void {
    const { m_btn1, m_btn2, m_btn3, m_activationBtn } = this.page;
    for (const [i, button] of [m_btn1, m_btn2, m_btn3].entries()) setMark(button, hasRed(i + 1));
    setMark(m_activationBtn, canRaise);
  }

  celebrate(): void {
    this.result.play();
  }

  stop(): void {
    this.result.stop();
  }
}

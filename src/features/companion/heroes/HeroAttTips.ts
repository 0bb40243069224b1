import { Popup } from '../../../core/windows/Popup';
import { UI_HeroAttTips } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { fillLines } from '../../../ui/GrowthLines';
import { heroAttributes, labelOf } from './heroAttributes';

/** Whose attributes the pop-up sums up: those of all cards, or those of the formation. */
export const AttKind = { cards: 1, formation: 2 } as const;

const ROW_HEIGHT = 32;
/** Height of the pop-up without its rows. */
const FRAME_HEIGHT = 78;
/** The pop-up is never lower than with this many rows. */
const LEAST_ROWS = 3;

/** A pop-up with the sum of the attributes that all cards or the whole formation give. */
export class HeroAttTips extends Popup<UI_HeroAttTips> {
  /** A value of `AttKind`; 0 until `upAttData` is called. */
  private kind = 0;

  constructor() {
    super(UI_HeroAttTips);
  }

  override InitUI(): void {
    if (this.kind > 0) this.upAttData(this.kind);
  }

  upAttData(kind: number): void {
    this.kind = kind;
    // `InitUI` calls this method again when the content is loaded.
    if (!this.view) return;
    const { view } = this;
    const model = HeroModel.ins();
    const sums = kind === AttKind.cards ? model.getTujianAttVo() : model.getZhengAttvo();
    const places = [
      [view.m_attName1, view.m_attValue1],
      [view.m_attName2, view.m_attValue2],
      [view.m_attName3, view.m_attValue3],
      [view.m_attName4, view.m_attValue4],
      [view.m_attName5, view.m_attValue5],
      [view.m_attName6, view.m_attValue6],
      [view.m_attName7, view.m_attValue7],
      [view.m_attName8, view.m_attValue8],
    ] as const;
    const rows = sums.has ? heroAttributes(sums).slice(0, places.length) : [];
    const attributes = rows.map((row) => ({ name: labelOf(row), value: row.value }));
    view.m_c1.selectedIndex = kind - 1;
    view.m_c2.selectedIndex = rows.length > 0 ? 1 : 0;
    fillLines(places, view.m_c3, attributes);
    this.height = Math.max(rows.length, LEAST_ROWS) * ROW_HEIGHT + FRAME_HEIGHT;
    this.center(true);
  }
}

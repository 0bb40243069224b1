import { BaseView } from '../../../core/windows/BaseView';
import { UI_TotalAttrView } from '../../../gen/Role';
import { type Fashion, FashionModel, FashionState } from '../../../model/role/FashionModel';
import { fillAttributes } from './fillAttributes';

const KINDS = [1, 2, 3, 4];

/** What all gained fashions give together. */
export class TotalAttrView extends BaseView<UI_TotalAttrView> {
  constructor() {
    super(UI_TotalAttrView);
    this.modal = true;
    this.isClearRes = false;
  }

  override InitUI(): void {
    this.center(true);
  }

  override onShown(): void {
    const gained = KINDS.flatMap((type) => FashionModel.ins().refreshStates(type)).filter(
      ({ state }) => state === FashionState.worn || state === FashionState.owned,
    );
    this.view.m_title.text = `当前已激活${gained.length}件时装`;
    fillAttributes(this.view.m_totalAttrList, sumUp(gained));
    this.view.m_none.visible = gained.length === 0;
  }

  override onClickOutside(): void {
    this.hide();
  }
}

/** Adds up the numbers of each column. */
function sumUp(rows: readonly Fashion[]): Record<string, number> {
  const sums: Record<string, number> = {};
  for (const row of rows)
    for (const [key, value] of Object.entries(row))
      if (typeof value === 'number') sums[key] = (sums[key] ?? 0) + value;
  return sums;
}

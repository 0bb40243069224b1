import { BaseView } from '../../../core/windows/BaseView';
import { UI_TotalAttrView } from '../../../gen/Role';
import { type Fashion, FashionModel, FashionState } from '../../../model/role/FashionModel';
import { fillAttributes } from './fillAttributes';

/** The four kinds of fashions. */
const KINDS = [1, 2, 3, 4];

/** A window with the sum of the attributes that the player gets from all his fashions. */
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
    const all = KINDS.flatMap((type) => FashionModel.ins().refreshStates(type));
    const owned = all.filter(({ state }) => state === FashionState.worn || state === FashionState.owned);
    this.view.m_title.text = `当前已激活${owned.length}件时装`;
    fillAttributes(this.view.m_totalAttrList, sumUp(owned));
    this.view.m_none.visible = owned.length === 0;
  }

  override onClickOutside(): void {
    this.hide();
  }
}

/** Adds up the numbers of each column. */
function sumUp(rows: readonly Fashion[]): Record<string, number> {
  const sums: Record<string, number> = {};
  for (const row of rows) {
    for (const [column, value] of Object.entries(row)) {
      if (typeof value === 'number') sums[column] = (sums[column] ?? 0) + value;
    }
  }
  return sums;
}

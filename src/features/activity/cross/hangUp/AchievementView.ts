import { CrossEvent } from '../../../../core/events/CrossEvent';
import { Logger } from '../../../../core/Logger';
import { BaseView } from '../../../../core/windows/BaseView';
import { CrossGuajiBinder, UI_AchieveView, UI_Button6 } from '../../../../gen/CrossGuaji';
import { type ItemClick, Packages, type UiObject } from '../../../../toolkit';
import { AchievementItem } from './AchievementItem';
import { AchievementModel } from './AchievementModel';
import { AchievementVO, AchieveState, StyleType } from './AchievementVO';

/** How many others of a chain are listed when it is unfolded. */
const MOST = 3;
const FAILED = '成就子项初始化未完成，子项序列号：';

/** Gives the rows their behaviour. */
export const AchievementBinderEx = {
  bindAll: (): void => Packages.bind(UI_Button6.URL, AchievementItem),
};

/** The achievements of the hang-up maps, a chain to each row; chains can be unfolded, one at a time. */
export class AchievementView extends BaseView<UI_AchieveView> {
  private rows: readonly AchievementVO[] = [];
  /** The unfolded chain. */
  private unfolded = '';

  constructor() {
    super(UI_AchieveView);
    this.modal = true;
    CrossGuajiBinder.bindAll();
    AchievementBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_list: list } = this.view;
    list.renderOwner = this;
    list.itemRenderer = this.showRow;
    list.listen<ItemClick>('clickItem', this, ({ index }) => this.turn(this.rows[index]));
    this.center(true);
  }

  override onShown(): void {
    AchievementModel.ins().isClosed = false;
    this.scope.on(CrossEvent.UPDATE_GUAJI_ACHIEVE, this.fill);
    this.fill();
  }

  override onHide(): void {
    AchievementModel.ins().isClosed = true;
  }

  private fill(): void {
    this.rows = AchievementModel.ins().showAchInfo.flatMap((head) => {
      const chain = AchievementModel.ins().chainOf(head.achievementType, head.type);
      if (chain.length < 2) return [head];
      const more = new AchievementVO().copy(head);
      more.styleType = StyleType.more;
      return [head, ...(head.chain === this.unfolded ? othersOf(chain, head) : []), more];
    });
    this.view.m_list.numItems = this.rows.length;
  }

  /** Only the row that unfolds a chain does anything; a click on its button is the row's own matter. */
  private turn(row: AchievementVO | undefined): void {
    if (row?.styleType !== StyleType.more) return;
    const isFolding = row.chain === this.unfolded;
    this.unfolded = isFolding ? '' : row.chain;
    this.fill();
    // Who folds a chain sees its head again.
    if (isFolding) this.view.m_list.scrollTo(this.rows.findIndex(({ chain }) => chain === row.chain));
  }

  private showRow(index: number, cell: UiObject): void {
    if (!(cell instanceof AchievementItem)) {
      Logger.error(FAILED, index);
      return;
    }
    cell.initItem();
    cell.setData(this.rows[index], this.unfolded);
  }
}

/** What comes after the head and isn't done; then what is done, from the highest down. */
function othersOf(chain: readonly AchievementVO[], head: AchievementVO): readonly AchievementVO[] {
  const isDone = ({ achieveState }: AchievementVO) => achieveState === AchieveState.claimed;
  const open = chain.filter((one) => !isDone(one) && one.subType > head.subType);
  const done = chain.filter((one) => isDone(one) && one.subType !== head.subType);
  done.sort((one, other) => other.subType - one.subType);
  return [...open, ...done].slice(0, MOST);
}

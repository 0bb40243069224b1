import { CrossEvent } from '../../../../core/events/CrossEvent';
import { Logger } from '../../../../core/Logger';
import { BaseView } from '../../../../core/windows/BaseView';
import { CrossGuajiBinder, UI_AchieveView, UI_Button6 } from '../../../../gen/CrossGuaji';
import { Packages, type UiObject } from '../../../../toolkit';
import { AchievementItem } from './AchievementItem';
import { AchievementModel } from './AchievementModel';
import { AchievementVO, AchieveState, StyleType } from './AchievementVO';

/** How many achievements an unfolded chain shows below its first row. */
const MAX_MEMBERS = 3;
/** The start of the log message if a row has the wrong class. The index of the row follows. */
const WRONG_CLASS = '成就子项初始化未完成，子项序列号：';

/** Connects the rows of the list with the class `AchievementItem`. */
export const AchievementBinderEx = {
  bindAll: (): void => Packages.bind(UI_Button6.URL, AchievementItem),
};

/**
 * The window with the achievements of the maps for automatic fights. Achievements that build on each other form a
 * chain, of which the window shows only one. The player can unfold one chain at a time to see the others.
 */
export class AchievementView extends BaseView<UI_AchieveView> {
  private rows: readonly AchievementVO[] = [];
  /** Name of the unfolded chain; '' for none. */
  private unfoldedChain = '';

  constructor() {
    super(UI_AchieveView);
    this.modal = true;
    CrossGuajiBinder.bindAll();
    AchievementBinderEx.bindAll();
  }

  override InitUI(): void {
    const list = this.view.m_list;
    list.renderOwner = this;
    list.itemRenderer = this.showRow;
    list.listen('clickItem', this, ({ index }) => this.onRowClick(this.rows[index]));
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
    this.rows = AchievementModel.ins().showAchInfo.flatMap((head) => this.rowsFor(head));
    this.view.m_list.numItems = this.rows.length;
  }

  /** The rows of a chain: its head, the others if it is unfolded, and the row that unfolds or folds it. */
  private rowsFor(head: AchievementVO): readonly AchievementVO[] {
    const chain = AchievementModel.ins().chainOf(head.achievementType, head.type);
    if (chain.length < 2) return [head];
    const more = new AchievementVO().copy(head);
    more.styleType = StyleType.more;
    const members = head.chain === this.unfoldedChain ? membersOf(chain, head) : [];
    return [head, ...members, more];
  }

  /** Unfolds or folds a chain, if the player has clicked the row for that. */
  private onRowClick(row: AchievementVO | undefined): void {
    if (row?.styleType !== StyleType.more) return;
    const isFolding = row.chain === this.unfoldedChain;
    this.unfoldedChain = isFolding ? '' : row.chain;
    this.fill();
    // The rows below have moved up: scroll to the head of the chain that was folded.
    if (isFolding) this.view.m_list.scrollTo(this.rows.findIndex(({ chain }) => chain === row.chain));
  }

  private showRow(index: number, cell: UiObject): void {
    if (!(cell instanceof AchievementItem)) {
      Logger.error(WRONG_CLASS, index);
      return;
    }
    cell.initItem();
    cell.setData(this.rows[index], this.unfoldedChain);
  }
}

/**
 * The achievements that an unfolded chain shows below its first row (`head`): those that follow it, and then the
 * claimed ones, last one first.
 */
function membersOf(chain: readonly AchievementVO[], head: AchievementVO): readonly AchievementVO[] {
  const isClaimed = ({ achieveState }: AchievementVO) => achieveState === AchieveState.claimed;
  const ahead = chain.filter((one) => !isClaimed(one) && one.subType > head.subType);
  const claimed = chain.filter((one) => isClaimed(one) && one.subType !== head.subType);
  claimed.sort((a, b) => b.subType - a.subType);
  return [...ahead, ...claimed].slice(0, MAX_MEMBERS);
}

import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { Stage } from '../../../engine';
import { UI_GetNewIem, UI_NewSkillAlert } from '../../../gen/Main';
import { UI_newactivity } from '../../../gen/Newactivity';
import { SkillModel } from '../../../model/skill/SkillModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { ItemPickUpManager } from '../../../play/auto/ItemPickUpManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { isReading, whenCalm } from '../../../ui/whenCalm';
import { GuideTypeEnum } from '../../task/guide/guideTables';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { GameMessage } from '../GameMessage';
import { GetPreView, type PreviewRecord } from './GetPreView';
import { NewActivityAlert } from './NewActivityAlert';
import { isWorthOffering, type NewItem, type NewItemQueue, NewsAlert } from './NewsAlert';
import { NewsSkillAlert } from './NewsSkillAlert';

const FROM_RIGHT = 450;
const ITEM_Y = 230;
/** Skills of this type are learned quietly: they go to the bar at once. */
const QUIET = 3;

/** Tells the player, one after the other, what is new: items, skills, functions, and what he is given. */
export abstract class NewsNotices extends BaseClass implements NewItemQueue {
  private readonly goodList: NewItem[] = [];
  /** Items that have had their turn, or will, since the notice last hid. */
  private readonly gIds = new Set<number>();
  private readonly funAry: number[] = [];
  private news: NewsAlert | null = null;
  private skillNews: NewsSkillAlert | null = null;
  private functionNews: NewActivityAlert | null = null;
  preview: GetPreView | null = null;

  /** Offers an item that has come into the bag; without one, the next that waits. */
  onAddGood(item: NewItem | null = null): void {
    if (item && !this.gIds.has(item.id)) {
      this.gIds.add(item.id);
      this.goodList.push(item);
    }
    this.upGoodsInfo();
  }

  upGoodsInfo(): void {
    if (this.news?.isShow) return;
    if (this.news?.isShowing && !isReading() && this.offerNext()) return;
    this.news?.hideImmediately();
    if (this.goodList.length > 0) {
      const offer = () => (this.offerNext() ? this.news : null);
      whenCalm({ owner: this.goodList, view: UI_GetNewIem, show: offer, besideFights: true });
    }
    if (this.news?.isShow || !TaskGuideManager.ins().isNewsAlert) return;
    TaskGuideManager.ins().isNewsAlert = false;
    TaskGuideManager.ins().resume();
  }

  onNewsHidden(): void {
    this.gIds.clear();
    for (const { id } of this.goodList) this.gIds.add(id);
  }

  /** Brings the notice of a new item before all other windows. */
  changeWin(): void {
    if (this.news?.isShowing) this.news.bringToFront();
  }

  /** Announces a function that opened; without one, the next that waits. */
  onShowFunIcon(id = 0): void {
    if (id > 0) this.funAry.push(id);
    if (this.functionNews?.isShow) return;
    if (this.functionNews?.isShowing && !isReading()) {
      this.announceNext();
      return;
    }
    this.functionNews?.hideImmediately();
    if (this.funAry.length > 0)
      whenCalm({ owner: this.funAry, view: UI_newactivity, show: () => this.announceNext() });
  }

  private announceNext(): NewActivityAlert {
    this.functionNews ??= new NewActivityAlert(
      (cutOff) => this.onShowFunIcon(cutOff),
      () => this.isSkillAlertExist(),
    );
    const notice = this.functionNews;
    for (let next = this.funAry.shift(); next !== undefined; next = this.funAry.shift()) {
      if (!notice.upFunction(next)) continue;
      if (!notice.isShowing) notice.show();
      return notice;
    }
    notice.hideImmediately();
    return notice;
  }

  checkWaitFun(id: number): boolean {
    return this.funAry.includes(id);
  }

  getNewActAlet(): NewActivityAlert | null {
    return this.functionNews;
  }

  isNewActAletExist(): boolean {
    return this.functionNews?.isShowing ?? false;
  }

  /** A skill was learned or raised; only a new one that waits for its place on the bar is told of. */
  onNewSkillHander(id: number): void {
    const skills = SkillModel.ins();
    if (skills.records.getSkillLv(id) !== 1 || !skills.learned.noShowSkill.includes(id)) return;
    if (ConfigData.ins().Skills[id]?.type === QUIET) {
      GameMessage.ins().timeOutUp(id, 0);
      return;
    }
    if (!isReading()) {
      this.tellSkill(id);
      return;
    }
    // Several may be learned in a row: all are on the bar at once, and the news of the last takes the place of the others.
    GameMessage.ins().timeOutUp(id);
    whenCalm({
      owner: SkillModel,
      view: UI_NewSkillAlert,
      show: () => this.tellSkill(id),
      besideFights: true,
    });
  }

  isSkillAlertExist(): boolean {
    return this.skillNews?.isShowing ?? false;
  }

  /** Reveals something that the player is given. */
  showGetPreView(record: PreviewRecord): void {
    if (TaskGuideManager.ins().getGuide(GuideTypeEnum.getPre, false)) OnHookManager.ins().stop();
    this.preview ??= new GetPreView(() => this.onPreviewOver());
    this.preview.upData(record);
    this.preview.show();
  }

  private onPreviewOver(): void {
    const guide = TaskGuideManager.ins();
    const wasFirstCompanion = TaskTraceModel.ins().isGetPreView;
    TaskTraceModel.ins().isGetPreView = false;
    if (guide.getGuide(GuideTypeEnum.getPre, false)) ItemPickUpManager.ins().autoOnHookPick();
    if (!wasFirstCompanion) return;
    guide.isPreviewDue = false;
    guide.resume();
  }

  private tellSkill(id: number): NewsSkillAlert {
    this.skillNews ??= new NewsSkillAlert(() => {
      if (this.isNewActAletExist()) this.functionNews?.onResize();
    });
    this.skillNews.upSkill(id);
    this.skillNews.show();
    return this.skillNews;
  }

  /** False when nothing that waits is worth it any more. */
  private offerNext(): boolean {
    let item = this.goodList.shift();
    while (item && !isWorthOffering(item)) item = this.goodList.shift();
    if (item) this.offer(item);
    return item !== undefined;
  }

  private offer(item: NewItem): void {
    this.news ??= new NewsAlert(this);
    const { news } = this;
    TaskGuideManager.ins().isNewsAlert = true;
    news.upItem(item);
    if (news.isShowing) return;
    news.show();
    news.setXY(Math.trunc(Stage.width - FROM_RIGHT), ITEM_Y);
  }
}

import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { Stage } from '../../../engine';
import { UI_GetNewIem, UI_NewSkillAlert } from '../../../gen/Main';
import { UI_newactivity } from '../../../gen/Newactivity';
import { SkillModel } from '../../../model/skill/SkillModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { ItemPickUpManager } from '../../../play/auto/ItemPickUpManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { isReading, isReadingNow, whenCalm } from '../../../ui/whenCalm';
import { GuideTypeEnum } from '../../task/guide/guideTables';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { GameMessage } from '../GameMessage';
import { GetPreView, type PreviewRecord } from './GetPreView';
import { NewActivityAlert } from './NewActivityAlert';
import { isWorthOffering, type NewItem, type NewItemQueue, NewsAlert } from './NewsAlert';
import { NewsSkillAlert } from './NewsSkillAlert';

/** Position of the window that offers new items, in pixels: from the right edge of the screen, and from the top. */
const ITEM_FROM_RIGHT = 450;
const ITEM_Y = 230;
/** Value of `type` for skills that aren't announced, but only appear on the skill bar. */
const WITHOUT_NOTICE = 3;

/**
 * Shows the player what he has got: items, skills, and functions of the game that he can use now. If there are
 * several of one kind, they are shown one after the other.
 */
export abstract class NewsNotices extends BaseClass implements NewItemQueue {
  /** The items that will be offered next. */
  private readonly goodList: NewItem[] = [];
  /** Ids of the items that were added since the window last closed. They aren't added a second time. */
  private readonly gIds = new Set<number>();
  /** Ids of the game functions that will be announced next. */
  private readonly funAry: number[] = [];
  private itemNotice: NewsAlert | null = null;
  private skillNotice: NewsSkillAlert | null = null;
  private functionNotice: NewActivityAlert | null = null;
  /** The window that presents a new companion, pet or card; null until it is needed. */
  preview: GetPreView | null = null;

  /** Adds `item` to the new items, if it is given. If no item is being offered, offers the next one. */
  onAddGood(item: NewItem | null = null): void {
    if (item && !this.gIds.has(item.id)) {
      this.gIds.add(item.id);
      this.goodList.push(item);
    }
    this.upGoodsInfo();
  }

  /** Offers the next item. If there is none, closes the window. */
  upGoodsInfo(): void {
    if (this.itemNotice?.isShow) return;
    // If the window is still visible after the last item, show the next item in it.
    if (this.itemNotice?.isShowing && !isReadingNow() && this.offerNextItem()) return;
    this.itemNotice?.hideImmediately();
    if (this.goodList.length > 0) {
      const show = () => (this.offerNextItem() ? this.itemNotice : null);
      whenCalm({ owner: this.goodList, view: UI_GetNewIem, show, besideFights: true, whileAway: true });
    }
    if (this.itemNotice?.isShow || !TaskGuideManager.ins().isNewsAlert) return;
    TaskGuideManager.ins().isNewsAlert = false;
    TaskGuideManager.ins().resume();
  }

  onNewsHidden(): void {
    this.gIds.clear();
    for (const { id } of this.goodList) this.gIds.add(id);
  }

  /** Moves the window that offers a new item above all other windows. */
  changeWin(): void {
    if (this.itemNotice?.isShowing) this.itemNotice.bringToFront();
  }

  /** Offers the next item that is still useful to the player. Returns false if there is none. */
  private offerNextItem(): boolean {
    let item = this.goodList.shift();
    while (item && !isWorthOffering(item)) item = this.goodList.shift();
    if (!item) return false;
    this.itemNotice ??= new NewsAlert(this);
    const notice = this.itemNotice;
    TaskGuideManager.ins().isNewsAlert = true;
    notice.upItem(item);
    if (!notice.isShowing) {
      notice.show();
      notice.setXY(Math.trunc(Stage.width - ITEM_FROM_RIGHT), ITEM_Y);
    }
    return true;
  }

  /**
   * Adds the function `id` to those that will be announced, if it isn't 0. If none is being announced, announces the
   * next one.
   */
  onShowFunIcon(id = 0): void {
    if (id > 0) this.funAry.push(id);
    if (this.functionNotice?.isShow) return;
    if (this.functionNotice?.isShowing && !isReading()) {
      this.announceNextFunction();
      return;
    }
    this.functionNotice?.hideImmediately();
    if (this.funAry.length > 0)
      whenCalm({ owner: this.funAry, view: UI_newactivity, show: () => this.announceNextFunction() });
  }

  /** Announces the next function that is in the table. If there is none, closes the window. */
  private announceNextFunction(): NewActivityAlert {
    this.functionNotice ??= new NewActivityAlert(
      (interrupted) => this.onShowFunIcon(interrupted),
      () => this.isSkillAlertExist(),
    );
    const notice = this.functionNotice;
    for (let id = this.funAry.shift(); id !== undefined; id = this.funAry.shift()) {
      const isAnnounced = notice.upFunction(id);
      if (!isAnnounced) continue;
      if (!notice.isShowing) notice.show();
      return notice;
    }
    notice.hideImmediately();
    return notice;
  }

  /** Whether a function will be announced soon. */
  checkWaitFun(id: number): boolean {
    return this.funAry.includes(id);
  }

  getNewActAlet(): NewActivityAlert | null {
    return this.functionNotice;
  }

  isNewActAletExist(): boolean {
    return this.functionNotice?.isShowing ?? false;
  }

  /**
   * Called when a skill has reached a new level. If the player has just learned the skill, it is announced before it
   * appears on the skill bar.
   */
  onNewSkillHander(id: number): void {
    const skills = SkillModel.ins();
    const isNew = skills.records.getSkillLv(id) === 1 && skills.learned.noShowSkill.includes(id);
    if (!isNew) return;
    if (ConfigData.ins().Skills[id]?.type === WITHOUT_NOTICE) {
      GameMessage.ins().timeOutUp(id, 0);
      return;
    }
    if (!isReading()) {
      this.showNewSkill(id);
      return;
    }
    // The player may learn several skills while he has a window open. They appear on the skill bar immediately, and
    // only the last one is announced when he has closed the window.
    GameMessage.ins().timeOutUp(id);
    const show = () => this.showNewSkill(id);
    whenCalm({ owner: SkillModel, view: UI_NewSkillAlert, show, besideFights: true });
  }

  isSkillAlertExist(): boolean {
    return this.skillNotice?.isShowing ?? false;
  }

  private showNewSkill(id: number): NewsSkillAlert {
    this.skillNotice ??= new NewsSkillAlert(() => {
      if (this.isNewActAletExist()) this.functionNotice?.onResize();
    });
    this.skillNotice.upSkill(id);
    this.skillNotice.show();
    return this.skillNotice;
  }

  /** Opens the window that presents a new companion, pet or card. */
  showGetPreView(record: PreviewRecord): void {
    if (hasPreviewGuide()) OnHookManager.ins().stop();
    this.preview ??= new GetPreView(() => this.onPreviewClosed());
    this.preview.upData(record);
    this.preview.show();
  }

  private onPreviewClosed(): void {
    const guide = TaskGuideManager.ins();
    const wasFirstCompanion = TaskTraceModel.ins().isGetPreView;
    TaskTraceModel.ins().isGetPreView = false;
    if (hasPreviewGuide()) ItemPickUpManager.ins().autoOnHookPick();
    if (!wasFirstCompanion) return;
    guide.isPreviewDue = false;
    guide.resume();
  }
}

/** Whether the main task has a guide that starts after this window. */
const hasPreviewGuide = () => TaskGuideManager.ins().getGuide(GuideTypeEnum.getPre, false);

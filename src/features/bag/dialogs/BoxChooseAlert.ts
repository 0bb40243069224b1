import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_BoxChoose, type UI_BoxChooseCell } from '../../../gen/Bag';
import { BagEvent } from '../../../model/item/events';
import { ItemService } from '../../../model/item/ItemService';
import { itemOf, type SItem } from '../../../model/item/SItem';
import { flyFrom } from '../../../ui/rewards';
import { TipManager } from '../../../ui/tips/TipManager';

/** An item of a box, as the table lists it. The third and fourth values are only for the server. */
type Reward = readonly (number | string | undefined)[];

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** The contents of boxes, by the item id of the box. `type` 2 means that the player chooses one of the items. */
    Gift: Table<{ type: number; Rewards: Reward[] }>;
  }
}

/** `type` of boxes from which the player chooses one item. */
const CHOICE = 2;
/** Index of the job in a `Reward`. Only players of this job can choose the item; 0 or nothing allows all jobs. */
const JOB = 4;
/** The server's answer when the player gets the chosen item. */
const SUCCESS = '1';
/** Distance in pixels between the corner of a cell and the icon that flies from it to the bag. */
const INSET = 20;

/** The window in which the player chooses one of the items in a box. */
export class BoxChooseAlert extends BaseView<UI_BoxChoose> {
  /** The box whose items are shown. */
  private currData: SItem | null = null;
  private dataAry: Reward[] = [];
  /** Index of the chosen item; −1 for none. */
  private cIndex = -1;

  constructor() {
    super(UI_BoxChoose);
    this.modal = true;
    this.isClearRes = false;
    this.center(true);
  }

  override InitUI(): void {
    const { m_list, m_leftbtn, m_rightbtn, m_okBtn } = this.view;
    m_list.itemRenderer = (i, cell) => this.showReward(i, cell);
    m_list.listen('clickItem', this, ({ index }) => this.onReward(index));
    m_leftbtn.onClick(this, () => this.moveChoice(-1));
    m_rightbtn.onClick(this, () => this.moveChoice(1));
    m_okBtn.onClick(this, this.onSure);
    this.fill();
  }

  /** Sets the box. Call `show` afterwards. */
  update(item: unknown): void {
    this.currData = item as SItem;
    if (this.view) this.fill();
  }

  override onShown(): void {
    this.scope.on(BagEvent.UPDATE_ITEMSELFBOX, this.onAnswer);
  }

  override onHide(): void {
    this.currData = null;
    this.dataAry = [];
    this.view.m_list.numItems = 0;
  }

  private fill(): void {
    const { currData: box, view } = this;
    if (!box) return;
    const { name1 = '', field4 = '' } = box.getLocalInfo ?? {};
    view.m_name.text = name1;
    view.m_name.color = field4;
    const gift = ConfigData.ins().Gift[box.configId];
    const isChoice = gift?.type === CHOICE;
    this.dataAry = isChoice ? gift.Rewards.filter(isForOwnJob) : [];
    view.m_list.numItems = this.dataAry.length;
    this.choose(-1);
    if (!isChoice) notices.tip('自选配置有误！');
  }

  private showReward(index: number, { m_item }: UI_BoxChooseCell): void {
    const [configId, num] = this.dataAry[index];
    const item = itemOf(Number.parseInt(`${configId}`, 10), Number.parseInt(`${num}`, 10));
    item.id = index;
    m_item.isShowClickTips = false;
    m_item.setData(item, index, -1);
    m_item.m_c1.selectedIndex = 0;
  }

  /**
   * The first click on an item chooses it, the next one shows its tip. A tip at the first click would cover the button
   * that takes the item.
   */
  private onReward(index: number): void {
    const info = this.view.m_list.getItem(index)?.m_item.info;
    if (index !== this.cIndex) this.choose(index);
    else if (info) TipManager.ins().showPopItemTip(info);
  }

  private choose(index: number): void {
    const { m_list, m_leftbtn, m_rightbtn, m_okBtn } = this.view;
    this.cIndex = index;
    m_list.selectedIndex = index;
    m_okBtn.enabled = index >= 0;
    m_leftbtn.visible = index > 0;
    m_rightbtn.visible = index < this.dataAry.length - 1;
  }

  /** Chooses the next item (1) or the previous one (−1). */
  private moveChoice(by: number): void {
    const index = Math.min(Math.max(this.cIndex + by, 0), this.dataAry.length - 1);
    if (index < 0) return;
    this.choose(index);
    this.view.m_list.scrollTo(index);
  }

  private onSure(): void {
    const [selectItemId] = this.dataAry[this.cIndex] ?? [];
    if (!this.currData || selectItemId === undefined) return;
    const choice = { itemId: this.currData.configId, selectItemId: Number(selectItemId) };
    ItemService.ins().chooseFromBox(JSON.stringify(choice));
  }

  private onAnswer(result: string): void {
    if (`${result}` !== SUCCESS) return;
    if (this.currData) flyFrom(this.view.m_list.getItem(this.cIndex), this.currData.configId, INSET);
    this.hide();
  }
}

const isForOwnJob = (reward: Reward): boolean => !reward[JOB] || Number(reward[JOB]) === GConst.MYJOB;

import { BaseClass } from '../../core/BaseClass';
import { ItemConst } from '../../core/constants/ItemConst';
import { GameEvent } from '../../core/events/GameEvent';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { EventConsts } from '../../core/windows/BaseView';
import { featurePopups } from '../../core/windows/featurePopups';
import { Pointer } from '../../engine';
import { BagModel } from '../../model/item/BagModel';
import { ItemEvent } from '../../model/item/events';
import { itemOf, type SItem } from '../../model/item/SItem';
import { PlatHelper } from '../../model/platform/PlatHelper';
import { Root, type RootWindow } from '../../toolkit';
import { SceneEvent } from '../../world/events';
import type { MenuRequest } from '../menus/menuKeys';
import { ItemTips } from './ItemTips';

/** The item pop-up to come back to when the one over it closes. */
export interface TipsToReturnTo {
  data: SItem;
  isShowChannel: boolean;
  hasEquip: boolean;
  isRimeMenu: boolean;
}

/** What only explains something. */
const TIPS = ['PopItemTips', 'SkillTips', 'HeroTips'] as const;
const RETURN_MS = 100;
const COMPANION_TALISMAN = 19;

/** The one way to the pop-ups that explain a thing; each is made once and used again. */
export class TipManager extends BaseClass {
  itemTips: ItemTips | null = null;
  lastTipsData: TipsToReturnTo | null = null;
  /** The window in which stands what is explained. */
  private source: RootWindow | null = null;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(ItemEvent.SHOW_POP_MENU, this, this.showPopMenu);
    bus.register(GameEvent.ITEM_TIPS_REMOVE, this, this.onYaoShuangShowTips);
    bus.register(SceneEvent.LOADING, this, () => this.hideAllTip());
    bus.register(EventConsts.VIEW_CLOSE, this, (_name, window) => {
      if (window === this.source) this.hideAllTip();
    });
  }

  /** Opens the pop-up of an item, beside what is worn in its place. */
  showPopItemTip(
    item: SItem,
    channelItem = -1,
    showsChannels = false,
    _isBagItem = false,
    hasEquip = false,
    isBranded = false,
  ): void {
    const row = item.getLocalInfo;
    if (!row) return;
    if (row.type === 0 && row.subtype === COMPANION_TALISMAN) {
      const [companion] = row.useParams;
      if (companion !== undefined) this.alertHuanTips(Number(companion));
      return;
    }
    const bag = BagModel.ins();
    const isLoose = item.containerId !== BagModel.ID_EQUIP && bag.isItemEquip(item.configId);
    const worn = isLoose ? bag.getItemInfoByInventorytype(BagModel.ID_EQUIP, row.inventorytype) : undefined;
    this.noteSource();
    featurePopups.open('PopItemTips', (tips) =>
      tips.update(item, worn ?? null, channelItem, showsChannels, hasEquip, isBranded),
    );
  }

  /** One explanation may lead to another: all belong to the window of the first. */
  private noteSource(): void {
    const tips = TIPS.map((name) => featurePopups.peek(name));
    const window = Root.windowOf(Pointer.nodeAt(Pointer.x, Pointer.y));
    if (!tips.some((tip) => tip === window)) this.source = window;
  }

  /** Fills the tip that is a window of its own; whoever wants it shows it. */
  showItemTip(item: SItem, ..._more: unknown[]): void {
    this.itemTips ??= new ItemTips();
    this.itemTips.update(item, false);
  }

  /** Opens the pop-up of a kind of item, with the ways to get it. */
  showObtainAlert(itemId: number, showsChannels = true, returnTo: TipsToReturnTo | null = null): void {
    // What the second half of a double click lacks, the first has just spent.
    if (Pointer.click?.isSecond) return;
    if (itemId === ItemConst.YUAN_BAO) {
      PlatHelper.ins().offerRecharge();
      return;
    }
    this.lastTipsData = returnTo;
    this.showPopItemTip(itemOf(itemId), -1, showsChannels);
  }

  /** The window in which the item was clicked says what can be done with it; some items have other pop-ups. */
  showPopMenu({ max, min }: MenuRequest): void {
    featurePopups.peek('PopItemTips')?.showPop(max, min);
  }

  hideAllTip(): void {
    this.lastTipsData = this.source = null;
    for (const name of TIPS) featurePopups.peek(name)?.hideImmediately();
  }

  /** Explains a skill; a level of −1 is the own player's. `forCompanions` offers to put it into their slots. */
  showSkillTip(skill: number, level = -1, align = 'center', forCompanions = false): void {
    this.noteSource();
    featurePopups.open('SkillTips', (tips) => tips.upSkillData(skill, level, align, forCompanions));
  }

  /** Tells about a companion. */
  alertHuanTips(companion: number): void {
    if (companion <= 0) return;
    this.noteSource();
    featurePopups.open('HeroTips', (tips) => tips.onUpHuan(companion));
  }

  private onYaoShuangShowTips(): void {
    if (this.lastTipsData) TimerManager.once(RETURN_MS, this, this.returnToTips);
  }

  private returnToTips(): void {
    const { lastTipsData: last } = this;
    if (!last) return;
    this.lastTipsData = null;
    this.showPopItemTip(last.data, -1, last.isShowChannel, false, last.hasEquip, last.isRimeMenu);
  }
}

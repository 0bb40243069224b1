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

/**
 * The data of an item pop-up that was replaced by another one, and opens again when that one closes. The fields are
 * those of `PopItemTips`.
 */
export interface TipsToReturnTo {
  data: SItem;
  isShowChannel: boolean;
  hasEquip: boolean;
  isRimeMenu: boolean;
}

/** The pop-ups that only explain something. */
const TIPS = ['PopItemTips', 'SkillTips', 'HeroTips'] as const;
/** Milliseconds between the closing of a pop-up and the return of the earlier one. */
const RETURN_MS = 100;
/** Subtype of the items that belong to a companion. Their pop-up explains the companion. */
const COMPANION_TALISMAN = 19;

/** Opens the pop-ups that explain items, skills and companions. There is one of each kind. */
export class TipManager extends BaseClass {
  itemTips: ItemTips | null = null;
  /** The item pop-up to which the player returns; null for none. */
  lastTipsData: TipsToReturnTo | null = null;
  /** The window in which the player clicked. When it closes, the pop-ups close, too. */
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

  /**
   * Opens the pop-up of an item, with the piece beside it that the player wears in the same slot. The arguments after
   * the item are those of `PopItemTips.update`.
   */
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
    if (row.type === ItemConst.BIG_TYPE_0 && row.subtype === COMPANION_TALISMAN) {
      const [companion] = row.useParams;
      if (companion !== undefined) this.alertHuanTips(Number(companion));
      return;
    }
    const worn = findWorn(item, row.inventorytype) ?? null;
    this.rememberSource();
    featurePopups.open('PopItemTips', (tips) =>
      tips.update(item, { worn, slotToFill: channelItem, showsChannels, hasEquip, isBranded }),
    );
  }

  /** Remembers the clicked window. A click in a pop-up can open the next one: they all belong to the first window. */
  private rememberSource(): void {
    const tips = TIPS.map((name) => featurePopups.peek(name));
    const window = Root.windowOf(Pointer.nodeAt(Pointer.x, Pointer.y));
    if (!tips.some((tip) => tip === window)) this.source = window;
  }

  /** Fills the tip window `itemTips`, but doesn't open it. */
  showItemTip(item: SItem, ..._more: unknown[]): void {
    this.itemTips ??= new ItemTips();
    this.itemTips.update(item, false);
  }

  /** Opens the pop-up of an item by its id, with the ways to get it. For ingots the recharge window opens instead. */
  showObtainAlert(itemId: number, showsChannels = true, returnTo: TipsToReturnTo | null = null): void {
    // The first click of a double click may have used the player's last item. The second click must not show that the
    // item is missing.
    if (Pointer.click?.isSecond) return;
    if (itemId === ItemConst.YUAN_BAO) {
      PlatHelper.ins().offerRecharge();
      return;
    }
    this.lastTipsData = returnTo;
    this.showPopItemTip(itemOf(itemId), -1, showsChannels);
  }

  /**
   * Adds a menu of actions to the item pop-up. Does nothing if this pop-up was never opened, because the item has
   * another kind of pop-up.
   */
  showPopMenu({ max, min }: MenuRequest): void {
    featurePopups.peek('PopItemTips')?.showPop(max, min);
  }

  hideAllTip(): void {
    this.lastTipsData = null;
    this.source = null;
    for (const name of TIPS) featurePopups.peek(name)?.hideImmediately();
  }

  /**
   * Explains a skill at a level; −1 is the level that the player has learned. With `forCompanions` the pop-up offers to
   * give the skill to a companion.
   */
  showSkillTip(skill: number, level = -1, align = 'center', forCompanions = false): void {
    this.rememberSource();
    featurePopups.open('SkillTips', (tips) => tips.upSkillData(skill, level, align, forCompanions));
  }

  /** Explains a companion. */
  alertHuanTips(companion: number): void {
    if (companion <= 0) return;
    this.rememberSource();
    featurePopups.open('HeroTips', (tips) => tips.onUpHuan(companion));
  }

  /** Runs when the item pop-up has closed. If it had replaced an earlier one, that one opens again. */
  private onYaoShuangShowTips(): void {
    if (this.lastTipsData) TimerManager.once(RETURN_MS, this, this.returnToTips);
  }

  private returnToTips(): void {
    const last = this.lastTipsData;
    if (!last) return;
    this.lastTipsData = null;
    this.showPopItemTip(last.data, -1, last.isShowChannel, false, last.hasEquip, last.isRimeMenu);
  }
}

/** The piece that the player wears in the slot of an item, unless the item is worn itself or isn't equipment. */
function findWorn(item: SItem, slot: number): SItem | undefined {
  const bag = BagModel.ins();
  if (item.containerId === BagModel.ID_EQUIP || !bag.isItemEquip(item.configId)) return undefined;
  return bag.getItemInfoByInventorytype(BagModel.ID_EQUIP, slot);
}

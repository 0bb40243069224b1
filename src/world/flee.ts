import { ItemConst } from '../core/constants/ItemConst';
import { GameEvent } from '../core/events/GameEvent';
import { Observer } from '../core/Observer';
import { Clock } from '../engine';
import { BagModel } from '../model/item/BagModel';
import { ItemService } from '../model/item/ItemService';
import { ownItems } from '../model/item/ownItems';
import { CopyTypeModel } from '../model/map/CopyTypeModel';
import { journey } from '../model/map/journey';
import { SettingModel } from '../model/settings/SettingModel';

/** After a scroll was used or bought, no other one is used for this time, because the player is about to leave. */
const HELP_MS = 1000;
/** If the number of scrolls hasn't changed after this time, the server has refused the request. */
const LOST_MS = 3000;

/** The last request to use or buy a scroll: its item id, how many the player had then, and the time. */
let last = { item: 0, count: 0, at: Number.NEGATIVE_INFINITY };

/** Whether the last request may still help. Until then further hits don't use more scrolls. */
function isHelpComing(): boolean {
  const elapsed = Clock.now - last.at;
  if (elapsed < HELP_MS) return true;
  if (elapsed >= LOST_MS) return false;
  return BagModel.ins().getItemCount(last.item) === last.count;
}

/** Uses a scroll. If the player has none, buys some. Returns whether one was used. */
function useOrBuyScroll(item: number): boolean {
  const count = BagModel.ins().getItemCount(item);
  const hasScroll = ownItems.hasItem(item);
  const isRequested = hasScroll ? ownItems.useItem(item) : ItemService.ins().checkAutoBuyItem(item);
  if (isRequested) last = { item, count, at: Clock.now };
  const isUsed = isRequested && hasScroll;
  if (isUsed) Observer.ins().notify(GameEvent.ITEM_USED, [item]);
  return isUsed;
}

/**
 * Uses a scroll to escape from a fight when the own player's health, in percent, is as low as he has set. The scroll
 * that leads to the main city comes first, then the one that leads to a random place.
 */
export function flee(health: number): void {
  if (CopyTypeModel.ins().isInOwnFight() || isHelpComing()) return;
  const { hpAutoBack, hpAutoBackValue, hpAutoTrans, hpAutoTransValue } = SettingModel.ins().data;
  // Where leaving would cost the player something, he would be asked first: there is no time for that in a fight.
  const mayGoHome = hpAutoBack && journey.isFree;
  if (mayGoHome && health < hpAutoBackValue && useOrBuyScroll(ItemConst.HUI_CHENG_ITEM)) return;
  if (hpAutoTrans && health < hpAutoTransValue) useOrBuyScroll(ItemConst.RANDOM_ITEM);
}

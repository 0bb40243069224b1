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

/** A scroll takes so long to carry the player off, */
const HELP_MS = 1000;
/** and what is neither used nor bought after that time was refused. */
const LOST_MS = 3000;

/** The scroll that was used or bought last, and how many there were. */
let last = { item: 0, count: 0, at: Number.NEGATIVE_INFINITY };

/** Whether help is on its way: until then the blows of others cost no more. */
function isHelped(): boolean {
  const since = Clock.now - last.at;
  return since < HELP_MS || (since < LOST_MS && BagModel.ins().getItemCount(last.item) === last.count);
}

/** Uses a scroll, or buys some where there is none; true when one is used. */
function useScroll(item: number): boolean {
  const count = BagModel.ins().getItemCount(item);
  const isThere = ownItems.hasItem(item);
  const isAsked = isThere ? ownItems.useItem(item) : ItemService.ins().checkAutoBuyItem(item);
  if (isAsked) last = { item, count, at: Clock.now };
  if (isAsked && isThere) Observer.ins().notify(GameEvent.ITEM_USED, [item]);
  return isAsked && isThere;
}

/** Leaves by a scroll when the own health is as low as the player has set: home, or else anywhere. */
export function flee(health: number): void {
  if (CopyTypeModel.ins().isInOwnFight() || isHelped()) return;
  const { hpAutoBack, hpAutoBackValue, hpAutoTrans, hpAutoTransValue } = SettingModel.ins().data;
  // Whether to lose paid minutes or a cart is no question for the midst of a fight.
  const mayGoHome = hpAutoBack && journey.isFree;
  if (mayGoHome && health < hpAutoBackValue && useScroll(ItemConst.HUI_CHENG_ITEM)) return;
  if (hpAutoTrans && health < hpAutoTransValue) useScroll(ItemConst.RANDOM_ITEM);
}

import { MoneyWindowFrame } from '../../../ui/MoneyWindowFrame';

/** The frame of the shop, which shows the player's money like the one of other windows. */
export class ShopMoneyBar extends MoneyWindowFrame {}

import { MoneyWindowFrame } from '../../../ui/MoneyWindowFrame';

/** The frame of the shop window, which shows the player's money. */
export class ShopMoneyBar extends MoneyWindowFrame {}

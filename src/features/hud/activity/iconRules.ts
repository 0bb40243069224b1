import { GConst } from '../../../core/GConst';
import { ShopModel } from '../../trade/shop/ShopModel';
import { BenefitsModel } from '../../welfare/BenefitsModel';
import { SevenDayModel } from '../../welfare/SevenDayModel';

/** What an icon of the activity bar does beyond opening its window. */
export interface IconRule {
  /** The icon is there only then, besides the rule of its row. */
  isShown?: () => boolean;
  hasRed?: () => boolean;
  /** A line below the icon, asked every second; empty for none. */
  time?: () => string;
  /** Before the window opens; what it gets is handed to the window. */
  onOpen?: () => unknown;
}

/** By window; features add the rules of theirs. Every other icon simply opens its window. */
export const iconRules = new Map<number, IconRule>([
  [GConst.WINDOW_MODEULE_BENEFITS, { hasRed: () => BenefitsModel.ins().hasRed() }],
  [GConst.WINDOW_MODULE_LOGIN_REWARD, { hasRed: () => SevenDayModel.ins().hasSevenDay() }],
  [GConst.WINDOW_SHOP, { hasRed: () => ShopModel.ins().getTotalRed() > 0 }],
]);

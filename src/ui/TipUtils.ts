import { StringUtils } from '../core/StringUtils';
import { GameTextLink } from '../core/texts/GameTextLink';
import { HtmlText } from '../core/texts/HtmlText';
import { EquipAttrUtil } from './EquipAttrUtil';
import { GameUtil } from './GameUtil';

/** The helpers with which tips are written, in one place. */
export const TipUtils = {
  htmlUtil: HtmlText,
  get proKV(): EquipAttrUtil {
    return EquipAttrUtil.ins();
  },
  gameUtil: GameUtil,
  gameTxtLink: GameTextLink,
  str: StringUtils,
};

import { GameTextLink } from '../../core/texts/GameTextLink';
import { HtmlText } from '../../core/texts/HtmlText';
import { StringUtils } from '../../core/texts/StringUtils';
import { GameUtil } from '../GameUtil';
import { EquipAttrUtil } from './EquipAttrUtil';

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

import { ConfigData } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { firstBy } from '../core/lookups';
import { registries } from '../core/registries';

/** Where the icon that opens a window stands on the stage, in the upper bar or elsewhere; undefined if there is none. */
export function placeOfIcon(window: number): { x: number; y: number } | undefined {
  const button = firstBy(ConfigData.ins().SystemOpenBtnInfo, { mid: window });
  return registries.icons.placeOf(window) ?? (button && GConst.ICON_POS[button.style]);
}

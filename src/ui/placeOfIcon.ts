import { ConfigData } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { firstBy } from '../core/lookups';
import { registries } from '../core/registries';

/** The position on the stage of the icon that opens a window; undefined if there is no such icon. */
export function placeOfIcon(window: number): { x: number; y: number } | undefined {
  const place = registries.icons.placeOf(window);
  if (place) return place;
  const button = firstBy(ConfigData.ins().SystemOpenBtnInfo, { mid: window });
  return button && GConst.ICON_POS[button.style];
}

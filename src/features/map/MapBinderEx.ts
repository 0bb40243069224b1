import { UI_TabButton004 } from '../../gen/Map';
import { Packages } from '../../toolkit';
import { TabButton004 } from './TabButton004';

/** Sets the class of the groups in the window of the map. */
export const MapBinderEx = {
  bindAll(): void {
    Packages.bind(UI_TabButton004.URL, TabButton004);
  },
};

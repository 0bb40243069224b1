import { UI_TabButton004 } from '../../gen/Map';
import { Packages } from '../../toolkit';
import { TabButton004 } from './TabButton004';

export const MapBinderEx = {
  bindAll(): void {
    Packages.bind(UI_TabButton004.URL, TabButton004);
  },
};

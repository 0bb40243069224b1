import { UI_Quenching, UI_Strength, UI_TransferView } from '../../../gen/Strength';
import { Packages } from '../../../toolkit';
import { QuenchingPanel } from './QuenchingPanel';
import { StrengthPanel } from './StrengthPanel';
import { StrengthTransferPanel } from './StrengthTransferPanel';

/** Binds our own classes to the panels of the window for strengthening. */
export const StrengthBinderEx = {
  bindAll(): void {
    Packages.bind(UI_Strength.URL, StrengthPanel);
    Packages.bind(UI_Quenching.URL, QuenchingPanel);
    Packages.bind(UI_TransferView.URL, StrengthTransferPanel);
  },
};

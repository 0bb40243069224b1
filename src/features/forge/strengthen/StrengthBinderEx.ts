import { UI_Quenching, UI_Strength, UI_TransferView } from '../../../gen/Strength';
import { Packages } from '../../../toolkit';
import { QuenchingPanel } from './QuenchingPanel';
import { StrengthPanel } from './StrengthPanel';
import { StrengthTransferPanel } from './StrengthTransferPanel';

/** Registers the classes that stand behind the panels of the window. */
export const StrengthBinderEx = {
  bindAll(): void {
    Packages.bind(UI_Strength.URL, StrengthPanel);
    Packages.bind(UI_Quenching.URL, QuenchingPanel);
    Packages.bind(UI_TransferView.URL, StrengthTransferPanel);
  },
};

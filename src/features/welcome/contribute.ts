import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { WelcomeView } from './WelcomeView';

/** Registers the window that greets a new player. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_WELCOME, WelcomeView);
}

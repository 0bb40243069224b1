/*
 * Connects the book's window, service, start-up request and icon to the shared registries; the
 * callbacks fetch the service and the model only when they run.
 */
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { BaFuBookModel } from './BaFuBookModel';
import { BaFuBookService } from './BaFuBookService';
import { BaFuBookView } from './BaFuBookView';

/** Registers the book of suits, a window about sets of equipment. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  windows.register(GConst.WINDOW_MODULE_BAFUBOOK, BaFuBookView);
  services.add('book of suits', () => BaFuBookService.ins());
  startGame.add('book of suits', () => BaFuBookService.ins().askForGiftState());
  // `hasRed` reads `isGiftClaimed` anew at each call, so no copy of the claim state is kept here.
  icons.add(
    GConst.WINDOW_MODULE_BAFUBOOK,
    { hasRed: () => !BaFuBookModel.ins().isGiftClaimed },
    ActivityEvent.GAIN_BAFU_AWARD,
  );
}

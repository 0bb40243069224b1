import { featurePopups } from '../../core/windows/featurePopups';
import { BagFullNotice } from './BagFullNotice';
import { NewsNotices } from './news/NewsNotices';

/** Opens, updates and hides the small windows of single features, for whoever asks. */
export abstract class FeatureNotices extends NewsNotices {
  private readonly bagFull = new BagFullNotice();

  showBoxAlert(item: unknown): void {
    featurePopups.open('BoxChooseAlert', (alert) => alert.update(item));
  }

  showItemUserAlert(item: unknown, mode: number): void {
    featurePopups.open('ItemUseAlert', (alert) => alert.update(item, mode));
  }

  /** Asks for a new name: of the guild (0) or the role (1). */
  showGuildChange(type = 0): void {
    featurePopups.open('ChangeNameAlert', (alert) => alert.setType(type));
  }

  upGuildAlert(isDone = false): void {
    if (isDone) featurePopups.peek('ChangeNameAlert')?.hide();
  }

  showChangeJobAlert(job = -1): void {
    if (job > 0) featurePopups.open('TransferJobOkWin', (alert) => alert.initTran(job));
    else featurePopups.peek('TransferJobOkWin')?.onCloseHander();
  }

  showYaoShuangAlert(tier: number): void {
    if (tier > 0) featurePopups.open('RimeglowSuitAlert', (alert) => alert.upSuitData(tier));
    else featurePopups.peek('RimeglowSuitAlert')?.hide();
  }

  showSoulAlert(subtype: number): void {
    if (subtype > 0) featurePopups.open('EquipSoulAlert', (alert) => alert.upSoultData(subtype));
    else featurePopups.peek('EquipSoulAlert')?.hide();
  }

  showTransferAlert(item: unknown = null): void {
    if (item) featurePopups.open('EquipTransferAlert', (alert) => alert.upTransferData(item));
    else featurePopups.peek('EquipTransferAlert')?.hide();
  }

  alertTurnNoAlert(value = -1, page = 0, extra = -1): void {
    if (value > 0) featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(value, page, extra));
    else featurePopups.peek('TurnNoAlert')?.hideImmediately();
  }

  /** The bag is full or has room again; `snooze` when the player looks into it. */
  showBagFull(isFull = true, snooze = false): void {
    this.bagFull.showBagFull(isFull, snooze);
  }
}

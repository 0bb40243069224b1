import { BaseView } from '../../core/windows/BaseView';
import { DisplayNode } from '../../engine';
import { QrcodeBinder, UI_QrcodeView } from '../../gen/Qrcode';
import { PlatHelper } from '../../model/platform/PlatHelper';
import { QRCode } from './QRCode';

const SIDE = 200;
/** Large enough for the address of a payment. */
const TYPE = 12;

/** Shows a payment's address as a code to scan; opened with the pack that is to be paid. */
export class QrcodeView extends BaseView<UI_QrcodeView> {
  private code: DisplayNode | null = null;

  constructor() {
    super(UI_QrcodeView);
    this.modal = true;
    QrcodeBinder.bindAll();
  }

  override InitUI(): void {
    this.center(true);
  }

  override onShown(): void {
    const pack = this.data as Parameters<PlatHelper['getRechargeEncoder']>[0] | null;
    const address = pack ? PlatHelper.ins().getRechargeEncoder(pack) : '';
    if (!address) return;
    this.code = new DisplayNode();
    this.code.addChild(QRCode.create(address, SIDE, SIDE, 'L', TYPE));
    this.view.m_qrImg.node = this.code;
  }

  override onHide(): void {
    this.view.m_qrImg.node = null;
    this.code?.destroy({ children: true });
    this.code = null;
  }
}

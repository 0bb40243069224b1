import { BaseView } from '../../core/windows/BaseView';
import { DisplayNode } from '../../engine';
import { QrcodeBinder, UI_QrcodeView } from '../../gen/Qrcode';
import { PlatHelper } from '../../model/platform/PlatHelper';
import { QRCode } from './QRCode';

/** Width and height of the code in pixels. */
const SIZE = 200;
/** The type of QR code. This one has room for the long address of a payment. */
const TYPE = 12;

/** Shows a QR code with which the player pays on his phone. The data are the pack of ingots that he wants to buy. */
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
    this.code.addChild(QRCode.create(address, SIZE, SIZE, 'L', TYPE));
    this.view.m_qrImg.node = this.code;
  }

  override onHide(): void {
    this.view.m_qrImg.node = null;
    this.code?.destroy({ children: true });
    this.code = null;
  }
}

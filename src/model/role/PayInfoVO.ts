import { GConst } from '../../core/GConst';
import { settings } from '../../net/settings';

/** One purchase, as the publisher is told of it. */
export class PayInfoVO {
  developerUrl = settings.payments.developerUrl;
  /** The price, as a text. */
  amount = '0';
  productName = '';
  zoneId = '';
  zoneName = '';
  terminalId = '';
  extraData = settings.payments.tag;
  /** Ingots for a unit of money. */
  ratio = 100;
  appName = '';
  productId = '';
  count = 1;
  productNameNoCount = '';

  /** Says where the player is who pays. */
  init(): void {
    const { game, svrId, zoneName } = GConst.loginParams;
    this.productName = '元宝';
    this.appName = game;
    this.zoneId = svrId;
    this.zoneName = zoneName;
    this.developerUrl = settings.payments.developerUrl;
  }
}

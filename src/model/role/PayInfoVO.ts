import { GConst } from '../../core/GConst';
import { settings } from '../../net/settings';

/** The data of a purchase that is sent to the publisher. */
export class PayInfoVO {
  developerUrl = settings.payments.developerUrl;
  /** The price in real money. */
  amount = '0';
  productName = '';
  zoneId = '';
  zoneName = '';
  terminalId = '';
  extraData = settings.payments.tag;
  /** How many ingots the player gets for one unit of money. */
  ratio = 100;
  appName = '';
  productId = '';
  count = 1;
  productNameNoCount = '';

  /** Fills in the game and the server on which the player is. */
  init(): void {
    const { game, svrId, zoneName } = GConst.loginParams;
    this.productName = '元宝';
    this.appName = game;
    this.zoneId = svrId;
    this.zoneName = zoneName;
    this.developerUrl = settings.payments.developerUrl;
  }
}

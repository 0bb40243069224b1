import { BaseClass } from '../../core/BaseClass';
import { ShopEvent } from '../../core/events/ShopEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { type JsonObject, numberOf, parseObject } from '../../core/parseJson';
import { shell } from '../../core/shell';
import { Lang } from '../../core/texts/Lang';
import { WindowManager } from '../../core/windows/WindowManager';
import { Host } from '../../engine';
import { settings } from '../../net/settings';
import { RoleModel } from '../role/RoleModel';
import { openSite } from './openSite';
import { PelvuMemberModel } from './PelvuMemberModel';
import { PlatEnum } from './PlatEnum';
import { PlatService } from './PlatService';
import { RuvoHallModel } from './RuvoHallModel';

/** A pack of ingots that players can buy. */
interface Pack {
  id: number;
  /** Price in the player's currency. */
  money: number;
  text: string;
}

/** Tab of the shop where players buy ingots. */
const RECHARGE_TAB = 2;
/** `client` in the login of players who come from the platform's game hall. */
const HALL_CLIENT = 2;
/** `hallLevel` that is sent to the server for players who come from the platform's game hall. */
const HALL_LEVEL = 2;
/** How many ingots players get for one unit of their currency. */
const INGOTS_A_UNIT = 100;
const { ruvo, pKelvo, pelvu, pOrvel } = PlatEnum;

/** Makes an address from a site, a path and the values of the query. Returns '' if the settings don't name the site. */
function address(site: string, path: string, values: Record<string, string | number> = {}): string {
  if (!site) return '';
  const query = Object.entries(values).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${site}${path}${query.length > 0 ? '?' : ''}${query.join('&')}`;
}

/** Reads the data that a platform adds to a login: JSON in base64, which is URL-encoded. Returns {} if that fails. */
function readExtension(packed: string): JsonObject {
  try {
    const bytes = Uint8Array.from(atob(decodeURIComponent(packed)), (letter) => letter.charCodeAt(0));
    return parseObject(new TextDecoder().decode(bytes)) ?? {};
  } catch {
    return {};
  }
}

/** Everything that depends on the platform from which the player comes. */
export class PlatHelper extends BaseClass {
  /** Name of the platform in lower case. */
  plat: string = pKelvo;

  private get platform(): string {
    return GConst.loginParams.platform;
  }

  /** Reads the login's data about the platform, and sends it to the server. */
  start(): void {
    const { platform, client, loaditems, ext } = GConst.loginParams;
    this.plat = (platform || 'Kelvo').toLowerCase();
    const hall = RuvoHallModel.ins();
    const isRuvo = platform === ruvo;
    hall.isRuvoHallUser = isRuvo && Number(client) === HALL_CLIENT;
    hall.iconhallshow = isRuvo && loaditems.includes('dttq');
    const extension = platform === pelvu && ext ? readExtension(ext) : {};
    if (platform === pelvu && ext) this.setPelvuMembership(extension);
    PlatService.ins().sendLoginParam(extension);
    PlatService.ins().sendUpdateLander(hall.isRuvoHallUser ? HALL_LEVEL : 0);
  }

  private setPelvuMembership({ IsVip, IsYear, VasType }: JsonObject): void {
    const member = PelvuMemberModel.ins();
    member.isvip = numberOf(IsVip);
    member.isyear = numberOf(IsYear);
    member.vastype = numberOf(VasType);
  }

  /** Opens the tab of the shop where the player can buy ingots. */
  openRecharge(): void {
    if (WindowManager.ins().isShow(GConst.WINDOW_SHOP))
      Observer.ins().notify(ShopEvent.SHOP_DATA_UPDATE_TAB, [RECHARGE_TAB]);
    else ViewOpenManager.ins().openWindow(GConst.WINDOW_SHOP, [RECHARGE_TAB]);
  }

  /** The player hasn't got enough ingots. Asks whether he wants to buy some. */
  offerRecharge(): void {
    notices.confirm(Lang.get('recharge_Tips'), this, this.openRecharge);
  }

  /** Address of the platform's page for buying ingots; '' if it has none. */
  getRechargeUrl(): string {
    const { game, gameID, account } = GConst.loginParams;
    const { sites } = settings;
    const server = this.getRechargeServer();
    if (this.platform === ruvo)
      return address(sites.ruvoPay, '/webgame/loadpay.do', { game, server, account });
    if (this.platform === pKelvo)
      return address(sites.kelvoPay, '/pay_index.php', { game, server, uname: account });
    if (this.platform === pelvu)
      return address(sites.pelvuPay, '/recharge', { game_id: gameID, server_num: server });
    return '';
  }

  /** Address in the QR code that players scan to pay for a pack; '' if the platform has none. */
  getRechargeEncoder({ id, money, text }: Pack): string {
    const { gameID, account } = GConst.loginParams;
    const { sites } = settings;
    const server = this.getRechargeServer();
    const role = GConst.MYID;
    if (this.platform === pKelvo) {
      return address(sites.kelvoPay, '/pay/qrcode.php', {
        gid: gameID,
        server,
        uname: account,
        size: 174,
        role: `s${role}`,
        role_id: role,
        post: 1,
        money,
        game_coin: INGOTS_A_UNIT * money,
      });
    }
    if (this.platform === pelvu) {
      return address(sites.pelvuPay, '/recharge', {
        rechargeType: 1,
        game_id: gameID,
        sid: server,
        uid: account,
        game_role_id: role,
        money,
        product_id: id,
        product_name: text,
      });
    }
    return '';
  }

  /** Name or number of the player's server, in the form that the platform expects. */
  getRechargeServer(): string {
    const { server, server_id } = GConst.loginParams;
    if (this.platform === pKelvo) return `${server_id}`;
    return this.platform === pOrvel ? server.toUpperCase() : server;
  }

  /** Opens the platform's page about the protection of minors. */
  openFcm(): void {
    const { sites } = settings;
    if (this.platform === pKelvo) openSite(address(sites.kelvoUser, '/users/users_index.php#addiction'));
    else if (this.platform === pelvu) openSite(address(sites.pelvuGame, '/personal'));
    else openSite(address(sites.ruvoUser, '/user/index.do'));
  }

  /** Whether the platform offers a client for the desktop. */
  isShowWeiduan(): boolean {
    return this.platform !== ruvo;
  }

  /** Downloads the client for the desktop. On Kelvo this is a shortcut to the game. */
  openClientDownload(): void {
    const { kelvoShortcut, pelvuClient } = settings.sites;
    if (this.platform === pKelvo && kelvoShortcut)
      Host.saveFile('游戏.url', `[InternetShortcut]\r\nURL=${kelvoShortcut}\r\n`);
    else openSite(this.platform === pelvu ? pelvuClient : '');
  }

  /** Starts the payment for a pack. The publisher's page does the rest. */
  recharge({ id, money, text }: Pack): void {
    const product = { productId: `${id}`, amount: `${money}`, productNameNoCount: text, count: 1 };
    Object.assign(RoleModel.ins().payInfo, product);
    shell.pay();
  }
}

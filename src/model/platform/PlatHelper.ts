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

interface Pack {
  id: number;
  money: number;
  text: string;
}

const RECHARGE_TAB = 2;
/** The kind of client that the game hall is, and the level that the server gives it. */
const [HALL_CLIENT, HALL_LEVEL] = [2, 2];
const INGOTS_A_UNIT = 100;
const { ruvo, pKelvo, pelvu, pOrvel } = PlatEnum;
/** They sell ingots in the game's own shop. */
const WITH_SHOP: readonly string[] = [ruvo, pKelvo, pelvu];

/** An address with values of its own; none when the site isn't known. */
function address(site: string, path: string, values: Record<string, string | number> = {}): string {
  if (!site) return '';
  const query = Object.entries(values).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${site}${path}${query.length > 0 ? '?' : ''}${query.join('&')}`;
}

/** Reads what a platform adds to the login: an object in a text that is packed twice. */
function readExtension(packed: string): JsonObject {
  try {
    const bytes = Uint8Array.from(atob(decodeURIComponent(packed)), (letter) => letter.charCodeAt(0));
    return parseObject(new TextDecoder().decode(bytes)) ?? {};
  } catch {
    return {};
  }
}

/** What differs from one publisher's platform to the other. */
export class PlatHelper extends BaseClass {
  plat: string = pKelvo;

  private get platform(): string {
    return GConst.loginParams.platform;
  }

  /** Tells the server where the player comes from. */
  start(): void {
    const { platform, client, loaditems, ext } = GConst.loginParams;
    this.plat = (platform || 'Kelvo').toLowerCase();
    const hall = RuvoHallModel.ins();
    let extension: JsonObject = {};
    const isRuvo = platform === ruvo;
    hall.isRuvoHallUser = isRuvo && Number(client) === HALL_CLIENT;
    hall.iconhallshow = isRuvo && loaditems.includes('dttq');
    if (platform === pelvu && ext) {
      extension = readExtension(ext);
      const member = PelvuMemberModel.ins();
      member.isvip = numberOf(extension.IsVip);
      member.isyear = numberOf(extension.IsYear);
      member.vastype = numberOf(extension.VasType);
    }
    PlatService.ins().sendLoginParam(extension);
    PlatService.ins().sendUpdateLander(hall.isRuvoHallUser ? HALL_LEVEL : 0);
  }

  /** Leads to where money becomes ingots; an open shop turns to that page. */
  openRecharge(): void {
    if (!WITH_SHOP.includes(this.platform)) openSite(this.getRechargeUrl());
    else if (WindowManager.ins().isShow(GConst.WINDOW_SHOP))
      Observer.ins().notify(ShopEvent.SHOP_DATA_UPDATE_TAB, [RECHARGE_TAB]);
    else ViewOpenManager.ins().openWindow(GConst.WINDOW_SHOP, [RECHARGE_TAB]);
  }

  /** Something costs more ingots than the player has. */
  offerRecharge(): void {
    notices.confirm(Lang.get('recharge_Tips'), this, this.openRecharge);
  }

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

  /** What a phone scans to pay for a pack. */
  getRechargeEncoder({ id, money, text }: Pack): string {
    const { gameID, account } = GConst.loginParams;
    const { sites } = settings;
    const server = this.getRechargeServer();
    const role = GConst.MYID;
    if (this.platform === pKelvo)
      return address(sites.kelvoPay, '/pay/qrcode.php', {
        ...{ gid: gameID, server, uname: account, size: 174, role: `s${role}`, role_id: role, post: 1 },
        ...{ money, game_coin: INGOTS_A_UNIT * money },
      });
    if (this.platform === pelvu)
      return address(sites.pelvuPay, '/recharge', {
        ...{ rechargeType: 1, game_id: gameID, sid: server, uid: account, game_role_id: role },
        ...{ money, product_id: id, product_name: text },
      });
    return '';
  }

  getRechargeServer(): string {
    const { server, server_id } = GConst.loginParams;
    if (this.platform === pKelvo) return `${server_id}`;
    return this.platform === pOrvel ? server.toUpperCase() : server;
  }

  /** Where the platform tells how it protects young players. */
  openFcm(): void {
    const { sites } = settings;
    if (this.platform === pKelvo) openSite(address(sites.kelvoUser, '/users/users_index.php#addiction'));
    else if (this.platform === pelvu) openSite(address(sites.pelvuGame, '/personal'));
    else openSite(address(sites.ruvoUser, '/user/index.do'));
  }

  isShowWeiduan(): boolean {
    return this.platform !== ruvo;
  }

  /** Gets the client for the desktop: a shortcut, or what installs it. */
  openClientDownload(): void {
    const { kelvoShortcut, pelvuClient } = settings.sites;
    if (this.platform === pKelvo && kelvoShortcut)
      Host.saveFile('游戏.url', `[InternetShortcut]\r\nURL=${kelvoShortcut}\r\n`);
    else openSite(this.platform === pelvu ? pelvuClient : '');
  }

  /** Has the publisher take the money for a pack. */
  recharge({ id, money, text }: Pack): void {
    const product = { productId: `${id}`, amount: `${money}`, productNameNoCount: text, count: 1 };
    Object.assign(RoleModel.ins().payInfo, product);
    shell.pay();
  }
}

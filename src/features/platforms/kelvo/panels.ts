import { notices } from '../../../core/notices';
import { ZelLang } from '../../../core/texts/ZelLang';
import { Panel } from '../../../core/windows/Panel';
import {
  UI_FuliIdentySkin,
  UI_FuliPhoneSkin,
  UI_FuliVintaSkin,
  type UI_FuliVipitemSkin,
  UI_View6,
} from '../../../gen/PlatKelvo';
import { itemOf } from '../../../model/item/SItem';
import { KelvoFuliModel, KelvoGift } from '../../../model/platform/KelvoFuliModel';
import { openSite } from '../../../model/platform/openSite';
import { PlatService } from '../../../model/platform/PlatService';
import { KelvoFuliEvent } from '../../../model/platform/platEvents';
import { settings } from '../../../net/settings';
import { showRewards } from '../../../ui/rewards';
import { GameCardService } from '../../welfare/GameCardService';

/** Opens a page of the platform's site for its users. Does nothing if the settings don't name this site. */
const openUserPage = (path: string) =>
  openSite(settings.sites.kelvoUser && `${settings.sites.kelvoUser}${path}`);

/** Sends the code of a game card that the player has typed, and empties the field. */
export function sendCode(field: { text: string }): void {
  const code = field.text.trim();
  if (!code) {
    notices.tip(ZelLang.getLang('reward_other1'));
    return;
  }
  GameCardService.ins().sendActivityUseGameCard(code);
  field.text = '';
}

/** The page with the gifts for membership levels. */
export class FuliVipGiftPanel extends Panel(UI_View6) {
  override onShown(): void {
    this.m_btn.setClick(this, () => openUserPage('/users/users_index.php?type=14'));
    this.scope.on(KelvoFuliEvent.FULI_INFO, this.draw);
    this.draw();
  }

  private draw(): void {
    const gifts = KelvoFuliModel.ins().getCfgDataArr(KelvoGift.level);
    this.m_level.text = `${KelvoFuliModel.ins().memberlevel}`;
    this.m_list.itemRenderer = (i, cell) => showLevelGift(cell, gifts[i]);
    this.m_list.numItems = gifts.length;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FuliIdentySkin.URL]: FuliIdentyPanel;
    [UI_FuliVintaSkin.URL]: FuliVintaPanel;
    [UI_FuliPhoneSkin.URL]: FuliPhoneGiftPanel;
    [UI_View6.URL]: FuliVipGiftPanel;
  }
}

type Gift = ReturnType<KelvoFuliModel['getCfgDataArr']>[number];

function showLevelGift(row: UI_FuliVipitemSkin, { info, state }: Gift): void {
  const [lowest, highest] = info.level;
  const levels = lowest === highest ? lowest : `${lowest}-${highest}`;
  row.m_txt.text = `会员${levels}级`;
  row.m_state.selectedIndex = state;
  showRewards(row.m_list, info.item);
  row.m_getbtn.setClick(row, () => claimLevelGift(info));
}

function claimLevelGift({ id, level: [lowest] }: Gift['info']): void {
  if (KelvoFuliModel.ins().memberlevel < lowest) notices.tip('会员等级不足');
  else PlatService.ins().sendKelvoMemberGetReward(id);
}

/** The page with the gift for players who have registered their phone. */
export class FuliPhoneGiftPanel extends Panel(UI_FuliPhoneSkin) {
  override onShown(): void {
    this.m_btn.setClick(this, () => openUserPage('/gift/index.php?type=phone&gid=5889'));
    this.scope.on(KelvoFuliEvent.FULI_INFO, this.draw);
    this.draw();
  }

  private draw(): void {
    showOnlyGift(this, KelvoGift.phone);
  }
}

/** The page with the gift for players who have registered their identity. */
export class FuliIdentyPanel extends Panel(UI_FuliIdentySkin) {
  override onShown(): void {
    this.m_btn.setClick(this, () => openUserPage('/gift/index.php?type=id&gid=5889'));
    this.scope.on(KelvoFuliEvent.FULI_INFO, this.draw);
    this.draw();
  }

  private draw(): void {
    showOnlyGift(this, KelvoGift.identity);
  }
}

/** Shows the gift on a page that has only one. */
function showOnlyGift({ m_list, m_c1 }: Pick<UI_FuliPhoneSkin, 'm_list' | 'm_c1'>, type: number): void {
  const [gift] = KelvoFuliModel.ins().getCfgDataArr(type);
  showRewards(m_list, gift?.info.item ?? []);
  m_c1.selectedIndex = gift?.state ?? 0;
}

/** The page on which the player types the code of a game card. */
export class FuliVintaPanel extends Panel(UI_FuliVintaSkin) {
  override onShown(): void {
    const [gift] = KelvoFuliModel.ins().getCfgDataArr(KelvoGift.card);
    const [firstItem] = gift?.info.item ?? [];
    if (firstItem) this.m_item.setData(itemOf(...firstItem));
    this.m_btn.setClick(this, () => sendCode(this.m_numtxt));
  }
}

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
import type { TextInput } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { showRewards } from '../../../ui/rewards';
import { GameCardService } from '../../welfare/GameCardService';

const openPage = (path: string) => openSite(settings.sites.kelvoUser && `${settings.sites.kelvoUser}${path}`);

/** Exchanges the code of a game card; the field is empty again then. */
export function sendCode(field: { text: string }): void {
  const code = field.text.trim();
  if (!code) {
    notices.tip(ZelLang.getLang('reward_other1'));
    return;
  }
  GameCardService.ins().sendActivityUseGameCard(code);
  field.text = '';
}

/** Gifts for the levels of the membership. */
export class FuliVipGiftPanel extends Panel(UI_View6) {
  override onShown(): void {
    this.m_btn.setClick(this, () => openPage('/users/users_index.php?type=14'));
    this.scope.on(KelvoFuliEvent.FULI_INFO, this.draw);
    this.draw();
  }

  private draw(): void {
    const gifts = KelvoFuliModel.ins().getCfgDataArr(KelvoGift.level);
    const { memberlevel } = KelvoFuliModel.ins();
    this.m_level.text = `${memberlevel}`;
    this.m_list.itemRenderer = (i, cell) => {
      const { info, state } = gifts[i];
      const [lowest, highest] = info.level;
      const row = cell as UI_FuliVipitemSkin;
      row.m_txt.text = `会员${lowest === highest ? lowest : `${lowest}-${highest}`}级`;
      row.m_state.selectedIndex = state;
      showRewards(row.m_list, info.item);
      row.m_getbtn.setClick(this, () => {
        if (memberlevel < lowest) notices.tip('会员等级不足');
        else PlatService.ins().sendKelvoMemberGetReward(info.id);
      });
    };
    this.m_list.numItems = gifts.length;
  }
}

/** The gift for a phone that was bound to the account. */
export class FuliPhoneGiftPanel extends Panel(UI_FuliPhoneSkin) {
  override onShown(): void {
    this.m_btn.setClick(this, () => openPage('/gift/index.php?type=phone&gid=5889'));
    const draw = () => showGift(this, KelvoGift.phone);
    this.scope.on(KelvoFuliEvent.FULI_INFO, draw);
    draw();
  }
}

/** The gift for an identity that was proved. */
export class FuliIdentyPanel extends Panel(UI_FuliIdentySkin) {
  override onShown(): void {
    this.m_btn.setClick(this, () => openPage('/gift/index.php?type=id&gid=5889'));
    const draw = () => showGift(this, KelvoGift.identity);
    this.scope.on(KelvoFuliEvent.FULI_INFO, draw);
    draw();
  }
}

function showGift({ m_list, m_c1 }: Pick<UI_FuliPhoneSkin, 'm_list' | 'm_c1'>, type: number): void {
  const [gift] = KelvoFuliModel.ins().getCfgDataArr(type);
  showRewards(m_list, gift?.info.item ?? []);
  m_c1.selectedIndex = gift?.state ?? 0;
}

/** Takes the code of a game card. */
export class FuliVintaPanel extends Panel(UI_FuliVintaSkin) {
  override onShown(): void {
    const [gift] = KelvoFuliModel.ins().getCfgDataArr(KelvoGift.card);
    const [first] = gift?.info.item ?? [];
    if (first) (this.m_item as ItemGrid).setData(itemOf(...first));
    this.m_btn.setClick(this, () => sendCode(this.m_numtxt as TextInput));
  }
}

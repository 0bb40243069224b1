import { GConst } from '../../../core/GConst';
import { largestUnitText } from '../../../core/texts/times';
import { UI_FriendItem } from '../../../gen/Email';
import { showHead } from '../../../ui/exhibits/playerHead';
import { FriendTab } from './FriendTab';
import type { FriendVo } from './FriendVo';
import { PlayInfoTipView } from './PlayInfoTipView';
import { showTip } from './showTip';

function presence({ online, onlineTime }: FriendVo): string {
  if (online === 1) return '在线';
  return onlineTime === 0
    ? '离线'
    : `最近上线${largestUnitText(Math.max(GConst.MY_LOGIN_INFO.serverTime - onlineTime, 60))}前`;
}

/** A player in one of the lists of the friends panel. */
export class FriendItem extends UI_FriendItem {
  declare data: FriendVo | null;
  type = 0;
  /** His chat is the one that is shown. */
  select = false;

  setData(record: FriendVo | null, type: number, isSelecting: boolean): void {
    this.type = type;
    this.data = record;
    if (!record) return;
    this.m_sel.visible = this.select;
    this.m_name.text = record.name;
    this.m_lv.text = `${record.level}`;
    showHead(this.m_head, record);
    this.m_c1.selectedIndex = record.online === 1 ? 1 : 0;
    this.m_time.text = presence(record);
    const isFoe = type === FriendTab.foes;
    this.m_foeGroup.visible = isFoe;
    this.m_hot.text = `${record.killNum ?? 0}`;
    this.m_redGroup.visible = !isFoe && !this.select && record.unlook > 0;
    this.m_newCount.text = `${record.unlook}`;
    this.m_c2.selectedIndex = isSelecting ? 1 : 0;
    this.m_allCheck.selected = false;
  }

  protected override onConstruct(): void {
    this.data = null;
    this.m_getBtn.onClick(this, (info) => {
      info.stop();
      const tip = new PlayInfoTipView();
      tip.data = [this.data as FriendVo, this.type];
      showTip(tip);
    });
  }
}

import { ConfigData } from '../../../core/ConfigData';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { SystemOpenBinder, type UI_SysOpenItem, UI_SysOpenView } from '../../../gen/SystemOpen';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemClick, UiObject } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { flyFrom, requireRoomFor } from '../../../ui/rewards';
import { showPictureOrText } from '../../../ui/showPictureOrText';
import { type SystemOpenRow, SystemService } from './SystemService';

/** Cards that a button turns over at once. */
const PAGE = 3;
const [REACHED, AHEAD] = ['#00ff00', '#ff0000'];
enum Reward {
  ahead = 0,
  ready = 1,
  claimed = 2,
}

function isReached({ openLevel, openReincarnation }: SystemOpenRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  return openReincarnation > 0 ? zslevel >= openReincarnation : level >= openLevel;
}

/** What the game has in store: when each function opens, and the gift that comes with it. */
export class SysOpenView extends BaseView<UI_SysOpenView> {
  private current = 0;
  /** The gift to which the list has turned by itself; −1 for none yet. */
  private ledTo = -1;

  constructor() {
    super(UI_SysOpenView);
    this.modal = true;
    this.center(true);
    SystemOpenBinder.bindAll();
  }

  override InitUI(): void {
    const { m_list, m_downbtn, m_upbtn } = this.view;
    m_list.renderOwner = this;
    m_list.itemRenderer = this.showRow;
    m_list.listen('scroll', this, this.showButtons);
    m_list.listen<ItemClick>('clickItem', this, ({ index }) => {
      this.current = index;
    });
    m_downbtn.onClick(this, () => this.turn(-PAGE));
    m_upbtn.onClick(this, () => this.turn(PAGE));
    SystemService.ins().init();
  }

  override onShown(): void {
    this.current = 0;
    this.ledTo = -1;
    this.scope.on(operationEvents.MODEOPEN, this.refresh);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.refresh);
    this.refresh();
  }

  private refresh(): void {
    const service = SystemService.ins();
    this.view.m_list.numItems = service.list.length;
    const claimable = service.getHasGetIndex();
    const target = claimable >= 0 ? claimable : service.getShowIndex();
    // The role changes with every fight: whoever has turned on to read isn't called back for the same gift.
    const isNews = target !== this.ledTo;
    this.ledTo = target;
    if (isNews && target > 0) this.current = target;
    if (isNews && this.current > 0) this.showCurrent();
    else this.showButtons();
  }

  private turn(by: number): void {
    this.current = Math.min(Math.max(this.current + by, 0), this.view.m_list.numItems - 1);
    this.showCurrent();
  }

  private showCurrent(): void {
    const { m_list } = this.view;
    m_list.selectedIndex = this.current;
    m_list.scrollTo(this.current, { animated: true, asFirst: true });
    this.showButtons();
  }

  private showButtons(): void {
    const { m_list, m_downbtn, m_upbtn } = this.view;
    m_downbtn.enabled = m_list.scrolled > 0;
    m_upbtn.enabled = !m_list.atEnd;
  }

  private showRow(index: number, cell: UiObject): void {
    const row = ConfigData.ins().SystemOpen[SystemService.ins().list[index]];
    if (!row) return;
    const card = cell as UI_SysOpenItem;
    const { id, icon, openLevel, openReincarnation, reward } = row;
    const isOpen = isReached(row);
    card.data = row;
    card.m_openTip.text = openReincarnation > 0 ? `${openReincarnation}转` : `${openLevel}级`;
    card.m_openTip.color = isOpen ? REACHED : AHEAD;
    card.m_icon.url = ResUrl.getUiImageUrl(icon, 'newfuns');
    const { name = '' } = ConfigData.ins().SystemOpenBtnInfo[row.keyId] ?? {};
    showPictureOrText(card.m_systemName, `ui://SystemOpen/tab_gnkq_text${icon}`, name);
    showPictureOrText(card.m_systemDes, `ui://SystemOpen/bg_text${icon}`, '');
    const gift = card.m_reward as ItemGrid;
    const [[item, count] = [0, 0]] = reward;
    gift.disableDrag();
    gift.setData(itemOf(item, count));
    card.m_c1.selectedIndex = SystemService.ins().isGet(id)
      ? Reward.claimed
      : isOpen
        ? Reward.ready
        : Reward.ahead;
    card.m_getBtn.setClick(this, () => this.claim(index, row, gift));
    card.m_intoBtn.setClick(this, () => {
      const [window, tab = 0] = row.openWin[0] ?? [0];
      ViewOpenManager.ins().onShowPanel(window, tab, { tab });
    });
  }

  private claim(index: number, { id, reward }: SystemOpenRow, gift: ItemGrid): void {
    this.current = index;
    if (id < 0) {
      notices.tip('数据有误');
      return;
    }
    if (requireRoomFor(reward) && SystemService.ins().claim(id) && reward[0]) flyFrom(gift, reward[0][0]);
  }
}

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
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { flyFrom, requireRoomFor } from '../../../ui/rewards';
import { showPictureOrText } from '../../../ui/showPictureOrText';
import { type SystemOpenRow, SystemService } from './SystemService';

/** A click on an arrow button scrolls the list by this number of cards. */
const CARDS_PER_CLICK = 3;

/** Colours of the required level: whether the player has reached it or not. */
const REACHED = '#00ff00';
const NOT_REACHED = '#ff0000';

/** The pages of a card's layout. They depend on the state of its gift. */
enum Gift {
  notReached = 0,
  claimable = 1,
  claimed = 2,
}

/** Whether the player has the level or the reincarnation level that a game function requires. */
function isReached({ openLevel, openReincarnation }: SystemOpenRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  return openReincarnation > 0 ? zslevel >= openReincarnation : level >= openLevel;
}

function giftState(row: SystemOpenRow): Gift {
  if (SystemService.ins().isGet(row.id)) return Gift.claimed;
  return isReached(row) ? Gift.claimable : Gift.notReached;
}

function openFunction({ openWin }: SystemOpenRow): void {
  const [window, tab = 0] = openWin[0] ?? [0];
  ViewOpenManager.ins().onShowPanel(window, tab, { tab });
}

/**
 * A window that lists the functions of the game and the levels at which they open. The player gets a gift for each
 * one.
 */
export class SysOpenView extends BaseView<UI_SysOpenView> {
  /** Index of the first visible card. */
  private current = 0;
  /** Index of the card to which the list last scrolled by itself; -1 for none. */
  private scrolledTo = -1;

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
    m_list.listen('clickItem', this, ({ index }) => {
      this.current = index;
    });
    m_downbtn.onClick(this, () => this.moveBy(-CARDS_PER_CLICK));
    m_upbtn.onClick(this, () => this.moveBy(CARDS_PER_CLICK));
    SystemService.ins().init();
  }

  override onShown(): void {
    this.current = 0;
    this.scrolledTo = -1;
    this.scope.on(operationEvents.MODEOPEN, this.refresh);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.refresh);
    this.refresh();
  }

  private refresh(): void {
    const service = SystemService.ins();
    this.view.m_list.numItems = service.list.length;
    const claimable = service.getHasGetIndex();
    const target = claimable >= 0 ? claimable : service.getShowIndex();
    // This code runs often, because the player's data change with every fight. Scroll to each gift only once, so that
    // the player can look at other cards.
    const isNewTarget = target !== this.scrolledTo;
    this.scrolledTo = target;
    if (isNewTarget && target > 0) this.current = target;
    if (isNewTarget && this.current > 0) this.showCurrent();
    else this.showButtons();
  }

  private moveBy(cards: number): void {
    this.current = Math.min(Math.max(this.current + cards, 0), this.view.m_list.numItems - 1);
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

  private showRow(index: number, card: UI_SysOpenItem): void {
    const row = ConfigData.ins().SystemOpen[SystemService.ins().list[index]];
    if (!row) return;
    const { icon, openLevel, openReincarnation, reward } = row;
    card.data = row;
    card.m_openTip.text = openReincarnation > 0 ? `${openReincarnation}转` : `${openLevel}级`;
    card.m_openTip.color = isReached(row) ? REACHED : NOT_REACHED;
    card.m_icon.url = ResUrl.getUiImageUrl(icon, 'newfuns');
    const name = ConfigData.ins().SystemOpenBtnInfo[row.keyId]?.name ?? '';
    showPictureOrText(card.m_systemName, `ui://SystemOpen/tab_gnkq_text${icon}`, name);
    showPictureOrText(card.m_systemDes, `ui://SystemOpen/bg_text${icon}`, '');
    const giftCell = card.m_reward;
    const [[item, count] = [0, 0]] = reward;
    giftCell.disableDrag();
    giftCell.setData(itemOf(item, count));
    card.m_c1.selectedIndex = giftState(row);
    card.m_getBtn.setClick(this, () => this.claim(index, row, giftCell));
    card.m_intoBtn.setClick(this, () => openFunction(row));
  }

  private claim(index: number, { id, reward }: SystemOpenRow, giftCell: ItemGrid): void {
    this.current = index;
    if (id < 0) {
      notices.tip('数据有误');
      return;
    }
    if (!requireRoomFor(reward)) return;
    const isSent = SystemService.ins().claim(id);
    if (isSent && reward[0]) flyFrom(giftCell, reward[0][0]);
  }
}

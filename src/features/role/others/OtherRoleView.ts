import { ConfigData } from '../../../core/ConfigData';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { featurePopups } from '../../../core/windows/featurePopups';
import { BagBinder } from '../../../gen/Bag';
import { RoleBinder, UI_AttributePnl, UI_OtherRoleView } from '../../../gen/Role';
import type { EquipPageRow } from '../../../model/equipment/RongHunModel';
import type { SItem } from '../../../model/item/SItem';
import { MyDetailService, RankEvent } from '../../../model/role/MyDetailService';
import type { RoleVo } from '../../../model/role/RoleVo';
import { roleHooks } from '../../../model/role/roleHooks';
import { Packages } from '../../../toolkit';
import { playerLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { BagBinderEx } from '../../bag/BagBinderEx';
import { AttributePnl } from '../AttributePnl';

/** The slots of the decorations. They are shown on every page. */
const DECORATIONS = { first: 22, last: 27 };
/** Number of pieces on a page. */
const CELLS = 10;
/** Index of the page with all equipment, which this window doesn't show. */
const ALL = 99;

/** Whether a piece has extra attributes. */
const hasExtraAttributes = ({ longData }: SItem): boolean => Boolean(longData?.trim());
const isDecoration = (slot: number): boolean => slot >= DECORATIONS.first && slot <= DECORATIONS.last;

/** The window about another player, with his figure, equipment and attributes. */
export class OtherRoleView extends BaseView<UI_OtherRoleView> {
  declare data: { id: number; name: string };
  private otherId = 0;
  private otherData: RoleVo | null = null;
  /** The player's equipment, by slot. */
  private equipArr = new Map<number, SItem>();
  private tabAry: EquipPageRow[] = [];
  private currTabIdx = 0;
  /** Whether the player's data has arrived. */
  private isOk = false;
  private figure!: UiFigure;

  constructor() {
    super(UI_OtherRoleView);
    this.addSource(new PackageSource('Bag'));
    this.modal = true;
    this.isClearRes = false;
    RoleBinder.bindAll();
    BagBinder.bindAll();
    BagBinderEx.bindAll();
    Packages.bind(UI_AttributePnl.URL, AttributePnl);
  }

  override InitUI(): void {
    const { view } = this;
    this.figure = new UiFigure(view.m_model);
    view.m_tabList.itemRenderer = (i, button) => {
      button.text = this.tabAry[i].tabName;
    };
    view.m_tabList.listen('clickItem', this, this.onTab);
    view.m_yaoShuangBtn.onClick(this, () => featurePopups.get('OtherRimeglowEquip')?.open(this.equipArr));
    view.m_teJiieBtn.onClick(this, () => featurePopups.get('OtherTeJieEquip')?.open(this.equipArr));
    this.center(true);
  }

  override onShown(): void {
    this.otherId = this.data.id;
    this.isOk = false;
    this.view.m_nameTxt.text = this.data.name;
    this.equipArr.clear();
    this.showCells([], 1);
    this.scope.on(RankEvent.GET_OTHER_USER_INFO, this.updateOtherInfo);
    this.scope.on(MyDetailService.GET_ROLE_EQUIP, this.updateOtherRoleEquips);
    MyDetailService.ins().getEquip(this.otherId);
    MyDetailService.ins().reqOtherUserInfo([this.otherId]);
  }

  override onHide(): void {
    this.view.m_tabList.numItems = 0;
    roleHooks.otherLeft.run(this.otherId);
  }

  /** Shows the data of the player if the list contains him. Another window may have asked for the list. */
  private updateOtherInfo(list: readonly RoleVo[]): void {
    const other = list.find(({ id }) => id === this.otherId);
    if (!other) return;
    this.otherData = other;
    this.isOk = true;
    this.view.m_c1.selectedIndex = other.job - 1;
    this.view.m_powerText.text = `${other.power}`;
    // The window shows how much health and mana the player can have, not what he has now.
    other.hp = other.maxhp;
    other.mp = other.maxmp;
    this.view.m_AttributePnl.endue(other);
    this.figure.show({ ...playerLook(other), hat: 0 });
    this.showPages();
  }

  /** Shows the equipment if it belongs to the shown player. Another window may have asked for it. */
  private updateOtherRoleEquips(equipment: ReadonlyMap<number, SItem>): void {
    const owner = [...equipment.values()].find(({ playId }) => playId > 0)?.playId;
    if (owner && owner !== this.otherId) return;
    this.equipArr = new Map(equipment);
    for (const item of this.equipArr.values()) item.isOther = true;
    this.showPages();
  }

  /** Shows the tabs and the equipment. Waits for the player's data, because his reincarnation level opens the pages. */
  private showPages(): void {
    if (!this.isOk) return;
    this.tabAry = this.equipTabAry();
    this.currTabIdx = Math.min(this.currTabIdx, Math.max(this.tabAry.length - 1, 0));
    this.view.m_tabList.numItems = this.tabAry.length;
    this.view.m_tabList.selectedIndex = this.currTabIdx;
    this.upDataEquip();
  }

  /**
   * The pages of the player's equipment. A player with extra attributes on any piece has only one page, without a tab.
   */
  private equipTabAry(): EquipPageRow[] {
    if ([...this.equipArr.values()].some(hasExtraAttributes)) return [];
    const reincarnation = this.otherData?.zslevel ?? 0;
    return Object.values(ConfigData.ins().EquipPage)
      .filter(({ index }) => index <= reincarnation && index !== ALL)
      .sort((a, b) => a.index - b.index);
  }

  private onTab(): void {
    this.currTabIdx = this.view.m_tabList.selectedIndex;
    this.upDataEquip();
  }

  /** Shows the pieces of the chosen page and the decorations. */
  private upDataEquip(): void {
    const page = this.tabAry[this.currTabIdx];
    const first = page?.inventorytypeS ?? 1;
    const last = page?.inventorytypeE ?? CELLS;
    const isOnPage = (slot: number) => (slot >= first && slot <= last) || isDecoration(slot);
    const pieces = [...this.equipArr].filter(([slot]) => isOnPage(slot));
    this.showCells(pieces, first);
  }

  /** `first` is the slot of the page's first cell. */
  private showCells(items: readonly (readonly [slot: number, item: SItem])[], first: number): void {
    const panel = this.view.m_EquipsPnl;
    const bySlot = new Map(items);
    const pieces = Array.from({ length: CELLS }, (_, i) => bySlot.get(first + i));
    // The panel counts the cells from 1.
    panel.updateAllEquip([undefined, ...pieces]);
    for (let slot = DECORATIONS.first; slot <= DECORATIONS.last; slot++)
      panel.updateOneEquip(bySlot.get(slot), slot);
  }
}

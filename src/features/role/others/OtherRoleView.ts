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
import type { BagEquipsPnl } from '../../bag/BagEquipsPnl';
import { AttributePnl } from '../AttributePnl';

const [FIRST_DECORATION, LAST_DECORATION] = [22, 27];
const CELLS = 10;
/** The page of everything isn't a page of its own here. */
const ALL = 99;

const isLong = ({ longData }: SItem): boolean => Boolean(longData?.trim());

/** Another player: what he wears and how strong he is. */
export class OtherRoleView extends BaseView<UI_OtherRoleView> {
  declare data: { id: number; name: string };
  private otherId = 0;
  private otherData: RoleVo | null = null;
  private equipArr = new Map<number, SItem>();
  private tabAry: EquipPageRow[] = [];
  private currTabIdx = 0;
  /** The record of the player who is shown now has come. */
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
    this.figure = new UiFigure(this.view.m_model);
    const { view } = this;
    const { m_tabList } = view;
    m_tabList.itemRenderer = (i, button) => {
      button.text = this.tabAry[i].tabName;
    };
    m_tabList.listen('clickItem', this, () => {
      this.currTabIdx = m_tabList.selectedIndex;
      this.upDataEquip();
    });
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

  /** Replies are told to everybody; the player may not be among them. */
  private updateOtherInfo(list: readonly RoleVo[]): void {
    const other = list.find(({ id }) => id === this.otherId);
    if (!other) return;
    this.otherData = other;
    this.isOk = true;
    this.view.m_c1.selectedIndex = other.job - 1;
    this.view.m_powerText.text = `${other.power}`;
    other.hp = other.maxhp;
    other.mp = other.maxmp;
    (this.view.m_AttributePnl as AttributePnl).endue(other);
    this.figure.show({ ...playerLook(other), hat: 0 });
    this.layOut();
  }

  private updateOtherRoleEquips(equipment: ReadonlyMap<number, SItem>): void {
    const owner = [...equipment.values()].find(({ playId }) => playId > 0)?.playId;
    if (owner && owner !== this.otherId) return;
    this.equipArr = new Map(equipment);
    for (const item of this.equipArr.values()) item.isOther = true;
    this.layOut();
  }

  /** Which pages there are is known once the record has come, too. */
  private layOut(): void {
    if (!this.isOk) return;
    this.tabAry = this.equipTabAry();
    this.currTabIdx = Math.min(this.currTabIdx, Math.max(this.tabAry.length - 1, 0));
    this.view.m_tabList.numItems = this.tabAry.length;
    this.view.m_tabList.selectedIndex = this.currTabIdx;
    this.upDataEquip();
  }

  /** Equipment that carries everything in itself has no pages. */
  private equipTabAry(): EquipPageRow[] {
    if ([...this.equipArr.values()].some(isLong)) return [];
    const turn = this.otherData?.zslevel ?? 0;
    return Object.values(ConfigData.ins().EquipPage)
      .filter(({ index }) => index <= turn && index !== ALL)
      .sort((a, b) => a.index - b.index);
  }

  private upDataEquip(): void {
    const page = this.tabAry[this.currTabIdx];
    const [first, last] = page ? [page.inventorytypeS, page.inventorytypeE] : [1, CELLS];
    const isDecoration = (slot: number) => slot >= FIRST_DECORATION && slot <= LAST_DECORATION;
    const shown = [...this.equipArr].filter(
      ([slot]) => (slot >= first && slot <= last) || isDecoration(slot),
    );
    this.showCells(shown, first);
  }

  private showCells(items: readonly (readonly [slot: number, item: SItem])[], first: number): void {
    const panel = this.view.m_EquipsPnl as BagEquipsPnl;
    const bySlot = new Map(items);
    const pieces = Array.from({ length: CELLS }, (_, i) => bySlot.get(first + i));
    panel.updateAllEquip([undefined, ...pieces]);
    for (let slot = FIRST_DECORATION; slot <= LAST_DECORATION; slot++)
      panel.updateOneEquip(bySlot.get(slot), slot);
  }
}

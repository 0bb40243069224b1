import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { MovieUIType } from '../../../core/kinds';
import { ResUrl } from '../../../core/ResUrl';
import { textLinks } from '../../../core/textLinks';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { MountBinder, UI_MountView } from '../../../gen/Mount';
import { MountModel } from '../../../model/companion/MountModel';
import { attAry, columnOf } from '../../../model/item/attributes';
import { BagModel } from '../../../model/item/BagModel';
import { EquipTexts } from '../../../model/item/EquipTexts';
import type { SItem } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { LinkInfo } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { WornClicks } from '../../../ui/cells/WornClicks';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { linkToWindow } from '../../../ui/linkToWindow';

const { MOUNT_INVEN, MOUNT_INV_18, MOUNT_INV_19, MOUNT_INV_20, MOUNT_INV_21 } = MountModel;
const PIECES = [MOUNT_INV_18, MOUNT_INV_19, MOUNT_INV_20, MOUNT_INV_21];
const [SPEED, SCORE] = ['#45d6bc', '#ffcc00'];
const LINK = 'event:';

const line = (color: string, text: string) => `<font color='${color}'>${text}</font><br>`;
const speed = (label: string, value: number) => (value > 0 ? line(SPEED, `${label}：+${value / 100}%`) : '');

/** The mount with its equipment, and what all of it adds. */
export class MountView extends BaseView<UI_MountView> {
  private mount!: UiEffect;
  private readonly clicks = new WornClicks();

  constructor() {
    super(UI_MountView);
    // The mount stands in the same hall as the player's figure.
    this.addSource(new PackageSource('Bag'));
    this.modal = true;
    MountBinder.bindAll();
  }

  override InitUI(): void {
    this.mount = new UiEffect(this.view.m_model);
    const { view } = this;
    for (const cell of [this.mountCell, ...this.cells]) {
      cell.isShowClickTips = false;
      cell.onClick(this, () => this.onCell(cell.getItemData()));
    }
    linkToWindow(view.m_btnBuy, GConst.WINDOW_MODULE_TRADE_BLANK);
    linkToWindow(view.m_btnBoss, GConst.WINDOW_MODULE_BOSSFIGHT);
    linkToWindow(view.m_btnHongHuang, GConst.WINDOW_MODULE_BATTLEHANGUPVIEW);
    view.m_linkText.listen<LinkInfo>('link', this, ({ href }) =>
      textLinks.follow(href.startsWith(LINK) ? href.slice(LINK.length) : href),
    );
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.showAll);
    this.scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, () => this.showAll());
    this.showAll();
  }

  override onHide(): void {
    this.mount.clear();
  }

  private get mountCell(): ItemBigGrid {
    return this.view.m_itemMount as ItemBigGrid;
  }

  private get cells(): ItemBigGrid[] {
    const { m_itemEquip1, m_itemEquip2, m_itemEquip3, m_itemEquip4 } = this.view;
    return [m_itemEquip1, m_itemEquip2, m_itemEquip3, m_itemEquip4] as ItemBigGrid[];
  }

  private showAll(): void {
    const { view } = this;
    const model = MountModel.ins();
    const sums: Record<string, number> = Object.fromEntries(attAry.map((column) => [column, 0]));
    const add = (column: string | null, value: number) => {
      if (column) sums[column] = (sums[column] ?? 0) + value;
    };
    const addRow = ({ getLocalInfo }: SItem) => {
      for (const { name2 } of Object.values(ConfigData.ins().PlayerBattleNum))
        add(name2, columnOf(getLocalInfo, name2));
    };
    const speeds = this.showMount(addRow);
    const texts = [view.m_score1, view.m_score2, view.m_score3, view.m_score4];
    const scores = PIECES.map((slot, i) => {
      const piece = model.worn(slot);
      this.cells[i].setData(piece ?? null, slot, BagModel.ID_EQUIP);
      const score = piece ? model.scoreOf(piece) : 0;
      texts[i].text = score > 0 ? `评分：${score}分` : '';
      if (!piece) return 0;
      addRow(piece);
      for (const [type, , value, worth] of model.randomAttributes(piece))
        if (worth !== 0) add(model.getAttTypeStr(type), value);
      return score;
    });
    const total = scores.reduce((sum, score) => sum + score, 0);
    view.m_powerTxt.text = `${total}`;
    view.m_none.visible = total === 0 && !model.wearHorseCfg;
    view.m_attribute.m_attributeTxt.text =
      (total > 0 ? line(SCORE, `装备评分：${total}`) : '') +
      `${speeds}<br>${EquipTexts.ins().getHasAttStr(sums, '#998866', '#ddccbb')}`;
  }

  /** Shows the mount, and tells how fast it is. */
  private showMount(addRow: (item: SItem) => void): string {
    const { view } = this;
    const model = MountModel.ins();
    const row = model.wearHorseCfg;
    const mount = row ? model.worn(MOUNT_INVEN) : undefined;
    this.mountCell.setData(mount ?? null, MOUNT_INVEN, BagModel.ID_EQUIP);
    view.m_c1.selectedIndex = mount ? 0 : 1;
    if (!row || !mount) {
      view.m_Imgname.url = '';
      this.mount.clear();
      return '';
    }
    addRow(mount);
    view.m_Imgname.url = ResUrl.getUiImageUrl(`name_${mount.configId}`, 'mount');
    this.mount.loop(row.mod, {}, MovieUIType.Showc);
    return speed('骑乘时移速', row.moveSpeedPeace) + speed('下马时移速', row.moveSpeedFight);
  }

  private onCell(item: SItem | null): void {
    if (item) this.clicks.click(item);
  }
}

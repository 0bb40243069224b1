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
/** The slots of the mount's equipment. */
const PIECES = [MOUNT_INV_18, MOUNT_INV_19, MOUNT_INV_20, MOUNT_INV_21];
const SPEED_COLOR = '#45d6bc';
const SCORE_COLOR = '#ffcc00';
/** Links in rich text may begin with this prefix. */
const LINK_PREFIX = 'event:';

/** Sums of attributes, by the names of the attributes' columns in the tables. */
type Sums = Record<string, number>;

const line = (color: string, text: string) => `<font color='${color}'>${text}</font><br>`;
/** A line for a speed in hundredths of a percent; empty for 0. */
const speedLine = (label: string, value: number) =>
  value > 0 ? line(SPEED_COLOR, `${label}：+${value / 100}%`) : '';

/** The window with the player's mount, its equipment, and the sum of their attributes. */
export class MountView extends BaseView<UI_MountView> {
  private figure!: UiEffect;
  private readonly clicks = new WornClicks();

  constructor() {
    super(UI_MountView);
    // The bag's package contains the background of the figure, so it must be loaded, too.
    this.addSource(new PackageSource('Bag'));
    this.modal = true;
    MountBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.figure = new UiEffect(view.m_model);
    for (const cell of [this.mountCell, ...this.cells]) {
      cell.isShowClickTips = false;
      cell.onClick(this, () => this.onCell(cell.getItemData()));
    }
    linkToWindow(view.m_btnBuy, GConst.WINDOW_MODULE_TRADE_BLANK);
    linkToWindow(view.m_btnBoss, GConst.WINDOW_MODULE_BOSSFIGHT);
    linkToWindow(view.m_btnHongHuang, GConst.WINDOW_MODULE_BATTLEHANGUPVIEW);
    view.m_linkText.listen('link', this, this.followLink);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.showAll);
    this.scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, () => this.showAll());
    this.showAll();
  }

  override onHide(): void {
    this.figure.clear();
  }

  private get mountCell(): ItemBigGrid {
    return this.view.m_itemMount;
  }

  private get cells(): ItemBigGrid[] {
    const { m_itemEquip1, m_itemEquip2, m_itemEquip3, m_itemEquip4 } = this.view;
    return [m_itemEquip1, m_itemEquip2, m_itemEquip3, m_itemEquip4];
  }

  private showAll(): void {
    const { view } = this;
    const sums: Sums = Object.fromEntries(attAry.map((column) => [column, 0]));
    const speeds = this.showMount(sums);
    const score = this.showPieces(sums);
    view.m_powerTxt.text = `${score}`;
    view.m_none.visible = score === 0 && !MountModel.ins().wearHorseCfg;
    const scoreLine = score > 0 ? line(SCORE_COLOR, `装备评分：${score}`) : '';
    const attributes = EquipTexts.ins().getHasAttStr(sums, '#998866', '#ddccbb');
    view.m_attribute.m_attributeTxt.text = `${scoreLine}${speeds}<br>${attributes}`;
  }

  /** Shows the mount and adds its attributes to `sums`. Returns the lines about its speed. */
  private showMount(sums: Sums): string {
    const { view } = this;
    const model = MountModel.ins();
    const row = model.wearHorseCfg;
    const mount = row ? model.worn(MOUNT_INVEN) : undefined;
    this.mountCell.setData(mount ?? null, MOUNT_INVEN, BagModel.ID_EQUIP);
    view.m_c1.selectedIndex = mount ? 0 : 1;
    if (!row || !mount) {
      view.m_Imgname.url = '';
      this.figure.clear();
      return '';
    }
    addBaseAttributes(sums, mount);
    view.m_Imgname.url = ResUrl.getUiImageUrl(`name_${mount.configId}`, 'mount');
    this.figure.loop(row.mod, {}, MovieUIType.Showc);
    return speedLine('骑乘时移速', row.moveSpeedPeace) + speedLine('下马时移速', row.moveSpeedFight);
  }

  /** Shows the mount's equipment and adds its attributes to `sums`. Returns the sum of the scores. */
  private showPieces(sums: Sums): number {
    const { m_score1, m_score2, m_score3, m_score4 } = this.view;
    const texts = [m_score1, m_score2, m_score3, m_score4];
    const model = MountModel.ins();
    let total = 0;
    for (const [i, slot] of PIECES.entries()) {
      const piece = model.worn(slot);
      const score = piece ? model.scoreOf(piece) : 0;
      this.cells[i].setData(piece ?? null, slot, BagModel.ID_EQUIP);
      texts[i].text = score > 0 ? `评分：${score}分` : '';
      total += score;
      if (!piece) continue;
      addBaseAttributes(sums, piece);
      addRandomAttributes(sums, piece);
    }
    return total;
  }

  private onCell(item: SItem | null): void {
    if (item) this.clicks.click(item);
  }

  private followLink({ href }: LinkInfo): void {
    textLinks.follow(href.startsWith(LINK_PREFIX) ? href.slice(LINK_PREFIX.length) : href);
  }
}

/** Adds the attributes that every item of this kind has. */
function addBaseAttributes(sums: Sums, { getLocalInfo }: SItem): void {
  for (const { name2 } of Object.values(ConfigData.ins().PlayerBattleNum))
    addAttribute(sums, name2, columnOf(getLocalInfo, name2));
}

/** Adds the attributes that this piece got at random. Those without a score don't count. */
function addRandomAttributes(sums: Sums, piece: SItem): void {
  const model = MountModel.ins();
  for (const [type, , value, score] of model.randomAttributes(piece)) {
    if (score !== 0) addAttribute(sums, model.getAttTypeStr(type), value);
  }
}

function addAttribute(sums: Sums, column: string | null, value: number): void {
  if (column) sums[column] = (sums[column] ?? 0) + value;
}

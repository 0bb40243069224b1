import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { GConst } from '../../../core/GConst';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { BafuBookBinder, UI_BaFuBookView } from '../../../gen/BafuBook';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { flyFrom } from '../../../ui/rewards';
import { BaFuBookModel, type SuitBookRow } from './BaFuBookModel';
import { BaFuBookService } from './BaFuBookService';

/** The animation on the gift while the player can claim it. */
const GIFT_LIGHT = { id: 6, stance: { x: 36, y: 30 } };
/** Number of cells, one for each kind of equipment. */
const SLOTS = 10;
const WEAPON_SLOT = 1;

const model = () => BaFuBookModel.ins();

/** The window that shows the suits (sets of equipment) for the player's job, one for each reincarnation level. */
export class BaFuBookView extends BaseView<UI_BaFuBookView> {
  /** The reincarnation levels that have a suit. */
  private levels: readonly number[] = [];
  /** Index of the shown level in `levels`. */
  private shown = 0;
  /** True if the suit is shown with its ordinary weapon, false for its super weapon. */
  private hasOrdinaryWeapon = false;
  private figure!: UiFigure;
  /** Whether the window shows the gift as claimed. */
  private isGiftClaimed = false;

  constructor() {
    super(UI_BaFuBookView);
    this.addSource(new PackageSource('Hero'));
    BafuBookBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.figure = new UiFigure(view.m_model);
    view.m_list.itemRenderer = (i, tab) => {
      tab.title = `${this.levels[i]}转`;
    };
    view.m_list.listen('clickItem', this, ({ index }) => this.showLevel(index));
    view.m_btnLeft.onClick(this, () => this.showLevel(this.shown - 1));
    view.m_btnRight.onClick(this, () => this.showLevel(this.shown + 1));
    view.m_btnChange.onClick(this, this.changeWeapon);
    view.m_btnAward.onClick(this, () => BaFuBookService.ins().claim());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GAIN_BAFU_AWARD, this.onGiftState);
    this.levels = model().getZSLevelList();
    this.view.m_list.numItems = this.levels.length;
    this.isGiftClaimed = model().isGiftClaimed;
    this.showGift();
    const ownLevel = this.levels.indexOf(RoleModel.ins().info.zslevel);
    this.showLevel(Math.max(ownLevel, 0));
  }

  private showLevel(index: number): void {
    if (this.levels[index] === undefined) return;
    this.shown = index;
    this.hasOrdinaryWeapon = false;
    const { m_list, m_btnLeft, m_btnRight } = this.view;
    m_list.selectedIndex = index;
    m_list.scrollTo(index);
    m_btnLeft.enabled = index > 0;
    m_btnRight.enabled = index < this.levels.length - 1;
    this.showSuit();
    this.showBonuses();
  }

  private changeWeapon(): void {
    this.hasOrdinaryWeapon = !this.hasOrdinaryWeapon;
    this.showSuit();
  }

  /** Shows the pieces of the suit in their cells, and a figure that wears it. */
  private showSuit(): void {
    const { view, hasOrdinaryWeapon } = this;
    const suit = model().getTaoByLevel(this.levels[this.shown], GConst.MYJOB);
    const weapon = (hasOrdinaryWeapon ? suit?.weaponsId : suit?.superWeaponsId) ?? 0;
    view.m_c1.selectedIndex = hasOrdinaryWeapon ? 1 : 0;
    for (let slot = 1; slot <= SLOTS; slot++) {
      const itemId = slot === WEAPON_SLOT ? weapon : findPiece(suit, slot);
      const cell = view.getChild(`item${slot}`) as ItemBigGrid;
      cell.setData(itemId > 0 ? itemOf(itemId) : null);
    }
    this.figure.show({ cloth: lookOf(suit?.equipList[0]), weapon: lookOf(weapon) });
  }

  /** Shows the bonuses for wearing several pieces of the suit. */
  private showBonuses(): void {
    const { view } = this;
    const level = this.levels[this.shown];
    view.m_txtTitle.text = `${GConst.numArray[level] ?? level}转套装属性`;
    const rows = model().getTaoArrByLevel(level, GConst.MYJOB);
    for (const [i, field] of [view.m_attr1, view.m_attr2, view.m_attr3, view.m_attr4].entries()) {
      const row = rows[i];
      field.text = row ? bonusMarkup(row.suitCpNum, model().getAttrStrByCpNum(row)) : '';
    }
  }

  /** Shows whether the player has claimed the gift. If he has just done so, the gift flies to the bag. */
  private onGiftState(): void {
    const { isGiftClaimed } = model();
    if (isGiftClaimed && !this.isGiftClaimed) flyFrom(this.view.m_btnAward, model().getAwardId());
    this.isGiftClaimed = isGiftClaimed;
    this.showGift();
  }

  private showGift(): void {
    const button = this.view.m_btnAward;
    button.visible = !this.isGiftClaimed;
    button.m_c1.selectedIndex = this.isGiftClaimed ? 0 : 1;
    if (this.isGiftClaimed) UiEffect.at(button).clear();
    else UiEffect.at(button).loop(GIFT_LIGHT.id, GIFT_LIGHT.stance);
  }
}

/** Item id of the suit's piece for a slot; 0 if there is none. */
function findPiece(suit: SuitBookRow | undefined, slot: number): number {
  const { ItemCfg } = ConfigData.ins();
  return suit?.equipList.find((itemId) => ItemCfg[itemId]?.inventorytype === slot) ?? 0;
}

/** Id of the pictures that show a player who wears this item; 0 for none. */
const lookOf = (itemId = 0): number => ConfigData.ins().ItemCfg[itemId]?.displayId ?? 0;

/** The formatted text of a bonus: the number of pieces as a title, then the attributes with their values in green. */
function bonusMarkup(pieceCount: number, lines: string): string {
  const heading = `<font color='${ColorConst.UI_CHENG}'>【${pieceCount}个组合】</font>`;
  const attributes = lines.replace(/^(\S+) (.*)$/gm, `$1　<font color='${ColorConst.GREEN}'>$2</font>`);
  return `${heading}\n${attributes}`;
}

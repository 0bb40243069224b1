/*
 * Shows one item in a cell and keeps which slot and container it belongs to. setData() empties the
 * cell, stores the new state and lets CellFace draw it, then adds the marks for fused parts,
 * binding and stars, the use effect, the click handler and the arrow of the comparison with worn
 * equipment. Cells are reused, so whatever setData() switches on for one item must be undone by
 * clear() before the next.
 */
import { ItemConst } from '../core/constants/ItemConst';
import type { ItemCfgRow } from '../core/ResUrl';
import { Utils } from '../core/Utils';
import { UI_ItemSkin } from '../gen/Common1';
import { BagModel } from '../item/BagModel';
import type { SItem } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import { MovieUIType } from '../scene/kinds';
import type { UIMovie } from '../scene/movies/UIMovie';
import { PoolAnimation } from '../scene/PoolAnimation';
import { Packages } from '../toolkit';
import { neighbours } from '../world/neighbours';
import { CellFace, listOf } from './CellFace';
import { TipManager } from './TipManager';

const USE_EFFECT = { id: 20, x: 46, y: 8 };
const MOST_FUSED = 5;
/** The bag's own lock, where the bag is there. */
const lockUrl = () => (Packages.isLoaded('Bag') ? 'ui://Bag/lock' : 'ui://Common1/img_013');

/** Whether somebody with the own player's job and sex can use an item at all. */
export function fitsPlayer(row: ItemCfgRow): boolean {
  const { job, sex } = RoleModel.ins().info;
  return Utils.isFit({ getLocalInfo: row }, job, sex);
}

/** Only what is carried or stored is compared with what is worn. */
export const isCompared = (container: number) =>
  container === BagModel.ID_PACK || container === BagModel.ID_STORE;

/** The common cell of an item. */
export class ItemGrid extends UI_ItemSkin {
  /**
   * Narrows the type alone: `declare` creates no field here, so onConstruct gives the first value.
   */
  declare data: SItem | null;
  info: SItem | null = null;
  slot = 0;
  containId = -1;
  isLock = false;
  /** A click tells about the item. */
  isShowClickTips = true;
  isUpIconShow = true;

  /**
   * Created in onConstruct, so it must not be used before that has run.
   */
  private face!: CellFace;
  private useEffect: UIMovie | null = null;

  get iconUrl(): string {
    return this.face.iconUrl;
  }

  setData(
    item: SItem | null | undefined,
    slot = 0,
    container = -1,
    isLocked = false,
    showsUse = false,
  ): void {
    this.clear();
    this.info = this.data = item ?? null;
    this.slot = slot;
    this.containId = container;
    this.isLock = isLocked;
    const row = item?.getLocalInfo;
    // An item without a table row is drawn like an empty cell and gets no click handler, although
    // `info` still holds it.
    if (!item || !row) {
      this.face.showEmpty(container, slot, isLocked ? lockUrl() : '');
      return;
    }
    this.face.showItem(item, row, row.displayId);
    // The page is the number of entries in the merge data, with a limit: 3 entries give page 3,
    // while 7 give page 5.
    this.m_c3.selectedIndex = Math.min(listOf(item.mergeData).length, MOST_FUSED);
    this.m_bind.visible = item.bind === 1 && row.lockTips === 1;
    this.m_starBg.visible = row.advance > 0 && this.m_c1.selectedIndex !== 0;
    if (showsUse && row.redpointShow === 1) this.showUseEffect();
    if (this.isShowClickTips) this.onRoleEvt();
    this.compare(item, row);
  }

  clear(): void {
    this.info = this.data = null;
    // Takes the click handler away, so an empty cell doesn't react; setData() adds it again for an
    // item that is drawn.
    this.onRemoveRoll();
    this.face.clear();
    // The movie comes from a pool. Dropping the reference after the recycling keeps a later
    // clear() or dispose() from giving it back twice.
    this.useEffect?.recycle();
    this.useEffect = null;
  }

  getItemData(): SItem | null {
    return this.info;
  }

  setGetedImg(isGot: boolean): void {
    this.m_getIcon.visible = isGot;
  }

  /** From the next item on. */
  setUpIcon(isShown: boolean): void {
    this.isUpIconShow = isShown;
  }

  disableDrag(): void {
    this.draggable = false;
  }

  onRoleEvt(): void {
    this.onClick(this, this.tellAbout);
  }

  onRemoveRoll(): void {
    this.offClick(this, this.tellAbout);
  }

  override dispose(): void {
    this.useEffect?.recycle();
    this.useEffect = null;
    super.dispose();
  }

  protected override onConstruct(): void {
    this.data = null;
    this.face = new CellFace(this, false);
    this.face.clear();
  }

  private tellAbout(): void {
    // The flag is read again at the click, so switching it off after setData() silences the cell
    // at once. Switching it on later needs onRoleEvt() too.
    if (this.info && this.isShowClickTips) TipManager.ins.showPopItemTip(this.info);
  }

  private compare(item: SItem, row: ItemCfgRow): void {
    if (row.type !== ItemConst.BIG_TYPE_1 || !isCompared(this.containId) || !fitsPlayer(row)) return;
    const { level, zslevel } = RoleModel.ins().info;
    // A row with a `spquiredlevel` above 0 is checked against `zslevel` alone. Otherwise the
    // ordinary level decides: level 80 is enough for an itemlevel of 75.
    const canWear = row.spquiredlevel > 0 ? zslevel >= row.spquiredlevel : level >= row.itemlevel;
    // An item that is better but can't be worn yet still gets its arrow; CellFace is told the
    // difference.
    this.face.showArrow(this.isUpIconShow && isBetter(item, row), canWear);
  }

  private showUseEffect(): void {
    this.useEffect = PoolAnimation.createUIMovie();
    this.useEffect.moveTo(USE_EFFECT.x, USE_EFFECT.y);
    this.useEffect.play(USE_EFFECT.id, MovieUIType.EffUI, true);
    this.addChild(this.useEffect);
  }
}

const MOUNT_EQUIPMENT = 6;

/**
 * Mount equipment and subtype 8 have their own comparisons. Other pieces must be wearable
 * according to the forge and also beat what is worn.
 */
function isBetter(item: SItem, { subtype }: ItemCfgRow): boolean {
  const { companion, forge } = neighbours;
  if (subtype === MOUNT_EQUIPMENT) return companion.toMountEquip(item);
  if (subtype === ItemConst.SUBTYPE_1_8) return forge.toYaoShuangEquip(item);
  return forge.isCanWearEquip(item.configId) && TipManager.ins.isBetterForEquip(item, BagModel.ID_EQUIP);
}

import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { allBy } from '../../../core/lookups';
import { notices } from '../../../core/notices';
import { Panel } from '../../../core/windows/Panel';
import { UI_splitPanel } from '../../../gen/Furnace';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { fusingFee } from '../../../model/equipment/fusingFee';
import { fateOf, mergeEntriesOf } from '../../../model/equipment/mergeData';
import { BagModel } from '../../../model/item/BagModel';
import { isEnough } from '../../../model/item/cost';
import { EquipComparison } from '../../../model/item/EquipComparison';
import { BagEvent } from '../../../model/item/events';
import { isBlank, type SItem } from '../../../model/item/SItem';
import { helpOnClick } from '../../../ui/helpOnClick';
import { PieceList } from './PieceList';
import { byPlace, previewOf, REFRESH_MS, Receipt, showFee } from './pieces';

/** The last slot whose pieces can have fusions. */
const LAST_SLOT = 10;
/** Free cells of the pack that a split needs: one for the material, and one in reserve. */
const NEEDED_CELLS = 2;

/** The page on which the player splits a fusion: the piece loses it, and the material returns to the pack. */
export class SplitPanel extends Panel(UI_splitPanel) {
  /** The chosen piece. */
  private curSplitDataItem: SItem | undefined;
  private pieces!: PieceList;
  private readonly receipt = new Receipt();

  override onShown(): void {
    const { scope } = this;
    this.pieces.open(scope);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => scope.once(REFRESH_MS, this.initData));
    this.initData();
  }

  override onHide(): void {
    this.receipt.forget();
    this.choose(undefined);
  }

  /** Lists the pieces that have a fusion. */
  initData(): void {
    this.receipt.check();
    const bag = BagModel.ins();
    const pieces = [...bag.getContainerList(BagModel.ID_EQUIP), ...bag.getEquipListPack()]
      .filter(isSplittable)
      .sort((a, b) => byPlace(a, b) || EquipComparison.ins().isBetterForABEquip(a, b));
    this.pieces.fill(pieces);
  }

  /** Shows the price. Its colour tells whether the player has enough gold. */
  updateGoldColor(): void {
    if (this.curSplitDataItem) showFee(this.m_goldNum, this.curSplitDataItem);
  }

  protected override onConstruct(): void {
    helpOnClick(this.m_qBtn);
    this.m_sureBtn.onClick(this, this.split);
    this.m_showBtn.isShowClickTips = false;
    this.m_showBtn.onClick(this, this.dropPiece);
    this.pieces = new PieceList(this.m_list, this.m_checkBtn, {
      choose: (piece) => this.choose(piece),
      renew: (piece) => this.choose(piece),
    });
  }

  /** A click on the chosen piece cancels the choice. */
  private dropPiece(): void {
    this.pieces.drop();
    this.showPiece(undefined);
  }

  private choose(piece: SItem | undefined): void {
    this.m_c1.selectedIndex = piece ? 0 : 1;
    this.showPiece(piece);
  }

  /** Shows a piece, and what becomes of it: the piece without the fusion, and the material. */
  private showPiece(piece: SItem | undefined): void {
    this.curSplitDataItem = piece;
    this.m_c2.selectedIndex = piece ? 1 : 0;
    this.m_showBtn.setData(piece);
    this.m_baseBtn.setData(piece && previewOf(piece, { mergeData: '', godId: 0 }));
    this.m_mergeBtn.setData(piece && materialOf(piece));
    this.updateGoldColor();
  }

  /** Splits the fusion, or tells the player what is missing. */
  private split(): void {
    const piece = this.curSplitDataItem;
    if (!piece) notices.tip('请选择一件需要拆分的装备');
    else if (!isEnough(fusingFee(piece))) notices.tip('金币不足');
    else if (BagModel.ins().residueGridNum() < NEEDED_CELLS) notices.tip('背包空间不足');
    else if (FurnaceService.ins().split(piece.id)) this.receipt.expect(piece, '拆分成功', [fusingFee(piece)]);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_splitPanel.URL]: SplitPanel;
  }
}

/** Whether a piece has a fusion that can be split. */
function isSplittable({ mergeData, partIndex = 0, getLocalInfo: row }: SItem): boolean {
  return row?.type === ItemConst.BIG_TYPE_1 && partIndex <= LAST_SLOT && !isBlank(mergeData);
}

/**
 * The material that returns to the pack: the fate item (an item that adds attributes) that was fused into the piece, or
 * a material for the same slot.
 */
function materialOf(piece: SItem): SItem {
  const { mergeData, num, partIndex: inventorytype = 0 } = piece;
  const { ItemCfg, FusionEquipWash } = ConfigData.ins();
  // The materials for a slot are sorted by the number of attributes that they give.
  const materials = allBy(ItemCfg, { type: ItemConst.BIG_TYPE_2, inventorytype });
  const attributeCounts = allBy(FusionEquipWash, { type: inventorytype })
    .map(({ grade }) => grade)
    .sort((a, b) => a - b);
  const index = attributeCounts.indexOf(mergeEntriesOf(mergeData).length);
  const material = materials[index] ?? materials[0];
  const configId = fateOf(mergeData)?.entry || (material?.entry ?? 0);
  return previewOf(piece, { id: 0, configId, num, mergeData, sLevel: 0, longData: '', bind: 0 });
}

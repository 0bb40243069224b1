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
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { helpOnClick } from '../../../ui/helpOnClick';
import { PieceList } from './PieceList';
import { byPlace, previewOf, REFRESH_MS, Receipt, showFee } from './pieces';

const LAST_SLOT = 10;
/** For the material, and for whatever comes meanwhile. */
const NEEDED_CELLS = 2;

/** Takes out of a piece what was melted into it. */
export class SplitPanel extends Panel(UI_splitPanel) {
  private curSplitDataItem: SItem | undefined;
  private pieces!: PieceList;
  private readonly receipt = new Receipt();

  override onShown(): void {
    const { scope } = this;
    this.pieces.open(scope);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => scope.once(REFRESH_MS, this.initData));
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.updateGoldColor);
    this.initData();
  }

  override onHide(): void {
    this.receipt.forget();
    this.choose(undefined);
  }

  initData(): void {
    this.receipt.check();
    const bag = BagModel.ins();
    const splitData = [...bag.getContainerList(BagModel.ID_EQUIP), ...bag.getEquipListPack()]
      .filter(({ mergeData, partIndex = 0, getLocalInfo: row }) => {
        return row?.type === ItemConst.BIG_TYPE_1 && partIndex <= LAST_SLOT && !isBlank(mergeData);
      })
      .sort((a, b) => byPlace(a, b) || EquipComparison.ins().isBetterForABEquip(a, b));
    this.pieces.fill(splitData);
  }

  updateGoldColor(): void {
    if (this.curSplitDataItem) showFee(this.m_goldNum, this.curSplitDataItem);
  }

  protected override onConstruct(): void {
    helpOnClick(this.m_qBtn);
    this.m_sureBtn.onClick(this, this.split);
    (this.m_showBtn as ItemBigGrid).isShowClickTips = false;
    this.m_showBtn.onClick(this, () => {
      this.pieces.drop();
      this.showPiece(undefined);
    });
    this.pieces = new PieceList(this.m_list, this.m_checkBtn, {
      choose: (piece) => this.choose(piece),
      renew: (piece) => this.choose(piece),
    });
  }

  private choose(piece: SItem | undefined): void {
    this.m_c1.selectedIndex = piece ? 0 : 1;
    this.showPiece(piece);
  }

  private showPiece(piece: SItem | undefined): void {
    this.curSplitDataItem = piece;
    this.m_c2.selectedIndex = piece ? 1 : 0;
    (this.m_showBtn as ItemBigGrid).setData(piece);
    (this.m_baseBtn as ItemBigGrid).setData(piece && previewOf(piece, { mergeData: '', godId: 0 }));
    (this.m_mergeBtn as ItemBigGrid).setData(piece && materialOf(piece));
    this.updateGoldColor();
  }

  private split(): void {
    const piece = this.curSplitDataItem;
    if (!piece) notices.tip('请选择一件需要拆分的装备');
    else if (!isEnough(fusingFee(piece))) notices.tip('金币不足');
    else if (BagModel.ins().residueGridNum() < NEEDED_CELLS) notices.tip('背包空间不足');
    else if (FurnaceService.ins().split(piece.id)) this.receipt.expect(piece, '拆分成功', [fusingFee(piece)]);
  }
}

/** What will come back into the pack: the fate item itself, or a material of the slot. */
function materialOf(piece: SItem): SItem {
  const { mergeData, num, partIndex: inventorytype = 0 } = piece;
  const { ItemCfg, FusionEquipWash } = ConfigData.ins();
  // The more a material of the slot holds, the later it comes.
  const materials = allBy(ItemCfg, { type: ItemConst.BIG_TYPE_2, inventorytype });
  const grades = allBy(FusionEquipWash, { type: inventorytype }).map(({ grade }) => grade);
  const place = grades.sort((one, other) => one - other).indexOf(mergeEntriesOf(mergeData).length);
  const configId = fateOf(mergeData)?.entry || ((materials[place] ?? materials[0])?.entry ?? 0);
  return previewOf(piece, { id: 0, configId, num, mergeData, sLevel: 0, longData: '', bind: 0 });
}

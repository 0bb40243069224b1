import { GConst } from '../../core/GConst';
import { type ItemCfgRow, ResUrl } from '../../core/ResUrl';
import { HtmlText } from '../../core/texts/HtmlText';
import { BaseView } from '../../core/windows/BaseView';
import { UI_itemTip, type UI_itemTipMc } from '../../gen/Common';
import { MountModel } from '../../model/companion/MountModel';
import { BagModel } from '../../model/item/BagModel';
import { qualityName } from '../../model/item/itemNames';
import { listOf, type SItem } from '../../model/item/SItem';
import { jobNames } from '../../model/role/jobs';
import { RoleModel } from '../../model/role/RoleModel';
import { PictureLoader } from '../../toolkit';
import { oldTipSections } from './oldTipSections';
import { PartStack } from './PartStack';
import { tipHead } from './tipHeader';

/** Where the content and the mark of worn pieces stand on each quality's ground, and how wide that is. */
const bgPos = [
  { x: 13, y: 19, markX: 246, markY: 4, width: 326 },
  { x: 4, y: 12, markX: 230, markY: 3, width: 304 },
  { x: 10, y: 12, markX: 236, markY: 3, width: 318 },
  { x: 11, y: 21, markX: 236, markY: 10, width: 319 },
  { x: 19, y: 24, markX: 244, markY: 17, width: 334 },
  { x: 23, y: 27, markX: 249, markY: 17, width: 342 },
  { x: 23, y: 32, markX: 249, markY: 22, width: 342 },
  { x: 28, y: 48, markX: 255, markY: 38, width: 354 },
  { x: 31, y: 59, markX: 254, markY: 47, width: 355 },
];
const LOWER = 4;
const TOP = 134;
const [PLAIN, COLOURED] = [0, 1];
const MOUNT_EQUIPMENT = 6;
const ORDINARY_SLOTS = 10;
const LABEL = '#958262';
const [YES, NO] = ['#00ff00', '#ff0000'];
const { createColor } = HtmlText;

/** A tip of an item as a window of its own. */
export class ItemTips extends BaseView<UI_itemTip> {
  itemHeight = 0;
  private item: SItem | null = null;
  private quality = 0;
  private stack!: PartStack;
  private readonly picture = new PictureLoader();

  constructor() {
    super(UI_itemTip);
    this.isClearRes = false;
    this.touchable = false;
  }

  get itemWidth(): number {
    return bgPos[this.quality].width;
  }

  /** Takes what to show; before the window is built it is kept. */
  update(item: SItem | null, _flag = true): void {
    this.item = item;
    if (this.view) this.fill();
  }

  override InitUI(): void {
    const { body: content } = this;
    this.stack = new PartStack(content, { left: 8, width: 258, style: content.m_zuTxt });
    this.picture.fit = 'contain';
    this.picture.setSize(content.m_icons.width, content.m_icons.height);
    content.m_icons.node = this.picture;
    this.fill();
  }

  override onHide(): void {
    this.upEffect(0);
  }

  /** Reserved for effects around tips of high quality. */
  upEffect(_quality: number): void {}

  private get body(): UI_itemTipMc {
    return this.view.m_itemCon;
  }

  private fill(): void {
    const { item, stack, body: content } = this;
    const row = item?.getLocalInfo;
    if (!item || !row) return;
    this.showHead(item, row);
    this.upEffect(row.quality);
    stack.reset();
    stack.top = TOP;
    for (const section of oldTipSections) section({ stack, view: content, item, row });
    this.lay(row);
  }

  private showHead(item: SItem, row: ItemCfgRow): void {
    const { body: content, view } = this;
    const { level, zslevel } = RoleModel.ins().info;
    const met = (text: string, isMet: boolean) => createColor(text, isMet ? YES : NO);
    content.m_nametxt.text = row.name1;
    content.m_nametxt.color = row.field4;
    view.m_isEquip.visible = item.containerId === BagModel.ID_EQUIP;
    this.picture.url = row.displayId > 0 ? ResUrl.getItemIconUrl(row.displayId) : '';
    content.m_gradeBg.url = ResUrl.getItemIconBgUrl(row.quality);
    content.m_typeTxt.text = typeText(row);
    content.m_bindTxt.text = item.insurance === 1 ? '(已投保)' : item.bind === 1 ? '[已绑定]' : '';
    content.m_bindTxt.color = item.insurance === 1 ? '#00FF00' : LABEL;
    content.m_levelTxt.text =
      row.spquiredlevel > 0
        ? `转生需求：${met(`转生${row.spquiredlevel}转`, zslevel >= row.spquiredlevel)}`
        : `等级需求：${met(`${row.requiredlevel}级`, level >= row.requiredlevel)}`;
    content.m_JobTxt.text = row.type === 1 && row.subtype === MOUNT_EQUIPMENT ? score(item) : job(row);
    const quality = createColor(qualityName(row.quality), row.field4);
    content.m_pinTxt.text = `道具品质：${quality}`;
  }

  private lay({ type, subtype, inventorytype, quality }: ItemCfgRow): void {
    const { view, body: content, stack } = this;
    const isColoured = type === 1 && (inventorytype <= ORDINARY_SLOTS || subtype === MOUNT_EQUIPMENT);
    this.quality = isColoured ? Math.min(quality, bgPos.length - 1) : 0;
    const place = bgPos[this.quality];
    const y = place.y + (isColoured ? LOWER : 0);
    view.m_c1.selectedIndex = isColoured ? COLOURED : PLAIN;
    view.m_bgLoader.url = isColoured ? `ui://Common/itemTip_bg${this.quality}` : '';
    content.setXY(place.x, y);
    view.m_isEquip.setXY(place.markX, place.markY);
    this.itemHeight = stack.top + y;
    // The content follows.
    this.setSize(place.width, this.itemHeight);
  }
}

function typeText(row: ItemCfgRow): string {
  const { type, subtype, inventorytype: slot } = row;
  if (type === 0) return '（消耗品）';
  if (type === 2) return slot >= 1 && slot <= ORDINARY_SLOTS ? '（融合装备）' : '（材料）';
  const name = subtype === 5 || type === 1 ? tipHead(row, 0).type.replace('部位：', '') : '';
  return name ? `（${name}）` : '';
}

function job({ allowableclass }: ItemCfgRow): string {
  if (allowableclass === 0) return `职业需求：${createColor('无', YES)}`;
  const name = jobNames[allowableclass];
  return `职业需求：${createColor(name, allowableclass === GConst.MYJOB ? YES : NO)}`;
}

function score(item: SItem): string {
  const own = MountModel.ins().getMountBasePinFen(item.configId);
  const random = listOf(item.mergeData).reduce<number>(
    (sum, entry) => sum + (Array.isArray(entry) ? Number(entry[3]) || 0 : 0),
    0,
  );
  return `装备评分：${createColor(`${own + random}`, '#ffff00')}`;
}

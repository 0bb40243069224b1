import { ResUrl } from '../../../core/ResUrl';
import { UI_CardSubItem } from '../../../gen/Card';
import { CardModel, type CardRow, setOf } from '../../../model/role/CardModel';

export const cardPicture = (name: string): string => (name ? ResUrl.getUiImageUrl(name, 'card') : '');

/** A card of the collection. */
export class CardSubItem extends UI_CardSubItem {
  setData(row: CardRow, isSelected = false): void {
    const model = CardModel.ins();
    const isActive = model.getCardActivated(row.entry);
    const isReady = model.canActivate(row);
    this.data = row;
    this.m_txtName.text = row.name;
    this.m_txtName.color = row.color;
    this.m_txtProp.text = row.describe;
    this.m_imgMain.url = cardPicture(row.res);
    this.m_imgMain.grayed = !isActive;
    this.m_imgColor.url = cardPicture(setOf(row.group)?.cardKuang ?? '');
    this.m_imgIcon.url = cardPicture(row.rightDownPic ?? '');
    this.m_imgIcon.visible = Boolean(row.rightDownPic);
    this.m_txtWear.visible = isActive && model.getIsUsing(row.entry);
    this.m_btnAct.visible = this.m_imgRpt.visible = isReady;
    this.m_btnUse.visible = false;
    this.m_selectImg.visible = isSelected;
  }
}

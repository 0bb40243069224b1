/*
 * Fills a card's cell from its configuration row and from what `CardModel` knows of the player's
 * collection. The cell listens to no events itself, so its owner must call `setData` again when
 * the collection, the worn cards or the selection changes.
 */
import { ResUrl } from '../../../core/ResUrl';
import { UI_CardSubItem } from '../../../gen/Card';
import { CardModel, type CardRow, setOf } from '../../../model/role/CardModel';

/** The address of a card's picture; '' if the name is empty. */
export const cardPicture = (name: string): string => (name ? ResUrl.getUiImageUrl(name, 'card') : '');

/** A cell that shows a card. */
export class CardSubItem extends UI_CardSubItem {
  setData(row: CardRow, { isSelected = false } = {}): void {
    const model = CardModel.ins();
    const isActivated = model.getCardActivated(row.entry);
    const canActivate = model.canActivate(row);
    // The row stays with the cell, so code that holds only the cell can tell which card it shows.
    this.data = row;
    this.m_txtName.text = row.name;
    this.m_txtName.color = row.color;
    this.m_txtProp.text = row.describe;
    this.m_imgMain.url = cardPicture(row.res);
    this.m_imgMain.grayed = !isActivated;
    this.m_imgColor.url = cardPicture(setOf(row.group)?.cardKuang ?? '');
    this.m_imgIcon.url = cardPicture(row.rightDownPic ?? '');
    this.m_imgIcon.visible = Boolean(row.rightDownPic);
    this.m_txtWear.visible = isActivated && model.getIsUsing(row.entry);
    this.m_btnAct.visible = canActivate;
    this.m_imgRpt.visible = canActivate;
    this.m_btnUse.visible = false;
    this.m_selectImg.visible = isSelected;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_CardSubItem.URL]: CardSubItem;
  }
}

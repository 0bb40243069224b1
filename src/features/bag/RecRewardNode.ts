import { UI_RecRewardNode } from '../../gen/Bag';
import { itemOf } from '../../model/item/SItem';

/** A reward in a list: an item and how many of it the player gets. */
export class RecRewardNode extends UI_RecRewardNode {
  setData(configId: number, count: number): void {
    this.m_item.setData(itemOf(configId), 0, -1);
    this.m_valueTxt.text = `${count}`;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_RecRewardNode.URL]: RecRewardNode;
  }
}

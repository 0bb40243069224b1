/*
 * Shows one quick key as a button and uses what it holds. setData puts a key on the button and
 * fills in picture, count and cooldown; a click goes through use, which checks that cooldown
 * before it acts. The cooldown starts from the ITEM_USED event and not from the click, so using an
 * item elsewhere can block this button too.
 */
import { ItemConst } from '../../core/constants/ItemConst';
import { GameEvent } from '../../core/events/GameEvent';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ResUrl } from '../../core/ResUrl';
import { Tween } from '../../engine';
import { UI_PopItemUse1 } from '../../gen/Main';
import { BagModel } from '../../model/item/BagModel';
import { ownItems } from '../../model/item/ownItems';
import type { LQuickKey } from '../../model/skill/LQuickKey';
import { Held } from '../../model/skill/LQuickKey';
import { SkillModel } from '../../model/skill/SkillModel';
import { NewSkillManager } from '../../play/skill/NewSkillManager';
import { Cooldown } from '../../ui/cells/Cooldown';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { bounce, SkillGrid } from '../skill/bar/SkillGrid';

/** Pictures for items that don't use their normal icon here. The key is the item's id. */
const ICONS: Record<number, string> = {
  [ItemConst.HUI_CHENG_ITEM]: 'ui://Main/icon_huicheng',
  [ItemConst.RANDOM_ITEM]: 'ui://Main/icon_suiji',
};

/** A button in the bottom bar that uses an item of the player. */
export class QuickItemButton extends UI_PopItemUse1 {
  /** The entry of the player's quick keys that contains the item. */
  declare data: LQuickKey | null;
  /** Id of the item; 0 for none. */
  currDataId = 0;
  /**
   * Created in onConstruct, so setData and dispose may run only after that.
   */
  private cooldown!: Cooldown;

  setData(key: LQuickKey): void {
    this.data = key;
    this.currDataId = key.id;
    this.m_icons.grayed = false;
    // An empty key or a hidden id clears the button. The old cooldown must stop too, or it would
    // go on running over the empty picture and block clicks.
    if (key.id <= 0 || SkillModel.ins().learned.noShowSkill.includes(key.id)) {
      this.m_icons.url = '';
      this.m_numTxt.text = '';
      this.cooldown.stop();
      return;
    }
    if (key.data !== Held.item) return;
    const count = BagModel.ins().getItemCount(key.id);
    this.m_icons.url = ICONS[key.id] ?? ResUrl.getItemIconUrlByid(key.id);
    // With 3 items the picture has its colours and the text is 3. With 0 it is grey and the text
    // is empty.
    this.m_icons.grayed = count <= 0;
    this.m_numTxt.text = count > 0 ? `${count}` : '';
    // The item may already be cooling down when it comes to this button.
    this.resumeCooldown();
  }

  override dispose(): void {
    this.cooldown.stop();
    // Without this, a later ITEM_USED would still call onItemUsed on the disposed button.
    Observer.ins().offAllCaller(this);
    Tween.kill(this.m_icons);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.data = null;
    this.cooldown = Cooldown.over(this.m_cdMask, this.m_cdtxt);
    this.onClick(this, this.use);
    Observer.ins().register(GameEvent.ITEM_USED, this, this.onItemUsed);
  }

  private onItemUsed(used: number): void {
    // Compares the used item with the one on this button, since one item can also put another on
    // cooldown.
    const isCoolingDown = SkillGrid.coolWith(used, this.currDataId);
    if (isCoolingDown) this.resumeCooldown();
  }

  /** Shows how long the player must wait until he can use the item again. */
  private resumeCooldown(): void {
    const item = this.currDataId;
    this.cooldown.start(SkillGrid.cooldownOf(item), BagModel.ins().getItemCd(item));
  }

  /**
   * The order of checks matters: a dead player gets no reaction at all, a running cooldown gives a
   * tip, and an empty button does nothing.
   */
  private use(): void {
    if (BaseSceneManager.myPlayer.isDead()) return;
    if (this.cooldown.isRunning) {
      notices.tip('冷却中。。');
      return;
    }
    const { data, currDataId } = this;
    if (!data || currDataId <= 0) return;
    if (data.data === Held.skill) NewSkillManager.ins().useSkill(currDataId, 1);
    else if (BagModel.ins().getItemCount(currDataId) > 0) ownItems.useItem(currDataId);
    else return;
    // Reached only after a skill or an item was used. With no items left, the method has already
    // returned and the picture stays still.
    bounce(this.m_icons);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_PopItemUse1.URL]: QuickItemButton;
  }
}

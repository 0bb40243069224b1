import { ConfigData } from '../../core/ConfigData';

/** What a quick key can hold. */
export const Held = { nothing: 0, item: 1, skill: 2 } as const;

/** A quick key, and the skill or item that the player uses with it. */
export class LQuickKey {
  /** 0 to 4 are the skill bar, 8 to 10 and 12 hold items, 11 the default attack, 13 to 15 companions' skills. */
  index = 0;
  /** Id of the skill's first level; 0 for an item. */
  initSkillId = 0;
  /** A value of `Held`. */
  data: number = Held.nothing;
  keyCode = 0;
  type = 1;
  /** Label of the key. */
  key = '';
  tips = '';
  isGray = false;
  /** An object that is sent with the quick key in an event. */
  getobj: object | null = null;

  private heldId = 0;

  /** Id of the skill or item; 0 for none. */
  get id(): number {
    return this.heldId;
  }

  set id(id: number) {
    this.heldId = id;
    this.initSkillId = ConfigData.ins().Skills[id]?.initSkill ?? 0;
  }
}

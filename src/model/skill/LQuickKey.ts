import { ConfigData } from '../../core/ConfigData';

/** What a slot holds. */
export const Held = { nothing: 0, item: 1, skill: 2 } as const;

/** A slot of the quick keys: its key, and the skill or item that lies on it. */
export class LQuickKey {
  /** 0 to 4 in the skill bar, 8 to 10 and 12 for items, 11 the default attack, 13 to 15 for companions. */
  index = 0;
  /** Id of level 1 of the skill; 0 for an item. */
  initSkillId = 0;
  /** What it holds, as `Held` says. */
  data: number = Held.nothing;
  keyCode = 0;
  type = 1;
  /** The key's label. */
  key = '';
  tips = '';
  isGray = false;
  /** For whoever sends the slot along with an event. */
  getobj: object | null = null;

  private holds = 0;

  /** Skill or item; 0 for nothing. */
  get id(): number {
    return this.holds;
  }

  set id(id: number) {
    this.holds = id;
    this.initSkillId = ConfigData.ins().Skills[id]?.initSkill ?? 0;
  }
}

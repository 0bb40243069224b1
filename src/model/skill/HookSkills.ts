import { HarmSkill } from '../../core/enums';
import type { LSkill } from './LSkill';

/** `skillTypeDes` of skills that automatic fights leave alone. */
const NOT_BY_ITSELF = 3;

type Lists = Record<HarmSkill, LSkill[]>;

const isWanted = ({ cfgInfo }: LSkill) => cfgInfo.skillTypeDes !== NOT_BY_ITSELF;

/** The skills among which automatic fights choose, against one and against many, the best first. */
export class HookSkills {
  readonly lists: Lists = { [HarmSkill.Single]: [], [HarmSkill.Group]: [] };

  clear(): void {
    for (const list of this.both) list.length = 0;
  }

  /** Adds a learned skill; `partner` is its other form, if it has one. */
  join(skill: LSkill, partner: number): void {
    if (!isWanted(skill)) return;
    if (partner > 0) this.joinForm(skill, partner);
    else for (const list of this.both) if (!list.includes(skill)) list.push(skill);
  }

  /** Of an awakened skill, its normal form and their lower levels, one stays. */
  joinForm(skill: LSkill, partner: number): void {
    const isAwakened = skill.cfgInfo.yesorno > 0;
    for (const list of this.both) {
      let keeps = true;
      for (const [i, { id, groupId }] of list.entries()) {
        const isPartner = id === partner;
        if (!isPartner && groupId !== skill.groupId) continue;
        const gives = isPartner ? isAwakened : id < skill.id;
        if (gives) list.splice(i, 1);
        else keeps = false;
        if (gives || isPartner) break;
      }
      if (keeps && isWanted(skill) && !list.includes(skill)) list.push(skill);
    }
  }

  /** A learned skill has a higher level. */
  upgrade(skill: LSkill): void {
    if (!isWanted(skill)) return;
    const kind = skill.cfgInfo.effectRange ? HarmSkill.Group : HarmSkill.Single;
    this.lists[kind] = [...this.lists[kind].filter(({ groupId }) => groupId !== skill.groupId), skill];
    this.sort();
  }

  remove(skill: LSkill): void {
    for (const kind of [HarmSkill.Single, HarmSkill.Group]) {
      this.lists[kind] = this.lists[kind].filter((one) => one !== skill);
    }
  }

  sort(): void {
    this.lists[HarmSkill.Single].sort((a, b) => b.cfgInfo.prioritySingle - a.cfgInfo.prioritySingle);
    this.lists[HarmSkill.Group].sort((a, b) => b.cfgInfo.priority - a.cfgInfo.priority);
  }

  private get both(): LSkill[][] {
    return [this.lists[HarmSkill.Group], this.lists[HarmSkill.Single]];
  }
}

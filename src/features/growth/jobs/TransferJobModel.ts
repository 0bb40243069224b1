import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { SkillModel } from '../../../model/skill/SkillModel';

/** Something that comes back for learned skills. */
type SkillReward = [itemId: number, count: number, bind: number];

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** The skills that every member of a job has. */
    TransferBaseSkill: Table<object>;
    /** What a learned skill gives back, by a hundred times its number plus its level. */
    TransferSkill: Table<{ item: readonly Readonly<SkillReward>[] }>;
  }
}

/** Knows what a change of the job gives and takes. */
export class TransferJobModel extends BaseClass {
  /** Whether the player has the skill as soon as he has its job. */
  isLignt(skill: number): boolean {
    return ConfigData.ins().TransferBaseSkill[skill] !== undefined;
  }

  /** What comes back for the skills that are lost, each thing once. */
  getReward(): SkillReward[] {
    const rewards = new Map<number, SkillReward>();
    for (const { id, level } of SkillModel.ins().learned.getSkillList())
      for (const [item, count, bind] of ConfigData.ins().TransferSkill[100 * id + level]?.item ?? []) {
        const known = rewards.get(item);
        if (known) known[1] += count;
        else rewards.set(item, [item, count, bind]);
      }
    return [...rewards.values()].filter(([, count]) => count !== 0);
  }
}

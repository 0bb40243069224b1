import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { SkillModel } from '../../../model/skill/SkillModel';

/** An item that the player gets back when he loses his skills. */
type SkillReward = [itemId: number, count: number, bind: number];

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** The skills that a player has from the beginning of a job, by the skill's id. */
    TransferBaseSkill: Table<object>;
    /** The items that a learned skill gives back. The key is 100 times the skill's id, plus its level. */
    TransferSkill: Table<{ item: readonly Readonly<SkillReward>[] }>;
  }
}

/** Tells what the player gains and loses when he changes his job. */
export class TransferJobModel extends BaseClass {
  /** Whether the player has a skill from the beginning of its job. */
  isLignt(skill: number): boolean {
    return ConfigData.ins().TransferBaseSkill[skill] !== undefined;
  }

  /** The items that the player gets back for his learned skills. Each item is listed once, with its total number. */
  getReward(): SkillReward[] {
    const rewards = new Map<number, SkillReward>();
    for (const { id, level } of SkillModel.ins().learned.getSkillList()) {
      for (const [item, count, bind] of ConfigData.ins().TransferSkill[100 * id + level]?.item ?? []) {
        const known = rewards.get(item);
        if (known) known[1] += count;
        else rewards.set(item, [item, count, bind]);
      }
    }
    return [...rewards.values()].filter(([, count]) => count !== 0);
  }
}

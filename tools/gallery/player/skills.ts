import { GConst } from '../../../src/core/GConst';
import { WindowManager } from '../../../src/core/windows/WindowManager';
import { TransferJobService } from '../../../src/features/growth/jobs/TransferJobService';
import { GameMainView } from '../../../src/features/hud/GameMainView';
import { SkillAllView } from '../../../src/features/skill/SkillAllView';
import { HeroService } from '../../../src/model/companion/HeroService';
import { RoleModel } from '../../../src/model/role/RoleModel';
import { OnHookManager } from '../../../src/play/auto/OnHookManager';
import { TargetSelectManager } from '../../../src/play/target/TargetSelectManager';
import { click, clickUntil, contentOf, pause, waitFor } from '../controls';

const fightPanel = () => contentOf(GameMainView)?.m_fight;
const skillBar = () => fightPanel()?.m_skillCon;

/** Waits for the automatic fight, which begins by itself on maps of bosses, and stops it. */
export async function stopAutomaticFight(): Promise<void> {
  await waitFor(() => OnHookManager.ins().isRunning);
  OnHookManager.ins().stop();
}

/** The health of the locked monster; 0 for none. */
export const targetHealth = () => TargetSelectManager.ins().getLockObj()?.info?.hp ?? 0;

/** Clicks the second slot of the skill bar until it shows a cooldown. Returns the part of the slot that this covers. */
export async function useSecondSkill(): Promise<number> {
  const slot = await waitFor(() => skillBar()?.m_skill2);
  // Warriors walk to the monster first. If somebody stands in the way, another click is needed.
  for (let checks = 0; checks < 200 && slot.m_cdMask.fillAmount === 0; checks++) {
    if (checks % 40 === 0) await click(() => slot);
    await pause(100);
  }
  return slot.m_cdMask.fillAmount;
}

/** Waits until all slots of the skill bar have a skill, and saves this plan. */
export async function savePlan(): Promise<void> {
  await waitFor(() => (skillBar()?.m_skill5.currDataId ?? 0) > 0);
  // The window saves the plans when it closes.
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL, { tab: 2 });
  await waitFor(() => contentOf(SkillAllView)?.m_setPanel.onStage);
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_SKILL);
}

export const changeJob = (job: number) => TransferJobService.ins().changeJob(job);

/** Ids of the skills in the first two slots of the skill bar; 0 for none. */
export const firstTwoSkills = () => [skillBar()?.m_skill1.currDataId, skillBar()?.m_skill2.currDataId];

/** Puts a companion into the first place of the formation. */
export const choose = (companion: number) => HeroService.ins().onReqShangZheng(1, companion);

/** Clicks the skill of the companion until it has healed the player. */
export async function heal(): Promise<void> {
  const slot = () => fightPanel()?.m_heroSkill.getItem(0);
  await waitFor(() => (slot()?.currDataId ?? 0) > 0);
  const { info } = RoleModel.ins();
  const healthBefore = info.hp;
  await clickUntil(slot, () => info.hp > healthBefore);
}

/*
 * Waits for the event that reports a companion's skill, finds the matching table row by the
 * skill's id, and fills and animates the banner from it. A skill without a row changes nothing on
 * the screen.
 */
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { ResUrl } from '../../core/ResUrl';
import type { Scope } from '../../core/Scope';
import type { UI_MainView } from '../../gen/Main';
import { HeroModel } from '../../model/companion/HeroModel';

/** When a companion uses his skill, shows his picture and the name of the skill. */
export class SkillBanner {
  constructor(private readonly view: UI_MainView) {}

  start(scope: Scope): void {
    scope.on(MyselfEvent.SKILL_MYHERO_REC, (skill) => this.show(skill));
  }

  private show(skill: number): void {
    const row = HeroModel.ins().getHeroStarInfoBySkillId(skill);
    if (!row) return;
    const { m_ldHeroSKillName: banner, m_heroSkillName: transition } = this.view;
    const picture = (part: number) => ResUrl.getUiImageUrl(`${row.heroSkillName}_${part}`, 'heroSkillName');
    banner.visible = true;
    // `signs` counts from 1 and the pages from 0, so `signs` 1 selects page 0.
    banner.m_c1.selectedIndex = row.signs - 1;
    banner.m_ldSkillHeroIcon.url = picture(2);
    banner.m_ldSkillName.url = picture(1);
    transition.play();
    banner.m_t0.play();
  }
}

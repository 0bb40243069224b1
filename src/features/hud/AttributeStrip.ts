import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import type { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import type { UI_MainView } from '../../gen/Main';
import { HeroEvent } from '../../model/companion/HeroEvent';
import { HeroModel } from '../../model/companion/HeroModel';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';

const REDRAW_MS = 100;
const PAST_MENU = 370;
const LEAST_WIDTH = 360;
const NARROWER = 60;
/** Pages of a slot: below these stand those of the jobs' attacks. */
const COMPANION = 3;
const CUT = 4;

/** The own player's strength at the lower edge: the attack of its job, its companion's, and what cuts. */
export class AttributeStrip {
  constructor(private readonly view: UI_MainView) {}

  follow(scope: Scope): void {
    const redraw = () => TimerManager.once(REDRAW_MS, this, this.show);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, redraw);
    scope.on(operationEvents.PLAYER_LEVEL_UP, redraw);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, redraw);
    scope.on(HeroEvent.ON_HERO_LEVEL_INFO, redraw);
    scope.on(HeroEvent.ON_HERO_STAR_INFO, redraw);
    scope.on(HeroEvent.ON_HERO_ZHENG_INFO, redraw);
    scope.onRelease(() => TimerManager.clear(this, this.show));
    redraw();
  }

  private show(): void {
    const { job, maxattack, maxmagicattack, maxtao, maxcutattack } = RoleModel.ins().info;
    const { m_roleAtt: strip, m_attrBg, m_menu } = this.view;
    const attack = [0, maxattack, maxmagicattack, maxtao][job] ?? 0;
    const companion = HeroModel.ins().hurtValue;
    const shown = [attack, companion, maxcutattack].filter((value) => value > 0).length;
    strip.m_c1.selectedIndex = Math.max(shown, 2);

    const slots = [strip.m_attrItem0, strip.m_attrItem1, strip.m_attrItem2];
    let next = 0;
    const put = (value: number, page: number, slot = next) => {
      next++;
      slots[slot].m_attTxt.text = `${value}`;
      if (page >= 0) slots[slot].m_c1.selectedIndex = page;
    };
    if (attack > 0) put(attack, job - 1);
    if (shown <= 2) put(companion, COMPANION, 2);
    else if (companion > 0) put(companion, COMPANION);
    if (maxcutattack > 0) put(maxcutattack, CUT);

    m_attrBg.visible = shown > 0;
    m_attrBg.width = m_menu.x + PAST_MENU;
    strip.width = Math.max(m_menu.x, LEAST_WIDTH) - (shown <= 2 ? NARROWER : 0);
  }
}

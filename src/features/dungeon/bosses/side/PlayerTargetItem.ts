import { UI_PlayerTarget } from '../../../../gen/Main';
import { UiEffect } from '../../../../ui/exhibits/UiEffect';

/** The side of a player or monster in a fight. The values are the pages of a row. */
export enum Side {
  rival = 0,
  owner = 1,
  ally = 2,
  monster = 3,
}

/** The effect on the row of the target that the player attacks. */
const ATTACKED = 5903;
/** Number of the picture for monsters. Players have the picture of their class. */
const MONSTER_PICTURE = 4;

/** What a row shows of a monster or player. */
interface Target {
  name: string;
  level: number;
  hp: number;
  maxhp: number;
  /** The player's class. */
  job?: number;
}

/** A row of `AttackListPanel`: a monster or player that the player can attack. */
export class PlayerTargetItem extends UI_PlayerTarget {
  upData({ name, level, hp, maxhp, job }: Target, side: Side, isAttacked: boolean): void {
    this.m_c2.selectedIndex = side;
    this.m_job.url = `ui://Main/bg_mb_img${side === Side.monster ? MONSTER_PICTURE : job}`;
    this.title = name.replace('<br>', '');
    this.m_level.text = `${level}级`;
    this.m_HP.max = maxhp;
    this.m_HP.value = hp;
    const mark = UiEffect.at(this.m_attack);
    if (isAttacked) mark.loop(ATTACKED, { scaleX: 0.6, scaleY: 0.6 });
    else mark.clear();
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_PlayerTarget.URL]: PlayerTargetItem;
  }
}

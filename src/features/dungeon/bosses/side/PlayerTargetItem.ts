import { UI_PlayerTarget } from '../../../../gen/Main';
import { UiEffect } from '../../../../ui/exhibits/UiEffect';

/** Where somebody stands in a fight: the pages of a row. */
export enum Side {
  rival = 0,
  owner = 1,
  ally = 2,
  monster = 3,
}

const ATTACKED = 5903;
const MONSTER = 4;

/** What a row tells of a monster or player. */
interface Target {
  name: string;
  level: number;
  hp: number;
  maxhp: number;
  job?: number;
}

/** Somebody whom the player can attack. */
export class PlayerTargetItem extends UI_PlayerTarget {
  upData({ name, level, hp, maxhp, job }: Target, side: Side, isAttacked: boolean): void {
    this.m_c2.selectedIndex = side;
    this.m_job.url = `ui://Main/bg_mb_img${side === Side.monster ? MONSTER : job}`;
    this.title = name.replace('<br>', '');
    this.m_level.text = `${level}级`;
    this.m_HP.max = maxhp;
    this.m_HP.value = hp;
    const mark = UiEffect.at(this.m_attack);
    if (isAttacked) mark.loop(ATTACKED, { scaleX: 0.6, scaleY: 0.6 });
    else mark.clear();
  }
}

import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { HeroCopyService } from './HeroCopyService';
import { isInRealm } from './isInRealm';
import { MiJingTowerModel } from './MiJingTowerModel';
import type { HeroTowerRow } from './towerTables';

const close = (window: number) => WindowManager.ins().closeWindow(window);
const open = (window: number, data?: unknown) => ViewOpenManager.ins().openWindow(window, data);

/** What the player still needs before he may challenge a floor; empty when nothing. */
export function gateText({ requiredlevel, spquiredlevel }: HeroTowerRow): string {
  const { level, zslevel } = RoleModel.ins().info;
  if (level >= requiredlevel && zslevel >= spquiredlevel) return '';
  const turn = spquiredlevel > 0 ? `${spquiredlevel}转` : '';
  return `${turn}${requiredlevel > 0 ? `${requiredlevel}级` : ''}可挑战`;
}

/** The player's power doesn't exceed what is recommended. */
export const isWeakFor = ({ fight }: HeroTowerRow): boolean => RoleModel.ins().info.power <= fight;

/** The branded set doesn't break the boss's shield. */
export const lacksSuitFor = ({ rimeglowdemand }: HeroTowerRow): boolean =>
  YaoShuangEquipModel.ins().getMinTaoLv() < rimeglowdemand;

/** The player's power beside what is recommended. */
export function powerText(row: HeroTowerRow): string {
  const { power } = RoleModel.ins().info;
  return `<font color='${isWeakFor(row) ? '#FF3333' : '#5CAC54'}'>${power}/${Math.ceil(row.fight)}</font>`;
}

/** Begins the floor that the player is at, from wherever he is. */
export function challenge(): void {
  if (isInRealm()) HeroCopyService.ins().NextMap();
  else HeroCopyService.ins().goIntoMap();
  close(GConst.WINDOW_HUANSHEN_RESULT);
  close(GConst.WINDOW_HUANSHEN_MIJING);
}

/** Warns whoever lacks the suit for a floor, and begins it if he likes. */
export function challengeWithSuit(row: HeroTowerRow): void {
  if (!lacksSuitFor(row)) {
    challenge();
    return;
  }
  const text = `本关卡需要激活<font color='#ff2222'>${row.rimeglowdemand}阶曜霜套装</font>方可击破护盾<br>继续挑战会有危险,推荐您提升战力后再次挑战`;
  const grow = () => {
    if (isInRealm()) HeroCopyService.ins().quitMap();
    open(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
  };
  notices.choose(
    text,
    MiJingTowerModel.ins(),
    { label: '继续挑战', run: challenge },
    { label: '前往提升', run: grow },
    '战力提示',
  );
}

/** Warns whoever is too weak for a floor, once for his power and once for his suit. */
export function challengeWithCare(row: HeroTowerRow, isWeak = isWeakFor(row)): void {
  const { level, zslevel } = RoleModel.ins().info;
  const isWarned = level < row.wrequiredlevel || zslevel < row.wspquiredlevel;
  if (isWarned && isWeak) open(GConst.HERO_FUBEN_POWER_ALERT, [row]);
  else challengeWithSuit(row);
}

/** Enters the realm, or says what keeps the player out. */
export function enterRealm(): void {
  const model = MiJingTowerModel.ins();
  const row = model.getShowLayers();
  if (!row) return;
  const gate = gateText(row);
  if (gate) notices.tip(`角色达到${gate}`);
  else if (model.isAllPass) notices.tip('您已通过全部关卡');
  else challengeWithCare(row);
}

import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { HeroCopyService } from './HeroCopyService';
import { isInRealm } from './isInRealm';
import { MiJingTowerModel } from './MiJingTowerModel';
import type { HeroTowerRow } from './realmFloors';

const close = (window: number) => WindowManager.ins().closeWindow(window);
const open = (window: number, data?: unknown) => ViewOpenManager.ins().openWindow(window, data);

/** The levels that the player still needs for a floor, for example "1转80级可挑战". Empty if he may enter. */
export function missingLevelText({ requiredlevel, spquiredlevel }: HeroTowerRow): string {
  const { level, zslevel } = RoleModel.ins().info;
  if (level >= requiredlevel && zslevel >= spquiredlevel) return '';
  const reincarnationText = spquiredlevel > 0 ? `${spquiredlevel}转` : '';
  const levelText = requiredlevel > 0 ? `${requiredlevel}级` : '';
  return `${reincarnationText}${levelText}可挑战`;
}

/** Whether the player is weak for a floor: his power isn't above the recommended one. */
export const isWeakFor = ({ fight }: HeroTowerRow): boolean => RoleModel.ins().info.power <= fight;

/** Whether the grade of the player's branded suit is too low to break the boss's shield. */
export const lacksSuitFor = ({ rimeglowdemand }: HeroTowerRow): boolean =>
  YaoShuangEquipModel.ins().getMinTaoLv() < rimeglowdemand;

/** The text "own power/recommended power": red if the player is too weak, otherwise green. */
export function powerText(row: HeroTowerRow): string {
  const { power } = RoleModel.ins().info;
  const colour = isWeakFor(row) ? '#FF3333' : '#5CAC54';
  return `<font color='${colour}'>${power}/${Math.ceil(row.fight)}</font>`;
}

/** Begins the player's next floor. If he isn't in the realm yet, he enters it. */
export function challenge(): void {
  if (isInRealm()) HeroCopyService.ins().NextMap();
  else HeroCopyService.ins().goIntoMap();
  close(GConst.WINDOW_HUANSHEN_RESULT);
  close(GConst.WINDOW_HUANSHEN_MIJING);
}

function improveSuit(): void {
  if (isInRealm()) HeroCopyService.ins().quitMap();
  open(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
}

/** Begins a floor. A player whose branded suit is too weak is asked first. */
export function checkSuitAndChallenge(row: HeroTowerRow): void {
  if (!lacksSuitFor(row)) {
    challenge();
    return;
  }
  const text = `本关卡需要激活<font color='#ff2222'>${row.rimeglowdemand}阶曜霜套装</font>方可击破护盾<br>继续挑战会有危险,推荐您提升战力后再次挑战`;
  const goOn = { label: '继续挑战', run: challenge };
  const improve = { label: '前往提升', run: improveSuit };
  notices.choose(text, MiJingTowerModel.ins(), goOn, improve, '战力提示');
}

/**
 * Begins a floor. A weak player with a low level is warned first. After that, `checkSuitAndChallenge` checks his suit.
 */
export function checkPowerAndChallenge(row: HeroTowerRow, isWeak = isWeakFor(row)): void {
  const { level, zslevel } = RoleModel.ins().info;
  const isLevelLow = level < row.wrequiredlevel || zslevel < row.wspquiredlevel;
  if (isLevelLow && isWeak) open(GConst.HERO_FUBEN_POWER_ALERT, [row]);
  else checkSuitAndChallenge(row);
}

/** Takes the player to his next floor, or tells him why he can't enter. */
export function enterRealm(): void {
  const model = MiJingTowerModel.ins();
  const row = model.getShowLayers();
  if (!row) return;
  const missingLevel = missingLevelText(row);
  if (missingLevel) notices.tip(`角色达到${missingLevel}`);
  else if (model.isAllPass) notices.tip('您已通过全部关卡');
  else checkPowerAndChallenge(row);
}

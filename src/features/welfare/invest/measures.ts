import { ForgeModel } from '../../../model/equipment/ForgeModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { StuntModel } from '../../../model/role/StuntModel';
import { SoulModel } from '../../growth/souls/SoulModel';

/** How the player's progress is measured for an investment plan, and how it is written. */
interface Measure {
  /**
   * The value that the player has reached. `loginDay` is the login day on which his plan began; only the plan for
   * logins uses it.
   */
  value(loginDay: number): number;
  /** The text that shows the value that the player has reached. */
  progressText(value: number): string;
  /** The text that shows the value that a reward requires. */
  goalText(level: number): string;
  /**
   * Key of the question that the player must confirm before he buys the plan. Funds have none: they are sold in
   * another window.
   */
  question?: string;
}

const soulLevel = (soul: number): Measure => ({
  value: () => SoulModel.ins().getLvById(soul),
  progressText: (value) => `战魂等级：${value}级`,
  goalText: (level) => `战魂达到${level}级`,
});
const role = () => RoleModel.ins().info;

/** Type of the plan that counts the days on which the player logs in. */
export const LOGIN_DAYS = 12;

/** How progress is measured, by the type of the plan. */
const MEASURES: Record<number, Measure> = {
  1: soulLevel(1),
  2: soulLevel(2),
  3: soulLevel(3),
  11: {
    value: () => ForgeModel.ins().allGodLevel,
    progressText: (value) => `神器总等级：${value}级`,
    goalText: (level) => `神器总等级达到${level}级`,
    question: 'invest_1',
  },
  [LOGIN_DAYS]: {
    value: (loginDay) => (loginDay > 0 ? role().loginday - loginDay + 1 : 0),
    progressText: (value) => `登陆天数：${value}天`,
    goalText: (level) => `投资后第${level}天登录`,
    question: 'invest_2',
  },
  13: {
    value: () => role().zslevel,
    progressText: (value) => `转生等级：${value}转`,
    goalText: (level) => `转生达到${level}转`,
    question: 'invest_3',
  },
  14: {
    value: () => StuntModel.ins().getTotalLv(),
    progressText: (value) => `四象总等级：${value}级`,
    goalText: (level) => `四象总等级达到${level}级`,
    question: 'invest_4',
  },
};

/** The value that the player has reached for a plan; 0 if the type is unknown. */
export const measureOf = (type: number, loginDay: number): number => MEASURES[type]?.value(loginDay) ?? 0;

/** Key of the question that the player must confirm before he buys a plan; '' for funds, which another window sells. */
export const questionOf = (type: number): string => MEASURES[type]?.question ?? '';

export const progressTextOf = (type: number, loginDay: number): string =>
  MEASURES[type]?.progressText(measureOf(type, loginDay)) ?? '';

export const goalTextOf = (type: number, level: number): string => MEASURES[type]?.goalText(level) ?? '';

import { ForgeModel } from '../../../model/equipment/ForgeModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { StuntModel } from '../../../model/role/StuntModel';
import { SoulModel } from '../../growth/souls/SoulModel';

/** What the rewards of an investment wait for. */
interface Measure {
  value(loginDay: number): number;
  /** Says how far the player is, and what a reward asks for. */
  progress(value: number): string;
  goal(level: number): string;
  /** The text that asks before a plan is bought. What has none is a fund, which the races of a new server sell. */
  question?: string;
}

const soul = (id: number): Measure => ({
  value: () => SoulModel.ins().getLvById(id),
  progress: (value) => `战魂等级：${value}级`,
  goal: (level) => `战魂达到${level}级`,
});
const role = () => RoleModel.ins().info;

export const LOGIN_DAYS = 12;

const MEASURES: Record<number, Measure> = {
  1: soul(1),
  2: soul(2),
  3: soul(3),
  11: {
    value: () => ForgeModel.ins().allGodLevel,
    progress: (value) => `神器总等级：${value}级`,
    goal: (level) => `神器总等级达到${level}级`,
    question: 'invest_1',
  },
  [LOGIN_DAYS]: {
    value: (first) => (first > 0 ? role().loginday - first + 1 : 0),
    progress: (value) => `登陆天数：${value}天`,
    goal: (level) => `投资后第${level}天登录`,
    question: 'invest_2',
  },
  13: {
    value: () => role().zslevel,
    progress: (value) => `转生等级：${value}转`,
    goal: (level) => `转生达到${level}转`,
    question: 'invest_3',
  },
  14: {
    value: () => StuntModel.ins().getTotalLv(),
    progress: (value) => `四象总等级：${value}级`,
    goal: (level) => `四象总等级达到${level}级`,
    question: 'invest_4',
  },
};

export const measureOf = (type: number, loginDay: number): number => MEASURES[type]?.value(loginDay) ?? 0;

export const questionOf = (type: number): string => MEASURES[type]?.question ?? '';

export const measureText = (type: number, loginDay: number): string =>
  MEASURES[type]?.progress(measureOf(type, loginDay)) ?? '';

export const stepText = (type: number, level: number): string => MEASURES[type]?.goal(level) ?? '';

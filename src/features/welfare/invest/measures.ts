import { RoleModel } from '../../../model/role/RoleModel';
import { ForgeModel } from '../../forge/god/ForgeModel';
import { SoulModel } from '../../growth/souls/SoulModel';
import { StuntModel } from '../../growth/stunts/StuntModel';

/** What the rewards of an investment wait for. */
interface Measure {
  value(loginDay: number): number;
  /** Says how far the player is. */
  text?(value: number): string;
}

const soul = (id: number): Measure => ({ value: () => SoulModel.ins.getLvById(id) });
const role = () => RoleModel.ins().info;

export const LOGIN_DAYS = 12;

const MEASURES: Record<number, Measure> = {
  1: soul(1),
  2: soul(2),
  3: soul(3),
  11: { value: () => ForgeModel.ins.allGodLevel, text: (value) => `神器总等级：${value}级` },
  [LOGIN_DAYS]: {
    value: (first) => (first > 0 ? role().loginday - first + 1 : 0),
    text: (value) => `登陆天数：${value}天`,
  },
  13: { value: () => role().zslevel, text: (value) => `转生等级：${value}转` },
  14: { value: () => StuntModel.ins.getTotalLv(), text: (value) => `四象总等级：${value}级` },
};

export const measureOf = (type: number, loginDay: number): number => MEASURES[type]?.value(loginDay) ?? 0;

export const measureText = (type: number, loginDay: number): string =>
  MEASURES[type]?.text?.(measureOf(type, loginDay)) ?? '';

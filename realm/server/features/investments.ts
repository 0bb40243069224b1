import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { investments, returns } from '../../content/features/openServer';
import { INGOTS } from '../../content/tables/money';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { serverAge } from '../base/clock';
import type { Role } from '../base/records';
import type { Game } from '../world/Game';
import { symbolGradesOf } from './branded';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    invested: {
      /** Types of the investments that the player has bought. */
      types: number[];
      /** Ids of the claimed rewards. */
      taken: number[];
      /** The player's login day on which he bought the investment that counts login days. */
      loginDay: number;
    };
  }
}

/** Types of investments. Those in war souls have the numbers of the souls, from 1. */
const Type = { artifacts: 11, loginDays: 12, reincarnations: 13, fourSymbols: 14 } as const;
const DONE = 0;
const REFUSED = 1;

const sumOf = (levels: readonly number[]): number => levels.reduce((sum, level) => sum + level, 0);

/** The player's progress, on which the rewards of an investment depend, by the investment's type. */
const PROGRESS: Record<number, (role: Role) => number> = {
  [Type.artifacts]: ({ growth }) => sumOf(Object.values(growth.artifacts)),
  [Type.loginDays]: ({ daily, invested }) => daily.days - invested.loginDay + 1,
  [Type.reincarnations]: ({ turn }) => turn.level,
  [Type.fourSymbols]: (role) => sumOf(symbolGradesOf(role)),
};

const progressOf = (role: Role, type: number): number =>
  PROGRESS[type]?.(role) ?? role.growth.souls[type] ?? 0;

/** Investments: the player pays once, and gets rewards while he makes progress. */
export function addInvestments(game: Game): void {
  game.on(Commands.C2504, tellInvestments);
  game.answer(Commands.C2502, invest);
  game.answer(Commands.C2503, claimReward);
}

function tellInvestments(client: Client): void {
  const { types = [], taken = [], loginDay = 0 } = client.role?.invested ?? {};
  client.sendJson(Commands.C2504, { invest: types, reward: taken, loginDay });
}

function invest(client: Client, role: Role, payload: GameByteArray): number {
  const type = payload.readInt32();
  const investment = investments.find((one) => one.type === type);
  if (!investment || serverAge() > investment.until || role.invested.types.includes(type)) return REFUSED;
  if (!pay(client, [[INGOTS, investment.cost]])) return REFUSED;
  role.invested.types.push(type);
  if (type === Type.loginDays) role.invested.loginDay = role.daily.days;
  tellInvestments(client);
  return DONE;
}

function claimReward(client: Client, role: Role, payload: GameByteArray): number {
  const id = payload.readInt32();
  const reward = returns.find((one) => one.id === id);
  const { types, taken } = role.invested;
  if (!reward || !types.includes(reward.type) || taken.includes(id)) return REFUSED;
  if (progressOf(role, reward.type) < reward.level || !giveOrSay(client, reward.rewards)) return REFUSED;
  taken.push(id);
  tellInvestments(client);
  return DONE;
}

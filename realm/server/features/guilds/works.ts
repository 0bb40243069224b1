import { Commands } from '../../../../src/net/Commands';
import { GIFTS_A_DAY, gifts, recipes } from '../../../content/features/guilds';
import { GOLD, INGOTS } from '../../../content/tables/money';
import { give, hasRoom, itemById, pay, take } from '../../base/bag';
import { Container } from '../../base/records';
import type { Game } from '../../world/Game';
import { holdFused } from '../fusion';
import { Log, memberOf, note, pick } from './Guild';
import type { GuildRegister } from './GuildRegister';

/** Takes gifts for the guild, and makes equipment for its members. */
export function openWorks(game: Game, all: GuildRegister): void {
  game.answer(Commands.C1899, (client, role, payload) => {
    const gift = gifts[payload.readUint32()];
    const { guild } = role;
    const own = guild && memberOf(guild, role.name);
    if (!guild || !own) return 2;
    if (!gift) return 3;
    if (role.gifts >= GIFTS_A_DAY) return 5;
    const { money, cost, fund, thanks } = gift;
    if (!pay(client, [[money, cost]])) return money === INGOTS ? 1 : 4;
    role.gifts++;
    guild.fund += fund;
    own.donate += thanks;
    const type = money === INGOTS ? Log.Ingots : Log.Gold;
    note(guild, type, role.name, { value: cost, bangValue: fund, num: thanks });
    all.tellProgress(guild);
    return 0;
  });
  game.answer(Commands.C2204, (client, role, payload) => {
    const [recipe, piece] = [recipes.get(payload.readUint32()), itemById(role, payload.readUint32())];
    const isFit =
      recipe?.pieces.length === 0 ||
      (piece?.container === Container.Pack && recipe?.pieces.includes(piece.configId));
    if (!recipe || !role.guild || !isFit) return 1;
    if (piece && recipe.pieces.length > 0 && holdFused(client, [piece])) return 1;
    // The piece that goes into it leaves its place to what comes out.
    const [[, result]] = recipe.results;
    if (recipe.pieces.length === 0 && !hasRoom(role, [[result, 1]], recipe.materials)) return 2;
    if (!pay(client, [...recipe.materials, [GOLD, recipe.gold]])) return 1;
    if (piece && recipe.pieces.length > 0) take(client, piece, 1);
    const made = pick(recipe.results.flatMap(([weight, id]) => Array<number>(weight).fill(id))) ?? 0;
    give(client, made, 1);
    note(role.guild, Log.Made, role.name, { value: made });
    return 0;
  });
}

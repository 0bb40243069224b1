import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { pets } from '../../content/features/pets';
import { companions } from '../../content/tables/companions';
import { bosses, creatures } from '../../content/tables/creatures';
import type { Creature } from '../../content/tables/rows';
import { give, take } from '../base/bag';
import { writeGmAnswer } from '../base/chatLine';
import { moveClockForward, unixTime, untilClock } from '../base/clock';
import { Container, type Looks, type Role } from '../base/records';
import { maxHpOf } from '../base/roles';
import { groundEffect, herb, hero, Kind, monster, type NewThing, pet, type Thing } from '../base/things';
import type { Feature, Game, GameMaster } from '../world/Game';
import { townsman } from '../world/inhabitants';

const DAY_MS = 86_400_000;
const GUILDS = ['雾岭盟', '听雪楼', '铁血堂'];

/** What game masters dress a player in, by the line that does it. */
const DRESS: Record<string, keyof Looks> = {
  cloth_ID: 'clothtid',
  weapon_ID: 'swordid',
  handshield_ID: 'shieldid',
  hat_ID: 'hatid',
  mount_ID: 'mount',
  title_ID: 'titleId',
  soul_ID: 'cardid',
  wardrobe_ID: 'dragonid',
  rank_N: 'meritorious',
  vip_N: 'viplevel',
  blend_JOB: 'job_blend',
  color_N: 'color',
  team_N: 'flagteam',
};

/** Kind of notices that float in the middle. */
const MIDDLE_NOTICE = 10;

/** Puts something beside the player. */
const put = ({ client, role, game }: GameMaster, make: (home: Thing['home']) => NewThing): Thing =>
  game.world.add({ ...make({ x: role.x, y: role.y, reach: 3 }), room: client.room });

const ownerOf = ({ id, sceneid, x, y }: Role) => ({ id, scene: sceneid, x, y });

function dress({ client, role, game }: GameMaster, looks: Partial<Looks>): void {
  Object.assign(role.looks, looks);
  client.tellWholeRole();
  game.world.tellLooks(client);
}

function putMonster(master: GameMaster, creature: Creature | undefined, look = 0): void {
  if (creature) put(master, (home) => monster(creature, master.role.sceneid, home, look || undefined));
}

const seenBy = ({ client, game }: GameMaster): Thing[] =>
  [...client.seen].flatMap((id) => game.world.things.get(id) ?? []);

/** Puts the realm's clock forward, and says so to all. */
function passTime(game: Game, ms: number): void {
  moveClockForward(ms);
  game.tellAll(Commands.C1306, (bytes) => bytes.writeUint32(0).writeUint32(unixTime()).writeUint32(0));
  game.beginNewDays();
}

/** Things, money and levels, and the clock. */
function supplies(game: Game): void {
  game.gmCommand(
    'help',
    'says all lines, with their numbers; those in brackets may be left out',
    ({ client, role }) => {
      for (const { usage, does } of game.gmCommands.values())
        client.send(Commands.C1751, (bytes) => writeGmAnswer(bytes, role, `${usage}: ${does}`));
    },
  );
  game.gmCommand('announce', 'announces something in each way that there is', () => announce(game));
  game.gmCommand('add_gold_N', 'gives gold', ({ client }, amount = 0) => give(client, 1019000, amount));
  game.gmCommand('add_gamegold_N', 'gives ingots', ({ client }, amount = 0) => give(client, 1019095, amount));
  game.gmCommand('add_items_ID_[N]', 'gives things', ({ client }, id, count = 1) => give(client, id, count));
  game.gmCommand('clearbag', 'empties the pack', ({ client, role }) => {
    for (const item of role.items.filter(({ container }) => container === Container.Pack))
      take(client, item, item.num);
  });
  game.gmCommand('add_level_N', 'raises the level', ({ client, role }, amount = 0) => {
    role.level = Math.min(Math.max(role.level + amount, 1), 150);
    role.hp = maxHpOf(role);
    client.tellWholeRole();
    game.world.tellLooks(client);
    game.world.events.emit('levelUp', client);
  });
  game.gmCommand('day_[N]', 'turns the day, or so many', (_master, days = 1) =>
    passTime(game, days * DAY_MS),
  );
  game.gmCommand('timeup', 'goes forward to the end of the copy where the player is', ({ client }) => {
    const { endsAt = 0 } = game.copies.visitOf(client) ?? {};
    if (endsAt > 0) passTime(game, (endsAt - unixTime()) * 1000);
  });
  game.gmCommand('clock_HOUR_[MINUTE]', 'goes forward to that time of day', (_master, hour = 0, minute = 0) =>
    passTime(game, untilClock(hour, minute)),
  );
}

/** A line in the chat's system channel, a text along the top, both at once, a notice, and a repeated text. */
function announce(game: Game): void {
  game.tellAll(Commands.C1755, (bytes) => bytes.writeUTFString('今夜有雾，出城请结伴'));
  game.tellAll(Commands.C1756, (bytes) => bytes.writeUTFString('城门将在子时关闭'));
  game.tellAll(Commands.C1766, (bytes) => bytes.writeUTFString('领主已在迷雾林现身'));
  game.tellAll(Commands.C1765, (bytes) => bytes.writeByte(MIDDLE_NOTICE).writeUTFString('更鼓响了'));
  game.tellAll(Commands.C1790, (bytes) => bytes.writeUint32(1).writeUint32(0));
}

/** Who and what stands around the player. */
function company(game: Game): void {
  game.gmCommand('entermap_SCENE_X_Y', 'goes there', ({ client }, scene, x, y) =>
    game.world.transfer(client, scene, x, y),
  );
  game.gmCommand('addmonster_ID_[LOOK]', 'puts a monster here', (master, entry, look) =>
    putMonster(
      master,
      creatures.find((one) => one.entry === entry),
      look,
    ),
  );
  game.gmCommand('boss_[ID]', 'puts a boss here', (master, entry = bosses[0].entry) =>
    putMonster(
      master,
      bosses.find((one) => one.entry === entry),
    ),
  );
  game.gmCommand('SecKillMon', 'kills the monsters in view', (master) => {
    for (const { id, kind, maxhp } of seenBy(master))
      if (kind === Kind.Monster) game.combat.hurt(id, maxhp * 10, master.role.id);
  });
  game.gmCommand('shield', 'breaks the shields in view', (master) => {
    for (const one of seenBy(master)) if (one.yaoShuangDunId) game.combat.breakShield(one);
  });
  game.gmCommand('crowd_[N]', 'brings people', ({ role }, count = 20) => {
    for (let i = 0; i < Math.min(count, 400); i++)
      game.world.add({
        ...townsman(i + 30),
        scene: role.sceneid,
        home: { x: role.x, y: role.y, reach: 9 },
        mind: 'wander',
      });
  });
  game.gmCommand('rival', 'a player attacks', (master) => {
    const { level, id, sceneid: scene } = master.role;
    const one = put(master, (home) => ({
      ...townsman(id % 29, home),
      ...{ scene, home, level, hp: 400 + level * 30, color: 3, mind: 'wander' },
    }));
    one.foe = id;
  });
  game.gmCommand('pet_[LOOK]', 'a pet follows the player', (master, look = pets[0].look) => {
    const { name } = pets.find((one) => one.look === look) ?? pets[0];
    put(master, () => pet(ownerOf(master.role), name, look));
  });
  game.gmCommand(
    'hero_[ID]_[STAR]',
    'a companion follows the player',
    (master, id = companions[0].id, star = 2) => {
      const companion = companions.find((one) => one.id === id);
      if (companion) put(master, () => hero(ownerOf(master.role), companion, star));
    },
  );
  game.gmCommand('dismiss', 'sends away who follows the player', ({ role }) => {
    for (const one of [...game.world.things.values()]) if (one.ownerId === role.id) game.world.remove(one);
  });
  game.gmCommand('drop_[ITEM]_[N]', 'lays things on the ground', ({ client }, itemId = 20005, count = 1) => {
    for (let i = 0; i < Math.min(count, 50); i++) game.world.dropFor(client, itemId);
  });
  game.gmCommand('herb', 'a herb grows here', (master) => {
    put(master, (home) => herb(master.role.sceneid, home));
  });
  game.gmCommand('effect_[SHEET]', 'a light on the ground', (master, sheet = 19_001) => {
    const fire = put(master, (home) => groundEffect(master.role.sceneid, home, sheet));
    game.world.after(20_000, () => game.world.remove(fire));
  });
  game.gmCommand(
    'block_[0]',
    'blocks the cell two to the right, or frees it',
    ({ client, role }, isBlocked = 1) => {
      const { x, y } = ZelMapUtil.getPos(role, 2, 2);
      game.world.groundOf(role.sceneid)?.setBlocked({ x, y }, isBlocked === 1);
      game.world.tellBlocks(client);
    },
  );
}

/** What happens to the player, and how he looks. */
function fate(game: Game): void {
  const { combat, world } = game;
  game.gmCommand('buff_[ID]_[SECONDS]', 'a buff on the player', ({ role }, id = 5, seconds = 10) =>
    combat.buffs.add(role.id, id, seconds * 1000),
  );
  game.gmCommand('curse_[ID]_[SECONDS]', 'a buff on the monsters in view', (master, id = 1, seconds = 10) => {
    for (const one of seenBy(master))
      if (one.kind === Kind.Monster) combat.buffs.add(one.id, id, seconds * 1000, master.role.id);
  });
  game.gmCommand(
    'hurt_[N]_[BITS]',
    'a blow; the bits say how it is shown',
    ({ role }, amount = 50, hit = 0) => combat.hurt(role.id, amount, 0, hit),
  );
  game.gmCommand('heal_[N]', 'heals', ({ role }, amount = 50) => combat.heal(role.id, amount));
  game.gmCommand('die', 'kills the player', ({ role }) => combat.hurt(role.id, role.hp, 0));
  game.gmCommand('state_[N]', 'a word floats over the player', ({ role }, state = 5) =>
    world.tellViewers(role.id, Commands.C1604, (bytes) =>
      bytes.writeUint32(role.id).writeUint8(state).writeUint32(0),
    ),
  );
  game.gmCommand('pk_[MODE]', 'sets the attack mode', ({ client }, mode = 1) => client.setPkMode(mode));
  for (const [usage, key] of Object.entries(DRESS))
    game.gmCommand(usage, 'is seen on the player; 0 takes it off', (master, value = 0) =>
      dress(master, { [key]: value }),
    );
  game.gmCommand('guild_[N]', 'is seen over the player; 0 takes it off', (master, number = 1) =>
    dress(master, { guildid: number, faction: number > 0 ? GUILDS[(number - 1) % GUILDS.length] : '' }),
  );
  game.gmCommand('plain', 'takes all of that off', (master) => {
    const { client, role } = master;
    for (const key of Object.keys(role.looks))
      Object.assign(role.looks, { [key]: key === 'faction' ? '' : 0 });
    world.tellLooks(client);
    role.looks = {};
    dress(master, {});
  });
}

/** What game masters may say, beside the lines of single features. */
export const gameMasters: Feature = {
  start(game) {
    supplies(game);
    company(game);
    fate(game);
  },
};

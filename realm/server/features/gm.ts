/*
 * Registers the chat commands with which a game master changes his own player, the world around
 * him and the server's clock. `start` calls one function for each group, and these hand
 * `game.gmCommand` a usage text, a description and a handler. A handler receives the master
 * (client, role and game) and then the typed numbers; a number left out takes the default in the
 * parameter list. Handlers that place something go through `addNearby` or `world.add`, and those
 * for looks end in `changeLooks`, so that the player and those around him are told of the change.
 */
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { pets } from '../../content/features/pets';
import { companions } from '../../content/tables/companions';
import { bosses, creatures } from '../../content/tables/creatures';
import { GOLD, INGOTS } from '../../content/tables/money';
import type { Creature } from '../../content/tables/rows';
import { give, take } from '../base/bag';
import { writeGmAnswer } from '../base/chatLine';
import { moveClockForward, unixTime, untilClock } from '../base/clock';
import { Container, type Looks, type Role } from '../base/records';
import { maxHpOf } from '../base/roles';
import { groundEffect, herb, hero, Kind, monster, type NewThing, pet, type Thing } from '../base/things';
import type { Feature, Game, GameMaster } from '../world/Game';
import { townsman } from '../world/inhabitants';

/**
 * In milliseconds, as `passTime` expects. `unixTime` counts seconds, so differences between its
 * values need a factor of 1000.
 */
const DAY_MS = 86_400_000;
const HIGHEST_LEVEL = 150;
/**
 * Upper limits for `crowd` and `drop`, so that a mistyped number can't flood the map: `crowd_5000`
 * adds 400 people.
 */
const MOST_PEOPLE = 400;
const MOST_DROPS = 50;
/** Time for which an effect on the ground stays. */
const EFFECT_MS = 20_000;
/** Names of guilds that can be shown over the player. */
const GUILDS = ['雾岭盟', '听雪楼', '铁血堂'];
/** Kind of the notices that float in the middle of the screen. */
const MIDDLE_NOTICE = 10;

/** Commands that change the player's looks, with the part that each one changes. */
const LOOK_COMMANDS: Record<string, keyof Looks> = {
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

/** Adds a monster, computer player or other object near the player. */
function addNearby({ client, role, game }: GameMaster, make: (home: Thing['home']) => NewThing): Thing {
  // `room` comes after the spread and so overrides one from `make`: the thing must share the
  // player's room. The added thing is returned because callers change it or remove it later.
  return game.world.add({ ...make({ x: role.x, y: role.y, reach: 3 }), room: client.room });
}

/** With `look`, the monster looks like another kind; 0 stands for its own look. */
function addMonster(master: GameMaster, creature: Creature | undefined, look = 0): void {
  // An id that matched no creature arrives as undefined and adds nothing. `look || undefined`
  // turns 0 into a missing look.
  if (creature) addNearby(master, (home) => monster(creature, master.role.sceneid, home, look || undefined));
}

/** A player as the owner of a pet or companion. */
const ownerOf = ({ id, sceneid, x, y }: Role) => ({ id, scene: sceneid, x, y });

/** All monsters in the player's view. */
const monstersInView = ({ client, game }: GameMaster): Thing[] =>
  [...client.seen]
    .flatMap((id) => game.world.things.get(id) ?? [])
    .filter(({ kind }) => kind === Kind.Monster);

/**
 * Merges the given looks into the present ones, so several commands can be combined. The player
 * gets his whole role, the others only the looks. An empty `looks` changes nothing but still sends
 * both.
 */
function changeLooks({ client, role, game }: GameMaster, looks: Partial<Looks>): void {
  Object.assign(role.looks, looks);
  client.tellWholeRole();
  game.world.tellLooks(client);
}

/** Moves the server's clock forward, and tells all players the new time. */
function passTime(game: Game, ms: number): void {
  // The clock must move first, because `unixTime()` in the message and `beginNewDays` both depend
  // on the new time.
  moveClockForward(ms);
  game.tellAll(Commands.C1306, (bytes) => bytes.writeUint32(0).writeUint32(unixTime()).writeUint32(0));
  game.beginNewDays();
}

/** Answers with a line for each command. */
function listCommands({ client, role, game }: GameMaster): void {
  // The list is read when the command is used, not at the start, so commands that other features
  // registered later appear too.
  for (const { usage, does } of game.gmCommands.values())
    client.send(Commands.C1751, (bytes) => writeGmAnswer(bytes, role, `${usage}: ${does}`));
}

/** Sends an announcement in each of the ways that the client knows. */
function announce(game: Game): void {
  // In the system channel of the chat.
  game.tellAll(Commands.C1755, (bytes) => bytes.writeUTFString('今夜有雾，出城请结伴'));
  // Along the top of the screen.
  game.tellAll(Commands.C1756, (bytes) => bytes.writeUTFString('城门将在子时关闭'));
  // In the system channel and along the top.
  game.tellAll(Commands.C1766, (bytes) => bytes.writeUTFString('领主已在迷雾林现身'));
  // Unlike the texts above, this message begins with a byte for the kind of notice.
  game.tellAll(Commands.C1765, (bytes) => bytes.writeByte(MIDDLE_NOTICE).writeUTFString('更鼓响了'));
  // A text from the client's own table. The client repeats it.
  game.tellAll(Commands.C1790, (bytes) => bytes.writeUint32(1).writeUint32(0));
}

/**
 * Empties only the pack; worn equipment and items in other containers stay. `filter` makes a list
 * of its own, so `take` can change `role.items` during the loop.
 */
function clearBag({ client, role }: GameMaster): void {
  const items = role.items.filter(({ container }) => container === Container.Pack);
  for (const item of items) take(client, item, item.num);
}

/**
 * The level stays between 1 and 150: at level 148, `add_level_5` gives 150. A negative number
 * lowers it. Health is filled after the level is set, and the event comes last, so its listeners
 * find both values updated.
 */
function addLevels({ client, role, game }: GameMaster, levels = 0): void {
  role.level = Math.min(Math.max(role.level + levels, 1), HIGHEST_LEVEL);
  role.hp = maxHpOf(role);
  client.tellWholeRole();
  game.world.tellLooks(client);
  game.world.events.emit('levelUp', client);
}

/**
 * In a usage text, underscores separate the word from its numbers, and brackets mark numbers that
 * may be left out. Money goes through `give` like an item, with GOLD or INGOTS as its id.
 */
function addSupplyCommands(game: Game): void {
  game.gmCommand('add_gold_N', 'gives gold', ({ client }, amount = 0) => give(client, GOLD, amount));
  game.gmCommand('add_gamegold_N', 'gives ingots', ({ client }, amount = 0) => give(client, INGOTS, amount));
  game.gmCommand('add_items_ID_[N]', 'gives items', ({ client }, id, count = 1) => give(client, id, count));
  game.gmCommand('clearbag', 'empties the bag', clearBag);
  game.gmCommand('add_level_N', 'raises the level', addLevels);
}

function addClockCommands(game: Game): void {
  // `day_2` moves the clock by 172,800,000 ms, so the time of day stays the same.
  game.gmCommand('day_[N]', 'begins the next day, or moves on by N days', (_master, days = 1) =>
    passTime(game, days * DAY_MS),
  );
  // Outside a dungeon there is no visit, `endsAt` becomes 0 and the clock stays. With 90 seconds
  // left it moves by 90,000 ms.
  game.gmCommand('timeup', 'moves the clock forward to the end of the dungeon', ({ client }) => {
    const endsAt = game.copies.visitOf(client)?.endsAt ?? 0;
    if (endsAt > 0) passTime(game, (endsAt - unixTime()) * 1000);
  });
  // Without numbers this goes to midnight, since hour and minute are both 0 by default.
  game.gmCommand(
    'clock_HOUR_[MINUTE]',
    'moves the clock forward to a time of day',
    (_master, hour = 0, minute = 0) => passTime(game, untilClock(hour, minute)),
  );
}

function addMonsterCommands(game: Game): void {
  const { combat } = game;
  // An unknown id finds no creature, and `addMonster` then does nothing.
  game.gmCommand('addmonster_ID_[LOOK]', 'adds a monster', (master, wanted, look) => {
    const creature = creatures.find(({ entry }) => entry === wanted);
    addMonster(master, creature, look);
  });
  // Searches only the list of bosses, so the id of an ordinary monster adds nothing. Without an id
  // the first boss comes.
  game.gmCommand('boss_[ID]', 'adds a boss', (master, wanted = bosses[0].entry) => {
    const creature = bosses.find(({ entry }) => entry === wanted);
    addMonster(master, creature);
  });
  // Ten times the full health leaves room for whatever may lessen the hit. The player's id is
  // passed on as the one who dealt it.
  game.gmCommand('SecKillMon', 'kills the monsters in view', (master) => {
    for (const { id, maxhp } of monstersInView(master)) combat.hurt(id, maxhp * 10, master.role.id);
  });
  // Monsters without a `yaoShuangDunId` are skipped, since they have no shield to break.
  game.gmCommand('shield', 'breaks the shields of the bosses in view', (master) => {
    for (const one of monstersInView(master)) {
      if (one.yaoShuangDunId) combat.breakShield(one);
    }
  });
  game.gmCommand(
    'curse_[ID]_[SECONDS]',
    'puts a buff on the monsters in view',
    (master, id = 1, seconds = 10) => {
      // The buff is given in the player's name, and its duration is turned from seconds into
      // milliseconds.
      for (const one of monstersInView(master)) combat.buffs.add(one.id, id, seconds * 1000, master.role.id);
    },
  );
}

/** Adds a computer player with the level of the player, who attacks him. */
function addRival(master: GameMaster): void {
  // The fields after the spread replace those of the townsman. `id % 29` picks a number from 0 to
  // 28, so the same player always meets the same one: id 60 gives 2. Health grows with the level,
  // to 1900 at level 50.
  const { level, id, sceneid: scene } = master.role;
  const rival = addNearby(master, (home) => ({
    ...townsman(id % 29, home),
    scene,
    home,
    level,
    hp: 400 + level * 30,
    color: 3,
    mind: 'wander',
    isTemporary: true,
  }));
  // Names the player as the target. Without it the rival would only have the `wander` mind that
  // the crowd has too.
  rival.foe = id;
}

/**
 * The people share one home with a reach of 9 instead of 3, which spreads them out. Their numbers
 * start at 30, above the 0 to 28 that `addRival` uses.
 */
function addCrowd({ role, game }: GameMaster, count = 20): void {
  const home = { x: role.x, y: role.y, reach: 9 };
  for (let i = 0; i < Math.min(count, MOST_PEOPLE); i++)
    game.world.add({ ...townsman(i + 30), scene: role.sceneid, home, mind: 'wander', isTemporary: true });
}

function addPeopleCommands(game: Game): void {
  game.gmCommand('crowd_[N]', 'adds computer players', addCrowd);
  game.gmCommand('rival', 'lets a computer player attack the player', addRival);
  // The look is used as typed, while the name falls back to that of the first pet if no pet has
  // this look.
  game.gmCommand('pet_[LOOK]', 'gives the player a pet', (master, wanted = pets[0].look) => {
    const { name } = pets.find(({ look }) => look === wanted) ?? pets[0];
    addNearby(master, () => pet(ownerOf(master.role), name, wanted));
  });
  // An unknown companion id adds nothing, unlike an unknown look of a pet.
  game.gmCommand(
    'hero_[ID]_[STAR]',
    'lets a companion follow the player',
    (master, wanted = companions[0].id, star = 2) => {
      const companion = companions.find(({ id }) => id === wanted);
      if (companion) addNearby(master, () => hero(ownerOf(master.role), companion, star));
    },
  );
  game.gmCommand('dismiss', 'removes the pets, companions and summoned beasts of the player', ({ role }) => {
    // Loops over a copy, because `remove` changes the world's things meanwhile. The owner's id
    // decides, so the pets of other players stay.
    for (const one of [...game.world.things.values()]) {
      if (one.ownerId === role.id) game.world.remove(one);
    }
  });
}

function addMapCommands(game: Game): void {
  const { world } = game;
  // None of the three numbers has a default, so all must be typed.
  game.gmCommand('entermap_SCENE_X_Y', 'moves the player to a place', ({ client }, scene, x, y) =>
    world.transfer(client, scene, x, y),
  );
  game.gmCommand('drop_[ITEM]_[N]', 'drops items', ({ client }, itemId = 20005, count = 1) => {
    for (let i = 0; i < Math.min(count, MOST_DROPS); i++) world.dropFor(client, itemId);
  });
  game.gmCommand('herb', 'adds a herb', (master) => {
    addNearby(master, (home) => herb(master.role.sceneid, home));
  });
  // The effect is kept in a variable so that the timer can remove exactly this one after 20
  // seconds.
  game.gmCommand('effect_[SHEET]', 'shows an effect on the ground', (master, sheet = 19_001) => {
    const effect = addNearby(master, (home) => groundEffect(master.role.sceneid, home, sheet));
    world.after(EFFECT_MS, () => world.remove(effect));
  });
  // Only 1, the default, blocks the cell; every other number frees it. On a map without ground
  // data nothing is set, but the blocks are still sent.
  game.gmCommand(
    'block_[0]',
    'blocks the cell two to the right of the player, or with 0 frees it',
    ({ client, role }, isBlocked = 1) => {
      const { x, y } = ZelMapUtil.getPos(role, 2, 2);
      world.groundOf(role.sceneid)?.setBlocked({ x, y }, isBlocked === 1);
      world.tellBlocks(client);
    },
  );
}

function addHealthCommands(game: Game): void {
  const { combat, world } = game;
  // No giver is named here, whereas `curse` passes the player's id as the last argument.
  game.gmCommand('buff_[ID]_[SECONDS]', 'puts a buff on the player', ({ role }, id = 5, seconds = 10) =>
    combat.buffs.add(role.id, id, seconds * 1000),
  );
  // The third argument of `hurt` is the one who deals the hit. Here it is 0, so no one is
  // credited.
  game.gmCommand(
    'hurt_[N]_[BITS]',
    'hurts the player; the bits say how the hit is shown',
    ({ role }, amount = 50, hit = 0) => combat.hurt(role.id, amount, 0, hit),
  );
  game.gmCommand('heal_[N]', 'heals the player', ({ role }, amount = 50) => combat.heal(role.id, amount));
  // The damage equals the present health, so it depends on the player's state and not on his
  // maximum.
  game.gmCommand('die', 'kills the player', ({ role }) => combat.hurt(role.id, role.hp, 0));
  game.gmCommand('state_[N]', 'lets a word float over the player', ({ role }, state = 5) =>
    world.tellViewers(role.id, Commands.C1604, (bytes) =>
      bytes.writeUint32(role.id).writeUint8(state).writeUint32(0),
    ),
  );
  game.gmCommand('pk_[MODE]', 'sets the attack mode', ({ client }, mode = 1) => client.setPkMode(mode));
}

/** Removes everything that the commands for looks have changed. */
function resetLooks(master: GameMaster): void {
  const { client, role, game } = master;
  // Other players keep a look until they get another value, so they get zeros first.
  for (const key of Object.keys(role.looks)) Object.assign(role.looks, { [key]: key === 'faction' ? '' : 0 });
  // Must be sent while the zeros are still in `looks`. Once the object is emptied, there is
  // nothing left to tell the others which parts to reset.
  game.world.tellLooks(client);
  role.looks = {};
  // With no looks to merge, this call only sends the role and its now empty looks.
  changeLooks(master, {});
}

function addLookCommands(game: Game): void {
  // Makes one command for each row of the table, so a new look needs only a new row there.
  for (const [usage, key] of Object.entries(LOOK_COMMANDS)) {
    game.gmCommand(usage, 'changes the looks of the player; 0 for none', (master, value = 0) =>
      changeLooks(master, { [key]: value }),
    );
  }
  // The names repeat when the number exceeds the list: `guild_4` gives (4 - 1) % 3 = 0, the first
  // name, but keeps 4 as the guild's id. With 0 the name is empty.
  game.gmCommand('guild_[N]', 'shows a guild over the player; 0 for none', (master, number = 1) => {
    const faction = number > 0 ? GUILDS[(number - 1) % GUILDS.length] : '';
    changeLooks(master, { guildid: number, faction });
  });
  game.gmCommand('plain', 'gives the player his own looks back', resetLooks);
}

/** The general commands of game masters. Other features add commands of their own. */
export const gameMasters: Feature = {
  start(game) {
    game.gmCommand('help', 'lists all commands; numbers in brackets may be left out', listCommands);
    game.gmCommand('announce', 'sends an announcement in each possible way', () => announce(game));
    addSupplyCommands(game);
    addClockCommands(game);
    addMonsterCommands(game);
    addPeopleCommands(game);
    addMapCommands(game);
    addHealthCommands(game);
    addLookCommands(game);
  },
};

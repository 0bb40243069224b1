import { PARALYSIS } from '../../content/tables/buffs';
import { bonusOf, itemAt } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import { Container, type Role } from '../base/records';
import { maxHpOf, shareOf } from '../base/roles';
import type { Thing } from '../base/things';
import { Hit } from '../world/Combat';
import type { Feature } from '../world/Game';
import { healthShare, NEARLY_DEAD, rollChance } from '../world/strength';

const PARALYSED_MS = 2000;
/** How often a war soul paralyses what it can, and who is weak enough is slain. */
const [BY_SOUL, SLAYS] = [0.1, 0.3];
/** Slots of the guardians that strike too, and that heal after so many blows. */
const [DRAGON, TORTOISE] = [34, 37];

/** What pieces, souls and cards do in a fight beside making blows stronger. */
export const powers: Feature = {
  start(game) {
    const { combat, world } = game;
    /** Blows that players have taken, and when they may be healed for it again. */
    const taken = new Map<number, { blows: number; restsUntil: number }>();

    /** What the guardian on a slot says of itself. */
    const guardian = (role: Role, slot: number) => (column: string) =>
      bonusFromRows('Fourelephants', [itemAt(role, Container.Worn, slot)?.configId ?? 0], column);
    const healShare = (role: Role, share: number) => {
      if (share > 0 && role.hp < maxHpOf(role)) combat.heal(role.id, Math.round(maxHpOf(role) * share));
    };

    const paralyses = (role: Role, target: Thing | undefined): boolean =>
      rollChance(role, 'paralysis') ||
      (target !== undefined && target.level <= bonusOf(role, 'paralysisLevel') && Math.random() < BY_SOUL);
    game.when('playerHit', ({ role }: Client, id, damage) => {
      if (!role || !world.isAlive(id)) return;
      const thing = world.things.get(id);
      const other = world.clientOf(id)?.role;
      if (!thing?.bosstype && paralyses(role, thing) && !(other && rollChance(other, 'antiParalysis')))
        combat.buffs.add(id, PARALYSIS, PARALYSED_MS, role.id);
      const target = thing ?? other;
      if (target && healthShare(target) < shareOf(role, 'zhansha') && Math.random() < SLAYS)
        combat.hurt(id, thing?.maxhp ?? target.hp * 10, role.id, Hit.Slain);
      if (rollChance(role, 'thunder')) combat.hurt(id, damage, role.id, Hit.Thunder);
      const dragon = guardian(role, DRAGON);
      if (Math.random() * 10_000 < dragon('ratio')) combat.hurt(id, dragon('attack'), role.id, Hit.Thunder);
    });
    game.when('hurt', (_target, lost, by) => {
      const role = world.clientOf(by)?.role;
      const drained = role ? Math.round(lost * shareOf(role, 'suck')) : 0;
      if (role && drained > 0 && role.hp < maxHpOf(role)) combat.heal(by, drained);
    });
    game.when('kill', (client, { boss, drops }) => {
      const { role } = client;
      if (!role) return;
      healShare(role, shareOf(role, 'harvest'));
      const treasure = drops[Math.floor(Math.random() * drops.length)];
      if (boss && treasure && rollChance(role, 'fortune')) world.dropFor(client, treasure);
    });

    game.when('playerHurt', ({ role }, by, lost, isMagic) => {
      if (!role) return;
      const thrown = isMagic ? Math.round(lost * shareOf(role, 'damageReflex')) : 0;
      if (thrown > 0) combat.hurt(by, thrown, role.id, Hit.Reflected);
      const tortoise = guardian(role, TORTOISE);
      const needed = tortoise('Hit');
      const count = taken.get(role.id) ?? { blows: 0, restsUntil: 0 };
      taken.set(role.id, count);
      if (needed === 0 || ++count.blows < needed || Date.now() < count.restsUntil) return;
      Object.assign(count, { blows: 0, restsUntil: Date.now() + tortoise('time') * 1000 });
      for (let ms = 1000; ms <= tortoise('Duration'); ms += 1000)
        world.after(ms, () => healShare(role, tortoise('continued') / 100));
    });
    game.every(1000, () => {
      for (const role of game.players())
        if (role.hp > 0 && healthShare(role) < NEARLY_DEAD) healShare(role, shareOf(role, 'mending'));
    });
  },
};

import { Commands } from '../../src/net/Commands';
import type { Realm } from './Realm';
import { maxHpOf, recordOf } from './roles';
import type { Session } from './Session';

type Line = (session: Session, numbers: number[], realm: Realm) => void;

/** Tells the client what changed of its role. */
function update(session: Session, keys: string[]): void {
  if (!session.role) return;
  const record = recordOf(session.role);
  session.sendJson(Commands.C1401, Object.fromEntries(keys.map((key) => [key, record[key]])));
}

const LINES: Record<string, Line> = {
  add_gold(session, [amount]) {
    if (session.role) session.role.gold += amount;
    update(session, ['gold']);
  },
  add_gamegold(session, [amount]) {
    if (session.role) session.role.ingot += amount;
    update(session, ['ingot']);
  },
  add_level(session, [amount]) {
    const { role } = session;
    if (!role) return;
    role.level = Math.min(Math.max(role.level + amount, 1), 150);
    role.hp = maxHpOf(role);
    const record = recordOf(role);
    update(
      session,
      Object.keys(record).filter((key) => !['x', 'y', 'sceneid'].includes(key)),
    );
  },
  entermap(session, [scene, x, y], realm) {
    realm.world.transfer(session, scene, x, y);
  },
  SecKillMon(session, _numbers, realm) {
    realm.world.killAround(session);
  },
};

/** World chat, which also carries the lines of game masters. */
export function chat(realm: Realm): void {
  realm.on(Commands.C1751, (session, payload) => {
    const text = payload.readUTFString();
    const line = /^gm_run_([A-Za-z]+(?:_[a-z]+)?)((?:_-?\d+)*)$/.exec(text);
    if (!realm.gm || !line) return;
    const numbers = line[2].split('_').slice(1).map(Number);
    LINES[line[1]]?.(session, numbers, realm);
    realm.roles.save();
  });
}

import { Commands } from '../../src/net/Commands';
import type { GameByteArray } from '../../src/net/GameByteArray';
import { creatures } from '../content/tables/world';
import { Container, give, take } from './bag';
import type { Realm } from './Realm';
import { maxHpOf, type Role } from './roles';
import type { Session } from './Session';
import { monster } from './things';

type Line = (session: Session, numbers: number[], realm: Realm) => void;

const LINES: Record<string, Line> = {
  add_gold: (session, [amount = 0]) => give(session, 1019000, amount),
  add_gamegold: (session, [amount = 0]) => give(session, 1019095, amount),
  cash_yb: (session, [amount = 0]) => give(session, 1019095, amount),
  add_items: (session, [id, count = 1]) => give(session, id, count),
  add_level(session, [amount = 0], { world }) {
    const { role } = session;
    if (!role) return;
    role.level = Math.min(Math.max(role.level + amount, 1), 150);
    role.hp = maxHpOf(role);
    session.tellWholeRole();
    world.tellLooks(session);
  },
  clearbag(session) {
    for (const item of session.role?.items.filter(({ container }) => container === Container.Pack) ?? [])
      take(session, item, item.num);
  },
  entermap: (session, [scene, x, y], { world }) => world.transfer(session, scene, x, y),
  addmonster({ role }, [entry, look], { world }) {
    const creature = creatures.find((one) => one.entry === entry);
    if (role && creature)
      world.add(monster(creature, role.sceneid, { x: role.x, y: role.y, reach: 3 }, look || undefined));
  },
  SecKillMon: (session, _numbers, realm) => realm.killAround(session),
};

/** Chat on the open channels; the world channel also carries the lines of game masters. */
export function chat(realm: Realm): void {
  for (const command of [Commands.C1750, Commands.C1751, Commands.C1752, Commands.C1753]) {
    realm.on(command, (session, payload) => {
      const text = payload.readUTFString();
      const { role } = session;
      if (!role) return;
      if (text.startsWith('gm_')) {
        if (realm.gm) runLine(realm, session, text);
        return;
      }
      realm.tellAll(command, (bytes) => writeLine(bytes, role, text));
    });
  }
  realm.on(Commands.C1757, (session, payload) =>
    whisper(realm, session, payload.readUint32(), payload.readUTFString()),
  );
}

/** A line for one player: both sides see it. */
function whisper(realm: Realm, session: Session, targetId: number, text: string): void {
  const { role } = session;
  const target = realm.sessionOf(targetId);
  if (!role || !target) return;
  for (const one of [session, target])
    one.send(Commands.C1757, (bytes) => {
      bytes.writeUint32(role.id);
      writeLine(bytes, one === session ? (target.role ?? role) : role, text)
        .writeByte(1)
        .writeUint32(0);
    });
}

/** A chat line as every channel brings it. */
function writeLine(bytes: GameByteArray, { id, name, job, sex, level }: Role, text: string): GameByteArray {
  bytes.writeUint32(id).writeUTFString(name).writeByte(job).writeByte(sex).writeByte(0);
  return bytes.writeUTFString(text).writeByte(0).writeUTFString('').writeByte(0).writeUint16(level);
}

function runLine(realm: Realm, session: Session, text: string): void {
  const line = /^gm_run_([A-Za-z]+(?:_[a-z]+)?)((?:_-?\d+)*)$/.exec(text);
  if (!line) return;
  const numbers = line[2].split('_').slice(1).map(Number);
  LINES[line[1]]?.(session, numbers, realm);
  realm.roles.save();
}

import { Commands } from '../../src/net/Commands';
import { CSSocket } from '../../src/net/CSSocket';
import { GameByteArray } from '../../src/net/GameByteArray';
import { type Crowd, compareWithBare } from './compareWithBare';

/** Frames between two attacks of a fighter. */
const ATTACK_FRAMES = 84;
const MAX_HEALTH = 1000;
const MAX_MAGIC = 100;
const DAMAGE = 61;

/** Lets the client handle a message as if it had come from the server. */
function receive(command: Commands, write: (bytes: GameByteArray) => void): void {
  const bytes = new GameByteArray();
  write(bytes);
  bytes.pos = 0;
  CSSocket.doNotifyMsg(command, bytes);
}

/** One attack, as the server announces it: the movement of the attacker, the hit, and the health of the target. */
function attack({ id, x, y }: Crowd[number], target: Crowd[number], direction: number): void {
  const health = 200 + ((direction * 37) % 700);
  const skill = 0;
  receive(Commands.C1600, (bytes) =>
    bytes
      .writeUint32(id)
      .writeUint32(skill)
      .writeUint8(direction % 8)
      .writeUint16(x)
      .writeUint16(y)
      .writeUint16(0),
  );
  const flags = 0;
  receive(Commands.C1602, (bytes) => {
    const hit = [target.id, health, MAX_HEALTH, DAMAGE, flags, id, 0];
    for (const value of hit) bytes.writeUint32(value);
    bytes.writeUint8(0).writeUint8(0);
  });
  receive(Commands.C1612, (bytes) => {
    const values = [target.id, health, MAX_MAGIC, MAX_HEALTH, MAX_MAGIC, 0, 0, 0];
    for (const value of values) bytes.writeUint32(value);
  });
}

/** Measures a fight on the map. `targetOf` returns the target of a fighter, who is given by his index in the crowd. */
export function measureFight(
  fighters: number,
  targetOf: (crowd: Crowd, fighter: number) => Crowd[number],
): Promise<{ ours: number; bare: number }> {
  return compareWithBare({
    figures: fighters,
    warmUpFrames: 4 * ATTACK_FRAMES,
    act(frame, crowd) {
      // In each frame, others attack.
      for (let i = frame % ATTACK_FRAMES; i < fighters; i += ATTACK_FRAMES) {
        const target = targetOf(crowd, i);
        if (target !== crowd[i]) attack(crowd[i], target, i);
      }
    },
  });
}

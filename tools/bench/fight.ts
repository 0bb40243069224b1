import { Commands } from '../../src/net/Commands';
import { CSSocket } from '../../src/net/CSSocket';
import { GameByteArray } from '../../src/net/GameByteArray';
import { againstBare, type Crowd } from './againstBare';

/** Frames between two blows of a fighter. */
const BLOW_FRAMES = 84;

function hear(command: Commands, write: (bytes: GameByteArray) => void): void {
  const bytes = new GameByteArray();
  write(bytes);
  bytes.pos = 0;
  CSSocket.doNotifyMsg(command, bytes);
}

/** Somebody strikes, as the server tells of it. */
function strike({ id, x, y }: Crowd[number], foe: Crowd[number], turn: number): void {
  const hp = 200 + ((turn * 37) % 700);
  hear(Commands.C1600, (bytes) =>
    bytes
      .writeUint32(id)
      .writeUint32(0)
      .writeUint8(turn % 8)
      .writeUint16(x)
      .writeUint16(y)
      .writeUint16(0),
  );
  hear(Commands.C1602, (bytes) => {
    for (const value of [foe.id, hp, 1000, 61, 0, id, 0]) bytes.writeUint32(value);
    bytes.writeUint8(0).writeUint8(0);
  });
  hear(Commands.C1612, (bytes) => {
    for (const value of [foe.id, hp, 100, 1000, 100, 0, 0, 0]) bytes.writeUint32(value);
  });
}

/** So many stand in view, and each strikes whom it is told to, again and again. */
export function fight(
  fighters: number,
  foeOf: (crowd: Crowd, fighter: number) => Crowd[number],
): Promise<{ ours: number; bare: number }> {
  return againstBare(fighters, 4 * BLOW_FRAMES, (frame, crowd) => {
    for (let i = frame % BLOW_FRAMES; i < fighters; i += BLOW_FRAMES) {
      const foe = foeOf(crowd, i);
      if (foe !== crowd[i]) strike(crowd[i], foe, i);
    }
  });
}

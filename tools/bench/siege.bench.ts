import { Commands } from '../../src/net/Commands';
import { CSSocket } from '../../src/net/CSSocket';
import { GameByteArray } from '../../src/net/GameByteArray';
import { againstBare, type Crowd } from './againstBare';

const FIGURES = 300;
/** Frames between two blows of a fighter. */
const BLOW_FRAMES = 84;

function hear(command: Commands, write: (bytes: GameByteArray) => void): void {
  const bytes = new GameByteArray();
  write(bytes);
  bytes.pos = 0;
  CSSocket.doNotifyMsg(command, bytes);
}

/** Somebody strikes his neighbour, as the server tells of it. */
function strike(crowd: Crowd, i: number): void {
  const [{ id, x, y }, foe] = [crowd[i], crowd[(i + 2) % crowd.length]];
  const hp = 200 + ((i * 37) % 700);
  hear(Commands.C1600, (bytes) =>
    bytes
      .writeUint32(id)
      .writeUint32(0)
      .writeUint8(i % 8)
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

/** A siege, in which everybody in view fights. */
export default {
  name: '300 fighters of a siege / their pictures with the bare renderer',
  target: 1.5,
  async run(): Promise<{ ours: number; bare: number }> {
    return againstBare(FIGURES, 4 * BLOW_FRAMES, (frame, crowd) => {
      for (let i = frame % BLOW_FRAMES; i < FIGURES; i += BLOW_FRAMES) strike(crowd, i);
    });
  },
};

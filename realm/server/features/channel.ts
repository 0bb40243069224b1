import md5 from 'js-md5';
import { Commands } from '../../../src/net/Commands';
import { settings } from '../../../src/net/settings';
import type { Client } from '../base/Client';
import type { Realm } from '../Realm';
import { medalOf, raiseMedal } from './medals';
import { claimGift } from './tasks';
import { welfareAnswers, welfareClaims } from './welfare';

const giftsOf = ({ role }: Client) => `${role?.tasks.gifts ?? 0}`;

/** Answers by type and sub-type; a text goes as it is, nothing not at all, anything else as JSON. */
const ANSWERS: Record<string, (client: Client, text: string) => unknown> = {
  '16/1': (client, text) => {
    claimGift(client, Number(text));
    sendChannel(client, 16, 2, giftsOf(client));
  },
  '16/2': giftsOf,
  '31/1': () => ({ fashions: [] }),
  '32/1': () => ({ titles: [] }),
  '145/1': medalOf,
  '145/2': raiseMedal,
  ...welfareAnswers,
};

export function sendChannel(client: Client, type: number, sub: number, value: unknown): void {
  const text = typeof value === 'string' ? value : JSON.stringify(value);
  client.send(Commands.C2040, (bytes) => bytes.writeUint32(type).writeUint32(sub).writeUTFString(text));
}

/** The signed channel that many small features share. */
export function channel(realm: Realm): void {
  realm.on(Commands.C2040, (client, payload) => {
    payload.readInt32();
    const [type, sub, text, signature] = [
      payload.readInt32(),
      payload.readInt32(),
      payload.readUTFString(),
      payload.readUTFString(),
    ];
    if (signature !== md5.md5(text + settings.signSalt)) {
      console.warn(`${client.account}: request ${type}/${sub} is signed wrongly`);
      return;
    }
    welfareClaims[`${type}/${sub}`]?.(client, Number(text));
    // What was claimed is told by the list that it stands in.
    const asked = `${type}/${sub}` in welfareClaims ? 1 : sub;
    const value = ANSWERS[`${type}/${asked}`]?.(client, text);
    if (value !== undefined) sendChannel(client, type, asked, value);
  });
}

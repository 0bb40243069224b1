import md5 from 'js-md5';
import { Commands } from '../../../src/net/Commands';
import { settings } from '../../../src/net/settings';
import type { Feature } from '../world/Game';

/** The signed channel: who asks on it is answered on the same type and sub-type. */
export const channel: Feature = {
  start(game) {
    game.on(Commands.C2040, (client, payload) => {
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
      const { role } = client;
      const value = role && game.signedAnswers.get(`${type}/${sub}`)?.(client, role, text);
      if (value !== undefined && role) client.sendSigned(type, sub, value);
    });
  },
};

import md5 from 'js-md5';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { settings } from '../../../src/net/settings';
import type { Client } from '../base/Client';
import { logError } from '../base/runSafely';
import type { Feature, Game } from '../world/Game';

/** Answers a request with the same type and sub-type. Requests with a wrong signature are ignored. */
function answerSigned(game: Game, client: Client, payload: GameByteArray): void {
  payload.readInt32();
  const type = payload.readInt32();
  const sub = payload.readInt32();
  const text = payload.readUTFString();
  const signature = payload.readUTFString();
  if (signature !== md5.md5(text + settings.signSalt)) {
    logError(client.account, `request ${type}/${sub} is signed wrongly`);
    return;
  }
  const { role } = client;
  if (!role) return;
  const value = game.signedAnswers.get(`${type}/${sub}`)?.(client, role, text);
  if (value !== undefined) client.sendSigned(type, sub, value);
}

/** The signed channel, on which many small features receive their requests. */
export const channel: Feature = {
  start(game) {
    game.on(Commands.C2040, (client, payload) => answerSigned(game, client, payload));
  },
};

import { eventName } from '../Observer';

/** The way from the login into the game. */
export const LoginGameEvent = {
  /** The server has suggested a name for a new character. */
  GET_ROLE_NAME: eventName<[name: string]>('get_role_name'),
  /** The server lets the player's character enter the game. */
  INPUT_GAME_OK: eventName('start_game_ok'),
  /** The server has answered a request to create a character. `value` is 0 if it succeeded. */
  CREATE_ROLE_RESULT: eventName<[value: number]>('create_role_result'),
};

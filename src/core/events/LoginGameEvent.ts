import { eventName } from '../Observer';

/** The road from login into the game. */
export const LoginGameEvent = {
  GET_ROLE_NAME: eventName<[name: string]>('get_role_name'),
  INPUT_GAME_OK: eventName('start_game_ok'),
  CREATE_ROLE_RESULT: eventName<[value: number]>('create_role_result'),
};

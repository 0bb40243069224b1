import { BaseVO } from '../../net/BaseVO';

/** The data about the user that the publisher's login gives to the client. */
export class UserGotInfo extends BaseVO {
  status = '';
  userName = '';
  /** Anyone who has this token can log in to the account, so it must never be logged or shown. */
  token = '';
  timestamp = '';
  register_time = '';
  extra = '';
  register = '';
  session_id = '';
  pay_times = 0;
  chanenelUid = '';
  age = 0;
  platform = '';
  private balance = 0;

  get monney(): number {
    return this.balance;
  }

  set monney(amount: number) {
    this.balance = Math.max(amount, 0);
  }
}

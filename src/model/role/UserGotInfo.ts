import { BaseVO } from '../../net/BaseVO';

/** What the publisher's login tells of its user. */
export class UserGotInfo extends BaseVO {
  status = '';
  userName = '';
  /** Opens the account: it is never logged or shown. */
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

import { ResUrl } from '../../../core/ResUrl';
import { Popup } from '../../../core/windows/Popup';
import { TransferJobBinder, UI_TransfeOkWin } from '../../../gen/TransferJob';

/** Seconds until the window closes. */
const SECONDS = 4;

/** Welcomes the player to his new job. The window closes by itself. */
export class TransferJobOkWin extends Popup<UI_TransfeOkWin, number> {
  /** Remaining seconds. */
  private left = 0;

  constructor() {
    super(UI_TransfeOkWin);
    TransferJobBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_okbtn.onClick(this, this.hideImmediately);
  }

  protected override fill(): void {
    this.view.m_img.url = ResUrl.getUiImageUrl(`job_${this.data}_10${this.data}`, 'transferjob');
    this.left = SECONDS;
    this.showLeft();
    this.scope.loop(1000, this.tick);
  }

  /** `turns` is the number of seconds that have passed: more than one if the page was hidden. */
  private tick(turns = 1): void {
    this.left -= turns;
    if (this.left > 0) this.showLeft();
    else this.hideImmediately();
  }

  private showLeft(): void {
    this.view.m_txt.text = `${this.left}s后自动关闭`;
  }
}

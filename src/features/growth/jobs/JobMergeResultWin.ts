import { Popup } from '../../../core/windows/Popup';
import { JobMergeBinder, UI_JobMergeResultView } from '../../../gen/JobMerge';
import { flyHome } from '../../../world/travel';

/** Says that the last trial for a second job is over, while the player is carried home. */
export class JobMergeResultWin extends Popup<UI_JobMergeResultView> {
  constructor() {
    super(UI_JobMergeResultView);
    JobMergeBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_goBtn.onClick(this, this.hide);
  }

  override onShown(): void {
    flyHome();
  }
}

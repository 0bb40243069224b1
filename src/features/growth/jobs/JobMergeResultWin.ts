import { Popup } from '../../../core/windows/Popup';
import { JobMergeBinder, UI_JobMergeResultView } from '../../../gen/JobMerge';
import { flyHome } from '../../../world/travel';

/** Tells the player that the last task for a second job is finished, and carries him back to the town. */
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

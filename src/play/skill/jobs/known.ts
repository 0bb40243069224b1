// Each class adds itself to `choosers` when its file loads.
import './BaseJobMgr';
import './MasterJobMgr';
import './TaoistJobMgr';
import './WarriorJobMgr';

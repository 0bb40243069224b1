// Each of these says whose skills it chooses.
import './BaseJobMgr';
import './MasterJobMgr';
import './TaoistJobMgr';
import './WarriorJobMgr';

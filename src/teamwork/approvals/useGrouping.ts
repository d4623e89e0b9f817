import { useLocalStorage } from '../../frame/base/storage.ts';
import { type Grouping, groupings } from './approvals-view.ts';

const byProject: { adminViewGroupingKey: Grouping } = { adminViewGroupingKey: 'projectID' };

/** Whether the approvals show a grid for each person or for each project, on this machine. */
export function useGrouping() {
  const [stored, store] = useLocalStorage('timesheet.adminViewGroupingKey', byProject);
  const grouping = stored?.adminViewGroupingKey;
  return {
    grouping: Object.hasOwn(groupings, String(grouping)) ? grouping : byProject.adminViewGroupingKey,
    setGrouping: (adminViewGroupingKey: Grouping) => store({ adminViewGroupingKey }),
  };
}

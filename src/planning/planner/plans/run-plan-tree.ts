import type { RunPlansForImportModalQuery } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import type { SelectOption } from '../../../ui/form/selectOptions.ts';

type RunPlan = NonNullable<NonNullable<NonNullable<RunPlansForImportModalQuery['runPlans']>['items']>[number]>;
type Named = { _id: string; name: string | null } | null | undefined;

/** Race series, season, event and session of a plan, from the top down. */
function placeOf({ session }: RunPlan): Named[] {
  const event = session?.event;
  return [event?.season?.raceSeries, event?.season, event, session];
}

/** Plans of several cars often have the same title. */
const labelOf = ({ title, contestant }: RunPlan) =>
  [title, contestant?.startNumber && `#${contestant.startNumber}`].filter(Boolean).join(' - ');

/** All plans below the sessions that they were made for. */
export function runPlanTree(plans: RunPlansForImportModalQuery['runPlans']): SelectOption[] {
  const top: SelectOption[] = [];
  for (const plan of (plans?.items ?? []).filter(notNullish)) {
    let level = top;
    let path = '';
    for (const group of placeOf(plan)) {
      // A value must be the only one of its tree, and so must that of a group without a record.
      path += `/${group?._id ?? ''}`;
      const value = group?._id ?? path;
      const known = level.find((option) => option.value === value);
      const option = known ?? { label: group?.name ?? '', value, children: [] };
      if (!known) level.push(option);
      level = option.children ?? [];
    }
    level.push({ label: labelOf(plan), value: plan._id });
  }
  return top;
}

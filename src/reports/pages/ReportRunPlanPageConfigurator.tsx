/*
 * Renders the settings of the run plan page, with a select of the event's run plans, and the
 * page's notes. The query asks for the plans of the event's sessions, and runPlanTree turns the
 * flat answer into levels of car, session and plan for the select. The chosen ids are written to
 * the runPlan part of the configuration.
 */
import { useMemo } from 'react';
import { useGetRunPlansForReportPageConfiguratorQuery } from '../../api/generated/operations/GetRunPlansForReportPageConfigurator.ts';
import type { GetRunPlansForReportPageConfiguratorQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { PageNotes } from './PageNotes.tsx';
import { type ReportPageProps, withPage } from './page-props.ts';
import { SettingsRow } from './SettingsRow.tsx';

/** Run plans by their cars and sessions. */
function runPlanTree({ runPlans }: GetRunPlansForReportPageConfiguratorQuery): SelectOption[] {
  const cars = new Map<string, SelectOption>();
  for (const { _id, contestant, session, title } of present(runPlans?.items)) {
    // A plan without a car or a session has no place in the tree, so it is not offered.
    if (!contestant || !session) continue;
    // A Map keeps insertion order, so cars appear in the order in which the plans first mention
    // them; sessions below a car do likewise.
    const car = cars.get(contestant._id) ?? {
      label: contestant.startNumber ?? '',
      value: contestant._id,
      children: [],
    };
    cars.set(contestant._id, car);
    // A session can occur under several cars, so its id alone would not be unique in the tree.
    // Session 's1' under cars 'c1' and 'c2' gives 'c1:s1' and 'c2:s1'.
    const value = `${contestant._id}:${session._id}`;
    let place = car.children?.find((one) => one.value === value);
    if (!place) {
      place = { label: session.shortName || session.name || '', value, children: [] };
      car.children?.push(place);
    }
    place.children?.push({ label: title ?? '', value: _id });
  }
  return [...cars.values()];
}
/**
 * One shared array, so that the options keep their identity between renders while the query has no
 * data. A literal as default would be a new array on each render.
 */
const noPlans: SelectOption[] = [];

export function ReportRunPlanPageConfigurator(props: ReportPageProps) {
  const { event, reportConfig, onChange } = props;
  const { active, selectedRunPlanIDs } = reportConfig.pageConfigs.runPlan;
  const sessionIDs = useMemo(() => present(event.sessions).map(({ _id }) => _id), [event.sessions]);
  const { data: plans = noPlans, isPending } = useGetRunPlansForReportPageConfiguratorQuery(
    { sessionIDs },
    { select: runPlanTree },
  );
  const change = (fields: Partial<typeof reportConfig.pageConfigs.runPlan>) =>
    onChange(withPage(reportConfig, 'runPlan', fields));
  return (
    <div className="flex flex-col gap-6">
      <SettingsRow>
        <StyledCheckBox label="Enable" checked={active} onChange={() => change({ active: !active })} />
        <PlainCustomSelect
          select="multiple"
          multipleBadgesLayout="multi-line"
          label="Select run plans to display"
          className="min-w-64 flex-1"
          options={plans}
          value={selectedRunPlanIDs ?? []}
          onChange={(ids) => change({ selectedRunPlanIDs: ids })}
          loading={isPending}
          selectingParentSelectsChildren
          selectionDisplayLabel="selecteds-and-ancestors"
          emptyMessage="No run plans in this event"
        />
      </SettingsRow>
      <PageNotes {...props} page="runPlan" heading="Run Plan Notes" />
    </div>
  );
}

/*
 * Reads what depends on the signed-in person rather than on a session, along with the lists of
 * persons, teams and styles. Most answers are just kept; the profile leads on to the person's run
 * sheet styles, and these to the KPIs of their lap tables. The result goes down to `keepRun`,
 * which asks for the laps of each run once per list.
 */
import { GetBasicPersonListDocument } from '../../../api/generated/operations/GetBasicPersonList.ts';
import { GetDataForAddRunButtonDocument } from '../../../api/generated/operations/GetDataForAddRunButton.ts';
import { GetLocalConnectionsForFlexSetupSheetDocument } from '../../../api/generated/operations/GetLocalConnectionsForFlexSetupSheet.ts';
import { GetPersonDefaultRunSheetInfoDocument } from '../../../api/generated/operations/GetPersonDefaultRunSheetInfo.ts';
import { GetPersonInfoDocument } from '../../../api/generated/operations/GetPersonInfo.ts';
import { GetRunSheetStyleDocument } from '../../../api/generated/operations/GetRunSheetStyle.ts';
import { GetRunSheetStyleListDocument } from '../../../api/generated/operations/GetRunSheetStyleList.ts';
import { GetShowMyJobsDefaultValueDocument } from '../../../api/generated/operations/GetShowMyJobsDefaultValue.ts';
import { GetTeamListDocument } from '../../../api/generated/operations/GetTeamList.ts';
import { readOf } from '../../../api/readForLater.ts';
import { notNullish } from '../../../domain/guards.ts';
import { getUserID } from '../../../frame/base/loginChecks.ts';
import type { Keep } from '../Keeper.ts';

/** How the signed-in person sees run sheets, and whom and what they offer to choose. Gives the KPIs that they ask for. */
export async function keepPerson(keep: Keep): Promise<string[][]> {
  const id = getUserID() ?? '';
  const answer = await keep('your profile', readOf(GetPersonInfoDocument, { id }));
  await keep('your profile', readOf(GetPersonDefaultRunSheetInfoDocument, { id }));
  await keep('your profile', readOf(GetShowMyJobsDefaultValueDocument, { id }));
  await keep('your profile', readOf(GetLocalConnectionsForFlexSetupSheetDocument, { id }));
  await keep('your profile', readOf(GetDataForAddRunButtonDocument, { personID: id }));
  await keep('persons', readOf(GetBasicPersonListDocument));
  await keep('teams', readOf(GetTeamListDocument, {}));
  await keep('run sheet styles', readOf(GetRunSheetStyleListDocument, {}));

  // One list for each lap table, not merged, because each is asked for as a whole.
  const kpis: string[][] = [];
  // A refused profile leaves no styles to read, and the result is empty.
  const { defaultRunSheetStyleID, defaultRunSheetCompareStyleID } = answer?.person ?? {};
  // Where both are the same style, the second read comes from this machine and its lists appear
  // twice.
  for (const styleID of [defaultRunSheetStyleID, defaultRunSheetCompareStyleID].filter(notNullish)) {
    const style = await keep('run sheet style', readOf(GetRunSheetStyleDocument, { id: styleID }));
    // Keeps what stands before the first dot of a field: `abc.max` gives `abc`. A KPI without a
    // field is dropped, and blocks of other kinds are skipped.
    for (const block of style?.runSheetStyle?.blocks ?? [])
      if (block?.__typename === 'LapTableBlock' && block.lapKPIs?.length)
        kpis.push(block.lapKPIs.map((kpi) => kpi?.field?.split('.')[0]).filter(notNullish));
  }
  return kpis;
}

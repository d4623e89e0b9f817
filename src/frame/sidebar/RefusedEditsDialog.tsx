/*
 * Lists the refused edits, each with a name, the reason, the text now in its place and buttons to
 * retry or discard. The name is put together from the kind of the edit, its path and whatever
 * records the query cache holds; nothing is fetched for it. Paths address list items by steps such
 * as "_id=7", so the code matches these against the cached records to show a run or lap number
 * instead of an ID.
 */
import type { Edit } from '../../api/edits/edit.ts';
import { discardEdit, retryEdit, textInPlaceOf, useRefusedEdits } from '../../api/edits/edits.ts';
import { isAssemblyValue, isPartValue, partValueOf } from '../../api/edits/part-values.ts';
import { NEW, ORDER, type Path } from '../../api/edits/record-path.ts';
import { useGetRunPlannerWithSessionEventDataQuery } from '../../api/generated/operations/GetRunPlannerWithSessionEventData.ts';
import { useGetRunSheetByIdQuery } from '../../api/generated/operations/GetRunSheetById.ts';
import { useGetTyreInfoQuery } from '../../api/generated/operations/GetTyreInfo.ts';
import { useGetTyreSetForTyreSetEditPageQuery } from '../../api/generated/operations/GetTyreSetForTyreSetEditPage.ts';
import type { GetRunPlannerWithSessionEventDataQuery } from '../../api/generated/types.ts';
import { Button } from '../../ui/Button.tsx';
import { DialogShell } from '../../ui/dialog/DialogShell.tsx';
import { Empty } from '../../ui/Empty.tsx';

/** "run 3 description", "new run" */
function plannedName(path: Path, plan: GetRunPlannerWithSessionEventDataQuery['runPlan'] | undefined): string {
  // Outside the runs the path itself is the name: ['a', 'b'] reads "a b".
  if (path[0] !== 'runs') return path.join(' ');
  if (path[1] === NEW) return 'new run';
  if (path[1] === ORDER) return 'order of the runs';
  // The third step picks the run by its ID and the fourth names the field. A path that ends after
  // the ID means the whole run, so it reads "run 3 deleted". If the plan is not cached, the number
  // is left out.
  const run = plan?.runs?.find((one) => path[2] === `_id=${one?._id}`);
  return `run ${run?.NRun ?? ''} ${path[3] ?? 'deleted'}`;
}

/** Which record, which field of it, and what was typed there. */
function EditName({ edit: { kind, id, path, value, text } }: { edit: Edit }) {
  // The kind of record is not checked first: all four lookups run with the same ID, and those that
  // find nothing fall back to {}, so that taking the field apart does not throw.
  const { runSheet } = useGetRunSheetByIdQuery({ id }, { enabled: false }).data ?? {};
  const { tyre } = useGetTyreInfoQuery({ id }, { enabled: false }).data ?? {};
  const { tyreSet } = useGetTyreSetForTyreSetEditPageQuery({ id }, { enabled: false }).data ?? {};
  const { runPlan } = useGetRunPlannerWithSessionEventDataQuery({ runPlanID: id }, { enabled: false }).data ?? {};
  const run = runSheet ? `Run ${runSheet.NRunTiming ?? runSheet.NRun}, ${runSheet.session?.shortName}` : 'Run sheet';
  // Becomes false or undefined for other paths and for a lap that is not in the cache; both lead
  // on to the next cases below.
  const lap = path[0] === 'laps' && runSheet?.laps?.find((one) => path[2] === `_id=${one?._id}`);
  // The lap number replaces the first three steps, and with 'data' as the fourth step the two
  // after it go as well. For lap 4, a path of 'laps', a second step, '_id=7' and 'note' gives "lap
  // 4 note".
  const steps = lap
    ? [`lap ${lap.NLapRun}`, ...path.slice(path[3] === 'data' ? 6 : 3)]
    : isPartValue(path)
      ? ['part', partValueOf(path).readingLocation]
      : isAssemblyValue(path)
        ? ['chassis measurement', ...path.slice(-1)]
        : path;
  // Drops steps that begin with $ or contain =, which address an item and tell a reader nothing.
  // ['x', '_id=7', 'y'] becomes "x y".
  const field = steps.filter((step) => !/^\$|=/.test(step)).join(' ');
  // A number stands here in the unit of the server, which is not the one that was typed.
  const typed = text ?? (typeof value === 'string' ? value : '');
  // Its text names the day and the project.
  if (kind === 'UpdateTimeSheetEntryMutation') return `Time sheet, ${typed}`;
  // An empty typed text is falsy, so the colon goes with it.
  if (kind === 'UpdateRunPlanMutation')
    return `Run plan ${runPlan?.title ?? ''}, ${plannedName(path, runPlan)}${typed && `: ${typed}`}`;
  if (kind === 'UpdateReportNoteMutation') return `Note of a report: ${typed}`;
  if (kind === 'UpdateDebriefMutation') return `Debrief: ${typed}`;
  // Trimmed, because a tyre or set that is not cached has an empty name and would leave a space at
  // the end.
  const records: Record<string, string> = {
    UpdateRunsheetMutation: run,
    UpdateTyreMutation: `Tyre ${tyre?.name ?? ''}`.trim(),
    UpdateTyreSetMutation: `Tyre set ${tyreSet?.name ?? ''}`.trim(),
    UpdateTyrePressureSheetMutation: 'Tyre pressures',
  };
  // A kind without an entry in the table is named as a car setup, so a new kind of edit needs its
  // own entry or a return above.
  return `${records[kind] ?? 'Car setup'}, ${field}${typed && `: ${typed}`}`;
}

/** Whoever saves a text again replaces the other one, and wants to have read it. */
function TextInPlace({ edit }: { edit: Edit }) {
  // No text, or an empty one, draws nothing.
  const text = textInPlaceOf(edit);
  return text ? <span className="line-clamp-3 text-xs whitespace-pre-line text-muted">Now there: {text}</span> : null;
}

/** What the server would not take, each with its reason. It stays until the person has decided. */
export function RefusedEditsDialog({ close }: { close: () => void }) {
  const edits = useRefusedEdits();
  return (
    <DialogShell
      open
      title="Changes that are not saved"
      onCloseRequest={close}
      closeButton={{ onClick: close, testId: 'refused-edits-close' }}
      className="w-160"
    >
      {edits.length === 0 && <Empty text="Everything is saved" />}
      <ul className="divide-y divide-line-soft">
        {edits.map((edit) => (
          <li key={`${edit.id} ${edit.path.join('.')}`} className="flex items-center gap-2 py-2">
            <span className="min-w-0 flex-1">
              <span className="block truncate text-strong">
                <EditName edit={edit} />
              </span>
              <span className="block text-xs text-error">{edit.refusal}</span>
              <TextInPlace edit={edit} />
            </span>
            <Button condensed onClick={() => retryEdit(edit)}>
              Try Again
            </Button>
            <Button condensed destructive ghost onClick={() => discardEdit(edit)}>
              Discard
            </Button>
          </li>
        ))}
      </ul>
    </DialogShell>
  );
}

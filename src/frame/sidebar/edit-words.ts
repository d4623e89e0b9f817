import { startCase } from 'es-toolkit';
import type { Edit as OwnedEdit, Owner } from '../../api/edits/edit.ts';
import { standingFor, type WaitingLap } from '../../api/edits/edits.ts';
import { isAssemblyValue, isPartValue, partValueOf } from '../../api/edits/part-values.ts';
import { type Fields, isSame, NEW, ORDER, type Value } from '../../api/edits/record-path.ts';
import type { CachedName } from '../../api/query-names.ts';
import { queryClient } from '../../api/queryClient.ts';
import { isRecordID, type WrittenKind, writtenText } from '../../domain/field-text.ts';
import { timeString } from '../../domain/time.ts';

type Edit = Omit<OwnedEdit, keyof Owner>;

/** What is known of the record of an edit, which may never have been read on this machine. */
export interface KnownRecords {
  runSheet?: Fields | null;
  setup?: Fields | null;
  runPlan?: Fields | null;
  tyre?: Fields | null;
  tyreSet?: Fields | null;
}

const joined = (...parts: readonly unknown[]) => parts.filter(Boolean).join(', ');
const named = (word: string, name: unknown) => (name ? `${word} ${name}` : undefined);

/** "Car 7, FP2, Run 3" */
export const runName = (run?: Fields | null): string =>
  joined(
    named('Car', run?.contestant?.startNumber),
    run?.session?.shortName ?? run?.session?.name,
    named('Run', run?.NRunTiming ?? run?.NRun),
  );

/** In which record it was typed. */
export function placeOf({ kind, path }: Edit, { runSheet, setup, runPlan, tyre, tyreSet }: KnownRecords): string {
  switch (kind) {
    case 'UpdateRunsheetMutation':
      return runName(runSheet) || 'Run sheet';
    case 'UpdateCarSetupMutation':
      return joined(runName(runSheet ?? setup?.runSheet) || setup?.title, 'Car setup');
    case 'UpdateRunPlanMutation': {
      const run = runPlan?.runs?.find((one: Fields | null) => path[2] === `_id=${one?._id}`);
      const car = named('Car', runPlan?.contestant?.startNumber);
      return joined(car, runPlan?.session?.shortName, runPlan?.title || 'Run plan', named('Run', run?.NRun));
    }
    case 'UpdateTyreMutation':
      return named('Tyre', tyre?.name) ?? 'Tyre';
    case 'UpdateTyreSetMutation':
      return named('Tyre set', tyreSet?.name) ?? 'Tyre set';
    case 'UpdateTyrePressureSheetMutation':
      return 'Tyre pressures';
    case 'UpdateReportNoteMutation':
      return 'Note of a report';
    case 'UpdateDebriefMutation':
      return 'Debrief';
    default:
      return 'Time sheet';
  }
}

/** What no field shows, and a button takes over from another run. */
const copiedNames: Readonly<Record<string, string>> = {
  pTyreMinStartRun: 'Minimum start pressure',
  pTyreReference: 'Reference pressure',
  TTrackReference: 'Reference track temperature',
  TTyreReference: 'Reference tyre temperature',
};

/** Where no field has told its label: what the server calls the value. */
function fieldName(path: readonly string[], runSheet?: Fields | null): string {
  const copied = copiedNames[path[1]];
  if (copied) return `${copied} ${path[0].slice('tyre'.length)}`;
  const lap = path[0] === 'laps' && runSheet?.laps?.find((one: Fields | null) => path[2] === `_id=${one?._id}`);
  const steps = lap
    ? [`lap ${lap.NLapRun}`, ...path.slice(path[3] === 'data' ? 6 : 3)]
    : isPartValue(path)
      ? ['part', partValueOf(path).readingLocation]
      : isAssemblyValue(path)
        ? ['chassis measurement', ...path.slice(-1)]
        : path;
  return steps.filter((step) => !/^\$|=/.test(step)).join(' ');
}

/** Some fields of the four corners have their label from the column in which they stand. */
const labelAt = ([corner]: readonly string[], label: string) =>
  /^(front|rear)(Left|Right)$/.test(corner) && !/front|rear/i.test(label) ? `${startCase(corner)} ${label}` : label;

export const NOTHING = 'nothing';

/** A table, which is stored as JSON, says nothing to anybody. */
const isReadable = (text: string) => !/^[{[]/.test(text);

const hoursUntil = (tEnd: string, tStart: string) =>
  `${((Date.parse(tEnd) - Date.parse(tStart)) / 3_600_000).toFixed(2)} hours`;

/** Without the format of its field a number could be of any unit. */
function written(value: Value, { kind, id, format, label }: Edit): string | undefined {
  if (kind === 'UpdateTimeSheetEntryMutation') return value ? hoursUntil(value, id.split(' ')[2]) : undefined;
  if (!`${value ?? ''}`.trim()) return label && NOTHING;
  if (typeof value === 'string' && isRecordID(value)) return nameOfRecord(value);
  if (format && Object(value) !== value) return writtenText(value, format as WrittenKind) || undefined;
  return typeof value === 'string' && isReadable(value) ? value : undefined;
}

/** "Air: 31.2 °C" */
export function wordsOf(edit: Edit, { runSheet }: KnownRecords): string {
  const { kind, path, value, text, label } = edit;
  if (kind === 'UpdateRunPlanMutation' && path[0] === 'runs') {
    if (path[1] === NEW) return 'New run';
    if (path[1] === ORDER) return 'Order of the runs';
    if (path.length === 3) return ['Deleted', standingFor(edit).value?.description].filter(Boolean).join(': ');
  }
  if (kind === 'UpdateRunsheetMutation' && path[1] === NEW) return wordsOfLap({ sent: value[0] });
  const typed = text?.trim() || written(value, edit);
  const isText = ['UpdateReportNoteMutation', 'UpdateDebriefMutation', 'UpdateTimeSheetEntryMutation'].includes(kind);
  const name = label ? labelAt(path, label) : isText ? '' : fieldName(path, runSheet);
  return [name, typed].filter(Boolean).join(': ');
}

/** Answers that have the names of what a run can choose. */
const naming: readonly CachedName[] = [
  'GetContestantTyreSetsAtEvent',
  'GetRunSheetByID',
  'GetRunPlannerWithSessionEventData',
];
/** Those that have the names of what a setup can choose: "GetChassisDamperSpecById" */
const ofSpecifications = /^GetChassis\w*Specs?ById$/;
const predicate = ({ queryKey: [name] }: { queryKey: readonly unknown[] }) =>
  naming.includes(name as CachedName) || ofSpecifications.test(`${name}`);

const nameIn = (record?: Fields | null): string | undefined => record?.acronym || record?.name || record?.reference;

function findRecord(answer: unknown, id: string): Fields | undefined {
  if (typeof answer !== 'object' || answer === null) return undefined;
  if ((answer as Fields)._id === id && nameIn(answer)) return answer as Fields;
  for (const inner of Object.values(answer)) {
    const found = findRecord(inner, id);
    if (found) return found;
  }
}

function nameOfRecord(id: string): string | undefined {
  for (const [, answer] of queryClient.getQueriesData({ predicate })) {
    const record = findRecord(answer, id);
    if (record) return nameIn(record);
  }
}

/** What the server holds in its place. Whoever saves a value again replaces that, and wants to have read it. */
export function standingText(edit: Edit): string | undefined {
  const { value } = edit;
  const { value: now, record } = standingFor(edit);
  if (now === undefined || isSame(now, value) || Object(now) === now) return undefined;
  return nameIn(record) || written(now, edit);
}

const answer = (name: CachedName, variables: Fields) => queryClient.getQueryData<Fields>([name, variables]);

/** What this machine has at the moment: nothing is read for a note. */
function knownRecords(id: string): KnownRecords {
  const setup = (answer('GetCarSetup', { id }) ?? answer('GetCarSetupForSetupSheetFlex', { id }))?.carSetup;
  return {
    setup,
    runSheet: answer('GetRunSheetByID', { id: setup?.runSheetID ?? id })?.runSheet,
    tyre: answer('GetTyreInfo', { id })?.tyre,
    tyreSet: answer('GetTyreSetForTyreSetEditPage', { id })?.tyreSet,
    runPlan: answer('GetRunPlannerWithSessionEventData', { runPlanID: id })?.runPlan,
  };
}
const isKnown = (records: KnownRecords) => Object.values(records).some(Boolean);

/** Where it was typed. The record may have been deleted since. */
export const placeTyped = (edit: Edit, records: KnownRecords) =>
  (!isKnown(records) && edit.place) || placeOf(edit, records);

/** What a value that waits takes the place of. After a reload the record that this machine has kept holds the value itself. */
export const replacedText = (edit: Edit) => edit.instead ?? standingText(edit);

/** What is kept with a value when it is typed. */
export function notesOf(edit: Edit): Pick<Edit, 'place' | 'instead'> {
  const records = knownRecords(edit.id);
  return { place: isKnown(records) ? placeOf(edit, records) : undefined, instead: standingText(edit) };
}
export const noteOfRun = (id: string) => runName(knownRecords(id).runSheet) || undefined;

/** "New lap: 1:52.300" */
export function wordsOfLap({ sent, later }: Pick<WaitingLap, 'sent' | 'later'>): string {
  const { tLapManual, lapType, lapComment } = { ...sent, ...later };
  const typed = joined(tLapManual && timeString(tLapManual), lapType, lapComment);
  return typed ? `New lap: ${typed}` : 'New lap';
}

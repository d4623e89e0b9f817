import { getUserID } from '../../frame/base/loginChecks.ts';
import { AddTimeSheetEntryDocument } from '../generated/operations/AddTimeSheetEntry.ts';
import { ForceAddLapDocument } from '../generated/operations/ForceAddLap.ts';
import { ForwardUpdateCarSetupDocument } from '../generated/operations/ForwardUpdateCarSetup.ts';
import { ForwardUpsertPartInstanceDocument } from '../generated/operations/ForwardUpsertPartInstance.ts';
import { GetCarSetupDocument } from '../generated/operations/GetCarSetup.ts';
import { GetCarSetupForSetupSheetFlexDocument } from '../generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { GetCarSetupSpecForSetupSheetFlexDocument } from '../generated/operations/GetCarSetupSpecForSetupSheetFlex.ts';
import { GetRunPlannerWithSessionEventDataDocument } from '../generated/operations/GetRunPlannerWithSessionEventData.ts';
import { GetRunSheetByIdDocument } from '../generated/operations/GetRunSheetById.ts';
import { GetTimeSheetEntriesForPersonAndProjectDocument } from '../generated/operations/GetTimeSheetEntriesForPersonAndProject.ts';
import { GetTyreInfoDocument } from '../generated/operations/GetTyreInfo.ts';
import { GetTyrePressureSheetDocument } from '../generated/operations/GetTyrePressureSheet.ts';
import { GetTyreSetForTyreSetEditPageDocument } from '../generated/operations/GetTyreSetForTyreSetEditPage.ts';
import { Report_NotesDocument } from '../generated/operations/Report_Notes.ts';
import { ReportConfiguratorDocument } from '../generated/operations/ReportConfigurator.ts';
import { UpdateAssemblyDocument } from '../generated/operations/UpdateAssembly.ts';
import { UpdateCarSetupDocument } from '../generated/operations/UpdateCarSetup.ts';
import { UpdateLapByIdDocument } from '../generated/operations/UpdateLapById.ts';
import { UpdateLapDataByIdDocument } from '../generated/operations/UpdateLapDataById.ts';
import { UpdateRunPlanDocument } from '../generated/operations/UpdateRunPlan.ts';
import { UpdateRunsheetDocument } from '../generated/operations/UpdateRunsheet.ts';
import { UpdateTimeSheetEntryDocument } from '../generated/operations/UpdateTimeSheetEntry.ts';
import { UpdateTrackingSourceSourceValueInAssemblyDocument } from '../generated/operations/UpdateTrackingSourceSourceValueInAssembly.ts';
import { UpdateTyreDocument } from '../generated/operations/UpdateTyre.ts';
import { UpdateTyrePressureSheetDocument } from '../generated/operations/UpdateTyrePressureSheet.ts';
import { UpdateTyrePressureSheetDataDocument } from '../generated/operations/UpdateTyrePressureSheetData.ts';
import { UpdateTyreSetDocument } from '../generated/operations/UpdateTyreSet.ts';
import { UpsertPartInstanceDocument } from '../generated/operations/UpsertPartInstance.ts';
import type { AnyOperation, Operation } from '../operation.ts';
import type { CachedName } from '../query-names.ts';
import { distanceBetween } from './distance-between.ts';
import type { Edit } from './edit.ts';
import { isAssemblyValue, isPartValue, partValueInput, partValueOf } from './part-values.ts';
import { wayOfRun, withRunNumbers } from './planned-runs.ts';
import { DEFAULT_TYRE_PRESSURE_SETTINGS } from './pressure-settings.ts';
import {
  type Fields,
  inputFor,
  isSame,
  lay,
  NEW,
  namedBy,
  nameOf,
  type Path,
  type Value,
  valueAt,
  type Whole,
} from './record-path.ts';
import { textView, wayOfDebrief, wayOfNote } from './report-texts.ts';
import { derivedInSetup, sourcesInSetup } from './setup-rules/setupFieldRules.ts';

export interface Amend {
  readonly path: Path;
  readonly value: Value;
  readonly wrong?: Value;
}

export type Ask = (document: AnyOperation, variables: Fields) => Promise<Value>;

/** How values go to the server, and how its answer says that it has them. */
export interface Way {
  /** A function where the server takes the first value in another way than a later one. */
  document: AnyOperation | ((before: Fields, edits: readonly Edit[]) => AnyOperation);
  /** `after` is the server's record with these edits in it, `before` the one without. */
  variables(edits: readonly Edit[], after: Fields, before: Fields): Fields;
  isSaved(answer: Value): boolean;
  /** Edits for which this is the same go in one request; all of them where it is missing. */
  target?(edit: Edit): string;
  /** It changes more than the record, so each value is sent alone, and again only when its person says so. */
  isOnce?: boolean;
  /** What is sent depends on the newest state of the record, so it is read each time before. */
  readsFirst?: boolean;
  /**
   * It takes long to write. So it never takes the place of what somebody else has written meanwhile, however new it is:
   * its person is asked. With `readsFirst`.
   */
  replacesNobody?: boolean;
  /**
   * What the server has to be told when it has these values, by the state that its record is in then. They count as saved
   * only when it knows that, too.
   */
  tells?(record: Fields, ask: Ask): Promise<{ document: AnyOperation; variables: Fields } | undefined>;
  /** The record has the value only as a proposal: whoever types the same means it, so it is sent all the same. */
  isProposed?(edit: Edit, record: Fields): boolean;
  /** Why the value has no place in the record any more, as its person reads it. */
  misses?(edit: Edit, record: Fields): string | undefined;
  /**
   * Where the server finds a record by its place alone, somebody may have moved it while the request was on its way. Then
   * another one was hit: what to write so that it is again as it was, each with what stands there instead. Nothing where
   * the right one was found.
   */
  amends?(edits: readonly Edit[], before: Fields, answer: Value): readonly Amend[] | undefined;
  /** The same where no answer came: by the record as it is `now`, and by what its edit `keeps` of the one before. */
  unheard?: {
    keeps(before: Fields): Fields;
    amends(edits: readonly Edit[], before: Fields, now: Fields): readonly Amend[] | undefined;
  };
  /**
   * Where the server makes a record within this one: the ids of all such records, and whether one of them is what this
   * edit has become. An answer may have been cut off after it was made.
   */
  idsIn?(record: Fields): readonly string[];
  isMade?(edit: Edit, record: Fields, id: string): boolean;
  /** The id of what was made, from the answer. Somebody else may make just the same at the same time. */
  idMade?(edit: Edit, before: Fields, answer: Value): string | undefined;
  /** Its place, if somebody's deletion of another one may hit it, since the server finds them by their numbers. */
  pathMade?(id: string): Path;
}

/** A query that reads a record by itself. */
export interface View {
  read: AnyOperation;
  /**
   * What follows from a value that was typed here, at its place of the record. It shows and goes to the server together
   * with that value.
   */
  derive?(record: Fields, path: Path): readonly (readonly [Path, Value])[];
  /** The places of all values from which the one at this place may follow. */
  sourcesOf?(record: Fields, path: Path): readonly Path[];
}

/** A kind of record whose values save themselves, under the mutation key of its edits. */
export interface RecordKind {
  /** The queries that read it by itself, by their names. What is typed shows in all of them. */
  views: Readonly<Record<string, View>>;
  /** What else shows such records, among others, by the first part of its key. */
  lists?: readonly CachedName[];
  /** The same where nothing else follows from what is typed, so that nothing has to be read again. */
  copies?: readonly CachedName[];
  /** The name of the record in their answers. */
  field: string;
  /** The variables that find the record, if that isn't its `id`. Their values, with blanks between, are its id here. */
  foundBy?: readonly string[];
  /** Always the same object for the same way. */
  wayOf(edit: Edit): Way;
  /** How the server takes the maps that it takes only whole. */
  groups: Whole;
  /** Where the records within this one may have gone to: whoever splits a run takes its last laps to the next. */
  nextOf?(record: Fields): string | null | undefined;
  /** Puts in order what depends on the place in a list, after edits were laid into the record. */
  tidy?(record: Fields): Fields;
}

/** Lets the compiler compare the variables and the answer with the operation. */
const way = <Answer, Variables extends Fields>(
  document: Operation<Answer, Variables>,
  rest: Omit<Way, 'document' | 'variables' | 'isSaved'> & {
    variables(edits: readonly Edit[], after: Fields, before: Fields): NoInfer<Variables>;
    isSaved(answer: NoInfer<Answer>): boolean;
  },
): Way => ({ document, ...rest });

const recordInput = (edits: readonly Edit[], after: Fields) => ({
  id: edits[0].id,
  record: inputFor(
    after,
    edits.map(({ path }) => path),
  ),
});

/** What has to be sent of a record within another, which lies at the first `depth` steps of the path. */
function innerInput(edits: readonly Edit[], after: Fields, depth: number) {
  const inner = ({ path }: Edit) => path.slice(depth);
  // The run sheet may not show a lap yet that was added a moment ago.
  const record = edits.reduce(
    (record, edit) => lay(record, inner(edit), edit.value),
    valueAt(after, edits[0].path.slice(0, depth)),
  );
  return inputFor(record, edits.map(inner));
}

/** laps, $items, _id=5f, lapComment */
const lapID = ({ path }: Edit) => path[2].slice('_id='.length);

const runSheet = way(UpdateRunsheetDocument, {
  variables: recordInput,
  isSaved: (answer) => !!answer?.updateRunSheet?.recordId,
});

/** The type of a lap and the time that a planned one gets with it. A typed time has a text. */
const isOfType = ({ path, text }: Edit) => path[3] === 'lapType' || (path[3] === 'tLapManual' && !text);

const lap = way(UpdateLapByIdDocument, {
  // Together with a type, a typed time would count as planned.
  target: (edit) => `${lapID(edit)} ${isOfType(edit)}`,
  variables(edits, after) {
    const { lapKPI, ...record } = innerInput(edits, after, 3);
    const kpis = lapKPI && { lapKPI: Object.entries(lapKPI) };
    // Without the run: naming it would bring back a lap that somebody has just moved to another one.
    return { id: lapID(edits[0]), record: { ...record, ...kpis } };
  },
  isSaved: (answer) => !!answer?.updateLapByID?.record,
  isProposed: (edit, record) =>
    edit.path[3] === 'tLapManual' && !isOfType(edit) && valueAt(record, edit.path.slice(0, 3))?.NLapRunManual === 0,
});

/** laps, $items, _id=5f, data, $items, source=MANUAL, mFuelLapEnd */
const lapData = way(UpdateLapDataByIdDocument, {
  target: lapID,
  variables: (edits, after) => ({
    id: lapID(edits[0]),
    record: innerInput(edits, after, 6),
    source: 'MANUAL' as const,
  }),
  isSaved: (answer) => !!answer?.updateLapDataByID?.recordId,
});

/** laps, $new, and any name: a lap that the server has refused once, so that its person decides about it. */
const newLap = way(ForceAddLapDocument, {
  readsFirst: true,
  target: ({ path }) => path.join(),
  variables: ([{ id, value }]) => ({ runSheetID: id, lap: value[0] }),
  isSaved: (answer) => !!answer?.forceAddLap,
  idsIn: ({ laps }) => (laps ?? []).map((one: Fields) => one._id),
  idMade: (_edit, _before, answer) => answer.forceAddLap._id,
  isMade({ value: [typed] }, { laps }, id) {
    const made = laps.find((one: Fields) => one._id === id);
    return ['tLapManual', 'lapType', 'lapComment'].every((name) => isSame(typed[name], made[name]));
  },
});

const setup = way(UpdateCarSetupDocument, {
  variables: recordInput,
  isSaved: (answer) => !!answer?.updateCarSetup?.recordId,
});

/** How far the car came between two readings counts for its parts, and stands in its assembly. */
const mileage: Way = {
  ...setup,
  async tells({ _id, chassisAssemblyID, manualStartMileage, manualEndMileage }, ask) {
    const { carSetup } = await ask(GetCarSetupSpecForSetupSheetFlexDocument, { id: _id });
    const source = carSetup?.chassisSpec?.trackingSources?.find((one: Fields) => one?.name === 'RunDistance');
    const trackingSourceAliasID = source?.sources?.find((one: Fields) => one?.aliasType === 'Manual')?._id;
    if (!chassisAssemblyID || !trackingSourceAliasID) return undefined;
    const value = distanceBetween(manualStartMileage, manualEndMileage);
    return {
      document: UpdateTrackingSourceSourceValueInAssemblyDocument,
      variables: { assemblyID: chassisAssemblyID, trackingSourceAliasID, value },
    };
  },
};

const forwardedSetup = way(ForwardUpdateCarSetupDocument, {
  isOnce: true,
  variables: ([{ id, path, value }]) => ({
    carSetupId: id,
    field: nameOf(path),
    ...(typeof value === 'number' && { value }),
    ...(typeof value === 'string' && { stringValue: value }),
    ...(typeof value === 'boolean' && { booleanValue: value }),
  }),
  isSaved: (answer) => !!answer?.forwardUpdateCarSetup,
});

const partValue = way(UpsertPartInstanceDocument, {
  target: ({ path }) => partValueOf(path).key,
  variables([{ id, path }], after) {
    const { instance, ...value } = partValueInput(path, after);
    return { ...value, carSetupId: id, parentId: instance?.parentID ?? after.chassisAssemblyID };
  },
  isSaved: (answer) => !!answer?.upsertPartInstance?.recordId,
});

const forwardedPartValue = way(ForwardUpsertPartInstanceDocument, {
  isOnce: true,
  variables([{ path }], after) {
    const { instance, ...value } = partValueInput(path, after);
    return { ...value, chassisAssemblyId: after.chassisAssemblyID };
  },
  isSaved: (answer) => !!answer?.forwardUpsertPartInstance,
});

/** chassisAssembly, chassisMeasurements, ... */
const assembly = way(UpdateAssemblyDocument, {
  variables: (edits, after) => ({ id: after.chassisAssemblyID, record: innerInput(edits, after, 1) }),
  isSaved: (answer) => !!answer?.updateAssembly?.recordId,
});

const tyre = way(UpdateTyreDocument, {
  variables: recordInput,
  isSaved: (answer) => !!answer?.updateTyre?.recordId,
});

/** heatingSchedule, $list, _id=5f, temperature. A new stage is a choice of its values; any other has to be there. */
const heatingStage: Way = {
  ...tyre,
  misses: ({ path, choice, value }, { heatingSchedule }) => {
    const isThere = heatingSchedule?.some((stage: Fields | null) => path[2] === `_id=${stage?._id}`);
    return isThere || choice || value === null ? undefined : 'Somebody has removed this stage.';
  },
};

const tyreSet = way(UpdateTyreSetDocument, {
  variables: recordInput,
  isSaved: (answer) => !!answer?.updateTyreSet?.recordId,
});

/** What a setup says of its own run. */
const ofOneRun = new Set(['title', 'setupInfo', 'info.setupComments', 'info.NIssue']);

/** Only single values can be forwarded; of anything else the server would empty the field. */
const canForward = (path: Path, value: Value) =>
  !path.includes('$filled') && !ofOneRun.has(nameOf(path)) && (value === null || Object(value) !== value);

const pressureSettings = way(UpdateTyrePressureSheetDocument, {
  variables: ([edit], { tyrePressureSettings }) => ({
    ...pressureSheetOf(edit),
    // The first change makes the defaults the sheet's own, or the others would be empty.
    record: { tyrePressureSettings: { ...DEFAULT_TYRE_PRESSURE_SETTINGS, ...tyrePressureSettings } },
  }),
  isSaved: (answer) => !!answer?.updateTyrePressureSheet?._id,
});

/** sessions, $items, sessionID=5f, tyreSetupData, $items, tyreSetID=7a, pTyreTarget, $map, FL */
const pressurePlan = way(UpdateTyrePressureSheetDataDocument, {
  target: ({ path }) => path.slice(0, 6).join(),
  variables(edits, after) {
    const { sessionID, tyreSetID } = { ...namedBy(edits[0].path[2]), ...namedBy(edits[0].path[5]) };
    return { ...pressureSheetOf(edits[0]), sessionID, tyreSetID, record: innerInput(edits, after, 6) };
  },
  isSaved: (answer) => !!answer?.updateTyrePressureSheetData?._id,
});

const pressureSheetOf = ({ id }: Edit) => {
  const [eventID, contestantID] = id.split(' ');
  return { eventID, contestantID };
};

const runPlan = way(UpdateRunPlanDocument, {
  variables: recordInput,
  isSaved: (answer) => !!answer?.updateRunPlan?.recordId,
});

/** A day's hours on a project, of one person. Zero hours stay an entry. */
const hours: Way = {
  document: ({ items }) => (items?.length ? UpdateTimeSheetEntryDocument : AddTimeSheetEntryDocument),
  readsFirst: true,
  variables([{ id, value: tEnd }], _, { items }) {
    if (items?.length) return { id: items[0]._id, record: { tEnd, absent: false } };
    const [personID, projectID, tStart] = id.split(' ');
    return { record: { tStart, tEnd, projectID, ...(personID !== getUserID() && { personID }) } };
  },
  isSaved: (answer) => !!(answer?.addTimeSheetEntry ?? answer?.updateTimeSheetEntry)?.recordId,
};

/** They show tyres beside their sets. */
const tyreLists = [
  'GetBasicTyreList',
  'GetBasicTyreSetList',
  'GetContestantTyreSetsAtEvent',
  'GetContestantTyres',
  'GetContestantTyresAtEvent',
  'GetContestantTyresAtEvents',
  'GetDataForEventTyreTable',
  'GetDataForTyresForEventTyreTable',
  'GetDataForTyrePoolTable',
  'GetDataOverviewTyres',
  'GetDataOverviewTyresInfiniteQuery',
  'GetSeasonInfo',
  'GetTyreInfosByIds',
  'GetTyreSetInfosByIds',
  'GetTyreStatuses',
] as const satisfies readonly CachedName[];

/** The tabs of the runs, their setups and what else tells of several runs. */
const runCopies = [
  'GetCarSetup',
  'GetCarSetupForSetupSheetFlex',
  'GetRunSheetDataForCarSetupById',
  'GetRunSheetListForEventSelectionContext',
  'GetRunSheetSetupListForCarSetupCreateModal',
  'GetRunSheetWeatherForWeatherPage',
  'GetRunSheetsForTyrePressureCalculation',
  'GetRunsForSessionByDriver',
  'GetSessionFuel',
] as const satisfies readonly CachedName[];

export const kinds = {
  UpdateRunsheetMutation: {
    views: { GetRunSheetByID: { read: GetRunSheetByIdDocument } },
    copies: runCopies,
    field: 'runSheet',
    wayOf({ path }) {
      if (path[0] !== 'laps') return runSheet;
      if (path[1] === NEW) return newLap;
      return path[3] === 'data' ? lapData : lap;
    },
    groups: '$map',
    nextOf: ({ nextRunSheetID }) => nextRunSheetID,
  },
  UpdateCarSetupMutation: {
    views: {
      /** The sheet and the table of its car model, whose rules hold there alone */
      GetCarSetup: { read: GetCarSetupDocument, derive: derivedInSetup, sourcesOf: sourcesInSetup },
      /** The flexible sheet */
      GetCarSetupForSetupSheetFlex: { read: GetCarSetupForSetupSheetFlexDocument },
    },
    field: 'carSetup',
    wayOf({ isForwarded, path, value }) {
      if (isPartValue(path)) return isForwarded ? forwardedPartValue : partValue;
      if (isAssemblyValue(path)) return assembly;
      if (path[0] === 'manualStartMileage' || path[0] === 'manualEndMileage') return mileage;
      return isForwarded && canForward(path, value) ? forwardedSetup : setup;
    },
    groups: '$pairs',
  },
  UpdateTyreMutation: {
    views: { GetTyreInfo: { read: GetTyreInfoDocument } },
    lists: tyreLists,
    field: 'tyre',
    wayOf: ({ path }) => (path[0] === 'heatingSchedule' ? heatingStage : tyre),
    groups: '$map',
  },
  UpdateTyreSetMutation: {
    views: { GetTyreSetForTyreSetEditPage: { read: GetTyreSetForTyreSetEditPageDocument } },
    lists: tyreLists,
    field: 'tyreSet',
    wayOf: () => tyreSet,
    groups: '$map',
  },
  /** What is planned for the tyre pressures of a contestant at an event. */
  UpdateTyrePressureSheetMutation: {
    views: { GetTyrePressureSheet: { read: GetTyrePressureSheetDocument } },
    field: 'tyrePressureSheet',
    foundBy: ['eventID', 'contestantID'],
    wayOf: ({ path }) => (path[0] === 'sessions' ? pressurePlan : pressureSettings),
    groups: '$map',
  },
  /** A run plan with its runs, which `run-plans.ts` changes. */
  UpdateRunPlanMutation: {
    views: { GetRunPlannerWithSessionEventData: { read: GetRunPlannerWithSessionEventDataDocument } },
    field: 'runPlan',
    foundBy: ['runPlanID'],
    wayOf: (edit) => wayOfRun(edit) ?? runPlan,
    groups: '$map',
    tidy: withRunNumbers,
  },
  /** The notes of an event's report, on all of its pages. */
  UpdateReportNoteMutation: {
    views: { report_notes: textView(Report_NotesDocument) },
    field: 'reportNotes',
    foundBy: ['eventID'],
    wayOf: wayOfNote,
    groups: '$map',
  },
  /** The debriefs of an event and of its sessions. */
  UpdateDebriefMutation: {
    views: { reportConfigurator: textView(ReportConfiguratorDocument) },
    field: 'event',
    wayOf: wayOfDebrief,
    groups: '$map',
  },
  /** The hours of a person for one project and day. Their path is `HOURS_END`. */
  UpdateTimeSheetEntryMutation: {
    views: { GetTimeSheetEntriesForPersonAndProject: { read: GetTimeSheetEntriesForPersonAndProjectDocument } },
    field: 'timeSheetEntries',
    foundBy: ['personID', 'projectID', 'tStart'],
    wayOf: () => hours,
    groups: '$map',
  },
} satisfies Record<string, RecordKind>;

/** When the first entry ends, which is the one that counts. */
export const HOURS_END: Path = ['items', '$items', '0', 'tEnd'];

export type Kind = keyof typeof kinds;

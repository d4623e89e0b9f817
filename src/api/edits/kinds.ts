import { ForwardUpdateCarSetupDocument } from '../generated/operations/ForwardUpdateCarSetup.ts';
import { ForwardUpsertPartInstanceDocument } from '../generated/operations/ForwardUpsertPartInstance.ts';
import { GetCarSetupDocument } from '../generated/operations/GetCarSetup.ts';
import { GetCarSetupForSetupSheetFlexDocument } from '../generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { GetRunSheetByIdDocument } from '../generated/operations/GetRunSheetById.ts';
import { GetTyreInfoDocument } from '../generated/operations/GetTyreInfo.ts';
import { GetTyrePressureSheetDocument } from '../generated/operations/GetTyrePressureSheet.ts';
import { GetTyreSetForTyreSetEditPageDocument } from '../generated/operations/GetTyreSetForTyreSetEditPage.ts';
import { UpdateAssemblyDocument } from '../generated/operations/UpdateAssembly.ts';
import { UpdateCarSetupDocument } from '../generated/operations/UpdateCarSetup.ts';
import { UpdateLapByIdDocument } from '../generated/operations/UpdateLapById.ts';
import { UpdateLapDataByIdDocument } from '../generated/operations/UpdateLapDataById.ts';
import { UpdateRunsheetDocument } from '../generated/operations/UpdateRunsheet.ts';
import { UpdateTyreDocument } from '../generated/operations/UpdateTyre.ts';
import { UpdateTyrePressureSheetDocument } from '../generated/operations/UpdateTyrePressureSheet.ts';
import { UpdateTyrePressureSheetDataDocument } from '../generated/operations/UpdateTyrePressureSheetData.ts';
import { UpdateTyreSetDocument } from '../generated/operations/UpdateTyreSet.ts';
import { UpsertPartInstanceDocument } from '../generated/operations/UpsertPartInstance.ts';
import type { AnyOperation, Operation } from '../operation.ts';
import type { Edit } from './edit.ts';
import { isAssemblyValue, isPartValue, partValueInput, partValueOf } from './part-values.ts';
import { DEFAULT_TYRE_PRESSURE_SETTINGS } from './pressure-settings.ts';
import {
  type Fields,
  inputFor,
  lay,
  namedBy,
  nameOf,
  type Path,
  type Value,
  valueAt,
  type Whole,
} from './record-path.ts';
import { derivedInSetup } from './setup-rules/setupFieldRules.ts';

/** How values go to the server, and how its answer says that it has them. */
export interface Way {
  document: AnyOperation;
  /** `after` is the server's record with these edits in it. */
  variables(edits: readonly Edit[], after: Fields): Fields;
  isSaved(answer: Value): boolean;
  /** Edits for which this is the same go in one request; all of them where it is missing. */
  target?(edit: Edit): string;
  /** It changes more than the record, so each value is sent alone, and again only when its person says so. */
  isOnce?: boolean;
}

/** A kind of record whose values save themselves, under the mutation key of its edits. */
export interface RecordKind {
  /** The name of the query that reads it, and of the record in its answer. */
  query: string;
  field: string;
  read: AnyOperation;
  /** The variables that find the record, if that isn't its `id`. Their values, with blanks between, are its id here. */
  foundBy?: readonly string[];
  /** Always the same object for the same way. */
  wayOf(edit: Edit): Way;
  /** How the server takes the maps that it takes only whole. */
  groups: Whole;
  /** What follows from the value at a place of the record. It shows and goes to the server together with that value. */
  derive?(record: Fields, path: Path): readonly (readonly [Path, Value])[];
}

/** Lets the compiler compare the variables and the answer with the operation. */
const way = <Answer, Variables extends Fields>(
  document: Operation<Answer, Variables>,
  rest: Omit<Way, 'document' | 'variables' | 'isSaved'> & {
    variables(edits: readonly Edit[], after: Fields): NoInfer<Variables>;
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

const lap = way(UpdateLapByIdDocument, {
  target: lapID,
  variables(edits, after) {
    const { lapKPI, ...record } = innerInput(edits, after, 3);
    const kpis = lapKPI && { lapKPI: Object.entries(lapKPI) };
    return { id: lapID(edits[0]), record: { runSheetID: edits[0].id, ...record, ...kpis } };
  },
  isSaved: (answer) => !!answer?.updateLapByID?.record,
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

const setup = way(UpdateCarSetupDocument, {
  variables: recordInput,
  isSaved: (answer) => !!answer?.updateCarSetup?.recordId,
});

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

const tyreSet = way(UpdateTyreSetDocument, {
  variables: recordInput,
  isSaved: (answer) => !!answer?.updateTyreSet?.recordId,
});

/** Only single values can be forwarded; of anything else the server would empty the field. */
const canForward = (path: Path, value: Value) =>
  !path.includes('$filled') && (value === null || Object(value) !== value);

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

const carSetup = {
  field: 'carSetup',
  wayOf({ isForwarded, path, value }: Edit) {
    if (isPartValue(path)) return isForwarded ? forwardedPartValue : partValue;
    if (isAssemblyValue(path)) return assembly;
    return isForwarded && canForward(path, value) ? forwardedSetup : setup;
  },
  groups: '$pairs',
} as const;

export const kinds = {
  UpdateRunsheetMutation: {
    query: 'GetRunSheetByID',
    field: 'runSheet',
    read: GetRunSheetByIdDocument,
    wayOf: ({ path }) => (path[0] !== 'laps' ? runSheet : path[3] === 'data' ? lapData : lap),
    groups: '$map',
  },
  /** A setup in the sheet and the table of its car model. */
  UpdateCarSetupMutation: {
    query: 'GetCarSetup',
    read: GetCarSetupDocument,
    ...carSetup,
    derive: derivedInSetup,
  },
  /** A setup as the flexible sheet reads it. */
  UpdateFlexCarSetupMutation: {
    query: 'GetCarSetupForSetupSheetFlex',
    read: GetCarSetupForSetupSheetFlexDocument,
    ...carSetup,
  },
  UpdateTyreMutation: {
    query: 'GetTyreInfo',
    field: 'tyre',
    read: GetTyreInfoDocument,
    wayOf: () => tyre,
    groups: '$map',
  },
  UpdateTyreSetMutation: {
    query: 'GetTyreSetForTyreSetEditPage',
    field: 'tyreSet',
    read: GetTyreSetForTyreSetEditPageDocument,
    wayOf: () => tyreSet,
    groups: '$map',
  },
  /** What is planned for the tyre pressures of a contestant at an event. */
  UpdateTyrePressureSheetMutation: {
    query: 'GetTyrePressureSheet',
    field: 'tyrePressureSheet',
    read: GetTyrePressureSheetDocument,
    foundBy: ['eventID', 'contestantID'],
    wayOf: ({ path }) => (path[0] === 'sessions' ? pressurePlan : pressureSettings),
    groups: '$map',
  },
} satisfies Record<string, RecordKind>;

export type Kind = keyof typeof kinds;

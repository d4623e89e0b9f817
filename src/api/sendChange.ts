/*
 * Sends one mutation and, for the additions listed in `looks`, keeps a lost answer from leading to
 * a second record. Before sending, it reads the list where the record would show and keeps the ids
 * of those that look alike; after a failure, an id that wasn't among them tells that the addition
 * arrived. `sendOnce` runs the tries and asks `isDone` between them. Additions that end without a
 * clear outcome stay in the module's `unclear` map, so the next call with the same identifying
 * values looks before it sends. Mutations without an entry go straight to `fetcher`.
 */
import { isEmptyObject, isEqual, omit, pick, pickBy } from 'es-toolkit';
import { getUserID } from '../frame/base/loginChecks.ts';
import { FilterErrorException, fetcher, ServerRefusal } from './fetcher.ts';
import { FindAssemblyDocument } from './generated/operations/FindAssembly.ts';
import { FindAssemblyTemplateDocument } from './generated/operations/FindAssemblyTemplate.ts';
import { FindBopDocument } from './generated/operations/FindBop.ts';
import { FindCalculationDocument } from './generated/operations/FindCalculation.ts';
import { FindCarDataServiceConfigDocument } from './generated/operations/FindCarDataServiceConfig.ts';
import { FindCarSetupDocument } from './generated/operations/FindCarSetup.ts';
import { FindChassisDocument } from './generated/operations/FindChassis.ts';
import { FindChassisMeasurementDocument } from './generated/operations/FindChassisMeasurement.ts';
import { FindChronalisWeatherServiceConfigDocument } from './generated/operations/FindChronalisWeatherServiceConfig.ts';
import { FindContestantDocument } from './generated/operations/FindContestant.ts';
import { FindDepartmentDocument } from './generated/operations/FindDepartment.ts';
import { FindEventDocument } from './generated/operations/FindEvent.ts';
import { FindFlexLayoutConfigDocument } from './generated/operations/FindFlexLayoutConfig.ts';
import { FindIssueDocument } from './generated/operations/FindIssue.ts';
import { FindJobDocument } from './generated/operations/FindJob.ts';
import { FindLapSequenceDocument } from './generated/operations/FindLapSequence.ts';
import { FindLocationDocument } from './generated/operations/FindLocation.ts';
import { FindManufacturerDocument } from './generated/operations/FindManufacturer.ts';
import { FindPackageDocument } from './generated/operations/FindPackage.ts';
import { FindPartDocument } from './generated/operations/FindPart.ts';
import { FindPersonDocument } from './generated/operations/FindPerson.ts';
import { FindPointsSystemDocument } from './generated/operations/FindPointsSystem.ts';
import { FindProjectDocument } from './generated/operations/FindProject.ts';
import { FindRaceSeriesDocument } from './generated/operations/FindRaceSeries.ts';
import { FindReportNotesTemplateDocument } from './generated/operations/FindReportNotesTemplate.ts';
import { FindReportTemplateDocument } from './generated/operations/FindReportTemplate.ts';
import { FindRunPlanDocument } from './generated/operations/FindRunPlan.ts';
import { FindRunSheetStyleDocument } from './generated/operations/FindRunSheetStyle.ts';
import { FindSeasonDocument } from './generated/operations/FindSeason.ts';
import { FindSessionDocument } from './generated/operations/FindSession.ts';
import { FindSessionDebriefTemplateDocument } from './generated/operations/FindSessionDebriefTemplate.ts';
import { FindSetupOverviewConfigDocument } from './generated/operations/FindSetupOverviewConfig.ts';
import { FindSetupSheetStyleDocument } from './generated/operations/FindSetupSheetStyle.ts';
import { FindSpecificationDocument } from './generated/operations/FindSpecification.ts';
import { FindSpecificationGroupDocument } from './generated/operations/FindSpecificationGroup.ts';
import { FindSsoProviderDocument } from './generated/operations/FindSsoProvider.ts';
import { FindTagDocument } from './generated/operations/FindTag.ts';
import { FindTeamDocument } from './generated/operations/FindTeam.ts';
import { FindTemplateJobListDocument } from './generated/operations/FindTemplateJobList.ts';
import { FindTimingServiceConfigDocument } from './generated/operations/FindTimingServiceConfig.ts';
import { FindTrackDocument } from './generated/operations/FindTrack.ts';
import { FindTrackingItemDocument } from './generated/operations/FindTrackingItem.ts';
import { FindTrackingMeasurementDocument } from './generated/operations/FindTrackingMeasurement.ts';
import { FindTrackingRecordDocument } from './generated/operations/FindTrackingRecord.ts';
import { FindTrackingSourceDocument } from './generated/operations/FindTrackingSource.ts';
import { FindTrackLayoutDocument } from './generated/operations/FindTrackLayout.ts';
import { FindTyreDocument } from './generated/operations/FindTyre.ts';
import { FindTyreSetDocument } from './generated/operations/FindTyreSet.ts';
import { FindUserEnumDocument } from './generated/operations/FindUserEnum.ts';
import { FindWeatherServiceConfigDocument } from './generated/operations/FindWeatherServiceConfig.ts';
import type { AnyOperation, Operation } from './operation.ts';
import { sendOnce } from './sendOnce.ts';
import { Withdrawn } from './writeCheck.ts';

/** ms in which an addition whose answer was lost is looked for, before the person hears of it. */
const PATIENCE = 3000;

type Values = Record<string, unknown>;
type Items = (Values | null)[] | null;
/**
 * The result comes as a plain list or as an object with `items`, and single entries may be null;
 * `find` takes both forms.
 */
type Found = { found?: { items?: Items } | Items };

/** Where a new record shows, and what it is known by there. A list takes that as its filter, unless it shows it. */
interface Look {
  document: AnyOperation;
  /**
   * Field names with a space between them. Fields that are null or empty in the sent record are
   * left out of the look: of 'name reference type chassisSpecID' only `name` and `type` count if
   * the others are blank.
   */
  by: string;
  /** The record that is looked for, where it isn't sent as such; of several that are stored all together, one. */
  one?: (sent: Values) => Values | undefined;
}

/**
 * Shared by three additions. Blank fields drop out of the look, but a `value` of 0 or a `reset` of
 * false still counts.
 */
const trackingRecord: Look = {
  document: FindTrackingRecordDocument,
  by: 'partID trackingItemID type value valueString cumulativeValue arrayValues statusEnumID notes reset',
};

/** By the field of the mutation. */
export const looks: Record<string, Look> = {
  addAssembly: { document: FindAssemblyDocument, by: 'name reference type chassisSpecID' },
  addAssemblyTemplate: { document: FindAssemblyTemplateDocument, by: 'name' },
  addBop: { document: FindBopDocument, by: 'sessionID' },
  addCalculation: { document: FindCalculationDocument, by: 'name type' },
  addCarDataServiceConfig: { document: FindCarDataServiceConfigDocument, by: 'name' },
  addCarSetup: { document: FindCarSetupDocument, by: 'title runSheetID contestantID' },
  addChassis: { document: FindChassisDocument, by: 'reference' },
  addChassisMeasurement: { document: FindChassisMeasurementDocument, by: 'name' },
  addChronalisWeatherServiceConfig: { document: FindChronalisWeatherServiceConfigDocument, by: 'name' },
  addContestant: { document: FindContestantDocument, by: 'seasonID startNumber teamID' },
  addDepartment: { document: FindDepartmentDocument, by: 'name' },
  addEvent: { document: FindEventDocument, by: 'name seasonID' },
  addFlexLayoutConfig: { document: FindFlexLayoutConfigDocument, by: 'name intendedFor authorID' },
  addFullEvent: { document: FindEventDocument, by: 'name seasonID' },
  addIssue: { document: FindIssueDocument, by: 'description eventID runSheetID partID' },
  addJobsMany: {
    document: FindJobDocument,
    by: 'description runSheetID',
    // The jobs of one call are stored together, so the first one stands for the rest. An empty
    // list gives undefined; then nothing is known to look for and the change is sent without a
    // look.
    one: ({ records }) => (records as Values[])[0],
  },
  addLapSequence: { document: FindLapSequenceDocument, by: 'name raceSeriesID' },
  addLocation: { document: FindLocationDocument, by: 'name' },
  addManufacturer: { document: FindManufacturerDocument, by: 'name' },
  addPackage: { document: FindPackageDocument, by: 'name chassisSpecID' },
  addPart: {
    document: FindPartDocument,
    by: 'reference partNumber displayName specificationID manufacturerSerialNumber',
  },
  addPerson: { document: FindPersonDocument, by: 'username name' },
  addPointsSystem: { document: FindPointsSystemDocument, by: 'name' },
  addProject: { document: FindProjectDocument, by: 'name' },
  addRaceSeries: { document: FindRaceSeriesDocument, by: 'name' },
  addReportNotesTemplate: { document: FindReportNotesTemplateDocument, by: 'title' },
  addReportTemplate: { document: FindReportTemplateDocument, by: 'name' },
  addRunPlan: { document: FindRunPlanDocument, by: 'title sessionID contestantID' },
  addRunSheetStyle: { document: FindRunSheetStyleDocument, by: 'name' },
  addSeason: { document: FindSeasonDocument, by: 'name raceSeriesID' },
  addSession: { document: FindSessionDocument, by: 'name eventID' },
  addSessionDebriefTemplate: { document: FindSessionDebriefTemplateDocument, by: 'title mode' },
  addSetupOverviewConfig: { document: FindSetupOverviewConfigDocument, by: 'title' },
  addSetupSheetStyle: { document: FindSetupSheetStyleDocument, by: 'name chassisSpecID' },
  addSpecification: { document: FindSpecificationDocument, by: 'name chassisSpecID' },
  addSpecificationGroup: { document: FindSpecificationGroupDocument, by: 'name' },
  addSsoProvider: { document: FindSsoProviderDocument, by: 'name' },
  addTag: { document: FindTagDocument, by: 'label tagType' },
  addTeam: { document: FindTeamDocument, by: 'name' },
  addTemplateJobList: { document: FindTemplateJobListDocument, by: 'title' },
  addTimingServiceConfig: { document: FindTimingServiceConfigDocument, by: 'name' },
  addTrack: { document: FindTrackDocument, by: 'name' },
  addTrackLayout: { document: FindTrackLayoutDocument, by: 'name trackID' },
  addTrackingItem: { document: FindTrackingItemDocument, by: 'name specificationID' },
  addTrackingMeasurement: { document: FindTrackingMeasurementDocument, by: 'name' },
  addTrackingRecordGeneral: trackingRecord,
  addTrackingRecordOverride: trackingRecord,
  addTrackingRecordValue: trackingRecord,
  addTrackingSource: { document: FindTrackingSourceDocument, by: 'name' },
  addTyreSet: { document: FindTyreSetDocument, by: 'name tyreIDFL tyreIDFR tyreIDRL tyreIDRR' },
  addUserEnum: { document: FindUserEnumDocument, by: 'name type' },
  addWeatherServiceConfig: { document: FindWeatherServiceConfigDocument, by: 'name' },
  clonePackage: { document: FindPackageDocument, by: 'name' },
  cloneRunPlan: { document: FindRunPlanDocument, by: 'sessionID contestantID' },
  copyCarSetup: {
    document: FindCarSetupDocument,
    by: 'title runSheetID',
    // Here the variables are named differently from the fields of the stored record: a `newTitle`
    // of 'Wet' is looked for as `title` 'Wet'.
    one: ({ newTitle, targetRunSheetID }) => ({ title: newTitle, runSheetID: targetRunSheetID }),
  },
  createPackage: { document: FindPackageDocument, by: 'name' },
  createTyresForContestant: {
    document: FindTyreDocument,
    by: 'name barcodeManufacturer',
    // Takes the first single tyre or, without one, the front left tyre of the first set. Either
    // list may be null. With neither, `sendChange` falls back to the variables themselves.
    one({ tyres, sets }) {
      const [[tyre], [set]] = [tyres ?? [], sets ?? []] as [Values[], Values[]];
      return tyre ?? set?.tyreFL;
    },
  },
};

interface Unclear {
  /** As it was sent, and which records of the same name there were before. */
  sent: unknown;
  /**
   * Ids, not records. They must date from before the first try, or the record made by that try
   * would pass for an old one.
   */
  before: readonly string[];
}
/** Additions that were given up, though the server may have them. */
const unclear = new Map<string, Unclear>();

/**
 * After these errors an addition no longer counts as unclear. `sendOnce` stops at the same two
 * instead of trying again.
 */
const isRefusal = (error: unknown) => error instanceof ServerRefusal || error instanceof Withdrawn;
/**
 * For the look before sending: a refusal or a filter error becomes undefined, and the addition
 * goes on without a look. Other errors, such as a broken connection, are thrown on, and then the
 * addition hasn't been sent yet.
 */
function unlessRefused(error: unknown): undefined {
  if (!isRefusal(error) && !(error instanceof FilterErrorException)) throw error;
}
/**
 * Gives the first name inside the first brace: 'mutation M($r: T!) { addTag(record: $r) { recordId
 * } }' gives 'addTag'. With an alias it would give the alias, which `looks` doesn't know. Anything
 * but a mutation gives '', which has no entry either.
 */
const fieldOf = (document: string) => /^\s*mutation\b[^{]*\{\s*(\w+)/.exec(document)?.[1] ?? '';

/**
 * Sends a change. An addition whose answer was lost is not made again, also when the person presses the button once more:
 * every dialog that adds goes this way.
 */
export async function sendChange<Answer, Variables>(
  document: Operation<Answer, Variables>,
  variables: Variables,
): Promise<Answer> {
  const send = fetcher<Answer, object>(document as Operation<Answer, object>, variables as object);
  const field = fieldOf(document);
  const look = looks[field];
  const given = { ...(variables as Values) };
  // The values may be wrapped as `record` or `eventRecord`; without either, the variables
  // themselves count as the record.
  const record = (given.record ?? given.eventRecord ?? given) as Values;
  const wanted = look?.one?.(given) ?? record;
  // What the record is recognised by. An `addTag` with label 'wet' and an empty `tagType` is
  // looked for by its label alone. Only null, undefined and '' are dropped; 0 and false stay.
  const known = pickBy(pick(wanted, look?.by.split(' ') ?? []), (value) => value != null && value !== '');
  // With nothing known, `isMeant` would accept every record in the list, so a look could tell
  // nothing. Such a change is sent just once.
  if (!look || isEmptyObject(known)) return send();

  // Reads the list anew at each call and gives the ids of the records that agree with `known`:
  // once to fill `before`, later for `isDone`.
  async function find(): Promise<string[]> {
    // Lists whose query has no `$filter` are narrowed by these two ids at most, where they were
    // sent; `isMeant` then has to do the sorting. If both objects hold an id, the one in the
    // record wins.
    const where = look.document.includes('$filter')
      ? { filter: known }
      : pick({ ...given, ...record }, ['chassisSpecID', 'specificationID']);
    const answer = await fetcher<Found | null, object>(look.document as Operation<Found | null, object>, where)();
    // A field that the list doesn't return can't be compared and counts as agreeing. With `name`
    // 'A' and `seasonID` '7' known, a list that shows only names lets { name: 'A' } pass and drops
    // { name: 'B' }.
    const isMeant = (one: Values) =>
      Object.entries(known).every(([name, value]) => !(name in one) || one[name] === value);
    const found = answer?.found;
    // An answer without a list counts as no records. Ids are made strings so that
    // `before.includes` compares like with like.
    return ((Array.isArray(found) ? found : found?.items) ?? [])
      .filter((one) => one !== null)
      .filter(isMeant)
      .map(({ _id }) => `${_id}`);
  }

  // Each try gets a number of its own.
  const sent = omit(record, ['number']);
  // Key of the map, as text because a Map compares arrays by identity. The fields stand in the
  // order of `by`, however the caller ordered them. The user's id keeps apart what two people add
  // in the same page.
  const name = JSON.stringify([getUserID(), field, known]);
  const open = unclear.get(name);
  // A repeated press keeps the ids from before the first try. A fresh look could already contain
  // the record which that try has made, and it would then be added a second time.
  const before = open?.before ?? (await find().catch(unlessRefused));
  // A list that can't be read says nothing about whether the person may add to it.
  if (!before) return send();
  // Set by `isDone` and needed at the end, when the answer has to be put together from a look.
  let added: string | undefined;
  // With ['4'] before and ['4', '9'] now, `added` becomes '9' and the addition counts as done.
  const isDone = async () => {
    added = (await find()).find((id) => !before.includes(id));
    return !!added;
  };
  // The identifying values are the same but other details have changed since the lost try. If that
  // try was stored, sending again would make a double, and reporting success would hide that the
  // changes are missing. If it wasn't, the new values are sent below. A difference in `number`
  // alone doesn't count.
  if (open && !isEqual(open.sent, sent) && (await isDone())) {
    // Settled now, so the next press is an addition of its own with a fresh look.
    unclear.delete(name);
    throw new Error('Your first try was saved after all, without the latest changes.');
  }
  let answer: Answer | undefined;
  try {
    // `!!open` makes `sendOnce` look before its first try. A new addition skips that, since `find`
    // has only just run. An undefined answer means that a look has found the record.
    answer = await sendOnce(document, variables, isDone, !!open, PATIENCE);
  } catch (error) {
    // A refusal settles the matter. After any other failure the latest values replace the earlier
    // ones, while `before` stays that of the first try.
    if (isRefusal(error)) unclear.delete(name);
    else unclear.set(name, { sent, before });
    throw error;
  }
  unclear.delete(name);
  // Without an answer, one is made from the sent values and the id found, under each name by which
  // it may be read. For label 'wet' and id '9', `addTag` holds the label, '9' as `_id`, `recordId`
  // and `newSetupID`, and a `record` with label and `_id`. Values that the server fills in are
  // absent.
  const ids = { _id: added, recordId: added, newSetupID: added };
  return answer ?? ({ [field]: { ...record, ...ids, record: { ...record, _id: added } } } as Answer);
}

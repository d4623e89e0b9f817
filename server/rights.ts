import { type Editor, mayEditSetup as mayEdit, mayEditRunSheet as mayEditRun } from '../src/domain/may-edit.ts';
import type { Context } from './context.ts';
import { isSeen } from './limits.ts';
import { rootOf } from './operations/assemblies.ts';
import type { Fields, Stored } from './store.ts';
import { find } from './write.ts';

const ENGINEERS = ['ADMIN', 'CAR_ENGINEER', 'CHIEF_ENGINEER'];
const EVENT_STAFF = [...ENGINEERS, 'MANAGEMENT', 'SETUP_REVIEWER'];
const WORKSHOP = [...ENGINEERS, 'MANAGEMENT', 'WORKSHOP_MANAGEMENT'];
const ALL_BUT_DRIVERS = [...new Set([...EVENT_STAFF, ...WORKSHOP, 'FAULT_ADMIN', 'MECHANIC', 'TYRE_ENGINEER'])];
const ALL = [...ALL_BUT_DRIVERS, 'DRIVER'];
/** Who reads only still writes what is nobody else's. */
const READERS_TOO = [...ALL, 'READ_ONLY'];

/**
 * The roles that may call an operation: those whose screens send it. The first pattern counts, and what none names is
 * refused to everybody.
 */
const ROLES: [operation: RegExp, roles: string[]][] = [
  [/^(updateMe|setPassword)$|TimeSheetEntr(y|ies)$|FlexLayoutConfig$/, READERS_TOO],
  [/ChatThread/, [...ALL_BUT_DRIVERS, 'READ_ONLY']],
  [/^(resetPassword|(add|remove)SsoProvider)$/, ['ADMIN']],
  [
    /^(add|update|remove)(Department|Location|Manufacturer|Person|PointsSystem|Team|UserEnum)$/,
    ['ADMIN', 'MANAGEMENT'],
  ],
  [/^(add|update|remove)(Track|TrackLayout)$|^(update|remove)Tag$/, ['ADMIN', 'MANAGEMENT']],
  [/^(add|update|remove)Project$/, ['ADMIN', 'CHIEF_ENGINEER', 'MANAGEMENT']],
  [/^(add|update|remove)(Chassis|Contestant|RaceSeries|Season)$/, EVENT_STAFF],
  [/^(add|remove)(Event|Session)$|^addFullEvent$/, EVENT_STAFF],
  [/^(add|remove)(Many)?EventContestants?$|^updateDriversInEventContestant$/, EVENT_STAFF],
  [/^(add|update|remove)RunSheetStyle$/, ['ADMIN', 'CHIEF_ENGINEER']],
  [/^(add|update|remove|activate)CarDataServiceConfig$/, ['ADMIN', 'CHIEF_ENGINEER']],
  [/^(fixPartInstancesResolver|fixPartTrackingHistory)$/, ['ADMIN', 'CHIEF_ENGINEER']],
  [/^claim(RunSheet|CarSetup)$/, ['ADMIN', 'CHIEF_ENGINEER']],
  [/^unclaimRunSheet$/, ['ADMIN']],
  [/^removeRunSheet$/, [...ENGINEERS, 'TYRE_ENGINEER']],
  [/AssemblyTemplate$|^(update|remove)LapSequence$/, ENGINEERS],
  [/TemplateJobList$|^(add|clone|create|remove|update)Package$/, WORKSHOP],
  // The run sheet is everybody's, with its laps, setup, jobs and issues. The rules below tell whose runs and setups.
  [/RunSheets?$|Laps?(Data)?(ByID)?$|^apply(LaptimeThresholds|TimingImport)$|^setLaptimeThresholds$/, ALL],
  [/^insertRun(IntoSession)?$|^addLapSequence$|CarSetup$|PartInstance$|^assignTeam$/, ALL],
  [/Jobs?(Many)?$|Issue$|Comment$|^addTag$/, ALL],
  // The menus of all these areas open for everybody but drivers.
  [/^update(Event|Session)$|Tyre|^calculate(AllMileages|MileagesByRunSheetIDs)$/, ALL_BUT_DRIVERS],
  [/RunPlan(Runs)?$|SimResults?$|SimulationDriveFile$|SimulationPayload$/, ALL_BUT_DRIVERS],
  [/Part$|Assembly|Tracking|^applyPackage(Items)?$|^fixPart|^recalculatePart/, ALL_BUT_DRIVERS],
  [/Specification|ChassisSpec|ChassisMeasurement$|Calculation$/, ALL_BUT_DRIVERS],
  [/SetupSheetStyle$|SetupOverviewConfig$/, ALL_BUT_DRIVERS],
  [/Report(Note|Template)|ReportNotesTemplate$|NotesFromTemplate$|DebriefTemplate$|Bop$/, ALL_BUT_DRIVERS],
  [/ServiceConfigs?(Inactive)?$|Weather$|Migrations?$|^updateServerSettings$/, ALL_BUT_DRIVERS],
];

type IdOf = (args: Fields, context: Context) => string | undefined;

/** Operations that change a run sheet or its laps, and how they name it. */
const RUN_SHEET: [operation: RegExp, id: IdOf][] = [
  [/^(update|remove)RunSheet$/, ({ _id }) => _id],
  [/^(update|remove)Lap(Data)?ByID$/, ({ _id }, context) => find(context, 'Lap', _id).runSheetID],
  [/^(insertLap|forceAddLap|splitRunSheet|setLaptimeThresholds|appl\w+ToRunSheet)$/, ({ runSheetID }) => runSheetID],
  [/^applyLaptimeThresholds$/, ({ runSheetID }) => runSheetID],
];

/** Operations that start runs, and what tells whose they will be. */
const NEW_RUN: Record<string, (args: Fields, context: Context) => Fields> = {
  addRunSheet: ({ record }) => record,
  applyTimingImport: ({ contestantID }) => ({ contestantID }),
  draftRunSheets: ({ runPlanID }, context) => find(context, 'RunPlan', runPlanID),
  incrementRunSheet: ({ prevRunSheetID, record }, context) => ({
    ...find(context, 'RunSheet', prevRunSheetID),
    ...record,
  }),
  insertRun: ({ insertAfterRunSheetID, insertBeforeRunSheetID }, context) =>
    find(context, 'RunSheet', insertAfterRunSheetID ?? insertBeforeRunSheetID),
  insertRunIntoSession: ({ contestantID, sourceRunSheetID }, context) => ({
    ...find(context, 'RunSheet', sourceRunSheetID),
    contestantID,
  }),
};

/** Operations that change a setup or the parts that it is built of, and how they name it. */
const SETUP: [operation: RegExp, id: IdOf][] = [
  [/^((forwardU|u)pdate|remove|unclaim)CarSetup$/, ({ _id, carSetupID }) => _id ?? carSetupID],
  [/^copyChassisAssembly$/, ({ newCarSetupID }) => newCarSetupID],
  [/^assignTeam$/, ({ type, objectID }) => (type === 'CARSETUP' ? objectID : undefined)],
  [/PartInstance$/, setupOfPart],
  // What is built into a car is a part of it.
  [
    /^updateAssembly$/,
    ({ _id, record }, context) =>
      record.subAssemblyIDs || 'chassisMeasurements' in record ? setupOfPart({ parentID: _id }, context) : undefined,
  ],
];

function setupOfPart({ _id, record, parentID, chassisAssemblyID }: Fields, context: Context): string | undefined {
  const assemblyID =
    parentID ?? chassisAssemblyID ?? record?.parentID ?? context.store.get('PartInstance', _id)?.parentID;
  const root = assemblyID && rootOf(context, assemblyID);
  return root && context.store.where('CarSetup', 'chassisAssemblyID', root._id)[0]?._id;
}

const JOBS = /^(add|manage|remove|update)(Many)?Jobs?(Many)?$/;

/** The jobs of a run belong to its team, those under a job to the team of that one's run. */
function checkJobs({ _id, jobIDs, record, records }: Fields, { store, claims }: Context) {
  const known = [_id, ...(jobIDs ?? [])].map((id) => store.get('Job', id));
  for (const job of [...known, record, ...(records ?? [])]) {
    const runSheetID = job?.runSheetID ?? store.get('Job', job?.parentID)?.runSheetID;
    const teamID = store.get('RunSheet', runSheetID)?.teamID;
    if (teamID && claims?.team && teamID !== claims.team && claims.role !== 'ADMIN') {
      throw new Error("This job belongs to another team's run");
    }
  }
}

const SEES_ALL_TEAMS = ['ADMIN', 'CHIEF_ENGINEER', 'MANAGEMENT', 'WORKSHOP_MANAGEMENT'];

/** Parts belong to teams, those without one to everybody. */
export const isPartOfOthers = ({ claims }: Context, { teamIDs }: Fields): boolean =>
  !!teamIDs?.length && !teamIDs.includes(claims?.team) && !SEES_ALL_TEAMS.includes(claims?.role ?? '');

export const NOT_ALLOWED = 'Your role does not allow this';

/** The roles that may call an operation; nothing where no rule names it. */
export const rolesFor = (operation: string): string[] | undefined =>
  ROLES.find(([pattern]) => pattern.test(operation))?.[1];

/** Whoever has no role yet reads only. */
export const mayCall = (operation: string, role?: string) => !!rolesFor(operation)?.includes(role || 'READ_ONLY');

/**
 * These stand outside the form that the lock and the team close: others than the run's engineers use them, too. And
 * everybody may say for whom a layout is meant.
 */
const OPEN_FIELDS: Record<string, string[]> = {
  updateCarSetup: ['isLocked'],
  updateFlexLayoutConfig: ['targetRoles', 'targetUserIDs'],
  updateRunSheet: ['info', 'isLocked', 'issueIDs', 'jobIDs', 'selectedJobListTemplateID'],
};

/**
 * Gives the check that runs before a write. The screens grey out what a person may not do; here it is refused, since a
 * rule that only a screen knows protects nothing.
 */
export function rightsOf(operation: string): (args: Fields, context: Context) => void {
  const [, runSheetOf] = RUN_SHEET.find(([pattern]) => pattern.test(operation)) ?? [];
  const [, setupOf] = SETUP.find(([pattern]) => pattern.test(operation)) ?? [];
  const isOpen = ({ record }: Fields) =>
    !!record && Object.keys(record).every((name) => OPEN_FIELDS[operation]?.includes(name));
  return (args, context) => {
    const role = context.claims?.role || 'READ_ONLY';
    const isProject = /^(add|update|remove)Project$/.test(operation);
    if (!mayCall(operation, role) && !(isProject && isTimeTrackerAdmin(context))) throw new Error(NOT_ALLOWED);
    if (/FlexLayoutConfig$/.test(operation) && !isOpen(args)) checkLayout(args, context);
    if (operation === 'assignTeam' && args.type !== 'CARSETUP' && role !== 'ADMIN') throw new Error(NOT_ALLOWED);
    if (JOBS.test(operation)) checkJobs(args, context);
    if (/^(update|remove)Part$/.test(operation) && isPartOfOthers(context, find(context, 'Part', args._id)))
      throw new Error('This part belongs to another team');
    const newRun = NEW_RUN[operation]?.(args, context);
    if (newRun && !mayStartRun(context, newRun)) throw new Error('You may not start a run for this contestant');
    const runSheetID = runSheetOf?.(args, context);
    if (runSheetID && (!isOpen(args) || 'isLocked' in args.record))
      checkRunSheet(find(context, 'RunSheet', runSheetID), context, isOpen(args));
    if (operation === 'updateRunSheet') checkMove(args, context);
    // Locked setups are simulated, too.
    const simulated = operation === 'addFlattenedSimulationPayload' && find(context, 'CarSetup', args.carSetupID);
    if (simulated) checkSetup({ ...simulated, isLocked: false }, context, false);
    const setupID = setupOf?.(args, context);
    if (setupID) checkSetup(find(context, 'CarSetup', setupID), context, isOpen(args));
    // On no car yet, a part is the workshop's.
    else if (setupOf === setupOfPart && !ALL_BUT_DRIVERS.includes(role)) throw new Error(NOT_ALLOWED);
    // A lap or setup that is given to another run changes that one as well, and the one that it is taken from.
    const targetID = /CarSetup$|^updateLapByID$/.test(operation) && (args.targetRunSheetID ?? args.record?.runSheetID);
    const target = targetID && find(context, 'RunSheet', targetID);
    if (target && (!args._id || target.setupID !== args._id)) checkRunSheet(target, context);
    const isTaken = operation === 'removeCarSetup' || (operation === 'updateCarSetup' && 'runSheetID' in args.record);
    const losing = isTaken ? context.store.where('RunSheet', 'setupID', args._id) : [];
    if (losing.some(({ _id, isLocked }) => isLocked && _id !== targetID)) throw new Error(IS_LOCKED);
  };
}

/** A published layout is everybody's but for those who only read, as long as nobody takes it for himself. */
function checkLayout({ _id, record }: Fields, context: Context) {
  const layout = context.store.get('FlexLayoutConfig', _id);
  if (!layout || isOwn(context, layout.authorID)) return;
  if ((context.claims?.role || 'READ_ONLY') === 'READ_ONLY') throw new Error(NOT_ALLOWED);
  if (layout.isPublic && !(record && ('authorID' in record || 'isPublic' in record))) return;
  throw new Error('Only its author or an administrator may do this with a layout');
}

/** Nobody gives a run away by writing another team or car into it. */
function checkMove({ _id, record }: Fields, context: Context) {
  const before = find(context, 'RunSheet', _id);
  if ('teamID' in record && (record.teamID ?? undefined) !== (before.teamID ?? undefined)) {
    if (context.claims?.role !== 'ADMIN') throw new Error(NOT_ALLOWED);
  }
  if (record.contestantID && !mayEditRunSheet(context, { ...before, ...record })) throw new Error(NOT_YOUR_RUN);
}

const IS_LOCKED = 'This run sheet is locked';
const NOT_YOUR_RUN = 'You may not edit this run sheet';

function checkRunSheet(runSheet: Stored, context: Context, isLockOnly = false) {
  if (runSheet.isLocked && !isLockOnly) throw new Error(IS_LOCKED);
  if (!mayEditRunSheet(context, runSheet)) throw new Error(NOT_YOUR_RUN);
}

/** Like editing a run of the own team: who may only look after the own team's runs may start one, too. */
const mayStartRun = (context: Context, { contestantID, teamID }: Fields) =>
  mayEditRunSheet(context, { contestantID, teamID: teamID ?? context.claims?.team });

export const mayEditRunSheet = (context: Context, runSheet: Fields): boolean =>
  isSeen(context, 'RunSheet', runSheet) && mayEditRun(editorOf(context), runSheet);

function checkSetup(setup: Stored, context: Context, isLockOnly: boolean) {
  if (isLockOnly) {
    const { role, team } = context.claims ?? {};
    if (setup.isLocked && role === 'MECHANIC') throw new Error('A mechanic may not unlock a setup');
    if (setup.teamID && setup.teamID !== team && role !== 'ADMIN')
      throw new Error('This setup belongs to another team');
    return;
  }
  if (setup.isLocked) throw new Error('This setup is locked');
  if (!mayEditSetup(context, setup)) throw new Error('You may not edit this setup');
}

export function mayEditSetup(context: Context, setup: Stored): boolean {
  const contestantID = setup.contestantID ?? context.store.get('RunSheet', setup.runSheetID)?.contestantID;
  return isSeen(context, 'CarSetup', setup) && mayEdit(editorOf(context), { ...setup, contestantID });
}

/** Whoever approves the hours of others also keeps the projects that they are booked on, whatever the role. */
export const isTimeTrackerAdmin = ({ store, claims }: Context): boolean =>
  !!store.get('Person', claims?.sub ?? '')?.isTimeTrackerAdmin;

/** What one person made is that person's, and the administrators'. */
export const isOwn = ({ claims }: Context, ownerID: string | undefined): boolean =>
  claims?.role === 'ADMIN' || (!!ownerID && ownerID === claims?.sub);

const editorOf = ({ store, claims }: Context): Editor => ({
  role: claims?.role,
  team: claims?.team,
  contestantIDs: store.get('Person', claims?.sub ?? '')?.editableContestantIDs ?? [],
});

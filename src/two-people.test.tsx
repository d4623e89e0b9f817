/*
 * Tests what becomes of a record that two people change at the same time. Each case opens a real
 * screen on a server that the whole run shares, writes somebody else's change straight into the
 * store once the form is ready, then types and saves. If the two changed different fields, the
 * save goes through and the other change has to stand. If both changed the same field, the save
 * has to ask first. Records keep what earlier cases wrote, which matters for kinds that are listed
 * twice.
 */
import { cleanup, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentType } from 'react';
import { Route, Routes } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import { openServer } from '../server/server.ts';
import type { Fields } from '../server/store.ts';
import { answersOf } from '../server/testing/answers.ts';
import { addSamples } from '../server/testing/samples.ts';
import { create, update } from '../server/write.ts';
import type { LapSequenceVars } from './api/generated/types.ts';
import { CreateBopModal } from './bop/editor/CreateBopModal.tsx';
import { ChassisEditPage } from './championship/chassis/ChassisEditPage.tsx';
import { ContestantEditPage } from './championship/contestants/ContestantEditPage.tsx';
import { EventEditPage } from './championship/events/EventEditPage.tsx';
import { DepartmentEditPage } from './championship/master-data/DepartmentEditPage.tsx';
import { LocationListPage } from './championship/master-data/LocationListPage.tsx';
import { ManufacturerEditPage } from './championship/master-data/ManufacturerEditPage.tsx';
import { TeamEditPage } from './championship/master-data/TeamEditPage.tsx';
import { PersonEditPage } from './championship/persons/PersonEditPage.tsx';
import { PointsSystemsPage } from './championship/points/PointsSystemsPage.tsx';
import { RaceSeriesEditPage } from './championship/race-series/RaceSeriesEditPage.tsx';
import { SeasonEditPage } from './championship/seasons/SeasonEditPage.tsx';
import { SessionEditPage } from './championship/sessions/SessionEditPage.tsx';
import { ChampionshipStandingsTable } from './championship/standings/ChampionshipStandingsTable.tsx';
import { TagListPage } from './championship/tags/TagListPage.tsx';
import type { UserEnum } from './championship/tags/user-enum.ts';
import { EditUserEnumModal } from './championship/tags/userEnumModals.tsx';
import { OverviewTab } from './championship/tracks/layout-tabs.tsx';
import { TrackEditPage } from './championship/tracks/TrackEditPage.tsx';
import { TrackLayoutEditPage } from './championship/tracks/TrackLayoutEditPage.tsx';
import { IssuePage } from './issues/IssuePage.tsx';
import { EditJobModal } from './jobs/EditJobModal.tsx';
import { JobListTemplatesPage } from './jobs/templates/JobListTemplatesPage.tsx';
import { AssemblyEditPage } from './parts/assembly/AssemblyEditPage.tsx';
import { PartEditDialog } from './parts/dialogs/PartEditDialog.tsx';
import { PackageEditPage } from './parts/packages/PackageEditPage.tsx';
import { PartPage } from './parts/record/PartPage.tsx';
import { AssemblyTemplateEditPage } from './parts/templates/AssemblyTemplateEditPage.tsx';
import { EditLapSequenceDialog } from './planning/templates/EditLapSequenceDialog.tsx';
import { ProfilePage } from './profile/ProfilePage.tsx';
import { openScreen } from './records/openScreen.tsx';
import { RunSheetStyleEditorPage } from './runsheet/styles/RunSheetStyleEditorPage.tsx';
import { SetupSheetLayoutEditorPage } from './setup/layouts/designer/SetupSheetLayoutEditorPage.tsx';
import { SetupOverviewConfiguratorPage } from './setup/overview/SetupOverviewConfiguratorPage.tsx';
import { DriveFileEditPage } from './simulation/drive-files/DriveFileEditPage.tsx';
import { CalculationEditPage } from './system/calculations/CalculationEditPage.tsx';
import { CarDataServiceBaseTab } from './system/car-data/editor/CarDataServiceBaseTab.tsx';
import { CarDataServiceConfigEditPage } from './system/car-data/editor/CarDataServiceConfigEditPage.tsx';
import { TimingServiceConfigPage } from './system/timing/TimingServiceConfigPage.tsx';
import { ChronalisWeatherConfigPage } from './system/weather/form/ChronalisWeatherConfigPage.tsx';
import { TimeTrackerProjectEditPage } from './teamwork/projects/TimeTrackerProjectEditPage.tsx';
import type { TyreHandling } from './tyres/handling/handlings.ts';
import { TyreHandlingModal } from './tyres/handling/TyreHandlingModal.tsx';
import { TyrePage } from './tyres/record/TyrePage.tsx';
import { TyreSetEditDialog } from './tyres/record/TyreSetEditDialog.tsx';
import { RenameLayoutModal } from './workspace/RenameLayoutModal.tsx';
import type { SavedLayout } from './workspace/saved-layouts.ts';

// Vitest runs this before the imports above, so modules that call matchMedia while they load
// already find it. The stub never matches and ignores its listeners.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});

const server = openServer('src/api', ':memory:');
/**
 * Both people write with these claims. What makes a change somebody else's is that it goes past
 * the open screen, not who is signed in.
 */
const context = { ...server, claims: { sub: 'Person', role: 'ADMIN' }, address: 'http://localhost' };
// Has to come before the updates below, which change records by their id.
addSamples(context);
// The sample has a unit that its form doesn't know.
server.store.transaction(() => {
  update(context, 'SetupOverviewConfig', 'SetupOverviewConfig', { rows: [] });
  update(context, 'Package', 'Package', { isPublic: false });
  // Nothing about it can be changed while it runs.
  update(context, 'TimingServiceConfig', 'TimingServiceConfig', { active: false, timingURL: 'a.b' });
  // Belongs to the sample tyre, the same one that the row of its modal names as tyreID.
  create(context, 'TyreHandling', { _id: 'TyreHandling', id: 'TyreHandling', mongoTyreId: 'Tyre' });
});
/**
 * Built on the same context as the direct writes, so the screens and the checks see one store.
 */
const answers = answersOf(context);

/**
 * One case for the tests below. What is left out has a default: the id is the kind, the button is
 * "Save", the entries are "Mine", "Theirs" and "Mine again", and an entry is stored as it was
 * typed, under the field's second name.
 */
interface Editor {
  /** The kind of record. There is one of each, with its kind as its id. */
  kind: string;
  /**
   * Rendered without props, so a component that needs some is wrapped in a function.
   */
  Screen: ComponentType;
  /** A text field, and what it is called in the record. */
  field: [label: string, name: string];
  /** What is entered into it: here, by somebody else, and here once more. */
  entries?: [string, string, string];
  /** An entry as the record holds it. */
  storedAs?: (entry: string) => Fields;
  /** What somebody else changes meanwhile. */
  other?: Fields;
  /** The button that opens the dialog. */
  opener?: string;
  /**
   * The full name of the button that saves. A string has to match the whole name, so "Save"
   * doesn't find "Save mine".
   */
  button?: string;
  /**
   * Only for records whose id is not their kind.
   */
  id?: string;
}

const noop = () => {};
/**
 * For dialogs that are shown from the start. As setOpen does nothing, open stays true even after a
 * save, and the dialog goes only with the cleanup.
 */
const dialog = { open: true, setOpen: noop };
const tyre = { _id: 'Tyre', name: 'T' };

/**
 * The tab is a child route of its page, so it needs routes of its own here. The three parameters
 * of the address opened in edit use it up, and path "*" matches the empty rest.
 */
const LayoutEditPage = () => (
  <Routes>
    <Route element={<TrackLayoutEditPage />}>
      <Route path="*" element={<OverviewTab />} />
    </Route>
  </Routes>
);

/**
 * Nested for the same reason as the track layout above.
 */
const CarDataPage = () => (
  <Routes>
    <Route element={<CarDataServiceConfigEditPage />}>
      <Route path="*" element={<CarDataServiceBaseTab />} />
    </Route>
  </Routes>
);

/**
 * The type keeps it a pair; without it the array would be a string[] of any length.
 */
const nameField: Editor['field'] = ['Name', 'name'];

/**
 * Each goes through both rounds of the first test. The fields in `other` have to differ from the
 * one typed into, or the first save would already ask. Cases without `other` just save in the
 * first round.
 */
const editors: Editor[] = [
  { kind: 'Team', Screen: TeamEditPage, field: nameField, other: { shortName: 'X' } },
  { kind: 'Manufacturer', Screen: ManufacturerEditPage, field: nameField },
  { kind: 'Department', Screen: DepartmentEditPage, field: nameField },
  { kind: 'Location', Screen: LocationListPage, opener: 'edit item', field: nameField, other: { phone: '1' } },
  { kind: 'Chassis', Screen: ChassisEditPage, field: ['Chassis Type', 'type'], other: { reference: 'X' } },
  {
    kind: 'Contestant',
    Screen: ContestantEditPage,
    field: ['Class', 'class'],
    other: { driverIDs: ['Person', 'Person2'] },
  },
  { kind: 'Season', Screen: SeasonEditPage, field: nameField, other: { raceSeriesID: 'X' } },
  { kind: 'RaceSeries', Screen: RaceSeriesEditPage, field: nameField, other: { lapTypeConfig: { IN: { name: 'X' } } } },
  { kind: 'Event', Screen: EventEditPage, field: nameField, other: { DFuel: 0.7, participantIDs: [] } },
  { kind: 'Session', Screen: SessionEditPage, field: nameField, other: { shortName: 'X' } },
  {
    kind: 'Session',
    // The standings are kept in the session, so this table edits the same record as the session
    // page above.
    Screen: () => <ChampionshipStandingsTable sessionID="Session" />,
    button: 'Save Championship Standings',
    field: ['points of acronym', 'points'],
    entries: ['5', '6', '7'],
    // The input takes text but the record holds a number: "5" is stored as points: 5. That is also
    // why the entries are digits and not the default words.
    storedAs: (points) => ({ driverChampionshipStandings: [{ driverID: 'Person', points: Number(points) }] }),
    other: { name: 'X' },
  },
  { kind: 'Person', Screen: PersonEditPage, field: nameField, other: { visibleEventIDs: [] } },
  { kind: 'Track', Screen: TrackEditPage, field: nameField, other: { acronym: 'X' } },
  { kind: 'TrackLayout', Screen: LayoutEditPage, field: nameField, other: { pitLoss: 7 } },
  { kind: 'Tag', Screen: TagListPage, opener: 'edit item', field: ['Tag name', 'label'], other: { tagType: 'JOB' } },
  {
    kind: 'AnyUserEnum',
    id: 'UserEnumPartType',
    // `stored` is a const further down, so calling it while this list is built would throw. Inside
    // the function it runs when the screen renders, and the second round gets the record as the
    // first one left it.
    Screen: () => <EditUserEnumModal {...dialog} row={stored('AnyUserEnum', 'UserEnumPartType') as UserEnum} />,
    field: nameField,
  },
  {
    kind: 'Job',
    // Gets the id of the job and not the record, unlike the dialogs that are handed a stored row.
    Screen: () => <EditJobModal open setOpen={noop} jobID="Job" target="JOB" />,
    field: ['Description', 'description'],
    other: { assigneeIDs: ['Person', 'Other'] },
  },
  {
    kind: 'TemplateJobList',
    Screen: () => <JobListTemplatesPage />,
    opener: 'edit item',
    field: ['Title', 'title'],
    other: { jobs: [{ description: 'fuel' }, { description: 'brakes' }] },
  },
  {
    kind: 'IssueQuery',
    Screen: IssuePage,
    field: ['Title', 'description'],
    other: { eventID: 'Other', sessionID: 'Other', tagIDs: ['Other'] },
  },
  { kind: 'Tyre', Screen: TyrePage, field: ['Name *', 'name'], other: { barcodeRim: 'X' } },
  {
    kind: 'Tyre',
    // The dialog is opened for a tyre set, but the name under "FL" belongs to the tyre in tyreFL,
    // so the tyre is the record to check. The rim barcode is "Y" because the case above has left
    // "X" in the same tyre, and a second "X" would change nothing.
    Screen: () => <TyreSetEditDialog tyreSet={{ _id: 'TyreSet', tyreFL: tyre }} mileageUnit="METRES" onClose={noop} />,
    field: ['FL', 'name'],
    other: { barcodeRim: 'Y' },
  },
  {
    kind: 'TyreHandling',
    // The row wraps the stored handling, which is read at render like the other rows here.
    Screen: () => (
      <TyreHandlingModal
        {...dialog}
        row={{ _id: 'TyreHandling', tyreID: 'Tyre', handling: stored('TyreHandling') as TyreHandling }}
      />
    ),
    field: ['Description', 'description'],
    other: { comments: 'X', wearMeasurements: [0.003] },
  },
  { kind: 'SimulationDriveFile', Screen: DriveFileEditPage, field: nameField, other: { data: { laps: 2 } } },
  { kind: 'Project', Screen: TimeTrackerProjectEditPage, field: nameField, other: { description: 'X' } },
  {
    kind: 'LapSequence',
    Screen: () => <EditLapSequenceDialog {...dialog} row={stored('LapSequence') as LapSequenceVars} />,
    field: nameField,
    other: { laps: [{ NLap: 1, lapType: 'OUT' }] },
  },
  {
    kind: 'SetupOverviewConfig',
    Screen: SetupOverviewConfiguratorPage,
    field: ['Config Title', 'title'],
    other: { rows: [{ _id: 'a', title: 'X' }] },
  },
  {
    kind: 'FlexLayoutConfig',
    // This dialog saves with "Rename", so the default button name would not be found.
    Screen: () => <RenameLayoutModal {...dialog} layout={stored('FlexLayoutConfig') as SavedLayout} />,
    button: 'Rename',
    field: ['Please enter new name', 'name'],
    other: { targetRoles: ['DRIVER'] },
  },
  {
    kind: 'Bop',
    // Opened by session and without the id of a BoP, yet the save is expected to land in the
    // existing record.
    Screen: () => <CreateBopModal open onClose={noop} sessionID="Session" />,
    field: ['BoP Name', 'name'],
    other: { carBop: [{ carSpec: 'X', PEngineMax: 390 }, { carSpec: 'Y' }], sessionBop: { fuelType: 'E20' } },
  },
  { kind: 'Person', Screen: ProfilePage, field: nameField, other: { email: 'X', isTimeTracker: false } },
  { kind: 'Calculation', Screen: CalculationEditPage, field: ['Version', 'version'], other: { isActive: false } },
  {
    kind: 'CarDataServiceConfig',
    Screen: CarDataPage,
    field: ['Output File Prefix', 'prefix'],
    // The prefix lies deep inside PostProcessingConfig, and somebody else changes another branch
    // of that same object. A save that wrote the object back as it was loaded would lose the other
    // branch.
    storedAs: (prefix) => ({ PostProcessingConfig: { EventConfiguration: { EventDescription: prefix } } }),
    other: { active: false, PostProcessingConfig: { SessionManagerConfiguration: { OffloadFolder: 'X' } } },
  },
  // A form that is saved turns no switch.
  {
    kind: 'TimingServiceConfig',
    Screen: TimingServiceConfigPage,
    field: ['Race series', 'timingRaceSeries'],
    other: { description: 'X' },
  },
  {
    kind: 'ChronalisWeatherServiceConfig',
    Screen: ChronalisWeatherConfigPage,
    field: ['Timing URL', 'timingURL'],
    other: { active: false },
  },
  {
    kind: 'PointsSystem',
    Screen: PointsSystemsPage,
    opener: 'edit item',
    field: nameField,
    other: { sessionType: 'X' },
  },
  {
    kind: 'Part',
    Screen: PartPage,
    field: ['Part Reference:', 'reference'],
    other: { manufacturerID: 'Other', partStatus: { userEnumPartStatusID: 'Other' } },
  },
  {
    kind: 'Part',
    // The row carries nothing but the id.
    Screen: () => <PartEditDialog {...dialog} row={{ _id: 'Part' }} />,
    field: ['Part Number:', 'partNumber'],
    other: { notes: 'X', teamIDs: ['Team', 'Other'] },
  },
  {
    kind: 'AnyAssembly',
    id: 'ChassisAssembly',
    Screen: AssemblyEditPage,
    field: ['Assembly Name', 'name'],
    other: { reference: 'X', subAssemblyIDs: [] },
  },
  {
    kind: 'AssemblyTemplate',
    Screen: AssemblyTemplateEditPage,
    field: nameField,
    other: { requiredParts: [{ location: 'FRONT' }] },
  },
  {
    kind: 'Package',
    Screen: PackageEditPage,
    field: nameField,
    other: { items: [{ path: 'front.hRide', value: 0.06 }] },
  },
];

/**
 * Kept apart from the editors because only the second round fits them: with a record that is saved
 * whole, a change to another field asks as well. So they need no `other`.
 */
const designers: Editor[] = [
  { kind: 'RunSheetStyle', Screen: RunSheetStyleEditorPage, field: ['RunSheet Style Name:', 'name'] },
  { kind: 'SetupSheetStyle', Screen: SetupSheetLayoutEditorPage, field: ['SetupSheet Style Name:', 'name'] },
];

/**
 * Reads the store directly, past any screen. An id of undefined falls back to the kind, so callers
 * can pass an editor's optional id as it is.
 */
const stored = (kind: string, id = kind) => server.store.get(kind, id) as Fields;

// Without it the next test would find the fields and buttons of two screens.
afterEach(cleanup);

/** Has somebody else change the record while `entry` is typed here, and saves. */
async function edit(
  { kind, id = kind, Screen, field: [label], opener, button = 'Save' }: Editor,
  entry: string,
  theirs: Fields,
) {
  // The id fills all three parameters, so a screen finds it under whichever name it reads: a
  // season is opened at /Season/Season/Season.
  openScreen(Screen, '/:id/:seasonId/:raceSeriesId/*', `/${id}/${id}/${id}`, answers, 'Person');
  // List pages show the field only after their dialog is opened. The query fails if several
  // buttons have this name, so the list must hold a single record.
  if (opener) await userEvent.click(await screen.findByRole('button', { name: opener }));
  const input = await screen.findByLabelText<HTMLInputElement>(label);
  // Typing into a disabled input does nothing, so the entry would be lost if it came too early.
  await waitFor(() => expect(input.disabled).toBe(false));
  // The order matters: written before the form has loaded, the change would simply be what the
  // form starts from, and there would be no conflict.
  server.store.transaction(() => update(context, kind, id, theirs));
  // Typing adds to what is there, so the old value has to go first.
  await userEvent.clear(input);
  await userEvent.type(input, entry);
  // Resolves once the click is done, not the save, so callers have to wait for the outcome.
  await userEvent.click(screen.getByRole('button', { name: button }));
}

/** What somebody else has made of a value stays until this person says otherwise. */
async function expectQuestion(editor: Editor) {
  const { kind, id, field, entries = ['Mine', 'Theirs', 'Mine again'] } = editor;
  // For the field ["Name", "name"] the entry "Mine" becomes { name: "Mine" }.
  const { storedAs = (entry) => ({ [field[1]]: entry }) } = editor;
  // The first entry is skipped, as the first round has used it. For the standings, theirs holds 6
  // points and again holds 7.
  const [, theirs, again] = entries.map(storedAs);
  // The typed value differs from the other person's and, after a first round, from the loaded one
  // too, so both sides have really changed the field.
  await edit(editor, entries[2], theirs);
  const agree = await screen.findByRole('button', { name: 'Save mine' });
  // While the question is open nothing may have been overwritten. Only the fields named in theirs
  // are compared.
  expect(stored(kind, id)).toMatchObject(theirs);
  await userEvent.click(agree);
  // Agreeing lets the typed value win; the save takes a moment, hence the wait.
  await waitFor(() => expect(stored(kind, id)).toMatchObject(again));
}

test.each(editors)('$kind: what somebody else changes meanwhile stays, or the save asks', async (editor) => {
  // Only the first entry is used in this round, so the default needs just one.
  const { kind, id, field, other = {}, entries = ['Mine'] } = editor;
  const { storedAs = (entry) => ({ [field[1]]: entry }) } = editor;
  await edit(editor, entries[0], other);
  // No question is answered here, so a save that asked would never reach this state and the wait
  // would run out.
  await waitFor(() => expect(stored(kind, id)).toMatchObject({ ...storedAs(entries[0]), ...other }));
  // The second round opens the screen anew; with the first still there, the label would be found
  // twice.
  cleanup();
  await expectQuestion(editor);
});

// test.each passes each designer as the first argument, so expectQuestion can be the test itself.
test.each(designers)('$kind: it is saved whole, so whatever somebody else changes meanwhile asks', expectQuestion);

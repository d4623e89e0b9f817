/*
 * Fills the report of a finished event with debriefs, page notes, issues, bulletins and a race
 * plan, and adds a layout and a template to show it. Everything runs in one pass whose order
 * counts: the picture is written before the note that links to it, the bulletins exist before the
 * first one receives its PDF, and the layout is stored before the template reads its model. The
 * race's run sheets must be in the store beforehand, since issues and the race plan find their car
 * through them.
 */
import { update } from '../write.ts';
import { type Demo, hoursFrom } from './add.ts';
import { bulletin } from './bulletin.ts';
import type { DemoEvent } from './championship.ts';
import { brakes, lapPlot, lapTime, model, pressure, row, tab, tabs, topSpeed } from './layouts.ts';
import type { MasterData } from './master-data.ts';
import type { DemoPerson } from './persons.ts';
import { addBop } from './regulations.ts';
import { writeFile } from './write-file.ts';

interface Surroundings {
  /** One that is over. */
  event: DemoEvent;
  /**
   * Ids by user name, in the shape that addPersons answers.
   */
  persons: Record<DemoPerson, string>;
  master: MasterData;
  /** The folder of uploaded files. */
  files?: string;
}

/**
 * Markdown, stored together with the matching mode; the blank line separates the opening sentence
 * from the list.
 */
const eventDebrief = `Third and fifth, both cars home without a scratch, and the lead in the teams' standings.

- **Pace:** two tenths behind the winner over a stint, level with him on used tyres
- **Pit stops:** 31.2 s and 31.5 s, the quickest of the field
- **To improve:** the first five laps on cold tyres cost us six seconds`;

/**
 * Keyed by the shortName of the stored session, not by its position in the event.
 */
const sessionDebriefs: Record<string, string> = {
  FP: `Long run on the medium tyre, then two installation laps for the new steering rack.

1. Baseline: stable, a touch lazy in the slow corners
2. Front bar one step softer: kept
3. Ride height -2 mm: touches the ground over the crest at turn 9, taken back`,
  Q: 'Fourth and eighth. The second set came too late: the track lost half a second when the sun was gone.',
  R: `## Start

Both cars gained a place into turn 1.

## Strategy

Undercut on lap 21 worked as planned. Car 8 waited for the safety car that never came.`,
};

/**
 * A note in table mode carries its table as JSON text. cellBackgrounds has the same shape as rows,
 * header included: the one colour, in row 3 and column 1 counted from 0, belongs to the soft tyre
 * of the final stint. Add or remove rows and columns in both, and keep one column weight for each
 * column.
 */
const table = JSON.stringify({
  hasHeaderRow: true,
  columnWeights: [3, 2, 2, 4],
  rows: [
    ['Stint', 'Car 7', 'Car 8', 'Remark'],
    ['Start', 'Medium, used', 'Medium, new', 'Graining on the front left until lap 6'],
    ['Middle', 'Medium, new', 'Medium, used', 'Best stint of the race'],
    ['Final', '**Soft**', 'Medium, new', 'Softs lasted 19 laps, one more than thought'],
  ],
  cellBackgrounds: [
    [null, null, null, null],
    [null, null, null, null],
    [null, null, null, null],
    [null, '#fde68a', null, null],
  ],
});

/**
 * An SVG kept as text. writeFile turns it into an uploaded file, and the note on the parts page
 * shows it by its address.
 */
const splitter = `<svg xmlns="http://www.w3.org/2000/svg" width="720" height="300" viewBox="0 0 720 300">
<rect width="720" height="300" fill="#eceef2"/>
<path d="M60 190 Q360 60 660 190 L660 214 Q360 92 60 214 Z" fill="#262c35"/>
<path d="M60 190 Q120 164 180 146 L180 170 Q120 188 60 214 Z" fill="#c8201f"/>
<path d="M120 240 L120 205" stroke="#c8201f" stroke-width="4"/>
<g fill="#c8201f" font-family="sans-serif" font-size="20"><text x="64" y="268">4 mm worn</text></g>
<g fill="#262c35" font-family="sans-serif" font-size="20"><text x="300" y="268">Front splitter, car 7, from above</text></g></svg>`;

/**
 * The letters are drawn as strokes, not as text, so the logo looks the same whatever fonts a
 * reader has. addTemplate embeds it as a data URL.
 */
const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="430" height="120" viewBox="0 0 430 120">
<path d="M0 120 L40 0 H76 L36 120 Z" fill="#0ea5e9"/><path d="M52 120 L92 0 H128 L88 120 Z" fill="#000c2b"/>
<g fill="none" stroke="#000c2b" stroke-width="11" stroke-linejoin="round"><path d="M150 30V90M186 30V90M150 60H186M204 90L222 30L240 90M210 72H234M258 30V90H286M304 35V85H316Q334 85 334 60T316 35ZM382 35H352V85H382M352 60H376M398 90V34L418 86V30"/></g></svg>`;

/**
 * The last entry is a start number, as a string. Where it is left out, the issue belongs to car 7.
 */
type Found = [description: string, area: string, person: DemoPerson, priority: string, status: string, car?: string];
/**
 * The position in this list sets number and time: the first issue is number 12 at the start of the
 * race, the sixth is number 17, two and a half hours later. Each status must be a key of the
 * master data's enum.
 */
const found: Found[] = [
  ['Front splitter worn at the left edge', 'Body', 'sven', 'PRIO2_HIGH', 'Open'],
  ['Steering rack stiff when cold', 'Cockpit', 'tom', 'PRIO3_MEDIUM', 'In progress'],
  ['Fuel pressure drops below 12 kg', 'Engine', 'tom', 'PRIO1_MAXIMUM', 'Open'],
  ['Radio of car 8 cuts out in the tunnel', 'Electronics', 'marta', 'PRIO3_MEDIUM', 'Closed', '8'],
  ['Wheel nut front right torque low after the second stop', 'Pit equipment', 'pavel', 'PRIO2_HIGH', 'Closed'],
  ['Sticker of the series on the wrong side of the wing', 'Body', 'sven', 'PRIO4_LOW', 'Closed'],
];

/** Everything that the report of a finished event shows, a template for it, and a layout for its plots. */
export function addReports(demo: Demo, { event, persons, master, files }: Surroundings) {
  const { add, context, now } = demo;
  const { store } = context;
  // The names are stored beside the ids, so they have to be kept equal to those in demoPersons by
  // hand.
  const authors: [DemoPerson, string][] = [
    ['marta', 'Marta Kessler'],
    ['tom', 'Tom Ashdown'],
  ];
  update(context, 'Event', event.id, {
    debriefNotes: eventDebrief,
    debriefNotesMode: 'markdown',
    participantIDs: [persons.marta, persons.tom, persons.aiko, persons.sven],
    reportAuthors: authors.map(([person, name]) => ({ personID: persons[person], name })),
  });
  for (const { id } of event.sessions) {
    // A short name other than FP, Q or R finds no text: debriefNotes is then undefined, while the
    // mode is set all the same.
    const debriefNotes = sessionDebriefs[store.get('Session', id)?.shortName];
    update(context, 'Session', id, { debriefNotes, debriefNotesMode: 'markdown' });
  }

  // Has to come before the notes, because its address is written into the text of one of them.
  const picture = writeFile(demo, files, 'Front splitter.svg', 'image/svg+xml', splitter);
  // The index is given by hand and starts again at 1 on each page. Only the tyre table departs
  // from Markdown.
  const note = (index: number, title: string, text: string, mode = 'markdown') => ({ index, title, text, mode });
  // The record takes the event's own id, so the notes of an event can be fetched without a search,
  // and there is room for one such record per event.
  add('ReportNote', {
    _id: event.id,
    eventID: event.id,
    pageOverview: {
      notes: [
        note(
          1,
          'Result',
          'Car 7 **third**, car 8 **fifth**. Łukasz Żak and Søren Ærø of our guests saw both stops from the pit wall.',
        ),
        note(2, 'Tyres', table, 'table'),
      ],
    },
    pageSession: {
      notes: [
        note(1, 'Conditions', 'Dry all weekend. The wind turned on Sunday, which cost us 4 km/h on the main straight.'),
      ],
    },
    pageParts: {
      notes: [
        note(
          1,
          'Front splitter',
          `Worn at the left edge after 60 laps. Two spares are ordered.\n\n![Splitter](${picture.address})`,
        ),
      ],
    },
    pageRunPlan: { notes: [note(1, 'Fuel', 'Stops were planned with 1.5 kg in reserve, of which 0.9 kg were left.')] },
    pageAppendix: {
      notes: [note(1, 'Thanks', 'To everybody who packed the trucks in the rain.\n\n> See you at Karlsholm.')],
    },
  });

  // The race is the third session by position.
  const [, , race] = event.sessions;
  // Finds a run sheet of the race by the start number of its contestant. The numbers are compared
  // as strings, so '7' matches and 7 would not. Without a match the answer is undefined, which is
  // why the callers read it with ?.
  const runOf = (car: string) =>
    store
      .where('RunSheet', 'sessionID', race.id)
      .find(({ contestantID }) => store.get('Contestant', contestantID)?.startNumber === car);
  const seasonID = store.get('Event', event.id)?.seasonID;
  found.forEach(([description, area, person, priority, status, car = '7'], index) => {
    const at = hoursFrom(race.start, index / 2).toISOString();
    // Whoever is named with the issue is both its creator and its assignee. Only the area
    // Electronics goes to the department of that name; the others, Engine and Cockpit among them,
    // go to the Workshop.
    add('IssueQuery', {
      description,
      area,
      priority,
      seasonID,
      eventID: event.id,
      sessionID: race.id,
      runSheetID: runOf(car)?._id,
      raceSeriesID: store.get('Season', seasonID)?.raceSeriesID,
      number: String(12 + index),
      userEnumIssueStatusID: master.userEnums.USER_ENUM_ISSUE_STATUS[status],
      tagIDs: [master.tags.Reliability],
      departmentID: master.departments[area === 'Electronics' ? 'Electronics' : 'Workshop'],
      assigneeIDs: [persons[person]],
      createdByID: persons[person],
      createdAt: at,
    });
  });

  // Adds a bulletin for each session of the event, which the lookup that follows depends on.
  addBop(demo, event);
  const [first] = store.where('Bop', 'sessionID', event.sessions[0].id);
  const lines = ['Valid from the first practice on.', 'Minimum weights and ride heights as in the table of limits.'];
  // The document is made once and attached to the first session's bulletin alone; the later
  // bulletins get no file.
  const paper = writeFile(
    demo,
    files,
    'Bulletin 1.pdf',
    'application/pdf',
    bulletin('Balance of Performance, Bulletin 1', lines),
  );
  update(context, 'Bop', first._id, { bopFile: paper.id });

  // The contestant comes from car 7's run sheet in the race, and is undefined if there is none.
  addRacePlan(demo, event, race.id, runOf('7')?.contestantID);
  // The inner call runs first: it stores the layout and answers the id that the template needs.
  addTemplate(demo, addReportLayout(demo, event), now);
}

function addRacePlan({ add }: Demo, { trackLayoutID }: DemoEvent, sessionID: string, contestantID: string) {
  // Twenty laps: out, 18 push laps and in. All three runs share this list.
  const stint = ['OUT', ...Array(18).fill('PUSH'), 'IN'].map((lapType, index) => ({ NLap: index + 1, lapType }));
  const runs = ['Save tyres for the first five laps', 'Double stint on the left tyres', 'Push to the flag'];
  // Three runs make two stops. The first starts with 62 kg and the others take 56. Spreading false
  // adds nothing, so only the second run has a setupChanges key.
  add('RunPlan', {
    title: 'Two stops',
    sessionID,
    contestantID,
    trackLayoutID,
    mFuelFullTank: 96,
    runs: runs.map((description, index) => ({
      description,
      NRun: index + 1,
      lapSequence: stint,
      mFuelRefuel: index ? 56 : 62,
      ...(index === 1 && { setupChanges: 'Front flap one step up' }),
    })),
  });
}

function addReportLayout({ add }: Demo, { tPush }: DemoEvent): string {
  // The push time is given once, and the function that comes back makes a plot for each channel.
  const ofLaps = lapPlot(tPush);
  const plot = (name: string, channel: typeof lapTime) => tab(name, 'newPlot', ofLaps(channel));
  // These names must match the keys that addBop writes for each car, or the table has nothing to
  // show for them.
  const selectedBopFields = ['make', 'mCarWeightEmptyMin', 'PEngineMax', 'hRideFmin'];
  return add('FlexLayoutConfig', {
    name: 'Race pace',
    version: '1',
    intendedFor: 'REPORT',
    isPublic: true,
    model: model(
      row(
        100,
        tabs(50, plot('Lap times', lapTime), plot('Top speed', topSpeed)),
        tabs(50, plot('Front brakes', brakes), plot('Tyre pressure', pressure)),
        tabs(30, tab('BoP', 'bopTrackerTable', { selectedBopFields })),
      ),
    ),
  });
}

function addTemplate({ add, context }: Demo, layoutID: string, now: Date) {
  // One object shared by all pages that need no more than being switched on.
  const active = { active: true };
  // Six pages get the bare switch, while overview and parts add settings of their own. The KPI
  // page is switched off but still carries the layout, with the model read back from the store, so
  // the layout must have been added before. The year in the title is that of the demo's clock, in
  // UTC.
  add('ReportTemplate', {
    name: 'For the sponsors',
    reportTitle: `Race report ${now.getUTCFullYear()}`,
    logo: `data:image/svg+xml;base64,${Buffer.from(logo).toString('base64')}`,
    downloadFilenameFormat: '{season}-{event}-{title}',
    ...Object.fromEntries(
      ['runPlan', 'issues', 'bop', 'weather', 'appendix', 'sessions'].map((page) => [page, active]),
    ),
    overview: { ...active, noteTitle: 'Highlights', showFuelConsumption: true },
    parts: { ...active, noteTitle: 'To order' },
    runInfo: active,
    kpi: { active: false, layout: { _id: layoutID, model: context.store.get('FlexLayoutConfig', layoutID)?.model } },
  });
}

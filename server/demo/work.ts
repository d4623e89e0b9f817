import type { Demo } from './add.ts';
import { hoursFrom } from './add.ts';
import type { MasterData } from './master-data.ts';
import type { DemoPerson } from './persons.ts';

type Persons = Record<DemoPerson, string>;

const jobs = [
  { description: 'Set cold pressures to 1.55 bar', priority: 'PRIO2_HIGH', to: 'aiko', isDone: true },
  { description: 'Check the front splitter for wear', priority: 'PRIO1_MAXIMUM', to: 'sven', isDone: true },
  { description: 'Torque the wheel nuts', priority: 'PRIO1_MAXIMUM', to: 'sven', isDone: false },
  { description: 'Download the logger', priority: 'PRIO3_MEDIUM', to: 'tom', isDone: false },
] as const;

const issues = [
  {
    description: 'Brake pedal travel grows during long runs',
    descriptionDetails: 'From lap 15 on the driver has to pump. Fluid was changed before the event.',
    status: 'In progress',
    tag: 'Safety',
    priority: 'PRIO1_MAXIMUM',
    area: 'Brakes',
    department: 'Workshop',
    comments: ['Bled after the run, a little air at the rear left.', 'New master cylinder is on the truck.'],
  },
  {
    description: 'Front splitter touches the ground',
    status: 'Open',
    tag: 'Performance',
    priority: 'PRIO3_MEDIUM',
    area: 'Aerodynamics',
    department: 'Aerodynamics',
    comments: ['Only at 54 mm ride height and full fuel.'],
  },
  {
    description: 'Steering wheel display freezes',
    status: 'Waiting for parts',
    tag: 'Reliability',
    priority: 'PRIO2_HIGH',
    area: 'Electronics',
    department: 'Electronics',
    comments: [],
  },
  {
    description: 'Left door does not latch',
    status: 'Closed',
    tag: 'Safety',
    priority: 'PRIO4_LOW',
    area: 'Body',
    department: 'Workshop',
    comments: ['Latch replaced.'],
  },
];

const jobLists = [
  {
    title: 'Before the session',
    jobs: ['Warm up the engine', 'Check the radio', 'Clean the windscreen', 'Fill the tank'],
  },
  { title: 'After the session', jobs: ['Measure the tyres', 'Check brake discs and pads', 'Drain the fuel'] },
];

/** The jobs of a run: most of those of old runs are done. */
export function addJobs({ add, now }: Demo, runSheetID: string, persons: Persons, isOld: boolean) {
  const closed = { closedAt: now.toISOString(), closedByID: persons.sven, oneWordStatus: 'closed' };
  jobs.forEach(({ to, isDone, ...job }, index) => {
    const state = isOld || isDone ? closed : { oneWordStatus: 'open' };
    add('Job', { ...job, ...state, runSheetID, assigneeIDs: [persons[to]], index, number: index + 1 });
  });
}

interface Place {
  raceSeriesID: string;
  seasonID: string;
  eventID: string;
  runSheetID: string;
  contestantID: string;
}

export function addIssues({ add, now }: Demo, place: Place, persons: Persons, master: MasterData) {
  const { contestantID, ...where } = place;
  issues.forEach(({ status, tag, department, comments, ...issue }, index) => {
    const isClosed = status === 'Closed';
    add('IssueQuery', {
      ...issue,
      ...where,
      contestantIDs: [contestantID],
      number: String(index + 1),
      index,
      userEnumIssueStatusID: master.userEnums.USER_ENUM_ISSUE_STATUS[status],
      tagIDs: [master.tags[tag]],
      departmentID: master.departments[department],
      assigneeIDs: [persons.sven, persons.tom],
      targetDate: hoursFrom(now, 24 * (index + 1)).toISOString(),
      ...(isClosed && { closedAt: now.toISOString(), closedByID: persons.sven }),
      comments: comments.map((text) => ({ text, authorID: persons.sven, createdAt: now.toISOString() })),
    });
  });
}

export function addJobLists({ add }: Demo) {
  jobLists.forEach(({ title, jobs }, index) => {
    const listed = jobs.map((description, place) => ({ description, index: place, priority: 'PRIO3_MEDIUM' }));
    add('TemplateJobList', { title, index, jobs: listed });
  });
}

/** The hours of the last days. An entry belongs to the day whose eight o'clock (UTC) it starts at. */
export function addTimeSheets({ add, now }: Demo, persons: Persons, { projects }: MasterData) {
  const morning = new Date(now);
  morning.setUTCHours(8, 0, 0, 0);
  for (const [place, personID] of [persons.tom, persons.sven, persons.aiko].entries()) {
    for (let day = 1; day <= 5; day++) {
      const tStart = hoursFrom(morning, -24 * day);
      add('TimeSheetEntry', {
        personID,
        projectID: projects[place === 1 ? 'Workshop' : 'GT season'],
        tStart: tStart.toISOString(),
        tEnd: hoursFrom(tStart, 8 + place * 0.5).toISOString(),
        ...(day > 3 && { approvedAt: now.toISOString(), approvedByID: persons.marta }),
      });
    }
  }
}

/*
 * Adds the records of daily work to the demo: templates of job lists, time sheets and chat
 * threads. Each of the three functions walks a constant table in this module and hands finished
 * records to the demo's add. The tables name persons by short keys, and the functions turn these
 * into ids through the persons they are given, so the persons must have been added before. The
 * time sheets need the ids of the projects too, and depend on the demo's present time.
 */
import type { Demo } from './add.ts';
import { hoursFrom } from './add.ts';
import type { MasterData } from './master-data.ts';
import type { DemoPerson } from './persons.ts';

type Persons = Record<DemoPerson, string>;

const jobLists: { title: string; jobs: { description: string; to?: DemoPerson[]; subTasks?: string[] }[] }[] = [
  {
    title: 'Before the session',
    jobs: [
      { description: 'Warm up the engine', to: ['pavel'] },
      { description: 'Check the radio', to: ['tom'] },
      { description: 'Clean the windscreen' },
      { description: 'Fill the tank', to: ['sven', 'pavel'], subTasks: ['Weigh the bowser', 'Close and seal the cap'] },
    ],
  },
  {
    title: 'After the session',
    jobs: [
      { description: 'Measure the tyres', to: ['aiko'], subTasks: ['Pressures', 'Temperatures', 'Tread'] },
      { description: 'Check brake discs and pads', to: ['sven'] },
      { description: 'Drain the fuel', to: ['pavel'] },
      { description: 'Talk through the run', to: ['tom', 'luca'] },
    ],
  },
];

export function addJobLists({ add }: Demo, persons: Persons) {
  jobLists.forEach(({ title, jobs }, index) => {
    // The place in the table becomes the index, for jobs and subtasks alike, so moving a line in
    // the table changes the stored order. "Fill the tank" gets index 3, and its two subtasks get 0
    // and 1.
    const listed = jobs.map(({ description, to = [], subTasks = [] }, place) => {
      // Subtasks take over the priority and the assignees of their job: both subtasks of "Fill the
      // tank" belong to sven and pavel. A job without "to" gets an empty list.
      const shared = { priority: 'PRIO3_MEDIUM', assigneeIDs: to.map((person) => persons[person]) };
      const tasks = subTasks.map((description, index) => ({ ...shared, description, index }));
      return { ...shared, description, index: place, subTasks: tasks };
    });
    add('TemplateJobList', { title, index, jobs: listed });
  });
}

/**
 * Taken from the keys of the master data, so a project in the table below that doesn't exist there
 * is a type error.
 */
type Project = keyof MasterData['projects'];

/** Hours from Monday to Friday; null is a day of absence. */
const weeks: Partial<Record<DemoPerson, { project: Project; hours: (number | null)[] }[]>> = {
  tom: [
    { project: 'GT season', hours: [6, 5.5, 8, 8.5, 10] },
    { project: 'Simulator correlation', hours: [2, 2.5] },
    { project: 'Training', hours: [0, 0.5] },
  ],
  aiko: [
    { project: 'GT season', hours: [7.5, 8, null, 8, 9.25] },
    { project: 'Damper development', hours: [0.5, 0, null, 1] },
  ],
  sven: [
    { project: 'Workshop', hours: [8.5, 8.5, 4, 0, 6] },
    { project: 'Race truck rebuild', hours: [0, 0, 4.5, 8.5] },
    { project: 'GT season', hours: [0, 0, 0, 0, 3.75] },
  ],
  // Somebody has typed 24 for 2.4.
  nadia: [
    { project: 'Formula season', hours: [24, 8, 8, 8, 8] },
    { project: 'Training', hours: [2] },
  ],
  pavel: [{ project: 'Workshop', hours: [8, 8, 8, 8, null] }],
};

/** The last week is approved, this one goes until today. An entry belongs to the day whose eight o'clock (UTC) it starts at. */
export function addTimeSheets({ add, now }: Demo, persons: Persons, { projects }: MasterData) {
  const monday = new Date(now);
  monday.setUTCHours(8, 0, 0, 0);
  // getUTCDay counts from Sunday as 0, so adding 6 modulo 7 gives the days since Monday: 0 on a
  // Monday, 2 on a Wednesday, 6 on a Sunday. Without the shift, a Sunday would lead to the Monday
  // after it.
  monday.setUTCDate(monday.getUTCDate() - ((monday.getUTCDay() + 6) % 7));
  const approval = { approvedAt: now.toISOString(), approvedByID: persons.marta };
  for (const [person, rows] of Object.entries(weeks))
    for (const [row, { project, hours }] of rows.entries())
      for (const [day, worked] of [...hours, ...hours].entries()) {
        // Each row is run through twice, first for last week and then for this one. The row's own
        // length divides them, as many rows stop before Friday.
        const isLastWeek = day < hours.length;
        // With five days, 0 to 4 become -7 to -3 from this Monday, and 5 to 9 become 0 to 4. With
        // two days, 2 and 3 become this Monday and Tuesday.
        const tStart = hoursFrom(monday, 24 * (isLastWeek ? day - 7 : day - hours.length));
        // An absence is the day's, not the project's.
        if (worked === 0 || tStart > now || (worked === null && row)) continue;
        // An absence has no project and ends when it starts, since null counts as 0 hours. Several
        // projects on one day all start at eight, so their times overlap and only their lengths
        // matter.
        add('TimeSheetEntry', {
          personID: persons[person as DemoPerson],
          ...(worked === null ? { absent: true } : { projectID: projects[project] }),
          tStart: tStart.toISOString(),
          tEnd: hoursFrom(tStart, worked ?? 0).toISOString(),
          ...(isLastWeek && approval),
        });
      }
}

const conversations: { title: string; said: string[] }[] = [
  { title: 'What are you able to do?', said: ['What are you able to do?', 'I find **events, sessions and laps**.'] },
  {
    title: 'Last sessions of car 27',
    said: [
      'Show me the last sessions of car 27',
      'These were the last two:\n\n| Session | Laps | Best lap |\n| --- | ---: | ---: |\n| FP1 | 31 | 1:41.203 |\n| Q | 12 | 1:39.870 |',
      'Which of them had the lower track temperature?',
      'Qualifying:\n\n- FP1: 38 °C\n- Q: **29 °C**',
    ],
  },
];

export function addConversations({ add }: Demo, persons: Persons) {
  for (const [place, { title, said }] of conversations.entries()) {
    // The texts take turns and the user has the first word, so a conversation in the table must
    // begin with a question. The third text of the second conversation gets the id demo-1-2 and
    // the role user.
    const messages = said.map((text, index) => ({
      id: `demo-${place}-${index}`,
      role: index % 2 ? 'assistant' : 'user',
      parts: [{ type: 'text', text }],
    }));
    add('ChatThread', { title, messages, personID: persons.tom });
  }
}

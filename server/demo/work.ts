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
    const listed = jobs.map(({ description, to = [], subTasks = [] }, place) => {
      const shared = { priority: 'PRIO3_MEDIUM', assigneeIDs: to.map((person) => persons[person]) };
      const tasks = subTasks.map((description, index) => ({ ...shared, description, index }));
      return { ...shared, description, index: place, subTasks: tasks };
    });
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

/*
 * Adds the jobs of one run: four that come with every run and two picked by the number of the run.
 * Sub-tasks become jobs of their own that point to their parent, while comments go into the record
 * of the job. The times are counted back from one moment, which is the start of an old run and
 * `now` for the others. The run sheet of an old run must therefore be in the store first.
 */
import type { Demo } from './add.ts';
import type { DemoPerson } from './persons.ts';

type Persons = Record<DemoPerson, string>;
type State = 'open' | 'acknowledged' | 'closed' | 'cancelled';

interface DemoJob {
  description: string;
  priority: string;
  /**
   * The first one named is also the one who acknowledges, closes or cancels the job; with nobody
   * named, a fixed person does.
   */
  to: DemoPerson[];
  /** While the run is one of the last two. Of older ones everything is done. */
  state?: State;
  /**
   * These have no priority of their own and get a fixed one when they are added.
   */
  subTasks?: { description: string; to: DemoPerson[]; state?: State }[];
  comments?: [by: DemoPerson, text: string][];
}

const everyRun: DemoJob[] = [
  {
    description: 'Set cold pressures to 1.55 bar',
    priority: 'PRIO2_HIGH',
    to: ['aiko'],
    state: 'closed',
    comments: [['aiko', 'Rear left lost 0.02 bar overnight, watch it.']],
  },
  {
    description: 'Torque the wheel nuts',
    priority: 'PRIO1_MAXIMUM',
    to: ['sven'],
    state: 'acknowledged',
    subTasks: [
      { description: 'Front left, 680 Nm', to: ['sven'], state: 'closed' },
      { description: 'Front right, 680 Nm', to: ['sven'], state: 'closed' },
      { description: 'Rear left, 720 Nm', to: ['sven'], state: 'acknowledged' },
      { description: 'Rear right, 720 Nm', to: ['pavel'] },
    ],
  },
  { description: 'Download the logger', priority: 'PRIO3_MEDIUM', to: ['tom'] },
  { description: 'Clean the windscreen', priority: 'PRIO5_NONE', to: [] },
];

/** One or two more for each run, in turn. */
const sometimes: DemoJob[] = [
  {
    description: 'Check the front splitter for wear',
    priority: 'PRIO1_MAXIMUM',
    to: ['sven'],
    state: 'closed',
    comments: [
      ['sven', 'Left edge is down to 3 mm.'],
      ['marta', 'Good for two more runs. New one is on the truck.'],
    ],
  },
  {
    description: 'Bleed the brakes',
    priority: 'PRIO2_HIGH',
    to: ['sven', 'pavel'],
    subTasks: [
      { description: 'Front circuit', to: ['sven'] },
      { description: 'Rear circuit', to: ['pavel'] },
      { description: 'Pedal travel with the driver', to: ['tom'] },
    ],
    comments: [['tom', 'Luca felt a long pedal from lap 15 on.']],
  },
  {
    description: 'Measure ride heights and camber after the run',
    priority: 'PRIO3_MEDIUM',
    to: ['sven', 'tom', 'marta'],
    state: 'acknowledged',
  },
  {
    description: 'Change the front anti-roll bar to P2',
    priority: 'PRIO2_HIGH',
    to: ['sven'],
    state: 'cancelled',
    comments: [['marta', 'We stay with P3 for this track.']],
  },
  { description: 'Swap the drinks bottle', priority: 'PRIO4_LOW', to: ['pavel'] },
  {
    description: 'Borescope the left bank after the temperature warning on the way to the grid',
    priority: 'PRIO2_HIGH',
    to: ['pavel', 'sven', 'tom', 'marta'],
  },
  { description: 'Tape the air duct at the left headlight', priority: 'PRIO4_LOW', to: ['sven'], state: 'closed' },
];

/**
 * The beginning of the field names that a state is written to: `closed` gives `closedAt` and
 * `closedByID`. An open job gets no such fields.
 */
const MARKS: Record<State, string | undefined> = {
  open: undefined,
  acknowledged: 'acknowledged',
  closed: 'closed',
  cancelled: 'cancelled',
};

/** The jobs of a car's run: the usual ones and what the run before it has brought up. */
export function addJobs(
  { add, now, context }: Demo,
  runSheetID: string,
  persons: Persons,
  run: number,
  isOld: boolean,
) {
  // The jobs of an old run were done before it.
  const end = isOld ? Date.parse(context.store.get('RunSheet', runSheetID)?.startTimeLTS) : now.getTime();
  // An old run needs a start time: without one `end` is NaN and `toISOString` throws.
  const minutesAgo = (minutes: number) => new Date(end - minutes * 60_000).toISOString();
  const marked = (state: State = 'open', by: string, minutes: number) => {
    // In an old run whatever is not cancelled counts as closed, so open and acknowledged jobs get
    // `closedAt` too.
    const mark = MARKS[isOld && state !== 'cancelled' ? 'closed' : state];
    return mark ? { [`${mark}At`]: minutesAgo(minutes), [`${mark}ByID`]: by } : {};
  };
  const addJob = (job: Omit<DemoJob, 'subTasks'> | NonNullable<DemoJob['subTasks']>[number], more: object) => {
    const { to, state, description } = job;
    const by = persons[to[0] ?? 'sven'];
    const assigneeIDs = to.map((person) => persons[person]);
    // Counted back from `end`, a job is created at 95 minutes, commented at 60 and 50, and marked
    // at 20, so the order holds. `more` comes last and wins over the fields before it.
    return add('Job', { description, assigneeIDs, createdAt: minutesAgo(95), ...marked(state, by, 20), ...more });
  };

  // With seven jobs, a step of 3 cannot hit the same one twice in a run: run 0 takes 0 and 3, run
  // 5 takes 5 and 1.
  const extra = [sometimes[run % sometimes.length], sometimes[(run + 3) % sometimes.length]];
  [...everyRun, ...extra].forEach(({ subTasks = [], comments = [], ...job }, index) => {
    const said = comments.map(([by, text], place) => ({
      text,
      authorID: persons[by],
      createdAt: minutesAgo(60 - 10 * place),
    }));
    const place = { priority: job.priority, runSheetID, index: index + 1, number: index + 1 };
    const parentID = addJob(job, { ...place, ...(said.length && { comments: said }) });
    subTasks.forEach((task, taskIndex) => {
      // A sub-task carries the id of its parent and not that of the run, and its numbers begin at
      // 1 again.
      const place = { priority: 'PRIO3_MEDIUM', parentID, index: taskIndex + 1, number: taskIndex + 1 };
      addJob(task, place);
    });
  });
}

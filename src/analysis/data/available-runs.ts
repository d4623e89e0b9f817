import type { AvailableRun } from './overview-data.ts';
import type { OverviewPage } from './page.ts';

type Asked = {
  /** The events whose runs the answer holds */
  eventIDs: readonly string[];
  /** The runs that were known when it was asked for */
  before: readonly AvailableRun[];
};

export const eventOf = (run: AvailableRun) => run.session?.event?._id ?? '';

/** Takes the runs of some events. Those that were added or changed since they were asked for are newer. */
export function putAvailableRuns({ gone, update }: OverviewPage, runs: readonly AvailableRun[], asked: Asked) {
  const old = new Set(asked.before);
  const answered = new Set(asked.eventIDs);
  update(({ availableRunsForTree, selectedEvents }) => {
    const selected = new Set(selectedEvents.map(({ value }) => value));
    const pushed = availableRunsForTree.filter((run) => !old.has(run));
    const others = availableRunsForTree.filter((run) => !answered.has(eventOf(run)));
    const all = new Map([...others, ...runs, ...pushed].map((run) => [run._id, run]));
    return {
      availableRunsForTree: [...all.values()].filter((run) => selected.has(eventOf(run)) && !gone.has(run._id)),
    };
  });
}

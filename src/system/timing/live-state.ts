import type { ConfigStatus } from '../../frame/timing/timingServiceStatus.ts';

/** The stream writes the name of its session among other values: "SessionName=Free Practice 1,SessionType=Practice". */
const declaredName = (declared: string | undefined) =>
  declared ? (/SessionName=([^,]*)/.exec(declared)?.[1] ?? '') : '--';

const statusOf = (
  active: boolean | null,
  entry: ConfigStatus | undefined,
): { status: string; statusColour?: string } => {
  if (!active || !entry) return { status: '' };
  return entry.failed
    ? { status: 'Error', statusColour: 'text-error' }
    : { status: 'Running', statusColour: 'text-success' };
};

/** What the list says of a configuration while the timing service runs it. Colours are classes. */
export function liveState(active: boolean | null, entry: ConfigStatus | undefined) {
  const session = entry?.failed === false ? entry : undefined;
  const declared = session?.declaredSession || undefined;
  return {
    ...statusOf(active, entry),
    /** Why it has failed. */
    message: (entry?.failed && entry.message) || undefined,
    declared,
    declaredName: declaredName(declared),
    matchedName: session?.sessionMatch?.name ?? '',
    sessionColour: declared && (session?.sessionMatchID ? 'text-success' : 'text-warning'),
    matchInfo: session?.sessionMatchInfo ?? '',
    lastMessage: session?.lastMessage,
  };
}

/** The matching report has no line breaks, but these two characters between its lines. */
export const reportLines = (report: string) =>
  report
    ? report.split('/n')
    : [
        'No matching information.',
        'Is any session declared already?',
        'Is the session supposed to be running?',
        'Is the config active?',
      ];

interface LabelledRun {
  NRun?: number | null;
  NRunTiming?: number | null;
  contestant?: { startNumber?: string | null } | null;
  session?: { name?: string | null; shortName?: string | null } | null;
}

/** Such as "FP1 - #7 - Run 3 (4)" */
export function composeRunLabel(run: LabelledRun | null | undefined): string {
  if (!run) return '';
  const session = run.session?.shortName || run.session?.name || '';
  return `${session} - #${run.contestant?.startNumber ?? ''} - Run ${run.NRunTiming ?? ''} (${run.NRun ?? ''})`;
}

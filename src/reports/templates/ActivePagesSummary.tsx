/*
 * Shows the active pages of a configuration as labels, in the order of its keys.
 */
import type { PageConfigs, ReportPage } from '../config/report-config.ts';

/** Which pages a configuration shows. */
export function ActivePagesSummary({ pageConfigs }: { pageConfigs: PageConfigs }) {
  // Object.keys is typed as plain strings, hence the cast. A page's label is its key with a
  // capital first letter: runPlan reads RunPlan.
  const active = (Object.keys(pageConfigs) as ReportPage[]).filter((page) => pageConfigs[page].active);
  return (
    <section aria-label="Active Pages" className="rounded-sm border border-line-soft bg-surface p-2">
      <h3 className="mb-1 text-xs text-muted">Active Pages</h3>
      <ul className="flex min-h-5 flex-wrap gap-1">
        {active.map((page) => (
          <li key={page} className="rounded-sm bg-strip px-1.5 text-xs leading-5 text-strong">
            {page[0].toUpperCase() + page.slice(1)}
          </li>
        ))}
      </ul>
    </section>
  );
}

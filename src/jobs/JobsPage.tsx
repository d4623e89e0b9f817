/*
 * Shows the job pages below a bar with two tabs, except for the template pages, which get the bare
 * outlet.
 */
import { Outlet, useLocation } from 'react-router';
import { jobsPaths } from '../frame/base/paths.ts';
import { TabNavigator } from '../ui/TabNavigator.tsx';

const tabs = [
  { name: 'My Jobs', link: jobsPaths.getIndexPath() },
  { name: 'Operational Jobs', link: jobsPaths.getCarJobsPath() },
];

/** The frame of the pages about jobs. Templates stand alone in it. */
export function JobsPage() {
  const { pathname } = useLocation();
  // Only the address is put in lower case, so the match relies on the template path being lower
  // case too.
  const isAlone = pathname.toLowerCase().startsWith(jobsPaths.getJobListTemplatesPath());
  if (isAlone) return <Outlet />;
  return (
    <div className="flex h-full flex-col">
      <TabNavigator tabs={tabs} hideSeparator />
    </div>
  );
}

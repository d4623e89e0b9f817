import { Outlet, useOutlet, useParams } from 'react-router';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { setupSheetsOverviewPaths, tyresOverviewPaths } from '../../frame/base/paths.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { mayOpen } from '../../frame/mayOpen.ts';
import { TabNavigator } from '../../ui/TabNavigator.tsx';

const tabs = [
  { name: 'Assemblies', link: '/assemblies' },
  { name: 'Parts', link: '/parts' },
  { name: 'Setup Sheets', link: setupSheetsOverviewPaths.getIndexPath(), isForAdmins: true },
  { name: 'Tyres', link: tyresOverviewPaths.getIndexPath() },
];

/** The frame of the lists of all that the database holds. A record of its own page stands there alone. */
export function DataOverviewPage() {
  const { id } = useParams();
  const list = useOutlet();
  if (id) return <Outlet />;
  const isShown = ({ link, isForAdmins }: (typeof tabs)[number]) =>
    mayOpen(link) && (!isForAdmins || hasRequiredRoles(['ADMIN']));
  return (
    <div className="flex h-full flex-col gap-1">
      {/* The list below has a heading of its own. */}
      {!list && <HiddenHeading />}
      <p className="text-md font-semibold text-muted">DB Overview</p>
      <TabNavigator tabs={tabs.filter(isShown)} />
    </div>
  );
}

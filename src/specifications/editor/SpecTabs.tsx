import { Navigate, useLocation } from 'react-router';
import { TabNavigator } from '../../ui/TabNavigator.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { editorTabs, kinematicsTabs, linksOf, suspensionTabs, tabPath } from './spec-tabs.ts';

interface SpecTabsProps {
  tabs: typeof editorTabs;
  /** The path that has these tabs and no page of its own, and the tab that it opens. */
  from: string;
  first: string;
}

/** Tabs down the left side. One step back leaves all of them: they stand around one form. */
function SpecTabs({ tabs, from, first }: SpecTabsProps) {
  const { id } = useChassisSpecContext();
  const { pathname } = useLocation();
  const isBare = pathname.replace(/\/+$/, '') === tabPath(id, from).replace(/\/+$/, '');
  return (
    <>
      {isBare && <Navigate to={tabPath(id, first)} replace />}
      <TabNavigator replace direction="vertical" tabSize="condensed" tabs={linksOf(id, tabs)} />
    </>
  );
}

/** Units and dimensions first: all figures show in them. */
export const EditorTabs = () => <SpecTabs tabs={editorTabs} from="" first="measurements" />;

export const SuspensionComponentsPage = () => (
  <SpecTabs tabs={suspensionTabs} from="suspension-components" first="suspension-components/main-springs" />
);
export const SuspensionKinematicsPage = () => (
  <SpecTabs tabs={kinematicsTabs} from="suspension-kinematics" first="suspension-kinematics/external-kinematics" />
);

/*
 * Loads one car data configuration by the id in the route and edits it in a single form that spans
 * several tabs. The page waits for the record, and the editor turns it into form values once. Each
 * tab is a route of its own, so changing tabs is a navigation that must not lose the edits. A save
 * hands the opened and the edited values to useSaveConfig.
 */
import { useMemo } from 'react';
import { useLocation, useNavigate, useParams } from 'react-router';
import { useGetCarDataServiceConfigQuery } from '../../../api/generated/operations/GetCarDataServiceConfig.ts';
import { carDataServicePaths, carDataServicesPaths, returnPath } from '../../../frame/base/paths.ts';
import { FieldError } from '../../../records/FieldError.tsx';
import { RecordState } from '../../../records/RecordState.tsx';
import { useOpenRecord } from '../../../records/useOpenRecord.ts';
import { Button } from '../../../ui/Button.tsx';
import { ArrowLeft } from '../../../ui/icons.ts';
import { PageTitleHeader } from '../../../ui/PageTitleHeader.tsx';
import { FullPageForm } from '../../../ui/stateful-form/FullPageForm.tsx';
import { TabNavigator } from '../../../ui/TabNavigator.tsx';
import { idFields, type LoadedConfig, toFormValues } from './config-record.ts';
import { useSaveConfig } from './useSaveConfig.ts';

/**
 * Decides between the editor and the state of loading or failure, so that ConfigEditor can count
 * on having a configuration.
 */
export function CarDataServiceConfigEditPage() {
  const { id = '' } = useParams();
  const { data, isError } = useGetCarDataServiceConfigQuery(
    { id },
    { enabled: !!id, select: ({ carDataServiceConfig }) => carDataServiceConfig },
  );
  // The form is fed from what this hook returns, not directly from the data of the query.
  const config = useOpenRecord(id, data);
  // The key gives another id a fresh editor; without it, React would keep the form state of the
  // former configuration.
  if (config) return <ConfigEditor key={id} id={id} config={config} />;
  return <RecordState data={data} isError={isError} missing="Some error happened." failed="Some error happened." />;
}

/**
 * Labels with the functions for their paths, which are filled in with the id when the tabs are
 * drawn.
 */
const tabs = [
  ['Base', carDataServicePaths.getBasePath],
  ['Channel Map', carDataServicePaths.getChannelMapPath],
  ['KPI', carDataServicePaths.getKpiPath],
  ['Processing Config', carDataServicePaths.getProcessingConfigPath],
  ['VLM Calculations', carDataServicePaths.getVlmCalculationsPath],
] as const;

/**
 * Kept outside the component, so that the form gets the same rules at each render. The idFields
 * tell a merge how to recognise the items of lists.
 */
const mergeRules = { idFields };

/** One form over all its tabs. */
function ConfigEditor({ id, config }: { id: string; config: LoadedConfig }) {
  // The question belongs to the save and is rendered below the form, outside of it.
  const { save, question } = useSaveConfig(id);
  // The path tells which tab is open. The error of the name is shown here on the other tabs alone,
  // as the base tab has the input itself.
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const openList = () => void navigate(carDataServicesPaths.getIndexPath());
  // Three props work together here. Leaving with unsaved changes is denied, but staysWithin names
  // the path under which the tabs lie, so that moving between them is allowed. The initial values
  // are memoised because toFormValues would otherwise run at each render and could hand the form a
  // new object each time. A name of spaces alone is refused, since it is trimmed before the check.
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center gap-2">
        <Button icon={ArrowLeft} onClick={openList}>
          Go Back
        </Button>
        <PageTitleHeader title="Edit Car Data Service Config" />
      </div>
      <FullPageForm
        className="max-w-320"
        validateOnBlur={false}
        validateOnChange={false}
        denyNavigationWhenUnsavedChanges
        staysWithin={returnPath('/system/agents/car-data-service/:id')({ id })}
        stickyFooter
        initialValues={useMemo(() => toFormValues(config), [config])}
        mergeRules={mergeRules}
        // Its own field checks the name only while its tab is open.
        validate={({ name }) => ({ name: name?.trim() ? undefined : 'The configuration needs a name' })}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onClose={openList}
      >
        <TabNavigator replace tabs={tabs.map(([name, pathOf]) => ({ name, link: pathOf({ id }) }))} />
        {pathname !== carDataServicePaths.getBasePath({ id }) && <FieldError name="name" />}
      </FullPageForm>
      {question}
    </div>
  );
}

/*
 * Shows the editor for the version whose id is in the path and chooses between three views: the
 * page of one custom specification, the form for a new version and the form for a stored one. The
 * context provider stands around all of them, and whether its context has data decides between new
 * and stored. A new version is added as a whole record, while a stored one goes through a merged
 * write that sends changed fields.
 */
import { Outlet, useMatch, useParams } from 'react-router';
import { useAddSpecificationMutation } from '../../api/generated/operations/AddSpecification.ts';
import { useUpdateSpecificationMutation } from '../../api/generated/operations/UpdateSpecification.ts';
import type { CreateOneSpecificationInput } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { nameWithVersion } from '../../domain/version-text.ts';
import { specificationsPaths } from '../../frame/base/paths.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { withoutEmpty } from '../../records/write.ts';
import { useLeavePage } from '../../ui/useLeavePage.ts';
import { changedFields, recordInput } from '../fields/record-input.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { ChassisSpecContextProvider } from '../version/ChassisSpecContextProvider.tsx';
import { type ChassisSpec, chassisSpecQueries, readChassisSpec } from '../version/chassis-spec.ts';
import { SpecFormFrame } from './SpecFormFrame.tsx';
import { formValuesOf, newSpecValues, type SpecFormValues } from './spec-form.ts';

/** Sockets, rules and power units are known by their names. */
const mergeRules = { idFields: ['name'] };

/** The editor of one version of a chassis specification, around the pages of its tabs. */
export function ChassisSpecEditorPage() {
  const { id = '' } = useParams();
  // One custom specification takes the whole page.
  const isAlone = !!useMatch('/specifications/chassis-specs/:id/custom-specs/:customSpecId');
  // The key mounts the form anew when the id changes, so that the values typed for one version
  // don't carry over to another.
  return (
    <ChassisSpecContextProvider id={id}>
      {isAlone ? <Outlet /> : <ChassisSpecForm key={id} />}
    </ChassisSpecContextProvider>
  );
}

function ChassisSpecForm() {
  const { data } = useChassisSpecContext();
  return data ? <StoredSpecForm spec={data} /> : <NewSpecForm />;
}

function NewSpecForm() {
  const leave = useLeavePage();
  const add = useWrite({
    useMutation: useAddSpecificationMutation,
    done: 'Chassis spec created',
    failed: 'Unable to create chassis spec',
    refresh: ['GetAllChassisSpecs'],
  });
  return (
    <SpecFormFrame
      title="Create Chassis"
      isNew
      closesTo={specificationsPaths.getIndexPath()}
      initialValues={newSpecValues}
      onSubmit={async (values) => {
        const record = recordInput(withoutEmpty(values)) as CreateOneSpecificationInput;
        // Awaited before the page is left: if add rejects, the next line isn't reached and the
        // form stays open. The type is spread in last, so the form values can't replace it.
        await add({ record: { ...record, type: 'CHASSIS' } });
        leave(specificationsPaths.getIndexPath());
      }}
    />
  );
}

function StoredSpecForm({ spec }: { spec: ChassisSpec }) {
  const { _id: id, name, rootSpecificationID } = spec;
  // The variables' type is taken from the mutation hook itself, so it follows the generated
  // operation.
  const { save, question } = useMergedWrite<
    SpecFormValues,
    Parameters<ReturnType<typeof useUpdateSpecificationMutation>['mutateAsync']>[0]
  >({
    // Goes through formValuesOf, as initialValues does below, so that stored and opened values
    // have the same shape and can be compared. A version that isn't found is passed on as it came,
    // without being converted.
    read: async () => {
      const stored = await readChassisSpec(id);
      return stored && formValuesOf(stored);
    },
    ...mergeRules,
    toRecord: recordInput,
    useMutation: useUpdateSpecificationMutation,
    variables: (changes, whole) => {
      // Units that nobody has chosen yet hold from now on, as they were shown.
      const units = spec.measurements ? undefined : { measurements: whole.measurements };
      // Changed measurements come later in the spread and replace the shown ones. If
      // spec.measurements is null and just the version was edited, the record holds measurements
      // and version; with stored measurements, spreading undefined adds nothing. The name is taken
      // out because it is fixed after creation.
      const { name: _fixed, ...record } = { ...units, ...changedFields(changes, whole) };
      // The version is itself the chassis specification at hand, so one id fills both places. The
      // save of a custom specification gives two separate ids.
      return { id, currentChassisSpecID: id, record };
    },
    done: `Chassis spec: '${name ?? ''}' updated`,
    failed: 'Unable to update chassis',
    refresh: [...chassisSpecQueries, 'GetAllChassisSpecs', 'GetChassisSpecForChassisSpecVersionPage'],
  });
  // save takes the opened values first and the present ones second. Both are cast to the same
  // type, so the compiler wouldn't notice if they were swapped.
  return (
    <>
      <SpecFormFrame
        title={`Update Chassis: ${nameWithVersion(spec)}`}
        closesTo={specificationsPaths.getIdPath({ id: rootSpecificationID ?? id })}
        initialValues={formValuesOf(spec)}
        mergeRules={mergeRules}
        onSubmit={(values, _form, opened) => save(opened as SpecFormValues, values as SpecFormValues)}
      />
      {question}
    </>
  );
}

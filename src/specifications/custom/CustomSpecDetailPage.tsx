/*
 * Shows a specification, a group or the form for a new one, chosen by the route's id and the
 * `type` in the address. The page wraps its content in a chassis context of its own, so everything
 * inside follows one read-only flag. The form for a new entry creates a record and goes back; an
 * existing specification is loaded first and then opened in an edit form. Groups are left to
 * SpecGroupPage.
 */
import { useMemo, useState } from 'react';
import type { FieldValues } from 'react-hook-form';
import { useParams, useSearchParams } from 'react-router';
import { useAddSpecificationMutation } from '../../api/generated/operations/AddSpecification.ts';
import { useAddSpecificationGroupMutation } from '../../api/generated/operations/AddSpecificationGroup.ts';
import type { CustomSpecificationItem } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';
import { useGoBack } from '../../ui/useGoBack.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { ChassisSpecContext, useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { MeasurementsContext } from '../version/units.ts';
import { CustomSpecFields } from './CustomSpecFields.tsx';
import { customSpecQueries } from './custom-spec.ts';
import {
  type CustomSpecValues,
  customSpecValuesOf,
  newCustomSpec,
  prepareValuesForSubmit,
} from './custom-spec-form.ts';
import { pageForm } from './pageForm.ts';
import { repeatedNames } from './properties/property-form.ts';
import { SpecGroupPage } from './SpecGroupPage.tsx';
import { useCustomSpec, useCustomSpecSave } from './useCustomSpec.ts';

const closedText = 'Chassis spec is released, therefore the custom spec is read-only';

/** One custom specification, or a group of them, on a page of its own. */
export function CustomSpecDetailPage() {
  const { customSpecId = '' } = useParams();
  const [search] = useSearchParams();
  // Any other value, or none, means a group.
  const isSpec = search.get('type') === 'spec';
  const isClosed = search.get('chassisSpecReleased') === 'true';
  const view = useChassisSpecContext();
  // The address can close the page but can't open it: a read-only flag from the outer context
  // stays in force. The memo keeps the object the same between renders, so the context's consumers
  // don't render again for nothing.
  const own = useMemo(() => ({ ...view, isReadOnly: view.isReadOnly || isClosed }), [view, isClosed]);
  // The id "new" is checked before the type, so it isn't looked up as a record. NewPage is keyed
  // by the type, because its state takes the starting value at mount only; a changed address thus
  // mounts it anew.
  return (
    <ChassisSpecContext value={own}>
      <MeasurementsContext value={view.data?.measurements ?? null}>
        {own.isReadOnly && <WarningMessage isFixed level="neutral" text={closedText} classNames="mx-0 mb-2" />}
        {customSpecId === 'new' ? (
          <NewPage key={String(isSpec)} isSpecAtFirst={isSpec} />
        ) : isSpec ? (
          <SpecPage id={customSpecId} />
        ) : (
          <SpecGroupPage id={customSpecId} />
        )}
      </MeasurementsContext>
    </ChassisSpecContext>
  );
}

/**
 * The form for a new specification or group. The select switches between the two within one form,
 * so a name typed for one is still there for the other.
 */
function NewPage({ isSpecAtFirst }: { isSpecAtFirst: boolean }) {
  const { id: chassisSpecID, isReadOnly } = useChassisSpecContext();
  const [isSpec, setSpec] = useState(isSpecAtFirst);
  const goBack = useGoBack();
  // Shared by both writes, so either one refreshes the same lists and reports a failure in the
  // same words.
  const write = { failed: 'Unable to create specification', refresh: customSpecQueries };
  const addSpec = useWrite({ ...write, useMutation: useAddSpecificationMutation, done: 'Specification created' });
  const addGroup = useWrite({
    ...write,
    useMutation: useAddSpecificationGroupMutation,
    done: 'Specification Group created',
  });
  return (
    <FullPageForm<FieldValues>
      {...pageForm}
      title={isSpec ? 'New Spec' : 'New Spec Group'}
      isNew
      isReadOnly={isReadOnly}
      initialValues={newCustomSpec}
      onSubmit={async (values) => {
        // A specification sends its prepared values with the chassis id inside the record. A group
        // sends just its name, with the chassis id beside the record, so other values typed before
        // switching to a group aren't sent.
        if (isSpec) {
          const record = prepareValuesForSubmit(withoutEmpty(values) as Partial<CustomSpecValues>);
          await addSpec({ record: { ...record, type: 'CUSTOM', chassisSpecID } });
        } else await addGroup({ record: { name: values.name }, chassisSpecID });
        // Reached only after the awaited write; if that rejects, the page stays with what was
        // typed.
        goBack();
      }}
    >
      <StyledSelect
        label="Type"
        containerClassName="max-w-60"
        disabled={isReadOnly}
        value={isSpec ? 'spec' : 'group'}
        onChange={({ currentTarget }) => setSpec(currentTarget.value === 'spec')}
      >
        <option value="group">Spec Group</option>
        <option value="spec">Spec</option>
      </StyledSelect>
      {isSpec ? <CustomSpecFields /> : <InputFormField name="name" label="Name" required disabled={isReadOnly} />}
    </FullPageForm>
  );
}

/**
 * The form is mounted once the record is there, so its initial values come from loaded data. Until
 * then RecordState stands in for loading, failure and a missing record.
 */
function SpecPage({ id }: { id: string }) {
  const { data, isError } = useCustomSpec(id);
  return data ? (
    <OpenSpecPage spec={data} />
  ) : (
    <RecordState data={data} isError={isError} missing="Specification not found." />
  );
}

/** Two properties of one name can't be told apart in a setup. */
function findRepeatedNames({ adjustableProperties = [] }: FieldValues) {
  const names = (adjustableProperties as CustomSpecValues['adjustableProperties']).map(({ name }) => name);
  const repeated = repeatedNames(names);
  // Builds one error per affected field, keyed by its path in the form. If "a" is repeated in
  // ["a", "b", "a"], the errors are at adjustableProperties.0.name and
  // adjustableProperties.2.name, so both inputs are marked. With no repeated name the result is an
  // empty object.
  return Object.fromEntries(
    names.flatMap((name, place) =>
      repeated.has(name ?? '') ? [[`adjustableProperties.${place}.name`, 'Name must be unique']] : [],
    ),
  );
}

function OpenSpecPage({ spec }: { spec: CustomSpecificationItem }) {
  const { isReadOnly } = useChassisSpecContext();
  // `question` is an element that belongs to the save, so it has to be rendered along with the
  // form.
  const { save, question } = useCustomSpecSave(spec, 'Unable to edit specification');
  const goBack = useGoBack();
  // Saving gets the values as the form opened them as well as the edited ones. Going back is left
  // to `onSaved`, not done in `onSubmit` as on the page for a new entry.
  return (
    <>
      <FullPageForm<CustomSpecValues>
        {...pageForm}
        title="Edit Spec"
        isReadOnly={isReadOnly}
        validate={findRepeatedNames}
        initialValues={customSpecValuesOf(spec)}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={goBack}
      >
        <CustomSpecFields spec={spec} />
      </FullPageForm>
      {question}
    </>
  );
}

/*
 * Two dialogs around the same fields: one adds a custom specification, in a group or on its own,
 * the other shows and changes a stored one. Adding turns the form's values into a record and sends
 * it with the id of the current chassis specification. Editing first loads the specification by
 * its id, fills the form from it and leaves the write to `useCustomSpecSave`. In a read-only
 * version both can still be opened, but their save is disabled.
 */
import type { FieldValues } from 'react-hook-form';
import { useAddSpecificationOnSpecificationGroupMutation } from '../../api/generated/operations/AddSpecificationOnSpecificationGroup.ts';
import type { CustomSpecificationItem } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { withoutEmpty } from '../../records/write.ts';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { CustomSpecFields } from './CustomSpecFields.tsx';
import { customSpecQueries } from './custom-spec.ts';
import {
  type CustomSpecValues,
  customSpecValuesOf,
  newCustomSpec,
  prepareValuesForSubmit,
} from './custom-spec-form.ts';
import { useCustomSpec, useCustomSpecSave } from './useCustomSpec.ts';

const look = { modalGrowHorizontal: true, modalClassNames: 'w-240' };

interface NewCustomSpec {
  /** Where it goes; without it it stands alone. */
  specificationGroupID?: string;
  /**
   * Gets the id of the new record, or an empty string where the answer has none, just before the
   * dialog closes.
   */
  onAdded?: (id: string) => void;
  /** What has the focus afterwards, where that isn't what had it before. */
  finalFocus?: () => HTMLElement | null | undefined;
}

/** The dialog that adds a custom specification. Its properties come when it is there. */
export function CreateCustomSpecModal({ open, setOpen, row }: RowDialogProps<NewCustomSpec>) {
  const { specificationGroupID, onAdded, finalFocus } = row;
  const { id: chassisSpecID, isReadOnly } = useChassisSpecContext();
  const add = useWrite({
    useMutation: useAddSpecificationOnSpecificationGroupMutation,
    done: 'Specification created',
    failed: 'Unable to create specification',
    refresh: customSpecQueries,
  });
  return (
    <ModalForm<FieldValues>
      {...look}
      title="New Custom Spec"
      open={open}
      setOpen={setOpen}
      finalFocus={finalFocus}
      disableSave={isReadOnly}
      initialValues={newCustomSpec}
      onSubmit={async (values) => {
        // No highest index is passed on, so the default of -1 holds and the properties of a new
        // specification are numbered from 0.
        const record = prepareValuesForSubmit(withoutEmpty(values) as Partial<CustomSpecValues>);
        // The group, the chassis and the type come after the spread, so nothing in the form's
        // values can replace them. If the write rejects, the two lines below don't run and the
        // dialog stays open with what was typed.
        const answer = await add({ record: { ...record, specificationGroupID, chassisSpecID, type: 'CUSTOM' } });
        onAdded?.(answer.addSpecification?.recordId ?? '');
        setOpen(false);
      }}
    >
      <CustomSpecFields />
    </ModalForm>
  );
}

/** The dialog that shows one, and edits it as long as its version is open. */
export function EditCustomSpecModal({ row, ...dialog }: RowDialogProps<{ _id: string }>) {
  const { data: spec } = useCustomSpec(row._id);
  // The form mounts only once there is a specification, because its initial values are computed
  // from it.
  return spec && <OpenSpec {...dialog} row={spec} />;
}

function OpenSpec({ open, setOpen, row: spec }: RowDialogProps<CustomSpecificationItem>) {
  const { isReadOnly } = useChassisSpecContext();
  // `save` takes `opened`, the third argument of the form's submit, ahead of the current values.
  // `question` is rendered beside the form, not inside it.
  const { save, question } = useCustomSpecSave(spec, 'Unable to update specification');
  return (
    <>
      <ModalForm<CustomSpecValues>
        {...look}
        title="Edit Custom Spec"
        open={open}
        setOpen={setOpen}
        disableSave={isReadOnly}
        initialValues={customSpecValuesOf(spec)}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={() => setOpen(false)}
      >
        <CustomSpecFields spec={spec} />
      </ModalForm>
      {question}
    </>
  );
}

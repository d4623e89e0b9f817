/*
 * Builds the dialog that shows an element and saves changes to it, even where others may have
 * changed it in the meantime. The form opens with the version found in the chassis specification,
 * and on submit it hands both the opened and the present values to a merged write. That write is
 * given the means to read the stored element anew, to turn values into a record and to build the
 * variables of the mutation.
 */
import { omitBy } from 'es-toolkit';
import type { FieldValues } from 'react-hook-form';
import { useUpdateSpecificationMutation } from '../../api/generated/operations/UpdateSpecification.ts';
import { versionIn } from '../../domain/specification-versions.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { RowDialog, RowDialogProps } from '../../records/dialogs.ts';
import { rowText } from '../../records/rowText.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { changedFields, recordInput } from '../fields/record-input.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { readChassisSpec } from '../version/chassis-spec.ts';
import type { ElementKind, ElementSpec } from './element-kind.ts';
import { queriesOf } from './useElementWrites.ts';

interface OpenedElement<Spec> {
  /**
   * The row as it was when opened. Later versions are looked up by its _id, and it fills the form
   * if none is found.
   */
  element: Spec;
  /** What has the focus afterwards, where that isn't the row. */
  finalFocus?: () => HTMLElement | null | undefined;
}

const unsetIn = <Spec extends object>(element: Spec, defaults: Partial<Spec> = {}) =>
  omitBy(defaults, (_, name) => element[name as keyof Spec] != null);

/** The dialog that shows an element of a kind, and edits it as long as its version is open. */
export function editElement<Spec extends ElementSpec>(kind: ElementKind<Spec>): RowDialog<OpenedElement<Spec>> {
  // A kind that is stored the way the form holds it leaves both conversions out, and its values
  // pass unchanged.
  const { Fields, listOf, toValues = (element) => element, toRecord = (values) => values } = kind;
  return function EditElement({ open, setOpen, row: { element, finalFocus } }: RowDialogProps<OpenedElement<Spec>>) {
    const { id, data, isReadOnly } = useChassisSpecContext();
    // Others may have changed it since: their first change of a released element makes a new iteration.
    const inList = (chassisSpec: typeof data) => chassisSpec && versionIn(listOf(chassisSpec), element._id);
    const { save, question } = useMergedWrite<
      Spec,
      Parameters<ReturnType<typeof useUpdateSpecificationMutation>['mutateAsync']>[0]
    >({
      ...kind.mergeRules,
      // The stored element goes through toValues just as the form's initial values did, so that
      // the merge compares like with like. One that isn't found skips the conversion.
      read: async () => {
        const stored = inList(await readChassisSpec(id));
        return stored && toValues(stored);
      },
      toRecord: (values) => recordInput(toRecord(values)),
      useMutation: useUpdateSpecificationMutation,
      // Shown defaults go in first, and only for fields that are null or undefined in the opened
      // element: a stored 0 or false keeps its default out. The changed fields are spread over
      // them, so what was typed wins.
      variables: (changes, whole) => ({
        id: element._id,
        currentChassisSpecID: id,
        record: { ...unsetIn(element, kind.shownDefaults?.(whole)), ...changedFields(changes, whole) },
        // Its elements stay as they are.
        ...(kind.type === 'AERO_PACKAGE' && { confirmUpdate: true }),
      }),
      done: rowText(kind.updated, element),
      failed: kind.notUpdated,
      refresh: queriesOf(kind),
    });
    return (
      <>
        <ModalForm<FieldValues>
          title={rowText(kind.editTitle, element)}
          open={open}
          setOpen={setOpen}
          modalGrowHorizontal={kind.isWide}
          finalFocus={finalFocus}
          disableSave={isReadOnly && !kind.isAlwaysOpen}
          initialValues={toValues(inList(data) ?? element)}
          mergeRules={kind.mergeRules}
          onSubmit={async (values, _form, opened) => {
            // The second argument tells the kind that this is an edit, since its rules may differ
            // from those for a new element.
            const refusal = kind.refusal?.(values as Spec, false);
            if (refusal) showErrorNotification(refusal);
            // A refusal gives false and save isn't called. Otherwise save gets the opened values
            // too, as the base from which this person's changes can be told.
            return !refusal && save(opened as Spec, values as Spec);
          }}
          onSaved={() => setOpen(false)}
        >
          <Fields isCreation={false} />
        </ModalForm>
        {question}
      </>
    );
  };
}

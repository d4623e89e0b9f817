/*
 * Builds, for one kind of element, the dialog that collects values in a form and adds the element
 * to the current chassis specification. Values run from the kind's starting figures and the chosen
 * preset into the form, then through the kind's refusal check and its toRecord, and lastly into
 * the write. Once that has succeeded, the caller hears of the new id and the dialog closes.
 */
import { omitBy } from 'es-toolkit';
import { use, useState } from 'react';
import type { FieldValues } from 'react-hook-form';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { RowDialog, RowDialogProps } from '../../records/dialogs.ts';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { recordInput } from '../fields/record-input.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { MeasurementsContext } from '../version/units.ts';
import type { ElementKind, ElementSpec } from './element-kind.ts';
import { useAddElement } from './useElementWrites.ts';

interface NewElement<Spec> {
  /** What the form begins with. */
  values: Partial<Spec>;
  onAdded: (id: string, values: Spec) => void;
  /** What has the focus afterwards, where that isn't the button. */
  finalFocus?: () => HTMLElement | null;
}

/** The dialog that adds an element of a kind. */
export function createElement<Spec extends ElementSpec>(kind: ElementKind<Spec>): RowDialog<NewElement<Spec>> {
  const { Fields, type, besides, toRecord = (values) => values } = kind;
  return function CreateElement({
    open,
    setOpen,
    row: { values: preset, onAdded, finalFocus },
  }: RowDialogProps<NewElement<Spec>>) {
    const { id } = useChassisSpecContext();
    const add = useAddElement(kind);
    const measurements = use(MeasurementsContext);
    // Worked out on the first render and then held, so later renders don't hand the form new
    // starting values. The preset is spread last and wins where startIn names the same field.
    const [initialValues] = useState({ ...kind.startIn?.(measurements), ...preset });
    return (
      <ModalForm<FieldValues>
        title={kind.createTitle(preset)}
        open={open}
        setOpen={setOpen}
        modalGrowHorizontal={kind.isWide}
        finalFocus={finalFocus}
        initialValues={initialValues}
        onSubmit={async (values) => {
          const refusal = kind.refusal?.(values as Spec, true);
          if (refusal) {
            showErrorNotification(refusal);
            return false;
          }
          // A field that nobody has touched has no say.
          const record = omitBy(recordInput(toRecord(values as Spec)), (value) => value == null);
          // The spread order decides who wins: the record can replace the first two fields, but
          // not besides, type or chassisSpecID. Nulls are gone from it by now, so an untouched
          // decommissioned can't overwrite the false.
          const answer = await add({
            record: {
              decommissioned: false,
              allowableParentSpecIDs: [id],
              ...record,
              ...besides,
              type,
              chassisSpecID: id,
            },
          });
          // Comes before closing, so that the caller can get ready for the new row and the focus.
          // A rejected write skips both calls.
          onAdded(answer.addSpecification?.recordId ?? '', values as Spec);
          setOpen(false);
        }}
      >
        <Fields isCreation />
      </ModalForm>
    );
  };
}

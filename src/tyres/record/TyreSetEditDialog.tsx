/*
 * Edits the tyres of a set in one form that holds values for each corner but shows a single field
 * at a time. `useTyresOfSet` supplies the loaded values, and `useSetForm` provides the form with
 * its initial and current values and the flags of what was changed. From these comes the list of
 * pending changes, which also decides whether the dialog is dirty. Saving checks the names, merges
 * the entries with the stored values and sends one update for each tyre that differs.
 */
import { mapValues } from 'es-toolkit';
import { useMemo, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { UpdateTyreDocument } from '../../api/generated/operations/UpdateTyre.ts';
import type { UpdateTyreMutationVariables } from '../../api/generated/types.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import { useManyWrites } from '../../records/useManyWrites.ts';
import { useMerge } from '../../records/useMerge.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { PressureUnitToggle, usePressureUnit } from '../../ui/form/PressureUnitToggle.tsx';
import { formatEditValue } from '../fields/formatEditValue.ts';
import { type TyreField, tyreFieldsWithStatus } from '../fields/tyre-fields.ts';
import { changedTyreRecord } from '../fields/tyre-form-values.ts';
import type { TyreSetRecord } from '../fields/tyre-record.ts';
import { tyreSetChanges } from '../fields/tyreSetChanges.ts';
import { CurrentTyreStatus } from '../handling/CurrentTyreStatus.tsx';
import type { NamedTyre } from '../handling/LatestTyreStatus.tsx';
import { tyreQueries } from '../invalidateTyreQueries.ts';
import { readSetValues } from './readTyreValues.ts';
import { TyreFieldInput } from './TyreFieldInput.tsx';
import { TyreSetChangeList } from './TyreSetChangeList.tsx';
import { useSetForm } from './useSetForm.ts';
import { type SetValues, useTyresOfSet } from './useTyresOfSet.ts';

interface TyreSetEditDialogProps {
  tyreSet: TyreSetRecord<NamedTyre>;
  mileageUnit: EnumLengthUnit;
  onClose: () => void;
}

/** One field after the other for all tyres of a set, saved together. */
export function TyreSetEditDialog({ tyreSet, mileageUnit, onClose }: TyreSetEditDialogProps) {
  const { loaded, isError, statuses } = useTyresOfSet(tyreSet);
  // `known` is read through `.current` at the moment of merging, so a save uses the latest known
  // values and not those captured by an earlier render.
  const { form, initial, known, current, flags } = useSetForm(loaded);
  const { control } = form;
  const [pressureUnit, setPressureUnit] = usePressureUnit();
  const [chosen, choose] = useState<TyreField['key']>('name');
  // Empty for a corner without a tyre. Updates are built only for corners that have both stored
  // and edited values.
  const idOf = (corner: Corner) => tyreSet[`tyre${corner}`]?._id ?? '';
  const { merge, question } = useMerge<SetValues>({
    read: (changes) => readSetValues(known.current, changes, idOf),
  });
  // Each tyre is an update of its own, so some may be saved while others are refused. That is why
  // the failure text gives both numbers.
  const save = useManyWrites({
    send: (update: UpdateTyreMutationVariables) => fetcher(UpdateTyreDocument, update)(),
    done: (count) => `Saved ${count} tyres`,
    failed: (count, all) => `Could not save ${count} of ${all} tyres`,
    refresh: tyreQueries,
  });

  const fields = useMemo(() => tyreFieldsWithStatus(statuses), [statuses]);
  // The list depends on the statuses, so the chosen key may be missing from it. The first field is
  // then shown instead.
  const field = fields.find(({ key }) => key === chosen) ?? fields[0];
  const units = { mileageUnit, pressureUnit };
  // Until the tyres are loaded there is nothing to compare with. The empty list also keeps the
  // dialog from counting as dirty.
  const changes = initial ? tyreSetChanges(initial, current, flags, units, fields) : [];
  const changedKeys = new Set(changes.map((change) => change.field.key));
  const present = corners.filter((corner) => initial?.[corner]);
  // `first` is the source for copying and `others` are its targets. With a single tyre `others` is
  // empty, and the copy button is left out.
  const [first, ...others] = present;

  const onSubmit = form.handleSubmit(async (values) => {
    // The form checks only the fields that it shows.
    const unnamed = present.find((corner) => !values[corner]?.name.trim());
    // The error belongs to an input that may not be on screen, so the dialog switches to the name
    // before setting it. One corner is reported per try: if two names are blank, the second comes
    // up at the next save.
    if (unnamed) {
      choose('name');
      return form.setError(`${unnamed}.name`, { message: 'Name is required' });
    }
    // Merging comes before the updates are built, because they must be compared with the stored
    // values it returns. Without a result nothing is sent, and the dialog stays open with its
    // entries.
    const merged = await merge(known.current, values);
    if (!merged) return;
    const updates = corners.flatMap((corner) => {
      const [stored, edited] = [merged.stored[corner], merged.record[corner]];
      if (!stored || !edited) return [];
      // Only the keys of the changes matter here, so each value is replaced by true to serve as a
      // flag. If the name alone differs, `changed` is { name: true }, and `changedTyreRecord` gets
      // the edited values together with that flag.
      const changed = mapValues(mergeRecord({ opened: stored, edited }).changes, () => true);
      // A tyre without differences gives an empty list, which `flatMap` removes. If two of four
      // tyres were changed, `updates` has two entries.
      return Object.keys(changed).length ? [{ id: idOf(corner), record: changedTyreRecord(edited, changed) }] : [];
    });
    const refused = await save.run(updates);
    // A single refusal keeps the dialog open, so what wasn't saved can be tried again.
    if (!refused.length) onClose();
  });

  // `question` stands beside the modal and outside its form, so it is rendered whether or not the
  // tyres are loaded.
  return (
    <>
      <ModalFormRHC
        title={`Edit Tyre Set ${tyreSet.name ?? ''}`}
        open
        onClose={onClose}
        onSubmit={onSubmit}
        isDirty={changes.length > 0}
        confirmButtonDisabled={!initial || isError || form.formState.isSubmitting}
        formDefaultProps={{ loading: form.formState.isSubmitting }}
        testId="edit-tyre-set"
        className="w-240"
      >
        {!initial ? (
          <DataState
            data={undefined}
            isError={isError}
            loading="Loading the tyres..."
            failed="Unable to load the tyres of the set."
          />
        ) : (
          <>
            <p className="text-muted">
              Select a field and change its value for each tyre. You can change more than one field. Save writes all
              changes.
            </p>
            <PlainCustomSelect
              select="single"
              label="Field"
              options={fields.map(({ key, label }) =>
                changedKeys.has(key)
                  ? { value: key, label: `✎ ${label}`, color: 'var(--color-warning)' }
                  : { value: key, label },
              )}
              value={field.key}
              onChange={(key) => key && choose(key)}
            />
            <TyreSetChangeList changes={changes} choose={choose} />
            {field.kind === 'pressure' && <PressureUnitToggle unit={pressureUnit} onChange={setPressureUnit} />}
            <div className="grid grid-cols-2 items-start gap-2">
              {corners.map((corner) =>
                initial[corner] ? (
                  <div key={corner} className="min-w-0">
                    <TyreFieldInput
                      key={field.key}
                      field={field}
                      control={control}
                      name={`${corner}.${field.key}`}
                      label={flags[corner]?.[field.key] ? `${corner} ✎` : corner}
                      {...units}
                    />
                    {flags[corner]?.[field.key] && (
                      <p className="text-xs text-muted">
                        was {formatEditValue(field, initial[corner]?.[field.key], units)}
                      </p>
                    )}
                  </div>
                ) : (
                  <p key={corner} className="self-center text-muted">
                    {corner}: no tyre
                  </p>
                ),
              )}
            </div>
            {others.length > 0 && !field.unique && (
              <PlainButton
                skipBase
                className="w-fit"
                onClick={() => {
                  // Read at the click, so the copy takes what the form holds at that moment.
                  // Fields marked `unique` have no such button, as their values mustn't be
                  // repeated across tyres.
                  const value = form.getValues(`${first}.${field.key}`);
                  // Without `shouldDirty`, `setValue` would change the value but leave the form's
                  // dirty state as it was. Corners without a tyre aren't in `others` and stay
                  // untouched.
                  for (const corner of others) form.setValue(`${corner}.${field.key}`, value, { shouldDirty: true });
                }}
              >
                Copy {first} to all tyres
              </PlainButton>
            )}
            <div className="mt-4 border-t border-line-soft pt-4">
              <CurrentTyreStatus
                as="h3"
                title="Current Status"
                tyres={Object.fromEntries(corners.map((corner) => [corner, tyreSet[`tyre${corner}`]]))}
              />
            </div>
          </>
        )}
      </ModalFormRHC>
      {question}
    </>
  );
}

/*
 * Lays out the fields of one tyre in fixed rows and hands each to the input for its kind. The rows
 * hold only keys, while labels, kinds and options come from the field list, which is built with
 * the current statuses. One pressure unit is shared by the whole form, and its toggle stands above
 * a row that contains a pressure.
 */
import type { Control } from 'react-hook-form';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { PressureUnitToggle, usePressureUnit } from '../../ui/form/PressureUnitToggle.tsx';
import { type TyreField, tyreFieldsWithStatus } from '../fields/tyre-fields.ts';
import type { TyreSetEditValues } from '../fields/tyre-form-values.ts';
import type { TyreStatusEntry } from '../fields/tyre-status.ts';
import { TyreFieldInput } from './TyreFieldInput.tsx';

/**
 * Each inner list is one row, in the order shown. Its first key is also the React key of the row,
 * so no two rows may start with the same one. A field whose key isn't listed here doesn't appear
 * in the form.
 */
const rows: readonly (readonly TyreField['key'][])[] = [
  ['name'],
  ['type', 'axle', 'initialCondition'],
  ['compound', 'compoundComment'],
  ['manufacturer'],
  ['constructionSpec', 'constructionComment'],
  ['barcodeRegulation', 'barcodeManufacturer'],
  ['barcodeTPMS', 'barcodeRim'],
  ['batteryTPMS', 'sRunInitial'],
  ['CTyre', 'kTyre'],
  ['pTyreMinRegulation', 'pTyreMinTeam'],
  ['mTyre', 'status'],
  ['additionalSortProperty', 'manufacturingDate'],
];

interface TyreFormFieldsProps {
  control: Control<TyreSetEditValues>;
  /** Without them a tyre's status can't be chosen. */
  statuses?: readonly TyreStatusEntry[];
  mileageUnit: EnumLengthUnit;
}

/** Everything about one tyre. */
export function TyreFormFields({ control, statuses, mileageUnit }: TyreFormFieldsProps) {
  const [pressureUnit, setPressureUnit] = usePressureUnit();
  const fields = new Map(tyreFieldsWithStatus(statuses).map((field) => [field.key, field]));
  return rows.map((keys) => {
    // A key without a field is dropped, because `flatMap` flattens the empty list away. If the
    // list had no status, the row of `mTyre` and `status` would show `mTyre` alone, at full width.
    const shown = keys.flatMap((key) => fields.get(key) ?? []);
    return (
      <div key={keys[0]}>
        {shown.some(({ kind }) => kind === 'pressure') && (
          <PressureUnitToggle unit={pressureUnit} onChange={setPressureUnit} />
        )}
        <div className="grid auto-cols-fr grid-flow-col items-start gap-2">
          {shown.map((field) => (
            <div key={field.key} className="min-w-0">
              <TyreFieldInput
                field={field}
                control={control}
                name={field.key}
                label={field.required ? `${field.label} *` : field.label}
                mileageUnit={mileageUnit}
                pressureUnit={pressureUnit}
              />
            </div>
          ))}
        </div>
      </div>
    );
  });
}

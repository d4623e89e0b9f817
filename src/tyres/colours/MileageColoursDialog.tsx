/*
 * A form for the mileage steps and their colours, shown in the user's unit. mileageRows turns the
 * stored steps into rows and mileageSteps turns them back on saving, both with the same unit. The
 * first row is the base colour, which has no limit and can't be removed; the rows after it have to
 * rise.
 */
import { useFieldArray, useForm, useWatch } from 'react-hook-form';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ColorPickerField } from '../../ui/form/ColorPickerField.tsx';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { type MileageRow, mileageRows, mileageSteps, nextMileageColour } from './colour-rows.ts';
import { useTyreSheetContext } from './TyreSheetContext.tsx';
import { useUpdateViewConfig } from './useUpdateViewConfig.ts';
import { DEFAULT_MILEAGE_COLORS } from './view-config.ts';

type ColoursDialogProps = { onClose: () => void };

export function MileageColoursDialog({ onClose }: ColoursDialogProps) {
  const unit = useMileageUnit();
  // The form reads its default values only when it mounts, so it has to wait for the unit: rows
  // made without it would not be converted later.
  return unit && <Steps unit={unit} onClose={onClose} />;
}

interface Values {
  steps: MileageRow[];
}

function Steps({ unit, onClose }: ColoursDialogProps & { unit: EnumLengthUnit }) {
  const { viewConfig } = useTyreSheetContext();
  const update = useUpdateViewConfig();
  const suffix = suffixForLength(unit);
  const { control, handleSubmit, getValues, formState } = useForm<Values>({
    defaultValues: { steps: mileageRows(viewConfig.tyreMileageColors, unit) },
  });
  // The "Defaults" button uses replace, which swaps the rows in the form only; the config changes
  // on saving.
  const { fields, append, remove, replace } = useFieldArray({ control, name: 'steps' });
  // Watched so that the label of each remove button names the mileage as it is now typed.
  const steps = useWatch({ control, name: 'steps' });

  const save = handleSubmit(({ steps }) => {
    void update({ tyreMileageColors: mileageSteps(steps, unit) });
    onClose();
  });
  // Makes the validator for one row. Each row lists the next one in its deps, because changing a
  // limit moves the lowest value that the next may have.
  const check = (index: number) => (above: number | null) => {
    if (above === null) return 'Enter a mileage.';
    if (above < 0) return 'The mileage cannot be negative.';
    // Row 1 follows the base, which has no limit, so comparing starts at row 2. With 100 in row 1,
    // row 2 fails at 100 and passes at 101. If the row before is empty, nothing is compared, and
    // that row reports its own error.
    const before = index > 1 ? getValues(`steps.${index - 1}.above`) : null;
    return before === null || above > before || 'The mileage must be above the step before.';
  };

  return (
    <ModalFormRHC
      title="Mileage Colours"
      open
      onClose={onClose}
      onSubmit={save}
      isDirty={formState.isDirty}
      className="w-112"
    >
      <p>A mileage gets the colour of the highest step that it is above. Every smaller mileage gets the base colour.</p>
      {fields.map(({ id }, index) => (
        <div key={id} className="grid grid-cols-[1fr_1fr_auto] items-start gap-2">
          {index ? (
            <NumberField
              control={control}
              name={`steps.${index}.above`}
              label="Above"
              suffix={suffix}
              rules={{ validate: check(index), deps: [`steps.${index + 1}.above`] }}
            />
          ) : (
            <span className="mt-5 font-medium leading-7 text-strong">Base</span>
          )}
          <ColorPickerField control={control} name={`steps.${index}.color`} label="Colour" />
          {index ? (
            <IconButton
              icon={Trash2}
              label={`Remove the step above ${steps[index]?.above ?? ''} ${suffix}`}
              isBesideField
              toolTip="Remove"
              className="mt-5"
              onClick={() => remove(index)}
            />
          ) : (
            <span className="w-6" />
          )}
        </div>
      ))}
      <div className="flex gap-2">
        <Button
          icon={Plus}
          onClick={() =>
            append({ above: null, color: nextMileageColour(getValues('steps').at(-1)?.color ?? null), stored: null })
          }
        >
          Add step
        </Button>
        <Button onClick={() => replace(mileageRows(DEFAULT_MILEAGE_COLORS, unit))}>Defaults</Button>
      </div>
    </ModalFormRHC>
  );
}

/*
 * Edits the settings of a fuel block in a form. `valuesOf` flattens the block into plain form
 * values, the sections change them, and `withValues` lays them over the block again on submit. The
 * dialog neither saves nor closes by itself after that: both are up to `onSubmit`. The chosen
 * energy type decides which checkboxes are offered, but not which values are handed over.
 */
import { useForm } from 'react-hook-form';
import { CheckboxField } from '../../ui/form/CheckboxField.tsx';
import { ColorPickerField } from '../../ui/form/ColorPickerField.tsx';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { energyTypeOf } from './energy-type.ts';

type FuelBlock = BlockOf<'FuelBlock'>;

interface FuelBlockEditModalProps {
  /**
   * Also the base of the result: whatever the form has no field for is carried over from it.
   */
  block: FuelBlock;
  /** Is given the edited block, and decides where it is saved. */
  onSubmit: (edited: FuelBlock) => unknown;
  onClose: () => void;
  /**
   * Locks the fields and the confirm button, so that a block isn't submitted twice while it is on
   * its way.
   */
  isSaving: boolean;
}

/**
 * The keys are what the block stores, the values what the buttons say.
 */
const energyTypes = { COMBUSTION: 'Combustion', ELECTRIC: 'Electric' } as const;

/**
 * `as const` keeps each name a literal, which ties it to a field of the form. Those for fuel only
 * are left out while the type is electric.
 */
const shown = [
  {
    name: 'showFuelDensityInput',
    label: 'Fuel density',
    toolTipText: 'Shows the fuel density field in the fuel handling section.',
    isForFuelOnly: true,
  },
  {
    name: 'showExtendedConsumptionFields',
    label: 'Extended consumption fields',
    toolTipText: 'Shows the consumption comparison of the run.',
    isForFuelOnly: true,
  },
  {
    name: 'showMaxLapsPerConsumptionFields',
    label: 'Max laps per consumption',
    toolTipText: 'Shows how many laps of each lap type the fuel or energy at run start allows.',
    isForFuelOnly: false,
  },
] as const;

/**
 * Every field gets a definite value, because null or a missing switch would leave a checkbox
 * without a state. The energy type is the worked-out one, so saving an older block writes it down
 * even if nobody touched it.
 */
const valuesOf = (block: FuelBlock) => ({
  energyType: energyTypeOf(block),
  showFuelDensityInput: !!block.showFuelDensityInput,
  showExtendedConsumptionFields: !!block.showExtendedConsumptionFields,
  showMaxLapsPerConsumptionFields: !!block.showMaxLapsPerConsumptionFields,
  defaultOpenState: !!block.defaultOpenState,
  isShownWhenFolded: !!block.isShownWhenFolded,
  backgroundColor: (block.colorMap?.backgroundColor ?? null) as string | null,
});

/** The block with the dialog's values. */
function withValues(block: FuelBlock, values: ReturnType<typeof valuesOf>): FuelBlock {
  const { backgroundColor, ...settings } = values;
  // Takes the old background out first. Otherwise a cleared colour would survive in the spread.
  const { backgroundColor: _, ...colours } = block.colorMap ?? {};
  // The form's settings come after the block and win. With a background of '#22c55e' and a text
  // colour of '#000000', clearing the picker leaves only the text colour in the map.
  return { ...block, ...settings, colorMap: backgroundColor ? { ...colours, backgroundColor } : colours };
}

export function FuelBlockEditModal({ block, onSubmit, onClose, isSaving }: FuelBlockEditModalProps) {
  // The default values are read on the first render only. A block that changes while the dialog is
  // open doesn't reset the fields.
  const { control, handleSubmit, watch, setValue, formState } = useForm({ defaultValues: valuesOf(block) });
  // Watched, so that the buttons and the list of checkboxes redraw with the type. The buttons
  // aren't form inputs and set it by `setValue`, which needs `shouldDirty` for the form to count
  // as changed.
  const energyType = watch('energyType');
  return (
    <ModalFormRHC
      title={`Edit ${block.__typename}`}
      open
      onClose={onClose}
      onSubmit={handleSubmit((values) => onSubmit(withValues(block, values)))}
      isDirty={formState.isDirty}
      confirmButtonDisabled={isSaving}
      formDefaultProps={{ size: 'normal', spacing: 'normal', disabled: isSaving }}
      className="w-120"
    >
      <Section title="Energy type">
        <div className="flex gap-2">
          {Object.entries(energyTypes).map(([type, label]) => (
            <PlainButton
              key={type}
              type="button"
              variant={energyType === type ? 'primary' : 'normal'}
              onClick={() => setValue('energyType', type as keyof typeof energyTypes, { shouldDirty: true })}
            >
              {label}
            </PlainButton>
          ))}
        </div>
      </Section>
      <Section title="Show on the run sheet">
        {shown
          .filter(({ isForFuelOnly }) => !isForFuelOnly || energyType === 'COMBUSTION')
          .map(({ isForFuelOnly, ...box }) => (
            <CheckboxField key={box.name} control={control} labelPosition="after" {...box} />
          ))}
      </Section>
      <Section title="Block">
        <ColorPickerField control={control} name="backgroundColor" label="Colour" />
        <CheckboxField control={control} name="defaultOpenState" label="Open by default" labelPosition="after" />
        <CheckboxField
          control={control}
          name="isShownWhenFolded"
          label="Show when the run sheet is folded"
          labelPosition="after"
        />
      </Section>
    </ModalFormRHC>
  );
}

/**
 * A fieldset with a legend, so that screen readers announce the title together with the controls.
 */
const Section = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <fieldset className="flex flex-col gap-2 pb-4">
    <legend className="pb-2 font-semibold text-strong">{title}</legend>
    {children}
  </fieldset>
);

/*
 * Draws the inputs for a calculation template, shared by the create dialog, the edit dialog and
 * the edit page. It holds no values itself: each input is bound by its name to the form around it,
 * so it must stand inside one. The triggers are the exception in kind, a list that is read and
 * written as one whole field.
 */
import { EnumCalculationType } from '../../api/generated/enumerations/EnumCalculationType.ts';
import { EnumDisplayUnit } from '../../api/generated/enumerations/EnumDisplayUnit.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Minus, Plus } from '../../ui/icons.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { Hint } from '../forms/Hint.tsx';
import { useWholeField } from '../forms/useWholeField.ts';

/**
 * The options have no value attribute, so the browser takes their text as the value: what is shown
 * is what the form stores.
 */
const optionsOf = (values: object) => Object.keys(values).map((value) => <option key={value}>{value}</option>);

/** The fields of a calculation template. */
export const CalculationFields = () => (
  <>
    <InputFormField name="name" label="Name" required />
    <InputFormField name="type" label="Type" as="select">
      {optionsOf(EnumCalculationType)}
    </InputFormField>
    <InputFormField name="version" label="Version" />
    <InputFormField name="displayUnit" label="Display unit" as="select">
      <option value="" aria-label="None" />
      {optionsOf(EnumDisplayUnit)}
    </InputFormField>
    <InputFormField name="parameter" label="Parameter (result name)" required />
    <InputFormField name="isActive" label="Active" as="checkbox" />
    <InputFormField name="debugMode" label="Debug Mode" as="checkbox" />
    <InputFormField
      name="functionString"
      as="textarea"
      rows={6}
      required
      placeholder="Type function string here..."
      label={
        <span className="inline-flex items-center gap-1">
          Function String
          <Hint text="Valid c# function syntax is allowed. Use $ to describe a data parameter. Math functions are used with Math. (e.g. Math.Atan(value)). You can use Math.PI. No value returns for gating are double.NaN" />
        </span>
      }
    />
    <Triggers />
  </>
);

/**
 * Edits the list of trigger names, one input for each. A new one starts as an empty string, and
 * its required input keeps the form from being submitted until it is filled or removed.
 */
function Triggers() {
  // Every change replaces the whole array. With ['a', 'b'], typing c in the second input gives
  // ['a', 'c'], and removing the first gives ['b']; with and toSpliced return copies, so the array
  // that the form holds is not altered in place.
  const [given, change] = useWholeField<string[] | null | undefined>('trigger');
  // A template may come without a list; null and undefined are then drawn as no triggers, and the
  // first Add creates the array.
  const triggers = given ?? [];
  return (
    <section className="flex flex-col gap-1">
      <h2 className="flex items-center gap-1 font-semibold text-strong">
        Add Trigger
        <IconButton icon={Plus} label="Add Trigger" onClick={() => change(() => [...triggers, ''])} />
      </h2>
      {triggers.map((trigger, index) => (
        <div key={index} className="flex items-end gap-1">
          <StyledInput
            label="Name"
            required
            value={trigger}
            onChange={({ currentTarget: { value } }) => change(() => triggers.with(index, value))}
          />
          <IconButton
            icon={Minus}
            label="Remove Trigger"
            isBesideField
            className="mb-0.5"
            onClick={() => change(() => triggers.toSpliced(index, 1))}
          />
        </div>
      ))}
    </section>
  );
}

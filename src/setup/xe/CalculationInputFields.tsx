/*
 * Lays out the inputs of the calculation as a table with places for front, rear and the whole car.
 * Figures that a person may set are inputs; those from the setup are plain text. Each input finds
 * its value by a dotted name, and hands back the whole calculation input with that one value
 * replaced, so the parent keeps the numbers while each cell keeps its own text.
 */
import { useState } from 'react';
import { lay, valueAt } from '../../api/edits/record-path.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { StyledInputSmall } from '../../ui/StyledInputSmall.tsx';
import type { CalculationInput } from './calculate.ts';

interface CalculationInputFieldsProps {
  calculationInput: CalculationInput;
  /**
   * Receives the figures from the setup along with the edited ones, since the change is laid into
   * the whole input.
   */
  setCalculationInput: (input: CalculationInput) => void;
}

/** What goes into the calculation. What comes from the setup is only shown. */
export function CalculationInputFields({ calculationInput, setCalculationInput }: CalculationInputFieldsProps) {
  const { mCar, kHeave, kHeaveMain, kHeaveTender, xTrack, xWheelbase } = calculationInput;
  const field = (name: string, label: string) => (
    <InputCell
      name={name}
      label={label}
      calculationInput={calculationInput}
      setCalculationInput={setCalculationInput}
    />
  );
  // Makes the first three places of a row: for 'kTyre' the label, then the inputs 'kTyre.F' and
  // 'kTyre.R'.
  const fields = (label: string, name: string) => [
    label,
    field(`${name}.F`, `${label} front`),
    field(`${name}.R`, `${label} rear`),
  ];
  // A rate of 0 or NaN shows as "-", because || passes over both.
  const rates = (axle: 'F' | 'R') => (
    <span className="block px-1.5 text-xs text-strong">
      {[kHeave, kHeaveMain, kHeaveTender].map((rate) => rate[axle] || '-').join(' / ')}
    </span>
  );
  // A row is its label and up to three cells. Shorter rows, such as the ride rates, leave the last
  // place undefined; the table reads just three places, so a fourth cell wouldn't show.
  const rows = [
    [...fields('Unsprung Mass [kg]', 'mUnsprung'), <NonEditableValueField prefix="Total Mass" value={mCar} />],
    ['Ride Rate (Heave/Main/Tender)', rates('F'), rates('R')],
    fields('Motion Ratio [-]', 'rHeave'),
    fields('Tyre Rate [N/m]', 'kTyre'),
    [
      'Track',
      <NonEditableValueField value={xTrack.F} />,
      <NonEditableValueField value={xTrack.R} />,
      <NonEditableValueField prefix="Wheelbase" value={xWheelbase} />,
    ],
    [
      ...fields('Roll Axis / Pitch Axis [m]', 'hRoll'),
      <div className="flex items-center gap-1">
        <span className="shrink-0 text-xs text-muted">Pitch:</span>
        {field('hPitch', 'Pitch axis')}
      </div>,
    ],
    [
      'Ref. G Long/Lat/Peak',
      field('gLongRef', 'Reference longitudinal g'),
      field('gLatRef', 'Reference lateral g'),
      field('gLatPeak', 'Peak lateral g'),
    ],
    fields('Total Travel', 'xTravel'),
  ];
  return (
    <GridStyledTable
      tableStyle="min-w-120 table-fixed"
      headerItems={[
        { label: 'Name', columnWidth: 'w-[30%]' },
        { label: 'Front' },
        { label: 'Rear' },
        { label: 'Total', columnWidth: 'w-[24%]' },
      ]}
      rowItems={rows.map(([label, ...cells]) => [
        { value: label, cellStyle: 'text-xs text-muted' },
        ...[0, 1, 2].map((place) => ({ value: cells[place], cellStyle: 'px-1' })),
      ])}
    />
  );
}

interface InputCellProps extends CalculationInputFieldsProps {
  /** "mUnsprung.F" */
  name: string;
  label: string;
}

/** Keeps what is typed as it is, and calculates with the number at its beginning. */
function InputCell({ name, label, calculationInput, setCalculationInput }: InputCellProps) {
  // 'mUnsprung.F' leads to ['mUnsprung', 'F'], and 'hPitch', which has no axle, to ['hPitch'].
  const path = name.split('.');
  // Read from the input only when the cell mounts. Were the text derived from the number each
  // time, a "1." on its way to "1.5" would turn into "1" while typing. It also means that a later
  // change of the number from outside doesn't show here.
  const [text, setText] = useState(() => String(valueAt(calculationInput, path)));
  // "1,35" is kept as text and calculated as 1.35; "0.5 m" counts as 0.5. Only the first comma is
  // replaced. Empty text gives NaN, which goes on into all results that depend on it until a
  // number is typed.
  function change(typed: string) {
    setText(typed);
    // Half of the team writes numbers with a comma.
    setCalculationInput(lay(calculationInput, path, Number.parseFloat(typed.replace(',', '.'))));
  }
  return (
    <StyledInputSmall
      aria-label={label}
      value={text}
      onChange={({ target }) => change(target.value)}
      inputMode="decimal"
      selectOnFocus
    />
  );
}

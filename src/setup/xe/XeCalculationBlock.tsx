/*
 * Joins what a person sets with what the setup gives, calculates, and shows the inputs, a summary
 * and, on demand, every result. An edit replaces personInput, which leads to a new merged input
 * and from there to a new result. Nothing here is written back to the setup.
 */
import { useMemo, useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { ChevronDown, ChevronRight } from '../../ui/icons.ts';
import { CalculationInputFields } from './CalculationInputFields.tsx';
import { calculate, type PersonInput, type SetupInput } from './calculate.ts';
import { startingInput } from './inputs.ts';
import { summaryRows } from './result-rows.ts';
import { ResultTable, SetupSheetXEGen1Calculations } from './SetupSheetXEGen1Calculations.tsx';

/** The calculation with its inputs, which begin afresh each time it shows. `setupInput` is the same while it holds the same. */
export function XeCalculationBlock({ setupInput }: { setupInput: SetupInput }) {
  // After the first edit this holds the setup's figures of that moment too, since the fields hand
  // back the whole input.
  const [personInput, setPersonInput] = useState<PersonInput>(startingInput);
  const [isOpen, setOpen] = useState(false);
  // The setup has to be spread last: its current figures then replace any older copies in
  // personInput.
  const input = useMemo(() => ({ ...personInput, ...setupInput }), [personInput, setupInput]);
  // Opening the details renders again but leaves input the same object, so nothing is calculated
  // anew.
  const result = useMemo(() => calculate(input), [input]);
  return (
    <div className="flex flex-col gap-2">
      <CalculationInputFields calculationInput={input} setCalculationInput={setPersonInput} />
      <h4 className="text-center font-semibold text-strong">Calculation Result</h4>
      <ResultTable rows={summaryRows(result, personInput.gLatPeak)} />
      <div className="flex items-center justify-center gap-1">
        Calculation Details
        <IconButton
          icon={isOpen ? ChevronDown : ChevronRight}
          label="Calculation Details"
          toolTip={isOpen ? 'Close' : 'Open'}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
      </div>
      {isOpen && <SetupSheetXEGen1Calculations result={result} calculationInput={personInput} />}
    </div>
  );
}

/*
 * Lists the calculations of the chassis specification with their results for the setup from the
 * context, in a folded table. A SheetCalculations object decides which are listed, how each is
 * worked out and what is said of a failure, so another kind of sheet can reuse the table by
 * passing its own. Results are worked out during rendering and aren't stored here.
 */
import { useMemo } from 'react';
import type { CalculationVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import type { ServerValue } from '../../domain/values.ts';
import { calculationsPaths } from '../../frame/base/paths.ts';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { Folded } from '../../ui/Folded.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Info, Pencil } from '../../ui/icons.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { type FlexSetup, useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { calculateForSetup, FAILED, unitOfResult } from './parts/setup-calculation.ts';

type Calculation = CalculationVars;

/** Which calculations a kind of sheet lists, and how it works them out. */
export interface SheetCalculations {
  /**
   * Asked before calculate, which therefore gets only calculations that this accepts.
   */
  isListed: (calculation: Calculation) => boolean;
  /**
   * Returns FAILED, compared by identity in the table, where there is no result to show.
   */
  calculate: (calculation: Calculation, setup: FlexSetup) => ServerValue;
  /** What is said of one that fails. */
  failure: string;
}

/**
 * Kept outside the components, so its functions stay the same between renders and the memoised
 * results hold. An object with functions made anew in each render would have everything calculated
 * again each time.
 */
const ofFlexibleSheet: SheetCalculations = {
  isListed: ({ type }) => type === 'CAR_SETUP',
  calculate: calculateForSetup,
  failure: 'Something went wrong with this calculation',
};

/** What the chassis specification works out from every setup. */
export const SetupSheetCalculations = ({ of = ofFlexibleSheet }: { of?: SheetCalculations }) => (
  <Folded title="Calculations:">
    <CalculationTable {...of} />
  </Folded>
);

function CalculationTable({ isListed, calculate, failure }: SheetCalculations) {
  const openPage = usePageOpener();
  // Where this is falsy, the button that creates a calculation and the pencils in the rows are
  // both left out.
  const openList = openPage(calculationsPaths.getIndexPath());
  const setup = useSetupFlexContext(({ carSetup }) => carSetup);
  // Inactive calculations count here but get no row below: with two listed and one of them active,
  // the table has one row, and with none active it shows its head alone instead of the message.
  const calculations = setup?.chassisSpec?.calculations?.filter(notNullish).filter(isListed);
  // Depends on the whole setup, since a calculation is given all of it and may read any value.
  const results = useMemo(
    () =>
      setup?.chassisSpec?.calculations?.flatMap((one) =>
        one?.isActive && isListed(one) ? { ...one, result: calculate(one, setup) } : [],
      ),
    [setup, isListed, calculate],
  );
  if (!calculations?.length)
    return (
      <div className="flex items-center gap-2 text-muted">
        No calculations created for this setup sheet.
        {openList && (
          <Button condensed onClick={openList}>
            Create new calculation
          </Button>
        )}
      </div>
    );
  return (
    <table className="w-full max-w-200 text-sm">
      <thead className="text-left text-2xs text-muted">
        <tr>
          <th className="px-2 font-normal">Name</th>
          <th className="px-2 font-normal">Result</th>
          <th>
            <span className="sr-only">Actions</span>
          </th>
        </tr>
      </thead>
      <tbody className="divide-y divide-line-soft border-y border-line-soft">
        {results?.map(({ _id, name, result, displayUnit }) => (
          <tr key={_id} className="h-6">
            <td className="px-2">{name}</td>
            <td className="px-2 wrap-anywhere tabular-nums">
              {result === FAILED ? (
                <Failure text={failure} />
              ) : typeof result === 'number' ? (
                <NonEditableValueField
                  value={result}
                  typedUnit={unitOfResult(result, displayUnit)}
                  className="w-fit px-0"
                />
              ) : (
                String(result ?? '')
              )}
            </td>
            <td className="w-8">
              {openList && (
                <IconButton
                  icon={Pencil}
                  label={`Edit ${name ?? 'calculation'}`}
                  onClick={openPage(calculationsPaths.getIdPath({ id: _id }))}
                />
              )}
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/**
 * The text comes from the kind of sheet, while the hint on the icon is the same for all kinds.
 */
const Failure = ({ text }: { text: string }) => (
  <span className="inline-flex items-center gap-1 text-error">
    {text}
    <Icon
      icon={Info}
      content="Check if you provided inputs for the requested variables and check for typos in your calculation."
    />
  </span>
);

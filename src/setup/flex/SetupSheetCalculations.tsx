import { useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { notNullish } from '../../domain/guards.ts';
import { calculationsPaths } from '../../frame/base/paths.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { DropDownIcon } from '../../ui/DropDownIcon.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Info, Pencil } from '../../ui/icons.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { calculateForSetup, FAILED } from './parts/setup-calculation.ts';

/** What the chassis specification works out from every setup. */
export function SetupSheetCalculations() {
  const [isOpen, setOpen] = useState(false);
  return (
    <section className="min-w-0">
      <h2 className="text-xs font-semibold text-strong">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="flex h-5 items-center gap-1 hover:bg-hover"
        >
          <DropDownIcon opened={isOpen} />
          Calculations:
        </button>
      </h2>
      {isOpen && <CalculationTable />}
    </section>
  );
}

function CalculationTable() {
  const navigate = useNavigate();
  const setup = useSetupFlexContext(({ carSetup }) => carSetup);
  const calculations = setup?.chassisSpec?.calculations?.filter(notNullish).filter(({ type }) => type === 'CAR_SETUP');
  const results = useMemo(
    () =>
      setup?.chassisSpec?.calculations?.flatMap((one) =>
        one?.type === 'CAR_SETUP' && one.isActive ? { ...one, result: calculateForSetup(one, setup) } : [],
      ),
    [setup],
  );
  if (!calculations?.length)
    return (
      <div className="flex items-center gap-2 text-muted">
        No calculations created for this setup sheet.
        <Button condensed onClick={() => navigate(calculationsPaths.getIndexPath())}>
          Create new calculation
        </Button>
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
        {results?.map(({ _id, name, result }) => (
          <tr key={_id} className="h-6">
            <td className="px-2">{name}</td>
            <td className="px-2 wrap-anywhere tabular-nums">
              {result === FAILED ? <Failure /> : String(result ?? '')}
            </td>
            <td className="w-8">
              <IconButton
                icon={Pencil}
                label={`Edit ${name ?? 'calculation'}`}
                onClick={() => navigate(calculationsPaths.getIdPath({ id: _id }))}
              />
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

const Failure = () => (
  <span className="inline-flex items-center gap-1 text-error">
    Something went wrong with this calculation
    <Icon
      icon={Info}
      content="Check if you provided inputs for the requested variables and check for typos in your calculation."
    />
  </span>
);

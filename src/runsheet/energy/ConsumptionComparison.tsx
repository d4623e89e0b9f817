/*
 * Sets three views of the same fuel side by side: the run sheet's calculated masses, the
 * dashboard's readings and the sums of the session. Calculated and dashboard rows take their
 * numbers straight from the run sheet in context and subtract end from start, while the session
 * row gets its sums from `sessionFuelSummary`. Only the dashboard readings can be typed here. They
 * save themselves through `RunSheetField`, and the difference beside them follows the run sheet.
 * The tooltip of the session row lists the runs behind its sums.
 */
import type { ReactNode } from 'react';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { Info } from '../../ui/icons.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { useToolTip } from '../../ui/useToolTip.tsx';
import { kilograms } from './consumptions.ts';
import { Group } from './Group.tsx';
import { narrowTable, rowName } from './narrow-table.ts';
import { sessionFuelSummary, startFormula, toOneDecimal } from './session-fuel.ts';
import { usePreviousRun, useSessionFuel } from './useOtherRuns.ts';

/** What the car has used by the calculation, by its dashboard, and over the session. */
export const ConsumptionComparison = () => (
  <Group title="Consumption Comparison" unit={<span className="@3xs:hidden">kg</span>}>
    <div className="flex flex-wrap items-start gap-x-6 gap-y-1">
      <table className={narrowTable}>
        <Heads of={['Start', 'End', 'Used']} />
        <tbody>
          <CalculatedRow />
          <DashboardRow />
        </tbody>
      </table>
      <table className={narrowTable}>
        <Heads of={['In', 'Drain', 'Used']} />
        <tbody>
          <SessionRow />
        </tbody>
      </table>
    </div>
  </Group>
);

/**
 * Shared by the head and the body rows, so that their three value columns stay in line. Change it
 * together with the number of heads.
 */
const columns = 'grid-cols-3';

/**
 * The texts are the React keys, so the heads of one table must differ. The empty cell stands above
 * the row names and goes away in a narrow container.
 */
const Heads = ({ of }: { of: string[] }) => (
  <thead>
    <tr className={columns}>
      <td className="@max-3xs:hidden" />
      {of.map((head) => (
        <th key={head} scope="col" className="h-4 px-1.5 text-right text-2xs font-normal text-muted">
          {head}
        </th>
      ))}
    </tr>
  </thead>
);

/**
 * The name is a `th` with row scope, so that a screen reader reads it out with each value of the
 * row.
 */
const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <tr className={columns}>
    <th scope="row" className={cn(rowName, 'pr-1 text-left font-normal text-muted')}>
      {label}
    </th>
    {children}
  </tr>
);

/**
 * The unit stands in one place at a time: beside the value in a wide container, and in the title
 * of the group once the container is narrower than `3xs`. Whoever changes one of the two
 * breakpoints must change the other.
 */
const Mass = ({ value, isResult }: { value?: number; isResult?: boolean }) => (
  <NonEditableValueField
    value={value}
    typedUnit={kilograms}
    suffix={<span className="@max-3xs:hidden">kg</span>}
    className={cn('min-w-17 @max-3xs:min-w-0 @max-3xs:gap-0 @max-3xs:px-0', isResult && 'font-medium')}
  />
);

function CalculatedRow() {
  const start = useRunSheetContext(({ runSheet }) => runSheet?.mFuelRunStart) ?? 0;
  const end = useRunSheetContext(({ runSheet }) => runSheet?.mFuelRunEnd) ?? 0;
  // `startFormula` serves twice: as the selector that is applied to the previous run, and, called
  // without a run, as the text for as long as there is no data from one.
  const { data: formula = startFormula() } = usePreviousRun(startFormula);
  return (
    <Row label="Calc">
      <td>
        <CustomTooltipWrapper content={formula}>
          <Mass value={toOneDecimal(start)} />
        </CustomTooltipWrapper>
      </td>
      <td>
        <Mass value={toOneDecimal(end)} />
      </td>
      <td>
        <Mass value={start - end} isResult />
      </td>
    </Row>
  );
}

function DashboardRow() {
  // Reads the same two paths that the fields below edit, so the difference follows each new value.
  // A missing reading counts as 0: with a start of 60 and no end yet, the row shows 60 as used.
  const start = useRunSheetContext(({ runSheet }) => runSheet?.dashboard?.mFuelRunStart) ?? 0;
  const end = useRunSheetContext(({ runSheet }) => runSheet?.dashboard?.mFuelRunEnd) ?? 0;
  // `as const` keeps 'number' and 'right' as literal types. As plain strings they wouldn't fit the
  // props of the field.
  const field = {
    type: 'number',
    typedUnit: kilograms,
    hideUnits: true,
    textAlign: 'right',
    className: 'w-16 @max-3xs:w-full',
  } as const;
  return (
    <Row label="Dash">
      <td className="pl-1">
        <RunSheetField name="dashboard.mFuelRunStart" {...field} aria-label="Dash Start" />
      </td>
      <td className="pl-1">
        <RunSheetField name="dashboard.mFuelRunEnd" {...field} aria-label="Dash End" />
      </td>
      <td>
        <Mass value={toOneDecimal(start - end)} isResult />
      </td>
    </Row>
  );
}

function SessionRow() {
  const runSheet = useRunSheetContext((view) => view.runSheet);
  const session = useSessionFuel();
  // Stays empty until both the run sheet and the session's runs are there. The cells then get no
  // number, unlike the rows above, which fall back to 0.
  const sums = runSheet && session && sessionFuelSummary(runSheet, session.runs, session.left);
  // Only the element is created here. The hooks of `RunLines` run once the tooltip renders it.
  const tip = useToolTip({ contentElement: <RunLines /> });
  return (
    <Row label="Session">
      <td>
        <Mass value={sums && toOneDecimal(sums.added)} />
      </td>
      <td>
        <Mass value={sums && toOneDecimal(sums.drained)} />
      </td>
      <td>
        <Mass value={sums && toOneDecimal(sums.used)} isResult />
      </td>
      <td>
        <button
          type="button"
          aria-label="Fuel of each run"
          className="grid size-6 place-items-center rounded-sm text-muted hover:text-strong"
          {...tip.anchor}
        >
          <Info size={14} aria-hidden />
        </button>
        {tip.toolTip}
      </td>
    </Row>
  );
}

/** Reads the later runs only when somebody asks. */
function RunLines() {
  const runSheet = useRunSheetContext((view) => view.runSheet);
  const session = useSessionFuel(true);
  if (!runSheet || !session) return 'Loading...';
  // Takes the lines from the same function as the sums in the row, so that both follow one
  // calculation.
  return sessionFuelSummary(runSheet, session.runs, session.left).lines.map((line) => <p key={line}>{line}</p>);
}

/*
 * Lists time, laps and distance for each driver, with the totals as the last row. A set of driver
 * ids holds who is unfolded, and an unfolded driver's row is followed by one row for each stint.
 * One helper makes the figure cells for drivers, stints and totals alike, which keeps the columns
 * in line.
 */
import { useState } from 'react';
import { FoldButton } from '../../../ui/FoldButton.tsx';
import { GridStyledTable } from '../../../ui/grid/GridStyledTable.tsx';
import { useRunPlannerContext } from '../RunPlannerContext.tsx';
import { formatSignedDuration } from './formatSignedDuration.tsx';
import { PlannerClock } from './PlannerClock.tsx';

const right = 'text-right whitespace-nowrap';

interface Figures {
  time: number;
  laps: number;
  mileage: number;
}

/** How much each driver drives. */
export function RunPlanDriverInfoTable() {
  const { drivers, totals } = useRunPlannerContext(({ driverData }) => driverData);
  const [open, setOpen] = useState<ReadonlySet<string>>(new Set());
  // Makes a new set each time, because React skips the update if it gets the same object back.
  const toggle = (id: string, isOpen: boolean) =>
    setOpen((before) => new Set(isOpen ? [...before, id] : [...before].filter((one) => one !== id)));
  // Distances come in metres: 12300 reads "12.30 km". The time cell needs no alignment here, as
  // `formatSignedDuration` brings its own.
  const figures = ({ time, laps, mileage }: Figures, look = '') => [
    { value: formatSignedDuration(time), cellStyle: look },
    { value: laps, cellStyle: `${right} ${look}` },
    { value: `${(mileage / 1000).toFixed(2)} km`, cellStyle: `${right} ${look}` },
  ];
  const rows = drivers.flatMap(({ _id, name, stints, totals }) => {
    const isOpen = open.has(_id);
    const driver = {
      key: _id,
      cells: [
        {
          value: (
            <FoldButton isOpen={isOpen} setOpen={(isOpen) => toggle(_id, isOpen)}>
              {name}
            </FoldButton>
          ),
        },
        ...figures(totals),
      ],
    };
    if (!isOpen) return [driver];
    // The run number in the key sets a stint apart from its driver's row, whose key is the bare
    // id.
    const ofStints = stints.map((stint) => ({
      key: `${_id} ${stint.NRun}`,
      cells: [
        {
          value: (
            <>
              Run {stint.NRun} - <PlannerClock time={stint.tStart?.getTime()} />-
              <PlannerClock time={stint.tEnd?.getTime()} />
            </>
          ),
          cellStyle: 'pl-6 text-current/70',
        },
        ...figures(stint, 'text-current/70'),
      ],
    }));
    return [driver, ...ofStints];
  });
  // Keys and rows are matched by position, so "totals" has to stand last in both lists.
  return (
    <GridStyledTable
      headerItems={[
        { label: 'Driver Info' },
        { label: 'Time', align: right },
        { label: 'Laps', align: right },
        { label: 'Mileage', align: right },
      ]}
      rowKeys={[...rows.map(({ key }) => key), 'totals']}
      rowItems={[...rows.map(({ cells }) => cells), [{ value: <strong>Totals</strong> }, ...figures(totals)]]}
    />
  );
}

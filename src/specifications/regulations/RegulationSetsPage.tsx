import { NumberCell } from '../fields/cells.tsx';
import { RowsField } from '../fields/RowsField.tsx';
import { boxColumn, numberColumn, textColumn } from '../fields/row-columns.tsx';
import type { UnitChoice } from '../version/units.ts';

/** Two figures of one kind below each other: a row has more than find room side by side. */
const pair = (label: string, unit: UnitChoice, names: Record<string, string>) => ({
  label,
  className: 'min-w-36',
  cell: (path: string) => (
    <div className="flex flex-col gap-1">
      {Object.entries(names).map(([prefix, name]) => (
        <NumberCell key={name} name={`${path}.${name}`} label={`${label}, ${prefix}`} prefix={prefix} unit={unit} />
      ))}
    </div>
  ),
});

const columns = [
  { ...textColumn('name', 'Name', { required: true }), className: 'min-w-36' },
  { ...numberColumn('massMin', 'Mass Min', { unit: 'masses' }), className: 'min-w-28' },
  pair('Ride Height Min', 'lengths', { Front: 'hRideFrontMin', Rear: 'hRideRearMin' }),
  pair('Running Mass Distribution', 'ratios', { Min: 'massDistRunningMin', Max: 'massDistRunningMax' }),
  pair('Static Mass Distribution', 'ratios', { Min: 'massDistStaticMin', Max: 'massDistStaticMax' }),
  { ...boxColumn('decommissioned', 'Decommissioned'), className: 'w-28' },
];

/** The tab of the limits that race series set, a row for each set of rules. The editor's Save stores them. */
export const RegulationSetsPage = () => (
  <div className="p-3">
    <RowsField
      name="regulationSets"
      title="Regulation Sets"
      columns={columns}
      newRow={{ name: '', decommissioned: false }}
      addText="Add Regulation Set"
      removeText="Remove Regulation Set"
    />
  </div>
);

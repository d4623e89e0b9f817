/*
 * Draws one select for each corner of the car, from which a single tyre is mounted. The row reads
 * the tyre records once and hands them to its selects. The option elements are built per list of
 * offered tyres and split by axle, and each select then takes the enabled or the disabled form of
 * an option, by whether the tyre is on the car already. A choice goes through RunChoice, which
 * writes the tyre and clears the set in one save.
 */
import { type Corner, corners } from '../../domain/corners.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { sortByName } from '../../domain/sorting.ts';
import type { TyreAtEvent } from '../../tyres/useTyresForEventContestantQuery.ts';
import { notRead, RunChoice } from './RunChoice.tsx';
import { TyreRow } from './TyreRow.tsx';
import { TyreWearExcelExportButton } from './TyreWearExcelExportButton.tsx';
import { useTyreComparison } from './tyre-comparison.ts';
import type { TyreRowViewProps, TyreTableRow } from './tyre-rows.ts';
import { useTyreRecords } from './useTyreRecords.ts';

/** Made once for all runs of a contestant at an event. */
const optionsOf = onceFor((tyres: readonly TyreAtEvent[]) => {
  // toSorted makes a copy, so the offered list, which others share, keeps its order.
  const sorted = tyres.toSorted(sortByName);
  const options = (axles: readonly TyreAtEvent['axle'][]) =>
    sorted
      .filter(({ axle }) => axles.includes(axle))
      .map(({ _id, name }) => ({
        _id,
        free: <option key={_id} value={_id} children={name} />,
        mounted: <option key={_id} value={_id} disabled children={name} />,
      }));
  // A tyre for BOTH axles, or with null for its axle, stands in both lists; a FRONT tyre stands
  // under F alone.
  return { F: options(['FRONT', 'BOTH', null]), R: options(['REAR', 'BOTH', null]) };
});

/** Puts single tyres on the car. */
export function RunTyreSelection({ row }: TyreRowViewProps) {
  const tyres = useTyreRecords();
  return (
    <TyreRow label={row.label} buttons={<TyreWearExcelExportButton />} className="col-span-2">
      {(corner) => <TyreCornerSelect corner={corner} row={row} {...tyres} />}
    </TyreRow>
  );
}

interface TyreCornerSelectProps extends ReturnType<typeof useTyreRecords> {
  corner: Corner;
  row: TyreTableRow;
}

function TyreCornerSelect({ corner, row, mounted, offered, others, isLoading, isError }: TyreCornerSelectProps) {
  // The mounted ids stand in the order of corners, so a corner's place finds its tyre.
  const tyreID = mounted[corners.indexOf(corner)];
  // The first letter of a corner is its axle: 'RL' takes the list R.
  const options = optionsOf(offered)[corner[0] as 'F' | 'R'];
  // It may be one for the other axle.
  const isListed = options.some(({ _id }) => _id === tyreID);
  // A select can only show a value that has an option. A mounted tyre outside this corner's list
  // is therefore looked up by id in both lists, to be shown by name but not offered.
  const other = isListed ? undefined : [...offered, ...others].find(({ _id }) => _id === tyreID);
  const hasChanged = useTyreComparison(corner, 'tyreID', row.highlightChanges);
  return (
    <RunChoice
      value={tyreID}
      name={`tyre${corner}.tyreID`}
      // Tyres picked by hand belong to no set.
      recordOf={(chosen) => ({ [`tyre${corner}`]: { tyreID: chosen || null }, tyreSetID: null })}
      hasChanged={hasChanged}
      aria-label={`${row.label ?? 'Tyre'} ${corner}`}
      testid={`runsheetfield-tyre${corner}.tyreID`}
      className="w-full"
    >
      <option value="" />
      {/* The field is there from the start: whoever goes on by key counts on it. */}
      {isLoading && tyreID && !other && <option value={tyreID} disabled children="Loading..." />}
      {other && <option value={other._id} disabled children={other.name} />}
      {isError && !offered.length && notRead}
      {options.map((option) => (mounted.includes(option._id) ? option.mounted : option.free))}
    </RunChoice>
  );
}

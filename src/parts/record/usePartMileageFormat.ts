/*
 * Works out the unit and the decimals for a part's mileage from the RunDistance source of its
 * chassis specification. Both have fallbacks, so callers get a complete format even while the
 * query is loading or disabled.
 */
import { useGetSpecInfosForPartEditPageQuery } from '../../api/generated/operations/GetSpecInfosForPartEditPage.ts';
import { returnDefaultDecimalsForDisplayUnitEnum } from '../../domain/display-units.ts';
import { trackedFormat } from '../../domain/tracked-value.ts';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import type { PartMileageFormat } from '../tracking/TrackingHistoryPanel.tsx';

interface Specified {
  specificationID: string | null;
  specification: { chassisSpecID: string | null } | null;
}

/** A part's mileage is shown as its chassis specification wants it, else in the person's own unit. */
export function usePartMileageFormat(part: Specified | null | undefined): PartMileageFormat {
  const partSpecID = part?.specificationID ?? '';
  const chassisSpecID = part?.specification?.chassisSpecID ?? '';
  const { data } = useGetSpecInfosForPartEditPageQuery(
    { partSpecID, chassisSpecID },
    { enabled: !!partSpecID && !!chassisSpecID },
  );
  // Counts only where RunDistance has no display unit; a person without a unit of their own gets
  // KILOMETRES.
  const ownUnit = useMileageUnit() ?? 'KILOMETRES';
  const chassisSpec = data?.chassisSpec;
  // Ends as an array in each case: a missing specification, one without trackingSources and a null
  // list all fall through to the empty one.
  const sources = (chassisSpec && 'trackingSources' in chassisSpec && chassisSpec.trackingSources) || [];
  const runDistance = sources.find((source) => source?.name === 'RunDistance');
  return {
    mileageUnit: trackedFormat({ name: 'RunDistance', displayUnit: runDistance?.displayUnit ?? ownUnit }).typedUnit,
    mileageDecimals:
      returnDefaultDecimalsForDisplayUnitEnum(runDistance?.sources?.[0]?.displayUnit ?? 'KILOMETRES') ?? 1,
  };
}

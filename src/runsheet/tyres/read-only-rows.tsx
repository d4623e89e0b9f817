/*
 * Shows tyre values that are worked out or looked up and can't be typed in: mileage before the
 * run, pressure build, minimum pressure and stagger. All but stagger hand TyreRow a function of
 * the corner. Where a value needs hooks for its corner, that function returns a cell component, so
 * the hooks run inside a component of their own. Stagger compares the two tyres of an axle and so
 * fills a TyreRowFrame with two values.
 */
import { useGetTyreStaggerForTyreBlockQuery } from '../../api/generated/operations/GetTyreStaggerForTyreBlock.ts';
import { useGetTyreTypesQuery } from '../../api/generated/operations/GetTyreTypes.ts';
import type { GetTyreStaggerForTyreBlockQuery, GetTyreTypesQuery } from '../../api/generated/types.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { TyreRow, TyreRowFrame } from './TyreRow.tsx';
import { getPressureBuild } from './tyre-corners.ts';
import { useTyreEventDefaults } from './tyre-event-defaults.ts';
import type { TyreFormat } from './tyre-formats.ts';
import type { TyreRowViewProps, TyreTableRow } from './tyre-rows.ts';
import { useLimitColours } from './useLimitColours.ts';
import { useMileageBefore } from './useMileageBefore.ts';
import { useMountedTyres } from './useMountedTyres.ts';

interface ValueCellProps {
  value?: number | string | null;
  format: TyreFormat;
  backgroundColour?: string | null;
  textColour?: string | null;
}

const ValueCell = ({ format, ...rest }: ValueCellProps) => (
  <NonEditableValueField {...rest} {...format} hideUnits textAlign="center" className="w-full" />
);

interface CornerCellProps {
  corner: Corner;
  row: TyreTableRow;
  format: TyreFormat;
}

export const PreRunMileageRow = ({ row, formats }: TyreRowViewProps) => (
  <TyreRow label={row.label}>{(corner) => <MileageCell corner={corner} row={row} format={formats.mileage} />}</TyreRow>
);

function MileageCell({ corner, row, format }: CornerCellProps) {
  // An unknown mileage becomes NaN, which compares as false with any limit and so can't reach one.
  // The field itself gets null in its place.
  const value = useMileageBefore(corner) ?? Number.NaN;
  return <ValueCell value={Number.isNaN(value) ? null : value} format={format} {...useLimitColours(value, row)} />;
}

export const PressureBuildRow = ({ row, formats }: TyreRowViewProps) => (
  <TyreRow label="Build">{(corner) => <BuildCell corner={corner} row={row} format={formats.pressure} />}</TyreRow>
);

function BuildCell({ corner, row, format }: CornerCellProps) {
  // A start of 150000 Pa and a post run pressure of 187000 Pa give 37000; if either is missing or
  // 0, the value is an empty text.
  const value = useRunSheetContext(({ runSheet }) => getPressureBuild(runSheet?.[`tyre${corner}`]));
  return <ValueCell value={value} format={format} {...useLimitColours(value, row)} />;
}

/**
 * The first type found in the order of corners stands for the whole set, so one tyre with a type
 * is enough. Empty types are passed over, and with none at all the result is undefined.
 */
const typeOfSet = ({ tyreSet }: GetTyreTypesQuery) =>
  corners.map((corner) => tyreSet?.[`tyre${corner}`]?.type).find((type) => !!type);

/**
 * The minimum follows the type of the run's set, not that of each mounted tyre. Until the type is
 * known, getMinimumPressure is asked with undefined.
 */
export function MinimumPressureRow({ row, formats }: TyreRowViewProps) {
  const { getMinimumPressure } = useTyreEventDefaults();
  const tyreSetID = useRunSheetContext(({ runSheet }) => runSheet?.tyreSetID);
  // The query is off without a set, so the fallback ID isn't sent.
  const { data: type } = useGetTyreTypesQuery(
    { tyreSetyID: tyreSetID ?? '' },
    { enabled: !!tyreSetID, select: typeOfSet },
  );
  return (
    <TyreRow label={row.label}>
      {(corner) => (
        <ValueCell
          value={tyreSetID ? getMinimumPressure(corner, type) : undefined}
          format={formats.pressure}
          backgroundColour={row.backgroundColor}
        />
      )}
    </TyreRow>
  );
}

/**
 * Keyed by tyre ID, so the order of the answer doesn't matter to the lookup by corner. Defined
 * outside the component, it stays the same function between renders.
 */
const circumferences = ({ tyres }: GetTyreStaggerForTyreBlockQuery) =>
  Object.fromEntries(tyres?.items?.map((tyre) => [tyre?._id, tyre?.CTyre]) ?? []);

/** How much bigger the right tyre is than the left one; nothing unless both are measured. */
const getStagger = (left?: number | null, right?: number | null) => (left && right ? right - left : undefined);

/**
 * Shows the front axle above the rear one. A left tyre of 2.05 and a right one of 2.08 give 0.03;
 * a smaller right tyre gives a negative value.
 */
export function TyreStaggerRow({ row, formats }: TyreRowViewProps) {
  const tyreIDs = useMountedTyres();
  const { data } = useGetTyreStaggerForTyreBlockQuery(
    { tyreIDs: tyreIDs.filter(Boolean) },
    { enabled: tyreIDs.some(Boolean), select: circumferences },
  );
  // This relies on useMountedTyres keeping the order FL, FR, RL, RR; another order would pair the
  // wrong tyres.
  const [FL, FR, RL, RR] = tyreIDs.map((id) => data?.[id]);
  return (
    <TyreRowFrame label="Stagger">
      <div className="flex flex-col gap-0.5">
        {[getStagger(FL, FR), getStagger(RL, RR)].map((value, place) => (
          <ValueCell key={place} value={value} format={formats.stagger} backgroundColour={row.backgroundColor} />
        ))}
      </div>
    </TyreRowFrame>
  );
}

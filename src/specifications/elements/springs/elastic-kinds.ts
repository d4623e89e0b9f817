/*
 * Builds the kinds for springs, helper springs, rebound springs, torsion bars and bump rubbers
 * with one factory. They share the form and the way they are created, and differ in type, list and
 * query. Bump rubbers also have their own wording and no stiffness column, and torsion bars show
 * their stiffness in another unit.
 */
import type { ElasticSpecVars } from '../../../api/generated/types.ts';
import type { CachedName } from '../../../api/query-names.ts';
import { plainText } from '../../../domain/numbers.ts';
import type { ChassisSpec } from '../../version/chassis-spec.ts';
import { decommissionedColumn, locationColumns, nameColumn } from '../columns.ts';
import type { ElementKind } from '../element-kind.ts';
import { ElasticSpecForm } from './ElasticSpecForm.tsx';

type ElasticType = NonNullable<ElasticSpecVars['elasticType']>;

/**
 * The type and the list must belong together. Only bump rubbers are checked against their type, so
 * another kind with the wrong list would show the wrong elements.
 */
interface Elastic {
  elasticType: ElasticType;
  list: 'bumpRubberSpecs' | 'helperSpringSpecs' | 'reboundSpringSpecs' | 'springSpecs' | 'torsionBarSpecs';
  shownBy: CachedName;
}

/** In SI, as it is stored; the last digits are only traces of its conversion. */
const rateColumn = (unit: string, width: number) => ({
  field: 'kSpring' as const,
  headerName: 'Stiffness',
  type: 'figures',
  filter: false,
  width,
  // Eight significant digits are kept: 99999.999999997 becomes "100000.00", which Number turns
  // into 100000 before it is written out. Without this step the column would show the long tail.
  // Only null is caught here, and it gives an empty cell.
  valueFormatter: ({ value }: { value: number | null }) =>
    value === null ? '' : `${plainText(Number(value.toPrecision(8)))} ${unit}`,
});

/**
 * Takes the three things that differ and derives the rest from elasticType.
 */
function elasticKind({ elasticType, list, shownBy }: Elastic): ElementKind<ElasticSpecVars> {
  const isRubber = elasticType === 'BUMP_RUBBER';
  // A torsion bar resists an angle, so its rate is a torque per radian; the others have a force
  // per metre. The column is made for a bump rubber too but left out of its list.
  const rate = elasticType === 'TORSION_BAR' ? rateColumn('N·m/rad', 140) : rateColumn('N/m', 116);
  return {
    type: 'ELASTIC',
    // For bump rubbers, entries of another elastic type are dropped, and null entries with them.
    // The other kinds pass their list on as it is, so null entries may still be in it.
    listOf: (chassisSpec: ChassisSpec) =>
      isRubber ? chassisSpec[list]?.filter((one) => one?.elasticType === elasticType) : chassisSpec[list],
    shownBy: [shownBy],
    columns: [nameColumn, ...(isRubber ? [] : [rate]), ...locationColumns, decommissionedColumn],
    emptyText: isRubber ? 'No bump rubber specs created yet!' : 'No spring specs created yet!',
    addText: isRubber ? 'Add Bump Rubber' : 'Add Spring',
    presets: [{ values: { readingsAllowable: [] } }],
    // Of a whole set of springs, most fit at the same places.
    keptFields: ['readingsAllowable'],
    isFilledLater: true,
    // The type goes in as it is spelled in the data, so the title reads "Create HELPER_SPRING
    // Spec".
    createTitle: () => `Create ${elasticType} Spec`,
    // Unlike the powertrain kinds, the title names the element that is open, so it needs a
    // function instead of a fixed text.
    editTitle: ({ name }) => `Edit ${name ?? ''}`,
    Fields: ElasticSpecForm,
    isWide: true,
    besides: { elasticType, allowableSockets: [] },
    created: 'Spring specification Created',
    notCreated: 'Unable to create Spring specification',
    updated: ({ name }) => `Elastic element '${name ?? ''}' updated`,
    notUpdated: 'Unable to update Elastic element',
  };
}

export const springKind = elasticKind({
  elasticType: 'SPRING',
  list: 'springSpecs',
  shownBy: 'GetChassisSpringSpecById',
});
export const helperSpringKind = elasticKind({
  elasticType: 'HELPER_SPRING',
  list: 'helperSpringSpecs',
  shownBy: 'GetChassisHelperSpringSpecById',
});
export const reboundSpringKind = elasticKind({
  elasticType: 'REBOUND_SPRING',
  list: 'reboundSpringSpecs',
  shownBy: 'GetChassisReboundSpringSpecById',
});
/**
 * The one kind whose stiffness column is in N·m/rad.
 */
export const torsionBarKind = elasticKind({
  elasticType: 'TORSION_BAR',
  list: 'torsionBarSpecs',
  shownBy: 'GetChassisTorsionBarSpecById',
});
/**
 * The one kind whose list is filtered by type.
 */
export const bumpRubberKind = elasticKind({
  elasticType: 'BUMP_RUBBER',
  list: 'bumpRubberSpecs',
  shownBy: 'GetChassisBumpRubberSpecById',
});

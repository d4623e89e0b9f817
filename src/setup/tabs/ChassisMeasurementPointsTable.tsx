/*
 * Shows chassis measurement points in an editable grid, one row to a point, with three coordinates
 * and three parts of its direction. The columns depend on the length unit alone; the rows come
 * straight from the caller. Each value cell joins the point's id with the dotted name of one
 * value, and binds an input to that place in the setup. Whether the input can be edited is read
 * from the setup context, cell by cell.
 */
import type { ColDef, ICellRendererParams } from 'ag-grid-community';
import { useMemo } from 'react';
import { chassisPointPath } from '../../api/edits/part-values.ts';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { AllChassisMeasurementSpecVars } from '../../api/generated/types.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { Table } from '../../ui/grid/Table.tsx';
import { FlexSetupSheetField } from '../flex/FlexSetupSheetField.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';

type Point = AllChassisMeasurementSpecVars;

interface ChassisMeasurementPointsTableProps {
  measurementSpecs: Point[];
  lengthUnit: EnumLengthUnit;
}

/**
 * An empty displayName falls through to name just as null does, because || passes over both; a
 * point with neither reads ''.
 */
const nameOf = ({ displayName, name }: Point) => displayName || name || '';

/** One group of measurement points, each with its place and its direction. */
export function ChassisMeasurementPointsTable({ measurementSpecs, lengthUnit }: ChassisMeasurementPointsTableProps) {
  // columnsFor builds new objects at each call, so they are kept until the unit changes; otherwise
  // the grid would get new columns at each render.
  const columns = useMemo(() => columnsFor(lengthUnit), [lengthUnit]);
  // The grid grows with its rows up to 60% of the window: three points ask for 60 + 3 * 24 =
  // 132px. Beyond that limit the rows scroll inside it.
  return (
    <div style={{ height: `min(60vh, ${60 + measurementSpecs.length * 24}px)` }}>
      <Table<Point>
        narrowGrid
        hideMenuButton
        preventResize
        rowData={measurementSpecs}
        columnDefs={columns}
        getRowId={({ data }) => data._id}
        overlayNoRowsTemplate="No custom measurements defined for this chassis yet!"
      />
    </div>
  );
}

function columnsFor(unit: EnumLengthUnit): ColDef<Point>[] {
  const length: TypedUnit = { type: 'LENGTH', unit };
  // Leaving out typedUnit marks a value without a unit, whose head reads "I [-]". The axis alone
  // can serve as colId because x, y, z and I, J, K are all different.
  const valueColumn = (axis: string, group: string, typedUnit?: TypedUnit): ColDef<Point> => ({
    colId: axis,
    headerName: `${axis} [${typedUnit ? suffixForLength(unit) : '-'}]`,
    type: 'numericColumn',
    maxWidth: 110,
    minWidth: 60,
    cellClass: 'px-0.5!',
    flex: 1,
    sortable: false,
    filter: false,
    // The grid's type allows a row without data, for which nothing is drawn. The name put together
    // here is, for example, 'location.coordinates.x'.
    cellRenderer: ({ data }: ICellRendererParams<Point>) =>
      data && <PointValue point={data} name={`${group}.${axis}`} axis={axis} typedUnit={typedUnit} />,
  });
  return [
    { field: 'name', headerName: 'Name', valueGetter: ({ data }) => data && nameOf(data), flex: 3, minWidth: 112 },
    ...['x', 'y', 'z'].map((axis) => valueColumn(axis, 'location.coordinates', length)),
    ...['I', 'J', 'K'].map((axis) => valueColumn(axis, 'orientation.rotation')),
  ];
}

interface PointValueProps {
  point: Point;
  /** Where the measurement holds it. */
  name: string;
  axis: string;
  typedUnit?: TypedUnit;
}

function PointValue({ point, name, axis, typedUnit }: PointValueProps) {
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  // The right to edit isn't enough: without a chassis assembly in the setup the values stay
  // read-only.
  const hasAssembly = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisAssemblyID);
  const path = useMemo(() => chassisPointPath(point._id, name), [point._id, name]);
  return (
    <div className="flex h-full items-center">
      <FlexSetupSheetField
        name={`chassisMeasurements.${point._id}.${name}`}
        path={path}
        type="number"
        typedUnit={typedUnit}
        hideUnits
        quiet
        textAlign="right"
        aria-label={`${nameOf(point)} ${axis}`}
        userCanEdit={userCanEdit && hasAssembly}
        isForwarded={false}
      />
    </div>
  );
}

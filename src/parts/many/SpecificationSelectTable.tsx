/*
 * Lists the specifications that match the filters, with a checkbox in each row that behaves like a
 * single choice. The query gives the specifications, a second source adds version texts to their
 * names, and the chosen ID from the caller decides which box is ticked. A click goes through the
 * grid context to the caller, whose new ID then comes back as a prop and rebuilds the rows.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import type { EnumSpecificationType } from '../../api/generated/enumerations/EnumSpecificationType.ts';
import { useGetChassisSpecificationsByTypeQuery } from '../../api/generated/operations/GetChassisSpecificationsByType.ts';
import { versionText } from '../../domain/version-text.ts';
import { Table } from '../../ui/grid/Table.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { useChassisSpecs } from '../fields/useChassisSpecs.ts';
import { specificationOptions } from './specificationOptions.ts';

interface Row {
  _id: string;
  name: string | null;
  isChosen: boolean;
}

/**
 * The columns are defined once outside the component, so their cells can't close over its props
 * and get the callback this way.
 */
interface Context {
  choose: (id: string) => void;
}

/**
 * Ticking another row replaces the choice, because a single ID is held; clicking the ticked row
 * sends the empty text.
 */
const ChoiceCell = ({ data, context }: { data: Row; context: Context }) => (
  <StyledCheckBox
    aria-label={`Select ${data.name ?? ''}`}
    checked={data.isChosen}
    onChange={() => context.choose(data.isChosen ? '' : data._id)}
  />
);

const columns: ColDef<Row>[] = [
  { field: 'name', flex: 1, filter: true },
  { field: 'isChosen', headerName: 'Select', width: 90, cellRenderer: ChoiceCell },
];

interface SpecificationSelectTableProps {
  chassisSpecID?: string;
  type?: EnumSpecificationType;
  chosenID: string;
  /** Gets the empty text when the choice is taken back. */
  choose: (id: string) => void;
}

/** One of all specifications that these filters leave. */
export function SpecificationSelectTable({ chassisSpecID, type, chosenID, choose }: SpecificationSelectTableProps) {
  // Both filters are part of the query variables, so changing one asks for another list.
  const { data, isLoading } = useGetChassisSpecificationsByTypeQuery(
    { chassisSpecID, type },
    { select: specificationOptions },
  );
  const chassisSpecs = useChassisSpecs();
  // Rows are rebuilt when the choice changes too, as the tick is part of the row.
  const rows = useMemo(() => {
    // All versions of a chassis have one name.
    const versions = new Map(chassisSpecs?.map((spec) => [spec._id, versionText(spec)]));
    // A name "Front" with the version text "v2" becomes "Front - v2". If either is missing, the
    // other stands alone without the dash.
    const nameOf = ({ _id, name }: { _id: string; name: string | null }) =>
      [name, versions.get(_id)].filter(Boolean).join(' - ');
    // Stays undefined until there is an answer, which is not the same as an empty list.
    return data?.map((spec): Row => ({ _id: spec._id, name: nameOf(spec), isChosen: spec._id === chosenID }));
  }, [data, chassisSpecs, chosenID]);
  // Keeps the same object for as long as choose is the same function.
  const context = useMemo((): Context => ({ choose }), [choose]);
  return (
    <div className="h-96">
      <Table<Row>
        tableTitle="Specifications"
        hideMenuButton
        preventResize
        columnDefs={columns}
        rowData={rows}
        loading={isLoading}
        overlayNoRowsTemplate="No specifications of this type yet"
        context={context}
        getRowId={({ data }) => data._id}
      />
    </div>
  );
}

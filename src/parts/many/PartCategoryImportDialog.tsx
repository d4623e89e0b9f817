/*
 * Lets somebody read a file of part categories, pick parts from one category and create them. The
 * text is parsed into a map from category to parts; the chosen category yields candidates, the
 * candidates yield table rows, and ticking rows fills `picked`. Saving sends `picked`, not the
 * rows. The status goes into a candidate before it is picked, whereas the specification is added
 * to all picked parts at saving. References that were refused come back from `usePartImport` and
 * mark their rows.
 */
import type { ColDef } from 'ag-grid-community';
import { useCallback, useMemo, useState } from 'react';
import { EnumSpecificationType } from '../../api/generated/enumerations/EnumSpecificationType.ts';
import { useGetChassisSpecificationsByTypeQuery } from '../../api/generated/operations/GetChassisSpecificationsByType.ts';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { Button } from '../../ui/Button.tsx';
import { ChassisSpecOptions } from '../fields/ChassisSpecOptions.tsx';
import { PartStatusOptions } from '../fields/PartStatusOptions.tsx';
import { ImportedPartsTable, type ImportedRow } from './ImportedPartsTable.tsx';
import { ImportChoice, PartImportModal } from './PartImportModal.tsx';
import { PartImportSummary } from './PartImportSummary.tsx';
import { type CategoryPart, parsePartCategoryFile } from './parsePartCategoryFile.ts';
import { specificationOptions } from './specificationOptions.ts';
import { usePartImport } from './usePartImport.ts';

/**
 * One item of a category, as it will be created. Item 'Disc' of part '12' in category 'Brakes'
 * gives reference 'Disc', part number '12', manufacturer part id 'Brakes' and display name 'Brakes
 * - Disc'.
 */
interface Candidate {
  reference: string;
  partNumber: string;
  manufacturerPartID: string;
  displayName: string;
  /**
   * Left out altogether while no status is chosen, rather than sent with an empty id.
   */
  partStatus?: { userEnumPartStatusID: string };
}

type Row = ImportedRow & Pick<Candidate, 'partNumber' | 'manufacturerPartID'>;

/**
 * Kept outside the component so that the table's memoized column definitions are not rebuilt on
 * each render.
 */
const columns: ColDef<Row>[] = [
  { field: 'partNumber', headerName: 'part Number', flex: 1 },
  { field: 'manufacturerPartID', headerName: 'manufacturerPartID', flex: 1 },
];

const noFile: ReadonlyMap<string, CategoryPart[]> = new Map();

/** What a category offers; each takes the status that is chosen when it is picked. */
const candidatesOf = (category: string, parts: readonly CategoryPart[], statusID: string): Candidate[] =>
  parts.flatMap((part) =>
    part.Items.map((item) => ({
      reference: item.Name,
      partNumber: part.Name,
      manufacturerPartID: category,
      displayName: `${category} - ${item.Name}`,
      ...(statusID && { partStatus: { userEnumPartStatusID: statusID } }),
    })),
  );

/** Creates those parts of a category file that are picked. */
export function PartCategoryImportDialog({ open, setOpen }: RowDialogProps) {
  const [categories, setCategories] = useState(noFile);
  const [chassisSpecID, setChassisSpecID] = useState('');
  const [type, setType] = useState('');
  // Belongs to the chosen chassis and type, and is emptied when either changes.
  const [specificationID, setSpecificationID] = useState('');
  const [statusID, setStatusID] = useState('');
  const [category, setCategory] = useState('');
  /** Nothing until something is picked: Save then has nothing to do. */
  const [picked, setPicked] = useState<Candidate[]>();
  const { importParts, refused, ...progress } = usePartImport(() => setOpen(false));
  // Waits until both chassis and type are chosen. That also keeps the cast honest: the empty
  // string never reaches the server as a type.
  const { data: specifications } = useGetChassisSpecificationsByTypeQuery(
    { chassisSpecID, type: type as EnumSpecificationType },
    { enabled: !!chassisSpecID && !!type, select: specificationOptions },
  );
  // Rebuilt when the status changes, which makes new objects but leaves those already in `picked`
  // with their earlier status.
  const candidates = useMemo(
    () => candidatesOf(category, categories.get(category) ?? [], statusID),
    [category, categories, statusID],
  );
  const rows = useMemo(() => {
    // Matched by reference, not by object, because the candidates are new objects after a change
    // of status and the ticks would otherwise vanish.
    const isPicked = new Set(picked?.map(({ reference }) => reference));
    // The row id is the place in `candidates`, which `toggle` uses to find the candidate again.
    return candidates.map(
      ({ reference, partNumber, manufacturerPartID }, place): Row => ({
        _id: String(place),
        reference,
        partNumber,
        manufacturerPartID,
        isChosen: isPicked.has(reference),
        isRefused: refused.has(reference),
      }),
    );
  }, [candidates, picked, refused]);
  const count = picked?.length ?? 0;
  // Unticking removes by reference; ticking appends the candidate at the row's place, so row '3'
  // adds `candidates[3]`. Hence the callback must be renewed together with `candidates`, or a
  // place would point into an old list.
  const toggle = useCallback(
    ({ _id, reference, isChosen }: ImportedRow) =>
      setPicked((picked = []) =>
        isChosen ? picked.filter((one) => one.reference !== reference) : [...picked, candidates[Number(_id)]],
      ),
    [candidates],
  );

  function read(text: string) {
    try {
      // Parsing comes first: if it throws, no state has been set, and the earlier file, its
      // category and what was picked all remain.
      setCategories(parsePartCategoryFile(text));
      // What was picked was in the file before.
      setCategory('');
      setPicked(undefined);
    } catch (error) {
      logger.error('Reading the part categories failed', error);
      showErrorNotification('This file has no part categories');
    }
  }
  return (
    <PartImportModal
      {...progress}
      open={open}
      setOpen={setOpen}
      fileType="vlmpar"
      readFile={read}
      onSave={() =>
        picked && importParts(picked.map((part) => ({ ...part, ...(specificationID && { specificationID }) })))
      }
    >
      <div className="grid grid-cols-3 gap-2">
        <ImportChoice
          label="Select Chassis Spec"
          value={chassisSpecID}
          onChoose={(id) => {
            // A specification of the former chassis would no longer be in the list, yet would
            // still be added to the parts at saving.
            setChassisSpecID(id);
            setSpecificationID('');
          }}
        >
          <option value="" />
          <ChassisSpecOptions />
        </ImportChoice>
        <ImportChoice
          label="Select Spec Type"
          value={type}
          onChoose={(chosen) => {
            // For the same reason as with the chassis: the list of specifications depends on the
            // type too.
            setType(chosen);
            setSpecificationID('');
          }}
        >
          <option value="" />
          {Object.values(EnumSpecificationType).map((one) => (
            <option key={one}>{one}</option>
          ))}
        </ImportChoice>
        <ImportChoice label="Select Spec" value={specificationID} onChoose={setSpecificationID}>
          <option value="" />
          {specifications?.map(({ _id, name }) => (
            <option key={_id} value={_id}>
              {name}
            </option>
          ))}
        </ImportChoice>
        <ImportChoice label="Select Part Status" value={statusID} onChoose={setStatusID}>
          <PartStatusOptions />
        </ImportChoice>
        <ImportChoice
          label="Select Part Catgory"
          value={category}
          onChoose={(name) => {
            // Picks hold for one category. Kept, they would be created without being visible in
            // the table.
            setCategory(name);
            setPicked(undefined);
          }}
        >
          <option value="" />
          {[...categories.keys()].map((name) => (
            <option key={name}>{name}</option>
          ))}
        </ImportChoice>
      </div>
      <div className="flex items-center gap-2">
        <Button onClick={() => setPicked(category ? candidates : undefined)}>Select All</Button>
        <Button onClick={() => setPicked(undefined)}>Unselect All</Button>
        <PartImportSummary count={count} doubts={[['without a specification', specificationID ? 0 : count]]} />
      </div>
      <ImportedPartsTable<Row>
        rows={rows}
        columns={columns}
        toggle={toggle}
        emptyText={categories.size ? 'Select a part category' : undefined}
      />
    </PartImportModal>
  );
}

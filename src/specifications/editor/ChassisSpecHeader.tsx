/*
 * Draws what stands above the editor's tabs: naming, release date, sheet styles, reference package
 * and two checkboxes, with the buttons for models and import. The fields write to the form around
 * them, while the context tells the id and whether the version is read-only. The id 'create' marks
 * a version that isn't stored yet: its name can be typed, Decommissioned is left out and no
 * reference packages are asked for. The choices for styles and packages come from queries made
 * here.
 */
import { useMemo } from 'react';
import { EnumSimModelType } from '../../api/generated/enumerations/EnumSimModelType.ts';
import { useGetBuildSheetStyleListForChassisSpecQuery } from '../../api/generated/operations/GetBuildSheetStyleListForChassisSpec.ts';
import { useGetPackageForPackageEditPageByIdQuery } from '../../api/generated/operations/GetPackageForPackageEditPageById.ts';
import { useGetReferencePackagesForChassisSpecQuery } from '../../api/generated/operations/GetReferencePackagesForChassisSpec.ts';
import { useGetSetupSheetStyleListQuery } from '../../api/generated/operations/GetSetupSheetStyleList.ts';
import { notNullish } from '../../domain/guards.ts';
import { TreeFormRow } from '../../records/TreeFormRow.tsx';
import { DateTimeFormField } from '../../ui/stateful-form/DateTimeFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledSelect } from '../../ui/stateful-form/StyledSelect.tsx';
import { SpecField } from '../fields/SpecField.tsx';
import { SpecListImportButton } from '../import/SpecListImportButton.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { CanopyActions } from './CanopyActions.tsx';

/**
 * The list as a whole may be missing and may also hold nulls, so useStyleItems has to deal with
 * both.
 */
type Styles = readonly ({ _id: string; name: string | null } | null)[] | null | undefined;

/**
 * Gives undefined while there is no list and [] for an empty one, so the two stay apart for
 * TreeFormRow. Nulls are dropped and a missing name becomes '': [{ _id: 's1', name: null }, null]
 * gives [{ value: 's1', label: '' }]. The memo keeps the same array until the list changes,
 * instead of making a new one at each render.
 */
const useStyleItems = (styles: Styles) =>
  useMemo(() => styles?.filter(notNullish).map(({ _id, name }) => ({ value: _id, label: name ?? '' })), [styles]);

/** What a version is called and what goes with it: it stands over all tabs. */
export function ChassisSpecHeader() {
  const { id, isReadOnly } = useChassisSpecContext();
  // Opening the name field for stored versions wouldn't be enough to let them be renamed:
  // StoredSpecForm takes the name out of what it sends.
  const isNew = id === 'create';
  const setupSheets = useGetSetupSheetStyleListQuery();
  const buildSheets = useGetBuildSheetStyleListForChassisSpecQuery();
  const setupStyles = useStyleItems(setupSheets.data?.setupSheetStyles?.items);
  const buildStyles = useStyleItems(buildSheets.data?.buildSheetStyles?.items);
  return (
    <>
      <div className="grid grid-cols-2 gap-x-4 max-lg:grid-cols-1">
        <div className="grid grid-cols-[3fr_2fr] gap-x-4">
          <SpecField
            name="name"
            label="Name"
            required
            disabled={!isNew}
            toolTip={isNew ? undefined : 'The name cannot be changed after creation'}
          />
          <SpecField name="version" label="Version" />
        </div>
        <div className="grid grid-cols-[3fr_2fr_2fr] gap-x-4">
          <DateTimeFormField name="releaseDate" label="Release Date" disabled={isReadOnly} />
          <SimModelType />
          <SpecField name="canopyVersion" label="Canopy Sim Version" />
        </div>
      </div>
      <div className="grid grid-cols-[minmax(0,2fr)_minmax(0,1fr)_minmax(0,1fr)] gap-x-4 gap-y-2 max-lg:grid-cols-2 max-lg:*:first:col-span-2">
        <TreeFormRow
          name="setupSheetStyleIDs"
          label="Setup Sheet Style"
          data={setupStyles}
          isError={setupSheets.isError}
          isReadOnly={isReadOnly}
          overflowSelection
        />
        <TreeFormRow
          name="buildSheetStyleIDs"
          label="Build Sheet Styles"
          data={buildStyles}
          isError={buildSheets.isError}
          isReadOnly={isReadOnly}
          overflowSelection
        />
        <CopyReferencePackage />
      </div>
      <div className="flex flex-wrap items-center gap-x-6">
        <div className="flex gap-6">
          {!isNew && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
          <SpecField name="simulationAvailable" label="Simulation Available" as="checkbox" />
        </div>
        <div className="ml-auto flex flex-wrap gap-2">
          <CanopyActions />
          <SpecListImportButton />
        </div>
      </div>
    </>
  );
}

/** Stored as a list, of which one is chosen. */
function SimModelType() {
  const { isReadOnly } = useChassisSpecContext();
  const { value, ref, error, onChange, onBlur } = useStatefulField('modelTypes');
  // onChange gets a list of one, so a choice replaces whatever the list held before.
  return (
    <StyledSelect
      ref={ref}
      label="Sim Model Type"
      errorMessage={error}
      canFail
      disabled={isReadOnly}
      value={value ?? ''}
      onChange={({ currentTarget }) => onChange([currentTarget.value])}
      onBlur={onBlur}
    >
      {Object.values(EnumSimModelType).map((type) => (
        <option key={type}>{type}</option>
      ))}
    </StyledSelect>
  );
}

/**
 * Offers the packages of this version, and puts the stored choice in front when it isn't among
 * them. This takes up to two queries, the second of which waits for the first to show that the
 * package is missing.
 */
function CopyReferencePackage() {
  const { id, data: spec } = useChassisSpecContext();
  // Nothing is stored under 'create', so the query is held back and own stays undefined.
  const { data } = useGetReferencePackagesForChassisSpecQuery({ chassisSpecID: id }, { enabled: id !== 'create' });
  const own = data?.packages?.items?.filter(notNullish);
  // A new version keeps the choice of the one before, whose packages it isn't offered.
  const storedID = spec?.copyReferencePackageID ?? '';
  // Waits for own, or each stored choice would count as missing while the list loads. With
  // storedID 'p9' and own holding p1 and p2 it is true; with no stored choice, '' makes it false.
  const isMissing = !!storedID && !!own && !own.some(({ _id }) => _id === storedID);
  // The hook has to run at each render, and enabled keeps it from asking with an empty id.
  const stored = useGetPackageForPackageEditPageByIdQuery({ id: storedID }, { enabled: isMissing }).data?.package;
  // The stored package is added just when it is missing, so it doesn't appear twice. Without its
  // option, the select couldn't show the value that the form holds.
  const packages = [...(isMissing && stored ? [stored] : []), ...(own ?? [])];
  return (
    <SpecField name="copyReferencePackageID" label="Copy Reference Package" as="select">
      <option value="">{packages.length ? '\u00a0' : 'No Reference Packages'}</option>
      {packages.map(({ _id, name }) => (
        <option key={_id} value={_id}>
          {name}
        </option>
      ))}
    </SpecField>
  );
}

/*
 * Lets a person narrow the drive files by type. The types come from the server, and until they are
 * there a loading or error state takes the place of the select. The choice itself lives in the
 * parent.
 */
import { useGetUserEnumSimulationDriveFileTypeQuery } from '../../api/generated/operations/GetUserEnumSimulationDriveFileType.ts';
import { notNullish } from '../../domain/guards.ts';
import { DataState } from '../../ui/DataState.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';

interface DriveFileTypeFilterProps {
  /** Ids; without any, all types show. */
  driveFileTypeFilter: string[];
  setDriveFileTypeFilter: (types: string[]) => void;
}

export function DriveFileTypeFilter({ driveFileTypeFilter, setDriveFileTypeFilter }: DriveFileTypeFilterProps) {
  const { data, isError } = useGetUserEnumSimulationDriveFileTypeQuery();
  if (!data) return <DataState data={undefined} isError={isError} loading="Loading Drive File Types..." />;
  // Nulls have to go first, because the "in" operator throws on them. An entry without an id
  // couldn't serve as an option.
  const types = data.userEnums?.items?.filter(notNullish).filter((type) => '_id' in type) ?? [];
  return (
    <PlainCustomSelect
      select="multiple"
      label="Filter drive file type"
      options={types.map(({ _id, name }) => ({ value: _id, label: name ?? '' }))}
      value={driveFileTypeFilter}
      onChange={setDriveFileTypeFilter}
    />
  );
}

/*
 * Offers the packages that have a chassis specification in a table where at most one can be
 * ticked. The query answer is narrowed by a selector, and the type of its result also serves as
 * the type of the choice that the page holds. The table keeps no state: it reads the choice from
 * its props and reports each change upwards.
 */
import { useGetPackagesForApplyPackagesPageQuery } from '../../api/generated/operations/GetPackagesForApplyPackagesPage.ts';
import type { GetPackagesForApplyPackagesPageQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { versionText } from '../../domain/version-text.ts';
import { DataState } from '../../ui/DataState.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/**
 * Packages without a chassisSpecID are left out, because the apply page finds the fitting setups
 * through it.
 */
const itemsOf = ({ packages }: GetPackagesForApplyPackagesPageQuery) =>
  present(packages?.items).filter(({ chassisSpecID }) => chassisSpecID);
export type AvailablePackage = ReturnType<typeof itemsOf>[number];

interface AvailablePackagesTableProps {
  chosen?: AvailablePackage;
  setChosen: (chosen?: AvailablePackage) => void;
}

/** One of all packages that are made for a chassis specification. */
export function AvailablePackagesTable({ chosen, setChosen }: AvailablePackagesTableProps) {
  const { data, isError } = useGetPackagesForApplyPackagesPageQuery(undefined, { select: itemsOf });
  // Missing data means loading or failed, which isError tells apart. An empty list is a real
  // answer and gets its own message below.
  if (!data) return <DataState data={data} isError={isError} />;
  if (!data.length) return <WarningMessage text="There are no packages available. Please create one first" />;
  return (
    <GridStyledTable
      tableTitle="Available packages"
      headerItems={[
        { label: 'Name' },
        { label: 'Chassis Spec' },
        { label: 'Select package to apply', columnWidth: 'w-48' },
      ]}
      rowKeys={data.map(({ _id }) => _id)}
      rowItems={data.map((one) => {
        // Compared by id, so the tick survives a refetch that brings new objects. Ticking the
        // chosen row again reports undefined.
        const isChosen = one._id === chosen?._id;
        return [
          { value: one.name },
          {
            value: (
              <>
                {one.chassisSpec?.name} <span className="text-muted">{versionText(one.chassisSpec)}</span>
              </>
            ),
          },
          {
            value: (
              <StyledCheckBox
                aria-label={`Apply ${one.name ?? ''}`}
                checked={isChosen}
                onChange={() => setChosen(isChosen ? undefined : one)}
              />
            ),
          },
        ];
      })}
    />
  );
}

import type { PackagesForPackageManagerPageVars } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';

/** A number in SI, a text, the id of a part or specification; null clears the field of the setup. */
type ItemValue = number | boolean | string | object | null;

export interface PackageForm {
  name: string;
  chassisSpecID: string;
  isActive: boolean;
  useAsCopyReference: boolean;
  teamIDs: string[];
  items: { path: string; value: ItemValue }[];
}

export const emptyPackage: PackageForm = {
  name: '',
  chassisSpecID: '',
  // The list hides all others.
  isActive: true,
  useAsCopyReference: false,
  teamIDs: [],
  items: [],
};

export const packageToForm = (one: PackagesForPackageManagerPageVars): PackageForm => ({
  name: one.name ?? '',
  chassisSpecID: one.chassisSpecID ?? '',
  isActive: !!one.isActive,
  useAsCopyReference: !!one.useAsCopyReference,
  teamIDs: present(one.teamIDs),
  items: present(one.items).map(({ path, value }) => ({ path: path ?? '', value: value ?? null })),
});

/** The answers that show packages, for `refresh`. */
export const packageQueries = [
  'GetPackagesForPackagesPageInfiniteQuery',
  'GetPackageForPackageEditPageById',
  'GetPackagesForApplyPackagesPage',
] as const;

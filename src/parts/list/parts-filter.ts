import type { EnumPartEligibleEventTypes } from '../../api/generated/enumerations/EnumPartEligibleEventTypes.ts';
import type { EnumSpecificationType } from '../../api/generated/enumerations/EnumSpecificationType.ts';

/** What narrows the list of parts. Every other entry goes to the server under its own name. */
export interface PartsListFilter {
  hideDummyParts?: boolean;
  userEnumPartStatusActive?: boolean;
  specTypes?: EnumSpecificationType[];
  partReference?: string;
  partNumber?: string;
  /** metres */
  mileageMin?: number | null;
  mileageMax?: number | null;
  manufacturerSerialNumber?: string;
  manufacturerIDs?: string[];
  specName?: string;
  /** Of its first version. */
  specificationID?: string | null;
  chassisSpecID?: string | null;
  description?: string;
  eligibleEventTypes?: EnumPartEligibleEventTypes[];
  partType?: string | null;
  locationIDs?: string[];
  teamIDs?: string[];
}

export const firstFilter: PartsListFilter = {
  hideDummyParts: true,
  userEnumPartStatusActive: true,
  specTypes: [],
  eligibleEventTypes: [],
};

/** Parts belong to the version of their day, and whoever looks for them means all versions. */
export const partsQueryVars = ({ specificationID, ...filter }: PartsListFilter) => ({
  ...filter,
  rootSpecificationID: specificationID,
});

interface Rights {
  isAdmin: boolean;
  canViewAllTeams: boolean;
}

/** Who sees only the own team's parts keeps that limit, and only an administrator sees the placeholders. */
export const clearPartsFilter = (
  { hideDummyParts, teamIDs }: PartsListFilter,
  { isAdmin, canViewAllTeams }: Rights,
): PartsListFilter => ({
  ...(!isAdmin && { hideDummyParts }),
  ...(!canViewAllTeams && { teamIDs }),
  userEnumPartStatusActive: true,
  eligibleEventTypes: [],
});

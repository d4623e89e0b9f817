/*
 * Compares a list of required parts with the instances listed by one assembly, then groups the
 * outcome by location and counts what is missing. Only the assembly's own instances are looked at,
 * not those of its sub-assemblies.
 */
import { groupBy } from 'es-toolkit';
import { present } from '../../domain/guards.ts';
import { type Assembly, instancesOf } from './assembly.ts';

interface RequiredPart {
  location: string | null;
  userEnumPartTypeID: string | null;
}

interface CheckedPart {
  location: string;
  label: string;
  found: boolean;
  reference?: string | null;
}

export interface RequiredParts {
  total: number;
  missingCount: number;
  groups: { location: string; parts: CheckedPart[] }[];
}

/** Which of the parts that a template asks for are built in, by where they sit. `typeNames` are those of the part types. */
export function checkRequiredParts(
  required: readonly (RequiredPart | null)[] | null,
  assembly: Pick<Assembly, 'partInstances'>,
  typeNames: ReadonlyMap<string, string>,
): RequiredParts {
  const instances = instancesOf(assembly);
  const parts = present(required).map(({ location, userEnumPartTypeID }): CheckedPart => {
    // Type and location must both be equal as they are stored, so a requirement without a location
    // is met only by an instance without one. The dash comes in afterwards, for display and
    // grouping.
    const match = instances.find(
      ({ part, readingLocation }) =>
        !!part && part.userEnumPartTypeID === userEnumPartTypeID && readingLocation === location,
    );
    return {
      location: location || '—',
      label: typeNames.get(userEnumPartTypeID ?? '') ?? 'Unknown part',
      found: !!match,
      reference: match?.part?.reference,
    };
  });
  // If one of three required parts has no match, `total` is 3 and `missingCount` is 1.
  return {
    total: parts.length,
    missingCount: parts.filter(({ found }) => !found).length,
    groups: Object.entries(groupBy(parts, ({ location }) => location)).map(([location, parts]) => ({
      location,
      parts,
    })),
  };
}

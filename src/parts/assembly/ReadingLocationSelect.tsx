/*
 * Lets the user choose where a new part goes, from the locations its specification allows. The
 * options are worked out from the loaded specification, and the value that fits them is derived at
 * each render. An effect reports that value to the parent if it differs, so the parent's state
 * follows the specification without a click.
 */
import { useEffect, useMemo } from 'react';
import type { EnumReadingLocation } from '../../api/generated/enumerations/EnumReadingLocation.ts';
import { useGetSpecificationBaseForReadingLocationQuery } from '../../api/generated/operations/GetSpecificationBaseForReadingLocation.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { locationsOfSpecification } from '../fields/reading-locations.ts';

type Location = EnumReadingLocation;

interface ReadingLocationSelectProps {
  specificationID: string | null;
  value: Location | '';
  onChange: (location: Location | '') => void;
}

const single: Location[] = ['SINGLE'];
/**
 * A constant list keeps the memo's result the same while nothing is loaded.
 */
const none: SelectOption<Location>[] = [];

/** Where a new part of this specification goes. A single place chooses itself. */
export function ReadingLocationSelect({ specificationID, value, onChange }: ReadingLocationSelectProps) {
  const { data } = useGetSpecificationBaseForReadingLocationQuery(
    { id: specificationID ?? '' },
    { enabled: !!specificationID },
  );
  const options = useMemo(() => {
    if (!specificationID || !data) return none;
    const locations = locationsOfSpecification(data.specificationBase);
    // A specification that names no locations offers 'SINGLE', which is then the one option and
    // gets chosen.
    return (locations.length ? locations : single).map((one) => ({ label: one, value: one }));
  }, [specificationID, data]);
  const isOffered = options.some((option) => option.value === value);
  const only = options.length === 1 ? options[0].value : '';
  // A value on offer stays. Otherwise a lone option takes its place, or '' if there are several or
  // none. With FRONT and REAR on offer, 'SINGLE' becomes ''; with SINGLE alone, '' becomes
  // 'SINGLE'.
  const meant = isOffered ? value : only;
  // This settles after one call: once the parent has taken over meant, both are equal and nothing
  // more is reported.
  useEffect(() => {
    // Also takes back the place of another specification.
    if (meant !== value) onChange(meant);
  }, [meant, value, onChange]);

  const text = specificationID ? 'Select reading location' : 'Select part specification';
  return (
    <PlainCustomSelect<Location | ''>
      select="single"
      aria-label="Reading location"
      className="w-56"
      disabled={!specificationID}
      emptyMessage={text}
      options={options.length > 1 ? [{ label: text, value: '' }, ...options] : options}
      value={options.length ? meant : undefined}
      onChange={(location) => onChange(location ?? '')}
    />
  );
}

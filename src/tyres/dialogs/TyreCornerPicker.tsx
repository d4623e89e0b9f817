/*
 * Shows one searchable select for one corner, whose value is the whole tyre and not just its id.
 * The options come from the list the parent offers or, without one, from a server search that
 * follows the typed text. A pick is handed to the parent, which has to write it to the form, while
 * clearing is written here.
 */
import { useMemo } from 'react';
import type { Corner } from '../../domain/corners.ts';
import { sortByLabel } from '../../domain/sorting.ts';
import { SearchSelect } from '../../ui/SearchSelect.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { LabelledField } from '../../ui/stateful-form/StyledInput.tsx';
import { useSearchText } from '../../ui/useSearchText.ts';
import { type NamedTyre, useTyreSearch } from './offered-tyres.ts';

interface TyreCornerPickerProps {
  corner: Corner;
  /** Without them it searches all tyres of the team. */
  offered?: readonly NamedTyre[];
  onPick: (tyre: NamedTyre) => void;
}

const optionOf = (tyre: NamedTyre) => ({ label: tyre.name ?? '', value: tyre._id, tyre });

/** Chooses the tyre of a corner from many. The form holds it with its name, under the corner. */
export function TyreCornerPicker({ corner, offered, onPick }: TyreCornerPickerProps) {
  const { value, onChange, onBlur, error } = useStatefulField(corner);
  const [text, search] = useSearchText();
  const { tyres, isSearching } = useTyreSearch(text, !offered);
  // `map` makes a new array, so sorting it leaves the offered list and the query's data in their
  // own order.
  const options = useMemo(() => (offered ?? tyres ?? []).map(optionOf).sort(sortByLabel), [offered, tyres]);
  const id = `tyre-${corner}`;
  return (
    <LabelledField id={id} label={`Tyre ${corner}`} errorMessage={error} canFail>
      <SearchSelect
        id={id}
        aria-label={`Tyre ${corner}`}
        testId={`tyre-picker-${corner}`}
        placeholder="Please select"
        options={options}
        value={value && optionOf(value)}
        state={error ? 'error' : 'idle'}
        isClearable
        isLoading={isSearching}
        onSearch={search}
        onBlur={onBlur}
        onChange={(option) => {
          // The select gives back an option, so the tyre is looked up again by its id. When the
          // select is cleared no tyre is found, and the corner becomes null.
          const tyre = options.find(({ value }) => value === option?.value)?.tyre;
          if (tyre) onPick(tyre);
          else onChange(null);
        }}
      />
    </LabelledField>
  );
}

/*
 * Searches race series on the server while the user types and hands a picked option to the parent.
 * The typed text stays in here; the parent holds the pick.
 */
import { escapeRegExp } from 'es-toolkit';
import { useDoRaceSeriesSearchQuery } from '../../../api/generated/operations/DoRaceSeriesSearch.ts';
import type { DoRaceSeriesSearchQuery } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { FormRow } from '../../../ui/FormRow.tsx';
import { SearchSelect } from '../../../ui/SearchSelect.tsx';
import { useSearchText } from '../../../ui/useSearchText.ts';

/**
 * Null items are dropped, and a race series without a name gets an empty label.
 */
const optionsOf = ({ raceSeriesAll }: DoRaceSeriesSearchQuery) =>
  (raceSeriesAll?.items ?? []).filter(notNullish).map(({ _id, name }) => ({ value: _id, label: name ?? '' }));

export type RaceSeriesOption = ReturnType<typeof optionsOf>[number];

type RaceSeriesSearchFieldProps = {
  value: RaceSeriesOption | null;
  onChange: (raceSeries: RaceSeriesOption | null) => void;
};

/** A race series, looked for by a part of its name. Only a pick counts, never what is typed. */
export function RaceSeriesSearchField({ value, onChange }: RaceSeriesSearchFieldProps) {
  const [text, search] = useSearchText();
  // The server gets a pattern that ignores case. Special characters are escaped to be taken
  // literally, and slashes too, since a bare one would end the pattern: "A/B (x)" becomes "/A\/B
  // \(x\)/i". Without text no request is made.
  const { data, isFetching } = useDoRaceSeriesSearchQuery(
    { search: `/${escapeRegExp(text).replaceAll('/', '\\/')}/i` },
    { enabled: !!text, select: optionsOf },
  );
  return (
    <FormRow label="Race Series">
      <SearchSelect
        placeholder="Search..."
        value={value}
        options={text ? data : undefined}
        isLoading={isFetching}
        onSearch={search}
        onChange={onChange}
      />
    </FormRow>
  );
}

/*
 * Searches issues on the server and links several of them at once. The typed text goes through
 * useSearchText into the query, the answer becomes the options, and the picked options wait in
 * local state until the confirm button passes their ids to the caller. The issues to leave out are
 * named in the query itself, so they take up none of the places on offer.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { useState } from 'react';
import { useGetIssuesForIssueManagerPageQuery } from '../../api/generated/operations/GetIssuesForIssueManagerPage.ts';
import type { FilterFindManyIssueQueryInput, GetIssuesForIssueManagerPageQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { dataStateText } from '../../ui/DataState.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { convertGridFiltersToOperatorsArray } from '../../ui/grid/grid-filters.ts';
import { SearchSelect } from '../../ui/SearchSelect.tsx';
import { LabelledField } from '../../ui/stateful-form/StyledInput.tsx';
import { useSearchText } from '../../ui/useSearchText.ts';

/** So many are offered before one types a part of the number or title, the newest first. */
const OFFERED = 100;

/**
 * Empty pieces are dropped before joining, so no separator is left hanging: number 12 titled Brake
 * wear without a series reads "12 -- Brake wear".
 */
const optionsOf = ({ issues }: GetIssuesForIssueManagerPageQuery) =>
  (issues?.items ?? []).filter(notNullish).map(({ _id, number, description, raceSeries }) => ({
    value: _id,
    label: [number, description, raceSeries?.name].filter(Boolean).join(' -- '),
  }));
type Option = ReturnType<typeof optionsOf>[number];

/** The issues whose number or title has the text: a register has thousands, so the server looks for them. */
function useIssueSearch(text: string, excluded: readonly string[]) {
  const wanted = { type: 'contains', filter: text.trim() };
  // Blank text leaves out the OR, as spreading an empty string adds no keys; the query then offers
  // the newest issues that are not excluded.
  const filter = {
    _operators: { _id: { nin: excluded } },
    ...(wanted.filter && { OR: convertGridFiltersToOperatorsArray({ number: wanted, description: wanted }) }),
  } as FilterFindManyIssueQueryInput;
  // Each text has its own cache entry. The former options stay visible while the next ones load,
  // and an entry that is no longer used is dropped after 60,000 ms, one minute.
  return useGetIssuesForIssueManagerPageQuery(
    { perPage: OFFERED, page: 1, sort: 'CREATEDAT_DESC', filter },
    { select: optionsOf, placeholderData: keepPreviousData, meta: { isNotStored: true }, gcTime: 60_000 },
  );
}

interface LinkIssueDialogProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** The issue itself, and what it is linked to. */
  excluded: readonly string[];
  link: (ids: string[]) => void;
}

export function LinkIssueDialog({ open, setOpen, excluded, link }: LinkIssueDialogProps) {
  const [text, search] = useSearchText();
  const { data, isError, isFetching } = useIssueSearch(text, excluded);
  // Whole options are kept and not just ids, since the next search replaces the options on offer
  // and the labels of those already picked would be lost with them.
  const [chosen, setChosen] = useState<Option[]>([]);
  return (
    <ModalConfirm
      title="Link Issue"
      open={open}
      setOpen={setOpen}
      primaryButton
      confirmButtonLabel="Link Issue"
      disableSaveButton={!chosen.length}
      onConfirm={() => {
        link(chosen.map(({ value }) => value));
        setOpen(false);
      }}
    >
      <div className="text-left">
        <LabelledField
          id="linked-issue"
          label="Linked issue"
          errorMessage={isError ? dataStateText({ data: undefined, isError }, '') : undefined}
          canFail
        >
          <SearchSelect
            isMulti
            id="linked-issue"
            aria-label="Linked issue"
            placeholder="Type a part of the number or title"
            options={data}
            value={chosen}
            onChange={setChosen}
            onSearch={search}
            isLoading={isFetching}
          />
        </LabelledField>
      </div>
    </ModalConfirm>
  );
}

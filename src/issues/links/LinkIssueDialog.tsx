import { useEffect, useMemo, useRef, useState } from 'react';
import { useGetIssuesForIssueManagerPageQuery } from '../../api/generated/operations/GetIssuesForIssueManagerPage.ts';
import type { GetIssuesForIssueManagerPageQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { dataStateText } from '../../ui/DataState.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';

const optionsOf = ({ issues }: GetIssuesForIssueManagerPageQuery) =>
  (issues?.items ?? []).filter(notNullish).map(({ _id, number, description, raceSeries }) => ({
    value: _id,
    label: [number, description, raceSeries?.name].filter(Boolean).join(' -- '),
  }));

interface LinkIssueDialogProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** The issue itself, and what it is linked to. */
  excluded: readonly string[];
  link: (ids: string[]) => void;
}

export function LinkIssueDialog({ open, setOpen, excluded, link }: LinkIssueDialogProps) {
  // The whole register: read for this choice, and not kept.
  const { data, isError, isLoading } = useGetIssuesForIssueManagerPageQuery(
    { perPage: 10_000, filter: {} },
    { select: optionsOf, meta: { isNotStored: true }, gcTime: 60_000 },
  );
  const [chosen, setChosen] = useState<string[]>([]);
  const select = useRef<HTMLButtonElement>(null);
  const hasOptions = !!data;
  useEffect(() => {
    // When the dialog opened, there was nothing to choose yet, and a button took the focus.
    if (hasOptions) select.current?.focus();
  }, [hasOptions]);
  const without = excluded.join();
  const options = useMemo(
    () => (data ?? []).filter(({ value }) => !without.split(',').includes(value)),
    [data, without],
  );
  return (
    <ModalConfirm
      title="Link Issue"
      open={open}
      setOpen={setOpen}
      primaryButton
      confirmButtonLabel="Link Issue"
      disableSaveButton={!chosen.length}
      onConfirm={() => {
        link(chosen);
        setOpen(false);
      }}
    >
      <div className="text-left">
        <PlainCustomSelect
          ref={select}
          select="multiple"
          label="Linked issue"
          options={options}
          loading={isLoading}
          value={chosen}
          onChange={setChosen}
          emptyMessage={dataStateText({ data, isError }, 'There are no other issues')}
        />
      </div>
    </ModalConfirm>
  );
}

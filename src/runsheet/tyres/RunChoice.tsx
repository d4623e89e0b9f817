import { type ReactNode, useRef } from 'react';
import { useOpenValue } from '../../api/edits/edits.ts';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { readOfferedTyres } from '../../runs/data/readOfferedTyres.ts';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';
import { waitingLook } from '../../ui/live-field/fieldEdit.ts';
import { optionsOf, withStanding } from '../../ui/live-field/standing.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';

/** Among the options, where the list has failed: it isn't empty. */
export const notRead = <option disabled>Unable to load the list</option>;

interface RunChoiceProps {
  /** Of the value that was chosen; the others follow it. */
  name: string;
  value?: string | null;
  /** What a choice sets, all in one save, that value first; nothing if it is no value. */
  recordOf: (chosen: string) => UpdateByIdRunSheetInput | undefined;
  onSaved?: () => void;
  hasChanged: boolean;
  'aria-label': string;
  testid: string;
  className?: string;
  /** The options. */
  children: ReactNode;
}

/** A select that sets several values of the run sheet as one. */
export function RunChoice({ name, value, recordOf, onSaved, testid, ...look }: RunChoiceProps) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const open = useOpenValue('UpdateRunsheetMutation', id ?? '', name);
  const { state, refusal } = waitingLook(open);
  const select = useRef<HTMLSelectElement>(null);
  const write = useWriteRunSheet();
  const choose = (chosen: string) => {
    const record = recordOf(chosen);
    const text = optionsOf(select.current)[chosen];
    if (record) write(record, { together: true, label: look['aria-label'], text, onSuccess: onSaved });
  };
  return (
    <StyledSelectSmall
      {...look}
      ref={select}
      state={state}
      tooltip={refusal && withStanding(refusal, optionsOf(select.current)[value ?? ''])}
      disabled={!isEditable}
      // What was refused stays in sight until its person has decided.
      value={(refusal ? open?.value : value) ?? ''}
      onChange={() => {}}
      onFocus={readOfferedTyres}
      onChoose={choose}
      data-testid={testid}
    />
  );
}

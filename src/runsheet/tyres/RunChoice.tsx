import { type ReactNode, useState } from 'react';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { readOfferedTyres } from '../../runs/data/readOfferedTyres.ts';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';
import type { FieldState } from '../../ui/fieldLook.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';

/** Among the options, where the list has failed: it isn't empty. */
export const notRead = <option disabled>Unable to load the list</option>;

interface RunChoiceProps {
  value?: string | null;
  /** What a choice sets, all in one save; nothing if it is no value. */
  recordOf: (chosen: string) => UpdateByIdRunSheetInput | undefined;
  onSaved?: () => void;
  hasChanged: boolean;
  'aria-label': string;
  testid: string;
  className?: string;
  /** The options. */
  children: ReactNode;
}

interface LastSave {
  /** Another run may be shown since. */
  id?: string;
  state?: FieldState;
  refusal?: string;
}

/** A select that sets several values of the run sheet as one. */
export function RunChoice({ value, recordOf, onSaved, testid, ...look }: RunChoiceProps) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const [last, setLast] = useState<LastSave>({});
  const { state, refusal } = last.id === id ? last : {};
  const write = useWriteRunSheet();
  const choose = (chosen: string) => {
    const record = recordOf(chosen);
    if (!record) return;
    setLast({ id, state: 'inprogress' });
    write(record, {
      together: true,
      onSuccess() {
        setLast({});
        onSaved?.();
      },
      onError: ({ message }) => setLast({ id, state: 'error', refusal: message }),
    });
  };
  return (
    <StyledSelectSmall
      {...look}
      state={state}
      tooltip={refusal}
      disabled={!isEditable}
      value={value ?? ''}
      onChange={() => {}}
      onFocus={readOfferedTyres}
      onChoose={choose}
      data-testid={testid}
    />
  );
}

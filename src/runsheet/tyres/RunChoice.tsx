import { type ReactNode, useState } from 'react';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import type { FieldState } from '../../ui/fieldLook.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';
import { useWriteRunSheet } from '../data/useWriteRunSheet.ts';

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

/** A select that sets several values of the run sheet at once. */
export function RunChoice({ value, recordOf, onSaved, testid, ...look }: RunChoiceProps) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const [state, setState] = useState<FieldState>('idle');
  const [refusal, setRefusal] = useState<string>();
  const write = useWriteRunSheet();
  const choose = (chosen: string) => {
    const record = recordOf(chosen);
    if (!record) return;
    setState('inprogress');
    setRefusal(undefined);
    write(record, {
      onSuccess() {
        setState('idle');
        onSaved?.();
      },
      onError(error) {
        setState('error');
        setRefusal(error.message);
      },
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
      onChoose={choose}
      data-testid={testid}
    />
  );
}

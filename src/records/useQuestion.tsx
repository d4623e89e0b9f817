import { type ReactNode, useContext, useState } from 'react';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { IsDialogOpen } from '../ui/dialog/Opening.tsx';
import { useUnsavedChanges } from '../ui/unsaved.ts';

export interface Question {
  title?: string;
  text: ReactNode;
  yes: string;
}

/**
 * Asks before something goes on: draw `question`. `ask` resolves to false when the person would rather go back. Who has
 * closed the dialog around it meanwhile isn't asked any more, and nothing goes on.
 */
export function useQuestion() {
  const [last, setAsked] = useState<Question & { answer: (isYes: boolean) => void }>();
  const asked = useContext(IsDialogOpen) ? last : undefined;
  // The form counts as being saved meanwhile, but nothing is on its way yet: leaving now would lose it.
  useUnsavedChanges(!!asked);
  const answer = (isYes: boolean) => {
    setAsked(undefined);
    asked?.answer(isYes);
  };
  const ask = (question: Question) => new Promise<boolean>((answer) => setAsked({ ...question, answer }));
  const question = asked && (
    <ModalConfirm
      open
      setOpen={() => answer(false)}
      title={asked.title}
      confirmButtonLabel={asked.yes}
      cancelButtonLabel="Back"
      onConfirm={() => answer(true)}
      whileTyping="wait"
    >
      {asked.text}
    </ModalConfirm>
  );
  return { ask, question };
}

import { useState } from 'react';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';

/** From so many on, a slip of the finger is more likely than a delivery. */
const MANY = 1000;

/** Asks before very many parts are created: draw `question`. `agree` resolves to whether they are meant. */
export function useManyQuestion() {
  const [asked, setAsked] = useState<{ count: number; answer: (isMeant: boolean) => void }>();
  const answer = (isMeant: boolean) => {
    setAsked(undefined);
    asked?.answer(isMeant);
  };
  const question = asked && (
    <ModalConfirm
      open
      setOpen={() => answer(false)}
      confirmButtonLabel="Create them"
      primaryButton
      onConfirm={() => answer(true)}
    >
      This creates {asked.count} parts.
    </ModalConfirm>
  );
  const agree = async (count: number) => count <= MANY || new Promise<boolean>((answer) => setAsked({ count, answer }));
  return { agree, question };
}

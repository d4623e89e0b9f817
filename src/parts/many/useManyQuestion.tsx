import { useState } from 'react';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';

/** From so many on, a slip of the finger is more likely than a delivery. */
const MANY = 1000;
/** More than that are no batch: this window could not even hold them. */
const TOO_MANY = 100_000;

const textOf = (count: number) => `${count.toLocaleString('en')} parts`;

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
      This creates {textOf(asked.count)}.
    </ModalConfirm>
  );
  async function agree(count: number): Promise<boolean> {
    if (count <= MANY) return true;
    if (count <= TOO_MANY) return new Promise((answer) => setAsked({ count, answer }));
    showErrorNotification(`${textOf(count)} are too many to be created at once`);
    return false;
  }
  return { agree, question };
}

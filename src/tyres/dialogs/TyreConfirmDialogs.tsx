import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import type { TyreConfirmation } from './tyre-confirmation.ts';
import { type Question, questions } from './tyre-questions.tsx';
import { useTyreRemovals } from './useTyreRemovals.ts';

interface Opening {
  open: boolean;
  setOpen: (open: boolean) => void;
}

/** Asks before tyres or sets are deleted, scrapped or dissolved, and does it. Without a `type` it is nothing. */
export const TyreConfirmDialogs = ({
  open,
  setOpen,
  ...confirmation
}: Opening & (TyreConfirmation | { type?: undefined; data?: undefined })) =>
  confirmation.type && <Confirmation {...confirmation} open={open} setOpen={setOpen} />;

function Confirmation({ type, data, open, setOpen }: Opening & TyreConfirmation) {
  const removals = useTyreRemovals(type === 'multipleTyreSetsDelete' ? ' of the selected sets' : '');
  const { title, text, button, run } = questions[type] as Question<TyreConfirmation['data']>;
  return (
    <ModalConfirm
      title={title}
      open={open}
      setOpen={setOpen}
      confirmButtonLabel={button}
      onConfirm={async () => {
        // What has failed is told by then, and the rows are still there for another try.
        await Promise.resolve(run(removals, data)).catch(() => {});
        setOpen(false);
      }}
    >
      {text(data)}
    </ModalConfirm>
  );
}

import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { type TyreConfirmation, tyresThatGo } from './tyre-confirmation.ts';
import { type Question, questions } from './tyre-questions.tsx';
import { useNewestSets } from './useNewestSets.ts';
import { useSharedTyres } from './useSharedTyres.ts';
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

function Confirmation({ open, setOpen, ...confirmation }: Opening & TyreConfirmation) {
  const { type } = confirmation;
  const { newest, isError } = useNewestSets(confirmation);
  const data = (newest ?? confirmation).data;
  const { shared, isLoading } = useSharedTyres(newest ? tyresThatGo(newest) : []);
  const removals = useTyreRemovals(type === 'multipleTyreSetsDelete' ? ' of the selected sets' : '');
  const { title, text, button, run } = questions[type] as Question<TyreConfirmation['data']>;
  return (
    <ModalConfirm
      title={title}
      open={open}
      setOpen={setOpen}
      confirmButtonLabel={button}
      disableSaveButton={!newest || isLoading}
      onConfirm={async () => {
        // What has failed is told by then, and the rows are still there for another try.
        await Promise.resolve(run(removals, data)).catch(() => {});
        setOpen(false);
      }}
    >
      {text(data)}
      {isError && <p className="text-error">Unable to read what is in these sets now</p>}
      {shared.length > 0 && (
        <div className="mt-3 text-warning">
          In more than one set, and lost to all of them:
          <ul className="max-h-32 overflow-y-auto">
            {shared.map(({ _id, name, sets }) => (
              <li key={_id}>
                {name} ({sets})
              </li>
            ))}
          </ul>
        </div>
      )}
    </ModalConfirm>
  );
}

import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { namesOfSets } from '../fields/setsOfTyres.ts';
import { type TyreConfirmation, tyresThatGo, withoutKept } from './tyre-confirmation.ts';
import { type Question, questions } from './tyre-questions.tsx';
import { useNewestSets } from './useNewestSets.ts';
import { type SharedTyre, useSharedTyres } from './useSharedTyres.ts';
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
  const { shared, isError: isSharedUnknown } = useSharedTyres(newest ? tyresThatGo(newest) : []);
  const { data, kept } = withoutKept(newest ?? confirmation, shared ?? []);
  const lost = shared?.filter((tyre) => !kept.includes(tyre)) ?? [];
  // Of a set only those tyres go that no other set has. Who deletes single tyres only wants to know.
  const isUnclear = type.startsWith('multipleTyreSets') && isSharedUnknown;
  const removals = useTyreRemovals(type === 'multipleTyreSetsDelete' ? ' of the selected sets' : '');
  const { title, text, button, run } = questions[type] as Question<TyreConfirmation['data']>;
  return (
    <ModalConfirm
      title={title}
      open={open}
      setOpen={setOpen}
      confirmButtonLabel={button}
      disableSaveButton={!newest || isUnclear || !(shared || isSharedUnknown)}
      onConfirm={async () => {
        // What has failed is told by then, and the rows are still there for another try.
        await Promise.resolve(run(removals, data)).catch(() => {});
        setOpen(false);
      }}
    >
      {text(data)}
      {(isError || isUnclear) && <p className="text-error">Unable to read what is in these sets now</p>}
      <Shared tyres={kept} title="Not deleted, since another set has them, too:" />
      <Shared tyres={lost} title="In more than one set, and lost to all of them:" />
    </ModalConfirm>
  );
}

const Shared = ({ title, tyres }: { title: string; tyres: readonly SharedTyre[] }) =>
  tyres.length > 0 && (
    <div className="mt-3 text-warning">
      {title}
      <ul className="max-h-32 overflow-y-auto">
        {tyres.map(({ _id, name, sets }) => (
          <li key={_id}>
            {name} ({namesOfSets(sets)})
          </li>
        ))}
      </ul>
    </div>
  );

/*
 * Holds, for each kind of confirmation, what the dialog shows and what it does when the user
 * agrees. The dialog picks an entry by type, renders its text with the data and, once confirmed,
 * passes the same data to `run` together with the removals. Most entries hand the work to one
 * removal. Those that delete sets go through a shared helper, because there the tyres have to be
 * gone before the sets.
 */
import type { ReactNode } from 'react';
import { type ChosenRow, type TyreConfirmation, type TyreSetForDelete, tyreIDsOfSets } from './tyre-confirmation.ts';
import type { useTyreRemovals } from './useTyreRemovals.ts';

type DataOf<Type> = Extract<TyreConfirmation, { type: Type }>['data'];

/**
 * The dialog has already taken out the tyres that stay because another set has them, so `run` can
 * delete every tyre that it finds in the data.
 */
export interface Question<Data> {
  title: string;
  text: (data: Data) => ReactNode;
  button: string;
  /** Where it gives a promise, the dialog waits for the end of the work. */
  run: (removals: ReturnType<typeof useTyreRemovals>, data: Data) => unknown;
}

const note = 'Please note this action is irreversible';
const boldNote = <p className="font-semibold">{note}</p>;

const List = ({ children }: { children: ReactNode }) => <ul className="my-3 max-h-64 overflow-y-auto">{children}</ul>;

const names = (rows: readonly { _id: string; name?: string | null }[]) => (
  <List>
    {rows.map(({ _id, name }) => (
      <li key={_id}>{name}</li>
    ))}
  </List>
);

const idsOf = (rows: readonly { _id: string }[]) => rows.map(({ _id }) => _id);

/**
 * Both removals are awaited, the tyres first. If deleting them rejects, the sets are not touched,
 * and the rejection goes on to the dialog, which catches it.
 */
async function deleteSetsWithTyres(
  { deleteTyres, deleteSets }: ReturnType<typeof useTyreRemovals>,
  looseTyres: readonly ChosenRow[],
  sets: readonly (ChosenRow | TyreSetForDelete)[],
) {
  // A tyre can be chosen itself and also be in a chosen set: the loose tyre "one" and a set with
  // "one" and "two" give "one" and "two".
  const tyreIDs = [...new Set([...idsOf(looseTyres), ...tyreIDsOfSets(sets)])];
  // Without its tyres gone, a set stays as it is.
  if (tyreIDs.length) await deleteTyres({ tyreIDs, what: 'tyres' });
  // A selection of loose tyres ends before this call, while a set with empty corners only comes
  // here directly.
  if (sets.length) await deleteSets(idsOf(sets));
}

/**
 * The mapped type asks for an entry for every confirmation type, so a new type does not compile
 * until it has its question here.
 */
export const questions: { [Type in TyreConfirmation['type']]: Question<DataOf<Type>> } = {
  singleTyreDeletion: {
    title: 'Delete Confirmation',
    text: ({ tyreName }) => (
      <>
        <p className="mb-3">Are you sure you wish to delete '{tyreName}'?</p>
        {boldNote}
      </>
    ),
    button: 'Delete Tyre',
    run: ({ deleteTyre }, { tyreID }) => deleteTyre.start(tyreID),
  },
  singleTyreScrap: {
    title: 'Tyre Scrap Confirmation',
    text: ({ tyreName }) => (
      <>
        <p className="mb-4">Are you sure you wish to scrap '{tyreName}'?</p>
        <p>{note}</p>
      </>
    ),
    button: 'Scrap Tyre',
    run: ({ scrapTyre }, { tyreID }) => scrapTyre.start(tyreID),
  },
  multipleTyresDelete: {
    title: 'Delete Confirmation',
    text: (tyres) => (
      <>
        <p>Are you sure you wish to delete selection?</p>
        {names(tyres)}
        {boldNote}
      </>
    ),
    button: 'Delete selected Tyres',
    run: ({ deleteTyres }, tyres) => deleteTyres.start({ tyreIDs: idsOf(tyres), what: 'items' }),
  },
  multipleTyresScrap: {
    title: 'Scrap Confirmation',
    text: (tyres) => (
      <>
        <p>Are you sure you wish to scrap selected Tyres?</p>
        {names(tyres)}
        {boldNote}
      </>
    ),
    button: 'Scrap selected Tyres',
    run: ({ scrapTyres }, tyres) => scrapTyres.start(idsOf(tyres)),
  },
  multipleTyreSetsDelete: {
    title: 'Delete Confirmation',
    text: (sets) => (
      <>
        <p>Are you sure you wish to delete Tyre sets and associated Tyres?</p>
        {names(sets)}
        {boldNote}
      </>
    ),
    button: 'Remove selected Tyre Sets and associated Tyres',
    // Every row is a set here, so there are no loose tyres to add.
    run: (removals, sets) => deleteSetsWithTyres(removals, [], sets),
  },
  multipleTyreSetsAndTyresDelete: {
    title: 'Delete Confirmation',
    // Tyres and sets are in one list, so each row says which of them it is.
    text: (rows) => (
      <>
        <p>Are you sure you wish to delete the following selection? A tyre set is deleted with its tyres.</p>
        <List>
          {rows.map(({ _id, name, isTyreSet }) => (
            <li key={_id}>
              <b className="font-semibold text-muted">{isTyreSet ? 'TYRESET ' : 'TYRE '}</b>
              {name}
            </li>
          ))}
        </List>
        {boldNote}
      </>
    ),
    button: 'Delete selection',
    // The rows have to be split: the id of a loose row is sent as a tyre id, whereas a set gives
    // the ids in its corners and its own id goes to the second step.
    run: (removals, rows) =>
      deleteSetsWithTyres(
        removals,
        rows.filter(({ isTyreSet }) => !isTyreSet),
        rows.filter(({ isTyreSet }) => isTyreSet),
      ),
  },
  tyreSetsDissolve: {
    title: 'Dissolve Tyre Set',
    text: (sets) => (
      <>
        <p>Delete these tyre sets, but keep their tyres?</p>
        {names(sets)}
        <p>The tyres are not deleted. They stay where the set was assigned, as tyres without a set.</p>
      </>
    ),
    button: 'Dissolve Tyre Set',
    // The whole sets are handed over and not just their ids, since the tyres in their corners are
    // needed to keep them in the places of the set.
    run: ({ dissolveSets }, sets) => dissolveSets(sets),
  },
};

/*
 * Provides the actions for rows, for tyres in corners and for the selection of a tyre grid. The
 * grid's own actions change no record here: they navigate, open a set for editing or put a
 * `TyreConfirmation` into `question`, which the caller has to show and carry out. Actions from the
 * screen around the grid are merged into those of rows and corners and appended to those of the
 * selection.
 */
import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { tyresOverviewPaths } from '../../frame/base/paths.ts';
import { useOpeningOf } from '../../ui/dialog/useOpening.ts';
import type { SelectionAction } from '../../ui/grid/SelectionBar.tsx';
import type { RowActions } from '../../ui/grid/TableActions.tsx';
import { Trash2, Unlink, X } from '../../ui/icons.ts';
import type { TyreConfirmation } from '../dialogs/tyre-confirmation.ts';
import type { TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import { presentTyres, type TyreGridRow, type TyreRow, type TyreSetRow } from './tyre-grid-row.ts';
import { tyreSetForDelete, unscrappedTyresOfSet } from './tyre-rows.ts';
import type { TyreTableProps } from './tyre-table-props.ts';

/** The screen's actions join the grid's own ones, and so do their reasons against them. */
const merged = (own: RowActions, host: RowActions = {}): RowActions => ({
  ...own,
  ...host,
  disabledActions: { ...own.disabledActions, ...host.disabledActions },
});

/**
 * Written as type guards, so the callers get the fields of a set or a tyre without a cast.
 */
const setsOf = (rows: readonly TyreGridRow[]) => rows.filter((row): row is TyreSetRow => row.isTyreSet);
const tyresOf = (rows: readonly TyreGridRow[]) => rows.filter((row): row is TyreRow => !row.isTyreSet);

/**
 * The kind of question follows from what is selected. Two sets alone ask about sets, three tyres
 * alone about tyres, and both together give one list of five entries marked by `isTyreSet`. An
 * empty selection ends in the first case with an empty list, which `about` below answers with a
 * message.
 */
function deletion(rows: readonly TyreGridRow[]): TyreConfirmation {
  const sets = setsOf(rows).map((set) => tyreSetForDelete(set));
  const tyres = tyresOf(rows).map(({ _id, name }) => ({ _id, name }));
  if (!tyres.length) return { type: 'multipleTyreSetsDelete', data: sets };
  if (!sets.length) return { type: 'multipleTyresDelete', data: tyres };
  return {
    type: 'multipleTyreSetsAndTyresDelete',
    data: [
      ...sets.map((set) => ({ ...set, isTyreSet: true })),
      ...tyres.map((tyre) => ({ ...tyre, isTyreSet: false })),
    ],
  };
}

/** What can be done with tyres and sets. What can't be undone is asked first: `question`. */
export function useTyreTableActions({
  setActions,
  tyreActions,
  selectionActions = [],
}: Pick<TyreTableProps, 'setActions' | 'tyreActions' | 'selectionActions'>) {
  // The question and the edited set are separate states, so opening one leaves the other as it is.
  const [question, ask] = useOpeningOf<TyreConfirmation>();
  const [editedSet, editSet] = useOpeningOf<TyreSetRecord>();
  const navigate = useNavigate();

  // Actions are put together when a row or corner asks for them, so the reasons against them
  // follow the record passed in.
  const ofRows = useMemo(() => {
    // `isInSet` changes nothing in the grid's own actions. It is there for the screen's
    // `tyreActions`, which may offer something else for a tyre in a corner.
    const ofTyre = (tyre: TyreRecord, isInSet: boolean) => {
      const data = { tyreID: tyre._id, tyreName: tyre.name };
      const own: RowActions = {
        onEditClick: () => navigate(tyresOverviewPaths.getIdPath({ id: tyre._id })),
        editToolTip: 'Edit Tyre',
        onDeleteClick: () => ask({ type: 'singleTyreDeletion', data }),
        deleteToolTip: 'Delete Tyre',
        onScrapClick: () => ask({ type: 'singleTyreScrap', data }),
        scrapToolTip: 'Scrap Tyre',
        disabledActions: tyre.BTyreScrapped ? { scrap: 'The tyre is scrapped' } : undefined,
      };
      // The screen's actions come second and so replace the grid's own under the same name, while
      // the reasons in `disabledActions` are joined.
      return merged(own, tyreActions?.(tyre, isInSet));
    };
    const ofSet = (set: TyreSetRow) => {
      // This one list decides twice: it is what the scrap question is about, and when it is empty
      // the action is disabled with a reason.
      const left = unscrappedTyresOfSet(set, set.name);
      const own: RowActions = {
        onEditClick: () => editSet(set),
        editToolTip: 'Edit Tyre Set',
        // Deleting and dissolving one set use the question for several sets, with a list of one.
        onDeleteClick: () => ask({ type: 'multipleTyreSetsDelete', data: [tyreSetForDelete(set)] }),
        deleteToolTip: 'Delete Tyre Set and its Tyres',
        onDissolveClick: () => ask({ type: 'tyreSetsDissolve', data: [tyreSetForDelete(set)] }),
        dissolveToolTip: 'Dissolve Tyre Set, keep its Tyres',
        onScrapClick: () => ask({ type: 'multipleTyresScrap', data: left }),
        scrapToolTip: 'Scrap Tyre Set',
        disabledActions: left.length ? undefined : { scrap: 'All tyres of the set are scrapped' },
      };
      return merged(own, setActions?.(set));
    };
    return {
      // A tyre with a row of its own counts as not in a set, one that stands in a corner as in a
      // set.
      actionsOfRow: (row: TyreGridRow) => (row.isTyreSet ? ofSet(row) : ofTyre(row, false)),
      actionsOfCorner: (tyre: TyreRecord) => ofTyre(tyre, true),
    };
  }, [setActions, tyreActions, navigate]);

  const ofSelection = useMemo((): SelectionAction<TyreGridRow>[] => {
    // A question about a single tyre has an object as its data and no `length`, so it passes. An
    // empty list shows the message `none` instead of opening a question about nothing.
    const about = (question: TyreConfirmation, none: string) =>
      'length' in question.data && !question.data.length ? showErrorNotification(none) : ask(question);
    return [
      { label: 'Remove', icon: Trash2, onClick: (rows) => about(deletion(rows), 'No tyres selected') },
      {
        label: 'Scrap',
        icon: X,
        // A selected set stands for the tyres that `presentTyres` finds in it. A tyre without a
        // name takes the trimmed name of its row, so that the question can still name it.
        onClick(rows) {
          const data = rows.flatMap((row) =>
            presentTyres(row).map(({ _id, name }) => ({ _id, name: name || row.displayName.trim() })),
          );
          about({ type: 'multipleTyresScrap', data }, 'No tyres selected');
        },
      },
      {
        label: 'Dissolve Set',
        icon: Unlink,
        // Single tyres in the selection are passed over. Three tyres and no set therefore give an
        // empty list and the message about sets.
        onClick(rows) {
          const data = setsOf(rows).map((set) => tyreSetForDelete(set));
          about({ type: 'tyreSetsDissolve', data }, 'No tyre sets selected');
        },
      },
      ...selectionActions,
    ];
  }, [selectionActions]);

  return { ofRows, ofSelection, question, ask, editedSet, editSet };
}

/*
 * Lists the pending changes of a tyre set, each as a button with the field's label, the corners
 * concerned, and the old and new value. A click passes the field's key to `choose`. Without
 * changes nothing is rendered, not even the heading.
 */
import { Pencil } from '../../ui/icons.ts';
import type { TyreField } from '../fields/tyre-fields.ts';
import type { TyreSetChange } from '../fields/tyreSetChanges.ts';

interface TyreSetChangeListProps {
  /**
   * A field may occur more than once with different corners, so the React key joins the field's
   * key and the first corner, as in "name FL". Entries of one field must therefore differ in their
   * first corner.
   */
  changes: readonly TyreSetChange[];
  choose: (key: TyreField['key']) => void;
}

/** What "Save" is about to write. An entry leads to its field. */
export function TyreSetChangeList({ changes, choose }: TyreSetChangeListProps) {
  if (!changes.length) return null;
  return (
    <section className="rounded-sm border border-line px-2 py-1">
      <h3 className="flex items-center gap-1.5 font-medium text-strong">
        <Pencil size={12} aria-hidden />
        {changes.length === 1 ? '1 change' : `${changes.length} changes`}
      </h3>
      <ul className="max-h-32 overflow-y-auto">
        {changes.map(({ field, corners, from, to }) => (
          <li key={`${field.key} ${corners[0]}`}>
            <button
              type="button"
              className="w-full text-left wrap-anywhere hover:bg-hover"
              onClick={() => choose(field.key)}
            >
              {field.label} {corners.join(', ')}: <s className="text-muted">{from}</s> → {to}
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}

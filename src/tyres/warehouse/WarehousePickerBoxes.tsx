/*
 * Draws the choices of one step as buttons that hand back their id, or the state of the query if
 * there is nothing to choose.
 */
import { DataState } from '../../ui/DataState.tsx';

interface WarehousePickerBoxesProps {
  /** The query that brings the boxes. */
  query: { data: unknown; isError: boolean };
  boxes: readonly { _id: string; name?: string | null }[];
  /** "No events" */
  empty: string;
  onPick: (id: string) => void;
}

/** What can be chosen at one step, three in a row. */
export function WarehousePickerBoxes({ query, boxes, empty, onPick }: WarehousePickerBoxesProps) {
  // No boxes can mean loading, failed or really none. `query.data && []` stays undefined until
  // there is an answer and is an empty list afterwards, so `DataState` can tell these apart.
  if (!boxes.length)
    return (
      <DataState
        data={query.data && []}
        isError={query.isError}
        loading="Loading…"
        failed="Failed to load"
        empty={empty}
      />
    );
  return (
    <div className="grid max-h-80 grid-cols-3 gap-2 overflow-y-auto">
      {boxes.map(({ _id, name }) => (
        <button
          key={_id}
          type="button"
          className="min-h-9 rounded-sm border border-line bg-surface px-2 py-1 font-semibold wrap-anywhere hover:bg-hover"
          onClick={() => onPick(_id)}
        >
          {name || '-'}
        </button>
      ))}
    </div>
  );
}

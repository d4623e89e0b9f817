/*
 * Shows the saved layouts for the workspace's current intention as a table of name, version and a
 * menu of actions. DataState stands in its place until there is data.
 */
import { cn } from '../ui/cn.ts';
import { DataState } from '../ui/DataState.tsx';
import { GridStyledTable } from '../ui/grid/GridStyledTable.tsx';
import { AddLayoutMenu } from './AddLayoutMenu.tsx';
import { useFlexLayoutContext } from './FlexLayoutContext.ts';
import { SavedLayoutMenu } from './SavedLayoutMenu.tsx';
import { isVisible, useSavedLayouts } from './saved-layouts.ts';

/** The layouts on the server that this person may load. */
export function SavedLayoutList() {
  const { data, isError } = useSavedLayouts(useFlexLayoutContext((layout) => layout.intendedFor));
  // Tests data and not isError, so a list that is already there stays visible when a later fetch
  // fails.
  if (!data) return <DataState data={data} isError={isError} />;
  // Row keys and rows are both mapped from this filtered list, which keeps them matched by
  // position.
  const layouts = data.filter(isVisible);
  return (
    <div className="w-full">
      <GridStyledTable
        headerItems={[
          { label: 'Configs on server:' },
          { label: 'Version', columnWidth: 'w-16' },
          { label: <AddLayoutMenu />, columnWidth: 'w-14' },
        ]}
        emptyText="No saved layouts yet"
        rowKeys={layouts.map(({ _id }) => _id)}
        rowItems={layouts.map((layout) => {
          const cellStyle = cn(layout.isPublic && 'text-success');
          return [
            { value: layout.name, cellStyle },
            { value: layout.version, cellStyle },
            { value: <SavedLayoutMenu layout={layout} /> },
          ];
        })}
      />
    </div>
  );
}

import type { IOverlayParams, OverlaySelectorFunc } from 'ag-grid-community';
import { createContext, useContext } from 'react';
import { Button } from '../Button.tsx';
import { Empty } from '../Empty.tsx';

/** What a list says in place of rows, and what to do then. */
export const EmptyWords = createContext<{ text?: string; hint?: string }>({});

const unmatched = 'Nothing matches the filter';

/** "None yet" is something else than "none that passes the filter", which may be an old one that nobody thinks of. */
function EmptyGrid({ api, overlayType }: IOverlayParams) {
  const { text = 'Nothing to show', hint } = useContext(EmptyWords);
  if (!api.isColumnFilterPresent()) return <Empty text={text} hint={overlayType === 'noRows' ? hint : undefined} />;
  // Lists that the server pages say the same of either, and why below it.
  const words = api.getGridOption('rowModelType') === 'infinite' ? { text, hint: unmatched } : { text: unmatched };
  return (
    <Empty {...words}>
      <Button condensed className="pointer-events-auto mt-1" onClick={() => api.setFilterModel(null)}>
        Clear the filter
      </Button>
    </Empty>
  );
}

export const emptyOverlay: OverlaySelectorFunc = ({ overlayType }) =>
  overlayType === 'noRows' || overlayType === 'noMatchingRows' ? { component: EmptyGrid } : undefined;

import { runsheetStylesPaths } from '../../frame/base/paths.ts';
import { PageLink } from '../../frame/PageLink.tsx';

/** A new block of a layout has no columns or rows, and would show nothing at all. */
export const NothingChosen = ({ what }: { what: 'columns' | 'rows' }) => (
  <p className="px-2 pb-2 text-muted print:hidden">
    No {what} yet. Choose them in{' '}
    <PageLink isMarked to={runsheetStylesPaths.getIndexPath()}>
      Run Sheet Layouts
    </PageLink>
    : edit this block, then "Configure Table Layout".
  </p>
);

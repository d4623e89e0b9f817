import { createContext, type ReactNode, useContext } from 'react';
import { PageTitleHeader } from '../ui/PageTitleHeader.tsx';

/** The title of the page around a list. */
export const PageTitle = createContext<ReactNode>(null);

/** It stands first in the list's title bar, before filters and buttons. */
export function PageHeading() {
  const title = useContext(PageTitle);
  return (
    title && (
      <div className="order-first mr-2">
        <PageTitleHeader title={title} />
      </div>
    )
  );
}

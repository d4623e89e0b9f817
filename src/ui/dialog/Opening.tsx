import { Fragment, type ReactNode } from 'react';

/**
 * What is drawn anew at each opening. The key stays in here: dialogs that stand side by side may have been opened equally
 * often, and two neighbours with the same key would leave one of them on the screen for good.
 */
export const Opening = ({ count, children }: { count: number; children: ReactNode }) => (
  <Fragment key={count}>{children}</Fragment>
);

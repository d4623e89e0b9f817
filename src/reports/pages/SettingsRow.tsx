import type { ReactNode } from 'react';

/** The settings of a report page, whose lower edges line up. */
export const SettingsRow = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-end gap-x-4 gap-y-2">{children}</div>
);

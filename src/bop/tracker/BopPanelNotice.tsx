/*
 * Centred text that fills a panel with nothing to show, and the text for missing sessions.
 */
import type { ReactNode } from 'react';

export const BopPanelNotice = ({ text }: { text: ReactNode }) => (
  <p className="flex h-full items-center justify-center p-4 text-center text-muted italic">{text}</p>
);

export const chooseSessions = (
  <span>
    No data received
    <br />
    Please check session selection
  </span>
);

import { type ReactNode, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';

/** Renders its children at the end of the page, where no scrolled or clipped parent cuts them off. */
export function Portal({ children }: { children?: ReactNode }) {
  const [host, setHost] = useState<HTMLElement | null>(null);
  useEffect(() => {
    const element = document.createElement('div');
    document.body.append(element);
    setHost(element);
    return () => element.remove();
  }, []);
  return host && createPortal(children, host);
}

import type { MouseEvent } from 'react';
import { useNavigate } from 'react-router';
import { issueManagerPaths } from '../frame/base/paths.ts';

type Keys = Pick<MouseEvent, 'ctrlKey' | 'metaKey'>;

/** Leads to the page of an issue; with the Control key held, in a window of its own. */
export function useOpenIssue() {
  const navigate = useNavigate();
  return (id: string, { ctrlKey, metaKey }: Keys) => {
    const path = issueManagerPaths.getIdPath({ id });
    if (ctrlKey || metaKey) window.open(`${window.location.origin}/#${path}`, '_blank', 'noopener');
    else void navigate(path);
  };
}

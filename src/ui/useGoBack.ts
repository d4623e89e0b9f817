import { useLocation } from 'react-router';
import { homePaths } from '../frame/base/paths.ts';
import { useLeavePage } from './useLeavePage.ts';

/**
 * One step back in the history; for a page that was opened by its address, where nothing is behind it, to the home page.
 * After a save it does nothing when its person has gone on to another page meanwhile.
 */
export function useGoBack() {
  const leave = useLeavePage();
  const { key } = useLocation();
  return () => {
    // The router numbers its entries. The first one may have got a new key since, as by a sign-in.
    const isFirst = key === 'default' || window.history.state?.idx === 0;
    if (isFirst) leave(homePaths.getIndexPath(), { replace: true });
    else leave(-1);
  };
}

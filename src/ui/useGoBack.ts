import { useLocation, useNavigate } from 'react-router';
import { homePaths } from '../frame/base/paths.ts';

/** One step back in the history; for a page that was opened by its address, where nothing is behind it, to the home page. */
export function useGoBack() {
  const navigate = useNavigate();
  const { key } = useLocation();
  return () => {
    // The router numbers its entries. The first one may have got a new key since, as by a sign-in.
    const isFirst = key === 'default' || window.history.state?.idx === 0;
    void (isFirst ? navigate(homePaths.getIndexPath(), { replace: true }) : navigate(-1));
  };
}

import { useLocation, useNavigate } from 'react-router';
import { homePaths } from '../frame/base/paths.ts';

/** One step back in the history; for a page that was opened by its address, where nothing is behind it, to the home page. */
export function useGoBack() {
  const navigate = useNavigate();
  const isFirst = useLocation().key === 'default';
  return () => void (isFirst ? navigate(homePaths.getIndexPath(), { replace: true }) : navigate(-1));
}

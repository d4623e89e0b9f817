/*
 * Page for the tyre set whose id stands in the route: it reads the set, sorts its tyres by corner
 * and hands them to the status view.
 */
import { useParams } from 'react-router';
import { useGetTyreSetForTyreSetEditPageQuery } from '../../api/generated/operations/GetTyreSetForTyreSetEditPage.ts';
import { corners } from '../../domain/corners.ts';
import { CurrentTyreStatus } from '../handling/CurrentTyreStatus.tsx';

/** How worn the four tyres of a set are. */
export function TyreSetPage() {
  const { id = '' } = useParams();
  // Without an id in the route no request is sent, and the title falls back to "Tyre Set".
  const { data } = useGetTyreSetForTyreSetEditPageQuery({ id }, { enabled: !!id });
  const set = data?.tyreSet;
  const tyres = Object.fromEntries(corners.map((corner) => [corner, set?.[`tyre${corner}`]]));
  return <CurrentTyreStatus as="h1" title={`${set?.name || 'Tyre Set'} Current Status`} tyres={tyres} />;
}

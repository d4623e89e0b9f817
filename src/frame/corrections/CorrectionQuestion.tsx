import { useEffect } from 'react';
import { useLocation } from 'react-router';
import { lazily } from '../../ui/lazily.tsx';
import { useSelection } from '../SelectionContext.tsx';
import { endCorrecting, useCorrecting } from './askToCorrect.ts';

const CorrectionDialog = lazily(() => import('./CorrectionDialog.tsx'), 'CorrectionDialog', null);

/** Asks before parts enter or leave a run that has driven: once, until one leaves the page or the run. */
export function CorrectionQuestion() {
  const { corrections, answer } = useCorrecting();
  const { pathname } = useLocation();
  const { runSheetID } = useSelection().selection;
  useEffect(() => () => void endCorrecting(), [pathname, runSheetID]);
  return corrections && answer && <CorrectionDialog corrections={corrections} answer={answer} />;
}

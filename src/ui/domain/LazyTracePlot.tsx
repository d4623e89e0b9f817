import { LoadingIndicator } from '../LoadingIndicator.tsx';
import { lazily } from '../lazily.tsx';

/** The plot for pages that often show none: its large code is loaded when one is drawn. */
export const LazyTracePlot = lazily(() => import('./TracePlot.tsx'), 'TracePlot', <LoadingIndicator size="small" />);

import { useEffect } from 'react';
import { ToastContainer } from 'react-toastify';
import { AppLayout } from './AppLayout.tsx';
import { ProvideAuth } from './AuthContext.tsx';
import { dropStackedNotices } from './base/dropStackedNotices.ts';
import { CorrectionQuestion } from './corrections/CorrectionQuestion.tsx';
import { FrameProviders } from './FrameProviders.tsx';
import { LeaveQuestion } from './LeaveQuestion.tsx';
import { RouteGuard } from './RouteGuard.tsx';

/** What every screen stands in, inside the router. */
export function AppFrame() {
  // The notices bring their styles when they are first drawn.
  useEffect(dropStackedNotices, []);
  return (
    <ProvideAuth>
      <FrameProviders>
        <AppLayout>
          <RouteGuard />
        </AppLayout>
        <LeaveQuestion />
        <CorrectionQuestion />
        <ToastContainer closeOnClick theme="colored" />
      </FrameProviders>
    </ProvideAuth>
  );
}

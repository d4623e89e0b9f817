import { ToastContainer } from 'react-toastify';
import { AppLayout } from './AppLayout.tsx';
import { ProvideAuth } from './AuthContext.tsx';
import { FrameProviders } from './FrameProviders.tsx';
import { LeaveQuestion } from './LeaveQuestion.tsx';
import { RouteGuard } from './RouteGuard.tsx';

/** What every screen stands in, inside the router. */
export const AppFrame = () => (
  <ProvideAuth>
    <FrameProviders>
      <AppLayout>
        <RouteGuard />
      </AppLayout>
      <LeaveQuestion />
      <ToastContainer closeOnClick theme="colored" />
    </FrameProviders>
  </ProvideAuth>
);

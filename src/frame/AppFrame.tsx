import { AppLayout } from './AppLayout.tsx';
import { ProvideAuth } from './AuthContext.tsx';
import { CorrectionQuestion } from './corrections/CorrectionQuestion.tsx';
import { FrameProviders } from './FrameProviders.tsx';
import { LeaveQuestion } from './LeaveQuestion.tsx';
import { Messages } from './messages/Messages.tsx';
import { RouteGuard } from './RouteGuard.tsx';

/** What every screen stands in, inside the router. */
export function AppFrame() {
  return (
    <ProvideAuth>
      <FrameProviders>
        <AppLayout>
          <RouteGuard />
        </AppLayout>
        <LeaveQuestion />
        <CorrectionQuestion />
        <Messages />
      </FrameProviders>
    </ProvideAuth>
  );
}

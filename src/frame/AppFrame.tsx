/*
 * Nests the providers around the layout and puts what can appear on any screen beside it.
 * `ProvideAuth` is outermost here because `AppLayout` reads the sign-in through `useAuth`, and it
 * needs the router itself to navigate.
 */
import { lazily } from '../ui/lazily.tsx';
import { AppLayout } from './AppLayout.tsx';
import { ProvideAuth } from './AuthContext.tsx';
import { useAway } from './away.ts';
import { CorrectionQuestion } from './corrections/CorrectionQuestion.tsx';
import { FrameProviders } from './FrameProviders.tsx';
import { LeaveQuestion } from './LeaveQuestion.tsx';
import { Messages } from './messages/Messages.tsx';
import { RouteGuard } from './RouteGuard.tsx';

const AwayLogin = lazily(() => import('./account/AwayLogin.tsx'), 'AwayLogin', null);

/** What every screen stands in, inside the router. */
export function AppFrame() {
  const isAway = useAway((state) => state.isAway);
  // `AwayLogin` is added beside the layout and doesn't replace it, so showing it doesn't by itself
  // unmount the screen.
  return (
    <ProvideAuth>
      <FrameProviders>
        <AppLayout>
          <RouteGuard />
        </AppLayout>
        {isAway && <AwayLogin />}
        <LeaveQuestion />
        <CorrectionQuestion />
        <Messages />
      </FrameProviders>
    </ProvideAuth>
  );
}

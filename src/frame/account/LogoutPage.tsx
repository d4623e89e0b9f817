import { useEffect, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useConnection } from '../../api/connection.ts';
import { signIn } from '../../api/fetcher.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useAuth } from '../AuthContext.tsx';
import { homePaths } from '../base/paths.ts';

/** Every way out leads here, so that a form with unsaved changes is asked about before. */
export function LogoutPage() {
  const { signout, isLoggedIn } = useAuth();
  const { key } = useLocation();
  const navigate = useNavigate();
  // A cable that was pulled is known at once, a server that is gone some seconds later.
  const isLost = useConnection() === 'lost' || !navigator.onLine;
  // The program's own links have a key of the router. An address that was loaded or typed may be anybody's link.
  const [isAsking] = useState(() => isLoggedIn && !signIn.hasEnded && (isLost || /^(default|typed)/.test(key)));
  useEffect(() => {
    if (!isAsking) signout();
  }, [isAsking, signout]);
  if (!isAsking) return null;
  return (
    <ModalConfirm
      title="Log out?"
      open
      setOpen={() => navigate(homePaths.getIndexPath(), { replace: true })}
      confirmButtonLabel="Logout"
      onConfirm={signout}
    >
      {isLost
        ? 'Without a connection to the server nobody can log in here again, and downloaded sessions are deleted.'
        : 'All logins that are stored on this machine will ask for their password again.'}
    </ModalConfirm>
  );
}

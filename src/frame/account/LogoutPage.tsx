import { useEffect } from 'react';
import { useAuth } from '../AuthContext.tsx';

/** Every way out leads here, so that a form with unsaved changes is asked about before. */
export function LogoutPage() {
  const { signout } = useAuth();
  useEffect(() => signout(), [signout]);
  return null;
}

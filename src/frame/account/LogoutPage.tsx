import { useEffect } from 'react';
import { useAuth } from '../AuthContext.tsx';

export function LogoutPage() {
  const { signout } = useAuth();
  useEffect(() => signout(), [signout]);
  return null;
}

import { useMutation } from '@tanstack/react-query';
import { useAuth } from './AuthContext.tsx';
import { config_default } from './base/settings.ts';
import { LazySidebar } from './LazySidebar.tsx';
import { requestToken } from './signIn.ts';

type SignIn = {
  address: string;
  username: string;
  password: string;
  /** Runs once the person is signed in. */
  onSignedIn?: (token: string) => void;
};

/** Signs in with a name and a password, on any server. A failure leaves everything but the remembered name as it was. */
export function useSignIn() {
  const { signin } = useAuth();
  return useMutation({
    // The form shows it.
    meta: { isReported: true },
    async mutationFn({ onSignedIn, ...credentials }: SignIn) {
      LazySidebar.prepare().catch(() => {});
      config_default.set('security.username', credentials.username);
      const token = await requestToken(credentials);
      if (token) await signin(token, () => onSignedIn?.(token), credentials.address);
    },
  });
}

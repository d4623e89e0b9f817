import { useState } from 'react';
import { lazily } from '../../ui/lazily.tsx';
import { LogoButton } from '../LogoButton.tsx';

const TarnholmLogo = lazily(() => import('../TarnholmLogo.tsx'), 'TarnholmLogo', null);

/** The maker's logo, without the code of its menu until somebody opens that: a sixth of what the login page would load. */
export function LoginLogo({ classNames }: { classNames: string }) {
  const [isAsked, setAsked] = useState(false);
  const open = () => setAsked(true);
  if (isAsked) return <TarnholmLogo classNames={classNames} defaultOpen />;
  return <LogoButton classNames={classNames} onClick={() => TarnholmLogo.prepare().then(open, open)} />;
}

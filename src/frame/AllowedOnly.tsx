import type { ReactNode } from 'react';
import { DataState } from '../ui/DataState.tsx';
import { Empty } from '../ui/Empty.tsx';
import { useAuth } from './AuthContext.tsx';
import { HiddenHeading } from './HiddenHeading.tsx';

interface AllowedOnlyProps {
  isAllowed: boolean;
  /** Shown to the others. */
  text: string;
  hint: string;
  children: ReactNode;
}

/** For pages that the menu offers by a person's rights: by their address everybody would get there, and stay. */
export function AllowedOnly({ isAllowed, text, hint, children }: AllowedOnlyProps) {
  const { isLoading } = useAuth();
  if (isAllowed) return children;
  return (
    <>
      <HiddenHeading />
      {isLoading ? <DataState data={undefined} isError={false} /> : <Empty text={text} hint={hint} />}
    </>
  );
}

import { useLocation, useOutlet } from 'react-router';
import { Empty } from '../ui/Empty.tsx';
import { HiddenHeading } from './HiddenHeading.tsx';
import { pageName } from './pageTitle.ts';

/** Stands for every screen that doesn't exist so far. As a frame it leaves its place to the screen inside. */
export function NotBuiltYet() {
  const { pathname } = useLocation();
  return (
    useOutlet() ?? (
      <>
        <HiddenHeading />
        <Empty text="Not built yet" hint={pageName(pathname)} />
      </>
    )
  );
}

import { useState } from 'react';
import { cn } from '../ui/cn.ts';
import { lazily } from '../ui/lazily.tsx';
import { Menu } from '../ui/Menu.tsx';
import { deployment } from './deployment.ts';
import { mark, tarnholm } from './logo-paths.ts';
import type { LogoProps } from './VelmoraLogo.tsx';

// A hundred kilobytes of text that hardly anybody reads.
const ChangelogDialog = lazily(() => import('./ChangelogDialog.tsx'), 'ChangelogDialog', null);

/** The maker's logo, and the menu that opens from it. */
export function TarnholmLogo({ classNames, collapsed, testId }: LogoProps) {
  const [showsChangelog, setShowsChangelog] = useState(false);
  return (
    <>
      <Menu
        align="start"
        side="top"
        className="w-[14rem]"
        trigger={
          <button type="button" aria-label="TARNHOLM" data-testid={testId} className={cn('block shrink-0', classNames)}>
            <svg viewBox={`0 0 ${collapsed ? 429.71 : 1920} 429.71`} className="size-full" aria-hidden>
              <path className="fill-logo-maker" d={collapsed ? mark : mark + tarnholm} />
            </svg>
          </button>
        }
        entries={[
          { title: 'Show Changelog', onClick: () => setShowsChangelog(true) },
          {
            title: 'Report an Issue',
            onClick: () => window.open(deployment.issueFormAddress, '_blank', 'noopener'),
          },
        ]}
      />
      {showsChangelog && <ChangelogDialog close={() => setShowsChangelog(false)} />}
    </>
  );
}

/*
 * Joins the logo button with a menu of two entries, one for the changelog and one for reporting an
 * issue. The changelog dialog is drawn beside the menu, not within it, so it doesn't depend on the
 * menu staying open.
 */
import { useState } from 'react';
import { lazily } from '../ui/lazily.tsx';
import { Menu } from '../ui/Menu.tsx';
import { deployment } from './deployment.ts';
import { LogoButton } from './LogoButton.tsx';
import type { LogoProps } from './VelmoraLogo.tsx';

// A hundred kilobytes of text that hardly anybody reads.
const ChangelogDialog = lazily(() => import('./ChangelogDialog.tsx'), 'ChangelogDialog', null);

/** The maker's logo, and the menu that opens from it. */
export function TarnholmLogo({ defaultOpen, ...logo }: LogoProps & { defaultOpen?: boolean }) {
  const [showsChangelog, setShowsChangelog] = useState(false);
  return (
    <>
      <Menu
        defaultOpen={defaultOpen}
        align="start"
        side="top"
        className="w-[14rem]"
        trigger={<LogoButton {...logo} />}
        entries={[
          { title: 'Show Changelog', onClick: () => setShowsChangelog(true) },
          {
            title: 'Report an Issue',
            // With 'noopener' the new tab gets no handle on this window.
            onClick: () => window.open(deployment.issueFormAddress, '_blank', 'noopener'),
          },
        ]}
      />
      {showsChangelog && <ChangelogDialog close={() => setShowsChangelog(false)} />}
    </>
  );
}

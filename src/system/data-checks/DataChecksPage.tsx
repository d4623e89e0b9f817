/*
 * Draws a list of sections that open and close independently, each with one check inside. The
 * names of the open ones are the page's only state. A closed section does not draw its check at
 * all, so closing one drops what that check kept, such as its page number, and opening it again
 * starts anew.
 */
import { useState } from 'react';
import { Button } from '../../ui/Button.tsx';
import { ChevronDown, ChevronRight } from '../../ui/icons.ts';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { AssemblyRunSheetLinkCheck } from './AssemblyRunSheetLinkCheck.tsx';
import { AssemblyTrackingSourceCheck } from './AssemblyTrackingSourceCheck.tsx';
import { PartInstanceTrackingCheck } from './PartInstanceTrackingCheck.tsx';
import { PartTrackingHistoryCheck } from './PartTrackingHistoryCheck.tsx';
import { SetupAssemblyLinkCheck } from './SetupAssemblyLinkCheck.tsx';
import { SetupRunSheetLinkCheck } from './SetupRunSheetLinkCheck.tsx';

/**
 * The text is the button's label and the section's key, and also what marks a section as open, so
 * no two may be alike. The components take no props, which is why they can all be drawn in the
 * same way.
 */
const checks = [
  ['Show Car Setup / Chassis Assembly', SetupAssemblyLinkCheck],
  ['Show Assemblies without Tracking records', AssemblyTrackingSourceCheck],
  ['Show Part Instances', PartInstanceTrackingCheck],
  ['Show Part Tracking History Fixing', PartTrackingHistoryCheck],
  ['Show Assembly Fixing', AssemblyRunSheetLinkCheck],
  ['Show Setup Fixing', SetupRunSheetLinkCheck],
] as const;

/** Finds records whose links disagree, and mends them. Each check reads its records when it is shown. */
export function DataChecksPage() {
  // A list and not a single name, so that several checks can be open side by side.
  const [shown, setShown] = useState<readonly string[]>([]);
  return (
    <div className="flex flex-col gap-2">
      <PageTitleHeader title="Data checks" />
      {checks.map(([name, Check]) => {
        // A click builds a new array, as React would not notice a change within the old one. With
        // A open, a click on B gives A and B, and a further one on A leaves B. The order in it has
        // no effect, as sections are drawn in the order of the checks.
        const isShown = shown.includes(name);
        return (
          <section key={name} aria-label={name} className="flex min-w-0 flex-col gap-2">
            <Button
              icon={isShown ? ChevronDown : ChevronRight}
              aria-expanded={isShown}
              className="w-80 justify-start"
              onClick={() => setShown(isShown ? shown.filter((other) => other !== name) : [...shown, name])}
            >
              {name}
            </Button>
            {isShown && (
              <div className="mb-4 flex min-w-0 flex-col gap-2 border-l border-line pl-3">
                <Check />
              </div>
            )}
          </section>
        );
      })}
    </div>
  );
}

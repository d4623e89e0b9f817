/*
 * Lays out a page as a header strip with a workspace filling the height below. The `children` sit
 * in the strip, outside `AnalysisProviders`, so they can't read the contexts that it provides to
 * the workspace.
 */
import type { ReactNode } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { PageTitleHeader } from '../ui/PageTitleHeader.tsx';
import { VelmoraFlexLayout } from '../workspace/VelmoraFlexLayout.tsx';
import { AnalysisProviders } from './AnalysisProviders.tsx';

type AnalysisFrameProps = {
  title: string;
  /**
   * Only handed on to the providers; the strip doesn't depend on it, so `children` must be given
   * it separately.
   */
  intendedFor: EnumFlexLayoutConfigIntendedFor;
  /** Beside the title: what is chosen for the workspace */
  children: ReactNode;
};

/** A workspace over what is chosen above it. */
export const AnalysisFrame = ({ title, intendedFor, children }: AnalysisFrameProps) => (
  <div className="-m-2 flex h-[calc(100%+16px)] min-w-0 flex-col">
    <div className="flex flex-wrap items-center gap-x-2 gap-y-1 border-b border-line-soft p-1.5">
      <PageTitleHeader backButton title={title} />
      {children}
    </div>
    <div className="min-h-0 flex-1">
      <AnalysisProviders intendedFor={intendedFor}>
        <VelmoraFlexLayout />
      </AnalysisProviders>
    </div>
  </div>
);

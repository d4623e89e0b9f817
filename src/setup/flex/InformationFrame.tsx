import type { ReactNode } from 'react';
import { showCutText } from '../../ui/showCutText.ts';
import { NamedPart } from '../NamedPart.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { FlexSetupSheetField } from './FlexSetupSheetField.tsx';
import { SetupSheetMetaInfos } from './SetupSheetMetaInfos.tsx';

interface InformationFrameProps {
  boxes: ReactNode;
  changes: ReactNode;
  /** What few people need, each folded. */
  children: ReactNode;
}

/**
 * Where a setup belongs, and what is said about it. It is as low as it can be, since people come for the figures below
 * it: on a wide screen all of it stands side by side.
 */
export const InformationFrame = ({ boxes, changes, children }: InformationFrameProps) => (
  <div className="@container flex flex-col gap-1 py-1" onPointerOver={showCutText}>
    <div className="grid gap-x-3 gap-y-1 @min-[120rem]:grid-cols-[3fr_2fr]">
      <div className="flex flex-wrap gap-1">{boxes}</div>
      <div className="grid gap-x-3 gap-y-1 @xl:grid-cols-2 print:grid-cols-2">
        <SetupCommentsField />
        {/* As high as the comments: the sheet stays in its place while others change the setup. */}
        <div className="relative min-w-0">
          <div className="inset-0 overflow-y-auto @xl:absolute print:static">{changes}</div>
        </div>
      </div>
    </div>
    {/* Each has the whole width while it is open. */}
    <div className="flex flex-wrap items-center gap-x-6 gap-y-1 [&>section:has([aria-expanded=true])]:basis-full">
      {children}
      <SetupSheetMetaInfos />
    </div>
  </div>
);

function SetupCommentsField() {
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  return (
    <NamedPart name="Setup Comments:">
      <FlexSetupSheetField
        name="info.setupComments"
        type="textarea"
        aria-label="Setup Comments"
        rows={5}
        allowMultiUserEdit
        userCanEdit={userCanEdit}
        className="leading-4"
      />
    </NamedPart>
  );
}

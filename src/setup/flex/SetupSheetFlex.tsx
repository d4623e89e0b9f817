import { useState } from 'react';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import type { EnumSetupSheetStyleType } from '../../api/generated/enumerations/EnumSetupSheetStyleType.ts';
import { useGetSetupSheetStyleForFlexSetupSheetQuery } from '../../api/generated/operations/GetSetupSheetStyleForFlexSetupSheet.ts';
import { setupSheetStylesPaths } from '../../frame/base/paths.ts';
import { PageLink } from '../../frame/PageLink.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { FieldPlacesProvider } from '../changes/FieldPlaces.tsx';
import { findSetupSheetStyleForUser } from '../layouts/findSetupSheetStyleForUser.ts';
import { DuplicatePartInstancesWarning } from '../packages/DuplicatePartInstancesWarning.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { SetupState } from '../SetupState.tsx';
import { SetupSheetBlocks } from './SetupSheetBlocks.tsx';
import { SetupSheetHeader } from './SetupSheetHeader.tsx';

interface SetupSheetFlexProps {
  setupSheetStyleType?: EnumSetupSheetStyleType;
  /** The layout where it isn't the person's to choose. */
  layoutID?: string;
  /** The information about the setup folds, and is folded at first. */
  allowMinimizing?: boolean;
  /** The layout that the person has chosen, where that outlives the sheet: the next setup shows in it, too. */
  chosenLayout?: readonly [id: string | undefined, choose: (id: string) => void];
}

/** The setup around it, in the layout that its team has designed for this person. */
export function SetupSheetFlex({ setupSheetStyleType = 'FULL', layoutID, ...props }: SetupSheetFlexProps) {
  const { allowMinimizing, chosenLayout } = props;
  const ownChoice = useState<string>();
  const [chosenID, choose] = chosenLayout ?? ownChoice;
  const isHere = useSetupFlexContext(({ carSetup }) => !!carSetup);
  const layouts = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.setupSheetStyles);
  const isSpecLoading = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec === undefined);
  // Another version of the chassis has other layouts.
  const selectedID = layouts?.some((layout) => layout?._id === chosenID) ? chosenID : undefined;
  const id = layoutID ?? selectedID ?? findSetupSheetStyleForUser(layouts, setupSheetStyleType);
  const query = useGetSetupSheetStyleForFlexSetupSheetQuery(
    { id: id ?? '' },
    { enabled: !!id, staleTime: freshWhileShown },
  );
  const layout = query.data?.setupSheetStyle;

  if (!isHere) return <SetupState loading="Fetching setup..." />;
  return (
    <FieldPlacesProvider blocks={layout?.blocks}>
      {setupSheetStyleType === 'FULL' && (
        <SetupSheetHeader allowMinimizing={allowMinimizing} setSelectedSetupSheetID={layoutID ? undefined : choose} />
      )}
      <SimulationPayloadWarning />
      <DuplicatePartInstancesWarning />
      {!id && isSpecLoading && <DataState data={undefined} isError={false} loading="Fetching setup..." />}
      {!id && !isSpecLoading && (
        <WarningMessage
          text={
            <>
              No setupsheet style found with correct user role, user or setup sheet type settings. This place needs one
              of the type {setupSheetStyleType}, made in{' '}
              <PageLink to={setupSheetStylesPaths.getIndexPath()} className="underline">
                Setup Sheet Layouts
              </PageLink>{' '}
              for this chassis specification.
            </>
          }
        />
      )}
      {id && !layout && <DataState data={layout} isError={query.isError} missing="Setup sheet layout not found." />}
      {layout && !layout.blocks?.length && <WarningMessage text="No blocks have been added to this setup sheet" />}
      {layout?.blocks && (
        <SetupSheetBlocks
          blocks={layout.blocks}
          hideUnits={layout.hideUnits ?? false}
          hideAddPartButton={layout.hideAddPartButton ?? false}
        />
      )}
    </FieldPlacesProvider>
  );
}

function SimulationPayloadWarning() {
  const isEnabled = useSetupFlexContext(({ carSetup }) => carSetup?.customSimulationPayloadEnabled);
  return isEnabled && <WarningMessage level="yellow" condensed text="Custom Simulation Payload is enabled" />;
}

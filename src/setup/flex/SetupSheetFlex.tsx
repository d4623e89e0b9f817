/*
 * Shows the setup from the context in one layout, which it picks, fetches and hands to the blocks.
 * The setup comes first, then its specification, then the layout: the header already stands while
 * the blocks still wait for the latter two. A choice made in the header's menu comes back as an ID
 * and leads to another query. The blocks of the layout also go to FieldPlacesProvider, which
 * surrounds the header and the blocks alike.
 */
import { useState } from 'react';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import type { EnumSetupSheetStyleType } from '../../api/generated/enumerations/EnumSetupSheetStyleType.ts';
import { useGetSetupSheetStyleForFlexSetupSheetQuery } from '../../api/generated/operations/GetSetupSheetStyleForFlexSetupSheet.ts';
import type { GetSetupSheetStyleForFlexSetupSheetQuery } from '../../api/generated/types.ts';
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
  // Created even where chosenLayout is given, since a hook may not be called conditionally; it is
  // then left unused and the choice lives with the caller.
  const ownChoice = useState<string>();
  const [chosenID, choose] = chosenLayout ?? ownChoice;
  // Only whether there is a setup matters here, so the selector returns a boolean in place of the
  // record.
  const isHere = useSetupFlexContext(({ carSetup }) => !!carSetup);
  const layouts = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.setupSheetStyles);
  // Another version of the chassis has other layouts.
  const selectedID = layouts?.some((layout) => layout?._id === chosenID) ? chosenID : undefined;
  // A fixed layout wins over the person's choice, and that over the default for the role and type.
  // With chosenID "b" and layouts "a" and "c", selectedID is undefined and the default is taken.
  const id = layoutID ?? selectedID ?? findSetupSheetStyleForUser(layouts, setupSheetStyleType);
  // The empty ID only satisfies the type of the variables: without an ID the query is disabled and
  // isn't sent.
  const query = useGetSetupSheetStyleForFlexSetupSheetQuery(
    { id: id ?? '' },
    { enabled: !!id, staleTime: freshWhileShown },
  );
  const layout = query.data?.setupSheetStyle;

  // Stands after the hooks, which have to run in the same order in each render.
  if (!isHere) return <SetupState loading="Fetching setup..." />;
  return (
    <FieldPlacesProvider blocks={layout?.blocks}>
      {setupSheetStyleType === 'FULL' && (
        <SetupSheetHeader allowMinimizing={allowMinimizing} setSelectedSetupSheetID={layoutID ? undefined : choose} />
      )}
      <SimulationPayloadWarning />
      <DuplicatePartInstancesWarning />
      <LayoutBlocks id={id} type={setupSheetStyleType} layout={layout} isError={query.isError} />
    </FieldPlacesProvider>
  );
}

interface LayoutBlocksProps {
  /** Of the layout, where there is one for this person. */
  id?: string;
  type: EnumSetupSheetStyleType;
  /**
   * Undefined until the query has answered, so its absence alone doesn't mean that the layout
   * doesn't exist.
   */
  layout?: GetSetupSheetStyleForFlexSetupSheetQuery['setupSheetStyle'];
  isError: boolean;
}

function LayoutBlocks({ id, type, layout, isError }: LayoutBlocksProps) {
  // It says which unit a value is typed in.
  const isSpecMissing = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec === undefined);
  // Undefined means not read yet, whereas null is a setup without a specification and goes on to
  // its blocks. Testing for both would leave such a setup loading for ever.
  if (isSpecMissing) return <SetupState loading="Fetching setup..." />;
  if (!id)
    return (
      <WarningMessage
        text={
          <>
            No setupsheet style found with correct user role, user or setup sheet type settings. This place needs one of
            the type {type}, made in{' '}
            <PageLink to={setupSheetStylesPaths.getIndexPath()} className="underline">
              Setup Sheet Layouts
            </PageLink>{' '}
            for this chassis specification.
          </>
        }
      />
    );
  // The ID is known here, so a missing layout is still loading, failed or not found, and DataState
  // tells these apart.
  if (!layout) return <DataState data={layout} isError={isError} missing="Setup sheet layout not found." />;
  if (!layout.blocks?.length) return <WarningMessage text="No blocks have been added to this setup sheet" />;
  return (
    <SetupSheetBlocks
      blocks={layout.blocks}
      hideUnits={layout.hideUnits ?? false}
      hideAddPartButton={layout.hideAddPartButton ?? false}
    />
  );
}

function SimulationPayloadWarning() {
  const isEnabled = useSetupFlexContext(({ carSetup }) => carSetup?.customSimulationPayloadEnabled);
  // False, null and undefined all render as nothing, so the flag can be returned as it is.
  return isEnabled && <WarningMessage level="yellow" condensed text="Custom Simulation Payload is enabled" />;
}

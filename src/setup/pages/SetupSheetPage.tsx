/*
 * Opens a setup by the id in the route and picks the sheet by its style: FLEX ones are rendered
 * directly, others by a component that is loaded when first needed. What must outlast a change of
 * setup is held above the part that is built anew for each id.
 */
import { type ComponentProps, useState } from 'react';
import { useParams } from 'react-router';
import { useGetSetupSheetStyleForSetupSheetPageQuery } from '../../api/generated/operations/GetSetupSheetStyleForSetupSheetPage.ts';
import { DataState } from '../../ui/DataState.tsx';
import { lazily } from '../../ui/lazily.tsx';
import { SetupSheetFlex } from '../flex/SetupSheetFlex.tsx';
import { SetupFlexContextProvider } from '../runtime/SetupContext.tsx';
import { KeptPlace } from './KeptPlace.tsx';

const CarModelSheet = lazily(
  () => import('./CarModelSheet.tsx'),
  'CarModelSheet',
  <DataState data={undefined} isError={false} />,
);

export const SetupSheetPage = () => <SetupSheetByStyle setupID={useParams().id} />;

/** A setup in the sheet that it was made for. */
export function SetupSheetByStyle({ setupID }: { setupID?: string | null }) {
  // The whole pair of value and setter is handed down. Held here, above the provider with the key,
  // the chosen layout survives when the next setup is opened.
  const chosenLayout = useState<string>();
  return (
    <KeptPlace setupID={setupID ?? ''}>
      <FittingSheet id={setupID ?? ''} chosenLayout={chosenLayout} />
    </KeptPlace>
  );
}

type FittingSheetProps = Pick<ComponentProps<typeof SetupSheetFlex>, 'chosenLayout'> & { id: string };

function FittingSheet({ id, chosenLayout }: FittingSheetProps) {
  const { data, isError } = useGetSetupSheetStyleForSetupSheetPageQuery({ id }, { enabled: !!id });
  const setup = data?.carSetup;
  if (!setup) return <DataState data={setup} isError={isError} loading="Loading..." missing="Setup not found." />;
  // A setup without any style goes this way too; `CarModelSheet` deals with styles it doesn't
  // know.
  if (setup.setupSheetStyle !== 'FLEX') return <CarModelSheet setupID={id} />;
  return (
    // Setups of one page follow each other, and nothing typed into one may reach the next.
    <SetupFlexContextProvider key={id} setupID={id}>
      <SetupSheetFlex chosenLayout={chosenLayout} />
    </SetupFlexContextProvider>
  );
}

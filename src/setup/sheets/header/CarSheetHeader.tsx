import { BackButton } from '../../../ui/BackButton.tsx';
import { Folded } from '../../../ui/Folded.tsx';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { CustomSimulationPayloadField } from '../../flex/CustomSimulationPayloadField.tsx';
import { SetupSheetCalculations } from '../../flex/SetupSheetCalculations.tsx';
import { SetupCommentsField } from '../../flex/SetupSheetHeader.tsx';
import { SetupChassisDriverInfo, SetupEventSessionInfo, SetupWeatherInfo } from '../../flex/SetupSheetInfoBoxes.tsx';
import { SetupSheetMetaInfos } from '../../flex/SetupSheetMetaInfos.tsx';
import { SetupSheetTitleField } from '../../flex/SetupSheetTitleField.tsx';
import { ReplacedSetup } from '../../packages/ReplacedSetup.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import { CarSheetActions } from './CarSheetActions.tsx';
import { ChassisVersionInfo } from './ChassisVersionInfo.tsx';
import { carSheetCalculations } from './carSheetCalculations.ts';
import { ManualRunAssignment } from './ManualRunAssignment.tsx';
import { SetupChangeList } from './SetupChangeList.tsx';

/** Stays in sight while the sheet scrolls. */
export function CarSheetTitleBar() {
  const isError = useSetupContext(({ error }) => !!error);
  return (
    <div className="sticky -top-2 z-10 flex flex-wrap items-center gap-2 border-b border-line bg-page py-1">
      {!location.href.includes('/simulation') && <BackButton />}
      <SetupSheetTitleField />
      <ReplacedSetup canDelete />
      {/* Here nothing below it moves while somebody types. */}
      {isError && <WarningMessage condensed="px-2 py-0.5" text="Unable to connect to the database." />}
      <CarSheetActions />
    </div>
  );
}

/** Where the setup belongs, and what is said about it. On a wide screen side by side, so that the car fits below it. */
export const CarSheetInformation = () => (
  <div className="@container flex flex-col gap-1 py-1">
    <SetupSheetMetaInfos />
    <div className="grid gap-x-3 gap-y-1 @min-[96rem]:grid-cols-[3fr_2fr]">
      <div className="flex flex-wrap gap-1">
        <SetupEventSessionInfo />
        <SetupChassisDriverInfo />
        <SetupWeatherInfo />
        <ChassisVersionInfo />
      </div>
      <div className="grid grid-cols-2 gap-x-3">
        <SetupCommentsField />
        {/* As high as the comments: the sheet stays in its place while others change the setup. */}
        <div className="relative min-w-0">
          <div className="absolute inset-0 overflow-y-auto print:static">
            <SetupChangeList />
          </div>
        </div>
      </div>
    </div>
    {/* Each has the whole width while it is open. */}
    <div className="flex flex-wrap gap-x-6 gap-y-1 [&>section:has([aria-expanded=true])]:basis-full">
      <Folded title="Advanced">
        <div className="space-y-2 rounded-sm border border-line bg-surface p-2">
          <Folded title="Manual Run Sheet ID Assignment ">
            <ManualRunAssignment />
          </Folded>
          <SimulationPayload />
        </div>
      </Folded>
      <SetupSheetCalculations of={carSheetCalculations} />
    </div>
  </div>
);

function SimulationPayload() {
  const userCanEdit = useSetupContext((view) => view.userCanEdit);
  return (
    <div>
      <span className="text-xs text-muted">Canopy Simulation Payload:</span>
      <CustomSimulationPayloadField
        fieldKey="customSimulationPayload"
        label="Canopy Simulation Payload"
        rows={5}
        userCanEdit={userCanEdit}
      />
    </div>
  );
}

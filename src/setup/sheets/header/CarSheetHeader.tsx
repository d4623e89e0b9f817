/*
 * Lays out the head of a car's sheet in two parts: a sticky bar with title, warning and actions,
 * and a frame with facts about the setup, its changes, rarely used fields and calculations.
 * Neither part takes props. The rights and the error state are read from the setup context.
 */
import { BackButton } from '../../../ui/BackButton.tsx';
import { Folded } from '../../../ui/Folded.tsx';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { CustomSimulationPayloadField } from '../../flex/CustomSimulationPayloadField.tsx';
import { InformationFrame } from '../../flex/InformationFrame.tsx';
import { SetupSheetCalculations } from '../../flex/SetupSheetCalculations.tsx';
import { SetupChassisDriverInfo, SetupEventSessionInfo, SetupWeatherInfo } from '../../flex/SetupSheetInfoBoxes.tsx';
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
  // Any error counts, whatever its kind. The warning appears between the title and the buttons,
  // which stay in place, so a sheet that is already open keeps its bar.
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

/**
 * The frame places the boxes and the changes itself, while the folded fields and the calculations
 * are its children. What counts as a calculation for this sheet, and how it is evaluated, comes in
 * through carSheetCalculations.
 */
export const CarSheetInformation = () => (
  <InformationFrame
    boxes={
      <>
        <SetupEventSessionInfo />
        <SetupChassisDriverInfo />
        <SetupWeatherInfo />
        <ChassisVersionInfo />
      </>
    }
    changes={<SetupChangeList />}
  >
    <Folded title="Advanced">
      <div className="space-y-2 rounded-sm border border-line bg-surface p-2">
        <Folded title="Manual Run Sheet ID Assignment ">
          <ManualRunAssignment />
        </Folded>
        <SimulationPayload />
      </div>
    </Folded>
    <SetupSheetCalculations of={carSheetCalculations} />
  </InformationFrame>
);

function SimulationPayload() {
  // The field is rendered for readers too. It gets the right to edit as a prop, so a change to who
  // may edit has to reach it from here.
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

/*
 * Draws the boxes of facts at the head of a setup sheet: where the car runs, its chassis and
 * people, the weather, and the issue and spec of the setup. Each box picks small pieces of the
 * setup out of the shared context with selectors and lays them out as labelled lines in a card.
 * Most values are only shown, while chassis, engineer, setup info and issue number go through
 * FlexSetupSheetField, which is given the name of its value and whether the user can edit. The
 * setup, its run and what hangs on them may be missing, so the reads use optional chaining.
 */
import type { ReactNode } from 'react';
import { useGetEngineersForSetupSheetFlexHeaderQuery } from '../../api/generated/operations/GetEngineersForSetupSheetFlexHeader.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { versionText } from '../../domain/version-text.ts';
import { useDriverName } from '../../runs/data/useDriverName.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { HeaderCard } from '../../ui/HeaderCard.tsx';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { FlexSetupSheetField } from './FlexSetupSheetField.tsx';
import { RunInfoField } from './RunInfoField.tsx';

/**
 * The share of the spare width is the caller's choice, with 1 as the default. Boxes of 1.3, 1.15
 * and 1 in a flex row 690px wide without gaps get 260, 230 and 200px. The minimum width stops a
 * box from shrinking further than its lines can bear.
 */
export const Box = ({ grow = 'flex-1', children }: { grow?: string; children: ReactNode }) => (
  <HeaderCard className={cn('min-w-46 px-2 py-0.5', grow)}>{children}</HeaderCard>
);

/**
 * The label keeps a fixed width, so the values of all lines in a box start at the same place.
 * Without min-w-0 a long value would widen its flex item instead of being cut off. The children
 * may be missing, which leaves the label with an empty place beside it.
 */
export const Line = ({ label, children }: { label: string; children?: ReactNode }) => (
  <div className="flex h-6 items-center gap-2 text-sm">
    <span className="w-16 shrink-0 text-xs text-muted">{label}</span>
    <div className="min-w-0 flex-1">{children}</div>
  </div>
);

/** A text that is cut off where the box is narrow. */
const Text = ({ children }: { children?: string | null }) => (
  <CustomTooltipWrapper content={children ?? undefined} className="block truncate px-1.5">
    {children}
  </CustomTooltipWrapper>
);

/** The sheets of the car models have a line less in some boxes. */
const useIsFlexible = () => useSetupFlexContext(({ query }) => query === 'GetCarSetupForSetupSheetFlex');

/** Where and when the car runs with the setup. */
export function SetupEventSessionInfo() {
  const isFlexible = useIsFlexible();
  // The run's id is also the key of RunInfoField below, so another run mounts a new field and no
  // local state of the previous run stays in it.
  const runSheet = useSetupFlexContext(({ carSetup }) => carSetup?.runSheet);
  // The empty object lets a setup without run or session be taken apart too. Each line then falls
  // back to its own text. A session "FP1" with run number 2 reads "FP1 Run 2". Only the first
  // track layout of the event names the track.
  const { name, event } = runSheet?.session ?? {};
  return (
    <Box grow="flex-[1.3]">
      <Line label="Track">
        <Text>{event?.trackLayouts?.[0]?.track?.name ?? 'Setup not linked to a track'}</Text>
      </Line>
      <Line label="Event">
        <Text>{event?.name ?? 'Setup not linked to event'}</Text>
      </Line>
      <Line label="Session">
        <Text>{name ? `${name} Run ${runSheet?.NRun ?? ''}` : 'Setup not linked to session'}</Text>
      </Line>
      {isFlexible && (
        <Line label="Run Info">{runSheet && <RunInfoField key={runSheet._id} runSheet={runSheet} />}</Line>
      )}
    </Box>
  );
}

export function SetupChassisDriverInfo() {
  const isFlexible = useIsFlexible();
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  // The filter stands outside the selector, so the selector hands out the stored list itself and
  // not a new array on each call. Without a run the result is undefined, and the options below are
  // skipped.
  const chassis = useSetupFlexContext(({ carSetup }) => carSetup?.runSheet?.contestant?.chassis)?.filter(notNullish);
  // With c3 chosen and c1 and c2 on the contestant's list, the options are blank, c3, c1, c2. If
  // the list already holds c3, the extra option is left out, since it would otherwise appear
  // twice.
  const chosenID = useSetupFlexContext(({ carSetup }) => carSetup?.chassisID);
  const chosenName = useSetupFlexContext(({ carSetup }) => carSetup?.chassis?.reference);
  const runSheetID = useSetupFlexContext(({ carSetup }) => carSetup?.runSheetID);
  const stored = useSetupFlexContext(({ carSetup }) => carSetup?.runSheet?.driver);
  const driver = useDriverName(runSheetID, stored);
  const engineers = useEngineers();
  return (
    <Box grow="flex-[1.15]">
      <Line label="Chassis">
        <FlexSetupSheetField name="chassisID" type="select" savesChoice aria-label="Chassis" userCanEdit={userCanEdit}>
          <option value="" />
          {/* A setup without a run has no car to choose from, but may well have its chassis. */}
          {chosenID && !chassis?.some(({ _id }) => _id === chosenID) && <option value={chosenID}>{chosenName}</option>}
          {chassis?.map(({ _id, reference }) => (
            <option key={_id} value={_id}>
              {reference}
            </option>
          ))}
        </FlexSetupSheetField>
      </Line>
      <Line label="Driver">
        <Text>{driver || '-'}</Text>
      </Line>
      <Line label="Engineer">
        <FlexSetupSheetField
          name="engineerID"
          type="select"
          savesChoice
          aria-label="Engineer"
          userCanEdit={userCanEdit}
        >
          <option value="" />
          {engineers.map(({ _id, name }) => (
            <option key={_id} value={_id}>
              {name}
            </option>
          ))}
        </FlexSetupSheetField>
      </Line>
      {isFlexible && (
        <Line label="Setup Info">
          <FlexSetupSheetField name="setupInfo" type="text" aria-label="Setup Info" userCanEdit={userCanEdit} />
        </Line>
      )}
    </Box>
  );
}

/** Whoever may be the setup's engineer, and who is it already. */
function useEngineers() {
  // A setup without an engineer still sends the query, with an empty id, because the list of
  // people to choose from is needed then as well.
  const id = useSetupFlexContext(({ carSetup }) => carSetup?.engineerID) ?? '';
  // One request brings both the people on offer and the person with this id, who needn't be among
  // them. Until it answers, the list is empty.
  const { data } = useGetEngineersForSetupSheetFlexHeaderQuery({ id });
  // The present engineer is taken out here because the next line adds that person once. Otherwise
  // somebody found in both answers would give two options with the same key. Null entries pass
  // this filter and are dropped by the next.
  const others = data?.people?.items?.filter((person) => person?._id !== id) ?? [];
  // With people a, b and c and engineer b, the others are a and c, and b joins them before
  // sorting. The sort works in place, but on a new array, so the query's data keeps its order.
  return [...others, data?.person].filter(notNullish).sort(sortByName);
}

/**
 * Both temperatures share this unit, which is why the first can hide its own.
 */
const celsius: TypedUnit = { type: 'TEMPERATURE', unit: 'CELSIUS' };

export function SetupWeatherInfo() {
  // Without a run or its weather all four values are undefined, and the lines keep their labels.
  const { TAir, TTrack, rHumidity, pAmbient } =
    useSetupFlexContext(({ carSetup }) => carSetup?.runSheet?.weather) ?? {};
  return (
    <Box>
      <Line label="TAir/TTrack">
        <div className="grid grid-cols-[2fr_3fr]">
          {/* The unit of both stands at the end: a narrow box has no room for two. */}
          <NonEditableValueField value={TAir} typedUnit={celsius} limitDecimals={1} hideUnits textAlign="right" />
          <NonEditableValueField value={TTrack} typedUnit={celsius} limitDecimals={1} />
        </div>
      </Line>
      <Line label="Humidity">
        <NonEditableValueField value={rHumidity} typedUnit={{ type: 'RATIO', unit: 'PERCENT' }} limitDecimals={1} />
      </Line>
      <Line label="Pressure">
        <NonEditableValueField value={pAmbient} typedUnit={{ type: 'PRESSURE', unit: 'MILLIBAR' }} />
      </Line>
    </Box>
  );
}

/** When the setup was made, and which issue of it this is. */
export function SetupIssueLines() {
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  // Only a time that exists reaches DisplayTime; otherwise the line shows a dash.
  const time = useSetupFlexContext(({ carSetup }) => carSetup?.time);
  return (
    <>
      <Line label="Date">
        <span className="px-1.5">{time ? <DisplayTime dateTime={time} timeFormat="DATE" /> : '-'}</span>
      </Line>
      <Line label="Issue">
        <FlexSetupSheetField name="info.NIssue" type="number" aria-label="Issue" userCanEdit={userCanEdit} />
      </Line>
    </>
  );
}

/**
 * SetupIssueLines returns its two lines in a fragment, so they stand in this box like its own
 * lines, above the spec's name and version.
 */
export function SetupSpecVersionInfo() {
  const name = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.name);
  const version = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.version);
  // Decides what the tooltip of the version says: the release date, or "Unreleased" for false and
  // for a missing value alike. The version text gets null where the context gives undefined.
  const released = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.released);
  const releaseDate = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.releaseDate);
  return (
    <Box>
      <SetupIssueLines />
      <Line label="Spec">
        <Text>{name}</Text>
      </Line>
      <Line label="Version">
        <CustomTooltipWrapper
          contentElement={released ? <DisplayTime dateTime={releaseDate} /> : 'Unreleased'}
          className="block truncate px-1.5"
        >
          {versionText({ version: version ?? null, released: released ?? null })}
        </CustomTooltipWrapper>
      </Line>
    </Box>
  );
}

/*
 * Shows the cards above the sessions: the editable coefficients of the sheet, the switch for
 * reference pressures and the two unit choices. Coefficients save themselves through
 * PressureSheetField. The view choices take a round trip instead: a control calls a setter from
 * the props, its owner changes the state, and the new value returns through usePressureSheet. A
 * changed unit thus reaches these fields and the tables below at the same time.
 */
import type { ReactNode } from 'react';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import type { EnumTemperatureUnit } from '../../api/generated/enumerations/EnumTemperatureUnit.ts';
import { returnReadableUnitString } from '../../domain/display-units.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { HeaderCard } from '../../ui/HeaderCard.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { PressureSheetField, usePressureSheet } from './PressureSheet.tsx';
import type { TyrePressureSettings } from './tyre-pressures.ts';

/**
 * Setters only; the current values are read from the sheet's view, so the owner has to feed what
 * is set here back into the provider.
 */
interface PressureHeaderProps {
  setPressureUnit: (unit: EnumPressureUnit) => void;
  setTemperatureUnit: (unit: EnumTemperatureUnit) => void;
  setShowsReference: (isShown: boolean) => void;
}

/** The coefficients of the whole sheet, and how one looks at it. */
export function PressureHeader({ setPressureUnit, setTemperatureUnit, setShowsReference }: PressureHeaderProps) {
  const pressureUnit = usePressureSheet((view) => view.pressureUnit);
  const temperatureUnit = usePressureSheet((view) => view.temperatureUnit);
  const showsReference = usePressureSheet((view) => view.showsReference);
  // Shared by the three temperature coefficients, which are converted like pressures because they
  // are pressures per degree. Their five decimals matter in bar, where 1 Pa is 0.00001 bar; with
  // two decimals, a coefficient of 900 Pa, or 0.009 bar, would show as 0.01.
  const pressure: TypedUnit = { type: 'PRESSURE', unit: pressureUnit };
  const temperature: TypedUnit = { type: 'TEMPERATURE', unit: temperatureUnit };
  // The degree part is fixed, as Celsius is the one temperature unit on offer. It is a difference,
  // so a step of 1 °C equals 1 K and no offset comes into the conversion.
  const perKelvin = `${returnReadableUnitString(pressureUnit)} / Δ°C`;
  return (
    <div className="flex flex-wrap items-stretch gap-2">
      <Card
        title="Track Temp Coefficients"
        toolTip="Coefficients to take track temperature into account for different run length. Pressure will most like not have settled on a short run."
      >
        <Coefficient
          label="Short"
          name="rTrackTempShortRun"
          typedUnit={pressure}
          limitDecimals={5}
          suffix={perKelvin}
        />
        <Coefficient label="Long" name="rTrackTempLongRun" typedUnit={pressure} limitDecimals={5} suffix={perKelvin} />
      </Card>
      <Card title="Rim Temp Coefficients" toolTip="Connection between rim temperature and tyre pressure">
        <Coefficient label="Team" name="rRimTempTeam" typedUnit={pressure} limitDecimals={5} hideUnits />
      </Card>
      <Card
        title="Reference Temperatures"
        toolTip="Conditions at where the reference pressures are defined. Typically '20/20'"
      >
        <Coefficient label="Rim" name="TRimReference" typedUnit={temperature} />
        <Coefficient label="Track" name="TTrackReference" typedUnit={temperature} />
      </Card>
      <Card
        title="Cold-Hot Factor"
        toolTip="Correction between hot and cold tyre pressure if no temperature information is available"
      >
        <span className="w-24">
          <Coefficient name="rColdToHotTeam" type="number" />
        </span>
      </Card>
      <Card title="View">
        <StyledCheckBox
          label="Show Reference Pressures"
          tooltip="Show back-calculated reference pressures for each run"
          checked={showsReference}
          onChange={() => setShowsReference(!showsReference)}
        />
      </Card>
      <Card title="Unit Selection">
        <Row label="Pressure">
          <StyledSelectSmall
            aria-label="Pressure"
            value={pressureUnit}
            onChange={({ target }) => setPressureUnit(target.value as EnumPressureUnit)}
          >
            <option value="BAR">bar</option>
            <option value="PSI">psi</option>
          </StyledSelectSmall>
        </Row>
        <Row label="Temperature">
          <StyledSelectSmall
            aria-label="Temperature"
            value={temperatureUnit}
            onChange={({ target }) => setTemperatureUnit(target.value as EnumTemperatureUnit)}
          >
            <option value="CELSIUS">°C</option>
          </StyledSelectSmall>
        </Row>
      </Card>
    </div>
  );
}

/**
 * Without a toolTip the title still goes through the wrapper, which then gets undefined as its
 * content.
 */
const Card = ({ title, toolTip, children }: { title: string; toolTip?: string; children: ReactNode }) => (
  <HeaderCard className="gap-1">
    <h2 className="text-xs font-semibold whitespace-nowrap text-strong">
      <CustomTooltipWrapper content={toolTip}>{title}</CustomTooltipWrapper>
    </h2>
    {children}
  </HeaderCard>
);

/**
 * The wide variant makes room for a field that shows a suffix after its number; both widths are
 * fixed so that the fields of a card line up.
 */
const Row = ({ label, isWide, children }: { label: string; isWide?: boolean; children: ReactNode }) => (
  <div className="flex items-center justify-between gap-2">
    <span className="text-muted">{label}</span>
    <span className={isWide ? 'w-34' : 'w-18'}>{children}</span>
  </div>
);

interface CoefficientProps {
  /** Without one the title of its card says it. */
  label?: string;
  /**
   * Tied to the settings type, so a misspelt or removed coefficient fails at compile time although
   * the field path is built as text.
   */
  name: keyof TyrePressureSettings;
  typedUnit?: TypedUnit;
  /**
   * For a plain factor, which has no unit to convert and so comes without a typedUnit.
   */
  type?: 'number';
  limitDecimals?: number;
  suffix?: string;
  hideUnits?: boolean;
}

/**
 * Whatever is not label or name passes straight to the field. The name is put one level down in
 * the sheet: rRimTempTeam becomes tyrePressureSettings.rRimTempTeam.
 */
function Coefficient({ label, name, ...kind }: CoefficientProps) {
  // The accessible name falls back to a fixed text that fits the cold-hot factor. Another
  // coefficient without a label would be announced under that same name, so give it a label.
  const field = (
    <PressureSheetField
      {...kind}
      name={`tyrePressureSettings.${name}`}
      groupPath="tyrePressureSettings"
      aria-label={label ?? 'Cold-Hot Factor'}
    />
  );
  // An unlabelled field comes back bare, without the width that Row sets, so its caller has to
  // wrap it in an element of the right width. A suffix is what makes a labelled row wide.
  return label ? (
    <Row label={label} isWide={!!kind.suffix}>
      {field}
    </Row>
  ) : (
    field
  );
}

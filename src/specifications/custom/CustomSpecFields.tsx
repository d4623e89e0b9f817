/*
 * Lays out the inputs of a custom specification, for the new form as well as the edit form. The
 * fields hold no values here: each is bound by its `name`, a path such as massProperties.mass, to
 * the form around it, so this must be rendered inside one. Whether `spec` is given separates the
 * two uses: without it the adjustable properties, both tracking tables and the decommissioned box
 * are left out. The general fields also load the manufacturers and build sheet groups that their
 * selects offer.
 */
import { EnumCustomSpecReadingsRequired } from '../../api/generated/enumerations/EnumCustomSpecReadingsRequired.ts';
import { useGetAllManufacturersQuery } from '../../api/generated/operations/GetAllManufacturers.ts';
import { useGetBuildSheetGroupEnumsQuery } from '../../api/generated/operations/GetBuildSheetGroupEnums.ts';
import type { CustomSpecificationItem } from '../../api/generated/types.ts';
import { RecordOptions } from '../../records/RecordOptions.tsx';
import { Section } from '../../records/Section.tsx';
import { DeprecatedSockets } from '../fields/DeprecatedSockets.tsx';
import { EnumField } from '../fields/EnumField.tsx';
import { SpecField } from '../fields/SpecField.tsx';
import { ImportCustomSimModel } from './ImportCustomSimModel.tsx';
import { AdjustablePropertiesList } from './properties/AdjustablePropertiesList.tsx';
import { CustomTables } from './tables/CustomTables.tsx';
import { TrackingItemsTable } from './tracking/TrackingItemsTable.tsx';
import { TrackingMeasurementsTable } from './tracking/TrackingMeasurementsTable.tsx';

/**
 * The choices for the required readings follow the generated enumeration, so a value added there
 * appears without a change here.
 */
const readings = Object.values(EnumCustomSpecReadingsRequired);

/** All about a custom specification. A new one has no properties and nothing to track yet. */
export const CustomSpecFields = ({ spec }: { spec?: CustomSpecificationItem }) => (
  <>
    <GeneralInformation spec={spec} />
    <Section title="Mass Properties" className="grid grid-cols-4 gap-x-4 gap-y-2 max-md:grid-cols-2">
      <SpecField name="massProperties.mass" label="Mass" unit="masses" />
      {['COGx', 'COGy', 'COGz'].map((name) => (
        <SpecField key={name} name={`massProperties.${name}`} label={name} unit="lengths" fallbackUnit="MILLIMETRES" />
      ))}
      {['Ixx', 'Iyy', 'Izz'].map((name) => (
        <SpecField key={name} name={`massProperties.${name}`} label={name} as="number" />
      ))}
    </Section>
    <CustomTables />
    {spec && (
      <>
        <AdjustablePropertiesList />
        <TrackingItemsTable spec={spec} />
        <TrackingMeasurementsTable spec={spec} />
      </>
    )}
  </>
);

/**
 * `spec` is needed for just two things, the old sockets it may list and whether to offer the
 * decommissioned box. The values of the inputs come from the form, not from this record.
 */
function GeneralInformation({ spec }: { spec?: CustomSpecificationItem }) {
  // Undefined while loading or after a failure. The select is drawn all the same, and its options
  // follow once the query has answered.
  const manufacturers = useGetAllManufacturersQuery().data?.manufacturers?.items;
  // The items can be null or lack an `_id`, and both kinds are filtered out before they become
  // options. The null check has to come first, because `in` throws on null.
  const groups = useGetBuildSheetGroupEnumsQuery().data?.userEnums?.items;
  return (
    <Section title="General Information" className="grid grid-cols-4 gap-x-4 gap-y-2 max-md:grid-cols-2">
      <SpecField name="name" label="Name" required />
      <EnumField name="readingsRequired" label="Readings Required" required values={readings} />
      <SpecField name="manufacturerID" label="Manufacturer" as="select">
        <RecordOptions records={manufacturers} />
      </SpecField>
      <SpecField name="manufacturerReference" label="Manufacturer Reference" />
      <SpecField name="drawingNumber" label="Drawing Number" />
      <SpecField name="reference" label="Reference" />
      <SpecField name="subsystem" label="Subsystem" />
      <SpecField name="buildSheetDisplayLocationID" label="Build Sheet Group" as="select">
        <RecordOptions records={groups?.filter((group) => !!group && '_id' in group)} />
      </SpecField>
      <div className="col-span-full">
        <DeprecatedSockets sockets={spec?.allowableSockets} />
        <SpecField name="description" label="Description" as="textarea" rows={2} />
      </div>
      <div className="col-span-full flex items-center gap-6">
        <ImportCustomSimModel />
        {spec && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
      </div>
    </Section>
  );
}

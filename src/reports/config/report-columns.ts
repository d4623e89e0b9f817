/** What the tables of an event report can show, by the ids that configurations and templates store. */
export const sessionInfoColumnLabels = {
  name: 'Name',
  shortName: 'Short Name',
  airTemperature: 'Air [C]',
  trackTemperature: 'Track [C]',
  weatherCondition: 'Track and Weather',
} as const;

/**
 * The keys are the only column ids that the schema of the run info page accepts, and their order
 * is the default column order. Renaming one makes stored configurations that use it invalid.
 */
export const runInfoColumnLabels = {
  NRunTiming: 'Run',
  startNumber: 'Car #',
  driverAcronym: 'Driver',
  lapcount: 'Laps',
  fastestLap: 'Best Lap',
  mFuelRunStart: 'Fuel',
  TAmbient: 'TAir',
  TTrack: 'TTrack',
  runDescription: 'Run Description',
  driverComments: 'Driver Comment',
  engineerComments: 'Engineer Comment',
  NRunData: 'Run number data',
  startTime: 'Run start time',
  endTime: 'Run End time',
  info: 'Run info',
  systemsComments: 'System comments',
  tyreSetName: 'Tyre set name',
  mileage: 'Run Mileage',
} as const;

/**
 * Keys and headings differ in places: `description` is headed "Title", and the text headed
 * "Details" is `descriptionDetails`.
 */
export const issueTableColumnLabels = {
  number: 'Number',
  priority: 'CAT',
  description: 'Title',
  createdBy: 'Created By',
  assignees: 'Responsible',
  issueStatus: 'Status',
  createdAt: 'Created At',
  updatedAt: 'Updated At',
  department: 'Department',
  area: 'Area',
  teams: 'Customer',
  descriptionDetails: 'Details',
  tags: 'Tags',
  session: 'Session',
  chassisName: 'Chassis Name',
} as const;

/**
 * These ids are not those of the columns: grouping by "CAT" is `cat`, but its column is
 * `priority`; "Customer" is `customer` here and `teams` there.
 */
export const issueGroupByLabels = {
  cat: 'CAT',
  createdBy: 'Created By',
  responsible: 'Responsible',
  status: 'Status',
  department: 'Department',
  area: 'Area',
  customer: 'Customer',
  tags: 'Tags',
} as const;

/**
 * Derived from the labels, so a new label extends the type and the list below at once.
 */
export type SessionInfoField = keyof typeof sessionInfoColumnLabels;
export type RunInfoField = keyof typeof runInfoColumnLabels;
export type IssueTableField = keyof typeof issueTableColumnLabels;
export type IssueGroupByField = keyof typeof issueGroupByLabels;

/** The names of a table in their order. */
const fieldsOf = <Name extends string>(labels: Readonly<Record<Name, string>>) => Object.keys(labels) as Name[];

/**
 * `Object.keys` gives such names in the order they are written, so moving a label moves the
 * default column.
 */
export const sessionInfoFields = fieldsOf(sessionInfoColumnLabels);
export const runInfoFields = fieldsOf(runInfoColumnLabels);
export const IssueTableFields = fieldsOf(issueTableColumnLabels);
export const issueGroupByFields = fieldsOf(issueGroupByLabels);

/** These are known by what stands at their heads, and tracking items by their names stand beside them. */
export const standardPartColumns = [
  'Display name',
  'Spec name',
  'Reference',
  'Part number',
  'Manufacturer part ID',
  'Manufacturer serial number',
  'Start km',
  'End km',
  'Difference km',
] as const;
export type StandardPartColumn = (typeof standardPartColumns)[number];

/**
 * Six of the nine standard columns. `satisfies` catches a misspelt one, while the declared type
 * stays open to the names of tracking items.
 */
export const defaultPartsTableColumns: readonly string[] = [
  'Spec name',
  'Reference',
  'Part number',
  'Start km',
  'End km',
  'Difference km',
] satisfies StandardPartColumn[];

/** The track's own zone, whatever that is. */
export const TRACK_ZONE = 'TrackTZ';
/**
 * `TRACK_ZONE` is a marker and not a real zone name, so the schema lets it through separately.
 */
export const defaultReportTimeZones: readonly string[] = [TRACK_ZONE, 'UTC'];

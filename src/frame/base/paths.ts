/**
 * Turns path templates into functions that fill in parameters, grouped by the screens they lead
 * to. Each call goes through the given parameters and replaces the first `:name` of the template,
 * so `{ id: '7' }` makes `/admin/teams/7` of `/admin/teams/:id`. Nothing is encoded: a value with
 * a slash adds a segment. A missing parameter raises no error, and a call without any gives the
 * template back. The templates must stay spelled like the patterns in `route-patterns.ts`, or a
 * path leads nowhere or to another screen.
 */
type Parameters = Readonly<Record<string, string>>;

/** Builds paths from a template such as "/parts/:id". A value goes in as it is; a parameter without one stays as written. */
export const returnPath =
  (template: string) =>
  (parameters: Parameters = {}): string =>
    Object.entries(parameters).reduce((path, [name, value]) => path.replace(`:${name}`, () => value), template);

export const chassisPaths = {
  getIndexPath: returnPath('/admin/chassis'),
  getIdPath: returnPath('/admin/chassis/:id'),
};

export const contestantsPaths = {
  getIndexPath: returnPath('/admin/contestants'),
  getIdPath: returnPath('/admin/contestants/:id'),
};

export const departmentsPaths = {
  getIndexPath: returnPath('/admin/departments'),
  getIdPath: returnPath('/admin/departments/:id'),
};

export const eventsPaths = {
  getIdPath: returnPath('/admin/event-manager/events/:id'),
};

/**
 * Here `edit` stands before the id, while for a season it comes after it: `{ id: '7' }` gives
 * `/admin/event-manager/events/edit/7`. With the two swapped no pattern fits.
 */
export const eventEditPaths = {
  getIdPath: returnPath('/admin/event-manager/events/edit/:id'),
};

export const raceSeriesPaths = {
  getIndexPath: returnPath('/admin/event-manager/race-series'),
};

/**
 * Needs `raceSeriesId`. A value passed as `id` is dropped, and the path keeps the literal
 * `:raceSeriesId`, which the router would take for the id itself.
 */
export const seasonsPaths = {
  getIndexPath: returnPath('/admin/event-manager/race-series/:raceSeriesId/seasons'),
};

/**
 * Both names are needed, in any order, and must be written in full: a parameter called `season`
 * with the value 8 would hit the start of `:seasonId` and leave `8Id`.
 */
export const seasonPaths = {
  getIndexPath: returnPath('/admin/event-manager/race-series/:raceSeriesId/seasons/:seasonId'),
  getEditPath: returnPath('/admin/event-manager/race-series/:raceSeriesId/seasons/:seasonId/edit'),
};

export const manufacturersPaths = {
  getIndexPath: returnPath('/admin/manufacturers'),
  getIdPath: returnPath('/admin/manufacturers/:id'),
};

export const personsPaths = {
  getIndexPath: returnPath('/admin/persons'),
  getIdPath: returnPath('/admin/persons/:id'),
};

export const teamsPaths = {
  getIndexPath: returnPath('/admin/teams'),
  getIdPath: returnPath('/admin/teams/:id'),
};

/**
 * Five views with the id in the middle: `{ id: '5' }` gives `/admin/track-layout/5/map-xy`. The
 * pattern `/admin/track-layout/:id` has a screen too, which frames them.
 */
export const trackLayoutPaths = {
  getOverviewPath: returnPath('/admin/track-layout/:id/overview'),
  getFeInformationPath: returnPath('/admin/track-layout/:id/fe-information'),
  getTrackInformationPath: returnPath('/admin/track-layout/:id/track-information'),
  getMapXyPath: returnPath('/admin/track-layout/:id/map-xy'),
  getMapLatLongPath: returnPath('/admin/track-layout/:id/map-lat-long'),
};

export const tracksPaths = {
  getIndexPath: returnPath('/admin/tracks'),
  getIdPath: returnPath('/admin/tracks/:id'),
};

export const assembliesPaths = {
  getIndexPath: returnPath('/assemblies'),
  getIdPath: returnPath('/assemblies/:id'),
};

export const authPaths = {
  getLoginPath: returnPath('/auth/login'),
  getForgotPasswordPath: returnPath('/auth/forgot-password'),
  getLogoutPath: returnPath('/auth/logout'),
};

/**
 * The parameter is `threadId`: `{ threadId: '7' }` gives `/chat/7`.
 */
export const chatPaths = {
  getIndexPath: returnPath('/chat'),
  getThreadIdPath: returnPath('/chat/:threadId'),
};

/**
 * `/chat` and `/chats` are two different screens, so this can't stand in for the index of
 * `chatPaths`.
 */
export const chatsPaths = {
  getIndexPath: returnPath('/chats'),
};

export const homePaths = {
  getIndexPath: returnPath('/home'),
};

/**
 * `importIssue` stands where an id would. The router ranks a fixed segment above a parameter, so
 * this path leads to its own screen and not to an issue with that id.
 */
export const issueManagerPaths = {
  getIndexPath: returnPath('/issue-manager'),
  getIdPath: returnPath('/issue-manager/:id'),
  getImportPath: returnPath('/issue-manager/importIssue'),
};

/**
 * The index leads to `/jobs/my-jobs` and not to `/jobs`, which has a screen that frames the others
 * but none that stands alone.
 */
export const jobsPaths = {
  getIndexPath: returnPath('/jobs/my-jobs'),
  getCarJobsPath: returnPath('/jobs/car-jobs'),
  getJobListTemplatesPath: returnPath('/jobs/job-list-templates'),
};

export const partsPaths = {
  getIndexPath: returnPath('/parts'),
  getIdPath: returnPath('/parts/:id'),
  getPartCreateMultiPath: returnPath('/parts/part-create-multi'),
};

export const profilePaths = {
  getIndexPath: returnPath('/profile'),
};

export const runsheetsPaths = {
  getIndexPath: returnPath('/protocol/runsheets'),
  getIdPath: returnPath('/protocol/runsheets/:id'),
};

export const setupsheetsPaths = {
  getIdPath: returnPath('/setupsheets/:id'),
};

export const specificationsPaths = {
  getIndexPath: returnPath('/specifications'),
  getIdPath: returnPath('/specifications/:id'),
};

/**
 * One segment deeper than `specificationsPaths`, so the two don't clash: `/specifications/7` fits
 * the pattern there, `/specifications/chassis-specs/7` the one here.
 */
export const chassisSpecsPaths = {
  getIdPath: returnPath('/specifications/chassis-specs/:id'),
};

export const carDataServicesPaths = {
  getIndexPath: returnPath('/system/agents/car-data-service'),
};

export const carDataServicePaths = {
  getBasePath: returnPath('/system/agents/car-data-service/:id/base'),
  getChannelMapPath: returnPath('/system/agents/car-data-service/:id/channel-map'),
  getKpiPath: returnPath('/system/agents/car-data-service/:id/kpi'),
  getProcessingConfigPath: returnPath('/system/agents/car-data-service/:id/processing-config'),
  getVlmCalculationsPath: returnPath('/system/agents/car-data-service/:id/vlm-calculations'),
};

export const timingServicePaths = {
  getIndexPath: returnPath('/system/agents/timing-service'),
  getIdPath: returnPath('/system/agents/timing-service/:id'),
};

export const timingWeatherPaths = {
  getIndexPath: returnPath('/system/agents/timing-weather'),
  getIdPath: returnPath('/system/agents/timing-weather/:id'),
};

export const weatherStationPaths = {
  getIndexPath: returnPath('/system/agents/weather-station'),
  getIdPath: returnPath('/system/agents/weather-station/:id'),
};

/**
 * No pattern takes an id below this path; the one with an id is in `setupsheetsPaths`.
 */
export const setupSheetsOverviewPaths = {
  getIndexPath: returnPath('/system/server-data/data-overview/setup-sheets'),
};

/**
 * `create` and `create-multi` win over `:id`, so neither word can serve as an id in `getIdPath`.
 */
export const tyresOverviewPaths = {
  getIndexPath: returnPath('/system/server-data/data-overview/tyres'),
  getIdPath: returnPath('/system/server-data/data-overview/tyres/:id'),
  getCreatePath: returnPath('/system/server-data/data-overview/tyres/create'),
  getCreateMultiPath: returnPath('/system/server-data/data-overview/tyres/create-multi'),
};

export const assemblyTemplatesPaths = {
  getIndexPath: returnPath('/templates/assembly-templates'),
  getIdPath: returnPath('/templates/assembly-templates/:id'),
};

export const calculationsPaths = {
  getIndexPath: returnPath('/templates/calculations'),
  getIdPath: returnPath('/templates/calculations/:id'),
};

/**
 * The patterns spell this `/templates/packages/create/`, but a final slash makes no difference to
 * matching.
 */
export const packagesPaths = {
  getIndexPath: returnPath('/templates/packages'),
  getIdPath: returnPath('/templates/packages/:id'),
  getCreatePath: returnPath('/templates/packages/create'),
};

export const runsheetStylesPaths = {
  getIndexPath: returnPath('/templates/runsheet-styles'),
  getIdPath: returnPath('/templates/runsheet-styles/:id'),
};

export const setupSheetStylesPaths = {
  getIndexPath: returnPath('/templates/setup-sheet-styles'),
  getIdPath: returnPath('/templates/setup-sheet-styles/:id'),
};

export const timetrackerProjectsPaths = {
  getIndexPath: returnPath('/timetracker/projects'),
  getIdPath: returnPath('/timetracker/projects/:id'),
};

/**
 * `/tyres/tyrepressure-calculation` is another screen, outside `tyresheet`, so the two spellings
 * can't be swapped.
 */
export const tyrePressureCalculationPaths = {
  getIndexPath: returnPath('/tyres/tyresheet/tyre-pressure-calculation'),
};

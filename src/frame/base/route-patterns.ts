/*
 * Turns a flat list of screen paths into the nested tree that React Router matches against.
 * `treeOf` runs once at load, splits each path at its slashes and shares the segments that paths
 * have in common; the screen is marked on the last segment. `matchPatterns` then finds the chain
 * of entries for a path, and `patternOf` takes the full path of the innermost one. A new screen
 * therefore starts with an entry in the list, from which the type of the screen names follows too.
 */
import { matchRoutes } from 'react-router';

/**
 * Every path that shows a screen. A final "/" marks a screen that stands alone; a path without it may also frame the
 * screens below it. The patterns go to the server with each request, so their spelling counts.
 */
const screenPaths = [
  '/',
  '/home/',
  '/auth/login',
  '/auth/forgot-password',
  '/auth/logout',
  '/resetpassword/:token',
  '/manage-logins/',
  '/profile/',
  '/wurstkuchen/',
  '/circle-of-doom/',
  '/jobs',
  '/jobs/job-list-templates',
  '/jobs/car-jobs/',
  '/jobs/my-jobs/',
  '/issue-manager/',
  '/issue-manager/:id',
  '/issue-manager/importIssue',
  '/timetracker/',
  '/timetracker/time-sheet-export',
  '/timetracker/time-tracker-admin',
  '/timetracker/projects/',
  '/timetracker/projects/:id',
  '/chat/:threadId',
  '/chat/',
  '/chats/',
  '/assemblies/',
  '/assemblies/:id',
  '/assemblies-parts/assemblies/',
  '/assemblies-parts/parts/',
  '/assemblies-parts/parts-in-events/',
  '/part-instances/:id',
  '/parts/',
  '/parts/:id',
  '/parts/part-create-multi',
  '/parts/multi-create-part-form/',
  '/parts/parts-event-table/',
  '/calendar/',
  '/weather/',
  '/data-checks/',
  '/data-checks/:id',
  '/setup-compare/',
  '/setupsheets/:id',
  '/setupsheets/',
  '/simulation/',
  '/simulation/edit-drive-file/:id',
  '/timing-import/',
  '/specifications/',
  '/specifications/:id',
  '/specifications/chassis-specs/:id',
  '/specifications/chassis-specs/:id/brakes',
  '/specifications/chassis-specs/:id/calculations',
  '/specifications/chassis-specs/:id/custom-simulation-models',
  '/specifications/chassis-specs/:id/mass',
  '/specifications/chassis-specs/:id/measurements',
  '/specifications/chassis-specs/:id/regulation-sets',
  '/specifications/chassis-specs/:id/sockets',
  '/specifications/chassis-specs/:id/suspension-components',
  '/specifications/chassis-specs/:id/suspension-components/bump-rubbers',
  '/specifications/chassis-specs/:id/suspension-components/dampers',
  '/specifications/chassis-specs/:id/suspension-components/helper-springs',
  '/specifications/chassis-specs/:id/suspension-components/main-springs',
  '/specifications/chassis-specs/:id/suspension-components/rebound-springs',
  '/specifications/chassis-specs/:id/suspension-components/torsion-springs',
  '/specifications/chassis-specs/:id/suspension-components/antirollbars/',
  '/specifications/chassis-specs/:id/suspension-kinematics',
  '/specifications/chassis-specs/:id/suspension-kinematics/external-kinematics',
  '/specifications/chassis-specs/:id/suspension-kinematics/internal-kinematics',
  '/specifications/chassis-specs/:id/aero-packages/',
  '/specifications/chassis-specs/:id/changes-filter/',
  '/specifications/chassis-specs/:id/chassisMeasurements/',
  '/specifications/chassis-specs/:id/custom-specs/',
  '/specifications/chassis-specs/:id/custom-specs/:customSpecId',
  '/specifications/chassis-specs/:id/powertrain/',
  '/specifications/chassis-specs/:id/trackingSources/',
  '/tyres/tyresheet',
  '/tyres/tyresheet/event-tyres/',
  '/tyres/tyresheet/event-tyre-barcode-scanning/',
  '/tyres/tyresheet/tyre-mileage-graph/',
  '/tyres/tyresheet/tyre-pool/',
  '/tyres/tyresheet/tyre-pressure-calculation/',
  '/tyres/tyrepressure-calculation/',
  '/tyres/warehouse/',
  '/admin/chassis/',
  '/admin/chassis/:id',
  '/admin/contestants/',
  '/admin/contestants/:id',
  '/admin/departments/',
  '/admin/departments/:id',
  '/admin/locations/',
  '/admin/manufacturers/',
  '/admin/manufacturers/:id',
  '/admin/persons/',
  '/admin/persons/:id',
  '/admin/points-system/',
  '/admin/points-system/:id',
  '/admin/server-settings/',
  '/admin/tags/',
  '/admin/teams/',
  '/admin/teams/:id',
  '/admin/tracks/',
  '/admin/tracks/:id',
  '/admin/track-layout/:id',
  '/admin/track-layout/:id/overview',
  '/admin/track-layout/:id/fe-information',
  '/admin/track-layout/:id/track-information',
  '/admin/track-layout/:id/map-xy',
  '/admin/track-layout/:id/map-lat-long',
  '/admin/user-enums/',
  '/admin/event-manager/race-series/',
  '/admin/event-manager/race-series/:raceSeriesId/edit',
  '/admin/event-manager/race-series/:raceSeriesId/seasons/',
  '/admin/event-manager/race-series/:raceSeriesId/seasons/:seasonId/',
  '/admin/event-manager/race-series/:raceSeriesId/seasons/:seasonId/edit',
  '/admin/event-manager/events/:id',
  '/admin/event-manager/events/edit/:id',
  '/admin/event-manager/sessions/edit/:id',
  '/analysis/kpi-overview/',
  '/analysis/car-overview/',
  '/analysis/bop-tracker/',
  '/protocol/runsheets/',
  '/protocol/runsheets/:id',
  '/protocol/run-compare/',
  '/protocol/runsheet-linking/',
  '/protocol/setupsheets/',
  '/protocol/tyre-heating/',
  '/protocol/dashboard/',
  '/protocol/report/',
  '/protocol/session-debrief/',
  '/settings/setup-overview-configurator/',
  '/settings/setup-overview-configurator/:id',
  '/system/server-data/data-overview',
  '/system/server-data/data-overview/run-sheets/',
  '/system/server-data/data-overview/setup-sheets/',
  '/system/server-data/data-overview/tyres/',
  '/system/server-data/data-overview/tyres/:id',
  '/system/server-data/data-overview/tyres/create',
  '/system/server-data/data-overview/tyres/create-multi',
  '/system/server-data/data-overview/tyresets/:id',
  '/system/server-data/offline-status/',
  '/system/server-data/sso/',
  '/system/agents/car-data-service/',
  '/system/agents/car-data-service/:id',
  '/system/agents/car-data-service/:id/base',
  '/system/agents/car-data-service/:id/channel-map',
  '/system/agents/car-data-service/:id/kpi',
  '/system/agents/car-data-service/:id/vlm-calculations',
  '/system/agents/car-data-service/:id/processing-config',
  '/system/agents/timing-service/',
  '/system/agents/timing-service/:id',
  '/system/agents/timing-weather/',
  '/system/agents/timing-weather/:id',
  '/system/agents/weather-station/',
  '/system/agents/weather-station/:id',
  '/templates/assembly-templates/',
  '/templates/assembly-templates/:id',
  '/templates/packages/',
  '/templates/packages/:id',
  '/templates/packages/create/',
  '/templates/packages/apply/',
  '/templates/calculations/',
  '/templates/calculations/:id',
  '/templates/lap-sequence/',
  '/templates/lap-sequence/:id',
  '/templates/runsheet-styles/',
  '/templates/runsheet-styles/:id',
  '/templates/setup-sheet-styles/',
  '/templates/setup-sheet-styles/:id',
  '/templates/session-debrief/',
  '/common/components/formv2/',
] as const;

/**
 * The exact texts of the list, thanks to `as const`, so a misspelt screen doesn't compile.
 * `/chat/` is one of them, `/chat` isn't.
 */
export type ScreenPath = (typeof screenPaths)[number];

/** One segment of the paths. Without a screen it only groups what lies below it. */
export interface RoutePattern {
  /**
   * A fixed word, a parameter such as `:id`, "/" for the root path alone, or empty for the final
   * slash of a screen that stands alone.
   */
  path: string;
  /** From the root down to this segment, without a final "/". */
  fullPath: string;
  /**
   * Spelled as in the list, so it may end in "/" where `fullPath` doesn't: the entry of `/home/`
   * has the full path `/home`.
   */
  screen?: ScreenPath;
  /**
   * Missing where nothing lies below.
   */
  children?: RoutePattern[];
}

/**
 * Walks down from the root for each screen and adds the segments that aren't there yet.
 * `/issue-manager/` and `/issue-manager/:id` share the entry `issue-manager`, which has no screen
 * itself but gets an empty child and the child `:id`. Segments are shared only when spelled alike:
 * `:id` and `:raceSeriesId` at the same place would become two branches.
 */
function treeOf(screens: readonly ScreenPath[]): RoutePattern[] {
  const root: RoutePattern = { path: '', fullPath: '', children: [] };
  for (const screen of screens) {
    let at = root;
    // `/home/` splits into `home` and an empty segment, and that empty child is what tells it from
    // a screen that frames others. "/" would give nothing but an empty segment, so it is kept
    // whole; its entry stands beside the others, not above them.
    for (const path of screen === '/' ? ['/'] : screen.slice(1).split('/')) {
      at.children ??= [];
      let next = at.children.find((one) => one.path === path);
      if (!next) {
        // An empty segment adds no slash, so the group `chat` and its empty child both have the
        // full path `/chat`. Only the root path keeps its "/".
        next = { path, fullPath: path === '/' ? '/' : at.fullPath + (path && `/${path}`) };
        at.children.push(next);
      }
      at = next;
    }
    // The walk ends on the last segment, which may be an entry that a longer path made earlier as
    // a mere group. Segments passed on the way keep what they have.
    at.screen = screen;
  }
  // The root only holds the first segments and is no route itself. Its children are set from the
  // start, which the optional field can't express.
  return root.children as RoutePattern[];
}

/**
 * All matching uses this one tree. The order of the list doesn't decide between `/parts/:id` and
 * `/parts/part-create-multi`, since the router ranks the fixed segment higher; it also ranks an
 * empty child above its parent.
 */
export const routePatterns = treeOf(screenPaths);

/** The patterns that a path goes through, outermost first, as the router sees them; nothing where no pattern fits. */
export const matchPatterns = (path: string) => matchRoutes(routePatterns, path);

/** The path with its parameters' names in place of their values: "/protocol/runsheets/:id". */
export const patternOf = (path: string): string | undefined => matchPatterns(path)?.at(-1)?.route.fullPath;

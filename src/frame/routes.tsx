/*
 * Joins the route patterns with the components that draw them and hands React Router the finished
 * tree. Paths and nesting come from routePatterns; the table here only answers which component
 * belongs to a full path. routeOf walks the patterns once, while the module loads, and routeTree
 * holds the result. prepareScreens starts from a concrete path instead: it finds the patterns on
 * the way to it and prepares the screen of each that has one, and for a path that matches nothing
 * it resolves with an empty list. Both read the same table, so what is prepared is also what is
 * drawn.
 */
import { Outlet, type RouteObject } from 'react-router';
import { loadKpiDashboard } from '../analysis/loadKpiDashboard.ts';
import type { LazyComponent } from '../ui/lazily.tsx';
import { LogoutPage } from './account/LogoutPage.tsx';
import { matchPatterns, type RoutePattern, routePatterns, type ScreenPath } from './base/route-patterns.ts';
import { screen } from './screen.tsx';

/**
 * One constant serves '/' and '/home/', so both keys hold the very same component. React tells
 * components apart by identity and mounts anew when another one takes the same place. The import
 * sits inside a function, so nothing is fetched until screen or its result calls it. The second
 * argument names the export to draw, which is how modules with several screens, such as
 * form-tabs.tsx or layout-tabs.tsx, can stand behind several lines of the table, and why
 * Demonstration.tsx is listed with 'default'.
 */
const home = screen(() => import('./home/HomePage.tsx'), 'HomePage');
/**
 * Shared by '/chat/:threadId' and '/chat/'. On the second path useParams has no threadId, so the
 * page has to cope with undefined. Since both routes draw the same component, React can keep the
 * page mounted with its state when the path changes from one to the other or between two threads.
 * The page must therefore follow the current parameter and not hold on to the value of its first
 * render.
 */
const chat = screen(() => import('../teamwork/chat/ChatThreadPage.tsx'), 'ChatThreadPage');

/**
 * Every path and its screen. A screen is added with its one line:
 *
 *   '/admin/tags/': screen(() => import('../championship/tags/TagListPage.tsx'), 'TagListPage'),
 *
 * It takes no properties and reads the parameters of its path with `useParams`. A path with others below it, and no "/"
 * at its end, is a frame: its screen draws the inner one with `<Outlet />`.
 */
const screens: Record<ScreenPath, LazyComponent> = {
  '/': home,
  '/home/': home,
  '/auth/login': screen(() => import('./account/LoginPage.tsx'), 'LoginPage'),
  '/auth/forgot-password': screen(() => import('./account/ForgotPasswordPage.tsx'), 'ForgotPasswordPage'),
  '/auth/logout': screen(async () => ({ LogoutPage }), 'LogoutPage'),
  '/resetpassword/:token': screen(() => import('./account/ResetPasswordPage.tsx'), 'ResetPasswordPage'),
  '/manage-logins/': screen(() => import('./account/ManageLoginsPage.tsx'), 'ManageLoginsPage'),
  '/profile/': screen(() => import('../profile/ProfilePage.tsx'), 'ProfilePage'),
  '/wurstkuchen/': screen(() => import('./testPages/WurstkuchenPage.tsx'), 'WurstkuchenPage'),
  '/circle-of-doom/': screen(() => import('./testPages/CircleOfDoomPage.tsx'), 'CircleOfDoomPage'),
  '/jobs': screen(() => import('../jobs/JobsPage.tsx'), 'JobsPage'),
  '/jobs/job-list-templates': screen(
    () => import('../jobs/templates/JobListTemplatesPage.tsx'),
    'JobListTemplatesPage',
  ),
  '/jobs/car-jobs/': screen(() => import('../jobs/grid/OperationalJobsPage.tsx'), 'OperationalJobsPage'),
  '/jobs/my-jobs/': screen(() => import('../jobs/grid/MyJobsPage.tsx'), 'MyJobsPage'),
  '/issue-manager/': screen(() => import('../issues/IssueManagerPage.tsx'), 'IssueManagerPage'),
  '/issue-manager/:id': screen(() => import('../issues/IssuePage.tsx'), 'IssuePage'),
  '/issue-manager/importIssue': screen(() => import('../issues/ImportIssuePage.tsx'), 'ImportIssuePage'),
  '/timetracker/': screen(() => import('../teamwork/week/TimeTrackerPage.tsx'), 'TimeTrackerPage'),
  '/timetracker/time-sheet-export': screen(
    () => import('../teamwork/export/TimesheetExportPage.tsx'),
    'TimesheetExportPage',
  ),
  '/timetracker/time-tracker-admin': screen(
    () => import('../teamwork/approvals/TimeTrackerAdminPage.tsx'),
    'TimeTrackerAdminPage',
  ),
  '/timetracker/projects/': screen(
    () => import('../teamwork/projects/TimeTrackerProjectsPage.tsx'),
    'TimeTrackerProjectsPage',
  ),
  '/timetracker/projects/:id': screen(
    () => import('../teamwork/projects/TimeTrackerProjectEditPage.tsx'),
    'TimeTrackerProjectEditPage',
  ),
  '/chat/:threadId': chat,
  '/chat/': chat,
  '/chats/': screen(() => import('../teamwork/chat/AllChatsPage.tsx'), 'AllChatsPage'),
  '/assemblies/': screen(() => import('../parts/assemblies/AssembliesListPage.tsx'), 'AssembliesListPage'),
  '/assemblies/:id': screen(() => import('../parts/assembly/AssemblyEditPage.tsx'), 'AssemblyEditPage'),
  '/assemblies-parts/assemblies/': screen(
    () => import('../parts/assemblies/AssembliesListPage.tsx'),
    'AssembliesListPage',
  ),
  '/assemblies-parts/parts/': screen(() => import('../parts/list/PartsListPage.tsx'), 'PartsListPage'),
  '/assemblies-parts/parts-in-events/': screen(
    () => import('../parts/events/PartsInEventListPage.tsx'),
    'PartsInEventListPage',
  ),
  '/part-instances/:id': screen(() => import('../parts/record/PartInstancePage.tsx'), 'PartInstancePage'),
  '/parts/': screen(() => import('../parts/list/PartsListPage.tsx'), 'PartsListPage'),
  '/parts/:id': screen(() => import('../parts/record/PartPage.tsx'), 'PartPage'),
  '/parts/part-create-multi': screen(() => import('../parts/many/PartCreateMultiPage.tsx'), 'PartCreateMultiPage'),
  '/parts/multi-create-part-form/': screen(
    () => import('../parts/many/MultiCreatePartFormPage.tsx'),
    'MultiCreatePartFormPage',
  ),
  '/parts/parts-event-table/': screen(() => import('../parts/events/PartsInEventListPage.tsx'), 'PartsInEventListPage'),
  '/calendar/': screen(() => import('../weather/calendar/CalendarPage.tsx'), 'CalendarPage'),
  '/weather/': screen(() => import('../weather/page/WeatherPage.tsx'), 'WeatherPage'),
  '/data-checks/': screen(() => import('../system/data-checks/DataChecksPage.tsx'), 'DataChecksPage'),
  '/data-checks/:id': screen(
    () => import('../system/data-checks/DataCheckSetupPlaceholderPage.tsx'),
    'DataCheckSetupPlaceholderPage',
  ),
  '/setup-compare/': screen(() => import('../setup/pages/SetupComparePage.tsx'), 'SetupComparePage'),
  '/setupsheets/:id': screen(() => import('../setup/pages/SetupSheetPage.tsx'), 'SetupSheetPage'),
  '/setupsheets/': screen(() => import('../system/data-overview/SetupSheetsPage.tsx'), 'SetupSheetsPage'),
  '/simulation/': screen(() => import('../simulation/SimulationPage.tsx'), 'SimulationPage'),
  '/simulation/edit-drive-file/:id': screen(
    () => import('../simulation/drive-files/DriveFileEditPage.tsx'),
    'DriveFileEditPage',
  ),
  '/timing-import/': screen(() => import('../planning/timing-import/TimingImportPage.tsx'), 'TimingImportPage'),
  '/specifications/': screen(
    () => import('../specifications/overview/ChassisSpecOverviewPage.tsx'),
    'ChassisSpecOverviewPage',
  ),
  '/specifications/:id': screen(
    () => import('../specifications/overview/ChassisSpecVersionPage.tsx'),
    'ChassisSpecVersionPage',
  ),
  '/specifications/chassis-specs/:id': screen(
    () => import('../specifications/editor/ChassisSpecEditorPage.tsx'),
    'ChassisSpecEditorPage',
  ),
  '/specifications/chassis-specs/:id/brakes': screen(
    () => import('../specifications/editor/form-tabs.tsx'),
    'BrakesPage',
  ),
  '/specifications/chassis-specs/:id/calculations': screen(
    () => import('../specifications/editor/form-tabs.tsx'),
    'CalculationsPage',
  ),
  '/specifications/chassis-specs/:id/custom-simulation-models': screen(
    () => import('../specifications/simulation-models/CustomSimulationModelsPage.tsx'),
    'CustomSimulationModelsPage',
  ),
  '/specifications/chassis-specs/:id/mass': screen(() => import('../specifications/editor/form-tabs.tsx'), 'MassPage'),
  '/specifications/chassis-specs/:id/measurements': screen(
    () => import('../specifications/editor/MeasurementsPage.tsx'),
    'MeasurementsPage',
  ),
  '/specifications/chassis-specs/:id/regulation-sets': screen(
    () => import('../specifications/regulations/RegulationSetsPage.tsx'),
    'RegulationSetsPage',
  ),
  '/specifications/chassis-specs/:id/sockets': screen(
    () => import('../specifications/editor/form-tabs.tsx'),
    'SocketsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-components': screen(
    () => import('../specifications/editor/SpecTabs.tsx'),
    'SuspensionComponentsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-components/bump-rubbers': screen(
    () => import('../specifications/elements/springs/spring-pages.ts'),
    'BumpRubbersPage',
  ),
  '/specifications/chassis-specs/:id/suspension-components/dampers': screen(
    () => import('../specifications/elements/dampers/DampersPage.ts'),
    'DampersPage',
  ),
  '/specifications/chassis-specs/:id/suspension-components/helper-springs': screen(
    () => import('../specifications/elements/springs/spring-pages.ts'),
    'HelperSpringsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-components/main-springs': screen(
    () => import('../specifications/elements/springs/spring-pages.ts'),
    'MainSpringsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-components/rebound-springs': screen(
    () => import('../specifications/elements/springs/spring-pages.ts'),
    'ReboundSpringsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-components/torsion-springs': screen(
    () => import('../specifications/elements/springs/spring-pages.ts'),
    'TorsionSpringsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-components/antirollbars/': screen(
    () => import('../specifications/elements/anti-roll-bars/AntiRollBarsPage.ts'),
    'AntiRollBarsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-kinematics': screen(
    () => import('../specifications/editor/SpecTabs.tsx'),
    'SuspensionKinematicsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-kinematics/external-kinematics': screen(
    () => import('../specifications/elements/kinematics/kinematics-pages.ts'),
    'ExternalKinematicsPage',
  ),
  '/specifications/chassis-specs/:id/suspension-kinematics/internal-kinematics': screen(
    () => import('../specifications/elements/kinematics/kinematics-pages.ts'),
    'InternalKinematicsPage',
  ),
  '/specifications/chassis-specs/:id/aero-packages/': screen(
    () => import('../specifications/elements/aero/AeroPackagesPage.tsx'),
    'AeroPackagesPage',
  ),
  '/specifications/chassis-specs/:id/changes-filter/': screen(
    () => import('../specifications/editor/form-tabs.tsx'),
    'ChangesFilterPage',
  ),
  '/specifications/chassis-specs/:id/chassisMeasurements/': screen(
    () => import('../specifications/measurement-points/ChassisMeasurementsPage.tsx'),
    'ChassisMeasurementsPage',
  ),
  '/specifications/chassis-specs/:id/custom-specs/': screen(
    () => import('../specifications/custom/CustomSpecsPage.tsx'),
    'CustomSpecsPage',
  ),
  '/specifications/chassis-specs/:id/custom-specs/:customSpecId': screen(
    () => import('../specifications/custom/CustomSpecDetailPage.tsx'),
    'CustomSpecDetailPage',
  ),
  '/specifications/chassis-specs/:id/powertrain/': screen(
    () => import('../specifications/elements/powertrain/PowertrainPage.tsx'),
    'PowertrainPage',
  ),
  '/specifications/chassis-specs/:id/trackingSources/': screen(
    () => import('../specifications/tracking-sources/TrackingSourcesPage.tsx'),
    'TrackingSourcesPage',
  ),
  '/tyres/tyresheet': screen(() => import('../tyres/event/TyreSheetPage.tsx'), 'TyreSheetPage'),
  '/tyres/tyresheet/event-tyres/': screen(() => import('../tyres/event/EventTyres.tsx'), 'EventTyres'),
  '/tyres/tyresheet/event-tyre-barcode-scanning/': screen(
    () => import('../tyres/scanning/BarcodeScanningPage.tsx'),
    'BarcodeScanningPage',
  ),
  '/tyres/tyresheet/tyre-mileage-graph/': screen(
    () => import('../tyres/graph/TyreMileageGraphPage.tsx'),
    'TyreMileageGraphPage',
  ),
  '/tyres/tyresheet/tyre-pool/': screen(() => import('../tyres/pool/TyrePoolPage.tsx'), 'TyrePoolPage'),
  '/tyres/tyresheet/tyre-pressure-calculation/': screen(
    () => import('../tyres/pressures/TyrePressureCalculationPage.tsx'),
    'TyrePressureCalculationPage',
  ),
  '/tyres/tyrepressure-calculation/': screen(
    () => import('../tyres/event/TyrePressureCalculationRedirect.tsx'),
    'TyrePressureCalculationRedirect',
  ),
  '/tyres/warehouse/': screen(() => import('../tyres/warehouse/TyreWarehousePage.tsx'), 'TyreWarehousePage'),
  '/admin/chassis/': screen(() => import('../championship/chassis/ChassisListPage.tsx'), 'ChassisListPage'),
  '/admin/chassis/:id': screen(() => import('../championship/chassis/ChassisEditPage.tsx'), 'ChassisEditPage'),
  '/admin/contestants/': screen(
    () => import('../championship/contestants/ContestantListPage.tsx'),
    'ContestantListPage',
  ),
  '/admin/contestants/:id': screen(
    () => import('../championship/contestants/ContestantEditPage.tsx'),
    'ContestantEditPage',
  ),
  '/admin/departments/': screen(
    () => import('../championship/master-data/DepartmentListPage.tsx'),
    'DepartmentListPage',
  ),
  '/admin/departments/:id': screen(
    () => import('../championship/master-data/DepartmentEditPage.tsx'),
    'DepartmentEditPage',
  ),
  '/admin/locations/': screen(() => import('../championship/master-data/LocationListPage.tsx'), 'LocationListPage'),
  '/admin/manufacturers/': screen(
    () => import('../championship/master-data/ManufacturerListPage.tsx'),
    'ManufacturerListPage',
  ),
  '/admin/manufacturers/:id': screen(
    () => import('../championship/master-data/ManufacturerEditPage.tsx'),
    'ManufacturerEditPage',
  ),
  '/admin/persons/': screen(() => import('../championship/persons/PersonListPage.tsx'), 'PersonListPage'),
  '/admin/persons/:id': screen(() => import('../championship/persons/PersonEditPage.tsx'), 'PersonEditPage'),
  '/admin/points-system/': screen(() => import('../championship/points/PointsSystemsPage.tsx'), 'PointsSystemsPage'),
  '/admin/points-system/:id': screen(() => import('../championship/points/PointsSystemsPage.tsx'), 'PointsSystemsPage'),
  '/admin/server-settings/': screen(
    () => import('../championship/settings/ServerSettingsPage.tsx'),
    'ServerSettingsPage',
  ),
  '/admin/tags/': screen(() => import('../championship/tags/TagListPage.tsx'), 'TagListPage'),
  '/admin/teams/': screen(() => import('../championship/master-data/TeamListPage.tsx'), 'TeamListPage'),
  '/admin/teams/:id': screen(() => import('../championship/master-data/TeamEditPage.tsx'), 'TeamEditPage'),
  '/admin/tracks/': screen(() => import('../championship/tracks/TrackListPage.tsx'), 'TrackListPage'),
  '/admin/tracks/:id': screen(() => import('../championship/tracks/TrackEditPage.tsx'), 'TrackEditPage'),
  '/admin/track-layout/:id': screen(
    () => import('../championship/tracks/TrackLayoutEditPage.tsx'),
    'TrackLayoutEditPage',
  ),
  '/admin/track-layout/:id/overview': screen(() => import('../championship/tracks/layout-tabs.tsx'), 'OverviewTab'),
  '/admin/track-layout/:id/fe-information': screen(
    () => import('../championship/tracks/layout-tabs.tsx'),
    'FeInformationTab',
  ),
  '/admin/track-layout/:id/track-information': screen(
    () => import('../championship/tracks/layout-tabs.tsx'),
    'TrackInformationTab',
  ),
  '/admin/track-layout/:id/map-xy': screen(() => import('../championship/tracks/layout-tabs.tsx'), 'MapXyTab'),
  '/admin/track-layout/:id/map-lat-long': screen(
    () => import('../championship/tracks/layout-tabs.tsx'),
    'MapLatLongTab',
  ),
  '/admin/user-enums/': screen(() => import('../championship/tags/UserEnumListPage.tsx'), 'UserEnumListPage'),
  '/admin/event-manager/race-series/': screen(
    () => import('../championship/race-series/RaceSeriesListPage.tsx'),
    'RaceSeriesListPage',
  ),
  '/admin/event-manager/race-series/:raceSeriesId/edit': screen(
    () => import('../championship/race-series/RaceSeriesEditPage.tsx'),
    'RaceSeriesEditPage',
  ),
  '/admin/event-manager/race-series/:raceSeriesId/seasons/': screen(
    () => import('../championship/seasons/SeasonsPage.tsx'),
    'SeasonsPage',
  ),
  '/admin/event-manager/race-series/:raceSeriesId/seasons/:seasonId/': screen(
    () => import('../championship/events/SeasonEventsPage.tsx'),
    'SeasonEventsPage',
  ),
  '/admin/event-manager/race-series/:raceSeriesId/seasons/:seasonId/edit': screen(
    () => import('../championship/seasons/SeasonEditPage.tsx'),
    'SeasonEditPage',
  ),
  '/admin/event-manager/events/:id': screen(
    () => import('../championship/sessions/EventSessionsPage.tsx'),
    'EventSessionsPage',
  ),
  '/admin/event-manager/events/edit/:id': screen(
    () => import('../championship/events/EventEditPage.tsx'),
    'EventEditPage',
  ),
  '/admin/event-manager/sessions/edit/:id': screen(
    () => import('../championship/sessions/SessionEditPage.tsx'),
    'SessionEditPage',
  ),
  '/analysis/kpi-overview/': screen(loadKpiDashboard, 'KpiDashboardPage'),
  '/analysis/car-overview/': screen(() => import('../analysis/AnalysisPage.tsx'), 'CarOverviewPage'),
  '/analysis/bop-tracker/': screen(() => import('../bop/tracker/BopTrackerPage.tsx'), 'BopTrackerPage'),
  '/protocol/runsheets/': screen(() => import('../runsheet/pages/RunSheetsPage.tsx'), 'RunSheetsPage'),
  '/protocol/runsheets/:id': screen(() => import('../runsheet/pages/RunSheetByIdPage.tsx'), 'RunSheetByIdPage'),
  '/protocol/run-compare/': screen(() => import('../runsheet/pages/RunComparePage.tsx'), 'RunComparePage'),
  '/protocol/runsheet-linking/': screen(
    () => import('../runsheet/linking/RunSheetLinkingPage.tsx'),
    'RunSheetLinkingPage',
  ),
  '/protocol/setupsheets/': screen(
    () => import('../runsheet/pages/ProtocolSetupSheetsPage.tsx'),
    'ProtocolSetupSheetsPage',
  ),
  '/protocol/tyre-heating/': screen(() => import('../tyres/heating/TyreHeatingPage.tsx'), 'TyreHeatingPage'),
  '/protocol/dashboard/': screen(() => import('../dashboard/ProtocolDashboardPage.tsx'), 'ProtocolDashboardPage'),
  '/protocol/report/': screen(() => import('../reports/ReportPage.tsx'), 'ReportPage'),
  '/protocol/session-debrief/': screen(
    () => import('../reports/debriefs/SessionDebriefPlaceholderPage.tsx'),
    'SessionDebriefPlaceholderPage',
  ),
  '/settings/setup-overview-configurator/': screen(
    () => import('../setup/overview/SetupOverviewConfigListPage.tsx'),
    'SetupOverviewConfigListPage',
  ),
  '/settings/setup-overview-configurator/:id': screen(
    () => import('../setup/overview/SetupOverviewConfiguratorPage.tsx'),
    'SetupOverviewConfiguratorPage',
  ),
  '/system/server-data/data-overview': screen(
    () => import('../system/data-overview/DataOverviewPage.tsx'),
    'DataOverviewPage',
  ),
  '/system/server-data/data-overview/run-sheets/': screen(
    () => import('../system/data-overview/RunSheetsOverviewPage.tsx'),
    'RunSheetsOverviewPage',
  ),
  '/system/server-data/data-overview/setup-sheets/': screen(
    () => import('../system/data-overview/SetupSheetsPage.tsx'),
    'SetupSheetsPage',
  ),
  '/system/server-data/data-overview/tyres/': screen(
    () => import('../tyres/overview/DataOverviewTyresPage.tsx'),
    'DataOverviewTyresPage',
  ),
  '/system/server-data/data-overview/tyres/:id': screen(() => import('../tyres/record/TyrePage.tsx'), 'TyrePage'),
  '/system/server-data/data-overview/tyres/create': screen(
    () => import('../tyres/record/TyreCreatePage.tsx'),
    'TyreCreatePage',
  ),
  '/system/server-data/data-overview/tyres/create-multi': screen(
    () => import('../tyres/creation/TyreMultiCreatePage.tsx'),
    'TyreMultiCreatePage',
  ),
  '/system/server-data/data-overview/tyresets/:id': screen(
    () => import('../tyres/record/TyreSetPage.tsx'),
    'TyreSetPage',
  ),
  '/system/server-data/offline-status/': screen(
    () => import('../system/offline/OfflineStatusPage.tsx'),
    'OfflineStatusPage',
  ),
  '/system/server-data/sso/': screen(() => import('../system/sso/SsoProvidersPage.tsx'), 'SsoProvidersPage'),
  '/system/agents/car-data-service/': screen(
    () => import('../system/car-data/list/CarDataServiceConfigListPage.tsx'),
    'CarDataServiceConfigListPage',
  ),
  '/system/agents/car-data-service/:id': screen(
    () => import('../system/car-data/editor/CarDataServiceConfigEditPage.tsx'),
    'CarDataServiceConfigEditPage',
  ),
  '/system/agents/car-data-service/:id/base': screen(
    () => import('../system/car-data/editor/CarDataServiceBaseTab.tsx'),
    'CarDataServiceBaseTab',
  ),
  '/system/agents/car-data-service/:id/channel-map': screen(
    () => import('../system/car-data/channel-map/CarDataServiceChannelMapTab.tsx'),
    'CarDataServiceChannelMapTab',
  ),
  '/system/agents/car-data-service/:id/kpi': screen(
    () => import('../system/car-data/kpi/CarDataServiceKpiTab.tsx'),
    'CarDataServiceKpiTab',
  ),
  '/system/agents/car-data-service/:id/vlm-calculations': screen(
    () => import('../system/car-data/calculations/CarDataServiceCalculationsTab.tsx'),
    'CarDataServiceCalculationsTab',
  ),
  '/system/agents/car-data-service/:id/processing-config': screen(
    () => import('../system/car-data/processing/ProcessingConfigTab.tsx'),
    'ProcessingConfigTab',
  ),
  '/system/agents/timing-service/': screen(
    () => import('../system/timing/TimingServiceConfigListPage.tsx'),
    'TimingServiceConfigListPage',
  ),
  '/system/agents/timing-service/:id': screen(
    () => import('../system/timing/TimingServiceConfigPage.tsx'),
    'TimingServiceConfigPage',
  ),
  '/system/agents/timing-weather/': screen(
    () => import('../system/weather/list/ChronalisWeatherConfigListPage.tsx'),
    'ChronalisWeatherConfigListPage',
  ),
  '/system/agents/timing-weather/:id': screen(
    () => import('../system/weather/form/ChronalisWeatherConfigPage.tsx'),
    'ChronalisWeatherConfigPage',
  ),
  '/system/agents/weather-station/': screen(
    () => import('../system/weather/list/WeatherServiceConfigListPage.tsx'),
    'WeatherServiceConfigListPage',
  ),
  '/system/agents/weather-station/:id': screen(
    () => import('../system/weather/form/WeatherServiceConfigPage.tsx'),
    'WeatherServiceConfigPage',
  ),
  '/templates/assembly-templates/': screen(
    () => import('../parts/templates/AssemblyTemplateListPage.tsx'),
    'AssemblyTemplateListPage',
  ),
  '/templates/assembly-templates/:id': screen(
    () => import('../parts/templates/AssemblyTemplateEditPage.tsx'),
    'AssemblyTemplateEditPage',
  ),
  '/templates/packages/': screen(() => import('../parts/packages/PackageManagerPage.tsx'), 'PackageManagerPage'),
  '/templates/packages/:id': screen(() => import('../parts/packages/PackageEditPage.tsx'), 'PackageEditPage'),
  '/templates/packages/create/': screen(() => import('../parts/packages/PackageCreatePage.tsx'), 'PackageCreatePage'),
  '/templates/packages/apply/': screen(() => import('../parts/packages/PackageApplyPage.tsx'), 'PackageApplyPage'),
  '/templates/calculations/': screen(
    () => import('../system/calculations/CalculationManagerPage.tsx'),
    'CalculationManagerPage',
  ),
  '/templates/calculations/:id': screen(
    () => import('../system/calculations/CalculationEditPage.tsx'),
    'CalculationEditPage',
  ),
  '/templates/lap-sequence/': screen(
    () => import('../planning/templates/LapSequenceListPage.tsx'),
    'LapSequenceListPage',
  ),
  '/templates/lap-sequence/:id': screen(
    () => import('../planning/templates/LapSequencePlaceholderPage.tsx'),
    'LapSequencePlaceholderPage',
  ),
  '/templates/runsheet-styles/': screen(
    () => import('../runsheet/styles/RunSheetStyleListPage.tsx'),
    'RunSheetStyleListPage',
  ),
  '/templates/runsheet-styles/:id': screen(
    () => import('../runsheet/styles/RunSheetStyleEditorPage.tsx'),
    'RunSheetStyleEditorPage',
  ),
  '/templates/setup-sheet-styles/': screen(
    () => import('../setup/layouts/SetupSheetLayoutListPage.tsx'),
    'SetupSheetLayoutListPage',
  ),
  '/templates/setup-sheet-styles/:id': screen(
    () => import('../setup/layouts/designer/SetupSheetLayoutEditorPage.tsx'),
    'SetupSheetLayoutEditorPage',
  ),
  '/templates/session-debrief/': screen(
    () => import('../reports/debriefs/SessionDebriefTemplatesPage.tsx'),
    'SessionDebriefTemplatesPage',
  ),
  '/common/components/formv2/': screen(() => import('../ui/demonstration/Demonstration.tsx'), 'default'),
};

/**
 * Turns one pattern and, by calling itself, everything below it into route objects. Inside this
 * function screen is the key from the pattern and hides the imported function of the same name.
 * The order of siblings doesn't matter to React Router, which ranks a fixed segment above a
 * parameter: '/issue-manager/importIssue' wins over '/issue-manager/:id' wherever it is listed. It
 * does matter to ruleOf in routeAccess.ts, which reads the same patterns and takes the first rule
 * that fits, so patterns can't be reordered with only the router in mind.
 */
const routeOf = ({ path, screen, children }: RoutePattern): RouteObject => {
  // The key is the full path, while path is only the pattern's own part of it. The slash at the
  // end counts: '/admin/tags/' is in the table and '/admin/tags' is not. A pattern without a
  // screen leaves Screen undefined. The capital letter is needed, because JSX takes a lower-case
  // tag for an HTML element and would not draw the component.
  const Screen = screen && screens[screen];
  // A pattern that only groups others gets a bare Outlet, which adds no markup and shows whichever
  // child matched. Where there is a screen, as JobsPage for '/jobs', that screen has to hold the
  // Outlet itself; otherwise a path below it still matches but its page never appears. The element
  // is created once per route and used again on each visit, without properties, so whatever
  // differs between visits must reach the screen through hooks. Creating it doesn't render the
  // component yet, so building the whole tree draws no screen.
  const element = Screen ? <Screen /> : <Outlet />;
  // An empty own path stands for the page shown at exactly the parent's path, which React Router
  // calls an index route. Such a route can't have children, so they aren't passed on here, and a
  // pattern with an empty path must not be given any. Example: '/assemblies' has no key in the
  // table and becomes an Outlet; its child with the empty path has the key '/assemblies/' and
  // draws AssembliesListPage there, while at '/assemblies/7' the ':id' route draws
  // AssemblyEditPage. A pattern without children keeps undefined, which makes it a leaf.
  return path === '' ? { index: true, element } : { path, element, children: children?.map(routeOf) };
};

/** For the router. Only the start of the program may import this file, since it knows every area. */
export const routeTree: RouteObject[] = routePatterns.map(routeOf);

/** Loads the code of the screens that a path shows. */
export const prepareScreens = (path: string) =>
  Promise.all((matchPatterns(path) ?? []).map(({ route }) => route.screen && screens[route.screen].prepare()));

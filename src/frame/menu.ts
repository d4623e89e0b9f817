/*
 * Describes the sidebar as a tree of data: sections hold top-level entries, and these may hold
 * children, with targets and the roles they are meant for. Functions build the sections anew on
 * each call, because the chat entry depends on an argument and the SSO entry on a setting that
 * must be there by the first call. `menuSections` puts them in order, and menuRules.ts derives
 * route rules and window titles from the result. A changed path, name, role list or order
 * therefore reaches beyond the menu.
 */
import type { ComponentType } from 'react';
import type { EnumPersonRole } from '../api/generated/enumerations/EnumPersonRole.ts';
import {
  BookOpen,
  CalendarCheck,
  CalendarDays,
  ChartLine,
  ClipboardList,
  CloudSun,
  Coins,
  FileText,
  House,
  Laptop,
  ListChecks,
  MessagesSquare,
  Network,
  RadioReceiver,
  Shapes,
  SlidersHorizontal,
  TriangleAlert,
  Truck,
  Wrench,
} from '../ui/icons.ts';
import { config_default } from './base/settings.ts';
import type { PersonRights } from './PersonRights.ts';
import { RaceHelmet } from './RaceHelmet.tsx';

type Role = EnumPersonRole;

/**
 * A route rule takes its path from `href`, or else `baseURL`, at the top level, but from `baseURL`
 * before `link` in a child. Giving a child a `baseURL` thus moves its rule away from its link.
 */
export type MenuEntry = {
  name: string;
  icon?: ComponentType<{ size?: number; className?: string }>;
  /** what a click on a top-level entry opens */
  href?: string;
  /** what a click on a child entry opens */
  link?: string;
  /** the area of paths that the entry stands for */
  baseURL?: string;
  /** missing: everybody */
  restrictToRoles?: readonly Role[];
  /**
   * The person may be missing, and each function settles that case itself: the KPI Dashboard then
   * gets true, the time tracker's children false.
   */
  restrictByFunction?: (rights: { person?: PersonRights }) => boolean;
  /** false: a placeholder, greyed and inert */
  isactive: boolean;
  /** the children show only beside the entry, never below it */
  openChildrenWithHoverOnly?: boolean;
  /** further paths on which the entry counts as open */
  activePaths?: string[];
  /** runs on a click in place of a path */
  action?: () => void;
  /**
   * In the route rules, children inherit roles and `baseURL` where they name none. Their rules
   * replace the parent's only if there are at least two: Documents, with the single child Notes,
   * keeps its own rule for `/documents`.
   */
  children?: MenuEntry[];
};
/**
 * The section's name enters no window title: what a title entry calls `section` is the name of the
 * top-level entry.
 */
export type MenuSection = { name: string; children: MenuEntry[] };

/**
 * A role that is new in the enumeration must be added here by hand, and the type check doesn't ask
 * for it. `rolesThatWrite` is this list without READ_ONLY.
 */
export const allRolesButDriver: readonly Role[] = [
  'ADMIN',
  'CAR_ENGINEER',
  'CHIEF_ENGINEER',
  'FAULT_ADMIN',
  'MANAGEMENT',
  'MECHANIC',
  'READ_ONLY',
  'SETUP_REVIEWER',
  'TYRE_ENGINEER',
  'WORKSHOP_MANAGEMENT',
];
/**
 * Naming all roles differs from naming none, since a child without a list takes its parent's in
 * the route rules.
 */
export const allRoles: readonly Role[] = [...allRolesButDriver, 'DRIVER'];

/**
 * Chassis and Events, also under Admin, carry longer lists because they admit engineers too.
 */
const masterData: Role[] = ['ADMIN', 'MANAGEMENT'];
const engineers: Role[] = ['ADMIN', 'CAR_ENGINEER', 'CHIEF_ENGINEER'];
const workshop: Role[] = ['ADMIN', 'CAR_ENGINEER', 'CHIEF_ENGINEER', 'MANAGEMENT', 'WORKSHOP_MANAGEMENT'];
/**
 * Exported because Job List Templates has the `baseURL` `/templates`, which becomes the path of
 * its rule. menuRules.ts therefore adds a rule for the link by hand, and one shared list keeps
 * both alike.
 */
export const jobListTemplateRoles = workshop;

/**
 * `more` is spread last, so it can override the defaults, as `isactive: false` does. Roles left
 * out stay undefined and are inherited in the route rules: Database gets ADMIN and CHIEF_ENGINEER
 * from Server / Data, and Timing Service gets the list of System through Agents.
 */
const child = (
  name: string,
  link: string,
  restrictToRoles?: readonly Role[],
  more?: Partial<MenuEntry>,
): MenuEntry => ({
  name,
  link,
  restrictToRoles,
  isactive: true,
  ...more,
});

/**
 * Belongs to no section, so neither the route rules nor the window titles take anything from it.
 */
export const homeMenuEntry: MenuEntry = {
  name: 'Home',
  href: '/',
  baseURL: '/',
  icon: House,
  isactive: true,
  activePaths: ['/home'],
};

/**
 * Protocol names no roles itself because drivers may use two of its children. Report shows why
 * `href` and `baseURL` are separate: its rule is for `/protocol/report`, while titles are entered
 * for that path and for `/report`. `DriverRoute` has no leading slash, so the titles leave it out.
 */
export const operationsMenuSection = (): MenuSection => ({
  name: 'Operations',
  children: [
    {
      name: 'Protocol',
      href: '/protocol/runsheets',
      baseURL: '/protocol',
      icon: ClipboardList,
      isactive: true,
      children: [
        child('Run Sheet', '/protocol/runsheets', allRoles),
        child('Run Compare', '/protocol/run-compare', allRolesButDriver),
        child('Setup Sheets', '/protocol/setupsheets', allRolesButDriver),
        child('Dashboard', '/protocol/dashboard', allRoles),
      ],
    },
    {
      name: 'Tyres',
      href: '/tyres/tyresheet/event-tyres',
      baseURL: '/tyres',
      icon: Coins,
      restrictToRoles: allRolesButDriver,
      isactive: true,
      children: [
        child('Tyre Manager', '/tyres/tyresheet/event-tyres', allRolesButDriver),
        child('Tyre Warehouse', '/tyres/warehouse', allRolesButDriver),
      ],
    },
    {
      name: 'Analysis',
      href: '/analysis/car-overview',
      baseURL: '/analysis',
      icon: ChartLine,
      restrictToRoles: allRolesButDriver,
      isactive: true,
      children: [
        child('Car Overview', '/analysis/car-overview', allRolesButDriver),
        child(
          'KPI Dashboard',
          '/analysis/kpi-overview',
          ['ADMIN', 'MANAGEMENT', 'CAR_ENGINEER', 'CHIEF_ENGINEER', 'MECHANIC'],
          { restrictByFunction: ({ person }) => !person?.hideKPIs },
        ),
        child('BoP Tracker', '/analysis/bop-tracker'),
      ],
    },
    {
      name: 'Driver',
      href: 'DriverRoute',
      baseURL: '/driver',
      icon: RaceHelmet,
      isactive: false,
      children: [
        child('Feedback', '', undefined, { isactive: false }),
        child('Track Walk', '', undefined, { isactive: false }),
      ],
    },
    {
      name: 'Jobs',
      href: '/jobs/car-jobs',
      baseURL: '/jobs',
      icon: ListChecks,
      restrictToRoles: allRolesButDriver,
      isactive: true,
      children: [
        child('Operational Jobs', '/jobs/car-jobs', allRolesButDriver),
        child('My Jobs', '/jobs/my-jobs', allRolesButDriver),
      ],
    },
    {
      name: 'Simulation',
      href: '/simulation',
      baseURL: '/simulation',
      icon: Laptop,
      restrictToRoles: allRolesButDriver,
      isactive: true,
    },
    {
      name: 'Report',
      href: '/protocol/report',
      baseURL: '/report',
      icon: BookOpen,
      restrictToRoles: allRolesButDriver,
      isactive: true,
    },
    {
      name: 'Weather',
      href: '/weather',
      baseURL: '/weather',
      icon: CloudSun,
      restrictToRoles: allRolesButDriver,
      isactive: true,
    },
  ],
});

/**
 * Documents has an empty `href`, so its route rule falls back on the `baseURL`.
 */
export const managerMenuSection = (): MenuSection => ({
  name: 'Manager',
  children: [
    {
      name: 'Calendar',
      href: '/calendar',
      baseURL: '/calendar',
      icon: CalendarDays,
      restrictToRoles: allRolesButDriver,
      isactive: true,
    },
    {
      name: 'Documents',
      href: '',
      baseURL: '/documents',
      icon: FileText,
      restrictToRoles: allRolesButDriver,
      isactive: false,
      children: [child('Notes', '', allRolesButDriver, { isactive: false })],
    },
    {
      name: 'Issue Manager',
      href: '/issue-manager',
      baseURL: '/issue-manager',
      icon: TriangleAlert,
      restrictToRoles: allRolesButDriver,
      isactive: true,
    },
    {
      name: 'Time Tracker',
      href: '/timetracker',
      baseURL: '/timetracker',
      icon: CalendarCheck,
      restrictToRoles: allRolesButDriver,
      isactive: true,
      children: [
        child('Tracker', '/timetracker', undefined, {
          restrictByFunction: ({ person }) => !!person?.isTimeTracker,
        }),
        child('Export', '/timetracker/time-sheet-export', undefined, {
          // A right of its own: `isTimeTracker` alone doesn't open this child or the next.
          restrictByFunction: ({ person }) => !!person?.isTimeTrackerAdmin,
        }),
        child('Admin', '/timetracker/time-tracker-admin', undefined, {
          restrictByFunction: ({ person }) => !!person?.isTimeTrackerAdmin,
        }),
      ],
    },
  ],
});

/** The chat can be opened only while the assistant service answers. */
export const aiMenuSection = (assistantAnswers = false): MenuSection => ({
  name: 'AI & ML',
  children: [
    {
      name: 'Voxmark',
      href: '',
      baseURL: '/voxmark',
      icon: RadioReceiver,
      restrictToRoles: allRolesButDriver,
      isactive: false,
    },
    {
      name: 'AI Chat',
      href: assistantAnswers ? '/chat' : '',
      baseURL: '/chat',
      icon: MessagesSquare,
      restrictToRoles: allRolesButDriver,
      isactive: assistantAnswers,
      activePaths: ['/chats'],
    },
  ],
});

/**
 * Single parts and assemblies have paths outside these areas, `/parts/:id` and `/assemblies/:id`,
 * for which menuRules.ts adds rules by hand.
 */
export const partsAndSpecsMenuSection = (): MenuSection => ({
  name: 'Parts & Specs',
  children: [
    {
      name: 'Parts & Assemblies',
      href: '/assemblies-parts/assemblies',
      baseURL: '/assemblies-parts',
      icon: Wrench,
      restrictToRoles: allRolesButDriver,
      isactive: true,
      children: [
        child('Assemblies', '/assemblies-parts/assemblies', allRolesButDriver),
        child('Parts', '/assemblies-parts/parts', allRolesButDriver),
        child('Parts in Event', '/assemblies-parts/parts-in-events', allRolesButDriver),
      ],
    },
    {
      name: 'Specifications',
      href: '/specifications',
      baseURL: '/specifications',
      icon: Truck,
      restrictToRoles: allRolesButDriver,
      isactive: true,
    },
  ],
});

// Read once: another address shows another menu only after the page was loaded again.
let offersSso: boolean | undefined;
function serverOffersSso() {
  const address = String(config_default.get('api.address') ?? '');
  // `??=` also keeps a stored false, where `||=` would search again on each call. A marker counts
  // anywhere in the address and in lower case only: `my-dev-2` fits, `DEV` doesn't.
  offersSso ??= ['localhost', 'dev', 'kelvo'].some((marker) => address.includes(marker));
  return offersSso;
}

/**
 * Needs the server's address in the settings, because the SSO child depends on it; without SSO the
 * spread of an empty list adds nothing. Route rules and titles are kept after their first use, so
 * they hold the choice made then.
 */
export const configurationMenuSection = (): MenuSection => ({
  name: 'Configuration',
  children: [
    {
      name: 'Admin',
      href: '/admin/persons',
      baseURL: '/admin',
      icon: SlidersHorizontal,
      restrictToRoles: ['ADMIN', 'CAR_ENGINEER', 'CHIEF_ENGINEER', 'MANAGEMENT', 'SETUP_REVIEWER'],
      isactive: true,
      children: [
        child('Chassis', '/admin/chassis', ['ADMIN', 'CAR_ENGINEER', 'SETUP_REVIEWER', 'MANAGEMENT']),
        child('Contestants', '/admin/contestants', masterData),
        child('Departments', '/admin/departments', masterData),
        child('Events', '/admin/event-manager/race-series', [
          'ADMIN',
          'CAR_ENGINEER',
          'CHIEF_ENGINEER',
          'MANAGEMENT',
          'SETUP_REVIEWER',
        ]),
        child('Locations', '/admin/locations', masterData),
        child('Manufacturers', '/admin/manufacturers', masterData),
        child('Points Systems', '/admin/points-system', masterData),
        child('Tags', '/admin/tags', masterData),
        child('Teams', '/admin/teams', masterData),
        child('Tracks', '/admin/tracks', masterData),
        child('Users / Drivers', '/admin/persons', masterData),
        child('User Enums', '/admin/user-enums', masterData),
      ],
    },
    {
      name: 'Templates',
      href: '/templates/calculations',
      baseURL: '/templates',
      icon: Shapes,
      restrictToRoles: allRolesButDriver,
      isactive: true,
      children: [
        child('Assembly Templates', '/templates/assembly-templates', engineers),
        child('Calculations', '/templates/calculations'),
        child('Job List Templates', '/jobs/job-list-templates', workshop, { baseURL: '/templates' }),
        child('Lap Sequences', '/templates/lap-sequence', engineers),
        child('Packages', '/templates/packages', workshop),
        child('Run Sheet Layouts', '/templates/runsheet-styles', ['ADMIN', 'CHIEF_ENGINEER']),
        child('Setup Sheet Layouts', '/templates/setup-sheet-styles'),
        child('Session Debrief ', '/templates/session-debrief'),
      ],
    },
    {
      name: 'System',
      href: '/system/agents/car-data-service',
      baseURL: '/system',
      icon: Network,
      restrictToRoles: allRolesButDriver,
      isactive: true,
      children: [
        child('Agents', '/system/agents/car-data-service', undefined, {
          children: [
            child('Car Data Service', '/system/agents/car-data-service', ['ADMIN', 'CHIEF_ENGINEER']),
            child('Timing Service', '/system/agents/timing-service'),
            child('Timing Weather Service', '/system/agents/timing-weather'),
            child('Weather Station Service', '/system/agents/weather-station'),
          ],
        }),
        child('Server / Data', '/system/server-data/data-overview/setup-sheets', ['ADMIN', 'CHIEF_ENGINEER'], {
          children: [
            child('Database', '/system/server-data/data-overview/setup-sheets'),
            child('Offline Status', '/system/server-data/offline-status'),
            ...(serverOffersSso() ? [child('SSO', '/system/server-data/sso')] : []),
          ],
        }),
        child('Server Settings', '/admin/server-settings'),
      ],
    },
  ],
});

/** Every section but the account's, in the order of the sidebar. */
export const menuSections = (assistantAnswers = false) => [
  operationsMenuSection(),
  managerMenuSection(),
  aiMenuSection(assistantAnswers),
  partsAndSpecsMenuSection(),
  configurationMenuSection(),
];

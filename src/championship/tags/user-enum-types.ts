/*
 * Holds what the client knows about each kind of pick list and answers questions from that one
 * table: which type belongs to a schema type name, what it is called and whether it has a colour.
 * The record is keyed by the enum, so a new enum member does not compile until it is described
 * here. The filter builder adds a chosen type to the filters of the grid.
 */
import { EnumUserEnumType } from '../../api/generated/enumerations/EnumUserEnumType.ts';
import { combineFilters, type GridFilterModel, type ServerFilter } from '../../ui/grid/grid-filters.ts';

/** The pick lists that users fill themselves: the type of their entries in the schema, and what they are called. */
const kinds: Record<EnumUserEnumType, { typename: string; label: string; hasColor?: true }> = {
  USER_ENUM_ASSEMBLY_TYPE: { typename: 'UserEnumAssemblyType', label: 'Assembly Type' },
  USER_ENUM_BUILDSHEET_GROUP: { typename: 'UserEnumBuildSheetGroup', label: 'Build Sheet Group' },
  USER_ENUM_ISSUE_STATUS: { typename: 'UserEnumIssueStatus', label: 'Issue Status', hasColor: true },
  USER_ENUM_PART_STATUS: { typename: 'UserEnumPartStatus', label: 'Part Status' },
  USER_ENUM_PART_TYPE: { typename: 'UserEnumPartType', label: 'Part Type' },
  USER_ENUM_RUN_PLANNER_ACTION_ITEM: { typename: 'UserEnumRunPlannerActionItem', label: 'Run Planner Action Item' },
  USER_ENUM_SIMULATION_DRIVE_FILE_TYPE: {
    typename: 'UserEnumSimulationDriveFileType',
    label: 'Simulation Drive File',
  },
  USER_ENUM_TRACKING_SEVERITY: { typename: 'UserEnumTrackingSeverity', label: 'Tracking Severity' },
  USER_ENUM_TYRE_STATUS: { typename: 'UserEnumTyreStatus', label: 'Tyre Status', hasColor: true },
};

export const userEnumTypes = Object.values(EnumUserEnumType);

/**
 * "UserEnumTyreStatus" gives USER_ENUM_TYRE_STATUS; an unknown name gives undefined.
 */
export const userEnumTypeFromTypename = (typename: string) =>
  userEnumTypes.find((type) => kinds[type].typename === typename);

export const userEnumTypeLabel = (type?: EnumUserEnumType) => (type ? kinds[type].label : 'No Type Specified');

/**
 * Accepts an empty string because the create form starts with one as its type.
 */
export const userEnumHasColor = (type?: EnumUserEnumType | '' | null) => !!type && !!kinds[type].hasColor;

/**
 * The type is added as one more AND condition, so it narrows the column filters. If those give
 * none and the type is USER_ENUM_PART_TYPE, the result is an AND with that single condition; with
 * neither, AND is an empty list.
 */
export function buildUserEnumFilter(model?: GridFilterModel, type?: EnumUserEnumType) {
  const { AND = [] } = combineFilters({ agGridFilters: model });
  return { AND: [...AND, ...(type ? [{ type }] : [])] as (ServerFilter | { type: EnumUserEnumType })[] };
}

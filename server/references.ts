/*
 * Says what becomes of the ids of a record when it is deleted, as plain data without the code that
 * deletes. The outer key is the collection of the record that goes; below it stand the collections
 * that may name it, with the paths to their fields. Users decide whether it may go at all,
 * belongings go too and may have entries of their own here, and the remaining fields are cleaned.
 * So a run sheet takes its jobs along, and those take their subtasks. A new field that names a
 * record needs a path here if its id shall not outlive the record.
 */
import type { Fields } from './store.ts';

/**
 * The fields that name a record, by collection. A star stands for any fields on the way; "[]" marks a list whose entries
 * stand for the record and go with it.
 */
export type Places = Record<string, string[]>;

/**
 * Deleting a contestant shows how the lists work together. While a RunSheet, for instance, has its
 * id in contestantID, the deletion is refused. With no user left, its BestValues and
 * TyrePressureSheet records go along, its id is taken out of the contestantIDs of issues, and
 * "contestants[]._id" takes the whole entry out of an event. Without brackets, as in
 * "contestants.tyreSetIDs", the entry stays and only the id goes. A path looks the same for a
 * single id and for a list of ids. A field stands in one of the lists, unless isNeededBy decides
 * from user to user.
 */
interface References {
  /** Whoever needs the record keeps it from being deleted. */
  usedBy?: Places;
  /** Whoever doesn't need it any more only loses its id: such a field stands in `namedBy`, too. */
  isNeededBy?: (user: Fields) => boolean;
  /** What means nothing without the record goes along. */
  belongings?: Places;
  /** Others only lose its id. */
  namedBy?: Places;
}

/** What names the records of each collection. */
export const REFERENCES: Record<string, References> = {
  AnyAssembly: {
    usedBy: { CarSetup: ['chassisAssemblyID'], RunSheet: ['chassisAssemblyID'] },
    belongings: { PartInstance: ['parentID'] },
    namedBy: { AnyAssembly: ['parentID'], TrackingRecord: ['chassisAssemblyID'], Chassis: ['rootAssemblyIDs'] },
  },
  AnySpecification: {
    usedBy: {
      AnySpecification: [
        'assignedGears.gearID',
        'bevelSetSpecID',
        'differentialSpecID',
        'dropGearSpecID',
        'headGearSpecID',
      ],
      CarSetup: [
        'chassisSpecID',
        '*.specificationID',
        '*.kinematicsExternalSpecID',
        '*.kinematicsInternalSpecID',
        '*.differentialSpecID',
      ],
      AnyAssembly: ['chassisSpecID'],
      Chassis: ['specificationID'],
      Package: ['chassisSpecID'],
      Part: ['specificationID'],
      PartInstance: ['specificationID'],
      SetupSheetStyle: ['chassisSpecID'],
    },
    belongings: {
      AnySpecification: ['chassisSpecID'],
      TrackingItem: ['specificationID'],
      TrackingMeasurement: ['specificationID'],
      TrackingSource: ['chassisSpecID'],
    },
    namedBy: {
      AnySpecification: ['allowableParentSpecIDs', 'nextIterationID', 'prevIterationID'],
      SimResult: ['specificationID'],
      SpecificationGroup: ['specificationIDs'],
    },
  },
  AnyUserEnum: {
    usedBy: {
      AnyAssembly: ['userEnumAssemblyTypeID'],
      AssemblyTemplate: ['requiredParts.userEnumPartTypeID'],
      IssueQuery: ['userEnumIssueStatusID'],
      Part: ['partStatus.userEnumPartStatusID', 'userEnumPartTypeID'],
      SimulationDriveFile: ['userEnumTypeID'],
      TrackingRecord: ['statusEnumID'],
      Tyre: ['userEnumTyreStatusIDs'],
    },
  },
  AssemblyTemplate: { namedBy: { AnyAssembly: ['assemblyTemplateID'] } },
  Calculation: { usedBy: { AnySpecification: ['calculationIDs'], CarDataServiceConfig: ['VLMCalculationIDs'] } },
  CarSetup: {
    namedBy: {
      AnyAssembly: ['carSetupID'],
      IssueQuery: ['carSetupID'],
      Person: ['userSetupIDs', 'userSimulationSettings.userDefinedSetupIDs'],
      RunSheet: ['setupID'],
      SimResult: ['carSetupID'],
    },
  },
  Chassis: { usedBy: { CarSetup: ['chassisID'], Contestant: ['chassisIDs'] } },
  ChassisMeasurement: {
    usedBy: { AnyAssembly: ['chassisMeasurements.chassisSpecMeasurementID'] },
    namedBy: { AnySpecification: ['chassisMeasurementIDs'] },
  },
  Contestant: {
    usedBy: {
      RunSheet: ['contestantID'],
      CarSetup: ['contestantID'],
      RunPlan: ['contestantID'],
      Session: ['driverChampionshipStandings.contestantID', 'teamChampionshipStandings.contestantIDs'],
    },
    belongings: { BestValues: ['contestantID'], TyrePressureSheet: ['contestantID'] },
    namedBy: { Event: ['contestants[]._id'], IssueQuery: ['contestantIDs'] },
  },
  Department: { usedBy: { IssueQuery: ['departmentID'] } },
  Event: {
    usedBy: { Session: ['eventID'] },
    belongings: { ReportNote: ['eventID'], TyrePressureSheet: ['eventID'] },
    namedBy: {
      ChronalisWeatherServiceConfig: ['eventIDs'],
      IssueQuery: ['eventID'],
      SimulationDriveFile: ['eventID'],
      TimingServiceConfig: ['eventID'],
      Weather: ['eventIDs'],
      WeatherServiceConfig: ['eventIDs'],
    },
  },
  IssueQuery: {
    belongings: { Job: ['parentID'] },
    namedBy: { IssueQuery: ['linkedIssueIDs'], RunSheet: ['issueIDs'] },
  },
  Job: { belongings: { Job: ['parentID'] } },
  LapSequence: { namedBy: { Person: ['lapSequenceTemplateIDs'] } },
  Location: { usedBy: { AnyAssembly: ['locationID'], Part: ['locationID'] } },
  Manufacturer: {
    usedBy: { AnySpecification: ['manufacturerID'], Contestant: ['manufacturerID'], Part: ['manufacturerID'] },
  },
  Package: { namedBy: { AnySpecification: ['copyReferencePackageID'] } },
  Part: {
    usedBy: { AnyAssembly: ['chassisPartID'], PartInstance: ['partID'] },
    belongings: { TrackingMeasurementRecord: ['partID'], TrackingRecord: ['partID'] },
    namedBy: { IssueQuery: ['partID'] },
  },
  Person: {
    usedBy: {
      RunSheet: ['driverID', 'engineerID'],
      CarSetup: ['driverID', 'engineerID'],
      Contestant: ['driverIDs'],
      Event: ['contestants.driverIDs'],
      RunPlan: ['runs.selectedDriverID'],
      Session: ['driverChampionshipStandings.driverID', 'liveStandings.driverID'],
      Person: ['timeTrackerApprovalByPersonID'],
      TimeSheetEntry: ['personID'],
    },
    belongings: { ChatThread: ['personID'], Password: ['_id'] },
    namedBy: {
      Event: ['reportAuthors[].personID'],
      IssueQuery: ['assigneeIDs'],
      Job: ['assigneeIDs'],
      TemplateJobList: ['jobs.assigneeIDs', 'jobs.subTasks.assigneeIDs'],
    },
  },
  PointsSystem: {
    usedBy: {
      Season: [
        'pointsSystemQualiAlternateIDs',
        'pointsSystemQualiDefaultIDs',
        'pointsSystemRaceAlternateIDs',
        'pointsSystemRaceDefaultIDs',
      ],
      Session: ['pointsSystemOverrideIDs'],
    },
  },
  Project: { usedBy: { TimeSheetEntry: ['projectID'] } },
  RaceSeries: {
    usedBy: { Season: ['raceSeriesID'] },
    namedBy: {
      CarDataServiceConfig: ['raceSeriesID'],
      IssueQuery: ['raceSeriesID'],
      LapSequence: ['raceSeriesID'],
      Team: ['raceSeriesID'],
    },
  },
  RunPlan: { namedBy: { ReportTemplate: ['runPlan.selectedRunPlanIDs'] } },
  RunSheet: {
    belongings: { Job: ['runSheetID'], Lap: ['runSheetID'], SimResult: ['runSheetID'] },
    namedBy: {
      CarSetup: ['runSheetID'],
      IssueQuery: ['runSheetID'],
      RunPlan: ['runs.runSheetID'],
      TyreWear: ['runSheetID'],
      RunSheet: ['nextRunSheetID', 'prevRunSheetID'],
    },
  },
  RunSheetStyle: {
    usedBy: { Person: ['defaultRunSheetStyleID'] },
    // Somebody without isActive counts as active: only an explicit false lets go of the layout.
    // The same field therefore stands in both lists. If Tom is active, Ann is not, and both have
    // the layout as their default, Tom keeps it from being deleted. Once he has another one it can
    // go, and Ann's field is cleared. Were defaultRunSheetStyleID missing under namedBy, she would
    // keep the id of a record that is gone. The layout for comparing stands under namedBy alone,
    // so it never holds a deletion back.
    isNeededBy: ({ isActive }) => isActive !== false,
    namedBy: { Person: ['defaultRunSheetCompareStyleID', 'defaultRunSheetStyleID'], RunSheet: ['runSheetStyleID'] },
  },
  Season: {
    usedBy: { Event: ['seasonID'], Tyre: ['seasonID'] },
    belongings: { Contestant: ['seasonID'] },
    namedBy: { IssueQuery: ['seasonID'] },
  },
  Session: {
    usedBy: { RunSheet: ['sessionID'], RunPlan: ['sessionID'] },
    belongings: { BestValues: ['sessionID'], Bop: ['sessionID'] },
    namedBy: {
      IssueQuery: ['sessionID'],
      Session: ['nextSessionID', 'prevSessionID'],
      TyrePressureSheet: ['sessions[].sessionID'],
    },
  },
  SetupSheetStyle: { namedBy: { AnySpecification: ['otherSetupSheetStyleIDs', 'setupSheetStyleIDs'] } },
  SimulationDriveFile: { namedBy: { SimResult: ['simulationDriveFileID'] } },
  SpecificationGroup: {
    namedBy: {
      AnySpecification: ['specificationGroupID', 'specificationGroupIDs'],
      PartInstance: ['specificationGroupID'],
    },
  },
  Tag: {
    namedBy: {
      AnyAssembly: ['tagIDs'],
      AnySpecification: ['tagIDs'],
      Chassis: ['tagIDs'],
      IssueQuery: ['tagIDs'],
      Part: ['tagIDs'],
      SimResult: ['tagIDs'],
      Team: ['tagIDs'],
      Tyre: ['tagIDs'],
    },
  },
  Team: {
    usedBy: {
      Contestant: ['teamID'],
      Person: ['teamID'],
      RunSheet: ['teamID'],
      CarSetup: ['teamID'],
      Part: ['teamIDs'],
      Package: ['teamIDs'],
      Session: ['teamChampionshipStandings.teamID'],
    },
    namedBy: { IssueQuery: ['teamIDs'] },
  },
  TemplateJobList: { namedBy: { RunSheet: ['selectedJobListTemplateID'] } },
  Track: { usedBy: { Event: ['trackID'] }, belongings: { TrackLayout: ['trackID'] } },
  TrackLayout: {
    usedBy: { Event: ['trackLayoutIDs'], Lap: ['trackLayoutID'], RunPlan: ['trackLayoutID'] },
    namedBy: {
      Event: ['consumptions[].trackLayoutID', 'referenceLaptimes[].trackLayoutID'],
      RunSheet: ['consumptions[].trackLayoutID'],
      SimResult: ['trackLayoutID'],
    },
  },
  TrackingItem: { usedBy: { TrackingRecord: ['trackingItemID'] }, namedBy: { AnySpecification: ['trackingItemIDs'] } },
  TrackingMeasurement: {
    usedBy: { TrackingMeasurementRecord: ['trackingMeasurementID'] },
    namedBy: { AnySpecification: ['trackingMeasurementIDs'] },
  },
  TrackingSource: {
    usedBy: { TrackingItem: ['trackingSourceID'], TrackingRecord: ['trackingSourceID'] },
    namedBy: { AnySpecification: ['trackingSourceIDs'] },
  },
  TrackingSourceAlias: { namedBy: { TrackingSource: ['sourceIDs'] } },
  Tyre: {
    belongings: { TyreHandling: ['mongoTyreId'], TyreWear: ['tyreID'] },
    namedBy: {
      Contestant: ['tyreIDs'],
      Event: ['contestants.tyreIDs'],
      RunPlan: ['runs.tyreFLID', 'runs.tyreFRID', 'runs.tyreRLID', 'runs.tyreRRID'],
      // Its pressures and temperatures stay with the run.
      RunSheet: ['tyreFL.tyreID', 'tyreFR.tyreID', 'tyreRL.tyreID', 'tyreRR.tyreID'],
      TyreSet: ['tyreIDFL', 'tyreIDFR', 'tyreIDRL', 'tyreIDRR'],
    },
  },
  // A set may be dissolved after it was driven: its runs still name each tyre.
  TyreSet: {
    namedBy: {
      Contestant: ['tyreSetIDs'],
      Event: ['contestants.tyreSetIDs'],
      RunPlan: ['runs.tyreSetID'],
      RunSheet: ['tyreSetID'],
      TyrePressureSheet: ['sessions.tyreSetupData[].tyreSetID'],
    },
  },
};

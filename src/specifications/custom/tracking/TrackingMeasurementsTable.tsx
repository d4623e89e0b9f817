/*
 * Sets up the table of tracking measurements by passing its columns and dialogs to `trackedTable`.
 * The simulation flag shows as a locked check box, so it changes only through the edit dialog.
 */
import { CheckBox } from '../../../ui/StyledCheckBox.tsx';
import { trackedTable } from './trackedTable.tsx';
import type { TrackingMeasurement } from './tracking-item.ts';
import {
  CreateTrackingMeasurementModal,
  EditTrackingMeasurementModal,
  RemoveTrackingMeasurementModal,
} from './tracking-measurement-dialogs.tsx';

/**
 * `isAlwaysOpen` keeps editing and removing available on a read-only version. Adding is still
 * hidden there, as the add button doesn't look at this flag.
 */
export const TrackingMeasurementsTable = trackedTable<TrackingMeasurement>({
  word: 'Tracking Measurement',
  listOf: (spec) => spec.trackingMeasurements,
  columns: {
    Name: ({ name }) => name,
    'Display name': ({ displayName }) => displayName,
    'Use in simulation': ({ useInSimulation }) => (
      <CheckBox disabled readOnly aria-label="Use in simulation" checked={!!useInSimulation} />
    ),
    Description: ({ description }) => description,
  },
  CreateModal: CreateTrackingMeasurementModal,
  EditModal: EditTrackingMeasurementModal,
  RemoveModal: RemoveTrackingMeasurementModal,
  isAlwaysOpen: true,
});

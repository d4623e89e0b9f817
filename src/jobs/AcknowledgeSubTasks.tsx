import { StyledCheckBox } from '../ui/StyledCheckBox.tsx';

interface AcknowledgeSubTasksProps {
  /** "this job" */
  jobs: string;
  isAcknowledged: boolean;
  setAcknowledged: (isAcknowledged: boolean) => void;
}

/** What else goes with a job, and that one has read it. */
export const AcknowledgeSubTasks = ({ jobs, isAcknowledged, setAcknowledged }: AcknowledgeSubTasksProps) => (
  <div className="mt-4">
    <p>This will also delete all sub-tasks associated with {jobs}</p>
    <StyledCheckBox
      label="Click to acknowledge this before deleting:"
      className="flex-row-reverse"
      checked={isAcknowledged}
      onChange={() => setAcknowledged(!isAcknowledged)}
    />
  </div>
);

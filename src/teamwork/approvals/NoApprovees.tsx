import { useNavigate } from 'react-router';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { personsPaths } from '../../frame/base/paths.ts';
import { Button } from '../../ui/Button.tsx';
import { Users } from '../../ui/icons.ts';

export function NoApprovees() {
  const navigate = useNavigate();
  return (
    <div className="flex flex-col items-center gap-2 py-16 text-center">
      <Users size={32} aria-hidden className="text-muted" />
      <h2 className="text-md font-semibold text-strong">No timetrack assignees</h2>
      <p className="text-muted">Get started by assigning a user to you as a timetracker.</p>
      {/* The list of persons opens for nobody else. */}
      {hasRequiredRoles(['ADMIN', 'MANAGEMENT']) && (
        <Button className="mt-2" onClick={() => void navigate(personsPaths.getIndexPath())}>
          Adjust Assignees
        </Button>
      )}
    </div>
  );
}

/*
 * Puts the OwnersField under a heading of its own and disables it for a published package.
 */
import { OwnersField } from '../fields/OwnersField.tsx';

export const PackageTeamsSection = ({ isPublished }: { isPublished: boolean }) => (
  <section aria-labelledby="package-teams">
    <h2 id="package-teams" className="mb-1 text-xs text-muted">
      Teams:
    </h2>
    <OwnersField disabled={isPublished} />
  </section>
);

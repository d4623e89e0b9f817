import { IssueManagerPage } from './IssueManagerPage.tsx';

/** The register in a tab of a workspace, which gives its content no margin. */
export const IssueManagerPanel = () => (
  <div className="h-full overflow-y-auto p-2">
    <IssueManagerPage />
  </div>
);

/*
 * Shows the create page for the id 'create', and otherwise an edit page keyed by the id, so that
 * another issue starts with fresh state.
 */
import { useParams } from 'react-router';
import { IssueCreatePage } from './IssueCreatePage.tsx';
import { IssueEditPage } from './IssueEditPage.tsx';

export function IssuePage() {
  const { id } = useParams();
  return id === 'create' ? <IssueCreatePage /> : <IssueEditPage key={id} />;
}

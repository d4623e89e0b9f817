/*
 * Shows the setup's title as the page heading, as a text field for users who can edit and
 * otherwise as plain text cut off at the end.
 */
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { FlexSetupSheetField } from './FlexSetupSheetField.tsx';

/** The setup's name, which is the heading of its sheet. */
export function SetupSheetTitleField() {
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  // Needed only for the plain text; the field is given the name "title" instead.
  const title = useSetupFlexContext(({ carSetup }) => carSetup?.title);
  return (
    <h1 className="min-w-[min(15rem,60%)] flex-1 text-lg font-semibold text-strong">
      {userCanEdit ? (
        <FlexSetupSheetField
          name="title"
          type="text"
          aria-label="Setup title"
          testid="setup-sheet-title"
          quiet
          className="text-lg"
        />
      ) : (
        <span className="block truncate px-1.5">{title}</span>
      )}
    </h1>
  );
}

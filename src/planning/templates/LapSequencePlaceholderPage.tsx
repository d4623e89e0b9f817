/** Templates are edited in their list. */
export const LapSequencePlaceholderPage = () => <p>LapSequencePage</p>;

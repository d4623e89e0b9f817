/** Debriefs are written in the report of their event and in the panel "Session Debrief". */
export const SessionDebriefPlaceholderPage = () => <p>This Feature is still under development</p>;

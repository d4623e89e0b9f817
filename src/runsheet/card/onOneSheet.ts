/** On paper a run with twenty laps and its jobs is small enough for one sheet, also for one in letter format. */
export const onOneSheet = 'print:[zoom:0.9]';

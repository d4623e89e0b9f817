/** Taking, closing and selecting a job are in reach, however narrow the list is. */
export const keptAtEnd = 'group-data-wide/table:sticky group-data-wide/table:right-0 group-data-wide/table:bg-inherit';

/** Of the last column, while there are jobs to select. With its padding it has 144 px. */
export const selectWidth = 'w-32';
/** For the column that stays beside it. A pixel lies below it, or rounding would leave a gap. */
export const keptBeforeSelect = `${keptAtEnd} group-data-wide/table:right-[143px]`;

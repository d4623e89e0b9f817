/** The cache key of the list's pages. */
export const personsGrid = 'GetPersonListForAdminPageInfiniteQuery';

/** In place of an id, in the path of the page that adds a department. */
export const CREATEDEPARTMENT = 'CREATEDEPARTMENT';

/** The cache key of the list's pages. */
export const departmentsGrid = 'GetDepartmentsForDepartmentsPageInfiniteQuery';

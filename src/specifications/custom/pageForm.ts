/** What the forms of the page of one custom specification share. */
export const pageForm = {
  className: 'max-w-240',
  validateOnBlur: false,
  denyNavigationWhenUnsavedChanges: true,
  stickyFooter: true,
} as const;

import type { EnumCommentBlockField } from '../../api/generated/enumerations/EnumCommentBlockField.ts';

/** The comments of a run that a block can show. */
export const commentBlockFields: Record<EnumCommentBlockField, string> = {
  brakeComment: 'Brake Comment',
  controlsComment: 'Controls Comment',
  dilComments: 'DiL Comments',
  driverComments: 'Driver Comments',
  engineerComments: 'Engineer Comments',
  performanceComments: 'Performance Comments',
  problemComments: 'Problem Comments',
  runDescription: 'Run Description',
  skidComment: 'Skid Comment',
  summaryComments: 'Summary Comments',
  systemsComments: 'Systems Comments',
  tyreComments: 'Tyre Comments',
};

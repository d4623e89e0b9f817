import type { EnumAssemblyTemplateRequiredPartsLocation } from '../../api/generated/enumerations/EnumAssemblyTemplateRequiredPartsLocation.ts';
import type { GetAssemblyTemplateForAssemblyTemplateEditPageQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';

/** The answers that show templates, for `refresh`. */
export const assemblyTemplateQueries = [
  'GetAssemblyTemplatesForAssemblyTemplateList',
  'GetAssemblyTemplateForAssemblyTemplateEditPage',
  'GetAssemblyTemplatesForAssemblyEditPage',
] as const;

type Template = NonNullable<GetAssemblyTemplateForAssemblyTemplateEditPageQuery['assemblyTemplate']>;

interface RequiredPart {
  location: EnumAssemblyTemplateRequiredPartsLocation | '';
  userEnumPartTypeID: string;
}

/** The form's values. An empty choice is the empty text there. */
export const templateToForm = ({ name, description, requiredParts }: Template) => ({
  name: name ?? '',
  description: description ?? '',
  requiredParts: present(requiredParts).map(
    ({ location, userEnumPartTypeID }): RequiredPart => ({
      location: location ?? '',
      userEnumPartTypeID: userEnumPartTypeID ?? '',
    }),
  ),
});

export type TemplateForm = ReturnType<typeof templateToForm>;

/** As the server takes it: an entry has only what was chosen. */
export const templateToRecord = ({ requiredParts, ...texts }: TemplateForm) => ({
  ...texts,
  requiredParts: requiredParts.map(({ location, userEnumPartTypeID }) => ({
    ...(location && { location }),
    ...(userEnumPartTypeID && { userEnumPartTypeID }),
  })),
});

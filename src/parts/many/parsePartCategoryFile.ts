import { z } from 'zod';

/** Names may be numbers. What has none can't be told apart, and is left out. */
const named = z.object({ Name: z.union([z.string(), z.number()]).transform(String) });
const listOf = <Entry extends z.ZodType>(entry: Entry) =>
  z.array(z.unknown()).transform((entries) =>
    entries.flatMap((one) => {
      const { success, data } = entry.safeParse(one);
      return success ? [data as z.output<Entry>] : [];
    }),
  );

const maybe = <Entry>(list: z.ZodType<Entry[]>) => list.nullish().transform((entries) => entries ?? []);

const part = named.extend({ Items: maybe(listOf(named)) });
const category = named.extend({ Parts: maybe(listOf(part)) });
const file = z.object({ PartCategories: listOf(category) });

export type CategoryPart = z.output<typeof part>;

/** The parts of each category. A category that comes twice has those of the later one. */
export const parsePartCategoryFile = (text: string): Map<string, CategoryPart[]> =>
  new Map(file.parse(JSON.parse(text)).PartCategories.map(({ Name, Parts }) => [Name, Parts]));

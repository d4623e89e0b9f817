/** Bytes; it is stored within the record, and read with it. */
const LARGEST = 500 * 1024;

/** Why a file can't be the picture of a tracking item. */
export function refusalOfPicture({ size, type }: Pick<File, 'size' | 'type'>): string | undefined {
  if (size > LARGEST) return 'The picture is too large. Please select one of at most 500 kB.';
  return type.startsWith('image/') ? undefined : 'Invalid file type. Please select an image file';
}

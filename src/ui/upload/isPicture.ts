/** Browsers can't draw these, but servers turn them into thumbnails. */
const undrawable = /^image\/hei[cf]/;

/** Whether a file can be shown as a picture: its name may lie, and it may be damaged. */
export async function isPicture(file: File): Promise<boolean> {
  if (undrawable.test(file.type)) return true;
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    await image.decode();
    return true;
  } catch {
    return false;
  } finally {
    URL.revokeObjectURL(image.src);
  }
}

/** File types that the server stores, by MIME type with their extensions. */
export const supportedUploadAccept: Record<string, string[]> = {
  'image/jpeg': ['.jpg', '.jpeg'],
  'image/avif': ['.avif'],
  'image/png': ['.png'],
  'image/webp': ['.webp'],
  'image/gif': ['.gif'],
  'image/tiff': ['.tiff'],
  'image/svg+xml': ['.svg'],
  'image/heic': ['.heif', '.heic'],
  'video/mp4': ['.mp4'],
  'video/x-msvideo': ['.avi'],
  'video/mpeg': ['.mpeg'],
  'video/ogg': ['.ogg'],
  'video/webm': ['.webm'],
  'application/pdf': ['.pdf'],
};

const nonImages = Object.entries(supportedUploadAccept).filter(([type]) => !type.startsWith('image/'));

/** The type filter of a file input for everything but pictures. */
export const supportedNonImageUploadAcceptAttr = nonImages.flat(2).join(',');

export const isSupportedNonImageUpload = (file: { type: string }) => nonImages.some(([type]) => type === file.type);

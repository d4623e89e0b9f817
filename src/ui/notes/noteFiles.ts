import { isSupportedNonImageUpload } from '../upload/supportedUploads.ts';

interface FileLike {
  name: string;
  type: string;
}

export const isImage = (file: FileLike) => file.type.includes('image');

export const shownPictures = ['jpeg', 'png', 'webp', 'avif', 'gif', 'svg+xml'].map((name) => `image/${name}`);

/** Phones take photos that no browser shows. Some systems don't know their type. */
export const isShown = (file: FileLike) =>
  isImage(file) ? shownPictures.includes(file.type) : !/\.(hei[cf]|tiff?)$/i.test(file.name);

/** Dropped and pasted files by what a note can do with them. */
export const sortFiles = <File extends FileLike>(files: File[]) => ({
  images: files.filter(isImage),
  attachments: files.filter((file) => !isImage(file) && isSupportedNonImageUpload(file)),
  unsupported: files.filter((file) => !isImage(file) && !isSupportedNonImageUpload(file)),
});

/** A file may be called anything, "a](b).pdf" included. */
const escapeText = (text: string) => text.replace(/\s+/g, ' ').replace(/[!-/:-@[-`{-~]/g, '\\$&');
const escapeAddress = (address: string) =>
  address.replace(/[\s()<>\\]/g, (character) => `%${character.charCodeAt(0).toString(16).padStart(2, '0')}`);

export const imageMarkdown = (address: string) => `![](${escapeAddress(address)})`;
export const linkMarkdown = ({ name, url }: { name: string; url: string }) =>
  `[${escapeText(name)}](${escapeAddress(url)})`;

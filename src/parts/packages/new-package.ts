/** In place of an id in the path of the editor. */
export const NEW_PACKAGE = 'CREATEPACKAGE';

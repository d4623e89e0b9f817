/** A sheet of the car on paper: as much as fits a page, with the grounds that say something. */
export const onPaper = 'print:[print-color-adjust:exact] print:[zoom:0.57]';

/** For what shows how far parts have run: while it is in sight, it is read again, since their cars are driven. */
export const whileDriving = { refetchInterval: 60_000 };

/** "Continental GT Challenge 7" beside "Continental GT Challenge 8": where there is little room, its end has to show. */
export const isToldByEnd = (text: string, others: Iterable<string>) => {
  const start = text.slice(0, Math.ceil(text.length / 2));
  for (const other of others) if (other !== text && other.startsWith(start)) return start.length > 2;
  return false;
};

/** The logs write their times in the server's zone, so these are cut and not converted. */
export const toTheSecond = (time?: string | null) => (time ?? '').replace('T', ' ').slice(0, 19)
export const toTheMinute = (time?: string | null) => toTheSecond(time).slice(0, 16)

/** For a number that somebody calls back on: `v-bind="phoneRule"`. It takes every way to write one, and no "12". */
export const phoneRule = { pattern: String.raw`(\D*\d){6,}\D*`, title: 'A telephone number, with at least 6 digits' }

/** Messages write "123 456", and that is what people paste. */
export const oneTimeCode = (typed: string) => typed.replaceAll(' ', '')

/** For the `pattern` of a field. Browsers take "chef@garden" for an address too, whose mail reaches nobody. */
export const emailPattern = '[^\\s@,;]+@[^\\s@,;]+\\.[^\\s@.,;]+'

export const isEmailAddress = (text: string) => new RegExp(`^${emailPattern}$`).test(text.trim())

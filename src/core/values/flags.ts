/*
 * Services spell their flags in many ways: true, 1, "1", "true", 0, "0", or not at all. `isSet` reads them. The other
 * readers are for the few flags with a rule of their own.
 */

export function isSet(flag: unknown): boolean {
  return ['true', '1'].includes(word(flag))
}

/** Says no in so many words. A missing flag is neither set nor refused. */
export function isRefused(flag: unknown): boolean {
  return ['false', '0'].includes(word(flag))
}

/** For a flag that any value sets, such as 2, a record or the name of an employee, but not 0, "0", "false" or {}. */
export function isAnythingSet(flag: unknown): boolean {
  return word(flag) !== '' && !isRefused(flag) && JSON.stringify(flag) !== '{}'
}

/** For answers that let somebody in and for the choices of our own forms: 1 doesn't count. */
export function isTrue(flag: unknown): boolean {
  return flag === true || flag === 'true'
}

/** For the settings of the tills, which also say "Y", but take no other spelling. */
export function isSettingOn(flag: unknown): boolean {
  return ([true, 1, '1', 'Y', 'y', 'true', 'TRUE'] as unknown[]).includes(flag)
}

/** For a flag that also says "yes" and "no", and means `otherwise` when it says anything else. */
export function readFlag(flag: unknown, otherwise: boolean): boolean {
  if (isSet(flag) || word(flag) === 'yes') return true
  return isRefused(flag) || word(flag) === 'no' || typeof flag === 'number' ? false : otherwise
}

function word(flag: unknown): string {
  return String(flag ?? '')
    .trim()
    .toLowerCase()
}

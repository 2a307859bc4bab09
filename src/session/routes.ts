/*
 * Builds the route table of the sign-in screens in two groups, `unframed` and `office`, from a few
 * shared `meta` records. `routeGuard` reads `access` from them to decide who may open a screen,
 * and `rightsGuard` forgets what the last employee was let into as soon as `isSignIn` is truthy.
 * Each view is imported by a function, so its code loads only when it is needed.
 */
import { screen, type Load } from '@/core/navigation/routeTable'

const signIn = { meta: { access: 'open', isSignIn: true } } as const
const accountSignIn = { meta: { ...signIn.meta, worksFor: 'nobody' } } as const
const storeChoice = { meta: { ...signIn.meta, worksFor: 'account' } } as const
/**
 * `access: 'store'` makes `routeGuard` ask for a signed-in account and a chosen store, but not for
 * an employee, who is only about to sign in. The 'open' records above pass before those checks.
 */
const employeeSignIn = { meta: { access: 'store', isSignIn: true } } as const

const accountLogin = () => import('./account/LoginView.vue')
const franchiseStoreLogin: Load = () => import('./stores/FranchiseStoreLogin.vue')

export const sessionRoutes = {
  unframed: [
    screen('login', '/', accountLogin, accountSignIn),
    screen('FranchiseLogin', '/franchise-login', accountLogin, accountSignIn),
    screen('SelectStore', '/select-store', () => import('./stores/SelectStoreView.vue'), storeChoice),
    storeUserLogin('StoreTologin'),
    screen('userLogin', '/userLogin', () => import('./employee/UserLoginView.vue'), employeeSignIn),
    screen('EmployeeOtp', '/employee-otp', () => import('./employee/EmployeeOtp.vue'), employeeSignIn),
    screen('verifySupportLogin', '/verifySupportLogin', () => import('./support/SupportStaffView.vue'), signIn),
    screen('SupportOtp', '/SupportOtp', () => import('./support/SupportOtp.vue'), signIn),
  ],
  office: [
    // The older store login shares its name with /select-store, which keeps it: this one is reached by its path.
    { name: undefined, path: '/SelectStore', component: franchiseStoreLogin, ...storeChoice },
    screen('FranchiseSelectStore', '/FranchiseSelectStore', franchiseStoreLogin, {
      meta: { ...storeChoice.meta, isSignIn: 'on the way' },
      props: { entry: 'loginToStoreFromFranchise2' },
    }),
    screen('StoreManagement', '/StoreManagement', () => import('./stores/StoreManagement.vue'), {
      meta: { worksFor: 'store' },
    }),
    storeUserLogin('StoreLogin'),
    storeUserLogin('LoginToStore'),
    storeUserLogin('FinanceLogin'),
  ],
}

/** One login that ends on a screen of its own under each name. */
function storeUserLogin<const Variant extends string>(variant: Variant) {
  // The variant serves as name, path and prop: 'StoreLogin' gives '/StoreLogin' and `variant:
  // 'StoreLogin'`.
  return screen(variant, `/${variant}`, () => import('./stores/StoreUserLogin.vue'), { ...signIn, props: { variant } })
}

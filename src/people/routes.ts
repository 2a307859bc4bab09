/*
 * Lists the addresses of the people screens, those of a store apart from those of the head office.
 * Each screen gets a function that imports its component, so the component's code needn't load
 * along with this table. Most store screens name the right that they need, while the office
 * screens name none here. Former addresses lead to a screen by its route name, so that name has to
 * stay in step with them.
 */
import { formerAddress, screen } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

/**
 * Other code refers to the route names: portalTrail looks up FranchiseHRNew, FranchiseEmployees
 * and FranchiseSecurities, and would fall back to the path if one were renamed here alone. Some
 * names differ by little but open different screens, such as FranchiseSecurities and
 * Franchise-Securities, or FranchiseHR and FranchiseHRNew.
 */
export const peopleRoutes = {
  store: [
    // Employees
    screen('employee-search', '/employee-search', () => import('./employees/EmployeesView.vue'), {
      ...needs('editEmp'),
      viewKeys: ['tab'],
    }),
    screen('employee-create', '/employee-create', () => import('./employees/EmployeeCreate.vue'), needs('CreateEmp')),
    screen('employee-update', '/employee-update', () => import('./employees/EmployeeUpdate.vue'), needs('editEmp')),

    // Security groups
    screen('security-management', '/security', () => import('./security/SecurityManagementView.vue'), needs('editEmp')),
    formerAddress('employee-security', '/employee-security', 'security-management'),
    formerAddress('employee-security-type', '/employee-security-type', 'security-management'),
    formerAddress('employee-security-update', '/employee-security-update', 'security-management'),
    formerAddress('security-groups', '/security-groups', 'security-management'),
    formerAddress('security-types', '/security/group/:groupName', 'security-management'),
    formerAddress('security-permissions', '/security/group/:groupName/type/:typeName', 'security-management'),

    // Permissions of a head-office role, opened from the head-office role list
    screen('FranchiseEmployeeType', '/FranchiseEmployeeType', () => import('./roles/FranchiseRolePermissions.vue'), {
      meta: { access: 'account' },
    }),
  ],
  office: [
    // The branches' people
    screen('FranchiseHRNew', '/franchise/hr', () => import('./hub/FranchiseHRHub.vue')),
    screen('FranchiseEmployees', '/franchise/hr/employees', () => import('./branches/FranchiseEmployees.vue')),
    screen('FranchiseSecurities', '/franchise/hr/securities', () => import('./branchSecurity/FranchiseSecurities.vue')),

    // Head-office users and roles
    screen('FranchiseHR', '/FranchiseHR', () => import('./hub/FranchiseHRMenu.vue')),
    screen('Create-Employee', '/Create-Employee', () => import('./officeUsers/FranchiseUserCreate.vue')),
    screen('Edit-Employee', '/Edit-Employee', () => import('./officeUsers/FranchiseUsers.vue'), { viewKeys: ['tab'] }),
    screen(
      'Franchise-employee-update',
      '/Franchise-employee-update',
      () => import('./officeUsers/FranchiseUserEdit.vue'),
    ),
    screen('Franchise-Security', '/Franchise-Security', () => import('./roles/FranchiseSecurity.vue')),
    screen('Franchise-Securities', '/Franchise-Securities', () => import('./roles/FormerSecurities.vue')),
  ],
}

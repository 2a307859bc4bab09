import { comingScreen, formerAddress, screen } from '@/core/navigation/routeTable'

export const peopleRoutes = {
  store: [
    // Employees
    screen('employee-search', '/employee-search'),
    screen('employee-create', '/employee-create'),
    screen('employee-update', '/employee-update', () => import('./employees/EmployeeUpdate.vue')),

    // Security groups
    screen('security-management', '/security'),
    formerAddress('employee-security', '/employee-security', 'security-management'),
    formerAddress('employee-security-type', '/employee-security-type', 'security-management'),
    formerAddress('employee-security-update', '/employee-security-update', 'security-management'),
    formerAddress('security-groups', '/security-groups', 'security-management'),
    formerAddress('security-types', '/security/group/:groupName', 'security-management'),
    formerAddress('security-permissions', '/security/group/:groupName/type/:typeName', 'security-management'),

    // Permissions of a head-office role, opened from the head-office role list
    screen('FranchiseEmployeeType', '/FranchiseEmployeeType', comingScreen, { meta: { access: 'account' } }),
  ],
  office: [
    // The branches' people
    screen('FranchiseHRNew', '/franchise/hr'),
    screen('FranchiseEmployees', '/franchise/hr/employees'),
    screen('FranchiseSecurities', '/franchise/hr/securities'),

    // Head-office users and roles
    screen('FranchiseHR', '/FranchiseHR'),
    screen('Create-Employee', '/Create-Employee'),
    screen('Edit-Employee', '/Edit-Employee'),
    screen('Franchise-employee-update', '/Franchise-employee-update'),
    screen('Franchise-Security', '/Franchise-Security'),
    screen('Franchise-Securities', '/Franchise-Securities'),
  ],
}

/*
 * Supplies the Spanish texts, which locale.ts imports on demand once `es` becomes the current
 * language and then keeps for later lookups. The import below brings in a type only, so it
 * vanishes when compiled and this module needs nothing else at run time. Until the texts have
 * arrived, lookups give English.
 */
import type { Translation } from './en'

/**
 * The annotation makes a missing or an extra key a type error, which matters because `translate`
 * falls back to English for a whole language and not for a single key. An empty text would pass
 * the type check and appear as a blank. The loader picks the object by its export name `es`, so a
 * new name has to be entered there as well. `archived` stands under both `common` and `customers`,
 * and a change to one leaves the other as it is.
 */
export const es: Translation = {
  common: {
    search: 'Buscar', save: 'Guardar', cancel: 'Cancelar', delete: 'Eliminar', edit: 'Editar', add: 'Añadir', create: 'Crear', update: 'Actualizar',
    close: 'Cerrar', submit: 'Enviar', reset: 'Restablecer', confirm: 'Confirmar', back: 'Atrás', next: 'Siguiente', previous: 'Anterior',
    loading: 'Cargando...', yes: 'Sí', no: 'No', actions: 'Acciones', status: 'Estado', date: 'Fecha', time: 'Hora', total: 'Total',
    price: 'Precio', quantity: 'Cantidad', description: 'Descripción', name: 'Nombre', email: 'Correo electrónico', phone: 'Teléfono', address: 'Dirección',
    city: 'Ciudad', country: 'País', notes: 'Notas', active: 'Activo', inactive: 'Inactivo', archived: 'Archivado', settings: 'Configuración',
    language: 'Idioma',
  },
  auth: { login: 'Iniciar sesión', logout: 'Cerrar sesión', username: 'Usuario', password: 'Contraseña', forgotPassword: '¿Olvidó su contraseña?', rememberMe: 'Recordarme' },
  customers: {
    title: 'Clientes', customer: 'Cliente', cashCustomers: 'Clientes al contado', archived: 'Archivado', owingCustomers: 'Clientes con deudas',
    selectCustomer: 'Seleccionar cliente', customerName: 'Nombre del cliente', customerCode: 'Código del cliente', resultsLimit: 'Límite de resultados',
    withBalances: 'Clientes con deudas', searchPlaceholder: 'Ingrese nombre o código del cliente',
  },
  suppliers: { title: 'Proveedores', supplier: 'Proveedor', selectSupplier: 'Seleccionar proveedor', supplierName: 'Nombre del proveedor', supplierCode: 'Código del proveedor' },
  stock: {
    title: 'Existencias', createStock: 'Crear artículo', stockTake: 'Inventario', stockItem: 'Artículo', stockCode: 'Código del artículo',
    stockName: 'Nombre del artículo', inStock: 'En existencia', outOfStock: 'Agotado',
  },
  debtors: {
    title: 'Deudores', debtor: 'Deudor', viewInvoices: 'Ver facturas', invoice: 'Factura', invoiceNumber: 'Número de factura',
    invoiceDate: 'Fecha de factura', dueDate: 'Fecha de vencimiento', amount: 'Importe', balance: 'Saldo',
  },
  cashup: {
    title: 'Cierre de caja', cashupRecords: 'Registros de cierre de caja', openingBalance: 'Saldo inicial', closingBalance: 'Saldo final',
    totalSales: 'Ventas totales', totalExpenses: 'Gastos totales',
  },
  dashboard: { title: 'Panel', welcome: 'Bienvenido', overview: 'Resumen', statistics: 'Estadísticas' },
  messages: {
    success: 'Éxito', error: 'Error', confirmDelete: '¿Está seguro de que desea eliminar este elemento?', noResults: 'No se encontraron resultados',
    saveSuccess: 'Guardado exitosamente', updateSuccess: 'Actualizado exitosamente', deleteSuccess: 'Eliminado exitosamente',
  },
}

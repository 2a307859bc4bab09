/*
 * Supplies the French texts, fetched by the `fr` entry of the loaders in locale.ts when that
 * language is first needed. The texts are plain constants without placeholders, and `translate`
 * returns them just as they are written here. Only the type of the English object is used, so the
 * two modules stay independent at run time.
 */
import type { Translation } from './en'

/**
 * Apostrophes within the texts are the typographic ’, as in "Nom d’utilisateur"; a straight one
 * would end the single-quoted string unless it were escaped. Keys stay in English and must match
 * those of `Translation`, since the same path serves every language: "common.language" gives
 * "Langue" here and "Idioma" in Spanish. `owingCustomers` and `withBalances` carry the same words
 * under two keys, so a new wording for one has to be repeated for the other.
 */
export const fr: Translation = {
  common: {
    search: 'Rechercher', save: 'Enregistrer', cancel: 'Annuler', delete: 'Supprimer', edit: 'Modifier', add: 'Ajouter', create: 'Créer', update: 'Mettre à jour',
    close: 'Fermer', submit: 'Envoyer', reset: 'Réinitialiser', confirm: 'Confirmer', back: 'Retour', next: 'Suivant', previous: 'Précédent',
    loading: 'Chargement...', yes: 'Oui', no: 'Non', actions: 'Actions', status: 'Statut', date: 'Date', time: 'Heure', total: 'Total',
    price: 'Prix', quantity: 'Quantité', description: 'Description', name: 'Nom', email: 'E-mail', phone: 'Téléphone', address: 'Adresse',
    city: 'Ville', country: 'Pays', notes: 'Notes', active: 'Actif', inactive: 'Inactif', archived: 'Archivé', settings: 'Paramètres',
    language: 'Langue',
  },
  auth: { login: 'Connexion', logout: 'Déconnexion', username: 'Nom d’utilisateur', password: 'Mot de passe', forgotPassword: 'Mot de passe oublié ?', rememberMe: 'Se souvenir de moi' },
  customers: {
    title: 'Clients', customer: 'Client', cashCustomers: 'Clients au comptant', archived: 'Archivé', owingCustomers: 'Clients débiteurs',
    selectCustomer: 'Choisir un client', customerName: 'Nom du client', customerCode: 'Code du client', resultsLimit: 'Limite de résultats',
    withBalances: 'Clients débiteurs', searchPlaceholder: 'Entrez le nom ou le code du client',
  },
  suppliers: { title: 'Fournisseurs', supplier: 'Fournisseur', selectSupplier: 'Choisir un fournisseur', supplierName: 'Nom du fournisseur', supplierCode: 'Code du fournisseur' },
  stock: {
    title: 'Stock', createStock: 'Créer un article', stockTake: 'Inventaire', stockItem: 'Article', stockCode: 'Code de l’article',
    stockName: 'Nom de l’article', inStock: 'En stock', outOfStock: 'En rupture de stock',
  },
  debtors: {
    title: 'Débiteurs', debtor: 'Débiteur', viewInvoices: 'Voir les factures', invoice: 'Facture', invoiceNumber: 'Numéro de facture',
    invoiceDate: 'Date de facture', dueDate: 'Date d’échéance', amount: 'Montant', balance: 'Solde',
  },
  cashup: {
    title: 'Clôture de caisse', cashupRecords: 'Clôtures de caisse', openingBalance: 'Solde d’ouverture', closingBalance: 'Solde de clôture',
    totalSales: 'Total des ventes', totalExpenses: 'Total des dépenses',
  },
  dashboard: { title: 'Tableau de bord', welcome: 'Bienvenue', overview: 'Aperçu', statistics: 'Statistiques' },
  messages: {
    success: 'Succès', error: 'Erreur', confirmDelete: 'Êtes-vous sûr de vouloir supprimer cet élément?', noResults: 'Aucun résultat trouvé',
    saveSuccess: 'Enregistré avec succès', updateSuccess: 'Mis à jour avec succès', deleteSuccess: 'Supprimé avec succès',
  },
}

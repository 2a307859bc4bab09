// Settings of this deployment, read when the page loads. The six hosts are required; the rest may stay away.
// What each name means stands in src/core/settings.ts.
window.backOfficeSettings = {
  mainHost: '',
  secondHost: '',
  companyHost: '',
  onlineStoreHost: '',
  reportsHost: '',
  updateSigningHost: '',
}

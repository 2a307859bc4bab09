/*
 * Sets up Vuetify for the client: icons, breakpoints, the colours of both themes, and the defaults
 * by which widgets look alike without repeating props. `createWidgets` returns the plugin to
 * install, and ties its theme to the shared `themeName`. The client's own stylesheet is imported
 * after Vuetify's core styles, so that it wins where two rules weigh the same.
 */
import { watch } from 'vue'
import { createVuetify } from 'vuetify'
import { mdi } from 'vuetify/iconsets/mdi-svg'
import 'vuetify/styles/core'
import '@/styles.css'
import { themeName } from './theme'
import { widgetIcons } from './widgetIcons'

/**
 * Shared by text fields, text areas, number and file inputs, so a change here reaches all four.
 * With `hideDetails: 'auto'` a field takes up room for a message only while it has one.
 */
const field = { density: 'compact', variant: 'outlined', hideDetails: 'auto', color: 'primary' } as const

export function createWidgets() {
  // A prop that is set on a widget itself goes before these defaults. The names under `themes`
  // have to be those of `ThemeName`, since its value picks one of them.
  const vuetify = createVuetify({
    icons: { defaultSet: 'mdi', aliases: widgetIcons, sets: { mdi } },
    // Cards up to 768 px, one-press choice below 992 px.
    display: { mobileBreakpoint: 'md', thresholds: { xs: 0, sm: 600, md: 769, lg: 992, xl: 1280, xxl: 1920 } },
    theme: {
      defaultTheme: themeName.value,
      themes: {
        light: {
          dark: false,
          // Labels and hints keep a contrast of 4.5 on every surface.
          variables: { 'medium-emphasis-opacity': 0.72 },
          colors: {
            background: '#f5f6f7',
            surface: '#ffffff',
            'surface-light': '#eef1f2',
            primary: '#0f6b5c',
            secondary: '#4d6b66',
            success: '#176c36',
            warning: '#8a5008',
            error: '#b3261e',
            info: '#1f5fa8',
          },
        },
        dark: {
          dark: true,
          colors: {
            background: '#121516',
            surface: '#1b1f20',
            'surface-light': '#252a2b',
            'surface-bright': '#e6eaea',
            primary: '#5cc8b3',
            secondary: '#9bb8b2',
            success: '#6fcf8e',
            warning: '#f0b25a',
            error: '#f2877f',
            // Vuetify would choose white, which can't be read on it.
            'on-error': '#000000',
            info: '#85b7f0',
          },
        },
      },
    },
    defaults: {
      VTextField: field,
      VTextarea: { ...field, rows: 3, autoGrow: true },
      VNumberInput: { ...field, controlVariant: 'hidden' },
      VFileInput: field,
      VCheckbox: { density: 'compact', hideDetails: 'auto', color: 'primary' },
      VSwitch: { density: 'compact', hideDetails: 'auto', color: 'primary', inset: true, size: 'x-small' },
      VRadioGroup: { density: 'compact', hideDetails: 'auto', color: 'primary' },
      VBtn: { variant: 'flat' },
      VBtnToggle: { density: 'compact', color: 'primary', variant: 'text', mandatory: true },
      VChip: { size: 'small' },
      VAlert: { variant: 'tonal', density: 'compact', iconSize: 20 },
      VTable: { density: 'compact' },
      VProgressLinear: { color: 'primary' },
      VCard: { rounded: 'lg', variant: 'flat', border: true },
      VTabs: { density: 'compact', color: 'primary' },
      VList: { density: 'compact' },
      VTooltip: { openDelay: 400 },
    },
  })
  // `defaultTheme` is read once, at creation; this carries over each later change. Called outside
  // a component, as in a test's set-up, the watcher stays for good, one for each call.
  watch(themeName, (name) => vuetify.theme.change(name))
  return vuetify
}

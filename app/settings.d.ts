interface ViteTypeOptions {
  // A setting that isn't named here doesn't compile.
  strictImportMetaEnv: unknown
}

/** What a build may be told. README.md says what each is for. */
interface ImportMetaEnv {
  readonly VITE_API_HOST?: string
  readonly VITE_CDN?: string
  readonly VITE_SITE?: string
  readonly VITE_COMMUNITY_WEB_ORIGIN_PROD?: string
  readonly VITE_COMMUNITY_WEB_ORIGIN_TEST?: string
  readonly VITE_INVITE_URL?: string
  readonly VITE_DOWNLOAD_PAGE?: string
  readonly VITE_APP_STORE_PAGE?: string
}

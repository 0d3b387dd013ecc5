/*
 * Offers libcurl's functions as objects that are called like the functions themselves. The first
 * call of each looks up its address through Find and keeps it, and later calls go straight there.
 * Load initialises the library, and IsLoaded tells whether that has succeeded.
 */
#pragma once
// libcurl, loaded when the first request needs it: linked as usual, it and its thirty libraries would come
// before the first frame.

#include "LateFunction.h"

#include <curl/curl.h>

namespace System::Curl {

void* Find(const char* name); // throws NetworkFailure when the library is missing
// Stays false while functions have merely been found: only Load sets it.
bool IsLoaded();
void Load(); // blocks: for a worker

// Inline, so that all files that include this share one object, and with it the address once
// found.
inline const LateFunction<Find, decltype(curl_easy_cleanup)> EasyCleanup{"curl_easy_cleanup"};
inline const LateFunction<Find, decltype(curl_easy_init)> EasyInit{"curl_easy_init"};
// The value passes through variadic arguments unconverted, so it must have the very type that the
// option reads: 1L, not 1, where libcurl expects a long.
inline const LateFunction<Find, decltype(curl_easy_setopt)> EasySetOption{"curl_easy_setopt"};
inline const LateFunction<Find, decltype(curl_easy_strerror)> EasyErrorText{"curl_easy_strerror"};
inline const LateFunction<Find, decltype(curl_global_init)> GlobalInit{"curl_global_init"};
inline const LateFunction<Find, decltype(curl_multi_add_handle)> MultiAdd{"curl_multi_add_handle"};
inline const LateFunction<Find, decltype(curl_multi_cleanup)> MultiCleanup{"curl_multi_cleanup"};
inline const LateFunction<Find, decltype(curl_multi_info_read)> MultiNextMessage{"curl_multi_info_read"};
inline const LateFunction<Find, decltype(curl_multi_init)> MultiInit{"curl_multi_init"};
inline const LateFunction<Find, decltype(curl_multi_remove_handle)> MultiRemove{"curl_multi_remove_handle"};
inline const LateFunction<Find, decltype(curl_multi_setopt)> MultiSetOption{"curl_multi_setopt"};
inline const LateFunction<Find, decltype(curl_multi_socket_action)> MultiAct{"curl_multi_socket_action"};
inline const LateFunction<Find, decltype(curl_share_cleanup)> ShareCleanup{"curl_share_cleanup"};
inline const LateFunction<Find, decltype(curl_share_init)> ShareInit{"curl_share_init"};
inline const LateFunction<Find, decltype(curl_share_setopt)> ShareSetOption{"curl_share_setopt"};
inline const LateFunction<Find, decltype(curl_slist_append)> ListAppend{"curl_slist_append"};
inline const LateFunction<Find, decltype(curl_slist_free_all)> ListFree{"curl_slist_free_all"};
inline const LateFunction<Find, decltype(curl_version_info)> VersionInfo{"curl_version_info"};

} // namespace System::Curl

#pragma once
// What we use of libmpv: include this in place of its own headers.

#include "LateFunction.h"

#include <mpv/client.h>
#include <mpv/render_gl.h>

namespace Streaming {
LATE_FUNCTION(mpv_command_async)
LATE_FUNCTION(mpv_create)
LATE_FUNCTION(mpv_error_string)
LATE_FUNCTION(mpv_get_property_async)
LATE_FUNCTION(mpv_initialize)
LATE_FUNCTION(mpv_observe_property)
LATE_FUNCTION(mpv_render_context_create)
LATE_FUNCTION(mpv_render_context_free)
LATE_FUNCTION(mpv_render_context_render)
LATE_FUNCTION(mpv_render_context_set_update_callback)
LATE_FUNCTION(mpv_set_option_string)
LATE_FUNCTION(mpv_set_property_async)
LATE_FUNCTION(mpv_set_property_string)
LATE_FUNCTION(mpv_set_wakeup_callback)
LATE_FUNCTION(mpv_terminate_destroy)
LATE_FUNCTION(mpv_wait_event)
} // namespace Streaming

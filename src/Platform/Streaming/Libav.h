#pragma once
// What we use of FFmpeg's libraries: include this in place of their own headers.

#include "LateFunction.h"

extern "C" {
#include <libavcodec/bsf.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
}

namespace Streaming {
LATE_FUNCTION(av_bsf_free)
LATE_FUNCTION(av_bsf_init)
LATE_FUNCTION(av_bsf_list_parse_str)
LATE_FUNCTION(av_bsf_receive_packet)
LATE_FUNCTION(av_bsf_send_packet)
LATE_FUNCTION(av_find_input_format)
LATE_FUNCTION(av_freep)
LATE_FUNCTION(av_grow_packet)
LATE_FUNCTION(av_interleaved_write_frame)
LATE_FUNCTION(av_log_set_level)
LATE_FUNCTION(av_malloc)
LATE_FUNCTION(av_new_packet)
LATE_FUNCTION(av_opt_set)
LATE_FUNCTION(av_packet_alloc)
LATE_FUNCTION(av_packet_free)
LATE_FUNCTION(av_packet_rescale_ts)
LATE_FUNCTION(av_packet_unref)
LATE_FUNCTION(av_read_frame)
LATE_FUNCTION(av_strdup)
LATE_FUNCTION(av_write_frame)
LATE_FUNCTION(av_write_trailer)
LATE_FUNCTION(avcodec_get_name)
LATE_FUNCTION(avcodec_parameters_copy)
LATE_FUNCTION(avformat_alloc_context)
LATE_FUNCTION(avformat_alloc_output_context2)
LATE_FUNCTION(avformat_close_input)
LATE_FUNCTION(avformat_find_stream_info)
LATE_FUNCTION(avformat_free_context)
LATE_FUNCTION(avformat_new_stream)
LATE_FUNCTION(avformat_open_input)
LATE_FUNCTION(avformat_write_header)
LATE_FUNCTION(avio_alloc_context)
LATE_FUNCTION(avio_context_free)
LATE_FUNCTION(avio_flush)
} // namespace Streaming

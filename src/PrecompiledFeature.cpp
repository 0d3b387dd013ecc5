// The build needs a source file to precompile PrecompiledFeature.h with.

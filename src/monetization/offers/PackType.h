#pragma once

// The offer packs. The numbers are stored.
enum class PackType { NONE, WELCOME, PREMIUM, INDEPENDENCE, CHRISTMAS };

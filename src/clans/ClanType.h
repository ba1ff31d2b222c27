#pragma once

// Whether everybody may join a clan.
enum class CLAN_TYPE { Open, Closed };

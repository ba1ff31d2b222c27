#pragma once

// With what a player has signed in. The names are stored.
enum class MyLoginProvider { ANONYMOUS = 0, FACEBOOK = 1, GOOGLE = 2, APPLE = 3, EMAIL = 4 };

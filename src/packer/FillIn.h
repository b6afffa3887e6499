#pragma once

namespace packer {

class Checker;
class Items;

/// Calls OnPack of every asset whose class has one, to fill in fields that follow from other assets. OnPack can load
/// these as in the game, except pictures, sounds and the like.
void FillIn(Items& items, Checker& checker);

} // namespace packer

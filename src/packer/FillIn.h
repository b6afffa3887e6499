#pragma once

namespace packer {

class Checker;
class Items;

/// Calls OnPack of every asset whose class has one, to fill in fields that follow from other assets. Meanwhile all but
/// pictures, sounds and the like can be loaded, as in the game.
void FillIn(Items& items, Checker& checker);

} // namespace packer

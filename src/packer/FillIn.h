#pragma once

namespace packer {

class Checker;
class Items;

/// Lets assets that follow from others fill in their fields: those whose class has an OnPack. All that is described in
/// text can be loaded meanwhile, as in the game.
void FillIn(Items& items, Checker& checker);

} // namespace packer

namespace Vantor.SettingsData;

/// <summary>Counts the slots of a building, in which items are placed.
/// The first level has some slots. Each higher level allows the player to buy more.</summary>
public static class ItemSlotCountExtensions
{
    extension(BuildingPathData path)
    {
        /// <summary>Returns how many slots a new building has.</summary>
        /// <param name="slotCountBenefit">The kind of benefit that determines the number of slots.</param>
        public int GetInitialSlotCount(BenefitType slotCountBenefit) => CountSlots(path.GetFirstLevel(), minorLevel: 0, slotCountBenefit);

        /// <summary>Returns how many slots the player can have at this level, including those that must be bought.</summary>
        public int GetMaxSlotCount(int buildingLevel, int minorUpgradeCount, BenefitType slotCountBenefit) =>
            CountSlots(path.GetSettingsBuildingByLevel(buildingLevel), minorUpgradeCount, slotCountBenefit);

        /// <summary>Returns how many more slots the player can buy at the building's current level.</summary>
        public int CountPurchasableSlots(BuildingSaveData building, int boughtSlots, BenefitType slotCountBenefit)
        {
            var currentSlots = path.GetInitialSlotCount(slotCountBenefit) + boughtSlots;
            return path.GetMaxSlotCount(building.level, building.minorLevel, slotCountBenefit) - currentSlots;
        }

        /// <summary>Returns the first building level that allows this number of slots, or 0 if no level allows so many.</summary>
        public int GetRequiredBuildingLevel(int slotCount, BenefitType slotCountBenefit)
        {
            var sufficientLevels = path.settingsBuildingScriptables.Where(level => CountSlots(level, minorLevel: 0, slotCountBenefit) >= slotCount);
            return sufficientLevels.Select(static level => level.Data.level).DefaultIfEmpty().Min();
        }
    }

    static int CountSlots(SettingsBuildingScriptable? level, int minorLevel, BenefitType slotCountBenefit) =>
        (int)MathF.Floor(level?.Data.GetBenefitValue(minorLevel, slotCountBenefit) ?? 0);
}

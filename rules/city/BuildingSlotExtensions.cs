namespace Vantor.SettingsData;

/// <summary>Counts the slots of a building, in which items are placed.
/// The first level has some slots. Each higher level allows the player to buy more.</summary>
public static class BuildingSlotExtensions
{
    extension(BuildingPathData path)
    {
        /// <summary>Returns how many slots a new building has.</summary>
        /// <param name="slotBenefit">The kind of benefit that determines the number of slots.</param>
        public int GetInitialSlotCount(BenefitType slotBenefit) => CountSlots(path.GetFirstLevel(), 0, slotBenefit);

        /// <summary>Returns how many slots the player can have at this level, including those that must be bought.</summary>
        public int GetMaxSlotCount(int level, int minorLevel, BenefitType slotBenefit) =>
            CountSlots(path.GetSettingsBuildingByLevel(level), minorLevel, slotBenefit);

        /// <summary>Returns how many more slots the player can buy at the building's current level.</summary>
        public int CountPurchasableSlots(BuildingSaveData building, int boughtSlots, BenefitType slotBenefit) =>
            path.GetMaxSlotCount(building.level, building.minorLevel, slotBenefit) - path.GetInitialSlotCount(slotBenefit) - boughtSlots;

        /// <summary>Returns the first building level that allows this number of slots, or 0 if no level allows so many.</summary>
        public int GetRequiredBuildingLevel(int slotNumber, BenefitType slotBenefit) =>
            path.settingsBuildingScriptables.Where(level => CountSlots(level, 0, slotBenefit) >= slotNumber)
                .Select(static level => level.Data.level).DefaultIfEmpty().Min();
    }

    static int CountSlots(SettingsBuildingScriptable? level, int minorLevel, BenefitType slotBenefit) =>
        (int)MathF.Floor(level?.Data.GetBenefitValue(minorLevel, slotBenefit) ?? 0);
}

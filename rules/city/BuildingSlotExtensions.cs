namespace Vantor.SettingsData;

/// <summary>Counts the slots of a building. Its level limits them, but the player must buy each slot that wasn't there at the first level.</summary>
public static class BuildingSlotExtensions
{
    extension(BuildingPathData path)
    {
        /// <param name="benefit">The benefit whose value is the number of slots.</param>
        public int GetInitialSlots(BenefitType benefit) => CountSlots(path.GetFirstLevel(), 0, benefit);

        public int GetSlots(int level, int minorLevel, BenefitType benefit) => CountSlots(path.GetSettingsBuildingByLevel(level), minorLevel, benefit);

        /// <summary>Returns how many more slots the player can buy now.</summary>
        public int GetPurchasableSlots(BuildingSaveData building, int boughtSlots, BenefitType benefit) =>
            path.GetSlots(building.level, building.minorLevel, benefit) - path.GetInitialSlots(benefit) - boughtSlots;

        /// <summary>Returns the building level from which there are this many slots, or 0 if no level has so many.</summary>
        public int GetRequiredLevel(int slotNumber, BenefitType benefit) =>
            path.settingsBuildingScriptables.Where(level => CountSlots(level, 0, benefit) >= slotNumber)
                .Select(static level => level.Data.level).DefaultIfEmpty().Min();
    }

    static int CountSlots(SettingsBuildingScriptable? level, int minorLevel, BenefitType benefit) =>
        (int)MathF.Floor(level?.Data.GetBenefitValue(minorLevel, benefit) ?? 0);
}

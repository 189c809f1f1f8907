namespace Vantor.SettingsData;

/// <summary>How many places a building has, which one of its benefits counts: all that its level gives, or those of its first level and each one that was bought since.</summary>
public static class BuildingSize
{
    extension(BuildingPathData path)
    {
        /// <param name="benefit">The one that counts the places.</param>
        public int GetFirstSlots(BenefitType benefit) => CountSlots(path.GetFirstLevel(), 0, benefit);

        public int GetSlots(int level, int minorLevel, BenefitType benefit) => CountSlots(path.GetSettingsBuildingByLevel(level), minorLevel, benefit);

        /// <summary>How many more can be bought now.</summary>
        public int GetSlotsToBuy(BuildingSaveData building, int boughtSlots, BenefitType benefit) =>
            path.GetSlots(building.level, building.minorLevel, benefit) - path.GetFirstSlots(benefit) - boughtSlots;

        /// <summary>The level from which on there is a place of this number; 0 when none gives it.</summary>
        public int GetLevelOfSlot(int slotNumber, BenefitType benefit) =>
            path.settingsBuildingScriptables.Where(level => CountSlots(level, 0, benefit) >= slotNumber).Select(static level => level.Data.level).DefaultIfEmpty().Min();
    }

    static int CountSlots(SettingsBuildingScriptable? level, int minorLevel, BenefitType benefit) => (int)MathF.Floor(level?.Data.GetBenefitValue(minorLevel, benefit) ?? 0);
}

namespace Vantor;

/// <summary>Adds names to <see cref="GameData"/> for the data and the settings of the workshops.</summary>
public static class WorkshopGameData
{
    extension(GameData)
    {
        public static PlayerCleaningData Laundry => GameData.Get<RuntimeCleaningScriptable>().Data;

        public static SettingsCleaningData LaundrySettings => GameData.Get<SettingsCleaningScriptable>().Data;

        public static PlayerRepairShopData RepairShop => GameData.Get<RuntimeRepairShopScriptable>().Data;

        public static SettingsRepairShopData RepairShopSettings => GameData.Get<SettingsRepairShopScriptable>().Data;

        public static PlayerCollegeData College => GameData.Get<RuntimeCollegeScriptable>().Data;

        public static RuntimeDismantleData Scrapyard => GameData.Get<RuntimeDismantleScriptable>().Data;

        public static SettingsDismantleData ScrapyardSettings => GameData.Get<SettingsDismantleScriptable>().Data;

        /// <summary>The settings of the halls in which the player assembles vehicles.</summary>
        public static AssembleConfigData AssemblySettings => GameData.Get<SettingsAssembleScriptable>().Data;

        /// <summary>Notes for analytics about the items in the workshops, such as how the player shortened the work on an item.</summary>
        public static SlotsMetadata SlotMetadata => GameData.Get<RuntimeSlotsMetadata>().Data;
    }
}

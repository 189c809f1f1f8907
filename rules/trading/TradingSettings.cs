namespace Vantor.SettingsData;

public class SettingsPawnshopScriptable() : SettingsSectionScriptable<SettingsPawnshopData>("PawnshopConfig")
{
    /// <summary>The buyers in the pawnshop. An offer stores the index of its buyer in this array. The auctioneer (JARROD) and the expert for collections
    /// (DOZAVEVI) are left out. The manager (AVA) no longer makes offers, but old saves may still contain one from her.</summary>
    public CharacterType[] characters =
        [.. Enum.GetValues<CharacterType>().Except([CharacterType.NONE, CharacterType.JARROD, CharacterType.DOZAVEVI])];

    public CharacterType GetCharacterByIndex(int index) => characters[index];
}

public class SettingsFleaMarketScriptable() : SettingsSectionScriptable<SettingsFleaMarketData>("FleaMarketConfig");

public class SettingsGlobalMarketScriptable() : SettingsSectionScriptable<SettingsGlobalMarketData>("GlobalMarketConfig");

public class SettingsScoutScriptable() : SettingsSectionScriptable<SettingsScoutData>("ScoutConfig");

public class SettingsDumpsterScriptable() : SettingsSectionScriptable<DumpsterData>("DumpsterConfig");

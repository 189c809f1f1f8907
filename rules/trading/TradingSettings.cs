namespace Vantor.SettingsData;

public class SettingsPawnshopScriptable() : SettingsSectionScriptable<SettingsPawnshopData>("PawnshopConfig")
{
    /// <summary>All characters that can be buyers in the pawnshop.
    /// The auctioneer (JARROD) and the expert for collections (DOZAVEVI) are left out.</summary>
    public CharacterType[] characters =
        [.. Enum.GetValues<CharacterType>().Where(static one => one is not (CharacterType.NONE or CharacterType.JARROD or CharacterType.DOZAVEVI))];

    public CharacterType GetCharacterByIndex(int index) => characters[index];
}

public class SettingsFleaMarketScriptable() : SettingsSectionScriptable<SettingsFleaMarketData>("FleaMarketConfig");

public class SettingsGlobalMarketScriptable() : SettingsSectionScriptable<SettingsGlobalMarketData>("GlobalMarketConfig");

public class SettingsScoutScriptable() : SettingsSectionScriptable<SettingsScoutData>("ScoutConfig");

public class SettingsDumpsterScriptable() : SettingsSectionScriptable<DumpsterData>("DumpsterConfig");

namespace Vantor.SettingsData;

/// <summary>All skins.</summary>
public class SettingsSkinsData : BaseData
{
    Dictionary<string, SettingsSkinData>? skinsById;

    public List<SkinsTypesConfiguration> types = [];
    public List<SettingsSkinData> skins = [];

    public SettingsSkinData? GetSkinById(string? skinId) =>
        skinId is null ? null : (skinsById ??= Lookup.ById(skins, static skin => skin.id)).GetValueOrDefault(skinId);
}

/// <summary>The areas that a kind of skin has.</summary>
public class SkinsTypesConfiguration
{
    public SkinType id;
    public List<SkinSubType> subTypes = [];
}

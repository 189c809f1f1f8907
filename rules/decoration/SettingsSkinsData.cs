namespace Vantor.SettingsData;

/// <summary>The settings of all skins.</summary>
public class SettingsSkinsData : BaseData
{
    Dictionary<string, SettingsSkinData>? skinsById;

    public List<SkinsTypesConfiguration> types = [];
    public List<SettingsSkinData> skins = [];

    public SettingsSkinData? GetSkinById(string? skinId)
    {
        if (skinId is null)
            return null;

        skinsById ??= DictionaryFactory.CreateDictionaryById(skins, static skin => skin.id);
        return skinsById.GetValueOrDefault(skinId);
    }

    /// <summary>Returns the skins of this type that the player can see in the menu.</summary>
    public List<SettingsSkinData> GetSkinsByType(SkinType type, PlayerSkinsData player) =>
        skins.FindAll(skin => skin.type == type && !IsHiddenSkin(skin, player));

    public static bool IsHiddenSkin(SettingsSkinData skin, PlayerSkinsData player) =>
        skin.hideInMenu && !player.unlocked.Exists(owned => owned.skinConfigId == skin.id);
}

/// <summary>Lists the parts of a building, room or city that skins of one type can change.</summary>
public class SkinsTypesConfiguration
{
    public SkinType id;
    public List<SkinSubType> subTypes = [];
}

namespace Vantor.SettingsData;

/// <summary>The settings of one skin. If the skin is for the player's house or the gallery's building, its id is also the asset address of its model.</summary>
public class SettingsSkinData : BaseData
{
    public SkinType type;
    public SkinSubType subType;
    public Rarity rarity;
    public int networth;
    public string extraInfo = "";

    /// <summary>The store product that contains the skin, or an empty string if it isn't sold.</summary>
    public string gameProductId = "";

    /// <summary>True if the skin appears in menus only when the player owns it.</summary>
    public bool hideInMenu;
    public RequirementData[]? requirements;
}

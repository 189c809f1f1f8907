namespace Vantor.SettingsData;

/// <summary>One skin. Its id is also the address of its model.</summary>
public class SettingsSkinData : BaseData
{
    public SkinType type;
    public SkinSubType subType;
    public Rarity rarity;
    public int networth;
    public string extraInfo = "";

    /// <summary>The store's product that sells it; empty when it can't be bought.</summary>
    public string gameProductId = "";

    /// <summary>Listed only once the player owns it.</summary>
    public bool hideInMenu;
    public RequirementData[]? requirements;
}

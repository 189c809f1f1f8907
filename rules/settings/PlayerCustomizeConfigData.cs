namespace Vantor.SettingsData;

/// <summary>What a player can choose for the profile.</summary>
public class PlayerCustomizeConfigData : BaseData
{
    /// <summary>How many avatars there are; their numbers begin at 0.</summary>
    public int maxAvatar = 3;
}

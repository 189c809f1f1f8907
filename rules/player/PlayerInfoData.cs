namespace Vantor.RuntimeData;

/// <summary>What others see of a player.</summary>
public class PlayerInfoData : PlayerInfoBaseData, ICopy<PlayerInfoData>
{
    public const int LongestName = 20;

    public void UpdateValues(PlayerInfoData newInfo) => (username, avatarIndex) = (newInfo.username, newInfo.avatarIndex);

    public PlayerInfoData Copy() => new() { username = username, avatarIndex = avatarIndex };
}

namespace Vantor.RuntimeData;

/// <summary>What others see of a player.</summary>
[PlayerRecord("PlayerInfoData")]
public class PlayerInfoData : PlayerInfoBaseData, ICopy<PlayerInfoData>
{
    public const int LongestName = 20;

    /// <summary>Whether a name is shown as it is written: it has neither tags nor control characters.</summary>
    public static bool IsPlainText(string name) => !name.Any(static letter => letter is '<' or '>' || char.IsControl(letter));

    public void UpdateValues(PlayerInfoData newInfo) => (username, avatarIndex) = (newInfo.username, newInfo.avatarIndex);

    public PlayerInfoData Copy() => new() { username = username, avatarIndex = avatarIndex };
}

using System.Globalization;
using System.Text;

namespace Vantor.RuntimeData;

/// <summary>The part of a player's data that other players can see.</summary>
[PlayerRecord("PlayerInfoData")]
public class PlayerInfoData : PlayerInfoBaseData, ICopy<PlayerInfoData>
{
    public const int MaxNameLength = 20;

    /// <summary>Checks whether a name is displayed exactly as it is written. It must contain a visible letter,
    /// but no tags, control characters or invisible characters.</summary>
    public static bool IsValidName(string name) =>
        name.EnumerateRunes().Any(IsVisibleLetter) && !name.Any(static letter => letter is '<' or '>' || char.IsControl(letter) || IsHiddenMark(letter));

    /// <summary>Checks for a visible letter. Some Korean letters are only placeholders and can't be seen.</summary>
    static bool IsVisibleLetter(Rune letter) => Rune.IsLetter(letter) && letter.Value is not (0x115F or 0x1160 or 0x3164 or 0xFFA0);

    /// <summary>Checks for invisible characters that reverse the text or make two names look the same. Two of them are
    /// allowed, because some languages need them to join letters.</summary>
    static bool IsHiddenMark(char letter) => char.GetUnicodeCategory(letter) == UnicodeCategory.Format && letter is not ('\u200C' or '\u200D');

    public void UpdateValues(PlayerInfoData newInfo) => (username, avatarIndex) = (newInfo.username, newInfo.avatarIndex);

    public PlayerInfoData Copy() => new() { username = username, avatarIndex = avatarIndex };
}

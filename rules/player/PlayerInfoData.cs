using System.Globalization;
using System.Text;

namespace Vantor.RuntimeData;

/// <summary>The part of a player's data that other players can see.</summary>
[PlayerRecord("PlayerInfoData")]
public class PlayerInfoData : PlayerInfoBaseData, ICopy<PlayerInfoData>
{
    public const int MaxNameLength = 20;

    /// <summary>Checks whether a player's name has a visible letter, and no tags or invisible characters.
    /// Such a name is displayed exactly as it is written.</summary>
    public static bool IsValidName(string name) =>
        name.EnumerateRunes().Any(IsVisibleLetter) && !name.Any(static letter => letter is '<' or '>' || char.IsControl(letter) || IsHiddenMark(letter));

    /// <summary>Checks whether a character is a letter that can be seen. Some Korean letters are invisible placeholders.</summary>
    static bool IsVisibleLetter(Rune letter) => Rune.IsLetter(letter) && letter.Value is not (0x115F or 0x1160 or 0x3164 or 0xFFA0);

    /// <summary>Checks whether a character is invisible and could reverse the text or make two names look the same.
    /// Two invisible characters are allowed, because some languages need them to join letters.</summary>
    static bool IsHiddenMark(char letter) => char.GetUnicodeCategory(letter) == UnicodeCategory.Format && letter is not ('\u200C' or '\u200D');

    public void UpdateValues(PlayerInfoData newInfo) => (username, avatarIndex) = (newInfo.username, newInfo.avatarIndex);

    public PlayerInfoData Copy() => new() { username = username, avatarIndex = avatarIndex };
}

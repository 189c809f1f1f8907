using System.Globalization;
using System.Text;

namespace Vantor.RuntimeData;

/// <summary>What others see of a player.</summary>
[PlayerRecord("PlayerInfoData")]
public class PlayerInfoData : PlayerInfoBaseData, ICopy<PlayerInfoData>
{
    public const int LongestName = 20;

    /// <summary>Whether a name is seen, and shown as it is written: it has a letter, and neither tags, control characters nor marks that nobody sees.</summary>
    public static bool IsPlainText(string name) => name.EnumerateRunes().Any(IsSeen) && !name.Any(static letter => letter is '<' or '>' || char.IsControl(letter) || IsHiddenMark(letter));

    /// <summary>Some letters of Korean stand for an empty place.</summary>
    static bool IsSeen(Rune letter) => Rune.IsLetter(letter) && letter.Value is not (0x115F or 0x1160 or 0x3164 or 0xFFA0);

    /// <summary>They turn the text around, or make two names look like one. Two of them join letters, which some languages need.</summary>
    static bool IsHiddenMark(char letter) => char.GetUnicodeCategory(letter) == UnicodeCategory.Format && letter is not ('\u200C' or '\u200D');

    public void UpdateValues(PlayerInfoData newInfo) => (username, avatarIndex) = (newInfo.username, newInfo.avatarIndex);

    public PlayerInfoData Copy() => new() { username = username, avatarIndex = avatarIndex };
}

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
    public static bool IsValidName(string name)
    {
        var hasVisibleLetter = name.EnumerateRunes().Any(IsVisibleLetter);
        var hasForbiddenCharacter = name.Any(static character => IsTagBracket(character) || char.IsControl(character) || IsHiddenMark(character));
        return hasVisibleLetter && !hasForbiddenCharacter;
    }

    /// <summary>Checks whether a character is a letter that can be seen. Some Korean letters are invisible placeholders.</summary>
    static bool IsVisibleLetter(Rune character)
    {
        var isInvisiblePlaceholder = character.Value is 0x115F or 0x1160 or 0x3164 or 0xFFA0;
        return Rune.IsLetter(character) && !isInvisiblePlaceholder;
    }

    static bool IsTagBracket(char character) => character is '<' or '>';

    /// <summary>Checks whether a character is invisible and could reverse the text or make two names look the same.
    /// Two invisible characters are allowed, because some languages need them to join letters.</summary>
    static bool IsHiddenMark(char character)
    {
        var joinsOrSeparatesLetters = character is '\u200C' or '\u200D';
        return char.GetUnicodeCategory(character) == UnicodeCategory.Format && !joinsOrSeparatesLetters;
    }

    public void UpdateValues(PlayerInfoData newInfo)
    {
        username = newInfo.username;
        avatarIndex = newInfo.avatarIndex;
    }

    public PlayerInfoData Copy() => new() { username = username, avatarIndex = avatarIndex };
}

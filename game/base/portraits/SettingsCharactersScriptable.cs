namespace Vantor.SettingsData;

/// <summary>The colours behind a portrait with one facial expression.</summary>
public record ExpressionColorData(ExpressionType expression, Colour firstColor, Colour secondColor, Colour shineColor);

/// <summary>The settings of characters: who bids in auctions, how many texts each bidder has, and the colours behind portraits.</summary>
public class SettingsCharactersScriptableData : BaseData
{
    const int TextsForEachMoment = 4;

    /// <summary>All characters except the auctioneer.</summary>
    public CharacterType[] charactersBidderBots =
        [.. Enum.GetValues<CharacterType>().Where(static character => character is not (CharacterType.NONE or CharacterType.JARROD))];

    /// <summary>The colours for each facial expression. The first entry is used for an expression that is missing.</summary>
    public ExpressionColorData[] expressionColorData =
    [
        CreateColours(ExpressionType.NEUTRAL, "7FC4E8", "3E86BE", "CFEBFA"),
        CreateColours(ExpressionType.HAPPY, "FFD75E", "F2972E", "FFF2BE"),
        CreateColours(ExpressionType.ANGRY, "FF8A6B", "C5352B", "FFD0BE"),
        CreateColours(ExpressionType.THOUGHTFUL, "B9A6EE", "6A55B8", "E4DBFF"),
        // facial expressions of rivals in a Dutch auction, from uninterested to very eager
        CreateColours(ExpressionType.SLEEPY, "8C98B8", "4C5878", "B9C4DE"),
        CreateColours(ExpressionType.COLD, "A8E4FA", "3A9AD2", "E2F8FF"),
        CreateColours(ExpressionType.HOT_1, "FFE48A", "F2B02C", "FFF6CE"),
        CreateColours(ExpressionType.HOT_2, "FFB266", "EB6A1E", "FFE0B8"),
        CreateColours(ExpressionType.HOT_3, "FF6A4C", "C4161C", "FFC46E"),
    ];

    public int amountAuctionThoughtTexts = 10;

    static ExpressionColorData CreateColours(ExpressionType expression, string first, string second, string shine) =>
        new(expression, Colour.FromHex(first), Colour.FromHex(second), Colour.FromHex(shine));

    /// <summary>Returns the colours behind a portrait. For an expression without an entry, returns those of the first entry.</summary>
    public ExpressionColorData GetExpressionColor(ExpressionType expression) =>
        Array.Find(expressionColorData, colours => colours.expression == expression)
        ?? expressionColorData.FirstOrDefault()
        ?? new(expression, Colour.Black, Colour.Black, Colour.Black);

    /// <summary>Returns how many different texts a bidder in this mood has for a situation of an auction.</summary>
    public int CountInteractionTexts(CharacterMood mood, CharacterInteractionType interaction)
    {
        var isMood = mood is > CharacterMood.NONE and < CharacterMood.LENGTH;
        var isInteraction = interaction is > CharacterInteractionType.NONE and < CharacterInteractionType.LENGTH;
        return isMood && isInteraction ? TextsForEachMoment : 0;
    }

    /// <summary>Returns whether this character can bid in auctions.</summary>
    public bool CheckCharacterBidderBot(CharacterType character) => charactersBidderBots.Contains(character);

    /// <summary>Returns one of the characters that can bid in auctions, or NONE if the index is too high or too low.</summary>
    public CharacterType GetCharacterBidderBotByIndex(int index)
    {
        var isValidIndex = index >= 0 && index < charactersBidderBots.Length;
        return isValidIndex ? charactersBidderBots[index] : CharacterType.NONE;
    }
}

public class SettingsCharactersScriptable : BaseScriptableObject
{
    public SettingsCharactersScriptableData Data = new();
}

namespace Vantor;

/// <summary>Returns the portraits, sounds and texts of characters.</summary>
public static class HelperCharacter
{
    const string TextKey = "character_mood_interaction_{0}_{1}{2}", ThoughtKey = "character_auction_thought{0}";

    /// <summary>
    /// Returns a portrait, which the caller must release. Returns the neutral one if tools/portraits/portraits.csproj lists none with this facial expression.
    /// </summary>
    public static AddressableAsset<Picture> GetCharacterSpriteAsset(CharacterType character, CharacterSize characterSize, ExpressionType expressionType)
    {
        var address = AddressOf(expressionType);
        return new(World.Current.Assets.Exists(address) ? address : AddressOf(ExpressionType.NEUTRAL));

        string AddressOf(ExpressionType expression) => $"character-{character}-{expression}[{characterSize}]".ToLowerInvariant();
    }

    /// <summary>Returns the sound that a character in this mood makes in a situation of an auction, or null if there is none.</summary>
    public static AddressableAsset<AudioClip>? GetCharacterMoodAudioAsset(CharacterType character, CharacterMood mood, CharacterInteractionType interaction)
    {
        var address = GetSoundAssetAddress(character, mood, interaction);
        return World.Current.Assets.Exists(address) ? new(address) : null;
    }

    public static string GetSoundAssetAddress(CharacterType character, CharacterMood mood, CharacterInteractionType interaction) =>
        $"{character}-{mood}-{interaction}".ToLowerInvariant();

    /// <summary>Returns a bidder after loading its portraits and sounds.</summary>
    public static async Task<CharacterData> GetCharacterData(CharacterType character,
        CharacterMood mood, CharacterSize size, params ExpressionType[] expressions)
    {
        var data = new CharacterData(character, mood,
            [.. expressions.Select(expression => new CharacterExpressionData(expression, GetCharacterSpriteAsset(character, size, expression)))],
            [.. Enumerable.Range(0, (int)CharacterInteractionType.LENGTH).Select(static moment => (CharacterInteractionType)moment)
                .Select(moment => (moment, GetCharacterMoodAudioAsset(character, mood, moment)))
                .Where(static sound => sound.Item2 is not null)
                .Select(static sound => new CharacterAudioData(sound.moment, sound.Item2!))]);
        await data.LoadAllAssets();
        return data;
    }

    public static ExpressionType GetExpressionTypeByInteractionType(CharacterInteractionType interaction, GameplayType gameplay) => interaction switch
    {
        CharacterInteractionType.BID_FIRST_VALUE or CharacterInteractionType.BID_GOING_TWICE_MY or CharacterInteractionType.BID_WIN_AUCTION_UNIT
            or CharacterInteractionType.BID_PLAYER_LOT_BID or CharacterInteractionType.BID_MADE_PROFIT => ExpressionType.HAPPY,
        CharacterInteractionType.BID_OTHER_BID_TOP_MY or CharacterInteractionType.BID_WILL_USE_BOOT or CharacterInteractionType.BID_MADE_LOSS =>
            ExpressionType.ANGRY,
        CharacterInteractionType.BID_THINK_ABOUT_QUIT => gameplay == GameplayType.DUTCH ? ExpressionType.ANGRY : ExpressionType.THOUGHTFUL,
        CharacterInteractionType.BID_OTHERS_BOT_QUIT or CharacterInteractionType.BID_PLAYER_NOT_BID or CharacterInteractionType.BID_COLLECT =>
            ExpressionType.THOUGHTFUL,
        _ => ExpressionType.NEUTRAL,
    };

    /// <summary>Returns a random text that a bidder says in a situation of an auction, or null if there is none.</summary>
    public static string? GetBidderText(CharacterMood mood, CharacterInteractionType interaction, SettingsCharactersScriptable settings) =>
        settings.Data.CountInteractionTexts(mood, interaction) is > 0 and var amount
            ? FindText(string.Format(CultureInfo.InvariantCulture, TextKey, mood, interaction, World.Current.Random.Next(1, amount + 1)).ToLowerInvariant())
            : null;

    public static string? GetLocalizedCharacterMoodInteraction(CharacterInteractionSource source,
        CharacterMood mood, CharacterInteractionType interaction, SettingsCharactersScriptable settings) =>
        source == CharacterInteractionSource.AUCTION ? GetBidderText(mood, interaction, settings) : null;

    public static string GetBidderAuctionThoughtText(SettingsCharactersScriptable settings) =>
        FindText(string.Format(CultureInfo.InvariantCulture, ThoughtKey, World.Current.Random.Next(1, settings.Data.amountAuctionThoughtTexts + 1))) ?? "";

    static string? FindText(string key) => StringTables.HasText(TextTables.CharactersAuction, key) ? StringTables.Get(TextTables.CharactersAuction, key) : null;
}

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
        var address = GetPortraitAddress(character, characterSize, expressionType);
        if (!World.Current.Assets.Exists(address))
            address = GetPortraitAddress(character, characterSize, ExpressionType.NEUTRAL);
        return new(address);
    }

    static string GetPortraitAddress(CharacterType character, CharacterSize size, ExpressionType expression) =>
        $"character-{character}-{expression}[{size}]".ToLowerInvariant();

    /// <summary>Returns the sound that a character in this mood makes in a situation of an auction, or null if there is none.</summary>
    public static AddressableAsset<AudioClip>? GetCharacterMoodAudioAsset(CharacterType character, CharacterMood mood, CharacterInteractionType interaction)
    {
        var address = GetSoundAssetAddress(character, mood, interaction);
        return World.Current.Assets.Exists(address) ? new(address) : null;
    }

    /// <summary>Returns the address of a bidder's sound. Only some bidders have a sound for each mood and situation.</summary>
    public static string GetSoundAssetAddress(CharacterType character, CharacterMood mood, CharacterInteractionType interaction) =>
        $"{character}-{mood}-{interaction}".ToLowerInvariant();

    /// <summary>Returns a bidder after loading its portraits and sounds.</summary>
    public static async Task<CharacterData> GetCharacterData(CharacterType character,
        CharacterMood mood, CharacterSize size, params ExpressionType[] expressions)
    {
        var portraits = new List<CharacterExpressionData>();
        foreach (var expression in expressions)
            portraits.Add(new(expression, GetCharacterSpriteAsset(character, size, expression)));

        var sounds = new List<CharacterAudioData>();
        for (CharacterInteractionType interaction = 0; interaction < CharacterInteractionType.LENGTH; interaction++)
        {
            var sound = GetCharacterMoodAudioAsset(character, mood, interaction);
            if (sound is not null)
                sounds.Add(new(interaction, sound));
        }

        var data = new CharacterData(character, mood, portraits, sounds);
        await data.LoadAllAssets();
        return data;
    }

    /// <summary>Returns the facial expression that a bidder shows in a situation of an auction.</summary>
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
    public static string? GetBidderText(CharacterMood mood, CharacterInteractionType interaction, SettingsCharactersScriptable settings)
    {
        var textCount = settings.Data.CountInteractionTexts(mood, interaction);
        if (textCount == 0)
            return null;

        // the keys of the texts are numbered from 1
        var textNumber = World.Current.Random.Next(1, textCount + 1);
        var key = string.Format(CultureInfo.InvariantCulture, TextKey, mood, interaction, textNumber);
        return FindText(key.ToLowerInvariant());
    }

    /// <summary>Returns a random text that a character says in a situation, or null if there is none. Only auctions have such texts.</summary>
    public static string? GetLocalizedCharacterMoodInteraction(CharacterInteractionSource source,
        CharacterMood mood, CharacterInteractionType interaction, SettingsCharactersScriptable settings) =>
        source == CharacterInteractionSource.AUCTION ? GetBidderText(mood, interaction, settings) : null;

    /// <summary>Returns a random text that a bidder thinks during an auction.</summary>
    public static string GetBidderAuctionThoughtText(SettingsCharactersScriptable settings)
    {
        var textNumber = World.Current.Random.Next(1, settings.Data.amountAuctionThoughtTexts + 1);
        return FindText(string.Format(CultureInfo.InvariantCulture, ThoughtKey, textNumber)) ?? "";
    }

    /// <summary>Returns a text of the auctions' characters, or null if it doesn't exist.</summary>
    static string? FindText(string key) => StringTables.HasText(TextTables.CharactersAuction, key) ? StringTables.Get(TextTables.CharactersAuction, key) : null;
}

namespace Vantor;

/// <summary>Functions that return the localized names of items, places, characters and other game data.</summary>
public static partial class HelperCore
{
    public static string GetLocalizedString(string table, string key) => StringTables.Get(table, key);

    /// <summary>Returns a localized text with named placeholders, which are filled from a dictionary.</summary>
    public static string GetLocalizedString(string table, string key, IReadOnlyDictionary<string, object> arguments) =>
        TextFormat.FillPlaceholders(StringTables.Get(table, key), arguments);

    public static Task<string> GetLocalizedStringAsync(string table, string key) => Task.FromResult(StringTables.Get(table, key));

    public static bool HasLocalization(string table, string key) => StringTables.HasText(table, key);

    public static LocalizedText GetStringRefFromTable(string table, string key) => new(table, key);

    /// <summary>Returns the list's entry for a language, or its first entry if there is none for this language.</summary>
    public static T FindLanguageEntry<T>(IReadOnlyList<T> offerDataCustomLocalization, string currentLanguage) where T : LocalizationEntry =>
        offerDataCustomLocalization.FirstOrDefault(entry => string.Equals(entry.language, currentLanguage, StringComparison.OrdinalIgnoreCase))
        ?? offerDataCustomLocalization[0];

    static string GetLowerCaseName<T>(T value) where T : struct, Enum => value.ToString().ToLowerInvariant();

    public static string GetLocalizedAuctionDifficult(Difficult difficult) => StringTables.Get(TextTables.Auction, GetLowerCaseName(difficult));

    /// <summary>Returns the localized name of an investment, with an icon in front. NONE omits the icon.</summary>
    public static string GetLocalizedAuctionInvestment(InvestmentType investment, EnumIcons icon)
    {
        var name = StringTables.Get(TextTables.Auction, GetLowerCaseName(investment) + "_investment");
        return icon == EnumIcons.NONE ? name : HelperConvertAndFormat.GetTextIcon(icon) + name;
    }

    /// <summary>Returns where a map pin lies, as "city – house". If the pin has only one of them, returns that one.</summary>
    public static string GetLocalizedPlace(GameplayPinData pin)
    {
        var parts = new List<string>();
        if (pin.cityLocation != CityLocation.NONE)
            parts.Add(GetLocalizedCity(pin));
        if (pin.cityPlace != CityPlace.NONE)
            parts.Add(GetLocalizedHouse(pin));
        return string.Join(" – ", parts);
    }

    public static string GetLocalizedCity(GameplayPinData pin) => StringTables.Get(TextTables.Auction, $"pin_location_{pin.cityLocation}");

    public static string GetLocalizedHouse(GameplayPinData pin) => StringTables.Get(TextTables.Auction, $"pin_place_{pin.cityPlace}");

    public static string GetLocalizedMapPinTypeName(MapPinType type) => StringTables.Get(TextTables.Auction, "gameplay_type_" + GetLowerCaseName(type));

    public static string GetLocalizedCategory(string category) => StringTables.Get(TextTables.Items, "category_" + GetLocalizedCategoryKey(category));

    public static string GetLocalizedCategoryKey(string category) => category.Replace(' ', '_').ToLowerInvariant();

    public static string GetLocalizedState(ItemState state) => StringTables.Get(TextTables.Common, GetLowerCaseName(state));

    public static string GetLocalizedAppraisalStatus(AppraisalStatus status) => StringTables.Get(TextTables.Common, GetLowerCaseName(status));

    public static string GetLocalizedRarity(Rarity rarity, bool firstLetterUppercase) =>
        Capitalized(StringTables.Get(TextTables.Common, GetLowerCaseName(rarity)), firstLetterUppercase);

    public static string GetLocalizedFrameType(FrameType type, bool firstLetterUppercase) =>
        Capitalized(StringTables.Get(TextTables.Common, "frame_type_" + GetLowerCaseName(type)), firstLetterUppercase);

    static string Capitalized(string text, bool firstLetterUppercase) => firstLetterUppercase ? HelperConvertAndFormat.CapitalizeFirstLetter(text) : text;

    public static LocalizedText GetLocalizedStatueLevel(StatuesLevel level) => new(TextTables.Common, "statue_type_" + GetLowerCaseName(level));

    public static string GetLocalizedCollection(CollectionData collection) => GetLocalizedCollection(collection.collectionId);

    public static string GetLocalizedCollection(string collectionId) => StringTables.Get(TextTables.CollectionNames, collectionId);

    public static string GetLocalizedCollections(CollectionData[] collections) => string.Join(", ", collections.Select(GetLocalizedCollection));

    public static string GetLocalizedCollectionLore(string collectionId) => StringTables.Get(TextTables.CollectionLore, collectionId);

    public static LocalizedText GetLocalizedLore(string itemConfigId, int loreNumber) => new(TextTables.ItemsLore, $"{itemConfigId}_lore-{loreNumber}");

    public static LocalizedText GetLocalizedLoreBigFive(string itemConfigId, int loreNumber) =>
        new(TextTables.ItemsLoreBigFive, $"{itemConfigId}_lore-{loreNumber}");

    public static LocalizedText GetLocalizedCharacterName(CharacterType type) => new(TextTables.Characters, $"character_{GetLowerCaseName(type)}_name");

    public static LocalizedText GetLocalizedCharacterSkill(CharacterType type) => new(TextTables.Characters, $"character_{GetLowerCaseName(type)}_skill");

    public static LocalizedText GetLocalizedTaskDescription(TaskType type) => new(TextTables.Tasks, GetLowerCaseName(type));

    /// <summary>Returns the name of a kind of skin. All skins inside a gallery have the same name.</summary>
    public static LocalizedText GetLocalizedSkinSubType(SkinType type, SkinSubType subType)
    {
        var hasNameOfItsOwn = subType != SkinSubType.NONE && type != SkinType.INTERN_GALLERY;
        var key = $"skin_{GetLowerCaseName(type)}";
        if (hasNameOfItsOwn)
            key += "_" + GetLowerCaseName(subType);
        return new(TextTables.SeasonPass, key);
    }

    public static string GetLocalizedDivisionName(string divisionId) => StringTables.Get(TextTables.League, $"division_{divisionId}_name");

    public static string GetLocalizedGalleryRoomName(int roomNumber) => TextFormat.FillPlaceholders(StringTables.Get(TextTables.Gallery, "room"), roomNumber);

    /// <summary>Returns a text that says which items a league season favours.</summary>
    /// <param name="subType">The favoured rarity, collection or category.</param>
    /// <param name="formated">True for a full sentence, false for the name of the rarity, collection or category alone.</param>
    public static string GetSeaseonModifieLocalizedString(LeagueModifier leagueModifier, string subType, bool formated)
    {
        // in a sentence, the name can be the first word
        var isSentence = formated;
        var name = leagueModifier switch
        {
            LeagueModifier.RARITY => GetLocalizedRarity(subType.ToEnum<Rarity>(), firstLetterUppercase: isSentence),
            LeagueModifier.COLLECTION => GetLocalizedCollection(subType),
            LeagueModifier.CATEGORY => GetLocalizedCategory(subType),
            _ => throw new ArgumentException($"This modifier {leagueModifier} is invalid"),
        };
        return isSentence ? GetModifierSentence(leagueModifier, name) : name;
    }

    static string GetModifierSentence(LeagueModifier leagueModifier, string favouredItems)
    {
        // the keys are modifier_rarity, modifier_collection and modifier_category
        var sentence = StringTables.Get(TextTables.League, "modifier_" + GetLowerCaseName(leagueModifier));
        return TextFormat.FillPlaceholders(sentence, favouredItems);
    }
}

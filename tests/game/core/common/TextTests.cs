namespace Tests.Game.Core.Common;

public sealed class TextTests : WorldTest
{
    [Fact]
    public void Every_displayed_enum_value_has_a_text()
    {
        AssertValuesHaveTexts<Difficult>(HelperCore.GetLocalizedAuctionDifficult);
        AssertValuesHaveTexts<InvestmentType>(static type => HelperCore.GetLocalizedAuctionInvestment(type, EnumIcons.NONE));
        AssertValuesHaveTexts<MapPinType>(HelperCore.GetLocalizedMapPinTypeName);
        AssertValuesHaveTexts<ItemState>(HelperCore.GetLocalizedState);
        AssertValuesHaveTexts<AppraisalStatus>(HelperCore.GetLocalizedAppraisalStatus);
        AssertValuesHaveTexts<Rarity>(static rarity => HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: false));
        AssertValuesHaveTexts<FrameType>(static type => HelperCore.GetLocalizedFrameType(type, firstLetterUppercase: false));
        AssertValuesHaveTexts<StatuesLevel>(static level => HelperCore.GetLocalizedStatueLevel(level).GetText());
        AssertValuesHaveTexts<TaskType>(static type => HelperCore.GetLocalizedTaskDescription(type).GetText());
        AssertValuesHaveTexts<MissionType>(static type => StringTables.Get(TextTables.Missions, type.ToString().ToLowerInvariant()));
        AssertValuesHaveTexts<ItemSorter>(static sorter => StringTables.Get(TextTables.Common, "sorter_" + sorter.ToString().ToLowerInvariant()));

        // the texts of skins belong to a type and a part together
        var skinNames = GameData.Get<SettingsSkinsScriptable>().Data.types
            .SelectMany(static skinType => skinType.subTypes.Select(subType => HelperCore.GetLocalizedSkinSubType(skinType.id, subType)));
        Assert.All(skinNames, static name => Assert.True(StringTables.HasText(name.table, name.key), name.key));
    }

    /// <summary>Checks that a method returns a text for each displayed value of an enumeration.</summary>
    static void AssertValuesHaveTexts<T>(Func<T, string> getText) where T : struct, Enum
    {
        // values such as NONE = -1 are never displayed, and LENGTH is only the number of the others
        var displayedValues = Enum.GetValues<T>().Where(static value => Convert.ToInt32(value) >= 0 && value.ToString() != "LENGTH");
        Assert.DoesNotContain(displayedValues.Select(getText), IsMissing);

        // if a text is missing, its key is returned instead, such as "sorter_rarity"
        static bool IsMissing(string text) => text.Length == 0 || (text.Contains('_') && !text.Contains(' '));
    }

    [Fact]
    public async Task Visible_text_and_its_numbers_update_when_the_language_changes()
    {
        // a label shows an English text with two numbers
        var label = new SceneObject("label", rect: true).Add<Text>();
        var binding = label.Object.Add<LocalizedTextBinding>(component => component.TargetText = label);
        binding.SetText(TextTables.Common, "completed_amount_category", 1234, 5000);
        Assert.Equal("1,234 of 5,000", label.Content);

        // the German number format must stay when the method that sets the language has ended, even if it is asynchronous
        await ChangeToGermanAsynchronously();
        Assert.Equal("1.234 von 5.000", label.Content);
        Assert.Equal("1.234", HelperConvertAndFormat.FormatNumber(1234));

        // an unknown language must be ignored
        StringTables.Language = "xx";
        Assert.Equal("de", StringTables.Language);

        // back in English, numbers must have the first format again
        StringTables.Language = "en";
        Assert.Equal("1,234", HelperConvertAndFormat.FormatNumber(1234));

        static async Task ChangeToGermanAsynchronously()
        {
            await Task.CompletedTask;
            StringTables.Language = "de";
        }
    }

    [Theory]
    [InlineData("{0} and {1}", "7 and {1}")]
    [InlineData("{0:D3} {0:0.0} {0:Q}", "007 7.0 7")]
    [InlineData("{name} {other} {", "Ann {other} {")]
    [InlineData("{} }{ {-1}", "{} }{ {-1}")]
    public void Placeholders_without_a_value_remain_in_the_text(string template, string expectedText)
    {
        var valuesByName = new Dictionary<string, object> { ["name"] = "Ann" };
        object argument = template.Contains("name") ? valuesByName : 7;
        Assert.Equal(expectedText, TextFormat.FillPlaceholders(template, argument));
    }

    [Theory]
    [InlineData(1, "Clean a find")]
    [InlineData(3, "Clean 3 finds")]
    public void Singular_or_plural_text_is_chosen_by_the_amount(int amount, string expectedText) =>
        Assert.Equal(expectedText, TextFormat.FillPlaceholders("Clean {0:a find|# finds}", amount));

    [Fact]
    public void Server_texts_override_game_texts_of_the_same_language()
    {
        Assert.Equal("Max", StringTables.Get(TextTables.Common, "max"));
        GameData.Get<SettingsLocalizationPatchScriptable>().Initialize(new SettingsLocalizationPatchData
        {
            patches =
            [
                CreateServerText(TextTables.Common, "max", language: "de", "Voll"),
                CreateServerText(TextTables.Common, "news", language: "en", "New!"),
                CreateServerText(TextTables.Auction, "max", language: "en", "text of another table"),
            ],
        });
        StringTables.ReloadTexts();

        // in English, only "news" must have changed
        Assert.Equal("Max", StringTables.Get(TextTables.Common, "max"));
        Assert.Equal("New!", StringTables.Get(TextTables.Common, "news"));

        // in German, "max" must have changed; "news" has no German text, so the English one is used
        StringTables.Language = "de";
        Assert.Equal("Voll", StringTables.Get(TextTables.Common, "max"));
        Assert.Equal("New!", StringTables.Get(TextTables.Common, "news"));

        // a key that neither the game nor the server has
        Assert.False(StringTables.HasText(TextTables.Common, "nothing of this name"));

        static LocalizationPatch CreateServerText(string table, string key, string language, string text) =>
            new() { table = table, id = key, entries = [new() { language = language, value = text }] };
    }

    [Fact]
    public void Haul_cars_and_mystery_boxes_have_their_own_text_icons()
    {
        // the settings of a car contain the number of its icon
        GameData.Get<SettingsHaulShopCarScriptable>().Initialize(new SettingsHaulShopCarData { cars = [new() { id = "van", fontIconId = 60 }] });
        Assert.Equal("<sprite=60>", HelperConvertAndFormat.GetTextIcon(EnumType.HAUL_CAR, "van"));

        // the settings of a mystery box contain the name of a picture, to which the icon with the number 34 belongs
        GameData.Get<DatabaseMysteryBoxesScriptable>().InitializeFromRemote([new() { id = "gold", iconId = "mysterybox-3_icon" }]);
        Assert.Equal("<sprite=34>", HelperConvertAndFormat.GetTextIcon(EnumType.MYSTERY_BOX, "gold"));

        // an unknown mystery box must have the first icon
        Assert.Equal("<sprite=0>", HelperConvertAndFormat.GetTextIcon(EnumType.MYSTERY_BOX, "unknown"));

        // the icon of gems always has the number 1
        Assert.Equal("<sprite=1>", HelperConvertAndFormat.GetTextIcon(EnumType.CURRENCY, "HC"));
    }

    [Fact]
    public void Texts_are_found_by_derived_keys_and_by_language()
    {
        Assert.Equal("fine_art", HelperCore.GetLocalizedCategoryKey("Fine Art"));

        // all skins inside a gallery share one key; those of other types have a key for each part
        Assert.Equal("skin_intern_gallery", HelperCore.GetLocalizedSkinSubType(SkinType.INTERN_GALLERY, SkinSubType.SHELVES).key);
        Assert.Equal("skin_gallery_shelves", HelperCore.GetLocalizedSkinSubType(SkinType.GALLERY, SkinSubType.SHELVES).key);

        // the key "high_investment" is derived from HIGH, and the text begins with the icon of coins
        const string CoinIcon = "<sprite=0>";
        Assert.Equal(CoinIcon + "Deep pockets", HelperCore.GetLocalizedAuctionInvestment(InvestmentType.HIGH, EnumIcons.SC));

        // the key "modifier_rarity" is derived from RARITY; NONE has no text
        Assert.Equal("Epic items count more", GetLeagueModifierText(LeagueModifier.RARITY, favouredItems: "EPIC"));
        Assert.Throws<ArgumentException>(static () => GetLeagueModifierText(LeagueModifier.NONE, favouredItems: ""));

        AssertEntryIsFoundByLanguage();
    }

    /// <summary>Returns the sentence that says which items a league season favours.</summary>
    static string GetLeagueModifierText(LeagueModifier modifier, string favouredItems) =>
        HelperCore.GetSeaseonModifieLocalizedString(modifier, favouredItems, formated: true);

    static void AssertEntryIsFoundByLanguage()
    {
        // the language is found in capital letters, too
        LocalizationEntry[] entries = [new() { language = "pt" }, new() { language = "EN" }];
        Assert.Equal(entries[1], HelperCore.FindLanguageEntry(entries, "en"));

        // there is no French entry, so the first one is used
        Assert.Equal(entries[0], HelperCore.FindLanguageEntry(entries, "fr"));
    }
}

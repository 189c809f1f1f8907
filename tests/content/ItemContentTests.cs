using System.Text.Json.Nodes;

namespace Tests.Content;

/// <summary>Checks that the settings, texts and models of all items match, because they are stored in different files.</summary>
public sealed class ItemContentTests : IDisposable
{
    static readonly string contentFolder = Path.GetDirectoryName(ContentFolder.GetSubfolderPath("models"))!;
    static readonly SettingsFolder settings = new(Path.Combine(contentFolder, "settings"));
    static readonly List<ItemData> items = settings.ReadSection<List<ItemData>>("ItemsConfig");
    static readonly HashSet<string> itemIds = [.. items.Select(static item => item.id)];
    static readonly Dictionary<string, Dictionary<string, JsonObject>> textsByLanguage =
        Directory.GetDirectories(Path.Combine(contentFolder, "texts")).ToDictionary(
            static language => Path.GetFileName(language),
            static language => Directory.GetFiles(language, "*.json").ToDictionary(static file => Path.GetFileNameWithoutExtension(file),
                static file => JsonNode.Parse(File.ReadAllText(file))!.AsObject()));

    readonly ModelLibrary models = new(Path.Combine(contentFolder, "models"));
    readonly List<string> faults = [];
    readonly int testThreadId = Environment.CurrentManagedThreadId;

    public ItemContentTests() => Log.MessageWritten += RecordError;

    public void Dispose() => Log.MessageWritten -= RecordError;

    [Fact]
    public void Every_item_has_a_price_a_name_its_lore_and_a_model()
    {
        Assert.True(items.Count >= 120);
        Assert.Equal(items.Count, itemIds.Count);
        foreach (var item in items)
        {
            AddFaultUnless(item is { price: > 0, networth: > 0, size: > 0, numLore: > 0, rarity: not Rarity.NONE }, $"{item.id} lacks a number");
            CheckText("Vantor4ItemsLocalization", item.id);
            for (var storyNumber = 1; storyNumber <= item.numLore; storyNumber++)
                CheckText("Vantor4ItemsLoreLocalization", $"{item.id}_lore-{storyNumber}");
            CheckModel(item.id);

            // workshops and the flea market put the model's origin on their surface, so a model that begins far below it would be partly hidden
            AddFaultUnless(MathF.Abs(models.GetModel(item.id).Bounds.Min.Y) < 0.25f, $"{item.id} doesn't stand on y 0");
            CheckText("Vantor4ItemsLocalization", $"category_{item.category}");
            CheckModel(item.category);
            CheckModel($"box_{item.category}");
        }

        var lores = items.Sum(static item => item.numLore);
        Assert.All(textsByLanguage.Values, language => Assert.Equal(lores, language["Vantor4ItemsLoreLocalization"].Count));
        Assert.Empty(faults);
    }

    [Fact]
    public void Each_collection_has_five_items_that_no_other_collection_uses()
    {
        var taken = new HashSet<string>();
        foreach (var collection in settings.ReadSection<Collections>("CollectionConfig").collections)
        {
            AddFaultUnless(collection.slotsData.Length == 5, $"{collection.collectionId} has {collection.slotsData.Length} slots");
            foreach (var slot in collection.slotsData)
            {
                AddFaultUnless(itemIds.Contains(slot.itemConfigId) && taken.Add(slot.itemConfigId),
                    $"{collection.collectionId}: \"{slot.itemConfigId}\" is unknown or taken");
                if (collection.collectionType == CollectionType.BIG_5)
                    for (var storyNumber = 1; storyNumber <= 2; storyNumber++)
                        CheckText("Vantor4ItemsLoreBigFiveLocalization", $"{slot.itemConfigId}_lore-{storyNumber}");
            }

            CheckText("Vantor4CollectionNamesLocalization", collection.collectionId);
            CheckText("Vantor4CollectionLoreLocalization", collection.collectionId);
        }

        Assert.True(taken.Count >= 40);
        Assert.Empty(faults);
    }

    [Fact]
    public void Vehicle_models_contain_the_parts_listed_by_their_frames()
    {
        foreach (var frame in settings.ReadSection<List<FrameItemData>>("FrameItemsConfig"))
            foreach (var built in (string[])[frame.newItemId, frame.goldItemId!])
            {
                AddFaultUnless(itemIds.Contains(frame.id) && itemIds.Contains(built), $"{frame.id} or {built} is unknown");
                foreach (var part in frame.parts)
                {
                    var count = models.GetModel(built).Parts.Count(modelPart => modelPart.Name.TrimEnd('2', '3', '4') == part.itemConfigId);
                    AddFaultUnless(itemIds.Contains(part.itemConfigId) && count == part.amount, $"{built} has {count} of {part.itemConfigId}");
                }
            }

        Assert.Empty(faults);
    }

    [Fact]
    public void Number_of_player_avatars_matches_the_settings()
    {
        var count = (int)JsonNode.Parse(settings.ReadSectionJson("PlayerCustomizationConfigs"))!["maxAvatar"]!;
        for (var number = 0; number < count; number++)
            CheckModel($"player_character{number}");
        Assert.Equal(count, models.ModelNames.Count(static name => name.StartsWith("player_character")));
        Assert.Empty(faults);
    }

    [Fact]
    public void Every_character_has_a_name_a_skill_text_and_all_expressions()
    {
        var expressions = Enum.GetNames<ExpressionType>().Select(static name => name.ToLowerInvariant()).Except(["none", "length", "neutral"]).Order().ToList();
        foreach (var person in Enum.GetNames<CharacterType>().Select(static name => name.ToLowerInvariant()).Except(["none"]))
        {
            CheckText("Vantor4CharactersLocalization", $"character_{person}_name");
            CheckText("Vantor4CharactersLocalization", $"character_{person}_skill");
            Assert.Equal(expressions,
                models.GetModel($"character_{person}").States.Where(static state => !state.StartsWith("act_", StringComparison.Ordinal)).Order());
        }

        Assert.Empty(faults);
    }

    void AddFaultUnless(bool isCorrect, string message)
    {
        if (!isCorrect)
            faults.Add(message);
    }

    void CheckText(string table, string key)
    {
        foreach (var (language, tables) in textsByLanguage)
            AddFaultUnless(!string.IsNullOrWhiteSpace((string?)tables[table][key]), $"{language}: {table} lacks \"{key}\"");
    }

    // reports an error through the log if the model is missing or damaged
    void CheckModel(string modelName) => models.GetModel(modelName);

    void RecordError(LogLevel level, string message, Exception? failure)
    {
        if (level >= LogLevel.Error && Environment.CurrentManagedThreadId == testThreadId)
            faults.Add(message);
    }

    sealed class Collections
    {
        public CollectionData[] collections = [];
    }
}

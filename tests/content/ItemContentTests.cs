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

        // no two items may have the same id
        Assert.Equal(items.Count, itemIds.Count);
        foreach (var item in items)
        {
            AddFaultUnless(item is { price: > 0, networth: > 0, size: > 0, numLore: > 0, rarity: not Rarity.NONE }, $"{item.id} lacks a number");
            CheckTexts(item);
            CheckModels(item);
        }

        // no story may be left over from a deleted item
        var storyCount = items.Sum(static item => item.numLore);
        Assert.All(textsByLanguage.Values, tables => Assert.Equal(storyCount, tables["Vantor4ItemsLoreLocalization"].Count));
        Assert.Empty(faults);
    }

    void CheckTexts(ItemData item)
    {
        CheckText("Vantor4ItemsLocalization", item.id);
        CheckText("Vantor4ItemsLocalization", $"category_{item.category}");
        for (var storyNumber = 1; storyNumber <= item.numLore; storyNumber++)
            CheckText("Vantor4ItemsLoreLocalization", $"{item.id}_lore-{storyNumber}");
    }

    void CheckModels(ItemData item)
    {
        CheckModel(item.id);

        // each category has a model for its icon, and another one for boxes with its items
        CheckModel(item.category);
        CheckModel($"box_{item.category}");

        // workshops put the model's origin on a surface, so the lowest point of the model must be near its origin
        var lowestPoint = models.GetModel(item.id).Bounds.Min.Y;
        AddFaultUnless(MathF.Abs(lowestPoint) < 0.25f, $"{item.id} doesn't stand on y 0");
    }

    [Fact]
    public void Each_collection_has_five_items_that_no_other_collection_uses()
    {
        var usedItems = new HashSet<string>();
        foreach (var collection in settings.ReadSection<Collections>("CollectionConfig").collections)
        {
            AddFaultUnless(collection.slotsData.Length == 5, $"{collection.collectionId} has {collection.slotsData.Length} slots");
            foreach (var itemConfigId in collection.slotsData.Select(static slot => slot.itemConfigId))
            {
                AddFaultUnless(itemIds.Contains(itemConfigId), $"{collection.collectionId}: there is no item \"{itemConfigId}\"");
                var isUsedOnlyHere = usedItems.Add(itemConfigId);
                AddFaultUnless(isUsedOnlyHere, $"{collection.collectionId}: another collection uses \"{itemConfigId}\"");
            }

            CheckTexts(collection);
        }

        Assert.True(usedItems.Count >= 40);
        Assert.Empty(faults);
    }

    void CheckTexts(CollectionData collection)
    {
        CheckText("Vantor4CollectionNamesLocalization", collection.collectionId);
        CheckText("Vantor4CollectionLoreLocalization", collection.collectionId);
        if (collection.collectionType != CollectionType.BIG_5)
            return;

        // each item of a "big five" collection has two more stories
        foreach (var slot in collection.slotsData)
            for (var storyNumber = 1; storyNumber <= 2; storyNumber++)
                CheckText("Vantor4ItemsLoreBigFiveLocalization", $"{slot.itemConfigId}_lore-{storyNumber}");
    }

    [Fact]
    public void Vehicle_models_contain_the_parts_listed_by_their_frames()
    {
        foreach (var frame in settings.ReadSection<List<FrameItemData>>("FrameItemsConfig"))
        {
            AddFaultUnless(itemIds.Contains(frame.id), $"there is no item \"{frame.id}\"");
            CheckVehicle(frame, vehicleId: frame.newItemId);
            CheckVehicle(frame, vehicleId: frame.goldItemId!);
        }

        Assert.Empty(faults);
    }

    /// <summary>Checks that the model of a finished vehicle has the parts that the player must add to its frame.</summary>
    void CheckVehicle(FrameItemData frame, string vehicleId)
    {
        AddFaultUnless(itemIds.Contains(vehicleId), $"there is no item \"{vehicleId}\"");
        var modelParts = models.GetModel(vehicleId).Parts;
        foreach (var part in frame.parts)
        {
            AddFaultUnless(itemIds.Contains(part.itemConfigId), $"there is no item \"{part.itemConfigId}\"");

            // equal parts of a model are numbered, such as "wheel", "wheel2" and "wheel3"
            var count = modelParts.Count(modelPart => modelPart.Name.TrimEnd('2', '3', '4') == part.itemConfigId);
            AddFaultUnless(count == part.amount, $"{vehicleId} has {count} of {part.itemConfigId}");
        }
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
        // a model shows the neutral expression when it has no state
        ExpressionType[] valuesWithoutState = [ExpressionType.NONE, ExpressionType.LENGTH, ExpressionType.NEUTRAL];
        var expressions = Enum.GetValues<ExpressionType>().Except(valuesWithoutState);
        var expectedStates = expressions.Select(static expression => $"{expression}".ToLowerInvariant()).Order().ToList();
        var characters = Enum.GetValues<CharacterType>().Except([CharacterType.NONE]).Select(static type => $"{type}".ToLowerInvariant());
        foreach (var character in characters)
        {
            CheckText("Vantor4CharactersLocalization", $"character_{character}_name");
            CheckText("Vantor4CharactersLocalization", $"character_{character}_skill");

            // the states with the prefix "act_" are postures, not expressions
            var states = models.GetModel($"character_{character}").States.Where(static state => !state.StartsWith("act_", StringComparison.Ordinal));
            Assert.Equal(expectedStates, states.Order());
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

using System.Text.Json.Nodes;

namespace Tests.Content;

/// <summary>Checks that the stored settings match the C# types that they are read into, and that their references exist.</summary>
public sealed class SettingsContentTests
{
    static readonly string contentFolder = Path.GetDirectoryName(ContentFolder.GetSubfolderPath("models"))!;
    static readonly SettingsFolder settingsFolder = new(Path.Combine(contentFolder, "settings"));
    static readonly DatabaseGlobalSettingsScriptable settings = new(settingsFolder);

    readonly List<string> faults = [];

    /// <summary>The types of the sections that are stored as lists, by the names of the sections.</summary>
    static readonly Dictionary<string, Type> typesOfListSections = new()
    {
        ["BuildingsConfig"] = typeof(BuildingPathData[]),
        ["MapLotsConfig"] = typeof(LotData[]),
        ["StatuesConfig"] = typeof(StatuesConfig),
        ["ItemsConfig"] = typeof(ItemData[]),
        ["AuctionsConfig"] = typeof(SettingsAuctionData[]),
        ["AuctionPoolConfig"] = typeof(SettingsItemPoolData[]),
        ["MysteryboxConfig"] = typeof(SettingsMysteryBoxData[]),
        ["StoreItemConfig"] = typeof(StoreData),
        ["HaulShopCarConfig"] = typeof(SettingsCarData[]),
        ["FrameItemsConfig"] = typeof(FrameItemData[]),
        ["AdBannerConfig"] = typeof(BannerConfig),
        ["AdControlConfig"] = typeof(RewardedAdConfig[]),
        ["AdInterstitialConfig"] = typeof(GlobalAdsData),
    };

    public static TheoryData<string> SectionNames => [.. settingsFolder.SectionNames];

    /// <summary>Checks that each value of a section is still there after reading. A misspelt key, name or number would get lost.</summary>
    [Theory, MemberData(nameof(SectionNames))]
    public void Reading_a_settings_section_loses_none_of_its_values(string section)
    {
        var type = typesOfListSections.GetValueOrDefault(section) ?? FindRecordType(section);
        var storedValue = JsonNode.Parse(settingsFolder.ReadSectionJson(section));
        var record = storedValue.Deserialize(type, GameJson.Options);
        FindDifferences(section, storedValue, JsonSerializer.SerializeToNode(record, type, GameJson.Options));
        Assert.True(faults.Count == 0, string.Join(Environment.NewLine, faults));
    }

    /// <summary>Returns the type of a section that is stored as a single record: the type argument of its container's base class.</summary>
    static Type FindRecordType(string section)
    {
        var container = settings.SectionContainers.First(container => container.SectionName == section);
        return container.GetType().BaseType!.GetGenericArguments()[0];
    }

    /// <summary>Reports each stored value that is missing or different after reading.</summary>
    void FindDifferences(string jsonPath, JsonNode? storedValue, JsonNode? readValue)
    {
        if (storedValue is JsonObject storedRecord && readValue is JsonObject readRecord)
            FindDifferencesOfRecords(jsonPath, storedRecord, readRecord);
        else if (storedValue is JsonArray storedList && readValue is JsonArray readList && storedList.Count == readList.Count)
            FindDifferencesOfLists(jsonPath, storedList, readList);
        else if (!IsSameValue(storedValue, readValue))
            faults.Add($"{jsonPath}: {storedValue?.ToJsonString()} became {readValue?.ToJsonString()}");
    }

    /// <summary>Compares the members of the stored record. The other members of the read record have their default values.</summary>
    void FindDifferencesOfRecords(string jsonPath, JsonObject storedRecord, JsonObject readRecord)
    {
        var readMembers = readRecord.ToDictionary(static member => member.Key, static member => member.Value, StringComparer.OrdinalIgnoreCase);
        foreach (var (name, storedMember) in storedRecord)
        {
            if (readMembers.TryGetValue(name, out var readMember))
                FindDifferences($"{jsonPath}.{name}", storedMember, readMember);
            else
                faults.Add($"{jsonPath} has no \"{name}\"");
        }
    }

    void FindDifferencesOfLists(string jsonPath, JsonArray storedList, JsonArray readList)
    {
        for (var index = 0; index < storedList.Count; index++)
        {
            // the path names a record by its id, and every other element by its index
            var recordId = (storedList[index] as JsonObject)?["id"];
            FindDifferences($"{jsonPath}[{recordId ?? index}]", storedList[index], readList[index]);
        }
    }

    static bool IsSameValue(JsonNode? storedValue, JsonNode? readValue) => (storedValue?.GetValueKind(), readValue?.GetValueKind()) switch
    {
        (JsonValueKind.Number, JsonValueKind.Number) => (float)storedValue! == (float)readValue!,
        // an enumeration value may be stored as a name, and written as a number
        (JsonValueKind.String, JsonValueKind.Number) => true,
        _ => storedValue?.ToJsonString() == readValue?.ToJsonString(),
    };

    [Fact]
    public void Ids_and_text_keys_used_in_the_settings_exist()
    {
        var existenceChecks = CreateExistenceChecks();
        foreach (var section in settingsFolder.SectionNames)
            VisitTexts(section, JsonNode.Parse(settingsFolder.ReadSectionJson(section)), CheckReference);

        CheckBuildingsOfMissions();
        Assert.True(faults.Count == 0, string.Join(Environment.NewLine, faults));

        void CheckReference(string jsonPath, string propertyName, string text)
        {
            // most properties have no check, because they contain neither an id nor a text key
            Func<string, bool>? exists = ContainsProductId(propertyName) ? ProductExists : existenceChecks.GetValueOrDefault(propertyName);
            if (exists is not null && !exists(text))
                faults.Add($"{jsonPath}: there is no {propertyName} \"{text}\"");
        }
    }

    /// <summary>Returns a function for each property that contains an id or a text key. The function returns whether this id or key exists.</summary>
    static Dictionary<string, Func<string, bool>> CreateExistenceChecks()
    {
        var items = settings.Get<DatabaseItemsScriptable>();
        var pools = settings.Get<DatabaseAuctionPoolsScriptable>();
        var boxes = settings.Get<DatabaseMysteryBoxesScriptable>();
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        var store = settings.Get<SettingsIAPStoreScriptable>().Data.storeData;
        return new()
        {
            ["itemConfigId"] = id => items.GetItemById(id) is not null,
            ["poolConfigId"] = PoolExists,
            ["auctionPoolConfigId"] = PoolExists,
            ["auctionId"] = id => auctions.GetAuctionById(id) is not null,
            ["chestMysteryBoxId"] = MysteryBoxExists,
            [MysteryBoxReward] = MysteryBoxExists,
            ["bigTasksId"] = id => settings.Get<SettingsAuctionBigTasksScriptable>().Data.bigTasks.Any(tasks => tasks.id == id),
            ["temporaryPin"] = id => settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(id) is not null,
            ["groupId"] = id => store.GetGroupByID(id) is not null,
            ["adLocation"] = AdLocationExists,
            ["adControlId"] = AdLocationExists,

            ["titleLocalizationKey"] = StoreTextExists,
            ["localizationTitleId"] = StoreTextExists,
            ["localizationSubTitleId"] = StoreTextExists,
            ["chapterTitleLocalization"] = static key => HasText("Vantor4MissionsLocalization", key),
            ["contextLocalization"] = static key => HasText("Vantor4MissionContextLocalization", key),
            ["seasonNameLocalizationId"] = static key => HasText("Vantor4SeasonPassLocalization", key),
            ["localizationKeys"] = static key => HasText("Vantor4AuctionLocalization", key),
        };

        bool PoolExists(string id) => pools.GetPoolById(id) is not null;

        // the id is empty if there is no chest
        bool MysteryBoxExists(string id) => id.Length == 0 || boxes.GetMysteryBoxById(id) is not null;
    }

    static bool AdLocationExists(string location) => settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(location) is not null;

    static bool StoreTextExists(string key) => HasText("StoreLocalization", key);

    /// <summary>Returns whether a property contains the id of a product in the game's store.</summary>
    static bool ContainsProductId(string propertyName)
    {
        // these are ids of the platform's own store
        if (propertyName is "storeProductId" or "storeFullPriceProductId")
            return false;

        return propertyName.EndsWith("productId", StringComparison.OrdinalIgnoreCase) || propertyName.EndsWith("ProductIds");
    }

    /// <summary>Returns whether a product exists. An empty id is allowed, because not everything is sold.</summary>
    static bool ProductExists(string id) => id.Length == 0 || settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(id) is not null;

    void CheckBuildingsOfMissions()
    {
        var buildings = settings.Get<DatabaseBuildingsScriptable>();
        foreach (var mission in settings.Get<SettingsMissionsScriptable>().Data.chapters.SelectMany(static chapter => chapter.missions))
        {
            // only the ids of buildings end with "_path"; most missions have none among their parameters
            var buildingId = mission.@params.FirstOrDefault(static parameter => parameter.EndsWith("_path"));
            if (buildingId is not null && buildings.GetBuildingPathById(buildingId) is null)
                faults.Add($"mission {mission.id}: there is no building \"{buildingId}\"");
        }
    }

    static bool HasText(string table, string key) => StringTables.Languages
        .All(language => StringTables.GetTableFiles(table, language).Any(file => JsonNode.Parse(File.ReadAllText(file))![key] is not null));

    /// <summary>Used instead of a property's name for the id of a mystery box that is a reward.</summary>
    const string MysteryBoxReward = "mystery box";

    delegate void TextVisitor(string jsonPath, string propertyName, string text);

    /// <summary>Calls a function for each text in a part of the settings.</summary>
    static void VisitTexts(string jsonPath, JsonNode? node, TextVisitor visit, string propertyName = "")
    {
        if (node is JsonObject record)
            VisitTextsOfRecord(jsonPath, record, visit);
        else if (node is JsonArray list)
        {
            foreach (var child in list)
                VisitTexts(jsonPath, child, visit, propertyName);
        }
        else if (node?.GetValueKind() == JsonValueKind.String)
            visit(jsonPath, propertyName, (string)node!);
    }

    static void VisitTextsOfRecord(string jsonPath, JsonObject record, TextVisitor visit)
    {
        var recordPath = record["id"] is { } id ? $"{jsonPath}/{id}" : jsonPath;
        foreach (var (propertyName, value) in record)
            VisitTexts(recordPath, value, visit, propertyName);

        // the sub-type of such a reward is the id of the mystery box
        if ((string?)record["rewardType"] is "MYSTERY_BOX")
            visit(recordPath, MysteryBoxReward, (string)record["rewardSubType"]!);
    }

    [Fact]
    public void Every_auction_has_items_and_belongs_to_a_map_pin_or_tutorial()
    {
        var database = settings.Get<DatabaseAuctionsScriptable>();
        database.InitializeAuctionsReferences();

        // each auction must be offered by a pin of the map, except for those of the tutorial
        var auctionsOnMap = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .SelectMany(static pin => pin.auctionsData).Select(static offer => offer.auctionId).ToHashSet();
        var tutorialAuctions = database.ftueAuctionIds;
        var otherAuctions = database.auctions.Select(static auction => auction.id).Except(tutorialAuctions);
        Assert.Equal(otherAuctions.Order(), auctionsOnMap.Order());

        foreach (var auction in database.auctions)
        {
            // a player who can just enter the auction must find items there
            var firstLevel = Math.Max(1, auction.GetLevel());
            Assert.True(auction.GetAvailableAuctionItems(firstLevel).Count > 0, auction.id);

            // the auctions of the tutorial must be free, and all others must cost energy; the economy settings only matter for a discount
            var energyCost = auction.GetCostEnergy(hasDiscount: false, economy: new()) ?? 0;
            if (tutorialAuctions.Contains(auction.id))
                Assert.True(energyCost <= 0, auction.id);
            else
                Assert.True(energyCost > 0, auction.id);
        }
    }

    [Fact]
    public void Next_truck_never_has_fewer_slots_than_the_previous_one()
    {
        var cars = settings.Get<SettingsHaulShopCarScriptable>().Data.cars;
        foreach (var (car, nextCar) in cars.Zip(cars.Skip(1)))
            Assert.True(nextCar.initialSlots >= car.maxSlots, nextCar.id);
    }

    [Fact]
    public void Every_kind_of_box_has_models()
    {
        // each model that the settings name for a box or for trash must exist
        var items = settings.Get<DatabaseItemsScriptable>();
        string[] requiredModels = [.. items.GetAllBoxAndTrashItems(), items.boxAnimationAddress];
        var existingModels = new ModelLibrary(Path.Combine(contentFolder, "models")).ModelNames;
        Assert.Empty(requiredModels.Except(existingModels));

        // the game must recognise the model of each type of box as a box, but not a bag of trash
        foreach (var boxType in Enum.GetValues<BoxType>().Except([BoxType.NONE]))
        {
            var boxModel = items.GetRandomAddressForBox(boxType, new Random(Seed: 1));
            Assert.True(items.IsBox(boxModel));
        }

        Assert.False(items.IsBox("trash_bag"));
    }

    [Fact]
    public void Store_offers_power_ups_and_bus_tickets_only_after_they_unlock()
    {
        var store = settings.Get<SettingsIAPStoreScriptable>().Data.storeData;
        var offeredProducts = store.storeVisual.SelectMany(static page => page.groups).SelectMany(static group => group.products)
            .Select(product => store.GetProductByID(product.gameProductId)!);
        foreach (var product in offeredProducts)
        {
            // a product without a rule about the level is offered from level 1 on
            var levelRule = product.showWhen.Find(static rule => rule.type == StoreSettings.BehaviourRules.LEVEL);
            var firstOfferLevel = levelRule?.value ?? 1;
            Assert.All(product.rewards, reward => Assert.True(GetUnlockLevel(reward) <= firstOfferLevel, product.gameProductId));
        }
    }

    /// <summary>Returns the first player level at which a reward is useful.</summary>
    static int GetUnlockLevel(RewardValueDataWithString reward)
    {
        var isCurrency = Enum.TryParse<CurrencyType>(reward.rewardSubType, out var currency);
        if (!isCurrency)
            return 1;

        // a bus ticket pays for a visit to another player's city
        if (currency == CurrencyType.BUS_TICKET)
            return settings.Get<SettingsVisitCityScriptable>().Data.unlockLevel;
        if (Currencies.IsCurrencyPowerUp(currency))
            return settings.Get<SettingsPowerUpScriptable>().Data.GetUnlockLevelForCurrency(currency);
        return 1;
    }

    [Fact]
    public void Required_settings_sections_and_values_exist()
    {
        var requiredSections = typesOfListSections.Keys;
        Assert.Empty(requiredSections.Except(settingsFolder.SectionNames));

        var economy = settings.Get<SettingsEconomyConfigScriptable>().Data;
        Assert.NotEmpty(economy.costsPerMinutes);
        Assert.NotEmpty(economy.energyLimitsPerLevel);
        Assert.NotEmpty(economy.collectAllRanges);
        Assert.NotEmpty(economy.amountScPerHc);
        Assert.True(economy.secondsToWinEnergy > 0);
        Assert.True(economy.secondsToWinTicket > 0);

        // the energy limits must be sorted by level, because the game relies on this order when it looks up a player's limit
        var levelsWithNewLimit = economy.energyLimitsPerLevel.Select(static entry => entry.level).ToList();
        Assert.Equal(levelsWithNewLimit.Order(), levelsWithNewLimit);

        Assert.NotEmpty(settings.Get<SettingsGlobalGameplayScriptable>().Data.globalAuctionConfig.investmentRanges);
        Assert.True(settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel() > 1);
    }
}

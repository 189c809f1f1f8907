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

    /// <summary>Reports each stored value that is missing or different after reading. Values that exist only after reading are ignored, because they are
    /// defaults.</summary>
    void FindDifferences(string jsonPath, JsonNode? storedValue, JsonNode? readValue)
    {
        if (storedValue is JsonObject storedRecord && readValue is JsonObject readRecord)
        {
            var readMembers = readRecord.ToDictionary(static member => member.Key, static member => member.Value, StringComparer.OrdinalIgnoreCase);
            foreach (var (name, storedMember) in storedRecord)
                if (readMembers.TryGetValue(name, out var readMember))
                    FindDifferences($"{jsonPath}.{name}", storedMember, readMember);
                else
                    faults.Add($"{jsonPath} has no \"{name}\"");
        }
        else if (storedValue is JsonArray storedList && readValue is JsonArray readList && storedList.Count == readList.Count)
            for (var index = 0; index < storedList.Count; index++)
            {
                // the path names a record by its id, and every other element by its index
                var recordId = (storedList[index] as JsonObject)?["id"];
                FindDifferences($"{jsonPath}[{recordId ?? index}]", storedList[index], readList[index]);
            }
        else if (!IsSameValue(storedValue, readValue))
            faults.Add($"{jsonPath}: {storedValue?.ToJsonString()} became {readValue?.ToJsonString()}");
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
            VisitStrings(section, JsonNode.Parse(settingsFolder.ReadSectionJson(section)), CheckReference);

        CheckBuildingsOfMissions();
        Assert.True(faults.Count == 0, string.Join(Environment.NewLine, faults));

        void CheckReference(string jsonPath, string propertyName, string value)
        {
            Func<string, bool>? exists = IsProductProperty(propertyName) ? ProductExists : existenceChecks.GetValueOrDefault(propertyName);

            // a property without such a function contains neither an id nor a text key
            if (exists is not null && !exists(value))
                faults.Add($"{jsonPath}: there is no {propertyName} \"{value}\"");
        }
    }

    /// <summary>Returns functions that check whether an id or a text key exists. The keys are the names of the properties that contain such ids.</summary>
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
            ["poolConfigId"] = id => pools.GetPoolById(id) is not null,
            ["auctionPoolConfigId"] = id => pools.GetPoolById(id) is not null,
            ["auctionId"] = id => auctions.GetAuctionById(id) is not null,
            // the id is empty if there is no chest
            ["chestMysteryBoxId"] = id => id.Length == 0 || boxes.GetMysteryBoxById(id) is not null,
            ["bigTasksId"] = id => settings.Get<SettingsAuctionBigTasksScriptable>().Data.bigTasks.Any(tasks => tasks.id == id),
            ["temporaryPin"] = id => settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(id) is not null,
            ["groupId"] = id => store.GetGroupByID(id) is not null,
            ["titleLocalizationKey"] = id => HasText("StoreLocalization", id),
            ["localizationTitleId"] = id => HasText("StoreLocalization", id),
            ["localizationSubTitleId"] = id => HasText("StoreLocalization", id),
            ["chapterTitleLocalization"] = id => HasText("Vantor4MissionsLocalization", id),
            ["contextLocalization"] = id => HasText("Vantor4MissionContextLocalization", id),
            ["seasonNameLocalizationId"] = id => HasText("Vantor4SeasonPassLocalization", id),
            ["localizationKeys"] = id => HasText("Vantor4AuctionLocalization", id),
            ["adLocation"] = IsAdLocation,
            ["adControlId"] = IsAdLocation,
        };
    }

    /// <summary>Returns whether a property contains the id of a product in the game's store. Ids of the platform's own store aren't checked.</summary>
    static bool IsProductProperty(string name)
    {
        if (name is "storeProductId" or "storeFullPriceProductId")
            return false;

        return name.EndsWith("productId", StringComparison.OrdinalIgnoreCase) || name.EndsWith("ProductIds");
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

    static bool IsAdLocation(string location) => settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(location) is not null;

    static bool HasText(string table, string key) => StringTables.Languages
        .All(language => StringTables.GetTableFiles(table, language).Any(file => JsonNode.Parse(File.ReadAllText(file))![key] is not null));

    /// <summary>Calls a function for each text in the settings. Its parameters are the path of the text, the name of its property, and the text.</summary>
    static void VisitStrings(string jsonPath, JsonNode? node, Action<string, string, string> check, string propertyName = "")
    {
        if (node is JsonObject record)
        {
            var recordPath = record["id"] is { } id ? $"{jsonPath}/{id}" : jsonPath;
            foreach (var (key, value) in record)
                VisitStrings(recordPath, value, check, key);

            // if the reward is a mystery box, "rewardSubType" is the box's id, which is checked in the same way as a "chestMysteryBoxId"
            if ((string?)record["rewardType"] is "MYSTERY_BOX")
                check(recordPath, "chestMysteryBoxId", (string)record["rewardSubType"]!);
        }
        else if (node is JsonArray list)
            foreach (var child in list)
                VisitStrings(jsonPath, child, check, propertyName);
        else if (node?.GetValueKind() == JsonValueKind.String)
            check(jsonPath, propertyName, (string)node!);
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

            // only the auctions of the tutorial are free; the economy settings only matter for a discount
            var costsEnergy = auction.GetCostEnergy(hasDiscount: false, economy: new()) > 0;
            var belongsToTutorial = tutorialAuctions.Contains(auction.id);
            Assert.True(costsEnergy != belongsToTutorial, auction.id);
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
        var requiredModels = items.GetAllBoxAndTrashItems().Append(items.boxAnimationAddress);
        var existingModels = new ModelLibrary(Path.Combine(contentFolder, "models")).ModelNames;
        Assert.Empty(requiredModels.Except(existingModels));

        // a model that is drawn for a type of box must count as a box, but a bag of trash must not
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
            var firstOfferLevel = product.showWhen.Find(static rule => rule.type == StoreSettings.BehaviourRules.LEVEL)?.value ?? 1;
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
        // the settings folder must contain each of these sections
        var requiredSections = typesOfListSections.Keys;
        Assert.Empty(requiredSections.Except(settingsFolder.SectionNames));

        // the economy must have all of its tables and times; the last table says how many coins the player gets for a gem
        var economy = settings.Get<SettingsEconomyConfigScriptable>().Data;
        Assert.True(economy is
        {
            costsPerMinutes.Length: > 0, energyLimitsPerLevel.Length: > 0, collectAllRanges.Length: > 0,
            secondsToWinEnergy: > 0, secondsToWinTicket: > 0, amountScPerHc.Length: > 0
        });

        // the energy limits must be sorted by level, because the game relies on this order when it looks up a player's limit
        var levelsWithNewLimit = economy.energyLimitsPerLevel.Select(static entry => entry.level).ToList();
        Assert.Equal(levelsWithNewLimit.Order(), levelsWithNewLimit);

        Assert.NotEmpty(settings.Get<SettingsGlobalGameplayScriptable>().Data.globalAuctionConfig.investmentRanges);
        Assert.True(settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel() > 1);
    }
}

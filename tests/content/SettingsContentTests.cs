using System.Text.Json.Nodes;

namespace Tests.Content;

/// <summary>Checks that the stored settings match the C# types that they are read into, and that their references exist.</summary>
public sealed class SettingsContentTests
{
    static readonly string contentFolder = Path.GetDirectoryName(ContentFolder.GetSubfolderPath("models"))!;
    static readonly SettingsFolder settingsFolder = new(Path.Combine(contentFolder, "settings"));
    static readonly DatabaseGlobalSettingsScriptable settings = new(settingsFolder);

    readonly List<string> faults = [];

    /// <summary>Sections that are stored as lists, with the type of their entries.</summary>
    static readonly Dictionary<string, Type> listSections = new()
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
        var type = listSections.GetValueOrDefault(section)
            ?? settings.SectionContainers.First(container => container.SectionName == section).GetType().BaseType!.GetGenericArguments()[0];
        var stored = JsonNode.Parse(settingsFolder.ReadSectionJson(section));
        FindDifferences(section, stored, JsonSerializer.SerializeToNode(stored.Deserialize(type, GameJson.Options), type, GameJson.Options));
        Assert.True(faults.Count == 0, string.Join(Environment.NewLine, faults));
    }

    void FindDifferences(string jsonPath, JsonNode? storedValue, JsonNode? readValue)
    {
        if (storedValue is JsonObject record && readValue is JsonObject copy)
        {
            var members = copy.ToDictionary(static member => member.Key, static member => member.Value, StringComparer.OrdinalIgnoreCase);
            foreach (var (name, value) in record)
                if (members.TryGetValue(name, out var found))
                    FindDifferences($"{jsonPath}.{name}", value, found);
                else
                    faults.Add($"{jsonPath} has no \"{name}\"");
        }
        else if (storedValue is JsonArray list && readValue is JsonArray other && list.Count == other.Count)
            for (var index = 0; index < list.Count; index++)
                FindDifferences($"{jsonPath}[{(list[index] as JsonObject)?["id"] ?? index}]", list[index], other[index]);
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
        var items = settings.Get<DatabaseItemsScriptable>();
        var pools = settings.Get<DatabaseAuctionPoolsScriptable>();
        var boxes = settings.Get<DatabaseMysteryBoxesScriptable>();
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        var products = settings.Get<SettingsIAPStoreScriptable>().Data.storeData;
        var buildings = settings.Get<DatabaseBuildingsScriptable>();
        var known = new Dictionary<string, Func<string, bool>>
        {
            ["itemConfigId"] = id => items.GetItemById(id) is not null,
            ["poolConfigId"] = id => pools.GetPoolById(id) is not null,
            ["auctionPoolConfigId"] = id => pools.GetPoolById(id) is not null,
            ["auctionId"] = id => auctions.GetAuctionById(id) is not null,
            ["chestMysteryBoxId"] = id => id.Length == 0 || boxes.GetMysteryBoxById(id) is not null,
            ["bigTasksId"] = id => settings.Get<SettingsAuctionBigTasksScriptable>().Data.bigTasks.Any(tasks => tasks.id == id),
            ["temporaryPin"] = id => settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(id) is not null,
            ["groupId"] = id => products.GetGroupByID(id) is not null,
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
        foreach (var section in settingsFolder.SectionNames)
            VisitStrings(section, JsonNode.Parse(settingsFolder.ReadSectionJson(section)), (jsonPath, name, value) =>
            {
                var exists = name.EndsWith("productId", StringComparison.OrdinalIgnoreCase) || name.EndsWith("ProductIds") ? value.Length == 0
                    || name is "storeProductId" or "storeFullPriceProductId" || products.GetProductByID(value) is not null
                    : !known.TryGetValue(name, out var isKnown) || isKnown(value);
                if (!exists)
                    faults.Add($"{jsonPath}: there is no {name} \"{value}\"");
            });
        foreach (var mission in settings.Get<SettingsMissionsScriptable>().Data.chapters.SelectMany(static chapter => chapter.missions))
            if (mission.@params.FirstOrDefault(static parameter => parameter.EndsWith("_path")) is { } path && buildings.GetBuildingPathById(path) is null)
                faults.Add($"mission {mission.id}: there is no building \"{path}\"");
        Assert.True(faults.Count == 0, string.Join(Environment.NewLine, faults));
    }

    static bool IsAdLocation(string location) => settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(location) is not null;

    static bool HasText(string table, string key) => StringTables.Languages
        .All(language => StringTables.GetTableFiles(table, language).Any(file => JsonNode.Parse(File.ReadAllText(file))![key] is not null));

    static void VisitStrings(string jsonPath, JsonNode? node, Action<string, string, string> check, string propertyName = "")
    {
        if (node is JsonObject record)
        {
            var nodePath = record["id"] is { } id ? $"{jsonPath}/{id}" : jsonPath;
            foreach (var (key, value) in record)
                VisitStrings(nodePath, value, check, key);
            if ((string?)record["rewardType"] is "MYSTERY_BOX")
                check(nodePath, "chestMysteryBoxId", (string)record["rewardSubType"]!);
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
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        auctions.InitializeAuctionsReferences();
        var onMap = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .SelectMany(static pin => pin.auctionsData).Select(static entry => entry.auctionId).ToHashSet();
        var first = auctions.ftueAuctionIds;
        Assert.Equal(auctions.auctions.Select(static auction => auction.id).Except(first).Order(), onMap.Order());
        Assert.All(auctions.auctions, auction => Assert.True(auction.GetAvailableAuctionItems(Math.Max(1, auction.GetLevel())).Count > 0
            && auction.GetCostEnergy(false, new()) > 0 != first.Contains(auction.id), auction.id));
    }

    [Fact]
    public void Next_truck_never_has_fewer_slots_than_the_previous_one()
    {
        var cars = settings.Get<SettingsHaulShopCarScriptable>().Data.cars;
        Assert.All(cars.Zip(cars.Skip(1)), static pair => Assert.True(pair.Second.initialSlots >= pair.First.maxSlots, pair.Second.id));
    }

    [Fact]
    public void Every_kind_of_box_has_models()
    {
        var items = settings.Get<DatabaseItemsScriptable>();
        var models = new ModelLibrary(Path.Combine(contentFolder, "models")).ModelNames;
        Assert.Empty(items.GetAllBoxAndTrashItems().Append(items.boxAnimationAddress).Except(models));
        Assert.All(Enum.GetValues<BoxType>().Except([BoxType.NONE]), box => Assert.True(items.IsBox(items.GetRandomAddressForBox(box, new Random(1)))));
        Assert.False(items.IsBox("trash_bag"));
    }

    [Fact]
    public void Store_offers_power_ups_and_bus_tickets_only_after_they_unlock()
    {
        var store = settings.Get<SettingsIAPStoreScriptable>().Data.storeData;
        var powerUps = settings.Get<SettingsPowerUpScriptable>().Data;
        var bus = settings.Get<SettingsVisitCityScriptable>().Data;
        var wares = from shelf in store.storeVisual.SelectMany(static page => page.groups)
                    from ware in shelf.products
                    select store.GetProductByID(ware.gameProductId)!;
        Assert.All(wares, ware => Assert.All(ware.rewards, reward => Assert.True(
            GetFirstUse(reward) <= (ware.showWhen.Find(static rule => rule.type == StoreSettings.BehaviourRules.LEVEL)?.value ?? 1), ware.gameProductId)));

        int GetFirstUse(RewardValueDataWithString reward) => !Enum.TryParse<CurrencyType>(reward.rewardSubType, out var currency) ? 1
            : currency == CurrencyType.BUS_TICKET ? bus.unlockLevel
            : Currencies.IsCurrencyPowerUp(currency) ? powerUps.GetUnlockLevelForCurrency(currency) : 1;
    }

    [Fact]
    public void Required_settings_sections_and_values_exist()
    {
        Assert.Empty(listSections.Keys.Except(settingsFolder.SectionNames));
        var economy = settings.Get<SettingsEconomyConfigScriptable>().Data;
        Assert.True(economy is
        {
            costsPerMinutes.Length: > 0, energyLimitsPerLevel.Length: > 0, collectAllRanges.Length: > 0,
            secondsToWinEnergy: > 0, secondsToWinTicket: > 0, amountScPerHc.Length: > 0
        });
        Assert.Equal(economy.energyLimitsPerLevel.Select(static entry => entry.level).Order(),
            economy.energyLimitsPerLevel.Select(static entry => entry.level));
        Assert.NotEmpty(settings.Get<SettingsGlobalGameplayScriptable>().Data.globalAuctionConfig.investmentRanges);
        Assert.True(settings.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel() > 1);
    }
}

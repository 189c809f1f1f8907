using System.Text.Json.Nodes;

namespace Tests.Rules.Settings;

/// <summary>Tests reading the settings that the server sends. The settings files of the game serve as its response.</summary>
public sealed class ConfigurationTests
{
    static readonly SettingsFolder settingsFolder = new(ContentFolder.GetSubfolderPath("settings"));

    readonly List<string> reportedProblems = [];
    readonly DatabaseGlobalSettingsScriptable settings;

    public ConfigurationTests() =>
        settings = new DatabaseGlobalSettingsScriptable(settingsFolder, report: (problem, _) => reportedProblems.Add(problem));

    /// <summary>Creates a response of the server that contains these sections of the settings.</summary>
    static ResponseAllConfigs CreateResponse(IEnumerable<string> sectionNames, Func<string, string> readSection)
    {
        var sections = sectionNames.Select(name => $"\"{name}\":{readSection(name)}");
        return GameJson.Deserialize<ResponseAllConfigs>($$"""{ {{string.Join(',', sections)}}, "serverTime": "2026-05-01T10:00:00Z" }""")!;
    }

    /// <summary>Returns the stored JSON of a section, but with the id "sent". The stored records have other ids.</summary>
    static string ReadSectionWithSentId(string section)
    {
        var content = JsonNode.Parse(settingsFolder.ReadSectionJson(section))!;
        if (content is JsonObject record && record.ContainsKey("id"))
            record["id"] = "sent";
        return content.ToJsonString();
    }

    static ResponseAllConfigs CreateCompleteResponse() => CreateResponse(settingsFolder.SectionNames, ReadSectionWithSentId);

    static ResponseAllConfigs CreateResponseWithInvalidSection(string invalidSection, string invalidJson) =>
        CreateResponse(settingsFolder.SectionNames, section => section == invalidSection ? invalidJson : ReadSectionWithSentId(section));

    void Receive(ResponseAllConfigs response) => settings.InitializeFromRemote(settings.ReadSections(response));

    [Fact]
    public void Each_settings_container_reads_its_own_section()
    {
        var response = CreateCompleteResponse();
        Receive(response);
        Assert.Empty(reportedProblems);
        Assert.Equal("sent", settings.Get<SettingsGalleryScriptable>().Data.id);

        // the time of the response is 10:00
        Assert.Equal(10, response.serverTime!.Value.ToUniversalTime().Hour);

        // these containers read only a part of a section; the response has the same values there as the game's settings files
        Assert.Equal("statue_square", settings.Get<SettingsSquareStatueScriptable>().Data.id);
        Assert.Equal(6, settings.Get<SettingsHaulShopCarScriptable>().Data.GetSettingsCarData("pickup")!.initialSlots);
        Assert.Equal(9, settings.Get<SettingsCatalogScriptable>().Data.milestones[^1].milestoneIndex);
    }

    [Fact]
    public void Settings_missing_from_the_response_keep_stored_records_but_lists_become_empty()
    {
        // the response contains only the sections from A to G, such as the economy
        var sentSections = settingsFolder.SectionNames.Where(static name => name[0] < 'H');
        Receive(CreateResponse(sentSections, ReadSectionWithSentId));
        Assert.Equal("sent", settings.Get<SettingsEconomyConfigScriptable>().Data.id);

        // the pawnshop is missing there, so it must keep its stored record
        Assert.Equal("pawnshop", settings.Get<SettingsPawnshopScriptable>().Data.id);

        // the haul shop and the store are missing as well, but their settings are lists, which must be empty now
        Assert.Empty(settings.Get<SettingsHaulShopCarScriptable>().Data.cars);
        Assert.Empty(settings.Get<SettingsIAPStoreScriptable>().Data.storeData.products);
        Assert.Empty(reportedProblems);
    }

    [Theory]
    [InlineData("GalleryConfig", """["no record"]""")]
    [InlineData("CatalogConfig", """{"milestones":[null]}""")]
    [InlineData("CatalogConfig", """{"milestones":null}""")]
    public void Invalid_settings_section_is_reported_and_does_not_affect_others(string section, string invalidJson)
    {
        // the section is valid in the first response, and invalid in the second one, which must be reported
        Receive(CreateCompleteResponse());
        Receive(CreateResponseWithInvalidSection(section, invalidJson));
        Assert.Contains(section, Assert.Single(reportedProblems));

        // the section must have its stored record again, and the others those from the response
        Assert.NotEqual("sent", GetRecordId(section));
        Assert.Equal("sent", settings.Get<SettingsVisitCityScriptable>().Data.id);
    }

    /// <summary>Returns the id of the record that is used for a section.
    /// Each container has a record of another type, so its property is found by name.</summary>
    string GetRecordId(string section)
    {
        var container = settings.SectionContainers.Single(container => container.SectionName == section);
        var record = (BaseData)container.GetType().GetProperty("Data")!.GetValue(container)!;
        return record.id;
    }

    [Fact]
    public void Settings_marked_as_local_are_not_replaced_by_the_server()
    {
        // "tasks" and "scout" are the ids of the stored records; in the server's response, both ids are "sent"
        settings.Get<SettingsTaskScriptable>().useLocal = true;
        Receive(CreateCompleteResponse());
        Assert.Equal("tasks", settings.Get<SettingsTaskScriptable>().Data.id);
        Assert.Equal("sent", settings.Get<SettingsScoutScriptable>().Data.id);

        // now, all sections are marked as local
        settings.useLocalSettings = true;
        Receive(CreateCompleteResponse());
        Assert.Equal("scout", settings.Get<SettingsScoutScriptable>().Data.id);
    }

    [Fact]
    public void Items_known_only_to_the_server_are_added_to_the_stored_items()
    {
        var items = settings.Get<DatabaseItemsScriptable>();
        var guitar = items.GetItemById("acoustic_guitar")!;
        var storedPrice = guitar.Data.price;
        var storedItemCount = items.items.Count;

        // the server sends a new price for the guitar, and an item that isn't stored
        items.InitializeFromRemote([new ItemData { id = "acoustic_guitar", price = 9 }, new ItemData { id = "theremin", price = 7, category = "toys" }]);
        Assert.Equal(7, items.GetItemById("theremin")!.Data.price);
        Assert.Equal(storedItemCount + 1, items.items.Count);

        // the guitar must still be the same object, because other records refer to it, and must still belong to its collection
        Assert.Same(guitar, items.GetItemById("acoustic_guitar"));
        Assert.Equal(9, guitar.Data.price);
        Assert.Equal("garage_band", guitar.Data.GetCollection()!.collectionId);

        // if only the stored items are used, those of the server must have no effect
        items.useLocalSettings = true;
        items.InitializeFromRemote([new ItemData { id = "kazoo" }]);
        Assert.Null(items.GetItemById("kazoo"));
        Assert.Equal(storedPrice, guitar.Data.price);
    }

    [Fact]
    public void Item_types_are_derived_from_collections_frames_relics_and_hunts()
    {
        var items = settings.Get<DatabaseItemsScriptable>();
        items.InitializeScavengeItems();

        // a car is assembled from a frame and parts
        Assert.Equal(ItemType.FRAME, GetItem("roadster_frame").itemType);
        Assert.Equal(ItemType.ASSEMBLED_ITEM, GetItem("red_roadster").itemType);
        Assert.Equal(ItemType.PART, GetItem("car_wheel").itemType);
        Assert.Same(items.GetItemById("car_wheel"), GetItem("roadster_frame").assemblyItemData!.parts[0].itemConfig);

        // the sun mask belongs to a "Big 5" collection, so players can't trade it
        Assert.True(GetItem("sun_mask").IsBig5());
        Assert.False(GetItem("sun_mask").IsTradable());

        // the signal lamp is one of a season's relics
        Assert.True(GetItem("signal_lamp").isRelicItem);
        Assert.False(GetItem("spirit_totem").isRelicItem);

        // the coffee mug can be found in a scavenger hunt, and the top hat is an ordinary item
        Assert.True(GetItem("coffee_mug").isScavengeHunt);
        Assert.False(GetItem("top_hat").isScavengeHunt);
        Assert.Equal(ItemType.NORMAL, GetItem("top_hat").itemType);

        ItemData GetItem(string id) => items.GetItemById(id)!.Data;
    }

    [Fact]
    public void Damaged_settings_file_is_reported_with_its_path()
    {
        var folderPath = Directory.CreateTempSubdirectory("settings-").FullName;
        try
        {
            var damagedFile = Path.Combine(folderPath, "HaulConfig.json");
            File.WriteAllText(damagedFile, "{ \"broken\": ");

            var failure = Assert.Throws<StorageException>(() => new SettingsFolder(folderPath).ReadSectionJson("HaulConfig"));
            Assert.Equal(StorageError.Damaged, failure.Error);
            Assert.Equal(damagedFile, failure.Path);
        }
        finally
        {
            Directory.Delete(folderPath, recursive: true);
        }
    }

    [Fact]
    public void Feature_files_extend_shared_settings_but_cannot_override_values()
    {
        // the file of a feature adds the task 3 to the range "high", a new range "top", and a new value "lamps"
        const string sharedSettings = """{"id":"goals","level":4,"ranges":[{"id":"low","tasks":[1]},{"id":"high","tasks":[2]}]}""";
        const string featureSettings = """{"ranges":[{"id":"high","tasks":[3]},{"id":"top","tasks":[]}],"lamps":5}""";
        const string joinedSettings =
            """{"id":"goals","level":4,"ranges":[{"id":"low","tasks":[1]},{"id":"high","tasks":[2,3]},{"id":"top","tasks":[]}],"lamps":5}""";

        var folderPath = Directory.CreateTempSubdirectory("settings-").FullName;
        try
        {
            File.WriteAllText(Path.Combine(folderPath, "Goals.json"), sharedSettings);
            var featureFolder = Directory.CreateDirectory(Path.Combine(folderPath, "Goals")).FullName;
            File.WriteAllText(Path.Combine(featureFolder, "lighthouse.json"), featureSettings);

            var folder = new SettingsFolder(folderPath);
            Assert.Equal(["Goals"], folder.SectionNames);
            Assert.Equal(joinedSettings, Encoding.UTF8.GetString(folder.ReadSectionJson("Goals")));

            // this file must be refused, because the shared settings already have a level
            var conflictingFile = Path.Combine(featureFolder, "windmill.json");
            File.WriteAllText(conflictingFile, """{"level":9}""");
            var failure = Assert.Throws<StorageException>(() => folder.ReadSectionJson("Goals"));
            Assert.Equal(conflictingFile, failure.Path);
        }
        finally
        {
            Directory.Delete(folderPath, recursive: true);
        }
    }
}

namespace Tests.Rules.Settings;

/// <summary>Tests reading the settings that the server sends. The settings files of the game serve as its response.</summary>
public sealed class ConfigurationTests
{
    static readonly SettingsFolder settingsFolder = new(ContentFolder.GetSubfolderPath("settings"));

    readonly List<string> reports = [];
    readonly DatabaseGlobalSettingsScriptable settings;

    public ConfigurationTests() => settings = new DatabaseGlobalSettingsScriptable(settingsFolder, (fault, _) => reports.Add(fault));

    /// <summary>Creates a response of the server in which the record of each section has the id "sent".</summary>
    /// <param name="hasSection">Returns whether the response contains this section.</param>
    /// <param name="brokenSection">Name of a section that contains <paramref name="invalidJson"/> instead of its settings.</param>
    static ResponseAllConfigs CreateResponse(Func<string, bool> hasSection, string brokenSection = "", string invalidJson = "")
    {
        var sections = settingsFolder.SectionNames.Where(hasSection).Select(section =>
        {
            var text = System.Text.Json.Nodes.JsonNode.Parse(settingsFolder.ReadSectionJson(section));
            if (text is System.Text.Json.Nodes.JsonObject record && record.ContainsKey("id"))
                record["id"] = "sent";
            return $"\"{section}\":{(section == brokenSection ? invalidJson : text?.ToJsonString())}";
        });
        return GameJson.Deserialize<ResponseAllConfigs>($"{{{string.Join(',', sections)},\"serverTime\":\"2026-05-01T10:00:00Z\"}}")!;
    }

    [Fact]
    public void Each_settings_container_reads_its_own_section()
    {
        var response = CreateResponse(static _ => true);
        settings.InitializeFromRemote(settings.ReadSections(response));
        Assert.Empty(reports);
        Assert.Equal(10, response.serverTime!.Value.ToUniversalTime().Hour);
        Assert.Equal("sent", settings.Get<SettingsGalleryScriptable>().Data.id);

        // these records must also be there, although they are stored as parts of other sections
        Assert.Equal("statue_square", settings.Get<SettingsSquareStatueScriptable>().Data.id);
        Assert.Equal(6, settings.Get<SettingsHaulShopCarScriptable>().Data.GetSettingsCarData("pickup")!.initialSlots);
        Assert.Equal(9, settings.Get<SettingsCatalogScriptable>().Data.milestones[^1].milestoneIndex);
    }

    [Fact]
    public void Settings_missing_from_the_response_keep_stored_records_but_lists_become_empty()
    {
        settings.InitializeFromRemote(settings.ReadSections(CreateResponse(static section => string.CompareOrdinal(section, "H") < 0)));
        Assert.Equal("sent", settings.Get<SettingsEconomyConfigScriptable>().Data.id);
        Assert.Equal("pawnshop", settings.Get<SettingsPawnshopScriptable>().Data.id);

        // sections that consist of a list must be empty, because the response doesn't contain them
        Assert.Empty(settings.Get<SettingsHaulShopCarScriptable>().Data.cars);
        Assert.Empty(settings.Get<SettingsIAPStoreScriptable>().Data.storeData.products);
        Assert.Empty(reports);
    }

    [Theory]
    [InlineData("GalleryConfig", """["no record"]""")]
    [InlineData("CatalogConfig", """{"milestones":[null]}""")]
    [InlineData("CatalogConfig", """{"milestones":null}""")]
    public void Invalid_settings_section_is_reported_and_does_not_affect_others(string section, string invalidJson)
    {
        settings.InitializeFromRemote(settings.ReadSections(CreateResponse(static _ => true)));
        settings.InitializeFromRemote(settings.ReadSections(CreateResponse(static _ => true, section, invalidJson)));
        Assert.Contains(section, Assert.Single(reports));
        var broken = settings.SectionContainers.Single(part => part.SectionName == section);
        Assert.NotEqual("sent", ((BaseData)broken.GetType().GetProperty("Data")!.GetValue(broken)!).id);
        Assert.Equal("sent", settings.Get<SettingsVisitCityScriptable>().Data.id);
    }

    [Fact]
    public void Settings_marked_as_local_are_not_replaced_by_the_server()
    {
        settings.Get<SettingsTaskScriptable>().useLocal = true;
        settings.InitializeFromRemote(settings.ReadSections(CreateResponse(static _ => true)));
        Assert.Equal("tasks", settings.Get<SettingsTaskScriptable>().Data.id);
        Assert.Equal("sent", settings.Get<SettingsScoutScriptable>().Data.id);
        settings.useLocalSettings = true;
        settings.InitializeFromRemote(settings.ReadSections(CreateResponse(static _ => true)));
        Assert.Equal("scout", settings.Get<SettingsScoutScriptable>().Data.id);
    }

    [Fact]
    public void Items_known_only_to_the_server_are_added_to_the_stored_items()
    {
        var items = settings.Get<DatabaseItemsScriptable>();
        var guitar = items.GetItemById("acoustic_guitar")!;
        var known = items.items.Count;
        items.InitializeFromRemote([new ItemData { id = "acoustic_guitar", price = 9 }, new ItemData { id = "theremin", price = 7, category = "toys" }]);
        Assert.Same(guitar, items.GetItemById("acoustic_guitar"));
        Assert.Equal(9, guitar.Data.price);
        Assert.Equal(7, items.GetItemById("theremin")!.Data.price);
        Assert.Equal(known + 1, items.items.Count);
        Assert.Equal("garage_band", guitar.Data.GetCollection()!.collectionId);
        items.useLocalSettings = true;
        items.InitializeFromRemote([new ItemData { id = "kazoo" }]);
        Assert.Null(items.GetItemById("kazoo"));
        Assert.Equal(340, guitar.Data.price);
    }

    [Fact]
    public void Item_types_are_derived_from_collections_frames_relics_and_hunts()
    {
        var items = settings.Get<DatabaseItemsScriptable>();
        items.InitializeScavengeItems();

        ItemData Item(string id) => items.GetItemById(id)!.Data;

        Assert.Equal(ItemType.FRAME, Item("roadster_frame").itemType);
        Assert.Equal(ItemType.ASSEMBLED_ITEM, Item("red_roadster").itemType);
        Assert.Equal(ItemType.PART, Item("car_wheel").itemType);
        Assert.Equal(ItemType.NORMAL, Item("top_hat").itemType);
        Assert.True(Item("sun_mask") is var mask && mask.IsBig5() && !mask.IsTradable());
        Assert.True(Item("signal_lamp").isRelicItem && !Item("spirit_totem").isRelicItem);
        Assert.True(Item("coffee_mug").isScavengeHunt && !Item("top_hat").isScavengeHunt);
        Assert.Same(items.GetItemById("car_wheel"), Item("roadster_frame").assemblyItemData!.parts[0].itemConfig);
    }

    [Fact]
    public void Damaged_settings_file_is_reported_with_its_path()
    {
        var folderPath = Directory.CreateTempSubdirectory("settings-").FullName;
        try
        {
            var file = Path.Combine(folderPath, "HaulConfig.json");
            File.WriteAllText(file, "{ \"broken\": ");
            var fault = Assert.Throws<StorageException>(() => new SettingsFolder(folderPath).ReadSectionJson("HaulConfig"));
            Assert.Equal(StorageError.Damaged, fault.Error);
            Assert.Equal(file, fault.Path);
        }
        finally
        {
            Directory.Delete(folderPath, recursive: true);
        }
    }

    [Fact]
    public void Feature_files_extend_shared_settings_but_cannot_override_values()
    {
        var folderPath = Directory.CreateTempSubdirectory("settings-").FullName;
        try
        {
            Directory.CreateDirectory(Path.Combine(folderPath, "Goals"));
            File.WriteAllText(Path.Combine(folderPath, "Goals.json"),
                """{"id":"goals","level":4,"ranges":[{"id":"low","tasks":[1]},{"id":"high","tasks":[2]}]}""");
            File.WriteAllText(Path.Combine(folderPath, "Goals", "lighthouse.json"),
                """{"ranges":[{"id":"high","tasks":[3]},{"id":"top","tasks":[]}],"lamps":5}""");
            var folder = new SettingsFolder(folderPath);
            Assert.Equal(["Goals"], folder.SectionNames);
            Assert.Equal("""{"id":"goals","level":4,"ranges":[{"id":"low","tasks":[1]},{"id":"high","tasks":[2,3]},{"id":"top","tasks":[]}],"lamps":5}""",
                Encoding.UTF8.GetString(folder.ReadSectionJson("Goals")));
            var other = Path.Combine(folderPath, "Goals", "windmill.json");
            File.WriteAllText(other, """{"level":9}""");
            Assert.Equal(other, Assert.Throws<StorageException>(() => folder.ReadSectionJson("Goals")).Path);
        }
        finally
        {
            Directory.Delete(folderPath, recursive: true);
        }
    }
}
